/*
 * Gives its object a Figure when enabled and, if that has no rig yet, fetches the drawing in a
 * routine.
 */
#include "late_figure.h"

#include "engine/assets/prepare.h"
#include "engine/motion/tween.h"
#include "engine/objects/object.h"

namespace engine {

REGISTER(LateFigure)

void LateFigure::Enabled() {
  Figure& figure = Owner().GetOrAdd<Figure>();
  if (!figure.rig) Run(Fetch(figure));
}

Routine LateFigure::Fetch(Ref<Figure> figure) {
  const bool isThere = Assets::IsLoaded(drawing, typeid(Rig));
  if (!isThere) co_await Prepare({drawing});
  figure->rig = Assets::Load<Rig>(drawing);
  // Only a drawing that had to be waited for fades in.
  if (isThere) co_return;
  figure->color.a = 0;
  FadeTo(figure, 1, 0.15f).Unscaled();
}

void LateFigure::Destroyed() { Assets::ReleaseUnused(); }

}  // namespace engine

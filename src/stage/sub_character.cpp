/*
 * Keeps a second singer invisible except while it sings, and lets it take over another singer's
 * place, scale and colour.
 */
#include "stage/sub_character.h"

namespace quorvel {

REGISTER(SubCharacter)

void SubCharacter::Frame() {
  Character::Frame();
  if (!curAnim.starts_with("Sing") || IsAtRest()) SetAlpha(0);
}

void SubCharacter::CopyProperty(const Character& singer) {
  Owner().position = singer.Owner().position;
  Owner().scale = singer.Owner().scale;
  if (!color || !singer.spriteRenderer) return;
  const Color& now = singer.spriteRenderer->color;
  // Alpha is left out, since Frame hides the singer with it.
  color->r = now.r;
  color->g = now.g;
  color->b = now.b;
  SetColor(color);
}

}  // namespace quorvel

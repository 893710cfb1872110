/*
 * Puts a translated warning into the label before switching the object on, so that no earlier text
 * shows.
 */
#include "ui/popups/something_went_wrong.h"

#include "core/texts/text_translator.h"

namespace quorvel {

REGISTER(SomethingWentWrong, ShowWarning, Hide)

void SomethingWentWrong::ShowWarning(const std::string& text) {
  txtContent->SetText(Translated(text));
  Owner().SetActive(true);
}

}  // namespace quorvel

/*
 * Registers each source with MivoLocalization when it is enabled and withdraws it when it is
 * disabled.
 */
#include "ui_kit/translations/MivoSource.h"

#include "ui_kit/translations/MivoLocalization.h"

namespace orlax {

void MivoSource::OnEnable() {
  MivoLocalization::AddSource(*this);
}

void MivoSource::OnDisable() {
  MivoLocalization::RemoveSource(*this);
}

}  // namespace orlax

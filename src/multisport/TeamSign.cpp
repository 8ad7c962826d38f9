/*
 * Fills a template's colour, crest and code from the static match infos as they stand at the call;
 * it follows no later change of the teams, so new ones need another `Show`.
 */
#include "multisport/TeamSign.h"

#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "ui_kit/controls/ImageLoaderHelper.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

void TeamSign::Show(bool p_isHome) {
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  _TeamColor->SetColor((p_isHome ? teams.Home : teams.Away).team);
  ImageLoaderHelper::CreateClubImage(*_TeamLogo, p_isHome);
  Write(*_TeamCode, p_isHome ? teams.HomeTeamCode() : teams.AwayTeamCode());
}

}  // namespace orlax

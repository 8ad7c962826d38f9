/*
 * Sets up all court statistics under one root and opens and closes them together. While they are
 * open, it listens to one document for each player and hands it to every statistic, whichever is
 * chosen.
 */
#include "stats3d/KrondoVisusController.h"

#include "court/PitchController.h"
#include "match_data/receivers/MatchInfosController.h"

namespace orlax {

void KrondoVisusController::Init() {
  const auto court = Builder<IPitchController>::GetInstance<PitchController>(Instances::Match);
  _root = SceneObject::Create("3DStats", court->VisualizationsRoot().Get());
  _root->SetActive(false);
  // Used while the court tells no size; 23.77 is twice the 11.885 m from the middle to the
  // baseline.
  const Vector2 size = court->GetFieldSizeScaled().value_or(Vector2{23.77f, 10.97f});
  for (const Ref<KrondoVisu>& visu : Visus) visu->Init(*_root, Choices, size);
}

void KrondoVisusController::Show() {
  // Must come first: OnParentRootShown does nothing below an inactive root.
  _root->SetActive(true);
  for (const Ref<KrondoVisu>& visu : Visus) visu->OnParentRootShown();
  const auto* match = TennisStaticMatchInfosController::TennisMatchInfos();
  if (!match) return;
  for (const int player : {0, 1}) {
    const auto receive = [this, player](const Received<DataDocument>& p_document) {
      // When nothing could be received, the statistics get an empty document instead of no call.
      const DataDocument document = p_document ? *p_document : DataDocument();
      for (const Ref<KrondoVisu>& visu : Visus) visu->OnPlayerStatReceived(player, document);
    };
    ReadOptions options;
    options.documentId = match->GetContestant(player == 0 ? "A" : "B").id;
    _playerStats[static_cast<std::size_t>(player)] = Listen<DataDocument>("playerStats", {*this, receive}, options);
  }
}

void KrondoVisusController::Hide() {
  for (Listening& listening : _playerStats) listening.Stop();
  for (const Ref<KrondoVisu>& visu : Visus) visu->OnParentRootHidden();
  _root->SetActive(false);
}

}  // namespace orlax

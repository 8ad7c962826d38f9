/*
 * Gives bodies to members of two controllers, most of them empty; StartReplayPoint stores the
 * point and the mode before it raises the event, so a listener that looks back at the controller
 * finds both new.
 */
#include "app_shell/analytics/Analytics.h"
#include "tennis_experience/KrondoSynchroController.h"
#include "tennis_experience/UIManager.h"
namespace orlax {
void UIManager::OnWake() { QuillmarSingleton::OnWake(); }
void UIManager::OnDestroy() { QuillmarSingleton::OnDestroy(); }
void UIManager::OnPointClicked(const PointInfos&) {}
void UIManager::OnTimelineShowHideClicked(bool) {}
void KrondoSynchroController::OnEnable() {}
void KrondoSynchroController::OnDisable() {}
void KrondoSynchroController::StartReplayPoint(std::optional<match::GamePoint> p) { _currentReplayPoint = p; _currentSynchroMode = SynchroMode::ReplayPoint; SynchroModeChangedEvent.Raise(_currentSynchroMode); }
}

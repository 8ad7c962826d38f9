#pragma once

#include <memory>

#include "engine/scene/Template.h"

namespace orlax {

class ExitAppButton;
class LoadingView;
struct LoadingScreenTemplatesAsset;
struct SplashScreenTemplatesAsset;
enum class Sport;

/// The screens of the start: the sport's ground at night, with the logo, or with what stands in the way.
Template<LoadingView> LoadingScreens(Sport p_sport);
/// The same with what the match offers, and a button that starts it. For clients whose loading screen is "on-boarding".
Template<LoadingView> OnBoardingScreens(Sport p_sport);
/// The way back to the host application, in the upper right corner.
extern const Template<ExitAppButton> ExitButton;
/// The logo, which draws itself.
std::shared_ptr<const SplashScreenTemplatesAsset> SplashLogos();
/// The loading screens that clients can choose.
std::shared_ptr<const LoadingScreenTemplatesAsset> OwnLoadingScreens(Sport p_sport);

}  // namespace orlax

#pragma once

#include <memory>

#include "engine/scene/Template.h"

namespace orlax {

class ExitAppButton;
class LoadingView;
struct LoadingScreenTemplatesAsset;
struct SplashScreenTemplatesAsset;

/// The screens of the start: the court at night, with the logo, or with what stands in the way.
extern const Template<LoadingView> LoadingScreens;
/// The same with what the match offers, and a button that starts it. For clients whose loading screen is "on-boarding".
extern const Template<LoadingView> OnBoardingScreens;
/// The way back to the host application, in the upper right corner.
extern const Template<ExitAppButton> ExitButton;
/// The logo, which draws itself.
std::shared_ptr<const SplashScreenTemplatesAsset> SplashLogos();
/// The loading screens that clients can choose.
std::shared_ptr<const LoadingScreenTemplatesAsset> OwnLoadingScreens();

}  // namespace orlax

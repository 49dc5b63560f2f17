#include "author/sign_in.h"

#include "author/sign_in_relays.h"
#include "device/account_session.h"
#include "device/doors.h"
#include "editing/choices.h"
#include "engine/core/object.h"
#include "home/login_page.h"

void AddWaysToSignIn()
{
    Choices::Looks().Add({.text = "Sign in by",
                          .arabic = "طريقة الدخول",
                          .values = {"picker", "link", "code", "port"}, // the last three by a browser
                          .isHere = [] { return bool(engine::FindFirst<LoginPage>()); },
                          .set =
                              [](int value) {
                                  static constexpr void (*Ways[])() = {nullptr,
                                                                       VantrelSocialAuthRuntime::BeginBrowserLogin,
                                                                       VantrelAndroidBrowserAuthBridgeV1::Begin,
                                                                       VantrelEditorProductionGoogleBridgeV2::Begin};
                                  Doors::signIn = nullptr;
                                  if (value == 0) return;
                                  Doors::signIn = [begin = Ways[value]] {
                                      begin();
                                      return true;
                                  };
                              }});
}

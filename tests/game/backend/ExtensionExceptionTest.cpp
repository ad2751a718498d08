#include "game/backend/core/ExtensionException.h"
#include "engine/device/Device.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/core/SDKGuildHelperException.h"
#include "game/backend/core/ServiceFailure.h"
#include "game/core/GameSceneManager.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

struct ExtensionExceptionTest : testing::Test {
    ExtensionExceptionTest() {
        errorScreens->showConfirm = [this](const ErrorPopup& popup) { popups.push_back(popup); };
        errorScreens->hideApiLoadingScreen = [this] { loadingHidden++; };
        errorScreens->goToInitSource = [this] { restarts++; };
    }
    /// Title and text of the popup; empty when there is none.
    std::string Shown(const std::exception& e, const ExtensionException::Options& options = {}) {
        popups.clear();
        ExtensionException::ShowException(e, options);
        return popups.empty() ? "" : popups.back().title + ": " + popups.back().message;
    }

    BackendRig rig;
    std::vector<ErrorPopup> popups;
    int loadingHidden = 0;
    int restarts = 0;
};

TEST_F(ExtensionExceptionTest, EachFailureHasItsText) {
    const std::string lost = "Notice: Internet connection lost. Please check the connection and try again.";
    struct Case {
        int status;
        std::optional<std::string> body;
        std::string shown;
        std::string withOwnText;
    };
    const Case cases[] = {
        {0, {}, lost, lost},
        {400, R"({"message":"Not enough gold","statusCode":400})", "Notice: [400] - Not enough gold", "Shop: Sorry"},
        {500, R"({"message":"","error":{"statusCode":500,"message":"x"}})", "Notice: [500] - x", "Shop: Sorry"},
        {500, R"({"message":""})", "Notice: (500) Oops", "Shop: Sorry"},
        {502, "<html>", "Notice: (502) Oops", "Shop: Sorry"},
        {502, "", "Notice: (502) Oops", "Shop: Sorry"},
        {507, R"({"message":"Disk full","statusCode":507})", "Notice: [507] - Disk full", "Notice: [507] - Disk full"},
    };
    for (const Case& each : cases) {
        BackendRequestException failure(each.status, "Oops", each.body);
        loadingHidden = 0;
        EXPECT_EQ(Shown(failure), each.shown);
        EXPECT_EQ(loadingHidden, each.status ? 1 : 0);
        EXPECT_EQ(Shown(failure, {.customMessage = "Sorry", .title = "Shop"}), each.withOwnText);
    }
    EXPECT_EQ(Shown(SDKGuildHelperException("No wallet")), "Notice: No wallet");
    EXPECT_EQ(Shown(SDKGuildHelperException("error")),
              "Notice: Your wallet did not sign this, so nothing has changed.");
    EXPECT_EQ(Shown(ServiceFailure(R"(<color=red>HTTP/1.1 400 Bad Request{"message":"Too dear"}</color>)", 400)),
              "Notice: Too dear");
    EXPECT_EQ(Shown(ServiceFailure("transfer closed")), lost);
    EXPECT_EQ(Shown(std::runtime_error("x")), "Notice: An error has occurred!\nx\nPlease try again.");

    rig.log.clear();
    EXPECT_EQ(Shown(engine::Cancelled()), "");
    EXPECT_EQ(rig.log, "");
}

TEST_F(ExtensionExceptionTest, AClosedPortIsALostConnection) {
    APIManager::Config().game.baseUrlDev = "http://127.0.0.1:1/";
    try {
        rig.Wait(API::APIGame->CheckLinkedKovexID("x"));
        FAIL();
    } catch (const std::exception& e) {
        EXPECT_EQ(Shown(e), "Notice: Internet connection lost. Please check the connection and try again.");
    }
}

TEST_F(ExtensionExceptionTest, ALoginElsewhereLeadsBackToTheStart) {
    EXPECT_EQ(Shown(BackendRequestException(401, ""), {.isShowCancel = true, .customMessage = "ignored"}),
              "Notice: This account was logged in on another device!");
    EXPECT_FALSE(popups[0].isShowCancel);
    EXPECT_EQ(restarts, 0);
    EXPECT_TRUE(popups[0].isOnlyOne);
    popups[0].confirmCallback();
    EXPECT_EQ(restarts, 1);

    auto reason = [](const char* message) {
        return BackendRequestException(401, "", fmt::format(R"({{"statusCode":"401","message":"{}"}})", message));
    };
    EXPECT_EQ(Shown(reason("There was a newer login")), "Notice: This account was logged in on another device!");
    const std::string longAway = "Notice: You have been away for a long time. Please log in again.";
    EXPECT_EQ(Shown(reason("The token has expired")), longAway);
    EXPECT_EQ(Shown(ServiceFailure("", 401)), longAway);
    EXPECT_EQ(Shown(reason("Other")), "Notice: Your login is no longer valid. Please log in again.");

    rig.LogIn("");
    EXPECT_EQ(Shown(reason("Log in first")), "") << "the way to the login has begun";
}

TEST_F(ExtensionExceptionTest, ABannedPlayerMayAppeal) {
    for (bool starting : {false, true}) {
        GameSceneManager::Instance().CurrentActiveScene =
            starting ? SceneNameType::InitResource : SceneNameType::MainMenu;
        restarts = 0;
        Shown(BackendRequestException(403, ""));
        EXPECT_EQ(popups[0].title + "/" + popups[0].textCancel, "Account Banned/Ban Appeal");
        popups[0].confirmCallback();
        popups[0].cancelCallback();
        EXPECT_EQ(restarts, starting ? 0 : 2);
    }
    EXPECT_EQ(engine::device->OpenedUrls(), std::vector(2, APIManager::Config().banAppealUrl));
}

TEST_F(ExtensionExceptionTest, LoginFailuresNameTheirReason) {
    const std::pair<std::string, std::string> cases[] = {
        {R"(Bad Request {"errorCode":1021})", "[1021] Your password is not correct"},
        {R"({"errorCode":"","codeError":7} end)", "[7] An error occurred while logging in"},
        {R"(x {"message":"y"} z)", R"({"message":"y"})"},
        {"x } y {", "x } y {"},
        {"No answer", "No answer"},
    };
    for (auto& [message, shown] : cases) {
        ExtensionException::ShowExceptionLogin(std::runtime_error(message));
        EXPECT_EQ(popups.back().message, shown);
    }
    BackendRequestException nested(404, "Not Found", R"({"error":{"message":"gone"}})");
    EXPECT_EQ(ExtensionException::GetMessageException(nested), "(404) Not Foundgone");
    EXPECT_EQ(ExtensionException::GetMessageException(BackendRequestException(404, "Not Found", "[]")), "");
}

} // namespace

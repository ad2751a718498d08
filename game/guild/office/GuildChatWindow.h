#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <deque>

namespace game {

struct GuildChatWindowProperties : engine::WindowProperties {
    std::string guildId; // the platform's
    std::string guildAvatarPath;
    int guildLevel = 0;
};

/// One message: the player's own on the right, those of others on the left.
class ChatScrollViewItem final : public engine::ListCell {
public:
    engine::Ref<AvatarComponent> leftAvatarHolder, rightAvatarHolder;
    engine::Ref<engine::SceneObject> leftArrow, rightArrow, crown;
    engine::Ref<engine::Text> textUserName, textSendTime, textMemberRole, textContent;
    engine::Ref<engine::VerticalLayout> contentLayoutGroup;
    float paddingWithAvatar = 129;
    float paddingWithoutAvatar = 22;
    std::vector<engine::Ref<engine::Image>> imagesTheme; // the bubble and its arrows
    engine::Color mineLayoutColor, otherLayoutColor;
    engine::Color mineTextContentColor, otherTextContentColor;
    engine::Color mineTextTitleColor, otherTextTitleColor, guildLeaderTextColor;
    float refreshTime = 1; // seconds until the time of sending is written anew
    REFLECT_DERIVED(ChatScrollViewItem, ListCell, leftAvatarHolder, rightAvatarHolder, leftArrow, rightArrow, crown,
                    textUserName, textSendTime, textMemberRole, textContent, contentLayoutGroup, paddingWithAvatar,
                    paddingWithoutAvatar, imagesTheme, mineLayoutColor, otherLayoutColor, mineTextContentColor,
                    otherTextContentColor, mineTextTitleColor, otherTextTitleColor, guildLeaderTextColor, refreshTime)

    void SetData(const Message& message);

    /// "5m ago", or the date after a week.
    static std::string GetSendTimeText(engine::DateTime sendTime);

private:
    void SwitchLayout(bool isMine, SdkGuildHelper::GuildRole role);
    void ShowSender(const std::string& name, const std::string& avatar);
    engine::Task<> LoadSender(QuorrentTechUser sender);
    engine::Task<> KeepSendTime(engine::DateTime sendTime);
};

/// Who has read to the end stays there when messages come in.
class GuildChatScrollView final : public engine::RecyclingList, public engine::IListSource {
public:
    engine::Ref<ChatScrollViewItem> cellPrefab;
    REFLECT_DERIVED(GuildChatScrollView, RecyclingList, cellPrefab)

    void Clear();
    /// In front of those that are there; each message counts once.
    void Prepend(std::vector<Message> older);
    /// Behind them, unless it is there.
    void Append(const Message& message);
    bool IsEmpty() const { return guildChatHistory.empty(); }

    int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(guildChatHistory.size()); }
    float GetCellViewSize(RecyclingList&, int) override;
    engine::ListCell& GetCellView(RecyclingList&, int index, int) override;
    void OnLateFrame() override;

private:
    bool IsMessageExist(const Message& message) const;

    std::vector<Message> guildChatHistory; // the oldest first
    bool isAtEnd = true;
    float lastPosition = 0; // differs once the player has moved the list
};

/// The chat of the player's guild.
class GuildChatWindow final : public engine::WindowController<GuildChatWindowProperties> {
public:
    engine::Ref<AvatarComponent> imageGuildIcon;
    engine::Ref<engine::Text> textGuildName, textOnlineMembers;
    std::string textOnlineMemberFormat = "Online {0}/{1}";
    engine::Ref<engine::Button> buttonClose, backgroundClose, buttonSendChat;
    engine::Ref<GuildChatScrollView> guildChatScrollView;
    engine::Ref<ListState> state;
    engine::Ref<engine::InputField> inputChat;
    REFLECT_DERIVED(GuildChatWindow, WindowScreen, imageGuildIcon, textGuildName, textOnlineMembers,
                    textOnlineMemberFormat, buttonClose, backgroundClose, buttonSendChat, guildChatScrollView, state,
                    inputChat)

    static constexpr int chatPageSize = 100;

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    engine::Task<> LoadChatHistory(engine::CancelToken latest);
    void OnReceiveChatMessage(const Message& message);
    void OnSendChatClicked();
    engine::Task<> SendChat();

    engine::CancelSource opening;
    engine::Task<bool> sending;
    std::deque<std::string> unsent; // in the order in which they were written
};

} // namespace game

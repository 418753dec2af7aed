namespace Duskhollow;

/// <summary>The clan's chat on its tab.</summary>
public sealed class ClanChatViewController : BaseChatPopup
{
    private string _lastMsgClanId = "";

    /// <summary>Shows the chat of the clan in which the player is now.</summary>
    public void ReloadClanChatScroller()
    {
        if (_lastMsgClanId == ClanScreens.World.MyClanId)
        {
            chatViewController.Reload();
            return;
        }

        _lastMsgClanId = ClanScreens.World.MyClanId;
        chatViewController.Reconnect();
    }

    /// <summary>Takes what was said from all lists.</summary>
    public void ClearAllChatWhenLeaveClan()
    {
        _lastMsgClanId = "";
        this.PostEvent(new ClearChatMessageSignal(RoomType.Clan));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _lastMsgClanId = ClanScreens.World.MyClanId;
        inputField.Object.Get<Field>()!.Limit = Admin.clientSettingSystemData.setting.chatViewSetting.clanChatMaxNumberOfCharacter;

        // the tab stays, while other chats come and go with the keyboard
        inputField.OnFocusChanged = focused =>
        {
            if (focused)
                SetupInputFieldNative(UtilityUI.canvasOverlayTf!, Admin.clientSettingSystemData.setting.allNativeKeyboardSetting.clan);
        };
    }

    protected override void OnFirstFrame()
    {
        chatViewController.SetViewParameters("", Admin.clientSettingSystemData.setting.chatMessageRowSettings.clanChatMessageRowSetting);
        chatViewController.Init();
        KeepDraft(RoomType.Clan);
    }

    protected override void SendChat()
    {
        if (!string.IsNullOrWhiteSpace(inputField.Text))
            base.SendChat();
    }

    protected override void RequestSendChat(string message, string requestId) =>
        chatController.SendChatMessage(message, "None", RoomType.Clan, "", requestId, () => TakeBack(message, requestId));
}

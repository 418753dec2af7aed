namespace Duskhollow;

/// <summary>The clan's chat on its tab.</summary>
public sealed class ClanChatViewController : Component
{
    [FromTemplate] private ChatViewController chatViewController = null!;
    [FromTemplate] private Field inputField = null!;
    [FromTemplate] private Button sendBtn = null!;
    [FromTemplate] private SceneObject loadingObj = null!;

    private string _lastMsgClanId = "";

    public void Init(Action? cbSwitchTab)
    {
    }

    /// <summary>Shows the clan that the player is in now.</summary>
    public void ReloadClanChatScroller() => _lastMsgClanId = ClanScreens.World.MyClanId;

    /// <summary>Sends what is written.</summary>
    public void SendChat()
    {
        if (string.IsNullOrWhiteSpace(inputField.Value))
            return;
        ClanScreens.Manager<ChatController>().SendChatMessage(inputField.Value, "None", RoomType.Clan, "", Guid.NewGuid().ToString(), null);
        inputField.Value = "";
    }

    /// <summary>Takes what was said from all lists.</summary>
    public void ClearAllChatWhenLeaveClan()
    {
        _lastMsgClanId = "";
        this.PostEvent(new ClearChatMessageSignal(RoomType.Clan));
    }

    protected override void OnCreate()
    {
        sendBtn.Clicked += SendChat;
        loadingObj.SetActive(false);
        inputField.Limit = ClanScreens.Admin.clientSettingSystemData.setting.chatViewSetting.clanChatMaxNumberOfCharacter;
        chatViewController.Init(RoomType.Clan, ClanScreens.Admin.playerData.playerId);
    }
}

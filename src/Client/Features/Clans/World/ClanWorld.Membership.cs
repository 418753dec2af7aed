namespace Duskhollow;

// Coming into a clan, and being without one again.
public sealed partial class ClanWorld
{
    // several changes at once are read once
    private const float CalmSeconds = 0.4f;
    private const string CodeOfChange = "clan_updated";

    private string _toldClanId = "";

    /// <summary>Joins an open clan, or asks a closed one. What follows is up to the caller.</summary>
    public async void JoinClan(string idClan, Action? cbSuccess, Action? cbFailed)
    {
        try
        {
            if (await Playfab.ClanService.JoinClan(idClan) is null)
            {
                cbFailed?.Invoke();
                return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            cbFailed?.Invoke();
            return;
        }

        try
        {
            // the answer also holds what the player has done for the clan today
            await Playfab.PlayerService.GetDailyLoginAsync(null);
        }
        catch (InvalidOperationException error)
        {
            Log.Warning(TAG, $"joined, but the day can't be read: {error.Message}");
        }

        Log.Debug(TAG, "JoinClan Success !!!");
        cbSuccess?.Invoke();
    }

    /// <summary>Forgets the clan that the player has left.</summary>
    public void LeaveClan() => LogoutClan();

    /// <summary>Forgets everything about the clan but its id.</summary>
    public void LogoutClan()
    {
        isJoinedClan = false;
        clanInfo = null;
        _clanInventory = null;
        clanQuestSettings.Clear();
        clanMembers = [];
        lsClanLedger.Clear();
        notifyWhenInfoChange.Clear();
        _currentHistoryFundPageIndex = 0;
        clanManager = new();
        ledgerAds = new();
        roleInClan = ClanRole.None;
    }

    /// <summary>Changes the clan, and with it the room in which the player chats.</summary>
    /// <param name="clanId">Empty for none.</param>
    public async Task ReconnectChatAfterClanIdUpdate(string? clanId)
    {
        if (clanId == MyClanId)
            return;
        if (Admin.playerAccessToken is { } token)
            await token.RefreshToken();
        _chatController.Reconnect();
        SetClanId(clanId);
        await ReadOutfits();
    }

    /// <summary>Reads what the player can wear: what the clan has bought is its members' as long as they are in it.</summary>
    public async Task ReadOutfits()
    {
        if (await Playfab.PlayerService.GetInventoryData() != "ok")
            return;
        var wardrobe = GameInstaller.Instance.GetManager<InventoryManager>();
        wardrobe.ReloadDataInventory();
        await wardrobe.ReadOutfits();
    }

    /// <summary>Others have taken the player into a clan, or out of it.</summary>
    /// <param name="clanId">Empty for none.</param>
    public async void FollowTo(string clanId)
    {
        if (clanId == MyClanId)
            return;
        var isKnown = isJoinedClan;
        await ReconnectChatAfterClanIdUpdate(clanId);
        if (clanId == "" && isKnown)
        {
            clanChatDatabase.DeleteAllClanMessage();
            this.PostEvent(new ClearChatMessageSignal(RoomType.Clan));
        }

        controllerClan.refreshMyClan?.Invoke();
        if (clanId == "")
            return;

        // a page of the clan that is open was read before the player was a member
        UtilityUI.LowPopupContainerTf?.Object.Find<InfoClanPopup>()?.Hide();

        // that a request was sent needn't be read beside the news that it was accepted
        var asked = Utilities.GetLocalize("SendRequestJoinClan");
        UtilityUI.canvasOverlayTf?.Object.FindAll<NoticePopup>().Find(notice => notice.Says(asked))?.UnloadSceneObject();
        Notices.Show("JoinClanSuccess");
    }

    /// <summary>Something about the clan, or the player's part in it, has changed.</summary>
    public async Task ReadAnew()
    {
        if (MyClanId == "")
            return;
        if (!isJoinedClan)
        {
            // the clan tab hasn't read the clan yet, and will; but what the player has done for it today was read at the start, and may have changed
            await GetMyClanDailyQuest();
            return;
        }

        MarkClanDataDirty();
        MarkClanInventoryDirty();
        if (await Read(true) is not null)
            return;
        NotifyInfoChange();
        controllerClan.clanChanged?.Invoke();
    }

    /// <summary>Tells the clan tab whether somebody waits to be let in.</summary>
    public async void CheckHasRequestClanStatus(string idClan)
    {
        if (roleInClan == ClanRole.Member)
            return;
        var response = await Api.GetClanApplications(idClan);
        if (response.HasError)
            Log.Info(TAG, "failed with error: " + response.error);
        if (response.result?.data?.applications is { } waiting)
            controllerClan.receiverRequestJoinClan?.Invoke(waiting.Count > 0);
    }

    private void OnLogout(LogoutSignal signal) => LogoutClan();

    // somebody else has changed the clan, or the player's part in it
    private void OnPush(PushNotification push)
    {
        if (push.dictData?.GetValueOrDefault(NotificationKey.Code) != CodeOfChange)
            return;
        FollowSoon(push.dictData.GetValueOrDefault("clan_id") ?? "");
    }

    /// <summary>Goes into the clan in which the player is now, unless the game knows of it.</summary>
    /// <param name="clanId">Empty for none.</param>
    public void FollowSoon(string clanId)
    {
        _toldClanId = clanId;
        if (!IsWaiting(FollowChange))
            Later(FollowChange, CalmSeconds);
    }

    private void FollowChange() => FollowTo(_toldClanId);
}

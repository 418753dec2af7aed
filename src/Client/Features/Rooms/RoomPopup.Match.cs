namespace Duskhollow;

// The way of a room into its match, and the ways out of it.
public abstract partial class RoomPopup
{
    private bool _isFoundMatch;

    /// <summary>Leaves the room for good.</summary>
    private protected virtual void Leave()
    {
        if (IsClosing)
            return;
        _gameInstaller.GetManager<GameManager>().SetCurrentScene(ScreenGame.Home);
        Party.CallQuit();
        _ = Party.DisconnectSocket();
        Hide();
    }

    /// <summary>Whether the host may begin now; if not, the player is told why.</summary>
    private protected bool MayStart()
    {
        if (!IsOwner)
            Notices.Show("ONLY_ROOM_OWNER_CAN_START_GAME");
        else if (CheckMembersOffline())
            Notices.Show("pwf_player_not_ready");
        else
            return true;
        return false;
    }

    /// <summary>Whether somebody but the host is away, or still in a match.</summary>
    private bool CheckMembersOffline() => Room!.members.Values.Any(static member => !member.is_host && (!member.is_online || member.is_in_match));

    /// <summary>While the party looks for a match, nobody is invited and nobody goes.</summary>
    private protected virtual void SetSearching(bool searching) =>
        _btnStartGame.Interactable = _btnInviteFriend.Interactable = closeBtn!.Interactable = !searching;

    private void HandleHostFindingMatch(bool forSpectators)
    {
        Chat.ShowPlayerChat(Utilities.GetLocalize("system"), Utilities.GetLocalize("host_start_find_match"));
        if (IsOwner)
            return;
        if (forSpectators)
            Chat.ShowPlayerChat(Utilities.GetLocalize("system"), Utilities.GetLocalize("host_start_find_match_watch"));
        SetSearching(true);
        Party.SetIsPlaying(false);
    }

    private void HandleHostCancelFindMatch()
    {
        Chat.ShowPlayerChat(Utilities.GetLocalize("system"), Utilities.GetLocalize("host_cancel_find_match"));
        SetSearching(false);
    }

    private void HandleHostFoundMatch(MatchFoundMessage message)
    {
        if (_isFoundMatch)
            return;
        if (Party.IsPlaying() || message.isReconnect)
        {
            AskBack(message);
            return;
        }

        _isFoundMatch = true;
        Chat.ShowPlayerChat(Utilities.GetLocalize("system"), Utilities.GetLocalize("host_found_match"));
        Begin(message);
    }

    // whoever closes the question stays in the room, and goes along into the next match
    private void AskBack(MatchFoundMessage message)
    {
        var question = Utilities.GetLocalize("RECONNECTING_POPUP");
        if (PopupManager.IsTelling(question))
            return;
        Popups.ShowPopupGenericConfirm(
            question,
            () =>
            {
                _isFoundMatch = true;
                Party.Message = message;
                Party.SetIsPlaying(true);

                // it runs already, so there is nothing to count down to
                Enter(message);
            },
            "NOTICE",
            NotConnectToMatch);
    }

    /// <summary>Goes along into a match that has just been found.</summary>
    private protected virtual void Begin(MatchFoundMessage message) => ConnectToMatch(message);

    private protected void ConnectToMatch(MatchFoundMessage message)
    {
        Party.Message = message;
        Party.SetIsPlaying(true);
        var match = message.matchInstance!;
        var ranked = match.mode.Contains("Rank", StringComparison.Ordinal);
        Popups.ShowPopup<RankMatchDelayPopup>(UtilityUI.canvasOverlayTf!).SetData(
            () => Enter(message), match.playerCount, Utilities.GetLocalize(ranked ? "RANKED_GAMES" : "PLAY"));
    }

    private void Enter(MatchFoundMessage message) => _ = _gameInstaller.GetManager<VlmMatchmaking>().HandleMatchFoundMessage(message);

    private async void NotConnectToMatch()
    {
        if (IsOwner)
        {
            await _gameInstaller.GetManager<VlmMatchmaking>().CancelReconnectMatch(null);
            DataManager.SetString(SaveTag.MatchIdLast, "");
        }

        Leave();
    }

    private void HandleCheckRoomOwnerQuitAction()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Popups.ShowPopupGenericConfirm(
            Utilities.GetLocalize("CONFIRM_QUIT_ROOM_DES"),
            () =>
            {
                TrackingService.LogEvent(TrackingEventName.PWF_QUIT_ROOM);
                Leave();
            },
            "CONFIRM_QUIT_ROOM_TITLE");
    }

    private void HostLeaveMatch()
    {
        if (IsClosing)
            return;
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize("EXIT_ROOM_FRIEND"));
        Leave();
    }
}

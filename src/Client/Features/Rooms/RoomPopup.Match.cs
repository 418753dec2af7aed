namespace Duskhollow;

// The way of a room into its match, and the ways out of it.
public abstract partial class RoomPopup
{
    private const int SecondsToDecide = 5;

    private bool _isFoundMatch;
    private ConfirmPopup? leaveQuestion;

    /// <summary>Whoever closes the room, in whatever way, has left the party.</summary>
    public override void Hide(Action? onComplete = null)
    {
        if (Party.IsPWF)
            Leave();
        else
            base.Hide(onComplete);
    }

    /// <summary>Leaves the room for good, and with it a search that the player has begun for all.</summary>
    private protected virtual void Leave()
    {
        if (IsClosing)
            return;
        if (IsOwner && _vlmMatchmaking.matchingStatus == MatchingStatus.Matching)
            _vlmMatchmaking.StopSearch();
        Party.CallQuit();
        Party.DisconnectSocket().Forget();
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

    /// <summary>Asks the rooms' server to begin; meanwhile nobody can ask again. False when it refuses, or the room is closed by then.</summary>
    private protected async Task<bool> Start(Func<Task<bool>> ask)
    {
        _btnStartGame.Interactable = false;
        var accepted = await ask();
        if (!this.Exists())
            return false;
        _btnStartGame.Interactable = true;
        if (accepted)
            ScreenTracking.Enter(TrackingEventName.START_GAME_CUSTOM_MODE_EVENT);
        return accepted;
    }

    /// <summary>Whether somebody but the host is away, or still in a match.</summary>
    private protected bool CheckMembersOffline() => Room!.members.Values.Any(static member => !member.is_host && (!member.is_online || member.is_in_match));

    /// <summary>While the party looks for a match, nobody is invited. Whoever leaves isn't put into it.</summary>
    private protected virtual void SetSearching(RoomSearchData? search) => _btnStartGame.Interactable = _btnInviteFriend.Interactable = search is null;

    // a search stands in the room's record, where also those find it who were away when it began
    private void HandleHostFindingMatch(bool forSpectators)
    {
        if (Room?.search is null)
            TellOfSearch(forSpectators);
    }

    private void TellOfSearch(bool forSpectators)
    {
        // with own rules all is chosen, and the match begins
        if (!Party.IsPlayCustom())
            Chat.ShowNews("host_start_find_match");
        if (IsOwner)
            return;
        if (forSpectators)
            Chat.ShowNews("host_start_find_match_watch");
        Party.SetIsPlaying(false);
    }

    private void HandleHostCancelFindMatch() => Chat.ShowNews("host_cancel_find_match");

    private void HandleHostFoundMatch(MatchFoundMessage message)
    {
        if (_isFoundMatch)
            return;
        if (leaveQuestion.Exists())
        {
            LetDecide(message);
            return;
        }

        // a window that was closed during the last match still counts as playing in it
        if (message.isReconnect || (Party.IsPlaying() && message.matchInstance?.Id == DataManager.GetString(SaveTag.MatchIdLast)))
        {
            AskBack(message);
            return;
        }

        _isFoundMatch = true;
        Chat.ShowNews("host_found_match");
        Begin(message);
    }

    // whoever is about to leave has the others' countdown for it, and then goes along with them
    private void LetDecide(MatchFoundMessage message)
    {
        Notices.Show("host_found_match", SecondsToDecide);
        Start(async routine =>
        {
            for (var second = 0; second < SecondsToDecide && leaveQuestion.Exists(); second++)
                await routine.Seconds(1);
            if (IsClosing || _isFoundMatch)
                return;
            if (leaveQuestion.Exists())
            {
                leaveQuestion.Hide();
                Follow(message);
            }
            else
            {
                HandleHostFoundMatch(message);
            }
        });
    }

    /// <summary>The match has ended without the player: there is nothing left to which he could go back.</summary>
    internal static void StopAskingBack()
    {
        foreach (var isOwner in new[] { true, false })
            PopupManager.StopTelling(ReturnQuestion(isOwner));
    }

    private static string ReturnQuestion(bool isOwner) =>
        $"{Utilities.GetLocalize("RECONNECTING_POPUP")}\n{Utilities.GetLocalize(isOwner ? "RECONNECT_OR_CLOSE_ROOM" : "RECONNECT_OR_QUIT_ROOM")}";

    // whoever closes the question stays in the room, and goes along into the next match
    private void AskBack(MatchFoundMessage message)
    {
        var question = ReturnQuestion(IsOwner);
        if (PopupManager.IsTelling(question))
            return;
        Popups.ShowPopupGenericConfirm(
            question,
            () =>
            {
                _isFoundMatch = true;
                GoTo(message);
            },
            "NOTICE",
            NotConnectToMatch);
    }

    // the others are there already, so there is nothing to count down to
    private void Follow(MatchFoundMessage message)
    {
        if (message.isReconnect)
        {
            HandleHostFoundMatch(message);
            return;
        }

        _isFoundMatch = true;
        GoTo(message);
    }

    private void GoTo(MatchFoundMessage message)
    {
        Party.Message = message;
        Party.SetIsPlaying(true);
        Enter(message);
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

    private void Enter(MatchFoundMessage message) => _vlmMatchmaking.HandleMatchFoundMessage(message).Forget();

    private async void NotConnectToMatch()
    {
        // else home would ask once more
        await Waiting.For(_vlmMatchmaking.CancelReconnectMatch(null));
        DataManager.SetString(SaveTag.MatchIdLast, "");
        Leave();
    }

    private void HandleCheckRoomOwnerQuitAction()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        leaveQuestion = Popups.GetPopupGenericConfirm(
            Utilities.GetLocalize(Room is not { members.Count: > 1 } ? "CONFIRM_QUIT_ROOM_ALONE" : IsOwner ? "CONFIRM_CLOSE_ROOM" : "CONFIRM_QUIT_ROOM_DES"),
            () =>
            {
                TrackingService.LogEvent(TrackingEventName.PWF_QUIT_ROOM);
                Leave();
            },
            "CONFIRM_QUIT_ROOM_TITLE");
    }

    private void HostLeaveMatch(string reason)
    {
        if (IsClosing)
            return;
        if (leaveQuestion.Exists())
            leaveQuestion.Hide();
        // there is no room left to which anybody could be invited
        if (invitations.Exists())
            invitations.Hide();
        // first, as it opens the choice of a game again, and the dialog has to lie over that
        Leave();
        if (reason != "")
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize(reason));
    }
}

namespace Duskhollow;

/// <summary>Lets news from friends slide in at the top of the screen, one at a time: messages, requests and invitations to play.</summary>
public sealed class NotificationBannerManager : Component
{
    private const string TAG = nameof(NotificationBannerManager);
    private const string AddFriend = "add_friend";
    private const string InvitePlay = "INVITE_PLAY";
    private const string InvitationOver = "invitation_over";
    private const int maxNameLength = 12;

    private readonly List<NotificationBannerPopup> _lsPopups = [];

    /// <summary>Who has asked for friendship, with the message that said so: each player gets one banner in a run of the game.</summary>
    private readonly Dictionary<string, string> _dictFriendRequest = [];

    private NotificationBannerPopup? _currentPopup;

    private PlayfabPlayerData? _playerData;
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private PushNotificationManager _pushNotificationManager = null!;

    /// <summary>Whether somebody has asked since the game started, and waits.</summary>
    public bool HasFriendRequest => _dictFriendRequest.Count > 0;

    /// <summary>Asked before the chat opens from a banner. The home screen lets the action run when it suits; without one it doesn't.</summary>
    public Action<Action>? OnFriendChatMessage { get; set; }

    /// <summary>Asked before a banner about a friend is made.</summary>
    public Action<Action>? OnFriendChatNotiNotInFriendMenu { get; set; }

    /// <summary>A name as banners show it: without markup, short and coloured.</summary>
    public static string GetNameDes(string name) => $"<b><color=#7CF0EF>{PlayerText.Clean(TruncateName(Utilities.RemoveRichTextTag(name), "..."))}</color></b>";

    public static string TruncateName(string name, string suffix)
    {
        // what looks like one letter may be several
        var letters = new System.Globalization.StringInfo(name);
        return letters.LengthInTextElements <= maxNameLength ? name : letters.SubstringByTextElements(0, maxNameLength) + suffix;
    }

    /// <summary>Shows a banner when those before it are gone.</summary>
    public void AddPopupToQueue(NotificationBannerPopup popup)
    {
        popup.SetCallbackClose(() =>
        {
            _lsPopups.Remove(popup);

            // one that was settled before its turn leaves the one in sight alone
            if (popup != _currentPopup)
                return;
            _currentPopup = null;
            CheckShowPopup();
        });
        _lsPopups.Add(popup);
        if (_currentPopup is null)
            CheckShowPopup();
    }

    /// <summary>Drops all waiting banners of a kind. The one in sight stays until it closes.</summary>
    public void ClearAllPopup(NotificationType type)
    {
        foreach (var popup in _lsPopups.FindAll(popup => popup.Type == type && popup != _currentPopup))
            Drop(popup);
    }

    private void Drop(NotificationBannerPopup popup)
    {
        if (popup == _currentPopup)
        {
            popup.Hide();
            return;
        }

        _lsPopups.Remove(popup);
        popup.Destroy();
    }

    /// <summary>The player has answered a request elsewhere.</summary>
    public void RemoveFriendRequest(string playerId) => _dictFriendRequest.Remove(playerId);

    /// <summary>The player looks at the requests themselves.</summary>
    public void OnFriendTabClicked()
    {
        ClearAllPopup(NotificationType.FriendRequest);
        if (_currentPopup is { Type: NotificationType.FriendRequest })
            _currentPopup.Hide();
    }

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnFirebaseMessageReceived);
        this.RegisterListener<ChatMessageSignal>(OnFriendChatMessageReceived);
        this.RegisterListener<PlayfabPlayerData>(OnUpdatePlayerData);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void Tick()
    {
        if (_currentPopup is null && _lsPopups.Count > 0)
            CheckShowPopup();
    }

    private void OnUpdatePlayerData(PlayfabPlayerData playerData) => _playerData = playerData;

    // whoever has asked has asked that player
    private void OnLogout(LogoutSignal signal)
    {
        _dictFriendRequest.Clear();
        foreach (var kind in Enum.GetValues<NotificationType>())
            ClearAllPopup(kind);
        _currentPopup?.Hide();
    }

    private void CheckShowPopup()
    {
        _lsPopups.RemoveAll(static popup => !popup.Exists());
        _currentPopup = _lsPopups.Find(popup => !popup.WaitsForMenu || _pWFManager.CanJoin);
        _currentPopup?.Show();
        Popups.Banner = _currentPopup?.Place;
        if (Popups.Banner is { } place)
            Popups.MakeRoomFor(place);
    }

    private void OnFirebaseMessageReceived(PushNotification push)
    {
        if (push.dictData?.GetValueOrDefault(NotificationKey.Code) is not { } code)
            return;
        if (code.Contains(InvitePlay, StringComparison.Ordinal))
            OnPWFInvitation(push.dictData);
        else if (code == InvitationOver)
            Withdraw(push.dictData.GetValueOrDefault("room_id"));
        else if (code == AddFriend)
            OnFriendRequest(push.id ?? "", push.dictData);
    }

    // whoever is invited hears of it on every screen
    private void OnPWFInvitation(Dictionary<string, string> data)
    {
        if (!data.ContainsKey("inviter_name"))
            return;
        TrackingService.LogEvent(TrackingEventName.PWF_INVITE_NOTIFICATION);

        // whoever asks again may have another room by now
        if (_lsPopups.Find(banner => banner.Exists() && banner.Invitation is { } earlier && Inviter(earlier) == Inviter(data)) is { } known)
        {
            known.Invitation = data;
            return;
        }

        Invite(data);
    }

    /// <param name="waits">Whether the player has said yes where he can't leave: he is asked again when he can.</param>
    private void Invite(Dictionary<string, string> data, bool waits = false)
    {
        NotificationBannerPopup made = null!;
        made = Make(NotificationType.InvitePlay, Say("invite_friend_notify", data["inviter_name"]), () => OnAcceptPWFInvitation(Take()), () => OnDeclinePWFInvitation(Take()), "", canHide: false);
        (made.Invitation, made.WaitsForMenu) = (data, waits);

        Dictionary<string, string> Take()
        {
            var invitation = made.Invitation!;
            made.Invitation = null;
            return invitation;
        }
    }

    // friends may have the same name
    private static string? Inviter(Dictionary<string, string> data) => data.GetValueOrDefault("inviter_id") ?? data["inviter_name"];

    // the room has closed, or plays without the player
    private void Withdraw(string? room)
    {
        foreach (var banner in _lsPopups.FindAll(banner => banner.Exists() && banner.Invitation is { } data && data.GetValueOrDefault("room_id") == room))
            Drop(banner);
    }

    private void OnAcceptPWFInvitation(Dictionary<string, string> data)
    {
        if (!_pWFManager.CanJoin)
        {
            var reason = Screens.IsSceneGame() ? "INVITED_IN_MATCH" : Screens.IsCurrentScreen(ScreenGame.Matching) ? "INVITED_IN_SEARCH" : "INVITED_IN_ROOM";
            Notices.Show(reason, 4);
            Invite(data, waits: true);
            return;
        }

        ClearAllPopup(NotificationType.InvitePlay);
        if (!data.TryGetValue("join_token", out var token))
            return;

        if (data.GetValueOrDefault("mode") == PWFNotificationMode.CUSTOM)
        {
            _pWFManager.JoinPWFCustomRoom(PWFManager.HeadersFor(token));
            return;
        }

        TrackingService.LogEvent(TrackingEventName.PWF_BTN_ACCEPT_INVITATION);
        _pWFManager.JoinRoom(PWFManager.HeadersFor(token), TypePWF.SameGang);
    }

    private static void OnDeclinePWFInvitation(Dictionary<string, string> data)
    {
        if (data.GetValueOrDefault("mode") == PWFNotificationMode.FIVE_FRIEND)
            TrackingService.LogEvent(TrackingEventName.PWF_BTN_DECLINE_INVITATION);
    }

    private void OnFriendRequest(string pushId, Dictionary<string, string> data)
    {
        if (!_pushNotificationManager.IsAllowToShowBannerNotication() || !data.TryGetValue(NotificationKey.From, out var sender))
            return;
        if (_dictFriendRequest.TryGetValue(sender, out var known))
        {
            Log.Error(TAG, $"FriendRequest Error with old id: {known} and new id: {pushId}");
            return;
        }

        _dictFriendRequest[sender] = pushId;
        MarkFriends();
        if (data.TryGetValue(NotificationKey.DisplayName, out var name))
            OnFriendChatNotiNotInFriendMenu?.Invoke(() =>
                Make(NotificationType.FriendRequest, Say("friend_request_notify", name), () => OnAcceptFriendRequest(sender), null, Utilities.GetLocalize("LATER")).Settled = WhenAnswered(sender));
    }

    // the request itself may come a moment after the word about it
    private static Func<bool> WhenAnswered(string sender)
    {
        var hasWaited = false;
        return () =>
        {
            var waits = FriendManager.Instance.GetFriend(sender)?.Info.Tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST) == true;
            hasWaited |= waits;
            return hasWaited && !waits;
        };
    }

    private async void OnAcceptFriendRequest(string friendId)
    {
        if (await Waiting.For(FriendManager.Instance.AcceptFriendRequest(friendId)))
            RemoveFriendRequest(friendId);
    }

    private void OnFriendChatMessageReceived(ChatMessageSignal signal)
    {
        if (_playerData is not { playerId.Length: > 0 } own || !_pushNotificationManager.IsAllowToShowBannerNotication())
            return;
        var (message, sender) = (signal.messageData.data.msg, signal.messageData.sender);
        if (signal.roomType != RoomType.Friend || sender.uid == own.playerId)
            return;
        if (!IsRead())
            MarkFriends();
        if (!string.IsNullOrEmpty(message))
            OnFriendChatNotiNotInFriendMenu?.Invoke(() =>
                Make(NotificationType.ChatFriend, $"{GetNameDes(sender.displayName)}: {PlayerText.Clean(message)}", () => OnClickFriendChatMessage(sender.uid)).Settled = IsRead);

        bool IsRead() => GameInstaller.Instance.GetManager<FriendChatManager>().IsCurrentFriendInPopupChat(sender.uid);
    }

    private void OnClickFriendChatMessage(string friendId)
    {
        if (Screens.IsInMenu() || Screens.IsCurrentScreen(ScreenGame.PlayWithFriends))
            OnFriendChatMessage?.Invoke(() => OnShowChatFriend(friendId));
    }

    // a friend of the last minute may not be in the list yet
    private async void OnShowChatFriend(string friendId)
    {
        var friends = FriendManager.Instance;
        if (Find() is null)
            await Waiting.For(friends.GetFriendDataFromServer());
        if (Find() is not { } friend)
            return;

        // a host who has been choosing a game doesn't any more
        if (UtilityUI.canvasOverlayTf!.Object.Find<ChooseGameModePopup>() is not null)
            _pWFManager.HostCancelMatch();
        Popups.Uncover();
        Popups.ShowPopupChatFriend(friend, UtilityUI.AvatarDefaultSpr, gone => Waiting.For(friends.RemoveFriend(gone.Info.FriendPlayFabId)).Forget(), null, null);

        FriendData? Find() => friends.LsAcceptedFriend.FirstOrDefault(one => one.Info.FriendPlayFabId == friendId);
    }

    private void MarkFriends()
    {
        Screens.redNotiDataCenter.UpdateNotiData("friend_update");
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    private static string Say(string key, string name) => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), GetNameDes(name));

    /// <param name="cbClick">What the banner is for; a tap on it, or on yes when it asks.</param>
    /// <param name="txtBtnNo">What the refusal is called, for those that ask.</param>
    private NotificationBannerPopup Make(NotificationType type, string message, Action cbClick, Action? refused = null, string txtBtnNo = "", bool canHide = true)
    {
        var made = Assets.LoadSceneObject(nameof(NotificationBannerPopup), UtilityUI.canvasOverlayTf!, isAnimationScale: false);
        var popup = made.Get<NotificationBannerPopup>()!;
        popup.SetData(type, message, cbClick, isConfirm: type != NotificationType.ChatFriend, canHide, txtBtnNo);
        popup.Refused = refused;
        AddPopupToQueue(popup);
        return popup;
    }

    /// <summary>What kind of room an invitation leads to.</summary>
    private static class PWFNotificationMode
    {
        public const string CUSTOM = "CustomFriendMode";
        public const string FIVE_FRIEND = "FiveFriendMode";
    }
}

/*
 * Draws one player in a list and turns presses on the row into calls to whoever filled it. SetData
 * is the way in: it keeps the FriendData and derives the visible buttons, marks and texts from it.
 * It must run before a button is pressed, since the handlers use the kept data without checking
 * it. The row doesn't answer, send or withdraw a friend request itself; it hides the pressed
 * button and invokes the callback it was given. Online changes and new messages come in through
 * two handlers that redraw only their own part.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A player in the friends tab: a friend, a request or a find.</summary>
public sealed class FriendRow : Component
{
    private const string TAG = nameof(FriendRow);

    [FromTemplate] private Button btnAcceptFriendRequest = null!;
    [FromTemplate] private Button btnDenyFriendRequest = null!;
    [FromTemplate] private Button btnSendFriendRequest = null!;
    [FromTemplate] private Button btnRemoveSentFriendRequest = null!;
    [FromTemplate] private Button btnChatWithFriend = null!;
    [FromTemplate] private Button btnViewPlayerInfo = null!;
    [FromTemplate] private Text txtDisplayName = null!;
    [FromTemplate] private Text txtNickname = null!;
    [FromTemplate] private Text _txtLastestMessage = null!;
    [FromTemplate] private Text txtPending = null!;
    [FromTemplate] private Text txtPlayerStatus = null!;
    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Image imgPlayerStatus = null!;
    [FromTemplate] private Image _crownImg = null!;
    [FromTemplate] private Image _imgWeddingRing = null!;
    [FromTemplate] private SceneObject _goNotify = null!;
    [FromTemplate] private SceneObject _goIntimatePoint = null!;
    [FromTemplate] private Text _txtIntimatePoint = null!;
    [FromTemplate] private SceneObject _goWeddingRing = null!;
    [FromTemplate] private SKColor cl_online;
    [FromTemplate] private SKColor cl_offline;

    /// <summary>
    /// Null until the first SetData with a friend, then replaced whenever the row is filled with
    /// another player.
    /// </summary>
    private FriendData? _friendData;
    private AvatarView avatar = null!;
    [Manager] private FriendChatManager _friendChatManager = null!;

    public Action<FriendData>? AcceptFriendClicked { private get; set; }

    public Action<FriendData>? DenyFriendClicked { private get; set; }

    public Action<FriendData>? AddFriendClicked { private get; set; }

    public Action<FriendData>? RemoveSentFriendRequestClicked { private get; set; }

    /// <summary>The second value takes what was written last, the third one runs when the chat is closed.</summary>
    public Action<FriendData, Action<string>?, Action?>? ChatFriendClicked { private get; set; }

    private string FriendId => _friendData?.Info.FriendPlayFabId ?? "";

    public void SetData(FriendData? friendData)
    {
        if (friendData is null)
            return;
        // Kept before anything is drawn, because ShowRelation, CheckNotiNewMsg and
        // ShowOnlineStatus read this field.
        _friendData = friendData;
        // Assigned, not added: the row filled last with this FriendData is told of changes, and
        // filling it twice doesn't draw twice.
        friendData.PlayerOnlineStatusUpdateEvent = ShowOnlineStatus;
        var info = friendData.Info;
        ShowRelation(info.Tags ?? []);
        if (string.IsNullOrEmpty(info.Avatar))
            avatar.Show(UtilityUI.AvatarDefaultSpr);
        else
            avatar.Show(info.FriendPlayFabId, info.Avatar);
        txtDisplayName.Value = PlayerText.AsWritten(info.TitleDisplayName);
        // A nickname on the FriendData itself wins over the one in Info, unless it is null or
        // empty. The winner is shown only if it differs from the display name by more than case:
        // "mara" beside "Mara" leaves the nickname blank.
        var nickname = friendData.Nickname is { Length: > 0 } own ? own : info.Nickname;
        txtNickname.Value = string.Equals(nickname, info.TitleDisplayName, StringComparison.OrdinalIgnoreCase) ? "" : PlayerText.AsWritten(nickname);
        ShowOnlineStatus();
        CrownManager.CheckShowCrown(info.FriendPlayFabId, _crownImg, friendData.Frame.Keys.FirstOrDefault(static id => id.Contains("crown")));
    }

    /// <summary>Explains the number beside the heart.</summary>
    public void TellCloseness() => Notices.Show("INTIMATE_POINT_DES", 4);

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        btnAcceptFriendRequest.Clicked += BtnAcceptFriendRequest_OnClicked;
        btnDenyFriendRequest.Clicked += BtnDeclineFriendRequest_OnClicked;
        btnSendFriendRequest.Clicked += BtnSendFriendRequest_OnClicked;
        btnRemoveSentFriendRequest.Clicked += BtnRemoveSentFriendRequest_OnClicked;
        btnChatWithFriend.Clicked += BtnChatWithFriend_OnClicked;
        btnViewPlayerInfo.Clicked += BtnViewPlayerInfo_OnClicked;
    }

    /// <summary>
    /// Listens only while the row is active. OnDeactivated takes the same handler off, so that
    /// switching a row off and on doesn't make one message redraw it twice.
    /// </summary>
    protected override void OnActivated() => _friendChatManager.OnNewFriendMsg += CheckNotiNewMsg;

    protected override void OnDeactivated() => _friendChatManager.OnNewFriendMsg -= CheckNotiNewMsg;

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowRelation(List<string> tags)
    {
        var isFriend = tags.Contains(FriendTag.ACCEPTED_FRIEND);
        var isSent = tags.Contains(FriendTag.PENDING_SENT_FRIEND_REQUEST);
        // A sent request wins over a received one: with both tags the row offers to take the
        // request back, not to accept or deny it.
        var isReceived = !isSent && tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST);
        // No tags, or null turned into an empty list by SetData, means no relation yet, and only
        // then can a request be sent.
        btnSendFriendRequest.Object.SetActive(tags.Count == 0);
        btnRemoveSentFriendRequest.Object.SetActive(isSent);
        btnAcceptFriendRequest.Object.SetActive(isReceived);
        btnDenyFriendRequest.Object.SetActive(isReceived);
        btnChatWithFriend.Object.SetActive(isFriend);
        txtPending.Object.SetActive(isSent);

        // nobody knows that of somebody who hasn't answered yet
        imgPlayerStatus.Object.SetActive(!isSent);
        txtPlayerStatus.Object.SetActive(tags.Count == 0 || isReceived);
        CheckNotiNewMsg();

        var info = _friendData!.Info;
        // The ring takes the place of the points: a friend with a ring and 1,200 points shows the
        // ring alone. Without a ring the points appear only above zero.
        var isMarried = isFriend && !string.IsNullOrEmpty(info.WeddingRingId);
        _goWeddingRing.SetActive(isMarried);
        if (isMarried)
            _imgWeddingRing.Sprite = Assets.GetIcon(info.WeddingRingId);
        _goIntimatePoint.SetActive(isFriend && !isMarried && info.IntimatePoint > 0);
        _txtIntimatePoint.Value = info.IntimatePoint.ToString("N0", CultureInfo.CurrentCulture);
    }

    private void ShowOnlineStatus()
    {
        // The FriendData holds this method as its callback and may call it after the row is
        // destroyed, so that is checked before a text or image is touched.
        if (!this.Exists() || _friendData is not { } friend)
            return;
        txtPlayerStatus.Value = Utilities.GetLocalize(friend.IsOnline ? "ONLINE" : "OFFLINE");
        txtPlayerStatus.Color = friend.IsOnline ? cl_online : null;
        imgPlayerStatus.Tint = friend.IsOnline ? cl_online : cl_offline;
    }

    // what was written stands only in the rows of friends, and waits for those who will be friends again
    private void CheckNotiNewMsg()
    {
        var isFriend = _friendData?.Info.Tags?.Contains(FriendTag.ACCEPTED_FRIEND) == true;
        var unread = isFriend ? _friendChatManager.GetFriendNewMsg(FriendId) : "";
        _goNotify.SetActive(unread != "");
        // Unread text comes first, then for a friend the newest line of the chat; anybody else
        // gets an empty line. With "hi" unread, the mark is on and "hi" is shown; with nothing
        // unread, the mark is off and NewestLine supplies the text.
        var line = unread != "" || !isFriend ? unread : _friendChatManager.NewestLine(FriendId);
        _txtLastestMessage.Value = PlayerText.AsWritten(PlayerText.OneLine(line));
        // Stores the line as it came from the chat manager, not as PlayerText has formatted it.
        if (isFriend)
            _friendChatManager.ShownLines[FriendId] = line;
    }

    private void BtnChatWithFriend_OnClicked()
    {
        // Held in a local, so that a message handed over later goes to the friend this chat was
        // opened with, even if the row shows somebody else by then.
        var friend = _friendData!;
        if (ChatFriendClicked is null)
            return;
        ChatFriendClicked(friend, message => _friendChatManager.Show(friend.Info.FriendPlayFabId, message), null);
    }

    private void BtnAcceptFriendRequest_OnClicked() => Answer("btn_accept_friend", AcceptFriendClicked);

    private void BtnDeclineFriendRequest_OnClicked() => Answer("btn_decline_friend", DenyFriendClicked);

    private void Answer(string trackingEvent, Action<FriendData>? answer)
    {
        TrackingService.LogEvent(trackingEvent);
        // Both buttons go before the callback runs, so that one request can't be answered twice.
        // Only ShowRelation brings them back, which is why FriendViewController redraws its tab
        // after a failure, too.
        btnAcceptFriendRequest.Object.SetActive(false);
        btnDenyFriendRequest.Object.SetActive(false);
        answer?.Invoke(_friendData!);
    }

    private void BtnSendFriendRequest_OnClicked()
    {
        TrackingService.LogEvent("btn_add_friend");
        btnSendFriendRequest.Object.SetActive(false);
        AddFriendClicked?.Invoke(_friendData!);
    }

    private void BtnRemoveSentFriendRequest_OnClicked()
    {
        TrackingService.LogEvent("btn_remove_sent_friend_request");
        btnRemoveSentFriendRequest.Object.SetActive(false);
        RemoveSentFriendRequestClicked?.Invoke(_friendData!);
    }

    private void BtnViewPlayerInfo_OnClicked()
    {
        var friend = _friendData!;
        if (Popups.LoadViewInfoPlayer(null)?.Get<ViewInfoPlayerPopup>() is { } profile)
            profile.InitData(friend.Info.FriendPlayFabId);
        else
            Log.Error(TAG, "GO LoadViewInfoPlayer null");
    }
}

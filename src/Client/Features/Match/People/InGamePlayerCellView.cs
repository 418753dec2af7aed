/*
 * Fills one row with a player's seat, name, avatar, frame and mute buttons, and turns a tap on it
 * into a single action. That action is held in clicked: SetData picks the profile or the report
 * callback, OnAddFriendActive swaps in a friend request, and OnAddFriendDeActive puts the profile
 * back. OnCreate has to run before SetData, because it makes the avatar and mute helpers that
 * SetData uses.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A player of the match, in the list of players and in the one for reports.</summary>
public sealed class InGamePlayerCellView : Component
{
    [FromTemplate] private Box _rtAvatar = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private SceneObject _goIndicator = null!;
    [FromTemplate] private Image _imgIndictator = null!;
    [FromTemplate] private Text _txtIndicator = null!;
    [FromTemplate] private Button _btnMute = null!;
    [FromTemplate] private Button _btnUnMute = null!;
    [FromTemplate(Optional = true)] private SceneObject? _goWaitingMute;

    private AvatarView avatar = null!;
    private MuteControl muting = null!;
    private PlayerData? _playerData;
    private Action? clicked;
    private bool isAsked;
    private bool isForReports;

    /// <summary>The player wants to see somebody's profile.</summary>
    public Action<PlayerData>? viewInfoClicked { private get; set; }

    private static string? OwnId => Admin.playerData.playerId;

    /// <param name="report">Given by the list for reports: a tap calls it with the place of the row.</param>
    public void SetData(PlayerData player, Action<Box, PlayerData>? report)
    {
        _playerData = player;
        clicked = report is null ? ViewPlayerProfile : () => report(_rtAvatar, player);
        // Seats count from 0 but are shown from 1, so seatIdx 4 puts "5. " before the name.
        _txtName.Value = PlayerText.AsWritten($"{(player.seatIdx + 1).ToString(CultureInfo.InvariantCulture)}. {player.displayName}");
        Box.SetState("own", player.id == OwnId);
        _goIndicator.SetActive(false);
        avatar.Show(player.id ?? "", player.avatar?.current_avatar ?? "");
        isForReports = report is not null;
        // Must come after the indicator is hidden above, or the badge of a player already reported
        // would vanish again.
        if (isForReports && player.isReported)
            MarkPlayerIsReported();
        if (isForReports)
            muting.Hide();
        else
            muting.Show(player);
        // Clears the frame of an earlier call, so that frames don't pile up when the row is filled
        // again.
        Utilities.ClearChild(_rtAvatar.Object);
        var frame = player.avatar?.frame is { Length: > 0 } own ? own.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME;
        // Without a FrameController nothing can carry the badge or VIP level, so the rest is
        // skipped; a step that all rows need belongs above this.
        if (Assets.LoadSkinPrefab(frame, _rtAvatar.Object)?.Get<FrameController>() is not { } made)
            return;
        if (player.avatar?.badge is { Length: > 0 } badge)
            made.SetBadge(badge, player.avatar.gift_point, true);
        if (player.levelVip > 0)
            made.SetVip(player.levelVip);
    }

    /// <summary>The player was reported and can't be once more.</summary>
    public void MarkPlayerIsReported()
    {
        if (_playerData is null)
            return;
        // Kept on the player's data and not just in the row, so SetData shows the badge again when
        // given the same object for reports.
        _playerData.isReported = true;
        ShowBadge("report", "REPORTED.done");
    }

    /// <summary>A tap asks for friendship, unless that was done.</summary>
    public void OnAddFriendActive()
    {
        // A row that fails one of these checks keeps its present action, so a tap there still
        // opens the profile while others befriend.
        if (_playerData?.id is not { } id || id == OwnId || isAsked || !GameInstaller.Instance.GetManager<FriendManager>().CanAsk(id))
            return;
        ShowBadge("add_friend", "ADD_FRIEND");
        clicked = SendFriendRequest;
    }

    /// <summary>A tap opens the profile again.</summary>
    public void OnAddFriendDeActive()
    {
        _goIndicator.SetActive(false);
        clicked = ViewPlayerProfile;
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        muting = new MuteControl(_btnMute, _btnUnMute, _goWaitingMute, asks: true);
        // Looks up clicked at each tap, so replacing the field is enough, and null makes a tap do
        // nothing.
        Object.Get<Button>()!.Clicked += () => clicked?.Invoke();
    }

    // somebody may have been muted elsewhere
    protected override void OnActivated()
    {
        if (_playerData is { } player && !isForReports)
            muting.Show(player);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowBadge(string icon, string text)
    {
        _imgIndictator.Sprite = icon;
        _txtIndicator.Value = Utilities.GetLocalize(text);
        _goIndicator.SetActive(true);
    }

    private void ViewPlayerProfile() => viewInfoClicked?.Invoke(_playerData!);

    private async void SendFriendRequest()
    {
        // once is enough, however long the answer takes
        clicked = null;
        isAsked = await this.Still(FriendRequest.Send(_playerData!.id!));
        // The list may have left befriending during the wait and set clicked to the profile; a
        // failure allows another try only if clicked is still null.
        if (isAsked)
            OnAddFriendDeActive();
        else if (clicked is null)
            clicked = SendFriendRequest;
    }
}

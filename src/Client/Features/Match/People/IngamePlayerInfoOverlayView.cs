/*
 * Shows one player's seat, name, level and avatar on a card, with buttons for profile, friendship,
 * report and mute. OnCreate makes the helpers and wires the buttons, so it has to run before
 * SetData. The handlers read the player from _playerData when tapped, so a later SetData redirects
 * them without new wiring.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the player can do about somebody in the match.</summary>
public sealed class IngamePlayerInfoOverlayView : Component
{
    [FromTemplate] private Text txtSeatName = null!;
    [FromTemplate] private Text _txtPlayerLevel = null!;
    [FromTemplate] private Image _imgPlayerAvatar = null!;
    [FromTemplate] private Button _btnViewPlayerProfile = null!;
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnReport = null!;
    [FromTemplate] private Button _btnMuteMic = null!;
    [FromTemplate] private Button _btnUnmuteMic = null!;
    [FromTemplate] private SceneObject _goWaitingMuteMicProcessing = null!;

    private AvatarView avatar = null!;
    private MuteControl muting = null!;
    private PlayerData _playerData = new();

    private string PlayerId => _playerData.id ?? "";

    private static string? OwnId => Admin.playerData.playerId;

    public void SetData(PlayerData player)
    {
        _playerData = player;
        txtSeatName.Value = PlayerText.AsWritten($"{(player.seatIdx + 1).ToString(CultureInfo.InvariantCulture)}. {player.displayName}");
        _txtPlayerLevel.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {player.level}");
        avatar.Show(PlayerId, player.avatar?.current_avatar ?? "");
        _btnAddFriend.Interactable = PlayerId != OwnId && GameInstaller.Instance.GetManager<FriendManager>().CanAsk(PlayerId);
        // Only the look changes for the own card: a tap still reaches the handler, which explains
        // why one can't report oneself.
        _btnReport.SetState("silent", PlayerId == OwnId);
        muting.Show(player);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgPlayerAvatar);
        // With asks false a tap on mute acts at once, without the question that the rows of the
        // player list put first.
        muting = new MuteControl(_btnMuteMic, _btnUnmuteMic, _goWaitingMuteMicProcessing, asks: false);
        _btnViewPlayerProfile.Clicked += BtnViewPlayerProfile_OnClicked;
        _btnAddFriend.Clicked += SendFriendRequest;
        _btnReport.Clicked += BtnReport_OnClicked;
    }

    // somebody may have been muted elsewhere
    protected override void OnActivated()
    {
        // Until SetData has given a player with an id, there is nobody whose mute state could be
        // looked up.
        if (PlayerId != "")
            muting.Show(_playerData);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void BtnViewPlayerProfile_OnClicked() =>
        ViewInfoPlayerPopup.Open(PlayerId, isIgnorePrivateDataSetting: GameWorld.Instance.inGameDataAdmin.IsIgnorePlayerPrivateDataSetting(PlayerId));

    private void BtnReport_OnClicked()
    {
        // Comes first because MayReport shows its own message when it refuses, so a second popup
        // must not follow.
        if (!InGamePlayerPopup.MayReport())
            return;
        if (PlayerId == OwnId)
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("CANNOT_REPORT_SELF"));
        else
            Popups.ShowPopup<ReportedPopup>(UtilityUI.canvasOverlayTf!).InitData(_playerData);
    }

    private async void SendFriendRequest()
    {
        // Locked before the wait, so a second tap can't send the request twice. It stays locked
        // after success; after a failure it opens again, but only if the card still exists when
        // the answer comes.
        _btnAddFriend.Interactable = false;
        if (!await FriendRequest.Send(PlayerId) && this.Exists())
            _btnAddFriend.Interactable = true;
    }
}

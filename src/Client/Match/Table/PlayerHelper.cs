/*
 * Serves as one menu for whichever seat was last handed to SetData. That call sets the friend
 * button, the microphone state and the position, and the buttons wired in OnCreate then act on
 * that seat. Muting runs from MuteClicked to the voice controller and comes back through
 * MuteCallBack or Answer, with _statusMic at Waiting in between. As an answer can arrive after the
 * menu has moved on, the mute path carries its own seat and id.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>How the voice of a player is heard here.</summary>
public enum StatusMic
{
    Allow = 0,
    Waiting = 1,
    Muted = 2,
}

/// <summary>The small menu over a tapped seat: profile, friend, mute.</summary>
public sealed class PlayerHelper : Component
{
    private const string TAG = nameof(PlayerHelper);
    private const float MoveSeconds = 0.1f;
    private const float NoticeSeconds = 2;

    /// <summary>Over the seats of the top row there is no room.</summary>
    private const int TopRow = 3;

    [FromTemplate] private Button _btnTapOut = null!;
    [FromTemplate] private Box _rtPopup = null!;
    [FromTemplate(Optional = true)] private SKPoint _topPivot = new(0.5f, 1);
    [FromTemplate(Optional = true)] private SKPoint _normalPivot = new(0.5f, 0);
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnMute = null!;
    [FromTemplate] private Button _btnUnmute = null!;
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate(Optional = true)] private SceneObject? _goWaitingMute;
    [FromTemplate] private Image _imgArrowTop = null!;
    [FromTemplate] private Image _imgArrowBottom = null!;

    /// <summary>
    /// While this is Waiting, MuteClicked ignores further clicks; SetStatusMic is its only writer.
    /// </summary>
    private StatusMic _statusMic;
    private PlayerController? _playerController;
    private MuteMicController _muteMicController = null!;
    private GameVoiceController _gameVoiceController = null!;
    private PopupManager _popupManager = null!;
    private PlayfabManager _playfabManager = null!;
    private DataAdmin _dataAdmin = null!;

    /// <summary>
    /// Empty until SetData has run, which SetStatusMic treats as no player.
    /// </summary>
    private string PlayerId => _playerController?.playerData.id ?? "";

    /// <summary>Takes the seat that was tapped. Whoever calls it shows the menu.</summary>
    public void SetData(PlayerController playerController)
    {
        _playerController = playerController;
        _btnAddFriend.Interactable = !GameInstaller.Instance.GetManager<FriendManager>().IsFriend(PlayerId);
        if (GameManager.battleType == BattleType.Text)
            _btnMute.Interactable = _btnUnmute.Interactable = false;
        else
            SetStatusMic(_muteMicController.IsMute(PlayerId) ? StatusMic.Muted : StatusMic.Allow);
        SetPosition();
    }

    /// <summary>
    /// Has to run before SetData, which uses _dataAdmin and _muteMicController.
    /// </summary>
    protected override void OnCreate()
    {
        var world = GameWorld.Instance;
        _muteMicController = world.muteMicController;
        _gameVoiceController = world.gameVoiceController;
        var installer = GameInstaller.Instance;
        _popupManager = installer.GetManager<PopupManager>();
        _playfabManager = installer.GetManager<PlayfabManager>();
        _dataAdmin = installer.GetManager<DataAdmin>();
        _btnTapOut.Clicked += Hide;
        _btnInfo.Clicked += BtnInfo_OnClicked;
        _btnAddFriend.Clicked += SendFriendRequest;
        _btnMute.Clicked += () => MuteClicked(true);
        _btnUnmute.Clicked += () => MuteClicked(false);
    }

    private void Hide() => Object.SetActive(false);

    private void SetStatusMic(StatusMic status)
    {
        // With muting switched off, no id, or the own seat, neither the state nor the buttons
        // change.
        if (!_dataAdmin.clientSettingSystemData.setting.isAllowMuteOtherPlayer || PlayerId.Length == 0 || PlayerId == _dataAdmin.playerData.playerId)
            return;
        _statusMic = status;
        Log.Info(TAG, $"SetStatusMic {status}");
        _btnUnmute.Object.SetActive(status == StatusMic.Muted);
        _goWaitingMute?.SetActive(status == StatusMic.Waiting);
        _btnMute.Object.SetActive(status == StatusMic.Allow);
    }

    private void MuteClicked(bool isMute)
    {
        if (_playerController is not { } seat || _statusMic == StatusMic.Waiting)
            return;
        // Read before the request, because PlayerId follows _playerController and may name someone
        // else by the time the answer comes.
        var id = PlayerId;
        SetStatusMic(StatusMic.Waiting);
        // A failure restores the state from before: a failed mute has isMute true, so Answer gets
        // false and shows Allow.
        _gameVoiceController.MuteParticipant(id, isMute, () => MuteCallBack(seat, id, isMute), () => Answer(seat, !isMute));
    }

    private void MuteCallBack(PlayerController seat, string id, bool isMute)
    {
        // The list and the seat's icon are updated even when the menu has moved to another seat;
        // only Answer checks for that.
        if (isMute)
            _muteMicController.AddToMuteList(id);
        else
            _muteMicController.RemoveToMuteList(id);
        seat.ShowMuteIcon(isMute);
        _popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(isMute ? "mute_success" : "unmute_success"), NoticeSeconds);
        Answer(seat, isMute);
    }

    // the menu may hang over another seat by now
    private void Answer(PlayerController seat, bool isMuted)
    {
        if (seat == _playerController)
            SetStatusMic(isMuted ? StatusMic.Muted : StatusMic.Allow);
    }

    private void SetPosition()
    {
        if (_playerController is not { } seat)
            return;
        // Seats 0 to 2 take the top arrow and top pivot, by default (0.5, 1); from seat 3 on, the
        // bottom arrow and normal pivot apply.
        var top = seat.playerData.seatIdx < TopRow;
        _imgArrowTop.Object.SetActive(top);
        _imgArrowBottom.Object.SetActive(!top);
        _rtPopup.PivotTo(top ? _topPivot : _normalPivot, MoveSeconds);
        _rtPopup.WorldTo(seat.Box.WorldPosition, MoveSeconds);
    }

    private async void BtnInfo_OnClicked()
    {
        // Keeps the player across the wait below, so the popup shows the one that was tapped even
        // if SetData has changed the seat meanwhile.
        if (_playerController?.playerData is not { } player)
            return;
        // When no popup comes, the menu stays open.
        if ((await _popupManager.LoadViewInfoPlayer(UtilityUI.canvasMainTf))?.Get<ViewInfoPlayerPopup>() is not { } popup)
        {
            EngineLog.Error("GO LoadViewInfoPlayer null");
            return;
        }

        popup.InitData(player.displayName, player.id);
        Hide();
    }

    private async void SendFriendRequest()
    {
        var response = await _playfabManager.ApiService.DoFriendAction("1", PlayerId);
        // The menu may have been destroyed during the wait, so that is checked before anything is
        // touched. After an error no notice appears and the menu stays.
        if (response.HasError || !this.Exists())
            return;
        _popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("SEND_REQUEST_FRIEND_SUCCESS"), NoticeSeconds);
        Hide();
    }
}

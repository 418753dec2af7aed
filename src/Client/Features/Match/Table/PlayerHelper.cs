/*
 * Places a small menu at a tapped seat, from which the player opens the profile, asks for
 * friendship or mutes. SetData keeps the seat and sets up buttons and place from it; the button
 * handlers read the same field later, so they act on the seat that was given last. SetData uses
 * the mute control that OnCreate makes, so OnCreate has to run first. A tap outside, a new stage,
 * an opened profile and a sent request end in Hide, which only deactivates the object and keeps
 * the seat.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The small menu over a tapped seat: profile, friend, mute.</summary>
public sealed class PlayerHelper : Component
{
    private const float MoveSeconds = 0.1f;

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

    private PlayerController? _playerController;
    private MuteControl muting = null!;

    private string PlayerId => _playerController?.playerData.id ?? "";

    /// <summary>Takes the seat that was tapped. Whoever calls it shows the menu.</summary>
    public void SetData(PlayerController playerController)
    {
        // The seat has to be stored first, because PlayerId and SetPosition read it from this
        // field.
        _playerController = playerController;
        _btnAddFriend.Object.SetActive(!playerController.isMine);
        _btnAddFriend.Interactable = GameInstaller.Instance.GetManager<FriendManager>().CanAsk(PlayerId);
        muting.Show(playerController.playerData);
        SetPosition();
        TrackingService.LogEvent(TrackingEventName.PLAYER_HELPER_POPUP_SHOW_EVENT);
    }

    protected override void OnCreate()
    {
        muting = new MuteControl(_btnMute, _btnUnmute, _goWaitingMute, asks: false);
        // a tap beside it closes it, and does what it was meant for
        _btnTapOut.BlocksPointer = false;
        _btnTapOut.Clicked += Hide;
        _btnInfo.Clicked += BtnInfo_OnClicked;
        _btnAddFriend.Clicked += SendFriendRequest;
        InGameEventManager.Instance.OnStageBegun += HideForStage;
        Game.Current.Keyboard.ListenForBack(_btnTapOut);
    }

    protected override void Tick()
    {
        Utilities.CheckClickedOutSide(_rtPopup, Hide);
        // The place is worked out from the seat's position, which can move with the size of the
        // window. Before the first SetData there is no seat, and SetPosition returns at once.
        if (Game.Current.Resized)
            SetPosition();
    }

    // the seats are needed for something else
    private void HideForStage(TimeSystem.Stage stage) => Hide();

    private void Hide() => Object.SetActive(false);

    private void SetPosition()
    {
        if (_playerController is not { } seat)
            return;
        // Seat numbers 0 to 2 count as the top row: seat 2 gets the top arrow and _topPivot, seat
        // 3 the bottom arrow and _normalPivot.
        var top = seat.playerData.seatIdx < TopRow;
        _imgArrowTop.Object.SetActive(top);
        _imgArrowBottom.Object.SetActive(!top);
        _rtPopup.PivotTo(top ? _topPivot : _normalPivot, MoveSeconds);
        _rtPopup.WorldTo(seat.Box.WorldPosition, MoveSeconds);
    }

    private void BtnInfo_OnClicked()
    {
        if (_playerController?.playerData is not { } player)
            return;
        // Without a popup the menu stays open, since Hide is reached only after the profile has
        // its player.
        if (Popups.LoadViewInfoPlayer(UtilityUI.canvasMainTf)?.Get<ViewInfoPlayerPopup>() is not { } popup)
        {
            EngineLog.Error("GO LoadViewInfoPlayer null");
            return;
        }

        popup.InitData(player.id);
        Hide();
    }

    private async void SendFriendRequest()
    {
        // The button is off while the request runs, so a second tap can't send another one. A
        // request that fails leaves the menu open for a new try.
        _btnAddFriend.Interactable = false;
        var isSent = await this.Still(FriendRequest.Send(PlayerId));
        _btnAddFriend.Interactable = true;
        if (isSent)
            Hide();
    }
}

using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>What a banner tells.</summary>
public enum NotificationType
{
    ChatFriend = 0,
    InvitePlay = 1,
    FriendRequest = 2,
}

/// <summary>A banner that slides in from above, stays a while, and goes by itself, by a swipe or with an answer.</summary>
public sealed class NotificationBannerPopup : Component
{
    private const float ShowSeconds = 0.5f;
    private const float StaySeconds = 5;
    private const float HideSeconds = 0.3f;
    private const float SwipeShare = 0.1f;
    private const float SwipeWay = 40;

    [FromTemplate] private Box _goNoti = null!;
    [FromTemplate] private Box _tfShowPos = null!;
    [FromTemplate] private Box _tfHidePos = null!;
    [FromTemplate] private Button _btnClick = null!;
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private SceneObject _goButtonConfirm = null!;
    [FromTemplate] private Button _btnYes = null!;
    [FromTemplate] private Button _btnNo = null!;
    [FromTemplate] private Text _txtNoBtn = null!;
    [FromTemplate(Optional = true)] private float _normalHeight = 263;
    [FromTemplate(Optional = true)] private float _showButtonHeight = 263;

    private Action? _cbClose;
    private Action? _cbClick;
    private bool _isMoveUp;
    private bool _canHide;

    // one that goes by itself can still be answered on its way
    private bool isDone;

    public NotificationType Type { get; private set; }

    /// <summary>Where it comes to stand.</summary>
    public SKRect Place => _goNoti.Frame with { Location = new(_goNoti.Frame.Left, _tfShowPos.Frame.Top) };

    /// <summary>To what it invites, until it is answered.</summary>
    public Dictionary<string, string>? Invitation { get; set; }

    /// <summary>Whether it shows in the menu only.</summary>
    public bool WaitsForMenu { get; set; }

    /// <summary>Called when the player says no.</summary>
    public Action? Refused { get; set; }

    /// <summary>Whether there is nothing left to answer, because it was done elsewhere.</summary>
    public Func<bool>? Settled { get; set; }

    /// <param name="isConfirm">Whether it asks, with two buttons.</param>
    /// <param name="canHide">Whether it may go without an answer.</param>
    public void SetData(NotificationType type, string message, Action? cbClick, bool isConfirm, bool canHide, string txtBtnNo)
    {
        Type = type;
        _canHide = canHide;
        _cbClick = cbClick;
        _txtDes.Value = message;
        _txtNoBtn.Value = txtBtnNo != "" ? txtBtnNo : Utilities.GetLocalize("NO");
        _goButtonConfirm.SetActive(isConfirm);
        _btnClick.Interactable = !isConfirm && cbClick is not null;
        // it has no width yet, as long as it is hidden
        _goNoti.Write("height", (isConfirm ? _showButtonHeight : _normalHeight).ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Called when it is gone, after those that were added before.</summary>
    public void SetCallbackClose(Action cbClose) => _cbClose += cbClose;

    public void Show()
    {
        _goNoti.Object.SetActive(true);
        Game.Current.Platform.CallPlayer();
        Game.Current.LayoutNow();
        Slide(_tfShowPos, ShowSeconds);
        if (_canHide)
            Later(MoveUp, StaySeconds);
    }

    /// <summary>Lets it go now.</summary>
    public void Hide()
    {
        if (isDone)
            return;
        isDone = true;
        Cancel(MoveUp);
        if (!_goNoti.Object.ActiveSelf)
            Close(); // it was still waiting
        else if (!_isMoveUp)
            MoveUp();
    }

    /// <summary>Takes it away at once; nobody is told.</summary>
    public void Destroy() => Object.Destroy();

    protected override void OnCreate()
    {
        _btnClick.Clicked += () => Answer(_cbClick);
        _btnYes.Clicked += () => Answer(_cbClick);
        _btnNo.Clicked += () => Answer(Refused);
        _goNoti.DragEnded += OnEndDrag;
    }

    protected override void Tick()
    {
        if (Settled?.Invoke() == true)
            Hide();
    }

    private void Answer(Action? answer)
    {
        // each banner is answered once
        if (isDone)
            return;
        answer?.Invoke();
        Hide();
    }

    private void MoveUp()
    {
        _isMoveUp = true;
        Slide(_tfHidePos, HideSeconds).Then(Close);
    }

    private void Close()
    {
        _cbClose?.Invoke();
        Destroy();
    }

    private Tween Slide(Box to, float seconds) => _goNoti.ShiftTo(new SKPoint(0, to.Frame.Top - _goNoti.Frame.Top), seconds);

    private void OnEndDrag(PointerEvent pointer)
    {
        if (_isMoveUp || !_canHide)
            return;
        var up = pointer.PressedAt.Y - pointer.At.Y;
        var length = SKPoint.Distance(pointer.At, pointer.PressedAt);
        if (up > SwipeWay && up / length > SwipeShare)
            Hide();
    }
}

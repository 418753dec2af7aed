/*
 * Plays the card for the winning gang and reports once when it has closed. PlayAnimation writes
 * the title and icon and starts the opening animation. Its end, or a timer if that end doesn't
 * come, leads to OnPopupAnimCompleted, which places the parts, starts the loop and counts down to
 * closing. A tap or the countdown then reaches BtnClose_OnClicked, which destroys the card and
 * calls back. The flags placed and closed let each of these two steps happen once.
 */
namespace Duskhollow;

/// <summary>The card of the gang that has won. It closes by itself, or when it is tapped.</summary>
public sealed class EndgameResultController : Component
{
    private const string TitlePlace = "Text_Localize";
    private const string IconPlace = "Icon_Role";
    private const float LongestSeconds = 10;

    [FromTemplate] private GangCode _gangCode;
    [FromTemplate] private string _popupStartAnimationName = "start";
    [FromTemplate] private string _popupLoopAnimationName = "loop";
    [FromTemplate] private Effect _popupAnimController = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgGangIcon = null!;
    [FromTemplate] private Button _btnSkipAnimation = null!;
    [FromTemplate] private Button _btnCloseResult = null!;

    private Action? _animationCompletedCallback;
    private int _delayBeforeCloseInMs;
    private bool placed;
    private bool closed;

    public void PlayAnimation(int delayBeforeCloseInMs, Action onCompletedCallback)
    {
        _delayBeforeCloseInMs = delayBeforeCloseInMs;
        _animationCompletedCallback = onCompletedCallback;
        var name = _gangCode.ToString().ToUpperInvariant();
        _txtTitle.Value = _gangCode == GangCode.None ? Utilities.GetLocalize("NO_TEAM_WIN") : Utilities.GetLocalizeParameter(Utilities.GetLocalize("VICTORY_OF"), Utilities.GetLocalize(name));
        _imgGangIcon.Sprite = Assets.GetIcon(_gangCode == GangCode.None ? "DRAW" : name);
        // If the animation can't start, the card goes straight to its placed state. Otherwise the
        // timer forces that state after ten seconds.
        if (_popupAnimController.Play(_popupStartAnimationName))
            Later(ShowAsPlaced, LongestSeconds);
        else
            ShowAsPlaced();
    }

    protected override void OnCreate()
    {
        _popupAnimController.Completed += OnPopupAnimCompleted;
        _btnCloseResult.Clicked += BtnClose_OnClicked;
        _btnSkipAnimation.Clicked += _popupAnimController.JumpToEnd;
        Game.Current.Keyboard.ListenForBack(_btnCloseResult);
        Game.Current.Keyboard.ListenForBack(_btnSkipAnimation);
    }

    private void OnPopupAnimCompleted(string animationName)
    {
        // The timer may fire after the animation has ended, and the loop may report its own end;
        // neither may start a second countdown.
        if (placed || animationName != _popupStartAnimationName)
            return;
        placed = true;
        _btnSkipAnimation.Object.SetActive(false);
        Place(_txtTitle, TitlePlace);
        Place(_imgGangIcon, IconPlace);
        _popupAnimController.Play(_popupLoopAnimationName);
        _btnCloseResult.Interactable = true;
        Start(async routine =>
        {
            // The stay is given in milliseconds, so 1000 means one second.
            await routine.RealSeconds(_delayBeforeCloseInMs / 1000f);
            BtnClose_OnClicked();
        });
    }

    // nobody waits for a picture that doesn't come to its end
    private void ShowAsPlaced() => OnPopupAnimCompleted(_popupStartAnimationName);

    private void Place(Box what, string place)
    {
        // what doesn't show has no place yet
        what.Object.SetActive(true);
        // A picture without this place leaves the part where it is.
        if (_popupAnimController.PlaceOf(place) is { } at)
            what.WorldPosition = at;
    }

    private void BtnClose_OnClicked()
    {
        // The tap and the countdown both end here, and the callback must not run twice.
        if (closed)
            return;
        closed = true;
        _btnCloseResult.Interactable = false;
        Object.Destroy();
        _animationCompletedCallback?.Invoke();
    }
}

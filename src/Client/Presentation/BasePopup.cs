using SkiaSharp;

namespace Duskhollow;

/// <summary>What all popups have in common: they close by their cross, by a tap beside them and by Escape, fade out and are gone.</summary>
public class BasePopup : Component
{
    /// <summary>Dims what lies behind.</summary>
    protected static readonly SKColor COLOR_BLACK = new(0, 0, 0, 200);

    // whoever wants out so often, over so many seconds, gets out
    private const int MostWishes = 3;
    private const float WishSeconds = 2;
    private const float WishesEnd = 10;

    private const float FirstMoment = 0.4f;

    private int wishes;
    private double firstWish;

    [FromTemplate] protected Box canvasGroup = null!;
    [FromTemplate(Optional = true)] protected Image? blackBgImg;
    [FromTemplate(Optional = true)] protected Button? closeBtn;
    [FromTemplate(Optional = true)] protected Button? tapOutCloseBtn;

    /// <summary>Runs once, when the popup begins to close.</summary>
    public Action? CallbackClosePopup { get; set; }

    protected GameInstaller _gameInstaller { get; private set; } = null!;

    /// <summary>Whether it is fading out. It takes no answers any more.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Whether the player sees it, and hasn't closed it.</summary>
    public bool IsOpen() => !IsClosing && this.Exists() && Object.Active;

    /// <summary>Whether the player can't close it: there is nothing behind it to go on with, or it has something left to tell.</summary>
    public virtual bool Holds => false;

    /// <summary>Closes it.</summary>
    /// <param name="onComplete">Called when it has faded out.</param>
    public virtual void Hide(Action? onComplete = null) => Close(onComplete);

    /// <summary>Called when a queue of popups lets this one appear.</summary>
    public virtual void Show()
    {
    }

    /// <summary>It comes up by itself: what the player presses in the first moment was meant for what was there before.</summary>
    public void ComeUnasked() => Box.DeafUntil = Game.Current.Real.Time + FirstMoment;

    /// <summary>Undoes a fade that has begun.</summary>
    public void ResetHide()
    {
        if (blackBgImg is not null)
            blackBgImg.Tint = COLOR_BLACK;
        canvasGroup.Alpha = 1;
        Box.BlocksPointer = true;
        IsClosing = false;
    }

    protected override void OnCreate()
    {
        _gameInstaller = GameInstaller.Instance;
        if (closeBtn is not null)
            closeBtn.Clicked += Leave;
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Clicked += Leave;
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        Game.Current.Keyboard.Listen(Key.Return, this, Agree);
    }

    /// <summary>Lets the player write at once; but a keyboard on the screen would cover what there is to read.</summary>
    protected void WriteIn(Field field)
    {
        if (Platform.Current.TouchKeyboard is NoTouchKeyboard)
            Start(async routine =>
            {
                await routine.NextFrame();
                field.Focus();
            });
    }

    private void Close(Action? onComplete)
    {
        try
        {
            ResetHide();
            IsClosing = true;
            // whoever closes it from here finds nothing to run
            var callback = CallbackClosePopup;
            CallbackClosePopup = null;
            callback?.Invoke();
        }
        catch (Exception error)
        {
            Log.Error(nameof(BasePopup), $"Hide: error={error.Message} trace={error.StackTrace}");
            onComplete = null;
        }

        Assets.UnloadSceneObject(Object, onComplete);
    }

    // it has gone after all, and may be shown again
    protected override void OnDeactivated() => wishes = 0;

    /// <summary>Escape does what the cross does; while it fades, the key is for the popup behind it.</summary>
    protected virtual bool GoBack()
    {
        if (IsClosing)
            return false;
        if (UtilityUI.IsWaiting)
            return true;
        if (closeBtn is { Usable: true, Object.Active: true })
            closeBtn.Click();
        else if (tapOutCloseBtn is { Usable: true, Object.Active: true })
            tapOutCloseBtn.Click();
        else
            Insist();
        return true;
    }

    private void Leave()
    {
        if (IsClosing)
            return;
        TryHide();
        Insist();
    }

    private void TryHide()
    {
        try
        {
            Hide();
        }
        catch (Exception error)
        {
            Log.Error(nameof(BasePopup), $"{Object.Name} doesn't close: {error.Message}");
        }
    }

    /// <summary>A popup that waits for something that never comes, or has lost its cross, keeps nobody who asks again and again.</summary>
    protected void Insist()
    {
        if (IsClosing || Holds || !this.Exists())
            return;
        var now = Game.Current.Real.Time;
        if (now - firstWish > WishesEnd)
            wishes = 0;
        if (wishes++ == 0)
            firstWish = now;
        if (wishes < MostWishes || now - firstWish < WishSeconds)
            return;
        Log.Warning(nameof(BasePopup), $"{Object.Name} is closed by force");
        // whoever waits for the end of it hears of it, if that is possible at all
        TryHide();
        if (!IsClosing && this.Exists())
            Close(null);
    }

    // presses the one button that says yes, unless that does harm; while it fades, a second press is for nobody
    private bool Agree()
    {
        if (IsClosing || UtilityUI.IsWaiting)
            return true;
        var yes = Object.FindAll<Button>().FindAll(button => button.Usable && !button.Has("danger") && (button.Style.Split(' ').Contains("yes") || IsNamed(button)) && !IsCovered(button));
        // the last one lies above the others
        if (yes.FindLast(IsNamed) is { } named)
            named.Click();
        else if (yes.Count == 1)
            yes[0].Click();
        return true;

        static bool IsNamed(Button button) => button.Hears(Key.Return);
    }

    // some popups open a page over their own button. What else lies there, such as the end of a loading screen, keeps nobody from answering
    private bool IsCovered(Button button) =>
        button.Overlaid && Game.Current.Pointer.ElementAt(button.ToScreen(new SKPoint(button.Frame.Width / 2, button.Frame.Height / 2)))?.Object.IsIn(Object) == true;
}

/// <summary>Tells how medals are won.</summary>
public sealed class InfoAchievementPopup : BasePopup;

using SkiaSharp;

namespace Duskhollow;

/// <summary>What all popups have in common: they close by their cross, by a tap beside them and by Escape, fade out and are gone.</summary>
public class BasePopup : Component
{
    /// <summary>Dims what lies behind.</summary>
    protected static readonly SKColor COLOR_BLACK = new(0, 0, 0, 200);

    [FromTemplate] protected Box canvasGroup = null!;
    [FromTemplate(Optional = true)] protected Image? blackBgImg;
    [FromTemplate(Optional = true)] protected Button? closeBtn;
    [FromTemplate(Optional = true)] protected Button? tapOutCloseBtn;

    /// <summary>Runs once, when the popup begins to close.</summary>
    public Action? CallbackClosePopup { get; set; }

    protected GameInstaller _gameInstaller { get; private set; } = null!;

    protected AssetsManager _assetsManager { get; private set; } = null!;

    /// <summary>Closes it.</summary>
    /// <param name="onComplete">Called when it has faded out.</param>
    public virtual void Hide(Action? onComplete = null)
    {
        try
        {
            ResetHide();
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

        _assetsManager.UnloadSceneObject(Object, onComplete);
    }

    /// <summary>Called when a queue of popups lets this one appear.</summary>
    public virtual void Show()
    {
    }

    /// <summary>Undoes a fade that has begun.</summary>
    public void ResetHide()
    {
        if (blackBgImg is not null)
            blackBgImg.Tint = COLOR_BLACK;
        canvasGroup.Alpha = 1;
        Box.BlocksPointer = true;
    }

    protected override void OnCreate()
    {
        _gameInstaller = GameInstaller.Instance;
        _assetsManager = _gameInstaller.GetManager<AssetsManager>();
        if (closeBtn is not null)
            closeBtn.Clicked += () => Hide();
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Clicked += () => Hide();
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        Game.Current.Keyboard.Listen(Key.Return, this, Agree);
    }

    // does what the cross does; a popup without one still keeps the key from those behind it
    private bool GoBack()
    {
        if (closeBtn is { Usable: true, Object.Active: true })
            closeBtn.Click();
        else if (tapOutCloseBtn is { Usable: true, Object.Active: true })
            tapOutCloseBtn.Click();
        return true;
    }

    // presses the one button that says yes, unless that does harm
    private bool Agree()
    {
        var yes = Object.FindAll<Button>().FindAll(static button => button.Usable && !button.Has("danger") && button.Style.Split(' ').Contains("yes"));
        if (yes.Count == 1)
            yes[0].Click();
        return true;
    }
}

/// <summary>Tells how medals are won.</summary>
public sealed class InfoAchievementPopup : BasePopup;

/*
 * Keeps at most one tab of a group chosen and dresses the tabs accordingly. A press, or isDefault
 * on creation, runs OnBaseClick, which hands the tab to the UITabGroup above it. ChangeTab
 * releases the old tab and locks the new one through Interaction, whose setter also has a
 * UITabBaseEffect on the same object play the fitting look.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Tabs of which one is chosen. That one can't be pressed.</summary>
public sealed class UITabGroup : Component
{
    [FromTemplate(Optional = true)] private SKColor? activeColor;
    [FromTemplate(Optional = true)] private SKColor? deactiveColor;
    [FromTemplate(Optional = true)] private bool _isChangeColorText;
    [FromTemplate(Optional = true)] private SKColor _activeTextColor;
    [FromTemplate(Optional = true)] private SKColor _inactiveTextColor;

    public UITab? Current { get; private set; }

    /// <summary>Chooses a tab, or none.</summary>
    public void ChangeTab(UITab? tab)
    {
        // Show works on Current, so the old tab has to be released before Current is replaced.
        // With null for a tab, the second Show finds nothing and no tab stays chosen.
        Show(true, deactiveColor, _inactiveTextColor);
        Current = tab;
        Show(false, activeColor, _activeTextColor);
    }

    private void Show(bool canPress, SKColor? picture, SKColor text)
    {
        if (Current is not { } tab)
            return;
        tab.Interaction = canPress;
        // Without a colour the tint stays as it is; only the first child is searched for an Image.
        if (picture is not null && tab.Object.Children.FirstOrDefault()?.Get<Image>() is { } image)
            image.Tint = picture;
        if (_isChangeColorText && tab.Object.Find<Text>() is { } label)
            label.Color = text;
    }
}

/// <summary>One tab of a group.</summary>
public sealed class UITab : Component
{
    [FromTemplate(Optional = true)] public bool isDefault;

    /// <summary>Whether it can be pressed. The chosen one can't.</summary>
    public bool Interaction
    {
        get => Object.Get<Button>()?.Interactable ?? false;
        set
        {
            // Without a Button nothing happens, so the effect doesn't play either.
            if (Object.Get<Button>() is not { } button)
                return;
            button.Interactable = value;
            Object.Get<UITabBaseEffect>()?.Play(value);
        }
    }

    public void OnBaseClick() => Object.Above<UITabGroup>()?.ChangeTab(this);

    protected override void OnCreate()
    {
        if (Object.Get<Button>() is { } button)
            button.Clicked += OnBaseClick;
        // Takes the same way as a press; if several tabs are defaults, the one created last stays
        // chosen.
        if (isDefault)
            OnBaseClick();
    }
}

/// <summary>How a tab looks when it is chosen, and when it isn't.</summary>
public class UITabBaseEffect : Component
{
    private const float Seconds = 0.1f;

    [FromTemplate(Optional = true)] protected Image? bgImg;
    [FromTemplate(Optional = true)] protected Box? txtRect;
    [FromTemplate(Optional = true)] protected string selectSpr = "";
    [FromTemplate(Optional = true)] protected string unSelectSpr = "";
    [FromTemplate(Optional = true)] protected bool doScale;
    [FromTemplate(Optional = true)] protected float defaultScale = 1;
    [FromTemplate(Optional = true)] protected float scaleFactor = 1;
    [FromTemplate(Optional = true)] protected float textDefaultScale = 1;
    [FromTemplate(Optional = true)] protected float textScaleFactor = 1;

    /// <summary>Gives it other pictures: while it is chosen, and while it isn't.</summary>
    public void SetSprites(string chosen, string other)
    {
        (selectSpr, unSelectSpr) = (chosen, other);
        Play(true);
    }

    /// <summary>
    /// Takes whether the tab can be pressed, so true gives the look of a tab that isn't chosen.
    /// </summary>
    public void Play(bool enable)
    {
        if (enable)
            Enable();
        else
            Disable();
    }

    /// <summary>It can be chosen.</summary>
    protected virtual void Enable() => Look(unSelectSpr, defaultScale, textDefaultScale);

    /// <summary>It is chosen.</summary>
    protected virtual void Disable() => Look(selectSpr, scaleFactor, textScaleFactor);

    private void Look(string sprite, float scale, float textScale)
    {
        if (bgImg is not null && sprite != "")
            bgImg.Sprite = sprite;
        if (!doScale)
            return;
        // Only the height changes: a scaleFactor of 1.2 brings the chosen picture to 1.2 times its
        // height within a tenth of a second, while its width stays at 1.
        bgImg?.ScaleTo(new SKPoint(1, scale), Seconds);
        txtRect?.ScaleTo(new SKPoint(1, textScale), Seconds);
    }
}

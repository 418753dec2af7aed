using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The frame round an avatar, with the player's badge and VIP level.</summary>
public sealed class FrameController : Component
{
    private const string TAG = "FrameControllerTag";

    [FromTemplate(Optional = true)] public int sizeFrame = 300;
    [FromTemplate] private Image _imgBadgeType = null!;
    [FromTemplate] private Image _imgBadgeBorder = null!;
    [FromTemplate] private SceneObject _goVip = null!;
    [FromTemplate] private Text _txtVip = null!;

    private CancellationTokenSource? badgeLoad;

    /// <summary>Whether it belongs to a profile and stays when it is hidden.</summary>
    public bool IsProfile { get; set; }

    /// <summary>Whether it sparkles.</summary>
    public bool IsSpine => Sparks is not null;

    private Effect? Sparks => Object.Children.Select(static child => child.Box).OfType<Effect>().FirstOrDefault();

    /// <summary>Fits the frame to what it stands in.</summary>
    public void SetScale()
    {
        if (Box.Outer is not { } holder)
        {
            Log.Error(TAG, "rectParentTf null");
            return;
        }

        // it stays so, and its pictures are drawn for that size
        if (holder.Width > 0)
            Box.Write("scale", FormattableString.Invariant($"{holder.Width / sizeFrame}"));
    }

    /// <summary>Brings it to its own size, when its place has one by then.</summary>
    public void StretchScale() => Start(async routine =>
    {
        await routine.Seconds(0.1f);
        Box.Write("scale", "1");
    });

    /// <summary>Shows a badge; an earlier one that is still on its way isn't wanted any more.</summary>
    public void SetBadge(string badgeId, double giftPoint, bool isOwned)
    {
        DisableAction();
        badgeLoad = new CancellationTokenSource();
        Utilities.SetBadgeTask(badgeLoad.Token, badgeId, Assets, _imgBadgeType, _imgBadgeBorder, giftPoint, isOwned, TAG);
    }

    /// <summary>Places the VIP mark.</summary>
    public void SetPositionBadge(float scale, int y)
    {
        var holder = _goVip.Parent!.Box!;
        holder.Scale = new(scale, scale);
        holder.Position = new(0, y);
    }

    public void SetVip(int level)
    {
        SetActiveVip(level >= 1);
        _txtVip.Value = level.ToString(CultureInfo.InvariantCulture);
    }

    public void SetActiveVip(bool active) => _goVip.SetActive(active);

    public void SetActiveBadge(bool active) => _imgBadgeBorder.Object.SetActive(active);

    /// <summary>Colours its sparks, each part from 0 to 1.</summary>
    public void SetColorSpine(float red, float green, float blue, float alpha)
    {
        if (Sparks is { } sparks)
            sparks.Tint = (SKColor)new SKColorF(red, green, blue, alpha);
    }

    /// <summary>Forgets a badge that is still on its way.</summary>
    public void DisableAction()
    {
        badgeLoad?.Cancel();
        badgeLoad?.Dispose();
        badgeLoad = null;
    }

    // its place has no size yet, and it would be drawn far too large once
    protected override void OnCreate() => Box.Alpha = 0;

    protected override void OnFirstFrame()
    {
        SetScale();
        Box.Alpha = 1;
    }

    protected override void OnDeactivated()
    {
        if (!IsProfile && !Screens.IsSceneGame())
            Object.Destroy();
    }

    protected override void OnDestroyed() => DisableAction();
}

using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Removes its object some time after it has appeared.</summary>
public class DestroyAfterSeconds : Component
{
    [FromTemplate(Optional = true)] public float timeDisable = 1;

    protected override void OnActivated() => Later(DestroyObject, timeDisable);

    private void DestroyObject() => Object.Destroy();
}

/// <summary>Hides its object some time after it has appeared.</summary>
public sealed class DisableAfterSeconds : Component
{
    [FromTemplate(Optional = true)] public float timeDisable = 1;

    /// <summary>Begins to count anew; 0 lets it stay.</summary>
    public void SetTimeDisable(float time)
    {
        timeDisable = time;
        Cancel(DisableObject);
        if (time > 0)
            Later(DisableObject, time);
    }

    protected override void OnActivated() => SetTimeDisable(timeDisable);

    private void DisableObject() => Object.SetActive(false);
}

/// <summary>What an effect says at its end: it goes, or calls back.</summary>
public sealed class DestroyObject : Component
{
    /// <summary>Set by whoever has made the effect.</summary>
    public Action? action { get; set; }

    [FromTemplate(Optional = true)] public bool IsHide;

    public void Destroy()
    {
        if (IsHide)
            Object.SetActive(false);
        else
            Object.Destroy();
    }

    public void TriggerAction() => action?.Invoke();
}

/// <summary>Gives a grid cells that fill it: so many across and down. They grow with it.</summary>
public sealed class AutoResizeGridLayout : Component
{
    [FromTemplate(Optional = true)] public int column = 3;
    [FromTemplate(Optional = true)] public int row = 4;
    [FromTemplate(Optional = true)] public int spacing = 15;

    /// <param name="column">-1 keeps it.</param>
    /// <param name="row">-1 keeps it.</param>
    public void SetUpUI(int column, int row)
    {
        this.column = column == -1 ? this.column : column;
        this.row = row == -1 ? this.row : row;
        var grid = Object.Get<Grid>()!;
        float width = Box.Width - spacing * (this.column + 1), height = Box.Height - spacing * (this.row + 1);
        grid.Columns = this.column;
        grid.Cell = new SKSize(width / this.column, height / this.row);
    }

    protected override void OnActivated() => Start(async routine =>
    {
        for (var filled = SKSize.Empty; ; await routine.NextFrame())
        {
            if (filled == Box.Size)
                continue;
            filled = Box.Size;
            SetUpUI(-1, -1);
        }
    });
}

/// <summary>Shows which version this is, and which of the service's hosts answers.</summary>
public sealed class ShowVersion : Component
{
    [FromTemplate] private Text versionTxt = null!;

    // the game may have moved to a backup host before this label was made
    private int _serverIndex = HttpRequest.IsSwitchToProxy ? HttpRequest.proxyIndex : 0;

    /// <summary>The letters say that it is this edition, from this shop.</summary>
    public string BuildVersionText() => $"a{DeviceInfo.Version}.g.{_serverIndex:00}";

    protected override void OnCreate() => this.RegisterListener<SwitchToProxySignal>(OnSwitchToProxy);

    protected override void OnFirstFrame() => versionTxt.Value = BuildVersionText();

    private void OnSwitchToProxy(SwitchToProxySignal signal)
    {
        _serverIndex = signal.proxyIndex;
        versionTxt.Value = BuildVersionText();
    }
}

/// <summary>Lets elements fly in from the sides, one after the other, each time their object appears.</summary>
public sealed class AnimationRect : Component
{
    private const float Way = 1000;

    [FromTemplate(Optional = true)] private List<Box> rectAnimScale = [];
    [FromTemplate(Optional = true)] private List<Box> rectAnimRight = [];
    [FromTemplate(Optional = true)] private List<Box> rectAnimLeft = [];
    [FromTemplate(Optional = true)] private List<Box> rectAnimTop = [];
    [FromTemplate(Optional = true)] private List<Box> rectAnimBot = [];
    [FromTemplate(Optional = true)] private float timeAnim = 0.3f;
    [FromTemplate(Optional = true)] private float timeDelay = 0.05f;

    protected override void OnActivated() => Start(async routine =>
    {
        await routine.EndOfFrame();
        for (var i = 0; i < rectAnimScale.Count; i++)
        {
            rectAnimScale[i].Scale = default;
            rectAnimScale[i].ScaleTo(1, timeAnim).After(timeDelay * (i + 1)).Ease(Ease.OutBack);
        }

        From(rectAnimRight, new SKPoint(Way, 0));
        From(rectAnimLeft, new SKPoint(-Way, 0));
        From(rectAnimTop, new SKPoint(0, -Way));
        From(rectAnimBot, new SKPoint(0, Way));
    });

    private void From(List<Box> boxes, SKPoint away)
    {
        foreach (var box in boxes)
        {
            box.Shift = away;
            box.ShiftTo(default, timeAnim).After(timeDelay).Ease(Ease.OutCubic);
        }
    }
}

/// <summary>Lets an effect rest while its element moves, and play anew where it comes to a stand. What trails behind it goes with the first move.</summary>
public sealed class DisableTrailOnMoving : Component
{
    [FromTemplate(Optional = true)] private List<Box> trails = [];
    [FromTemplate] private Effect animation = null!;

    private SKPoint position;
    private bool isPlaying;

    protected override void OnCreate() => (position, isPlaying) = (Box.ToScreen(default), animation.PlaysByItself);

    protected override void Tick()
    {
        var now = Box.ToScreen(default);
        if (now != position)
        {
            position = now;
            if (isPlaying)
                animation.Stop();
            isPlaying = false;
            foreach (var trail in trails)
                trail.Drawn = false;
        }
        else if (!isPlaying)
        {
            animation.Play();
            isPlaying = true;
        }
    }
}

/// <summary>Colours a picture from top to bottom.</summary>
public sealed class SfxGradient : Component
{
    [FromTemplate(Optional = true)] private SKColor topColor = SKColors.White;
    [FromTemplate(Optional = true)] private SKColor bottomColor = SKColors.Black;

    public void Show(SKColor top, SKColor bottom)
    {
        (topColor, bottomColor) = (top, bottom);
        Paint();
    }

    protected override void OnActivated() => Paint();

    private static string Code(SKColor colour) => string.Create(CultureInfo.InvariantCulture, $"{Utilities.ToRGBHex(colour)}/{colour.Alpha * 100 / 255}");

    private void Paint() => Box.Write("fill", $"{Code(topColor)} {Code(bottomColor)}");
}

using SkiaSharp;

namespace Duskhollow.Engine;

public sealed partial class Game
{
    private SKSize canvas = new(1080, 1920);
    // a list whose rows never come to rest must not stop the game
    private const int MostRounds = 40;

    // in points of the desktop: higher windows show both larger things and more of them
    private const float HighWindow = 1440;

    // in points of the desktop; in small windows the small print isn't as small as elsewhere, as far as there is room for it
    private const float SmallestLetters = 12;
    private const float RoomForLetters = 32;

    // from this width on the window has room for two pages side by side
    private const float TwoPages = 2300;

    private readonly List<Box> islands = [];
    private readonly List<List> waiting = [];
    private bool layingOut;
    private bool filling;

    /// <summary>Something shows differently than in the last picture.</summary>
    public bool NeedsDrawing { get; set; } = true;

    /// <summary>Size of the screen in units: 1920 high, unless the window is narrower than one to two, or very large.</summary>
    public SKSize Canvas
    {
        get => canvas;
        private set
        {
            if (canvas == value)
                return;
            canvas = value;
            Resized = true;
            Root.Box!.SetState("wide", value.Width >= TwoPages);
            Root.Box.InvalidateLayout();
        }
    }

    /// <summary>Whether the window has changed since the last frame, so that places and sizes that code has worked out count no more.</summary>
    public bool Resized { get; private set; }

    /// <summary>No text is smaller than this, in units, unless it has to shrink to fit in.</summary>
    public float SmallestFont { get; private set; }

    /// <summary>Tells the size of the window in points.</summary>
    /// <param name="scale">How much larger than usual the desktop shows everything.</param>
    public void Resize(float wide, float high, float scale = 1)
    {
        if (wide <= 0 || high <= 0)
            return;
        var tall = wide > high && high > HighWindow * scale ? MathF.Round(1920 * MathF.Sqrt(high / (HighWindow * scale))) : 1920;
        Canvas = wide / high > 0.5f ? new SKSize(Math.Max(960, tall * wide / high), tall) : new SKSize(1080, 1080 * high / wide);
        var smallest = MathF.Floor(Math.Min(RoomForLetters, SmallestLetters * scale * Canvas.Height / high));
        if (SmallestFont == smallest)
            return;
        SmallestFont = smallest;
        Resized = true;
        Root.Box!.Restyle();
    }

    /// <summary>Pixels to a unit of the last picture; 0 as long as nobody has looked.</summary>
    public float Density { get; internal set; }

    /// <summary>Draws the screen so that it is so many pixels high.</summary>
    public void Draw(SKCanvas canvas, int high)
    {
        Density = high / this.canvas.Height;
        canvas.Clear(SKColors.Black);
        canvas.Save();
        canvas.Scale(Density);
        Painter.Draw(canvas, Root.Box!);
        canvas.Restore();
    }

    /// <summary>Draws the screen with everything that should be there, and waits for it if need be: for tools and tests.</summary>
    public void DrawWhole(SKCanvas canvas, int high)
    {
        do
            Draw(canvas, high);
        while (Content.Current.Art.Finish());
    }

    /// <summary>Brings all places up to date, for code that has to know them before the frame ends.</summary>
    public void LayoutNow()
    {
        // reading a size while the places are being worked out gets what is known so far
        if (layingOut)
            return;
        // a list learns only from its place which rows show, and its rows may hold further lists
        for (var rounds = 0; rounds < MostRounds; rounds++)
        {
            Arrange();
            // a row that asks for sizes while it is filled doesn't bring further rows
            if (filling || !FillLists())
                return;
        }
    }

    /// <summary>Lays out the inside of a box whose own size stays.</summary>
    internal void ArrangeLater(Box box) => islands.Add(box);

    /// <summary>Lets a list make its rows as soon as all places are known.</summary>
    internal void FillLater(List list) => waiting.Add(list);

    private void Arrange()
    {
        layingOut = true;
        try
        {
            var root = Root.Box!;
            root.ApplyStyles();
            root.Measure(canvas.Width, canvas.Height);
            root.Arrange(SKRect.Create(canvas));
            for (var i = islands.Count - 1; i >= 0; i--)
                if (!islands[i].Exists())
                {
                    islands.RemoveAt(i);
                }
                else if (islands[i].Object.Active)
                {
                    islands[i].ArrangeInside();
                    islands.RemoveAt(i);
                }
        }
        finally
        {
            layingOut = false;
        }
    }

    private bool FillLists()
    {
        if (waiting.Count == 0)
            return false;
        var filled = false;
        filling = true;
        // lists in new rows have their turn in the next round
        for (var left = waiting.Count; left > 0; left--)
        {
            var list = waiting[0];
            waiting.RemoveAt(0);
            if (list.Exists() && list.Object.Active)
                filled |= list.Fill();
            else if (list.Exists())
                waiting.Add(list);
        }

        filling = false;
        return filled;
    }

    partial void Open() => Root.Add<Box>();

    partial void RunLayout()
    {
        Content.Current.Art.Deliver();
        LayoutNow();
    }
}

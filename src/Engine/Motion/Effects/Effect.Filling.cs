using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Knows the figure that the effects inside move, unless they were told another one.</summary>
public interface IHasFigure
{
    Box? Figure { get; }
}

// What code gives an effect: a figure to move, pictures, and texts that stand in the element.
public partial class Effect
{
    // in a seat of 336 x 247 the figure is drawn at 0.76 of its size round this point
    private static readonly SKMatrix fromDrawnFigure = SKMatrix.CreateScaleTranslation(0.76f, 0.76f, 168, 156.8f).Invert();

    private readonly EffectPainter painter = new();
    private readonly Dictionary<string, string> pictures = [];
    private readonly List<SKRect> spots = [];
    private Box? borrowed;

    /// <summary>What the effect moves as its figure: it is drawn within the effect, and goes back to its place afterwards.</summary>
    public Box? Figure { get; set; }

    protected internal override bool Lively => true;

    /// <summary>Gives the picture for something that the effect leaves open: "icon", "item" or "tombstone".</summary>
    public void Fill(string what, string sprite)
    {
        pictures["@" + what] = sprite;
        Moved();
    }

    /// <summary>Of the elements that stand at its places, shows only the one of this name.</summary>
    public void Dress(string name)
    {
        foreach (var child in Object.Children)
            if (timeline?.Places.ContainsKey(child.Name) == true)
                child.SetActive(child.Name == name);
    }

    protected internal override void DrawContent(SKCanvas canvas)
    {
        if (timeline is null)
            return;
        spots.Clear();
        Recording.Spots = spots;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } text)
                text.LentTo = timeline.HasTexts && timeline.Places.ContainsKey(children[i].Name) ? this : null;
        var still = Game.Current.Still;
        if (!(IsPlaying || still) || Frame.IsEmpty && timeline.Size.Width > 0)
            return;
        var at = still && elapsed == 0 ? timeline.StillAt : elapsed;
        canvas.Save();
        var drawing = Drawing();
        canvas.Concat(drawing);
        if (Duration is { } lasting)
            DrawAgain(canvas, drawing, at, lasting);
        else
            Draw(canvas, drawing, at, still || part.To < float.PositiveInfinity ? 1 : timeline.Strength(at));
        canvas.Restore();
    }

    private void DrawAgain(SKCanvas canvas, in SKMatrix drawing, float at, float lasting)
    {
        var every = Math.Max(0.02f, Rate is { } rate ? 1 / rate : timeline!.Length);
        for (var i = Math.Max(0, (int)((at - timeline!.Length - EffectTimeline.FadeOut) / every)); i * every <= Math.Min(at, lasting); i++)
        {
            canvas.Save();
            // every second one is a mirror image, so that they don't look alike
            if (timeline.Size.Width == 0 && i % 2 == 1)
                canvas.Scale(-1, 1);
            Draw(canvas, drawing, at - i * every, timeline.Strength(at - i * every));
            canvas.Restore();
        }
    }

    private void Draw(SKCanvas canvas, in SKMatrix drawing, float at, float strength)
    {
        if (strength > 0)
            painter.Draw(
                canvas,
                this,
                timeline!,
                at,
                new EffectShade(strength, Tint),
                SKRect.Create(
                    -drawing.TransX / drawing.ScaleX,
                    -drawing.TransY / drawing.ScaleY,
                    Frame.Width / drawing.ScaleX,
                    Frame.Height / drawing.ScaleY),
                drawing.ScaleX);
    }

    /// <summary>The picture for a name such as "@icon"; null when nobody gave one.</summary>
    internal string? PictureOf(string name) => pictures.GetValueOrDefault(name);

    /// <summary>Draws the figure as it usually stands; the canvas counts as the effect's drawing does.</summary>
    internal void DrawFigure(SKCanvas canvas)
    {
        if (borrowed.Exists() && borrowed.LentTo == this)
            DrawLent(canvas, borrowed);
    }

    /// <summary>Draws the texts and other elements that stand at places of the effect.</summary>
    /// <param name="name">Only the one of this name.</param>
    internal void DrawTexts(SKCanvas canvas, string? name)
    {
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } text && text.LentTo == this && (name is null || name == children[i].Name))
                DrawLent(canvas, text);
    }

    /// <summary>From where the figure stands in the drawings of effects to where it stands here. What belongs to it, such as its eyes, goes along.</summary>
    internal SKMatrix FollowFigure() =>
        borrowed.Exists() && FromScreen(out var fromScreen) ? fromScreen.PreConcat(Whole(borrowed)).PreConcat(fromDrawnFigure) : SKMatrix.Identity;

    /// <summary>What cuts the figure off in its own place still does, so that it can sink behind a name plate.</summary>
    internal void ClipAsFigure(SKCanvas canvas)
    {
        if (!borrowed.Exists() || !FromScreen(out var fromScreen))
            return;
        var now = canvas.TotalMatrix;
        for (var around = borrowed.Outer; around is not null && !Object.IsIn(around.Object); around = around.Outer)
            if (around.ClipX || around.ClipY)
            {
                var face = around.Face;
                canvas.Concat(fromScreen.PreConcat(Whole(around)));
                canvas.ClipRect(new SKRect(
                    around.ClipX ? face.Left : -Endless,
                    around.ClipY ? face.Top : -Endless,
                    around.ClipX ? face.Right : Endless,
                    around.ClipY ? face.Bottom : Endless));
                canvas.SetMatrix(now);
            }
    }

    // the last effect that begins has the figure; others have it again when that is over
    private void Borrow(bool begins)
    {
        if (begins)
        {
            GiveBack();
            borrowed = timeline!.NeedsFigure ? Figure ?? Object.Above<IHasFigure>()?.Figure : null;
        }

        // whoever takes the effect away lets it fade, but not the figure. Eyes that the effect has drawn stay on that
        if (Alpha < 1)
            GiveBack();
        else if (borrowed.Exists() && (begins || borrowed.LentTo is null))
            borrowed.LentTo = this;
    }

    private void GiveBack()
    {
        if (borrowed is not null && borrowed.LentTo == this)
            borrowed.LentTo = null;
    }

    private void DrawLent(SKCanvas canvas, Box box)
    {
        if (!FromScreen(out var fromScreen))
            return;
        canvas.Save();
        canvas.Concat(fromScreen.PreConcat(Whole(box.Outer)));
        Painter.DrawLent(canvas, box);
        canvas.Restore();
    }

    private bool FromScreen(out SKMatrix matrix) => Whole(this).PreConcat(Drawing()).TryInvert(out matrix);

    // from the points of a box to those of the screen
    private static SKMatrix Whole(Box? box)
    {
        var whole = SKMatrix.Identity;
        for (var at = box; at is not null; at = at.Outer)
            whole = at.Matrix().PreConcat(whole);
        return whole;
    }
}

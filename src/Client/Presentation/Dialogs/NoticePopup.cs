using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A line of text that comes and goes by itself.</summary>
public sealed class NoticePopup : Component
{
    private const float LeaveSeconds = 0.4f;
    private const float Gap = 12;

    // a moment to look there, then so many letters a second
    private const float LookSeconds = 1;
    private const float ReadingPace = 16;

    // further down they would cover what the player does
    private const float Lowest = 420;

    private const float Step = 14;
    private const float LookAgainSeconds = 0.3f;

    // as much as many other words
    private const int HeadingWeight = 100;

    private static readonly string[] headings = ["plate", "ribbon", "title", "head"];

    [FromTemplate] private Text _txtDesc = null!;

    private bool isLeaving;

    private IEnumerable<NoticePopup> Others => Object.Parent!.Children.Select(static child => child.Get<NoticePopup>()).OfType<NoticePopup>().Where(other => other != this && !other.isLeaving);

    /// <summary>Where there is room under those that still stand; null when the usual place is free.</summary>
    /// <param name="banner">Stands there, too, and is left in peace.</param>
    public float? Below(SKRect? banner)
    {
        var least = banner?.Bottom + Gap;
        var others = Others.ToList();
        if (others.Count == 0)
            return least;
        // one of this very frame has no place yet
        Game.Current.LayoutNow();
        var free = Math.Max(others.Max(static other => other.Box.Frame.Bottom) + Gap, least ?? 0);
        if (free < Lowest)
            return free;
        others.ForEach(static other => other.UnloadSceneObject());
        return least;
    }

    /// <summary>Whether it tells just this, and still stands.</summary>
    public bool Says(string des) => !isLeaving && _txtDesc.Value == des;

    /// <param name="seconds">How long it stays at least; a long text stays until it can be read.</param>
    public void Init(string des, float seconds)
    {
        _txtDesc.Value = des;

        // where its lines end early, so does the notice
        Game.Current.LayoutNow();
        _txtDesc.Width = _txtDesc.Measure(_txtDesc.Frame.Width, Engine.Box.Endless).Width;
        Stay(seconds);

        // a popup may open under it
        Repeat(SpareHeadings, LookAgainSeconds, LookAgainSeconds);
    }

    /// <summary>Stands as long from now on as a new one would.</summary>
    public void Stay(float seconds)
    {
        Cancel(UnloadSceneObject);
        Later(UnloadSceneObject, Math.Max(seconds, LookSeconds + _txtDesc.Value.Length / ReadingPace));
    }

    /// <summary>Steps aside where it covers a heading of what lies open, a name or a face: to where it covers the fewest words.</summary>
    public void SpareHeadings()
    {
        if (isLeaving)
            return;
        Game.Current.LayoutNow();
        var mine = Box.Frame;
        var open = Game.Current.Root.FindAll<BasePopup>().FindLast(static popup => popup.IsOpen())?.Object ?? Game.Current.Root;
        var words = open.FindAll<Text>().Where(static text => text.Value != "" && text.Object.Above<NoticePopup>() is null)
            .Select(static text => (Place: SKRect.Create(text.ToScreen(default), text.Frame.Size), IsHeading: text.Written("style")?.Split(' ').Intersect(headings).Any() == true))
            .Concat(open.FindAll<Image>()
                .Where(static image => image.Written("style") == "avatar")
                .Select(static face => (Place: SKRect.Create(face.ToScreen(default), face.Frame.Size), IsHeading: true)))
            .ToList();
        if (!words.Exists(word => word.IsHeading && word.Place.IntersectsWith(mine)))
            return;
        var taken = Others.Select(static other => other.Box.Frame).ToList();
        if (Popups.Banner is { } banner)
            taken.Add(banner);
        var free = Enumerable.Range(1, (int)(Lowest / Step))
            .Select(step => mine with { Location = new(mine.Left, step * Step) })
            .Where(place => !taken.Exists(place.IntersectsWith))
            .OrderBy(place => words.Where(word => word.Place.IntersectsWith(place)).Sum(static word => word.IsHeading ? HeadingWeight : 1))
            .ThenBy(place => Math.Abs(place.Top - mine.Top))
            .FirstOrDefault(mine);
        Box.Write("top", free.Top.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Steps aside where it would cover something: to the left, or below it where there is no room.</summary>
    public void Spare(Box thing)
    {
        Game.Current.LayoutNow();
        var (mine, its) = (Box.Frame, thing.Frame);
        if (!mine.IntersectsWith(its))
            return;
        var left = its.Left - Gap - mine.Width;
        if (left >= Gap)
            Box.Write("x", (left + ((mine.Width - Box.Outer!.Width) / 2)).ToString(CultureInfo.InvariantCulture));
        else
            Box.Write("top", (its.Bottom + Gap).ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Whether notices make room for what is said there: where everybody talks, they would never come to rest.</summary>
    public static bool Spares(SKRect words) => words.Bottom + Gap < Lowest;

    /// <summary>Steps down where it would cover what others read.</summary>
    public void StandBelow(SKRect words)
    {
        Game.Current.LayoutNow();
        if (Box.Frame.IntersectsWith(words))
            Box.Write("top", (words.Bottom + Gap).ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Lets it go before its time.</summary>
    public void UnloadSceneObject()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        Box.ShiftTo(new(0, -100), LeaveSeconds);
        Assets.UnloadSceneObject(Object, fadeSeconds: LeaveSeconds);
    }
}

namespace Duskhollow.LocalService;

/// <summary>What a computer player shows without words: faces, and now and then a tomato.</summary>
internal sealed class Gestures(Situation my)
{
    public static readonly string[] Missiles = ["tomato", "egg", "slipper", "fish", "pillow"];
    public static readonly string[] Bouquets = ["rose", "pie", "rose", "bone"];

    public void React(string emoji, double likelihood)
    {
        if (my.Happens(likelihood))
            my.After(0.5, 3, () => my.Match.ShowEmoji(my.Seat, emoji));
    }

    /// <summary>Only the cheeky ones throw things.</summary>
    public void Toss(int target, string[] things, double likelihood)
    {
        if (my.Character.Mood == Mood.Cheeky && target >= 0 && target != my.Seat.Index && my.Happens(likelihood))
            my.After(1, 4, () => my.Match.Throw(my.Seat, target, my.Any(things), 1));
    }
}

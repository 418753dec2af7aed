/*
 * Rolls the odds of a gesture at once and, if they hold, leaves the emoji or the throw to After,
 * so that it follows its cause with a short delay.
 */
namespace Duskhollow.LocalService;

/// <summary>What a computer player shows without words: faces, and now and then a tomato.</summary>
internal sealed partial class ComputerPlayer
{
    private static readonly string[] Missiles = ["tomato", "egg", "slipper", "fish", "pillow"];
    /// <summary>
    /// The rose fills two of four places, so an even draw brings it half the time.
    /// </summary>
    private static readonly string[] Bouquets = ["rose", "pie", "rose", "bone"];

    private void React(string emoji, double likelihood)
    {
        if (Happens(likelihood))
            After(0.5, 3, () => match.ShowEmoji(seat, emoji));
    }

    /// <summary>Only the cheeky ones throw things.</summary>
    private void Toss(int target, string[] things, double likelihood)
    {
        // A negative target or the player's own seat ends it before any odds are rolled.
        if (self.Mood == Mood.Cheeky && target >= 0 && target != seat.Index && Happens(likelihood))
            After(1, 4, () => match.Throw(seat, target, Any(things), 1));
    }

    private void Celebrate()
    {
        var won = seat.Result == WinningStatus.Winner;
        React(won ? "EmojiCool" : "EmojiLaughCry", 0.3);
        // The draw covers every seat, its own included; Toss then throws nothing.
        Toss(chance.Next(match.Seats.Count), Bouquets, 0.5);
        Speak(won ? Occasion.Won : Occasion.Lost);
    }
}

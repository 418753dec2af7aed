namespace Duskhollow;

/// <summary>Votes and abilities that the server hasn't taken yet. A choice counts when it has; until then it is on its way, and looks so.</summary>
public sealed class Choices
{
    /// <summary>Mostly it is a matter of a moment, and needs no sign.</summary>
    public static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.4);

    private int sent;

    /// <summary>The server still has to answer to one of them.</summary>
    public bool AreOnTheirWay => sent > 0;

    /// <summary>Something was chosen just now. Whoever tells what counts waits for the answer.</summary>
    public bool AreFresh => AreOnTheirWay && !AreLate;

    /// <summary>The server should have answered: the line is slow, or down.</summary>
    public bool AreLate { get; private set; }

    /// <summary>The seat at which the player looks, or against which he strikes: such a choice is sent with the tap, and kept nowhere else.</summary>
    public int Seat { get; set; } = -1;

    /// <summary>Follows a choice until the server has taken it.</summary>
    /// <param name="sending">Ends with the reason when it was refused.</param>
    /// <param name="takeBack">It doesn't count: nothing may look as if it did.</param>
    /// <param name="showLate">Shows that it is on its way (true), and then that it no longer is.</param>
    /// <param name="taken">It counts, and what comes of it can be told; true when that took long.</param>
    public async void Follow(Task<string?> sending, Action takeBack, Action<bool>? showLate = null, Action<bool>? taken = null)
    {
        sent++;
        await Task.WhenAny(sending, Game.Current.Main.Delay(Moment));
        var late = !sending.IsCompleted;
        if (late)
        {
            AreLate = true;
            showLate?.Invoke(true);
        }

        var refused = await sending;
        sent--;
        AreLate &= sent > 0;
        if (late)
            showLate?.Invoke(false);
        if (refused is null)
        {
            taken?.Invoke(late);
            return;
        }

        Log.Info(nameof(Choices), $"refused: {refused}");
        takeBack();
    }
}

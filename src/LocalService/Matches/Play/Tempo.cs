namespace Duskhollow.LocalService;

/// <summary>How long stages last, in seconds, and how long computer players take their time.</summary>
/// <param name="Stage">How long those stages of a quick match last in which somebody can do something.</param>
internal sealed record Tempo(bool Quick, bool Text, int Stage = 1)
{
    /// <summary>The time between two waves of deaths.</summary>
    public double Wave => Quick ? 0.05 : 2.5;

    /// <summary>The longest wait for players whose screens are still loading.</summary>
    public double Waiting => Quick ? 5 : 20;

    /// <summary>How long the last stage stays open for talk.</summary>
    public double End => Quick ? 60 : 600;

    /// <summary>When a night may end early because everybody is done.</summary>
    public double ShortestNight => Quick ? 0.3 : 12;

    /// <summary>The time that is left after the last change of a complete vote.</summary>
    public double LastThoughts => Quick ? 0.3 : 5;

    /// <summary>A stage ends early only to save more than this: of a smaller jump of the clock, one window would tell and the next wouldn't.</summary>
    public double LeastGain => Quick ? 0 : 3;

    /// <summary>So long a night still waits after a person's choice: he may change his mind, or the change may be on its way.</summary>
    public double SecondThought => Quick ? 0.1 : 4;

    /// <summary>So long it may take to think of an answer and to type it.</summary>
    public double LongestAnswer => 10 * Thinking;

    /// <summary>So long it may take a person to read a question and to type a sentence.</summary>
    public double TypedAnswer => Quick ? 0.1 : 15;

    /// <summary>The same when the vote has turned over meanwhile.</summary>
    public double Hearing => Quick ? 0.3 : 12;

    /// <summary>By how much the times of computer players shrink or grow.</summary>
    public double Thinking => Quick ? 1 / 40.0 : 1;

    public int RolePick => Quick ? Glance : 8;

    public int Night(int night) => Quick ? Stage : night == 1 ? 35 : 30;

    public int Day(int living) => Quick ? Stage : 30 + (5 * living) + (Text ? 20 : 0);

    public int Voting => Quick ? Stage : 25;

    /// <summary>Dawn and dusk: time to watch each wave, and to take it in.</summary>
    public int Aftermath(int waves) => Quick ? Glance : (int)Math.Ceiling(5 + (waves * Wave));

    /// <summary>Time to see what a quick match shows.</summary>
    private int Glance => Math.Min(Stage, 2);
}

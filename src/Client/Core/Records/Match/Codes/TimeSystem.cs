namespace Duskhollow;

/// <summary>The time of a match.</summary>
public static class TimeSystem
{
    /// <summary>The stages of a match. The service sends the first eight; the last two are the game's own pauses.</summary>
    public enum Stage
    {
        Waiting = 1,
        RolePick = 2,
        Night = 3,
        EndNight = 4,
        Day = 5,
        Voting = 6,
        EndVoting = 7,
        End = 8,
        DelayResultVoting = 9,
        DelayResultEndgame = 10,
    }
}

namespace Duskhollow;

/// <summary>How a match ended for one player.</summary>
public enum WinningStatus
{
    Unknown = 1,
    Loser = 2,
    Winner = 3,
    Suicidal = 4,
    Root = 5,
    Draw = 6,
}

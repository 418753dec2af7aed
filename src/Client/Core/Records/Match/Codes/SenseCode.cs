namespace Duskhollow;

/// <summary>What an aura tells.</summary>
public enum SenseCode
{
    Good = 0,
    Unknown = 1,
}

/// <summary>What the service thinks of a line of chat.</summary>
public enum SnitchingStatus
{
    NotSnitching = -1,
    Snitching = 0,
    SnitchingAndBanned = 1,
}

namespace Duskhollow.LocalService;

/// <summary>How a computer player talks.</summary>
internal enum Mood
{
    Calm,
    Cheeky,
    Shy,
}

/// <summary>One of the village's regulars: a character whom players meet again and again.</summary>
internal sealed record Regular(string Key, Mood Mood, PlayerCard Card);

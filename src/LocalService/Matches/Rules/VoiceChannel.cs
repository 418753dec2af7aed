namespace Duskhollow.LocalService;

/// <summary>Whom a player hears and reaches.</summary>
internal enum VoiceChannel
{
    None = 1,
    Public = 2,
    Zazovudas = 3,
    InJail = 4,
    InBed = 5,
    Hell = 6,
}

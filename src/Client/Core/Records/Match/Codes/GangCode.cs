namespace Duskhollow;

/// <summary>With whom a player wins or loses.</summary>
public enum GangCode
{
    Unknown = 1,
    None = 2,
    Villager = 3,
    Zazovuda = 4,
    Killer = 5,
    Fool = 6,
    Cupid = 7,
    HeadHunter = 8,
    Augur = 9,
    Vampire = 10,
    ArmorMan = 11,
    Bomber = 12,
    Reaper = 13,
    Inspector = 14,
}

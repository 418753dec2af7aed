namespace Duskhollow;

/// <summary>The kind of match that a player looks for or plays.</summary>
public enum BattleType
{
    Rank = 0,
    Normal = 1,
    Text = 2,
    Friend = 3,
    ClanNormal = 4,
    ClanBetaRole = 5,
    Custom = 6,
    Hero = 7,
}

using static Duskhollow.RoleCode;

namespace Duskhollow;

/// <summary>Which roles don't go together in a deck that players make themselves.</summary>
internal static class DeckRules
{
    // in this order: the first rule that takes a card out is the last one asked
    private static readonly Rift[] rifts =
    [
        new([MoonLady], [Jailer]),
        new([Augur], [Fool, ArmorMan]),
        new([Vampire], [Cupid, Clone, Cursed], AllCopies: true),
        new([ArmorMan], [Fool, Augur], AllCopies: true),
        new([ZazovudaAssassin], [ZazovudaSeer]),
        new([ZazovudaIllusion], [ZazovudaShaman]),
        new([LittleGirl], [Detective]),
        new([Protector], [Bodyguard]),
        new([Bomber], [Killer]),
        new([ZazovudaAnesthetic], [Silencer]),
        new([Angel], [Clone, IdentityRobber, Bodyguard, Protector, Witch], ByHand: true),
        new([IdentityRobber], [Clone, Angel, Vampire], ByHand: true),
        new([BlackReaper, WhiteReaper], [Clone, Cupid, Vampire, Killer, Bomber, IdentityRobber]),
        new([ZazovudaMist], [ZazovudaAnesthetic]),
        new([Lawyer], [Priest, ZazovudaMist]),
        new([Blaster], [Bomber, ZazovudaAnesthetic]),
        new([Talker], [Hunter, GraveDigger]),
        new([BeastTamer], [Detective]),
        new([ZazovudaInfected], [Bomber, ZazovudaAnesthetic, BlackReaper, WhiteReaper, Killer]),
        new([Inspector], [Detective, Killer, Bomber, WhiteReaper, BlackReaper]),
    ];

    /// <summary>Two sides that avoid each other.</summary>
    /// <param name="AllCopies">Whether a role goes with all its copies, not just with one.</param>
    /// <param name="ByHand">Whether they meet all the same in a deck that is drawn.</param>
    private sealed record Rift(RoleCode[] One, RoleCode[] Other, bool AllCopies = false, bool ByHand = false);

    /// <summary>How many of the pack a match of this size bears.</summary>
    public static int MostOfPack(int seats) => (seats / 2) - 1;

    public static bool IsOfPack(RoleCode role) => Utilities.GetGangCode(role) == GangCode.Zazovuda;

    /// <summary>Whether a role wins for itself alone, or with its twin.</summary>
    public static bool IsLoner(RoleCode role) => Utilities.GetGangCode(role) is >= GangCode.Killer and <= GangCode.Inspector;

    /// <summary>Whether a role is a threat that the village has to get rid of. Without any, it has won before it begins.</summary>
    public static bool IsThreat(RoleCode role) =>
        Utilities.GetGangCode(role) is GangCode.Zazovuda or GangCode.Killer or GangCode.Vampire or GangCode.Bomber or GangCode.Reaper or GangCode.Inspector;

    /// <summary>All other roles come once.</summary>
    public static bool MayRepeat(RoleCode role) => role is Zazovuda or Cursed or Villager;

    public static bool IsReaper(RoleCode role) => role is BlackReaper or WhiteReaper;

    /// <summary>Whether two roles can't be drawn into the same deck.</summary>
    public static bool Excludes(RoleCode one, RoleCode other) =>
        (one, other) is (ZazovudaAssassin, ZazovudaIllusion) or (ZazovudaIllusion, ZazovudaAssassin)
        || rifts.Any(rift => !rift.ByHand && ((rift.One.Contains(one) && rift.Other.Contains(other)) || (rift.One.Contains(other) && rift.Other.Contains(one))));

    /// <summary>Takes out what doesn't go with a role that comes in. False when nothing had to go.</summary>
    public static bool MakeWay(RoleCode role, Dictionary<RoleCode, int> counts)
    {
        foreach (var rift in rifts)
        {
            if (rift.One.Contains(role) && Remove(rift.Other, rift.AllCopies, counts) > 0)
                return true;
            // the reapers go in twos
            if (rift.Other.Contains(role) && Remove(rift.One, rift.AllCopies, counts) == rift.One.Length)
                return true;
        }

        return false;
    }

    private static int Remove(RoleCode[] roles, bool allCopies, Dictionary<RoleCode, int> counts)
    {
        var gone = 0;
        foreach (var role in roles)
        {
            if (counts.GetValueOrDefault(role) == 0)
                continue;
            counts[role] = allCopies ? 0 : counts[role] - 1;
            gone++;
        }

        return gone;
    }
}

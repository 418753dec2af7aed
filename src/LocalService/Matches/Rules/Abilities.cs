namespace Duskhollow.LocalService;

/// <summary>What each player can do just now, and to whom. It only looks; nothing changes here.</summary>
internal sealed class Abilities(Circle circle)
{
    /// <summary>What the player can use by day; none when nothing is left.</summary>
    public AbilityCode ByDay(Seat seat) => Left(seat, RoleRule.Of(seat.Role).Day);

    /// <summary>What the player can use at night; none when nothing is left.</summary>
    public AbilityCode AtNight(Seat seat)
    {
        var ability = RoleRule.Of(seat.Role).Night;
        var ready = ability switch
        {
            AbilityCode.JailerShoot => seat.Prisoner >= 0,
            AbilityCode.ZazovudaLeaderKill => IsLastOfPack(seat),
            AbilityCode.ReaperKill => StrikesTonight(seat),
            AbilityCode.CupidLoveCharm or AbilityCode.CloneRole or AbilityCode.IdentityRobberChooseDay => circle.Night == 1,
            _ => true,
        };
        return ready ? Left(seat, ability) : AbilityCode.None;
    }

    private static AbilityCode Left(Seat seat, AbilityCode ability)
    {
        if (AbilityRule.Of(ability) is not { } rule || (rule.Uses > 0 && seat.TimesUsed(ability) >= rule.Uses))
            return AbilityCode.None;
        var spentToday = rule.Deed == Deed.AtOnce && (rule.Times & Times.DayAndVoting) != 0 && seat.UsedNow.Contains(ability);
        return spentToday ? AbilityCode.None : ability;
    }

    /// <summary>Whether it is the player's to use just now.</summary>
    public bool Has(Seat seat, AbilityCode ability)
    {
        if (ability == AbilityCode.BomberTriggerBomb)
            return seat.Role == RoleCode.Bomber;
        return ability == (circle.Stage == Stage.Night ? AtNight(seat) : ByDay(seat));
    }

    /// <summary>Whether an ability can be used on the seats, the role or the day that a player has named.</summary>
    public bool Fits(Seat seat, AbilityRule rule, Cast cast)
    {
        switch (rule.Aim)
        {
            case Aim.Nobody:
                return cast is { Target1: -1, Target2: -1 }
                    && (rule.Code != AbilityCode.BomberTriggerBomb || circle.Living.Any(other => other.Bombed));
            case Aim.DayNumber:
                return cast.Day is >= 2 and <= 4;
            case Aim.Self:
                return cast.Target1 == seat.Index;
        }

        int[] targets = [.. new[] { cast.Target1, cast.Target2 }.Where(target => target != -1)];
        if (cast is { Target1: -1, Target2: not -1 }
            || targets.Length > rule.Targets
            || (targets.Length < rule.Targets && !rule.OrFewer)
            || targets.Distinct().Count() != targets.Length)
            return false;
        return targets.All(target => target >= 0 && target < circle.Seats.Count && Fits(seat, rule, cast, circle.Seats[target]));
    }

    private bool Fits(Seat seat, AbilityRule rule, Cast cast, Seat target)
    {
        var other = target != seat && target.Alive;
        return rule.Aim switch
        {
            Aim.AnyLiving => target.Alive && !(rule.NotTwice && target.Index == seat.LastTarget),
            Aim.Dead => target is { Alive: false, DeathTold: true } && (rule.Code != AbilityCode.MediumRevival || CanCallBack(seat, target)),
            Aim.Online => target != seat && target is { Online: true, Gone: false },
            Aim.Prisoner => target.Index == seat.Prisoner,
            Aim.NoReaper => other && target.Gang != GangCode.Reaper && RoleRule.Of(target.Role).Gang != GangCode.Reaper,
            Aim.NoVampire => other && target.Gang != GangCode.Vampire,
            Aim.WithoutBomb => other && !target.Bombed && circle.Living.Count(living => living.Bombed) + (cast.Target2 == -1 ? 1 : 2) <= 4,
            Aim.OutsidePack => other && !target.InPack
                && (rule.Code != AbilityCode.ZazovudaAnestheticInject || seat.LastTarget < 0)
                && (rule.Code != AbilityCode.ZazovudaAssassinGambleKill || RoleRule.Exists(cast.Role)),
            _ => other && !(rule.NotTwice && target.Index == seat.LastTarget) && !(seat.Role == RoleCode.ZazovudaSeer && seat.Spares(target)),
        };
    }

    /// <summary>A medium of the village doesn't call back somebody who was shown to be of another team, and nobody calls back who isn't there any more.</summary>
    private static bool CanCallBack(Seat medium, Seat dead) =>
        dead is { Gone: false, WentHome: false } && (medium.Gang != GangCode.Villager || dead.RoleBuried || RoleRule.Of(dead.Role).Gang == GangCode.Villager);

    private bool IsLastOfPack(Seat seat) => seat.InPack && !circle.Living.Any(other => other != seat && other.InPack);

    private bool StrikesTonight(Seat reaper)
    {
        var other = reaper.Role == RoleCode.BlackReaper ? RoleCode.WhiteReaper : RoleCode.BlackReaper;
        return !circle.Living.Any(seat => seat.Role == other) || circle.Night % 2 == (reaper.Role == RoleCode.BlackReaper ? 1 : 0);
    }
}

/*
 * Checks what a seat may do at the moment and writes accepted wishes into the match state. Cast
 * goes from rule to time, own ability and targets, then stores the aim in seat.Aims; a deed at
 * once runs there and then, while the other aims are read later, by Dawn, Dusk or a death.
 * PackVote and Vote set a number on the seat, which is counted when the night or the voting ends.
 * A refusal comes back as a text and leaves the state as it was, so null is the only sign of
 * success.
 */
namespace Duskhollow.LocalService;

/// <summary>A wish to use an ability, as a player sends it. -1 stands for none.</summary>
internal sealed record Cast(AbilityCode Ability, int Target1 = -1, int Target2 = -1, int Role = -1, int Day = -1);

/// <summary>Who may do what to whom, and the deeds that count with the tap.</summary>
internal sealed partial class Referee
{
    /// <summary>What the player can use by day; none when nothing is left.</summary>
    public AbilityCode DayAbility(Seat seat) => Left(seat, RoleRule.Of(seat.Role).Day);

    /// <summary>What the player can use at night; none when nothing is left.</summary>
    public AbilityCode NightAbility(Seat seat)
    {
        var ability = RoleRule.Of(seat.Role).Night;
        // The role names one night ability, and some need a condition on top: a prisoner for the
        // jailer, nobody else of the pack alive for the leader's kill, the right night for a
        // reaper, and the first night for choices that shape the whole match.
        var ready = ability switch
        {
            AbilityCode.JailerShoot => seat.Prisoner >= 0,
            AbilityCode.ZazovudaLeaderKill => IsLastOfPack(seat),
            AbilityCode.ReaperKill => StrikesTonight(seat),
            AbilityCode.CupidLoveCharm or AbilityCode.CloneRole or AbilityCode.IdentityRobberChooseDay => Night == 1,
            _ => true,
        };
        return ready ? Left(seat, ability) : AbilityCode.None;
    }

    private static AbilityCode Left(Seat seat, AbilityCode ability)
    {
        // Uses of 0 means no limit, since only a positive number is compared with TimesUsed. With
        // Uses 2, the ability is offered at 0 and 1 uses and is gone at 2.
        if (AbilityRule.Of(ability) is not { } rule || (rule.Uses > 0 && seat.TimesUsed(ability) >= rule.Uses))
            return AbilityCode.None;
        var spentToday = rule.Deed == Deed.AtOnce && (rule.Times & Times.DayAndVoting) != 0 && seat.UsedNow.Contains(ability);
        return spentToday ? AbilityCode.None : ability;
    }

    /// <summary>Uses an ability, changes a choice or takes it back. Returns why it was refused; null when it was accepted.</summary>
    public string? Cast(Seat seat, Cast cast)
    {
        if (AbilityRule.Of(cast.Ability) is not { } rule)
            return "no such ability";
        if (!seat.Alive)
            return "dead";
        if ((rule.Times & AbilityRule.TimeOf(Stage, Night)) == 0)
            return "not at this time";
        if (Blocked(seat))
            return "blocked";
        if (!Has(seat, cast.Ability) || (rule.Deed == Deed.AtOnce && seat.UsedNow.Contains(cast.Ability)))
            return "not this player's ability, or used up";
        // Two empty targets take back a choice that can still change. Other deeds go on with them,
        // because for Aim.Nobody they are the valid form. Removing an aim that was never set does
        // no harm.
        if (cast is { Target1: -1, Target2: -1 } && rule.Deed is Deed.Choice or Deed.Stays)
        {
            seat.Aims.Remove(cast.Ability);
            Answer(seat, rule, -1);
            return null;
        }

        if (rule.Deed == Deed.Final && seat.Aims.ContainsKey(cast.Ability))
            return "already decided";
        if (!Fits(seat, rule, cast))
            return "not this target";
        // The running number is stored with the aim, and FirstVisitor sorts by it. Somebody who
        // changes his choice gets a new, higher number and so counts as a later visitor.
        seat.Aims[cast.Ability] = new Aimed(cast.Target1, cast.Target2, ++order);
        if (rule.Deed == Deed.AtOnce)
        {
            seat.Use(cast.Ability);
            DoAtOnce(seat, cast);
            return null;
        }

        // Injecting and voting for the prey exclude each other for a member of the pack: the
        // injection takes his vote back here, and PackVote removes the injection in turn.
        if (cast.Ability == AbilityCode.ZazovudaAnestheticInject)
            SetPackVote(seat, -1);
        Answer(seat, rule, cast.Target1);
        return null;
    }

    private bool Has(Seat seat, AbilityCode ability)
    {
        // Apart from this one, an ability must equal the single one that the role offers at this
        // stage. Setting off the bombs is therefore checked by role alone, and Fits asks whether a
        // living seat has a bomb.
        if (ability == AbilityCode.BomberTriggerBomb)
            return seat.Role == RoleCode.Bomber;
        return ability == (Stage == Stage.Night ? NightAbility(seat) : DayAbility(seat));
    }

    /// <summary>Tells a player that his choice has arrived. Choices of two seats are marked by the client itself.</summary>
    private void Answer(Seat seat, AbilityRule rule, int target)
    {
        // Nothing is sent where there is no seat to mark or where two can be chosen. A target of
        // -1, sent when a choice is taken back, clears the mark.
        if (rule.Aim is Aim.Nobody or Aim.Prisoner || rule.Targets > 1)
            return;
        if (seat.Role is RoleCode.Hunter or RoleCode.Talker)
            Herald.ShowPrivate(seat);
        Herald.Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.AbilityTarget1] = target } });
    }

    private bool Fits(Seat seat, AbilityRule rule, Cast cast)
    {
        switch (rule.Aim)
        {
            case Aim.Nobody:
                return cast is { Target1: -1, Target2: -1 }
                    && (rule.Code != AbilityCode.BomberTriggerBomb || Living.Any(other => other.Bombed));
            case Aim.DayNumber:
                return cast.Day is >= 2 and <= 4;
            case Aim.Self:
                return cast.Target1 == seat.Index;
        }

        int[] targets = [.. new[] { cast.Target1, cast.Target2 }.Where(target => target != -1)];
        // The first target must be filled before the second, and no seat may be named twice. For a
        // rule with two targets and OrFewer, (5, -1) and (5, 3) pass, while (-1, 5) and (5, 5) are
        // refused. Any other negative number counts as a target here and fails the range check
        // below.
        if (cast is { Target1: -1, Target2: not -1 } || targets.Length > rule.Targets || (targets.Length < rule.Targets && !rule.OrFewer) || targets.Distinct().Count() != targets.Length)
            return false;
        return targets.All(target => target >= 0 && target < Seats.Count && Fits(seat, rule, cast, Seats[target]));
    }

    private bool Fits(Seat seat, AbilityRule rule, Cast cast, Seat target)
    {
        var other = target != seat && target.Alive;
        // The bomb rule counts the new bombs along with those already on living seats, up to 4:
        // with 3 out, one more is accepted and two are refused. An injection needs LastTarget
        // below 0, so whoever injected last night has to pause, whomever he would choose now.
        return rule.Aim switch
        {
            Aim.AnyLiving => target.Alive && !(rule.NotTwice && target.Index == seat.LastTarget),
            Aim.Dead => target is { Alive: false, DeathTold: true } && (rule.Code != AbilityCode.MediumRevival || CanCallBack(seat, target)),
            Aim.Online => target != seat && target is { Online: true, Gone: false },
            Aim.Prisoner => target.Index == seat.Prisoner,
            Aim.NoReaper => other && target.Gang != GangCode.Reaper && RoleRule.Of(target.Role).Gang != GangCode.Reaper,
            Aim.NoVampire => other && target.Gang != GangCode.Vampire,
            Aim.WithoutBomb => other && !target.Bombed && Living.Count(living => living.Bombed) + (cast.Target2 == -1 ? 1 : 2) <= 4,
            Aim.OutsidePack => other && !target.InPack
                && (rule.Code != AbilityCode.ZazovudaAnestheticInject || seat.LastTarget < 0)
                && (rule.Code != AbilityCode.ZazovudaAssassinGambleKill || RoleRule.Exists(cast.Role)),
            _ => other && !(rule.NotTwice && target.Index == seat.LastTarget) && !(seat.Role == RoleCode.ZazovudaSeer && IsPackMate(seat, target)),
        };
    }

    /// <summary>A medium of the village doesn't call back somebody who was shown to be of another team.</summary>
    private static bool CanCallBack(Seat medium, Seat dead) =>
        !dead.Gone && (medium.Gang != GangCode.Villager || dead.RoleBuried || RoleRule.Of(dead.Role).Gang == GangCode.Villager);

    /// <summary>Whom the pack may not touch, for one of its members. Love frees a Zazovuda from that, but never against the lover.</summary>
    private static bool IsPackMate(Seat seat, Seat target) => seat.Lover >= 0 ? target.Index == seat.Lover : target.InPack;

    public bool IsLastOfPack(Seat seat) => seat.InPack && !Living.Any(other => other != seat && other.InPack);

    private bool StrikesTonight(Seat reaper)
    {
        // While both reapers live they take turns, the black one on odd nights and the white one
        // on even nights. In night 3 only the black one may strike; once his counterpart is dead,
        // the survivor strikes every night.
        var other = reaper.Role == RoleCode.BlackReaper ? RoleCode.WhiteReaper : RoleCode.BlackReaper;
        return !Living.Any(seat => seat.Role == other) || Night % 2 == (reaper.Role == RoleCode.BlackReaper ? 1 : 0);
    }

    /// <summary>Names the pack's prey for one of its members; -1 takes it back. Returns why it was refused.</summary>
    public string? PackVote(Seat seat, int target)
    {
        if (Stage != Stage.Night || !seat.Alive || !seat.InPack)
            return "no vote with the pack";
        if (seat.JailedBy >= 0 || seat.VisitedBy >= 0)
            return "away tonight";
        if (target == -1)
        {
            SetPackVote(seat, -1);
            return null;
        }

        if (target < 0 || target >= Seats.Count || target == seat.Index || !Seats[target].Alive || IsPackMate(seat, Seats[target]))
            return "not this target";
        // The single | makes both removals run; with || the second would be skipped after the
        // first had succeeded. The client's mark is cleared only if one of them removed something.
        if (seat.Aims.Remove(AbilityCode.ZazovudaAnestheticInject) | seat.Aims.Remove(AbilityCode.ZazovudaLeaderKill))
            Herald.Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.AbilityTarget1] = -1 } });
        SetPackVote(seat, target);
        return null;
    }

    private void SetPackVote(Seat seat, int target)
    {
        if (seat.PackVote != target)
        {
            var before = seat.PackVote;
            seat.PackVote = target;
            // The voter, the old prey and the new one are passed on, because the count changes for
            // both preys. Either prey can be -1, for no vote.
            Herald.ShowPackVotes([seat.Index, before, target]);
        }
    }

    public int PackVotesFor(int seat) => Living.Count(other => other.InPack && other.PackVote == seat);

    /// <summary>Votes against somebody in the village's vote. Returns why it was refused.</summary>
    public string? Vote(Seat seat, int target)
    {
        if (Stage != Stage.Voting || !seat.Alive)
            return "no vote";
        if (seat.IsMute)
            return "silenced";
        // A vote can be moved to another living seat but not withdrawn, as -1 is refused here too.
        if (target < 0 || target >= Seats.Count || target == seat.Index || !Seats[target].Alive)
            return "not this target";
        seat.Vote = target;
        Herald.ShowPublic();
        return null;
    }

    /// <summary>A mayor who has shown himself counts twice.</summary>
    public int VotesFor(int seat) => Seats.Where(other => other.Vote == seat).Sum(VoteWeight);

    private static int VoteWeight(Seat seat) => seat is { Role: RoleCode.Mayor, Robbed: false } && seat.TimesUsed(AbilityCode.MayorAppear) > 0 ? 2 : 1;

    /// <summary>Hands the blaster's bomb on. Returns why it was refused.</summary>
    public string? PassBomb(Seat seat, int target)
    {
        if (Stage is not (Stage.Day or Stage.Voting) || !seat.Alive || seat.Index != BombHolder)
            return "no bomb";
        if (target < 0 || target >= Seats.Count || target == seat.Index || !Seats[target].Alive)
            return "not this target";
        BombHolder = target;
        // The turns are counted on the seat of the bomb's owner, not on the holder's. With
        // BombTurns at 2, the first pass leaves 1 and only updates the views; the second leaves 0
        // and the bomb goes off at whoever has just received it.
        var turns = --bombOwner!.BombTurns;
        if (turns > 0)
        {
            Herald.ShowPublic();
            Herald.ShowPrivate(bombOwner);
        }
        else
        {
            // The bomb is taken out of play before the strike, so that DayAttacks finds no holder
            // at dusk and cannot let it explode again.
            BombHolder = -1;
            bombOwner.BombTurns = -1;
            Strike(Seats[target], DeathCause.BlasterBombExploded);
        }

        return null;
    }
}

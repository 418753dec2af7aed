/*
 * Decides whether the match is over, who has won and what each player's result is. Judge asks
 * Decide for a verdict once deaths or changes of gang are settled, and End carries it out: it may
 * kill the survivors of other gangs, then sets results and writes the closing entry.
 * LosesOnPurpose is a separate way in for a hanging, whose verdict the caller passes to End
 * itself.
 */
namespace Duskhollow.LocalService;

/// <summary>Who has won, and when.</summary>
internal sealed partial class Referee
{
    /// <summary>Some are content to be the strongest, others finish what they began.</summary>
    private static readonly Dictionary<GangCode, DeathCause> LastStroke = new()
    {
        [GangCode.Killer] = DeathCause.KillerFrenzy,
        [GangCode.Bomber] = DeathCause.BomberTriggerBomb,
        [GangCode.Reaper] = DeathCause.ReaperKill,
        [GangCode.Inspector] = DeathCause.InspectorKill,
        [GangCode.Cupid] = DeathCause.DieForCouple,
    };

    /// <summary>Those who win by being voted out, or by seeing somebody voted out.</summary>
    private Verdict? LosesOnPurpose(Seat condemned) =>
        condemned.Gang == GangCode.Fool ? new Verdict(GangCode.Fool, WinReason.FoolHangByVillagers)
        : Living.Any(seat => seat.Gang == GangCode.HeadHunter && seat.BoundTo == condemned.Index) ? new Verdict(GangCode.HeadHunter, WinReason.HeadHunterTargetDead)
        : null;

    private void Judge()
    {
        // The first verdict stands: once one is set, Decide isn't asked again.
        if (Verdict is null && Decide() is { } verdict)
            End(verdict);
    }

    /// <summary>The first line that is true ends the match.</summary>
    private Verdict? Decide()
    {
        Seat[] living = [.. Living];
        // Looks at the living only, so two stars are worth nothing to a dead augur. Being tested
        // first, this wins even where another gang has the majority.
        if (living.Any(seat => seat is { Gang: GangCode.Augur, Stars: >= 2 }))
            return new Verdict(GangCode.Augur, WinReason.AugurPredictCorrect);
        if (living.Any(seat => seat is { Gang: GangCode.ArmorMan, Scars: >= 2 }))
            return new Verdict(GangCode.ArmorMan, WinReason.ArmorManCollectEnoughScar);
        // Must come before the next test, which is true of an empty list and would then read
        // living[0].
        if (living.Length == 0)
            return new Verdict(GangCode.None, null, DrawReason.NoOneAlive);
        if (living.All(seat => seat.Gang == living[0].Gang))
            return new Verdict(living[0].Gang, Reason(living[0].Gang, living.Length));
        // IsKiller also counts lovers of whom one has a killer's role, so Cupid's gang can appear
        // here.
        GangCode[] killers = [.. living.Where(IsKiller).Select(seat => seat.Gang).Distinct()];
        if (killers.Length == 0)
        {
            // With no killers left, a living lover wins for Cupid even against villagers; without
            // lovers one villager is enough, and failing both it is a draw.
            return living.Any(seat => seat.Lover >= 0) ? new Verdict(GangCode.Cupid, WinReason.LastGangAlive)
                : living.Any(seat => seat.Gang == GangCode.Villager) ? new Verdict(GangCode.Villager, WinReason.VillagerWinReason)
                : new Verdict(GangCode.None, null, DrawReason.ThoseRemainingCannotEliminateEachOther);
        }

        // Counts the whole gang, including members who are no killers themselves.
        var strong = living.Count(seat => seat.Gang == killers[0]);

        // three of eight would else have won with the first vote
        var half = killers[0] == GangCode.Cupid && Night == 1 ? (strong * 2) - 1 : strong * 2;
        // Half the living is enough, but not while a second gang of killers is left. Three of six
        // win (6 against 6), three of seven don't (6 against 7). For Cupid after the first night
        // three count as 5, so they win among five but not among six.
        return killers.Length == 1 && half >= living.Length ? new Verdict(killers[0], Reason(killers[0], strong)) : null;
    }

    private static WinReason Reason(GangCode gang, int alive) => gang switch
    {
        GangCode.Zazovuda => WinReason.ZazovudasBecomeMajority,
        GangCode.Villager => WinReason.VillagerWinReason,
        _ => alive == 1 ? WinReason.LastPlayerAlive : WinReason.LastGangAlive,
    };

    /// <summary>Lovers kill for each other as soon as one of them has a killer's role.</summary>
    private bool IsKiller(Seat seat) =>
        RoleRule.Kills(seat.Gang) || (seat.Lover >= 0 && (RoleRule.Kills(RoleRule.Of(seat.Role).Gang) || RoleRule.Kills(RoleRule.Of(Seats[seat.Lover].Role).Gang)));

    private void End(Verdict verdict)
    {
        // Set before anything else, so a later Judge does nothing.
        Verdict = verdict;
        Seat[] rest = [.. Living.Where(seat => seat.Gang != verdict.Winner)];
        // The others die only if the win is by being last alive, the gang has an entry in
        // LastStroke and one of its living members is a killer. Harmless lovers therefore win and
        // leave the rest alive.
        if (rest.Length > 0 && verdict.Reason is WinReason.LastPlayerAlive or WinReason.LastGangAlive && LastStroke.TryGetValue(verdict.Winner, out var cause) && Living.Any(seat => seat.Gang == verdict.Winner && IsKiller(seat)))
        {
            foreach (var seat in rest)
                Bury(seat, cause);
            // Those killed together are told as one wave.
            waves.Add(rest);
        }

        // Goes through the dead as well, so a dead member shares the gang's win. Whoever left
        // earlier already has a result and keeps it.
        foreach (var seat in Seats.Where(seat => seat.Result == WinningStatus.Unknown))
        {
            seat.Result = verdict.Winner == GangCode.None ? WinningStatus.Draw
                : seat.Gang == verdict.Winner ? WinningStatus.Winner
                : WinningStatus.Loser;
        }

        if (verdict.Draw is { } reason)
        {
            Story.Add("HISTORY_DRAW", ("drawReason", reason));
        }
        else
        {
            // The list was taken before the burials, so it still holds those just killed: Cupid's
            // win counts as unstopped if anybody else was alive when the verdict fell.
            var unstopped = verdict.Winner == GangCode.Vampire || (verdict.Winner == GangCode.Cupid && rest.Length > 0);
            Story.Add(unstopped ? "HISTORY_WIN_UNSTOPPED" : "HISTORY_WIN", ("sourceGangCode", verdict.Winner), ("winReason", verdict.Reason!));
        }
    }
}

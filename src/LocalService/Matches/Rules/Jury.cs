namespace Duskhollow.LocalService;

/// <summary>How a match ended: with a winning team, or with none.</summary>
internal sealed record Verdict(GangCode Winner, WinReason? Reason, DrawReason? Draw = null);

/// <summary>Who has won, and when.</summary>
internal sealed class Jury(Circle circle, Deaths deaths)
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

    private int roundsWithoutDeath;
    private int deadBefore;

    /// <summary>Set as soon as the match is decided.</summary>
    public Verdict? Verdict { get; private set; }

    /// <summary>After deaths: settles what they mean; then perhaps somebody has won.</summary>
    public void Judge()
    {
        deaths.Settle();
        if (Verdict is null && Decide() is { } verdict)
            End(verdict);
    }

    /// <summary>A match in which nobody dies any more ends with the third round.</summary>
    public void EndRound()
    {
        roundsWithoutDeath = deaths.Count > deadBefore ? 0 : roundsWithoutDeath + 1;
        deadBefore = deaths.Count;
        if (roundsWithoutDeath >= 3 && Verdict is null)
            End(new Verdict(GangCode.None, null, DrawReason.NoOneDieInALongTime));
    }

    /// <summary>Those who win by being voted out, or by seeing somebody voted out.</summary>
    public Verdict? LosesOnPurpose(Seat condemned) =>
        condemned.Gang == GangCode.Fool ? new Verdict(GangCode.Fool, WinReason.FoolHangByVillagers)
        : circle.Living.Any(seat => seat.Gang == GangCode.HeadHunter && seat.BoundTo == condemned.Index)
            ? new Verdict(GangCode.HeadHunter, WinReason.HeadHunterTargetDead)
        : null;

    /// <summary>The first line that is true ends the match.</summary>
    private Verdict? Decide()
    {
        Seat[] living = [.. circle.Living];
        if (living.Any(seat => seat is { Gang: GangCode.Augur, Stars: >= 2 }))
            return new Verdict(GangCode.Augur, WinReason.AugurPredictCorrect);
        if (living.Any(seat => seat is { Gang: GangCode.ArmorMan, Scars: >= 2 }))
            return new Verdict(GangCode.ArmorMan, WinReason.ArmorManCollectEnoughScar);
        if (living.Length == 0)
            return new Verdict(GangCode.None, null, DrawReason.NoOneAlive);
        if (living.All(seat => seat.Gang == living[0].Gang))
            return new Verdict(living[0].Gang, Reason(living[0].Gang, living.Length));
        GangCode[] killers = [.. living.Where(IsKiller).Select(seat => seat.Gang).Distinct()];
        if (killers.Length == 0)
        {
            return living.Any(seat => seat.Lover >= 0) ? new Verdict(GangCode.Cupid, WinReason.LastGangAlive)
                : living.Any(seat => seat.Gang == GangCode.Villager) ? new Verdict(GangCode.Villager, WinReason.VillagerWinReason)
                : new Verdict(GangCode.None, null, DrawReason.ThoseRemainingCannotEliminateEachOther);
        }

        var strong = living.Count(seat => seat.Gang == killers[0]);

        // three of eight would else have won with the first vote
        var half = killers[0] == GangCode.Cupid && circle.Night == 1 ? (strong * 2) - 1 : strong * 2;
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
        RoleRule.Kills(seat.Gang)
        || (seat.Lover >= 0
            && (RoleRule.Kills(RoleRule.Of(seat.Role).Gang) || RoleRule.Kills(RoleRule.Of(circle.Seats[seat.Lover].Role).Gang)));

    /// <summary>Ends the match, and tells everybody's part in it.</summary>
    public void End(Verdict verdict)
    {
        Verdict = verdict;
        Seat[] rest = [.. circle.Living.Where(seat => seat.Gang != verdict.Winner)];
        if (rest.Length > 0
            && verdict.Reason is WinReason.LastPlayerAlive or WinReason.LastGangAlive
            && LastStroke.TryGetValue(verdict.Winner, out var cause)
            && circle.Living.Any(seat => seat.Gang == verdict.Winner && IsKiller(seat)))
            deaths.BuryAlone(cause, rest);

        foreach (var seat in circle.Seats.Where(seat => seat.Result == WinningStatus.Unknown))
        {
            seat.Result = verdict.Winner == GangCode.None ? WinningStatus.Draw
                : seat.Gang == verdict.Winner ? WinningStatus.Winner
                : WinningStatus.Loser;
        }

        if (verdict.Draw is { } reason)
        {
            circle.Story.Add("HISTORY_DRAW", ("drawReason", reason));
        }
        else
        {
            var unstopped = verdict.Winner == GangCode.Vampire || (verdict.Winner == GangCode.Cupid && rest.Length > 0);
            circle.Story.Add(unstopped ? "HISTORY_WIN_UNSTOPPED" : "HISTORY_WIN", ("sourceGangCode", verdict.Winner), ("winReason", verdict.Reason!));
        }
    }
}

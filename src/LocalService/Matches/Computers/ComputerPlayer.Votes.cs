namespace Duskhollow.LocalService;

/// <summary>How a computer player votes in the village.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>For whom this player means to vote, -1 for nobody yet; null before it has thought about it.</summary>
    private int? choice;

    private void BeginVoting()
    {
        choice = null;
        if (!IsAlive || muted.Contains(seat.Index))
            return;
        After(3, 12, VoteFirst);
        match.Agenda.In(stageSeconds * 0.5, VoteAgain);
        match.Agenda.In(stageSeconds * 0.75, () =>
        {
            VoteAgain();
            if (!gone && stage == Stage.Voting)
                match.Pass(seat);
        });
        if (Happens(0.25))
        {
            After(2, 8, () =>
            {
                if (CanVote && Choice() is >= 0 and var target)
                    Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, target));
            });
        }
    }

    private bool CanVote => !gone && IsAlive && stage == Stage.Voting && !muted.Contains(seat.Index);

    private void VoteFirst()
    {
        if (CanVote)
            Vote(Choice());
    }

    /// <summary>Makes up his mind once, so that he votes for whom he has named.</summary>
    private int Choice()
    {
        var first = Favourite();
        choice ??= gang == GangCode.HeadHunter && night > 1 && contract >= 0 && mind.Alive[contract] ? contract
            : foretold >= 0 && mind.Alive[foretold] ? foretold
            : first >= 0 && Happens(IsGentle ? 0.4 : match.Whim) ? Any([.. Suspects().Take(4)])
            : first >= 0 && (mind.Suspicion(first) >= 50 || Happens(0.5)) ? first
            : -1;
        return MayAccuse(choice.Value) ? choice.Value : -1;
    }

    /// <summary>Whom this player would like to see go. Killers join in when others suspect somebody, and rather want a seer gone.</summary>
    private int Favourite()
    {
        int[] open = [.. Suspects()];
        if (open.Length == 0)
            return -1;
        if (IsKiller && mind.Seers().FirstOrDefault(other => !mind.IsCompanion(other), -1) is >= 0 and var seer && Happens(0.3))
            return seer;
        return open[0];
    }

    /// <summary>Looks at the two who lead, and joins the crowd against the more suspicious one.</summary>
    private void VoteAgain()
    {
        if (!CanVote)
            return;
        var mine = mind.Votes[seat.Index];
        int[] leaders = [.. mind.Votes.Where(vote => vote >= 0).GroupBy(vote => vote).OrderByDescending(votes => votes.Count()).Take(2).Select(votes => votes.Key)];
        if (leaders.Length == 0 || leaders.Contains(mine) || (gang == GangCode.HeadHunter && mine == contract && mine >= 0))
            return;
        if (IsKiller && leaders.Any(mind.IsCompanion))
        {
            var other = leaders.FirstOrDefault(leader => !mind.IsCompanion(leader) && leader != seat.Index, -1);
            Vote(Happens(0.3) ? leaders[0] : other);
            return;
        }

        var worst = leaders.Where(leader => leader != seat.Index).OrderByDescending(mind.Suspicion).FirstOrDefault(-1);
        if (worst >= 0 && mind.Suspicion(worst) > 45 && Happens(0.7))
            Vote(worst);
    }

    /// <summary>Whether there is something to say against a player, other than that somebody has to be first.</summary>
    private bool HasReason(int target) =>
        target == contract || mind.Against(target, isNew: true) is not null || mind.Suspicion(target) >= 70 || mind.Reports.Any(report => report.Seat == target && report.Killer);

    private bool MayAccuse(int target) => target >= 0 && (!match.IsNewcomer(target) || HasReason(target));

    private void Vote(int target)
    {
        if (MayAccuse(target) && target != seat.Index && mind.Alive[target] && mind.Votes[seat.Index] != target)
            Do(match.Vote(seat, target));
    }
}

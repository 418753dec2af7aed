namespace Duskhollow.LocalService;

/// <summary>Whom a computer player wants gone, and how it votes in the village.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>
    /// How many of those who vote for somebody think again when he says who he is, and nobody contests it. The more heads
    /// there are, and the readier they run with the crowd, the more have to do so before it helps.
    /// </summary>
    private double Mercy => Math.Max(0.4, 0.17 + (mind.Others.Count() * 0.03) + (0.2 * Math.Min(match.Whim, 2 - match.Whim)));

    /// <summary>How often the others of a pack give up a fellow who can't be saved.</summary>
    private const double Sacrifice = 0.3;

    /// <summary>One of the own pack whom this player gives up, to be trusted for it; -1 for none.</summary>
    private int sacrifice = -1;

    /// <summary>Fellows whom this player has thought of giving up today, each once by day and once in the vote.</summary>
    private readonly HashSet<(int Fellow, Stage When)> weighed = [];

    /// <summary>Without a real suspicion this player waits for others today.</summary>
    private bool hesitates;

    /// <summary>Each day begins with a feeling, or without one. Errors are made here, and then spoken of and voted by.</summary>
    private void FeelOut()
    {
        sacrifice = -1;
        weighed.Clear();
        hesitates = Happens(0.5 + (0.5 * match.Whim));
        if (Happens(Math.Max(Carelessness, 0.2 + (0.3 * match.Whim))))
            mind.FeelOut();
    }

    /// <summary>Whom this player would like to see go, by what he knows, has said and feels. He names him, answers with him and votes for him.</summary>
    private int Favourite() =>
        sacrifice >= 0 && mind.Alive[sacrifice] ? sacrifice
        : gang == GangCode.HeadHunter && night > 1 && contract >= 0 && mind.Alive[contract] ? contract
        : foretold >= 0 && mind.Alive[foretold] && !hesitates ? foretold
        : Suspects().FirstOrDefault(-1);

    /// <summary>Whom this player names when somebody asks; -1 for nobody.</summary>
    private int Suspect() => Favourite() is var first && MayAccuse(first) ? first : Suspects().FirstOrDefault(MayAccuse, -1);

    /// <summary>In a large village a head hunter must be heard to get his way.</summary>
    private bool IsPushing => gang == GangCode.HeadHunter && match.Seats.Count > SmallVillage;

    private bool IsSure(int suspect) => suspect == sacrifice || suspect == contract || suspect == foretold || mind.Doubt(suspect) >= 50 + (15 * match.Whim);

    /// <summary>For whom this player means to vote, -1 for nobody yet.</summary>
    private int Choice() => Favourite() is >= 0 and var first && (IsSure(first) || !hesitates) && MayAccuse(first) ? first : -1;

    private void BeginVoting()
    {
        if (!IsAlive || muted.Contains(seat.Index))
            return;
        After(3, 12, () =>
        {
            if (CanVote)
                Vote(Choice());
        });
        match.Agenda.In(stageSeconds * 0.5, VoteAgain);
        match.Agenda.In(stageSeconds * 0.75, () =>
        {
            VoteAgain();
            if (!gone && stage == Stage.Voting)
                match.Pass(seat);
        });
        if (Happens(IsPushing ? 1 : 0.25))
        {
            After(2, 8, () =>
            {
                if (CanVote && Choice() is >= 0 and var target)
                    Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, target));
            });
        }
    }

    private bool CanVote => !gone && IsAlive && stage == Stage.Voting && !muted.Contains(seat.Index);

    /// <summary>Looks at the two who lead, and joins the crowd against the more suspicious one.</summary>
    private void VoteAgain()
    {
        if (!CanVote)
            return;
        var mine = mind.Votes[seat.Index];
        int[] leaders = [.. mind.Votes.Where(vote => vote >= 0).GroupBy(vote => vote).OrderByDescending(votes => votes.Count()).Take(2).Select(votes => votes.Key)];
        if (leaders.Length == 0 || leaders.Contains(mine) || (gang == GangCode.HeadHunter && mine == contract && mine >= 0))
            return;
        int[] open = [.. leaders.Where(leader => leader != seat.Index && !mind.IsCompanion(leader) && (IsKiller || mind.Doubt(leader) > Mind.Believable))];
        if (open.Length == 0)
            return;
        if (pack.Contains(seat.Index) && Happens((0.6 + (0.4 * match.Whim)) * (1 - Carelessness)))
        {
            Vote(open[0]);
            return;
        }

        // who doesn't think for himself runs with the crowd; while a Fool is about, some want a reason first
        var worst = Happens(match.Whim) ? open[0] : open.MaxBy(mind.Doubt);
        var isWary = mind.Unseen(RoleCode.Fool) > 0 && mind.Against(worst, isNew: true) is null;
        if (Happens(isWary ? 0.1 : 0.7))
            Vote(worst);
    }

    /// <summary>Somebody has said in the vote who he is. Whoever has no proof against him may believe it, and looks for the next one.</summary>
    private void Reconsider(int claimant)
    {
        if (!CanVote || IsKiller || claimant == contract || !mind.IsCredible(claimant) || mind.Suspicion(claimant) >= Mind.Proof || !Happens(Mercy))
            return;
        mind.Believe(claimant);
        if (mind.Votes[seat.Index] == claimant)
            Vote(Favourite());
    }

    /// <summary>A fellow of the pack is lost. Who votes against him now is trusted tomorrow.</summary>
    private void GiveUp(int fellow, double likelihood)
    {
        if (gang != GangCode.Zazovuda || fellow == seat.Index || !pack.Contains(fellow) || sacrifice >= 0 || !IsAlive || !weighed.Add((fellow, stage)) || !Happens(likelihood))
            return;
        sacrifice = fellow;
        if (CanVote)
            Vote(fellow);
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

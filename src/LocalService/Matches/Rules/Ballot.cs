namespace Duskhollow.LocalService;

/// <summary>The village's vote by day and the pack's vote at night.</summary>
internal sealed class Ballot(Circle circle)
{
    public int MinVotesToHang => (circle.Living.Count() + 1) / 2;

    /// <summary>Votes against somebody in the village's vote. Returns why it was refused.</summary>
    public string? Vote(Seat seat, int target)
    {
        if (circle.Stage != Stage.Voting || !seat.Alive)
            return "no vote";
        if (seat.IsMute)
            return "silenced";
        if (circle.OtherLiving(seat, target) is null)
            return "not this target";
        seat.Vote = target;
        circle.Herald.ShowPublic();
        return null;
    }

    /// <summary>A mayor who has shown himself counts twice.</summary>
    public int VotesFor(int seat) => circle.Seats.Where(other => other.Vote == seat).Sum(Weight);

    private static int Weight(Seat seat) => seat is { Role: RoleCode.Mayor, Robbed: false } && seat.TimesUsed(AbilityCode.MayorAppear) > 0 ? 2 : 1;

    /// <summary>The one player with the most votes, if they are enough. A tie saves everybody.</summary>
    public Seat? Condemned() => Leaders() is [var one] ? one : null;

    /// <summary>Whether only a tie saves those who have votes enough.</summary>
    public bool IsTied => Leaders().Length > 1;

    /// <summary>Those with the most votes, if they are enough.</summary>
    private Seat[] Leaders()
    {
        var most = circle.Living.Select(seat => VotesFor(seat.Index)).DefaultIfEmpty().Max();
        return most < MinVotesToHang ? [] : [.. circle.Living.Where(seat => VotesFor(seat.Index) == most)];
    }

    /// <summary>Names the pack's prey for one of its members; -1 takes it back. Returns why it was refused.</summary>
    public string? PackVote(Seat seat, int target)
    {
        if (circle.Stage != Stage.Night || !seat.Alive || !seat.InPack)
            return "no vote with the pack";
        if (seat.JailedBy >= 0 || seat.VisitedBy >= 0)
            return "away tonight";
        if (target == -1)
        {
            SetPackVote(seat, -1);
            return null;
        }

        if (circle.OtherLiving(seat, target) is not { } prey || seat.Spares(prey))
            return "not this target";
        if (seat.Aims.Remove(AbilityCode.ZazovudaAnestheticInject) | seat.Aims.Remove(AbilityCode.ZazovudaLeaderKill))
            circle.Herald.Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.AbilityTarget1] = -1 } });
        SetPackVote(seat, target);
        return null;
    }

    public void SetPackVote(Seat seat, int target)
    {
        if (seat.PackVote != target)
        {
            var before = seat.PackVote;
            seat.PackVote = target;
            circle.Herald.ShowPackVotes([seat.Index, before, target]);
        }
    }

    public int PackVotesFor(int seat) => circle.Living.Count(other => other.InPack && other.PackVote == seat);

    /// <summary>The seat with the most votes of the pack; a tie goes by lot.</summary>
    public (Seat Seat, bool IsTie)? PackPrey()
    {
        var votes = circle.Living.Select(seat => (Seat: seat, Count: PackVotesFor(seat.Index))).Where(vote => vote.Count > 0).ToArray();
        Seat[] most = [.. votes.Where(vote => vote.Count == votes.Max(static each => each.Count)).Select(static vote => vote.Seat)];
        return most.Length == 0 ? null : (circle.Any(most), most.Length > 1);
    }

    /// <summary>Votes of and for the dead go. Those that have been counted stay on show until nightfall.</summary>
    public void Forget(Seat dead)
    {
        if (circle.Stage == Stage.EndVoting)
            return;
        dead.Vote = dead.PackVote = -1;
        foreach (var other in circle.Seats.Where(other => other.Vote == dead.Index))
            other.Vote = -1;
    }
}

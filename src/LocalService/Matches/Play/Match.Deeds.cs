namespace Duskhollow.LocalService;

/// <summary>What players do. Each deed answers why it was refused, or null when it was accepted.</summary>
internal sealed partial class Match
{
    /// <summary>The reason for refusing anything once the match is decided.</summary>
    public const string Over = "over";

    private readonly int[] lastDeed;

    /// <summary>What it has cost in rank points to leave, or to be sent away.</summary>
    private readonly Dictionary<Seat, int> lostPoints = [];
    private readonly Dictionary<int, (string Program, Dictionary<int, string?> Answers)> answers = [];

    public string? Vote(Seat seat, int target) => Act(seat, () => Referee.Vote(seat, target));

    public string? PackVote(Seat seat, int target) => Act(seat, () => Referee.PackVote(seat, target));

    public string? Cast(Seat seat, Cast cast) => Act(seat, () => Referee.Cast(seat, cast));

    public string? PassBomb(Seat seat, int target) => Act(seat, () => Referee.PassBomb(seat, target));

    /// <summary>A computer player has nothing more to do in this stage.</summary>
    public void Pass(Seat seat)
    {
        if (passed.Add(seat))
            Follow();
    }

    /// <summary>
    /// Does what a player asks for, once. A request that comes again, by its program and number, only gets the same answer; -1 is
    /// always new.
    /// </summary>
    public string? Once(int seat, string program, int number, Func<string?> deed)
    {
        if (number < 0)
            return deed();
        if (!answers.TryGetValue(seat, out var known) || known.Program != program)
            answers[seat] = known = (program, []);
        if (!known.Answers.TryGetValue(number, out var answer))
            known.Answers[number] = answer = deed();
        return answer;
    }

    /// <summary>A player goes home. The dead may do so freely.</summary>
    public void Leave(Seat seat, DeathCause cause = DeathCause.Suicidal)
    {
        // a spirit who leaves would look as if only his line had broken
        if (seat is { DeathTold: true, WentHome: false } && !IsOver)
            Herald.TellAll(new StageEvent("SERVER_MESSAGE_WENT_HOME", ("targetSeatIndex", seat.Index)));
        seat.WentHome = true;
        Remove(seat, cause);
    }

    /// <summary>The people have all gone home; nobody needs to wait for the rest.</summary>
    public bool IsDeserted => Seats.Any(static seat => seat.WentHome) && Seats.All(seat => players[seat.Index].IsComputer || seat.WentHome);

    /// <summary>When the people have gone home, so do the spirits of the village: a friend may be waiting for them in his next room.</summary>
    public void LetSpiritsGo()
    {
        if (!IsDeserted)
            return;
        foreach (var spirit in Seats.Where(static seat => seat is { Alive: false, DeathTold: true, WentHome: false }))
            Leave(spirit);
    }

    private string? Act(Seat seat, Func<string?> deed)
    {
        if (Referee.Verdict is not null)
            return Over;
        var refused = deed();
        if (refused is null)
        {
            lastDeed[seat.Index] = Referee.Night;
            lastChoice = players[seat.Index].IsComputer ? lastChoice : Agenda.Now;
            Follow();
        }

        return refused;
    }

    private void Remove(Seat seat, DeathCause cause)
    {
        if (!seat.Alive || IsOver)
            return;
        Referee.Remove(seat, cause);
        if (!players[seat.Index].IsComputer)
            lostPoints[seat] = plan.Pay(players[seat.Index], Outcome(seat)).RankPointChange;
        Follow();
    }
}

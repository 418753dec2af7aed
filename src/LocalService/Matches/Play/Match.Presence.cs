namespace Duskhollow.LocalService;

/// <summary>Who is there, who is only silent, and who takes over a seat.</summary>
internal sealed partial class Match
{
    private static readonly TimeSpan OfflineAfter = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan RemovedAfter = TimeSpan.FromSeconds(90);

    private readonly TimeSpan[] lastPing;
    private Agenda.Appointment watch = new(() => { });

    /// <summary>Answers a ping.</summary>
    public void Ping(Seat seat)
    {
        Notice(seat);
        ShowTime(seat);
    }

    /// <summary>Tells how long the stage still lasts. That is worth nothing later, so it isn't kept.</summary>
    public void ShowTime(Seat seat)
    {
        var left = Math.Max(0, TimeLeft.TotalMilliseconds);
        StreamOf(seat).Send(new PongInfo(IsOver, 0, Id, "", Stage, (float)left), keep: false);
    }

    /// <summary>Whether a seat's player has come to the table yet.</summary>
    public bool HasArrived(Seat seat) => lastPing[seat.Index] > TimeSpan.Zero;

    /// <summary>A person gives a sign of life.</summary>
    public void Notice(Seat seat)
    {
        lastPing[seat.Index] = Agenda.Now;
        if (!seat.Online)
        {
            seat.Online = true;
            Herald.ShowPublic();
        }
    }

    /// <summary>Looks every few seconds who has fallen silent.</summary>
    private void WatchPresence()
    {
        watch.Cancel();
        watch = Agenda.In(5, () =>
        {
            if (IsOver)
                return;
            foreach (var seat in Seats.Where(seat => !players[seat.Index].IsComputer && Agenda.Now - lastPing[seat.Index] > OfflineAfter))
                seat.Online = false;
            if (Stage != Stage.Waiting)
                Herald.ShowPublic();
            WatchPresence();
        });
    }

    private void RemoveAbsent()
    {
        foreach (var seat in Referee.Living.Where(seat => !players[seat.Index].IsComputer).ToArray())
            if (Agenda.Now - lastPing[seat.Index] > RemovedAfter || (Stage == Stage.EndVoting && IsIdle(seat)))
                Remove(seat, DeathCause.Root);
    }

    private void WarnIdle()
    {
        foreach (var seat in Referee.Living.Where(seat => !players[seat.Index].IsComputer && IsIdle(seat)))
            Herald.Tell(seat, new StageEvent("SERVER_MESSAGE_IDLE"));
    }

    /// <summary>
    /// Two days without a vote, an ability, a word or a microphone; a player who may not speak or vote gets another one. Quick
    /// matches have no patience to lose.
    /// </summary>
    private bool IsIdle(Seat seat) => !Tempo.Quick && !seat.IsMute && Referee.Night - lastDeed[seat.Index] >= 2;
}

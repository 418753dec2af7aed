namespace Duskhollow.LocalService;

/// <summary>What makes a computer player speak.</summary>
internal enum Cue
{
    /// <summary>Nothing but himself.</summary>
    Own,

    /// <summary>Soon it will be too late for it: the vote is near, the night is short, or somebody has just died.</summary>
    Soon,

    /// <summary>What another one has said.</summary>
    Reply,

    /// <summary>Somebody waits for it, his neck is at stake, or he only goes on. That doesn't queue.</summary>
    Answer,
}

/// <summary>
/// When a computer player speaks. Until then he only has a reason to: what he says is chosen when his turn comes, by what
/// he knows then. Who has nothing to say any more leaves his turn to the next one.
/// </summary>
internal sealed class Turns(Situation my)
{
    /// <summary>So many seconds lie between two lines, and so many before somebody speaks of his own accord, as an answer may be under way.</summary>
    private const double Pause = 3;
    public const double Courtesy = 7;

    /// <summary>What he will answer to people who wait for it. Whoever says several things at once hears back on the last.</summary>
    private readonly Dictionary<int, Func<bool>> owed = [];

    /// <summary>When somebody has spoken last, and when this player has.</summary>
    private TimeSpan heard, spoke = TimeSpan.FromHours(-1);
    private bool wasPerson;

    /// <summary>Why he speaks now.</summary>
    public Cue Cue { get; private set; }

    /// <summary>Whose words he answers; -1 for nobody's.</summary>
    public int Speaker { get; private set; } = -1;

    /// <summary>The same, as far as it's a person.</summary>
    public int Asker { get; set; } = -1;

    /// <summary>For how many seconds nobody has said a word.</summary>
    public double Silence => Since(heard);

    /// <summary>Whether this player's last words still hang in the air.</summary>
    public bool HasJustSpoken => Since(spoke) < 4 * Pause;

    private double Since(TimeSpan time) => (my.Match.Agenda.Now - time).TotalSeconds / my.Match.Tempo.Thinking;

    /// <summary>Whether this player is in a cell or has company by night.</summary>
    private bool IsBehindDoors => my.Seat is { Prisoner: >= 0 } or { JailedBy: >= 0 } or { Guest: >= 0 } or { VisitedBy: >= 0 };

    /// <summary>
    /// What belongs together: a word that was begun by day may still be said while the village votes, and the dead have all the
    /// time in the world.
    /// </summary>
    private Stage Talk => !my.IsAlive && my.Stage != Stage.End ? Stage.Waiting : my.Stage == Stage.Voting ? Stage.Day : my.Stage;

    /// <summary>Somebody has said something. People who talk with each other don't keep the others waiting for ever: only their first word does.</summary>
    public void Hear(InGameChatMessageData line)
    {
        // the dead talk among themselves, whatever the village says
        if (!my.IsAlive && line.IsDead == 0 && my.Stage != Stage.End)
            return;
        var isPerson = line.Meaning is { ByPerson: true };
        heard = isPerson && wasPerson ? heard : my.Match.Agenda.Now;
        wasPerson = isPerson;
        if (line.SeatIdx == my.Seat.Index)
            spoke = my.Match.Agenda.Now;
    }

    /// <summary>Answers somebody, after a moment of thought and the time that it takes to type a line.</summary>
    public void React(Cue cue, int speaker, bool isPerson, Func<bool> choose)
    {
        // an answer has to come before the vote is over, or the cell is opened
        var hurries = my.Stage is not (Stage.Day or Stage.Night) || IsBehindDoors || my.Match.TimeLeft < TimeSpan.FromSeconds(my.Match.Tempo.LongestAnswer);
        var talk = Talk;
        var isOwed = isPerson && cue == Cue.Answer && speaker >= 0;
        if (isOwed)
            owed[speaker] = choose;
        my.After(hurries ? 1 : 3, hurries ? 2 : 6, () =>
        {
            if (!isOwed || owed.GetValueOrDefault(speaker) == choose)
                Wait(cue, speaker, isPerson ? speaker : -1, choose, talk);
        });
    }

    /// <summary>Speaks of his own accord as soon as nobody else does, or goes on at once.</summary>
    public void Take(Cue cue, Func<bool> choose) => Wait(cue, Speaker, Asker, choose, Talk);

    private void Wait(Cue cue, int speaker, int asker, Func<bool> choose, Stage talk)
    {
        var isOwed = owed.GetValueOrDefault(asker) == choose;
        var wait = cue switch
        {
            _ when owed.Count > 0 && !isOwed => Pause,
            Cue.Answer => (0.8 * Pause) - Since(spoke),
            Cue.Own => Courtesy - Silence,
            _ => Pause - Silence,
        };
        var isOver = my.IsGone || Talk != talk;
        if (wait > 0.001 && !isOver)
        {
            my.After(wait, wait + 2, () => Wait(cue, speaker, asker, choose, talk));
            return;
        }

        if (isOwed)
            owed.Remove(asker);
        if (isOver)
            return;
        (Cue, Speaker, Asker) = (cue, speaker, asker);
        try
        {
            choose();
        }
        catch (Exception error)
        {
            // the others go on talking
            my.Match.Complain($"{my.Seat} was at a loss for words at {my.Stage} {my.Night}: {error}");
        }

        (Cue, Speaker, Asker) = (Cue.Own, -1, -1);
    }
}

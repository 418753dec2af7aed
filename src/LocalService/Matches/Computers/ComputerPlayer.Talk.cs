namespace Duskhollow.LocalService;

/// <summary>What a computer player says, and what it makes of what others say.</summary>
internal sealed partial class ComputerPlayer
{
    private readonly List<Remark> findings = [];
    private readonly List<(int Seat, DeathCause Cause, RoleCode Role)> lost = [];
    private int linesToday;
    private int lastDeaths;
    private RoleCode claimed = RoleCode.Unknown;

    private int MostLines => self.Mood == Mood.Shy ? 2 : 3;

    private void PlanTalk()
    {
        linesToday = 0;
        match.Conversation.BeginDay();
        var (low, high) = (4.0, Math.Max(10, stageSeconds / match.Tempo.Thinking * 0.85));
        if (night == 1 && Happens(0.4))
        {
            After(1, 8, () => Speak(Occasion.FirstDay));
        }

        (int Seat, DeathCause Cause, RoleCode Role)[] tonight = [.. lost.Skip(lastDeaths)];
        lastDeaths = lost.Count;
        if (tonight.Length > 0 && Happens(0.3))
        {
            After(2, 10, () => Speak(Occasion.DeathAtNight, new Remark(Topic.SmallTalk, Any(tonight).Seat)));
        }
        else if (tonight.Length == 0 && Happens(0.2))
        {
            After(2, 10, () => Speak(Occasion.QuietNight));
        }

        After(5, high * 0.5, Report);
        if (Happens(0.55))
        {
            After(low + 6, high, Opine);
        }

        if (Happens(0.15))
        {
            After(low, high, () => Speak(Occasion.Banter));
        }
    }

    /// <summary>Tells the village what the night has shown, or invents something.</summary>
    private void Report()
    {
        if (!IsAlive || stage != Stage.Day)
        {
            return;
        }

        if (role == RoleCode.Seer && (claimed == RoleCode.Seer || (findings.Any(IsAlarming) && Happens(0.75))))
        {
            Claim(RoleCode.Seer, silently: true);
            foreach (var finding in findings.Where(finding => mind.Alive[finding.Seat]).OrderByDescending(IsAlarming).Take(2))
            {
                Speak(IsAlarming(finding) ? Occasion.FoundKiller : Occasion.FoundFriend, finding);
            }

            findings.Clear();
        }
        else if (role is RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer && findings.LastOrDefault() is { } finding && Happens(0.6))
        {
            findings.Clear();
            Speak(finding.Topic switch
            {
                Topic.SmellsPack => Occasion.SmellsPack,
                Topic.SmellsNothing => Occasion.SmellsNothing,
                Topic.Trusts => Occasion.Trusts,
                _ => Occasion.Suspects,
            }, finding);
        }
        else if (role == RoleCode.ArmorMan && night == 2)
        {
            Claim(RoleCode.ArmorMan);
        }
        else if (pack.Contains(seat.Index) && gang == GangCode.Zazovuda && (claimed == RoleCode.Seer || (mind.Seers().Count == 0 && Happens(0.05))))
        {
            Lie();
        }
    }

    private static bool IsAlarming(Remark finding) => finding.Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(finding.Role).Gang);

    /// <summary>A Zazovuda plays the seer and points at somebody harmless.</summary>
    private void Lie()
    {
        int[] strangers = [.. mind.Others.Where(other => !mind.IsCompanion(other) && mind.Known(other) == RoleCode.Unknown)];
        if (!deck.Contains(RoleCode.Seer) || strangers.Length == 0)
        {
            return;
        }

        Claim(RoleCode.Seer, silently: true);
        Speak(Occasion.FoundKiller, new Remark(Topic.Found, Any(strangers), RoleCode.Zazovuda));
    }

    private void Claim(RoleCode what, bool silently = false)
    {
        if (claimed == what || !deck.Contains(what))
        {
            return;
        }

        claimed = what;
        if (!silently)
        {
            Speak(Occasion.ClaimsRole, new Remark(Topic.Claims, Role: what));
        }
    }

    private void Opine()
    {
        if (!IsAlive || stage != Stage.Day)
        {
            return;
        }

        var suspect = gang == GangCode.HeadHunter && contract >= 0 && mind.Alive[contract] ? contract : Favourite();
        if (suspect >= 0 && (mind.Suspicion(suspect) > 51 || IsKiller || suspect == contract))
        {
            Speak(Occasion.Suspects, new Remark(Topic.Suspects, suspect));
        }
        else if (mind.Others.ToArray() is { Length: > 0 } others)
        {
            Speak(Occasion.AsksSilent, new Remark(Topic.Asks, Any(others)));
        }
    }

    private void RemarkOnVote()
    {
        if (!IsAlive || !Happens(0.25))
        {
            return;
        }

        var voted = lost.LastOrDefault(death => death.Cause == DeathCause.VillagersHang && !mind.Alive[death.Seat]);
        var today = lost.Count > lastDeaths && voted.Cause == DeathCause.VillagersHang;
        if (!today)
        {
            Speak(Occasion.NobodyVotedOut);
        }
        else if (voted.Role != RoleCode.Unknown)
        {
            Speak(RoleRule.Kills(RoleRule.Of(voted.Role).Gang) ? Occasion.KillerVotedOut : Occasion.FriendVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
        }
    }

    private void Listen(InGameChatMessageData line)
    {
        var remark = line.Meaning ?? new Remark(Topic.SmallTalk);
        if (line.IsDead == 1 || line.Chanel != VoiceChannel.Public)
        {
            return;
        }

        mind.Hear(line.SeatIdx, remark, Referee.Neighbours(line.SeatIdx, match.Seats.Count));
        if (!IsAlive)
        {
            return;
        }

        if (remark.Seat == seat.Index)
        {
            Answer(remark);
        }
        else if (remark.Topic is Topic.Suspects or Topic.Found && remark.Seat >= 0 && Happens(0.08))
        {
            var agrees = mind.Suspicion(remark.Seat) > 55 && !mind.IsCompanion(remark.Seat);
            Speak(agrees ? Occasion.Agrees : Occasion.Doubts, new Remark(agrees ? Topic.Suspects : Topic.Doubts, remark.Seat));
        }
    }

    /// <summary>Somebody talks about this player.</summary>
    private void Answer(Remark remark)
    {
        switch (remark.Topic)
        {
            case Topic.Found when RoleRule.Kills(RoleRule.Of(remark.Role).Gang):
                if (pack.Contains(seat.Index) && claimed == RoleCode.Unknown && Happens(0.4))
                {
                    After(1, 4, Lie);
                }
                else
                {
                    Speak(Occasion.Accused);
                }

                break;
            case Topic.Suspects or Topic.CallsForVote when Happens(0.5):
                Speak(Occasion.Accused);
                break;
            case Topic.Asks:
                Speak(Occasion.Answers);
                break;
        }
    }

    /// <summary>Says something fitting after a moment of thought and the time it takes to type it.</summary>
    private void Speak(Occasion occasion, Remark? meaning = null)
    {
        if (linesToday >= MostLines && stage is Stage.Day or Stage.Voting)
        {
            return;
        }

        if (match.Conversation.Find(occasion, self) is not { } words)
        {
            return;
        }

        linesToday++;
        var line = words.Replace("{seat}", meaning?.Seat >= 0 ? match.Seats[meaning.Seat].Name : "").Replace("{role}", meaning?.Role.ToString());
        var spoken = (stage, night);
        var pace = match.Tempo.Thinking;
        var time = match.Conversation.TakeTurn(match.Agenda.Now + TimeSpan.FromSeconds((1 + (chance.NextDouble() * 3) + (0.08 * line.Length)) * pace), 3 * pace);
        match.Agenda.In(time - match.Agenda.Now, () =>
        {
            if (!gone && (stage, night) == spoken)
            {
                match.Say(seat, line, meaning);
            }
        });
    }
}

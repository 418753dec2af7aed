/*
 * Plays one simulated match through the game window three times, once over a whole line and twice
 * with breaks, and reports where the windows still differ after they had time to catch up.
 * MatchFilm first runs the match of computer players in the service and keeps each packet for one
 * seat with the moment it was sent. Seance then feeds these packets by simulated time, holds them
 * back or drops them during an Outage, and samples the screen. Differences compares two Seances
 * sample by sample, so Play must have run on both. The seed feeds the random generators for the
 * match and its breaks.
 */
using System.Globalization;
using System.Reflection;
using Duskhollow.LocalService;
using MessagePack;
using MessagePack.Resolvers;
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>The same match over a whole line and over one that breaks: once the window has caught up, it has to show the same.</summary>
public sealed class BrokenLineTests(ITestOutputHelper output)
{
    /// <summary>DUSKHOLLOW_MATCHES tells how many, DUSKHOLLOW_SEED where the luck begins. Usually it's a short one with open graves, which take their time.</summary>
    [Fact]
    public void A_broken_line_changes_nothing_that_stays()
    {
        var (matches, first) = (Number("DUSKHOLLOW_MATCHES", 1), Number("DUSKHOLLOW_SEED", 843));
        var faults = new List<string>();
        // The seeds run from first up to first + matches - 1. Faults are gathered over all of
        // them, so one bad match doesn't hide the next.
        for (var seed = first; seed < first + matches; seed++)
        {
            var film = new MatchFilm(seed);
            var whole = new Seance(film, []).Play();
            var broken = new Seance(film, Outage.Some(film.Length, new Random(seed))).Play();

            // the program has been started again in the middle
            var late = new Seance(film, [new Outage(0, new Random(seed).NextDouble() * (film.Length - 30), IsNoticed: true)]).Play();
            // Both broken runs are measured against the same whole one. Differences yields lazily,
            // and the list keeps it from being worked out again for the count, the output and the
            // faults.
            var found = broken.Differences(whole).Concat(late.Differences(whole)).ToList();
            output.WriteLine($"match {seed}: {film.Role}, {film.Length:0} s, {broken.Outages.Count} breaks, {whole.Notices.Count} notices, {found.Count} differences");
            found.ForEach(output.WriteLine);
            faults.AddRange(found.Select(fault => $"match {seed}: {fault}"));
        }

        Assert.Empty(faults);
    }

    /// <summary>
    /// An unset variable and one that holds no whole number both give the fallback, because
    /// TryParse returns false for null, too.
    /// </summary>
    private static int Number(string name, int otherwise) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>All that a player was told in a match of computer players, and when.</summary>
    private sealed class MatchFilm
    {
        /// <summary>
        /// The factor that spreads the packet ids: 7 becomes 7000, and 7001 to 7999 stay free for
        /// the answers that Play makes up.
        /// </summary>
        public const int Room = 1000;

        /// <summary>
        /// The formatter comes before the resolver, so PacketWriter is asked first and
        /// StandardResolver serves the types it doesn't cover.
        /// </summary>
        private static readonly MessagePackSerializerOptions wire = MessagePackSerializerOptions.Standard.WithResolver(CompositeResolver.Create([new PacketWriter()], [StandardResolver.Instance]));
        /// <summary>
        /// A private field, found by its name: if it is renamed in the service, this compiles
        /// still, and NoteClock fails with a null reference.
        /// </summary>
        private static readonly FieldInfo ends = typeof(LocalService.Match).GetField("stageEnds", BindingFlags.Instance | BindingFlags.NonPublic)!;

        /// <summary>
        /// One entry for each change of the stage or of its end, in the order of time. TimeAt and
        /// Corrections both rely on that order.
        /// </summary>
        private readonly List<(double At, double Ends, LocalService.TimeSystem.Stage Stage)> clocks = [];

        public MatchFilm(int seed)
        {
            var (options, chance) = (new ServiceOptions(), new Random(seed));
            // Seed 843, for example, gives 843 % 3 = 0 and so no text match, deck kind 843 % 4 =
            // 3, and 6 + 843 % 10 = 9 for the size handed to Deal.
            IsText = seed % 3 > 0;
            var deck = Decks.Deal((DeckKind)(seed % 4), 6 + (seed % 10), chance);
            chance.Shuffle(deck);
            var cast = new Regulars(options).Invite(deck.Length, chance).Select(static regular => new Participant(regular.Card, regular));
            var match = new LocalService.Match(new MatchPlan("m1", "TextMatch", [.. cast], deck, new Tempo(Quick: false, IsText), new Phrasebook(options.DataFolder, "en"), LocalService.Ear.Of(options.DataFolder)), chance);
            var own = match.Seats[0];
            (Role, Seats) = ((RoleCode)(int)own.Role, deck.Length);
            // Subscribed before Open, so that what is sent at the opening is kept as well.
            match.StreamOf(own).Sent += packet =>
            {
                // The packet goes through bytes from the service's type into the client's, so the
                // film holds what the client's own serializer makes of it.
                var bytes = MessagePackSerializer.Serialize<LocalService.PacketSentToPlayer?>(packet, wire, TestContext.Current.CancellationToken);
                var told = MessagePackSerializer.Deserialize<PacketSentToPlayer>(bytes, PacketSerializer.Options, TestContext.Current.CancellationToken);

                // between them there is room for answers that nobody keeps
                told.packetId *= Room;
                Packets.Add((match.Agenda.Now.TotalSeconds, told));
            };
            match.Open();
            // NoteClock runs before the first step and after each one, so a new stage end is noted
            // at the agenda time at which it appeared.
            for (NoteClock(match); !match.IsOver && match.Agenda.Next is { } next; NoteClock(match))
                match.Agenda.RunUntil(next);
            End = match.Agenda.Now.TotalSeconds;
            // End is already fixed here. The agenda goes on for less than 20 s, so that packets
            // which follow the end shortly are in the film, too.
            for (var rest = match.Agenda.Now + TimeSpan.FromSeconds(20); match.Agenda.Next is { } next && next < rest;)
                match.Agenda.RunUntil(next);

            // what this player answers at once has overtaken what he answered
            Packets.Sort(static (one, other) => one.Packet.packetId.CompareTo(other.Packet.packetId));
            // The list has to be sorted first, as the last id is the base: 412000 gives 413000.
            // Play walks the list in order, so the reward waits for the packets before it, even if
            // one of them has a later time.
            Packets.Add((End + 0.1, new PacketSentToPlayer
            {
                packetId = (Packets[^1].Packet.packetId / Room * Room) + Room,
                targetChannel = EventName.MATCH_REWARD_DATA,
                packet = new PlayerMatchReward { matchId = "m1", exp = 30, gold = 20, playerRole = Role },
            }));
            Length = match.Agenda.Now.TotalSeconds + 20;
        }

        public RoleCode Role { get; }

        public int Seats { get; }

        public bool IsText { get; }

        public double Length { get; }

        public double End { get; }

        public List<(double At, PacketSentToPlayer Packet)> Packets { get; } = [];

        /// <summary>Moments at which the service tells the time by itself.</summary>
        public IEnumerable<double> Corrections => clocks.Where((clock, index) => index > 0 && clocks[index - 1].Stage == clock.Stage).Select(static clock => clock.At);

        /// <summary>What the service answers to the question for the time.</summary>
        public PongInfo TimeAt(double now)
        {
            // The clock noted last at or before now counts. A stage that ends at 90 s gives 29500
            // ms when asked at 60.5 s, and 0 once its end has passed.
            var (_, end, stage) = clocks.FindLast(clock => clock.At <= now);
            return new PongInfo { currentStage = (TimeSystem.Stage)(int)stage, currentStageRemainTime = (float)Math.Max(0, end - now) * 1000 };
        }

        private void NoteClock(LocalService.Match match)
        {
            var (end, stage) = (((TimeSpan)ends.GetValue(match)!).TotalSeconds, match.Referee.Stage);
            // Two entries in a row with the same stage therefore mean that its end has moved,
            // which is what Corrections looks for.
            if (clocks.Count == 0 || (clocks[^1].Ends, clocks[^1].Stage) != (end, stage))
                clocks.Add((match.Agenda.Now.TotalSeconds, end, stage));
        }
    }

    /// <summary>Some time without news. One that is noticed ends with a catch-up; otherwise all that was sent arrives late, and together.</summary>
    private sealed record Outage(double From, double Until, bool IsNoticed)
    {
        /// <summary>
        /// The first break begins 10 to 40 s into the film, and the next one 15 to 59 s after the
        /// end of the last. A film of 35 s or less gets none.
        /// </summary>
        public static List<Outage> Some(double length, Random luck)
        {
            var all = new List<Outage>();
            for (var at = luck.Next(10, 40) + luck.NextDouble(); at < length - 25;)
            {
                var isNoticed = luck.Next(3) > 0;
                // Two breaks of three are noticed, and these may last up to 39.5 s, the others up
                // to 9.5 s. The end is cut at 20 s before the film's, which leaves time to catch
                // up and be compared.
                all.Add(new Outage(at, Math.Min(length - 20, at + 0.5 + (luck.NextDouble() * luck.Next(1, isNoticed ? 40 : 10))), isNoticed));
                at = all[^1].Until + 15 + luck.Next(45);
            }

            return all;
        }
    }

    /// <summary>A window in which the film runs.</summary>
    private sealed class Seance(MatchFilm film, List<Outage> outages)
    {
        private const double Interval = 0.5;
        /// <summary>
        /// Seconds after a restless moment in which samples aren't compared.
        /// </summary>
        private const double Settling = 3;
        /// <summary>
        /// So many differing samples in a row make a fault; anything shorter passes as a delay.
        /// </summary>
        private const int Lasting = 4;
        /// <summary>
        /// Seconds that a page of missed packets takes to arrive.
        /// </summary>
        private const double PageSeconds = 0.4;
        private const double CardSeconds = 14;

        /// <summary>What moves all the time, or has a place of its own in the comparison.</summary>
        private static readonly HashSet<string> lively = ["_txtRemainTime", "_goFxMeDead", "roleSetupController", "EmojiChatMessage", "EmojiChatMessageDown", "gameTutorialController", "_goDeadInfo"];

        /// <summary>
        /// Parts of notices that lose their sense with the day, so a window that missed them
        /// needn't show them later.
        /// </summary>
        private static readonly List<string> ofTheDay = ["Votes needed", "today.", "has bewitched the village"];

        private static readonly FieldInfo lastFetched = typeof(RealtimeServerPortal).GetField("_latestReconnectPacketId", BindingFlags.Instance | BindingFlags.NonPublic)!;

        /// <summary>
        /// Holds only the changes of each place, with the index into times at which the value
        /// appeared. At finds the value for the samples between.
        /// </summary>
        private readonly Dictionary<string, List<(int Sample, string Value)>> seen = [];
        private readonly List<double> times = [];
        /// <summary>
        /// Moments at which the window may rightly show something else than the whole run.
        /// </summary>
        private readonly List<double> restless = [];
        private int pongs;

        public List<Outage> Outages => outages;

        public List<(double At, string Text)> Notices { get; } = [];

        /// <summary>
        /// Each step first begins or ends a break, then sends what is due, answers the questions
        /// for the time and for missed packets, lets the window run and at last takes a sample. The
        /// sample times depend on the film and the step alone, so two Seances of one film can be
        /// compared by index.
        /// </summary>
        public Seance Play()
        {
            using var match = new StagedMatch(film.Seats, film.IsText ? BattleType.Text : BattleType.Normal);
            var portal = match.Portal.Object.Get<RealtimeServerPortal>()!;
            var (next, fetchedAt, endsAt, told) = (0, 0.0, 0.0, new Queue<double>(film.Corrections));
            // A break from 0 stands for a program that isn't open yet: nothing connects, and the
            // window doesn't run until the break is over.
            var outage = outages.Find(static each => each.From == 0);
            if (outage is null)
            {
                match.Portal.OnRealtimeConnected();
                portal.OnReconnectFetchMessage(null);
            }

            var late = new List<PacketSentToPlayer>();
            for (var now = 0.0; now < film.Length; now += TestGame.Step)
            {
                if (outage is null && outages.Find(each => each.From <= now && each.Until > now) is { } begins)
                {
                    outage = begins;
                    if (begins.IsNoticed)
                    {
                        portal.OnRTReconnecting();
                        // Called for its effect: it removes the questions logged so far, so that
                        // one from before the break isn't answered after it.
                        IsAsked(match.Bed);
                    }
                }

                if (outage is not null && outage.Until <= now)
                {
                    if (outage.IsNoticed)
                    {
                        if (outage.From == 0)
                            match.Portal.OnRealtimeConnected();
                        else
                            match.Portal.OnRealtimeReconnected();
                        // What was sent during a noticed break is dropped, as the client has to
                        // fetch it by itself. After an unnoticed one the list is still full and is
                        // delivered below.
                        late.Clear();
                    }

                    outage = null;
                    late.ForEach(portal.EnqueueDirectPacket);
                    late.Clear();
                }

                for (; next < film.Packets.Count && film.Packets[next].At <= now; next++)
                    Send(film.Packets[next].Packet);
                // The answer's id lies behind the packets sent so far: with next at 7 the ids go
                // from 7001 to 7999 and then begin again. Dequeue is there for its effect, and its
                // comparison is true for these times. If a question is answered in this step, a
                // due correction stays in the queue for the next.
                if ((outage is null && IsAsked(match.Bed)) || (told.TryPeek(out var correction) && correction <= now && told.Dequeue() >= 0))
                    Send(new PacketSentToPlayer { packetId = (next * MatchFilm.Room) + 1 + (pongs++ % (MatchFilm.Room - 1)), targetChannel = EventName.PONG, packet = film.TimeAt(now) });
                // Keeps up with the time until a catch-up begins, so the first page comes with a
                // delay like the later ones.
                if (!portal.IsProcessingReconnectPackets)
                    fetchedAt = now;
                if (portal.IsProcessingReconnectPackets && outage is null && now - fetchedAt > PageSeconds)
                {
                    fetchedAt = now;
                    var after = (int)lastFetched.GetValue(portal)!;
                    // A page holds up to 20 packets behind the last id fetched, and only from
                    // those that the service has sent by now. When nothing is left it is empty.
                    portal.OnReconnectFetchMessage(new() { packet = film.Packets.Take(next).Select(static entry => entry.Packet).Where(packet => packet.packetId > after).Take(20).ToList() });
                }

                if (outage is not { From: 0 })
                    match.Bed.Run(TestGame.Step);
                if (times.Count > 0 && now - times[^1] < Interval)
                    continue;

                // the winners' card has another pace for whoever has missed the end
                if (match.Match.gameStage != TimeSystem.Stage.End)
                    endsAt = now;
                // Since endsAt stops when this window reaches the end, the winners' card gets its
                // 14 s from there, and not from the film's end.
                if (outage is not null || match.Portal.IsBehind || (now > film.End && now < endsAt + CardSeconds))
                    restless.Add(now);
                Look(match, now);

                void Send(PacketSentToPlayer packet)
                {
                    if (outage is null)
                        portal.EnqueueDirectPacket(packet);
                    else
                        late.Add(packet);
                }
            }

            // what the player finds when he looks into it
            foreach (var button in (string[])[film.IsText ? "_btnViewGameOverBtnNoVoiceMode" : "_btnViewGameOverBtn", "_btnShowGameHistoryLogWhenRecordDisabled"])
            {
                match.Bed.Game.Root.Named(button)!.Get<Button>()!.Click();
                // Eight samples for each button leave room for the four in a row that a fault
                // needs.
                for (var rest = 0; rest < 8; rest++)
                {
                    match.Bed.Run(Interval);
                    Look(match, times[^1] + Interval);
                }
            }

            return this;
        }

        /// <summary>Whether the window wants to know the time. Without a connection, only the log knows.</summary>
        private static bool IsAsked(TestBed bed)
        {
            // The lines are taken out, so a question is answered once, and several that stand
            // there together count as one.
            lock (bed.Lines)
                return bed.Lines.RemoveAll(static line => line.Contains(nameof(ClientOpCode.InfoPing), StringComparison.Ordinal)) > 0;
        }

        public IEnumerable<string> Differences(Seance other)
        {
            // A restless moment at 50 s silences the samples after 49 s and before 53 s.
            var calm = times.Select(time => !restless.Exists(moment => time > moment - 1 && time < moment + Settling)).ToArray();
            foreach (var place in seen.Keys.Union(other.seen.Keys).Order(StringComparer.Ordinal))
            {
                var (run, told) = (0, "");
                for (var sample = 0; sample < times.Count; sample++)
                {
                    var (here, there) = (At(place, sample), other.At(place, sample));
                    // A restless sample ends a run just as an equal one does, so a difference has
                    // to last through calm samples without a gap.
                    run = !calm[sample] || IsSame(here, there) ? 0 : run + 1;
                    // The run is reported when it reaches four, not again while it lasts, and the
                    // time printed is that of its first sample. The old text is read before the
                    // new one is assigned, so the same difference twice in succession at one place
                    // is told once.
                    if (run == Lasting && told != (told = $"{here}, but {there}"))
                        yield return $"{times[sample - Lasting + 1]:0}: {place}: {told} over a whole line; {outages.FindLast(outage => outage.Until < times[sample])}";
                }
            }

            // one that came during a break may come after it, or not at all when it was only for that day, or something has changed since
            foreach (var (at, text) in Notices.Where(notice => !other.Notices.Exists(same => IsTwin(notice, same))))
                yield return $"{at:0}: only here noticed: {text}; {outages.FindLast(outage => outage.Until < at + 1)}";
            // IsTwin takes the notice of this Seance first, because it is this one's breaks that
            // may have delayed it. IsOver is asked of the other run, whose data show what happened
            // meanwhile.
            foreach (var (at, text) in other.Notices.Where(notice => !Notices.Exists(same => IsTwin(same, notice)) && !other.IsOver(notice, outages.FindLast(outage => outage.From < notice.At + 1))))
                yield return $"{at:0}: never noticed here: {text}; {outages.FindLast(outage => outage.From < at + 1)}";
        }

        /// <summary>
        /// Without a break near it, a notice at 100 s has its twin between 98 and 102 s. If it came
        /// around a restless moment and the break began at 60 s, the twin may be as early as 58 s.
        /// </summary>
        private bool IsTwin((double At, string Text) here, (double At, string Text) there) =>
            here.Text == there.Text && there.At < here.At + 2 && there.At > (restless.Exists(moment => moment > here.At - Settling && moment < here.At + 1) ? outages.FindLast(outage => outage.From < here.At)?.From ?? here.At : here.At) - 2;

        /// <summary>
        /// Without a break the moment is compared with itself, so only the words of the day can
        /// excuse the notice.
        /// </summary>
        private bool IsOver((double At, string Text) notice, Outage? late) =>
            ofTheDay.Exists(notice.Text.Contains) || DataAt(notice.At) != DataAt(late?.Until ?? notice.At);

        private string DataAt(double moment) => At("data", times.FindLastIndex(time => time <= moment));

        // why a clock has jumped is told only to those who see it jump
        private static bool IsSame(string here, string there) => here == there || IsOfClock(here) || IsOfClock(there) || (int.TryParse(here, CultureInfo.InvariantCulture, out var one) && int.TryParse(there, CultureInfo.InvariantCulture, out var two) && Math.Abs(one - two) <= 1);

        /// <summary>
        /// IsSame lets a difference pass when either side is one of these, whatever the other
        /// shows.
        /// </summary>
        private static bool IsOfClock(string told) => told is "mark_eye" or "vote_hand_other" or "Everybody has chosen" or "A vote has changed: more time";

        /// <summary>
        /// With changes at samples 0 and 7, sample 6 still gives the value from 0. A place not seen
        /// yet gives "nothing", so it can be compared with a missing one.
        /// </summary>
        private string At(string place, int sample) =>
            seen.TryGetValue(place, out var values) && values.FindLast(value => value.Sample <= sample) is { Value: not null and var value } ? value : "nothing";

        private void Look(StagedMatch match, double now)
        {
            var sight = new Dictionary<string, string>();
            See(match.Bed.Game.Root, "");

            // a channel's heading and the verdict wait for their moment, and players talk meanwhile; what was missed comes at once
            foreach (var kind in match.World.inGameChatLogController.Lines.GroupBy(static line => line.typeChatLog is InGameLogChatType.welcomeChanel or InGameLogChatType.system ? $"{line.typeChatLog}" : "line"))
                foreach (var (index, line) in kind.Index())
                    sight[$"{kind.Key} {index:000}"] = $"{line.typeChatLog} {line.seatIdx} {line.message}";
            var data = match.Match;
            sight["data"] = $"{data.gameStage} night {data.numberNight} day {data.numberDay} writes {data.channelChatJoined} speaks {data.channelVoiceJoined} vote {data.nbSeatVoteChoose} {data.nbSeatChoose1} {data.nbSeatChoose2} {data.abilityDay} {data.abilityNight} {data.persistentTargetSeat} {data.castedAbility}";
            if (!InGameEventManager.Instance.IsClockUnknown && data.gameStage != TimeSystem.Stage.End)
                sight["clock"] = $"{(int)Math.Max(0, data.gameStageRemainTime)}";
            var sample = times.Count;
            times.Add(now);
            // Without this entry At would go on returning the last value of a place that has left
            // the screen.
            foreach (var place in seen.Keys.Where(place => !sight.ContainsKey(place) && seen[place][^1].Value != "nothing").ToList())
                seen[place].Add((sample, "nothing"));
            foreach (var (place, value) in sight)
            {
                if (!seen.TryGetValue(place, out var values))
                    seen[place] = values = [];
                if (values.Count == 0 || values[^1].Value != value)
                    values.Add((sample, value));
            }

            void See(SceneObject part, string place)
            {
                // What is left out here is left out with all its children, since the recursion
                // ends.
                if (!part.ActiveSelf || part.Box is { Alpha: < 0.1f } || lively.Contains(part.Name))
                    return;
                if (part.Get<NoticePopup>() is not null)
                {
                    var text = string.Join(' ', part.FindAll<Text>().Select(static text => text.Value));
                    // A notice stays for several samples, so the same text within 10 s counts as
                    // one. It is matched by time in Differences and not by its place.
                    if (!Notices.Exists(notice => notice.Text == text && now - notice.At < 10))
                        Notices.Add((now, text));
                    return;
                }

                var here = $"{place}/{part.Name}";
                // Parts of the same name need keys of their own: the second "Row" under a parent
                // becomes "Row~2", in the order of the children.
                for (var twin = 2; !sight.TryAdd(here, part.Get<Text>()?.Value ?? part.Get<Image>()?.Sprite ?? "there"); twin++)
                    here = $"{place}/{part.Name}~{twin}";
                // A list counts only as being there. The chat lines are compared through the
                // controller, apart from which rows are in view.
                if (part.Get<List>() is not null)
                    return;
                foreach (var inner in part.Children)
                    See(inner, here);
            }
        }
    }
}

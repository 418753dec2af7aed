/*
 * Plays whole matches through the game's window while the connection is broken at random, and
 * compares the window with the match inside the service. The test brings a Traveller into a match
 * and hands it to a Storm, whose Play alternates breaks, random acts and single frames. Step runs
 * a frame through Live and, once the line has been calm long enough, calls Compare, which reads
 * the service's side through the match's runner. A difference becomes a fault only when it
 * persists, and faults, story and counts are read after Play has returned.
 */
using System.Reflection;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>Matches over a line that breaks again and again: what the window shows has to be what the service plays.</summary>
public sealed class StormTests(ITestOutputHelper output)
{
    /// <summary>
    /// The role follows from the seed, so six seeds in a row play each role once. Seed 1 begins
    /// with Zazovuda.
    /// </summary>
    private static readonly RoleCode[] roles = [RoleCode.Witch, RoleCode.Zazovuda, RoleCode.Bodyguard, RoleCode.Villager, RoleCode.Seer, RoleCode.Hunter];

    // of the game's time, by which matches run: on a busy machine it passes slowly
    private static readonly TimeSpan patience = TimeSpan.FromMinutes(18);
    /// <summary>
    /// For the private fields "byPlayer" and "kept" of the service. They are found by name, so
    /// renaming one breaks these tests only when they run.
    /// </summary>
    private static readonly BindingFlags hidden = BindingFlags.Instance | BindingFlags.NonPublic;

    /// <summary>DUSKHOLLOW_MATCHES tells how many, DUSKHOLLOW_SEED where the luck begins.</summary>
    [Fact(Explicit = true)]
    public void The_window_shows_what_the_service_plays()
    {
        var (matches, seed) = (Number("DUSKHOLLOW_MATCHES", 5), Number("DUSKHOLLOW_SEED", 1));
        var faults = new List<string>();
        for (var match = 0; match < matches; match++)
        {
            // The album only receives the picture taken when something is stuck. A stage lasts
            // seven seconds, which leaves room for breaks and acts within it.
            using var player = new Traveller(roles[(seed + match) % roles.Length], Path.Combine(AppContext.BaseDirectory, $"storm{seed + match}"), stage: 7);
            player.ComeHome();
            player.Tap("_btnGameMode");
            player.Tap("btnTextMode");
            player.See("Game");
            // Storm looks up the running match when it is built, so the match has to exist by
            // then.
            player.Until(static () => GameWorld.Instance.inGameDataAdmin.IsHasRolePlayerControllerMine(), "the match begins");
            var storm = new Storm(player, seed + match);
            // Play runs the match to its end before it returns, so the counts and the story below
            // are complete.
            faults.AddRange(storm.Play().Select(fault => $"match {seed + match}: {fault}"));
            output.WriteLine($"match {seed + match}: {storm.Looks} looks, {storm.Breaks} breaks, {storm.Said} lines said, {storm.Aims} aims, {roles[(seed + match) % roles.Length]}");
            faults.AddRange(player.Bed.Failures.Select(failure => $"match {seed + match}: {failure}"));
            storm.Story.ToList().ForEach(output.WriteLine);
            foreach (var fault in faults)
                output.WriteLine(fault);
        }

        Assert.Empty(faults);
    }

    private static int Number(string name, int otherwise) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>One match, in which its player talks and votes at random while the line comes and goes.</summary>
    private sealed class Storm
    {
        /// <summary>
        /// How many looks in a row must find the same doubt before it counts as a fault. Anything
        /// shorter is taken for news still travelling.
        /// </summary>
        private const int LooksToBelieve = 120;

        private readonly Traveller player;
        private readonly Random luck;
        private readonly MatchRunner runner;
        /// <summary>
        /// Each entry is "word" with its own number, so a lost or doubled line can be told from the
        /// others.
        /// </summary>
        private readonly List<string> said = [];
        private readonly SortedSet<string> faults = [];
        private readonly List<string> story = [];
        /// <summary>
        /// The notices open in the frame before, so that each is read once, when it appears.
        /// </summary>
        private List<NoticePopup> noticed = [];
        /// <summary>
        /// For each doubt of the last look, in how many looks in a row it has been found.
        /// </summary>
        private Dictionary<string, int> doubted = [];
        /// <summary>
        /// Seconds of the game since the last break, set back to at most 5 by an act. Compare runs
        /// only above 6.
        /// </summary>
        private double calm;

        public Storm(Traveller player, int seed)
        {
            (this.player, luck) = (player, new Random(seed));
            // The runner is taken from the service's private table by the player's id; without a
            // match for that id this throws.
            var matches = player.Village.GetRequiredService<MatchService>();
            var running = (System.Collections.Concurrent.ConcurrentDictionary<string, MatchRunner>)typeof(MatchService).GetField("byPlayer", hidden)!.GetValue(matches)!;
            runner = running[player.Id];
        }

        /// <summary>What was done, what happened to the line, and what the window has told in passing.</summary>
        public IReadOnlyList<string> Story => story;

        /// <summary>
        /// Counts only looks that got as far as comparing, not those that ended early because the
        /// stages differed or the winners were being announced.
        /// </summary>
        public int Looks { get; private set; }

        public int Breaks { get; private set; }

        public int Said => said.Count;

        public int Aims { get; private set; }

        private static InGameDataAdmin Shown => GameWorld.Instance.inGameDataAdmin;

        /// <summary>
        /// Goes on until the window shows the end or leaves the game. A round is an act, with a
        /// chance of one in 16 for a break before it, and then 20 to 119 frames of watching.
        /// </summary>
        public IEnumerable<string> Play()
        {
            for (var began = player.Game.Real.Time; Shown.gameStage != TimeSystem.Stage.End && player.Game.Shows("Game");)
            {
                if (player.Game.Real.Time - began > patience.TotalSeconds)
                {
                    // Both sides' stage and night go into the fault, to show which of them
                    // stopped.
                    player.Photograph("stuck");
                    Blame($"the match hangs at {runner.Do(static match => $"{match.Referee.Stage} {match.Referee.Night}, over: {match.IsOver}")}, shown {Shown.gameStage} {Shown.numberNight}, connected: {Shown.IsRealtimeConnectionEstablished()}");
                    break;
                }

                if (luck.Next(16) == 0)
                    Break();
                Act();
                for (var rest = luck.Next(20, 120); rest > 0 && Shown.gameStage != TimeSystem.Stage.End; rest--)
                    Step();
            }

            // The end needs watching too: up to 600 more frames give a doubt time to reach its 120
            // looks. The first fault ends the wait.
            for (var rest = 0; rest < 600 && faults.Count == 0; rest++)
                Step();
            return faults;
        }

        /// <summary>
        /// Break calls Live directly instead, so nothing is compared while the line is down.
        /// </summary>
        private void Step()
        {
            Live();
            calm += TestGame.Step;
            if (calm > 6 && Shown.IsRealtimeConnectionEstablished())
                Compare();
        }

        private void Live()
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(5);
            var open = player.Game.Root.FindAll<NoticePopup>();
            foreach (var notice in open.Except(noticed))
            {
                var text = string.Join(' ', notice.Object.FindAll<Engine.Text>().Select(static text => text.Value));
                Note($"\"{text}\"");
                // Only a notice about the player's own late choice, shown as the voting ends,
                // makes a claim that can be checked against the service.
                if (Shown.gameStage == TimeSystem.Stage.EndVoting && text.Contains("came too late", StringComparison.Ordinal) && text.StartsWith("Your choice", StringComparison.Ordinal))
                    CheckLateVote(text);
            }

            noticed = open;
        }

        // the notice names the vote that counts instead, if there is one
        private void CheckLateVote(string text)
        {
            var me = Shown.playerControllerMine!.playerData.seatIdx;
            // Takes the packets kept for this seat up to the one that ends tonight's voting, and
            // of those the last vote in the player's own row. Without one it is -1.
            var vote = runner.Do(match =>
            {
                var before = Kept(match, match.SeatOf(player.Id)!).OfType<LocalService.PublicData>().TakeWhile(data => data.TimeData is not { Stage: LocalService.TimeSystem.Stage.EndVoting } time || time.NightCount != match.Referee.Night);
                return before.SelectMany(static data => data.LsPlayerData ?? []).Where(row => row[PublicKey.SeatIndex] == me && row.ContainsKey(PublicKey.VillagerVotingIndex)).Select(static row => row[PublicKey.VillagerVotingIndex]).LastOrDefault(-1);
            });
            // Seats count from 0 inside and from 1 in the text: for vote 3 the notice has to
            // contain "(4)". A notice that names no vote is right only when none was kept.
            if (text.Contains("counts instead", StringComparison.Ordinal) ? !text.Contains($"({vote + 1})", StringComparison.Ordinal) : vote >= 0)
                Blame($"the vote for {vote + 1} counts, but \"{text}\"");
        }

        private void Break()
        {
            // 0 cuts the connection once; the others keep the line deaf, dead or held for 10 to
            // 399 frames, during which the player may still act.
            var (how, frames) = (luck.Next(4), luck.Next(10, 400));
            Note($"{(new[] { "cut", "deaf", "dead", "held" })[how]} for {frames} frames");
            var link = player.Link;
            (link.Deaf, link.Dead, link.Held) = (how == 1, how == 2, how == 3);
            if (how == 0)
                link.Cut();
            for (; frames > 0; frames--)
            {
                if (luck.Next(60) == 0)
                    Act();
                Live();
            }

            (link.Deaf, link.Dead, link.Held) = (false, false, false);
            // what was lost on the way is lost for good only with its connection
            if (how is 1 or 2)
                link.Cut();
            // Set after the line is whole again, so the game has more than six seconds to catch
            // up, however long the break was.
            calm = 0;
            Breaks++;
        }

        /// <summary>
        /// Does one random thing, or nothing when no branch fits the moment. Votes and chat go
        /// straight to the game's handlers, not through taps.
        /// </summary>
        private void Act()
        {
            var world = GameWorld.Instance;
            if (Shown.playerControllerMine is not { } me || !player.Game.Shows("Game"))
                return;
            // An act needs a moment to reach the service, so comparing stops for at least a
            // second. Min keeps a smaller value: 2 seconds after a break stay 2.
            calm = Math.Min(calm, 5);
            if (Shown.gameStage == TimeSystem.Stage.Voting && !me.isDead && luck.Next(2) == 0)
            {
                var seats = Shown.Seats().Where(seat => !seat.isDead && seat != me).ToArray();
                if (seats.Length == 0)
                    return;
                var seat = seats[luck.Next(seats.Length)].playerData.seatIdx;
                Note($"vote {seat}");
                InGameEventManager.Instance.VillagerVoteRequest(seat);
            }
            else if (luck.Next(2) == 0 && player.Game.Root.FindAll<HoldableButton>().FindAll(static button => button is { Usable: true, Object.Name: "_btnEffectAbility" }) is { Count: > 0 } buttons)
            {
                var button = buttons[luck.Next(buttons.Count)];
                Note("aim");
                Aims++;
                button.Click();
            }
            else if (Shown.channelChatJoined != VoiceChannel.Type.None && !me.isDead && !player.Game.Shows("_goDelayChat"))
            {
                said.Add($"word {said.Count}");
                Note($"say {said[^1]}");
                world.gameMiscController.OnSendChatMessageClicked(said[^1]);
            }
        }

        private void Compare()
        {
            // Stage, deaths and votes are read in one call, so they belong to the same moment. The
            // later calls may see a newer one, but such a difference doesn't last 120 looks.
            var (stage, dead, votes) = runner.Do(static match => (match.Referee.Stage, Dead(match), match.Seats.Select(static seat => seat.Vote).ToArray()))!;
            // The two sides have separate enums, compared by number. While they differ, nothing is
            // judged, and the doubts keep their counts.
            if ((int)stage != (int)Shown.gameStage)
                return;

            // what is said after the end stands in the log once the winners' card has gone
            if (GameWorld.Instance.gameOverController.IsAnnouncing)
                return;
            Looks++;
            var doubts = new List<string>();
            var lines = runner.Do(match => Heard(match, match.SeatOf(player.Id)!))!;
            var shown = GameWorld.Instance.inGameChatLogController.Lines.Where(static line => line.typeChatLog is InGameLogChatType.me or InGameLogChatType.other or InGameLogChatType.meSnitching && !line.IsOnItsWay).Select(static line => line.content).ToList();
            // Except ignores repeats, so surplus lines are counted separately below. Order is
            // judged only when neither check finds anything; it also catches a line heard twice
            // but shown once.
            doubts.AddRange(lines.Except(shown).Select(static line => $"missing: {line}"));
            doubts.AddRange(shown.GroupBy(static line => line).Where(group => group.Count() > lines.Count(line => line == group.Key)).Select(static group => $"too many: {group.Key}"));
            if (doubts.Count == 0 && !lines.SequenceEqual(shown))
                doubts.Add("the lines stand in another order");
            // Seats are sorted as text here and in Dead, so "10" stands before "2" on both sides
            // and the sequences can be compared.
            string[] corpses = [.. Shown.Seats().Where(static seat => seat.isDead).Select(static seat => $"{seat.playerData.seatIdx}").Order()];
            if (!dead.SequenceEqual(corpses))
                doubts.Add($"dead: {string.Join(',', dead)}, shown {string.Join(',', corpses)}");
            var me = Shown.playerControllerMine!.playerData.seatIdx;
            if (stage == LocalService.TimeSystem.Stage.Voting && votes[me] != Shown.nbSeatVoteChoose)
                doubts.Add($"own vote: {votes[me]}, shown {Shown.nbSeatVoteChoose}");
            if (Shown.Seats().Any(static seat => seat.Object.Named("_goAmountVoting") is { Active: true, Box.Alpha: < 1 }))
                doubts.Add("a vote is still on its way");
            if (GameWorld.Instance.inGameChatLogController.Lines.Any(static line => line.IsOnItsWay))
                doubts.Add("a line is still on its way");
            var draft = GameWorld.Instance.inGameChatLogController.Object.FindAll<Field>().FirstOrDefault()?.Value ?? "";
            var aside = GameWorld.Instance.inGameChatLogController.PutAside;
            // A word the service never passed on isn't lost as long as the player still has it, in
            // the field or put aside.
            foreach (var word in said.Where(word => !lines.Contains(word) && !draft.Contains(word) && !aside.Contains(word)))
                doubts.Add($"{word} was lost, the field holds \"{draft}\", and \"{aside}\" waits beside it");
            var (aims, pack) = runner.Do(match => match.SeatOf(player.Id) is { } seat ? (seat.Aims.Values.Select(static aim => aim.Target1).ToArray(), seat.PackVote) : default)!;
            // Works in one direction only: a target the window shows must be known to the service.
            // -1 means that none is shown.
            if (Shown is { gameStage: TimeSystem.Stage.Night, nbSeatChoose1: not -1 and var chosen } && !aims.Contains(chosen))
                doubts.Add($"aims at {string.Join(',', aims)}, shown {chosen}");
            // Here the service leads: once it holds a pack vote, the window must show the same
            // seat.
            if (stage == LocalService.TimeSystem.Stage.Night && pack != -1 && Shown.nbSeatVoteChoose != pack)
                doubts.Add($"pack vote {pack}, shown {Shown.nbSeatVoteChoose}");
            // Catches a word sent again after a break although the service already had it.
            foreach (var word in said.Where(word => lines.Count(line => line == word) > 1))
                doubts.Add($"{word} was said twice");

            // the newest is always on its way for a moment
            doubted = doubts.Distinct().ToDictionary(static doubt => doubt, doubt => doubted.GetValueOrDefault(doubt) + 1);
            // Equality, not "at least", reports a lasting doubt once. One missing from a single
            // look has dropped out of the table and starts again at 1.
            foreach (var (doubt, _) in doubted.Where(static doubt => doubt.Value == LooksToBelieve))
                Blame(doubt);
        }

        /// <summary>
        /// Counts only deaths already told, since the window can't show one that is still secret.
        /// </summary>
        private static string[] Dead(Duskhollow.LocalService.Match match) => [.. match.Seats.Where(static seat => seat.DeathTold).Select(static seat => $"{seat.Index}").Order()];

        private static List<string> Heard(Duskhollow.LocalService.Match match, Duskhollow.LocalService.Seat seat) => [.. Kept(match, seat).OfType<LocalService.InGameChatMessageData>().Select(static line => line.Message)];

        /// <summary>
        /// Reads the live list lazily, so the result has to be used up inside the runner's call, as
        /// Heard does by making a list.
        /// </summary>
        private static IEnumerable<object> Kept(Duskhollow.LocalService.Match match, Duskhollow.LocalService.Seat seat) =>
            ((List<LocalService.PacketSentToPlayer>)typeof(PlayerStream).GetField("kept", hidden)!.GetValue(match.StreamOf(seat))!).Select(static packet => packet.Packet);

        private void Note(string what) => story.Add($"{Shown.gameStage} {what}");

        /// <summary>
        /// The same fault in the same stage and day is kept once, and only then are the last 12
        /// entries of the story added to show what led to it.
        /// </summary>
        private void Blame(string fault)
        {
            if (faults.Add($"{Shown.gameStage} {Shown.numberDay}: {fault}"))
                faults.Add($"   after: {string.Join("; ", story.TakeLast(12))}");
        }
    }
}

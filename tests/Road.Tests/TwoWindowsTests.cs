/*
 * Plays two people at once, each with a Traveller of their own. A plain test opens the first
 * Traveller and hands an OtherWindow the name of an explicit test, which plays the second person.
 * The two sides meet through friendship, chat, party room and match, so each step on one side
 * waits for its counterpart on the other. The second side leaves its result with OtherWindow.Note,
 * and the first reads it with End and compares. Storm breaks a line from a background task, and
 * Ear keeps the loudest voice heard. Both sides finish by checking that their game reported no
 * failures.
 */
namespace Duskhollow.Road.Tests;

/// <summary>Two people at two windows, each with a game and a line of their own.</summary>
public sealed class TwoWindowsTests(ITestOutputHelper output)
{
    /// <summary>
    /// Shared by both sides: Write waits for the lines of both people, so each must write for the
    /// same number of breaks.
    /// </summary>
    private const int Breaks = 10;
    /// <summary>
    /// Host and guest must play the same number. Come_along breaks the line in match 1, counted
    /// from 0, so that case needs at least two matches.
    /// </summary>
    private const int Matches = 3;

    /// <summary>
    /// Buttons that may stand between the end of a match and the party's room. Play tries them in
    /// this order and taps at most one per check.
    /// </summary>
    private static readonly string[] waysBack = ["btnSkip", "btnOk", "btn_claim_reward"];

    /// <summary>
    /// Creates the folder beside the test's binaries. One that already exists is taken as it is,
    /// with the pictures already in it.
    /// </summary>
    private static string Album(string name) => Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, name)).FullName;

    [Fact]
    public void Two_friends_write_through_ten_breaks_and_see_the_same()
    {
        using var player = new Traveller(album: Album("chat"));
        player.ComeHome();
        using var other = new OtherWindow(player, nameof(Write_back));
        var here = Write(player, Befriend(player), "here", 1);
        // Compares order as well as content: both windows must show the lines in the same
        // sequence.
        Assert.Equal(here, other.End(player));
        // Two people, ten breaks, and a line before and during each break: 2 * 10 * 2 = 40
        // different lines.
        Assert.Equal(2 * Breaks * 2, here.Distinct().Count());
        Assert.Empty(player.Bed.Failures);
    }

    [Fact(Explicit = true)]
    public void Write_back()
    {
        using var player = OtherWindow.Open(Album("chat-other"));
        player.ComeHome();
        OtherWindow.Note(Write(player, Ask(player), "there", 2));
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Two people and six from the village, three times in a row; in the second match the guest's line breaks.</summary>
    [Fact]
    public void A_party_plays_three_matches_in_a_row()
    {
        output.WriteLine($"Pictures of the stations: {Album("friends")}");
        using var player = new Traveller(album: Album("friends"));
        player.ComeHome();
        // The guest joins the party once and then only follows. Opening the room and starting each
        // match is up to the host.
        using var other = new OtherWindow(player, nameof(Come_along));
        OpenParty(player);
        var matches = new List<string>();
        while (matches.Count < Matches)
        {
            StartMatch(player);
            matches.Add(Play(player, breaks: false));
        }

        Assert.Equal(matches, other.End(player));
        // Three different ids are wanted, so falling back into an earlier match does not count as
        // a new one.
        Assert.Equal(Matches, matches.Distinct().Count());
        Assert.Empty(player.Bed.Failures);
    }

    [Fact(Explicit = true)]
    public void Come_along()
    {
        using var player = OtherWindow.Open(Album("friends-other"));
        player.ComeHome();
        JoinParty(player);
        // The collection expression plays the matches one after the other and is complete before
        // Note is called. Only match == 1, the second, breaks the line.
        OtherWindow.Note([.. Enumerable.Range(0, Matches).Select(match => Play(player, breaks: match == 1))]);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>The same, as often as DUSKHOLLOW_MATCHES says, while both lines break at any moment.</summary>
    [Fact(Explicit = true)]
    public void A_party_stays_together_in_a_storm()
    {
        using var player = new Traveller(album: Album("storm"), stage: 2);
        player.ComeHome();
        using var other = new OtherWindow(player, nameof(Come_along_in_a_storm));
        OpenParty(player);
        var matches = new List<string>();
        // Begins once the invitation is sent. Being declared last, it is disposed first, so the
        // line still breaks while End collects the guest's result.
        using var storm = new Storm(player.Link, Number("DUSKHOLLOW_SEED", 1));
        // The guest reads the same variable for its own count. Both sides need the same value, or
        // one waits for a match that the other does not play.
        while (matches.Count < Number("DUSKHOLLOW_MATCHES", Matches))
        {
            StartMatch(player);
            matches.Add(Play(player, breaks: false));
            output.WriteLine($"match {matches.Count}, {storm.Breaks} breaks");
        }

        Assert.Equal(matches, other.End(player));
        Assert.Equal(matches.Count, matches.Distinct().Count());
        Assert.Empty(player.Bed.Failures);
    }

    [Fact(Explicit = true)]
    public void Come_along_in_a_storm()
    {
        using var player = OtherWindow.Open(Album("storm-other"));
        player.ComeHome();
        JoinParty(player);
        // The offset gives the guest another sequence than the host: with seed 1, the host draws
        // from 1 and the guest from 1001.
        using var storm = new Storm(player.Link, Number("DUSKHOLLOW_SEED", 1) + 1000);
        OtherWindow.Note([.. Enumerable.Range(0, Number("DUSKHOLLOW_MATCHES", Matches)).Select(_ => Play(player, breaks: false))]);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>
    /// A variable that is unset or not a whole number gives the fallback, as TryParse answers false
    /// for null too.
    /// </summary>
    private static int Number(string name, int otherwise) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>A friend looks on and talks: what the microphone hears arrives as sound.</summary>
    [Fact]
    public void A_friend_who_watches_is_heard()
    {
        using var player = new Traveller(album: Album("voices"), stage: 4);
        player.ComeHome();
        using var other = new OtherWindow(player, nameof(Watch_and_talk), microphone: Tone());
        OpenParty(player);
        player.Tap("_btnCheckSpectator");
        StartMatch(player, "btnVoiceMode");
        player.See("PlayWithFriendInGame");
        player.Photograph("host");
        var ear = player.Game.Root.Add<Ear>();
        player.Until(() => ear.Loudest > 0.1, "the friend's voice arrives");
        player.Until(() => GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.Day, "it is day");
        player.Bed.Run(1);
        // Loudest only ever rises, so the value from before the day would satisfy the next wait at
        // once. Starting from 0 makes that wait prove a new sound.
        ear.Loudest = 0;
        player.Until(() => ear.Loudest > 0.1, "he is heard by day, too, while he holds the button");
        // The guest notes its result only when the match is over, so the host has to leave before
        // asking for it.
        GameWorld.Instance.matchExit.HandleAgreeQuitGameClicked(false, BackToMenuSceneReason.OnPlayerQuitGame);
        Assert.Equal(["heard"], other.End(player));
        Assert.Empty(player.Bed.Failures);
    }

    [Fact(Explicit = true)]
    public void Watch_and_talk()
    {
        using var player = OtherWindow.Open(Album("voices-other"));
        player.ComeHome();
        JoinParty(player);
        player.See("PlayWithFriendInGame");

        // also after the voices had to be mended
        var (voices, match) = (GameWorld.Instance.gameVoiceController, GameWorld.Instance.inGameDataAdmin);
        player.Until(AreThere, "the voices are there");
        // Sets off a reconnection on purpose. The wait after it passes only when
        // isReconnectingVivox is false and the voice can be enabled again.
        voices.OnReconnectVivox();
        player.Until(AreThere, "the voices are back");
        player.Hold("_micBtn");
        player.Photograph("talking");
        // Holds on until the host has gone. Either the message or the final stage will do,
        // whichever the check sees first.
        player.Until(() => player.Reads("has left the match, so it ends") || GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.End, "the host has heard enough");
        OtherWindow.Note(["heard"]);
        Assert.Empty(player.Bed.Failures);

        // opens nothing yet: the host leaves as soon as he hears something
        bool AreThere()
        {
            // Enabling is tried only while no reconnection runs, and its answer tells whether the
            // voices are there. It is taken back at once, so that polling leaves the microphone
            // closed.
            var isReady = !match.isReconnectingVivox && voices.EnableVoicePWF();
            voices.DisableVoicePWF();
            return isReady;
        }
    }

    /// <summary>Two players of a match: whoever opens the microphone by day is heard, without asking anybody.</summary>
    [Fact]
    public void Players_hear_each_other()
    {
        using var player = new Traveller(album: Album("talk"), stage: 8);
        player.ComeHome();
        using var other = new OtherWindow(player, nameof(Talk_by_day), microphone: Tone());
        OpenParty(player);
        StartMatch(player, "btnVoiceMode");
        player.See("Game");
        var ear = player.Game.Root.Add<Ear>();
        player.Until(() => GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.Day, "it is day");
        // Reads LoudestInMatch, which counts only the accepted friend. Loudest would count the
        // party's channel instead.
        player.Until(() => ear.LoudestInMatch > 0.1, "the other player is heard");
        player.Photograph("heard");
        Assert.Equal(["talked"], other.End(player));
        Assert.Empty(player.Bed.Failures);
    }

    [Fact(Explicit = true)]
    public void Talk_by_day()
    {
        using var player = OtherWindow.Open(Album("talk-other"));
        player.ComeHome();
        JoinParty(player);
        player.See("Game");

        // the guide of newcomers would take the tap
        GameWorld.Instance.gameTutorialController.Box.BlocksPointer = false;
        player.Until(() => GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.Day, "it is day");
        player.Tap("_btnJoin");
        player.Photograph("talking");
        // Keeps the guest in the match for the whole day, so that the host has time to hear the
        // tone.
        player.Until(() => GameWorld.Instance.inGameDataAdmin.gameStage != TimeSystem.Stage.Day, "the day ends");
        OtherWindow.Note(["talked"]);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>A minute of a tone, as a sound card would deliver it.</summary>
    private static byte[] Tone()
    {
        // Rate samples a second for 60 seconds. The sine is halved, so values stay between -0.5
        // and 0.5, and one wave takes about 105 samples (2π / 0.06).
        var samples = new float[60 * Mixer.Rate];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = MathF.Sin(i * 0.06f) / 2;
        // Views each float as its four bytes in the machine's own order, then copies them, since
        // the caller needs an array.
        return System.Runtime.InteropServices.MemoryMarshal.AsBytes<float>(samples).ToArray();
    }

    /// <summary>
    /// The host's half of the meeting: accepts the request that Ask sends from the other side,
    /// opens a room and invites. JoinParty is the guest's half and waits for this invitation.
    /// </summary>
    private static void OpenParty(Traveller player)
    {
        var friend = Befriend(player);
        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnStart");
        player.Until(() => player.Reads("has joined"), "the room is open");
        player.Tap("_btnInviteFriend");
        player.Until(() => player.Reads(friend.Info.TitleDisplayName), "the friend can be chosen");
        player.Bed.Run(0.5);
        player.Tap("_addInviteFriend");
        player.Tap("_inviteBtn");
    }

    private static void StartMatch(Traveller player, string mode = "btnTextMode")
    {
        // After a match the two come back at different times. Exactly two slots must hold somebody
        // who is online and no longer in a match before the next one is started.
        player.Until(() => player.Game.Root.FindAll<PlayerSlotPWF>().Count(static slot => slot.RoomDetailPlayerData is { is_in_match: false, is_online: true }) == 2, "both are ready");
        player.CloseGreetings();
        player.Photograph("room");

        // a friend whose line has just broken is missed for a moment
        player.Until(() => player.Game.Shows(mode) || (player.TapOne("_btnStartGame") && false), "the party can choose a match");
        player.Tap(mode);
    }

    private static void JoinParty(Traveller player)
    {
        // The friendship comes first, because the host picks the guest from the friends when
        // inviting.
        Ask(player);
        player.Until(() => player.Reads("invites you"), "the invitation shows");
        player.Bed.Run(1);
        player.Tap("_btnYes");
        player.See("PlayWithFriendRoomPopup");
    }

    /// <summary>Goes with the party into its match, and back into its room. Returns which match it was.</summary>
    private static string Play(Traveller player, bool breaks)
    {
        player.See("Game");
        player.Until(() => player.Reads("Night 1"), "the match begins");
        // Kept from the start, because the id is returned only after the player has left the
        // match.
        var match = GameInstaller.Instance.GetManager<VlmMatchmaking>().MatchingData!;
        Assert.Equal(8, match.lsParticipants.Count);
        player.Photograph("match");
        if (breaks)
            player.BreakFor(4);

        // one night after the other
        player.Hurries = true;
        // Each round remembers the current night and waits for another one or for the end. In
        // night 1, night becomes 1; when the game reaches 2, the two differ and the loop goes on.
        // -1 lets the first round in, and the game-over button ends the loop.
        for (var night = -1; !player.Game.Shows("_btnViewGameOverBtnNoVoiceMode") && night != GameWorld.Instance.inGameDataAdmin.numberNight;)
        {
            night = GameWorld.Instance.inGameDataAdmin.numberNight;
            player.Until(() => player.Game.Shows("_btnViewGameOverBtnNoVoiceMode") || GameWorld.Instance.inGameDataAdmin.numberNight != night, "the match goes on");
        }

        player.Hurries = false;
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnContinue");

        // newcomers also get boxes with clothes
        player.Until(() => player.Game.Shows("PlayWithFriendRoomPopup") || (Array.Exists(waysBack, player.TapOne) && false), "the player is back with the party");
        return match.matchId;
    }

    /// <summary>Writes all the time while the own line breaks again and again. Returns what the chat shows when everybody has fallen silent.</summary>
    private static List<string> Write(Traveller player, FriendData friend, string name, int seed)
    {
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(friend, null, null, null, null);
        // A fixed seed repeats the same lengths of pauses and breaks, and each side has its own,
        // so the two lines do not break in step.
        var random = new Random(seed);
        for (var i = 0; i < Breaks; i++)
        {
            Say($"{name} {i}, before");
            player.Bed.Run(random.NextDouble() * 0.1);
            // Every third break (i = 0, 3, 6, 9) may last up to 8, the others up to 1. The second
            // line is written while the line is down, so it has to survive the break.
            player.BreakFor(random.NextDouble() * (i % 3 == 0 ? 8 : 1), () => Say($"{name} {i}, meanwhile"));
        }

        var room = GameInstaller.Instance.GetManager<FriendChatManager>().RoomWith(friend.Info.FriendPlayFabId);
        var list = player.Game.Root.Find<ChatFriendViewController>()!.Object.Find<ChatViewController>()!.Object.Get<List>()!;
        // Waits for all 40 lines, those of the other person too, so the names must be the ones
        // both tests pass. Each check first scrolls to 0; that comparison is always true, so only
        // the search in Shown decides.
        foreach (var line in from who in new[] { "here", "there" } from cut in Enumerable.Range(0, Breaks) from when in new[] { "before", "meanwhile" } select $"{who} {cut}, {when}")
            player.Until(() => (list.ScrollPosition = 0) == 0 && Shown().Contains(line), $"\"{line}\" shows");
        // Lets anything late still change the chat before the final reading, which is compared
        // with the other window line by line.
        player.Bed.Run(2);
        player.Photograph("chat");
        return Shown();

        void Say(string line)
        {
            player.Write("inputField", line);
            player.Bed.Press(Key.Return);
        }

        // without what is still on its way: the window may only close when it has arrived
        List<string> Shown() => [.. Enumerable.Range(0, room.GetNumberOfChatMessage()).Select(index => room.GetChatMessageData(index)!).Where(static message => !message.cellViewPropeties.isDummy).Select(static message => message.content)];
    }

    /// <summary>
    /// Sends a request and waits until Befriend on the other side accepts it. The first friend in
    /// the list is taken, so the account must start without friends, or the wait ends at once with
    /// somebody else.
    /// </summary>
    private static FriendData Ask(Traveller player)
    {
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        _ = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.DoFriendAction("1", OtherWindow.FriendId);
        player.Until(() => friends.LsAcceptedFriend.Count > 0, "the friend says yes");
        return friends.LsAcceptedFriend[0];
    }

    /// <summary>
    /// The answer to Ask. It accepts the first request in the list, and the result of the call is
    /// dropped because the list of friends shows when it has worked.
    /// </summary>
    private static FriendData Befriend(Traveller player)
    {
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        player.Until(() => friends.LsFriendRequest.Count > 0, "somebody wants to be friends");
        _ = friends.AcceptFriendRequest(friends.LsFriendRequest[0].Info.FriendPlayFabId);
        player.Until(() => friends.LsAcceptedFriend.Count > 0, "they are friends");
        return friends.LsAcceptedFriend[0];
    }

    /// <summary>Breaks a line every few seconds, each time in another way.</summary>
    private sealed class Storm : IDisposable
    {
        private readonly CancellationTokenSource end = new();
        private readonly Task weather;

        /// <summary>
        /// Runs beside the test on the thread pool, so a break can fall into any step of the game.
        /// The seed fixes the kinds and lengths of the breaks.
        /// </summary>
        public Storm(Link link, int seed) => weather = Task.Run(() => Rage(link, new Random(seed)));

        /// <summary>
        /// Counts a break only once it is over and the line is whole again.
        /// </summary>
        public int Breaks { get; private set; }

        public void Dispose()
        {
            // Cancelling cuts the current pause short. Waiting then lets Rage put the line back in
            // order, and only after that may the source go, because Rage still uses its token.
            end.Cancel();
            weather.Wait();
            end.Dispose();
        }

        private async Task Rage(Link link, Random luck)
        {
            while (!end.IsCancellationRequested)
            {
                await Pause(luck.Next(500, 9000));
                // 0 cuts the line at once; 1, 2 and 3 set Deaf, Dead or Held for the length of the
                // next pause, up to four seconds.
                var how = luck.Next(4);
                (link.Deaf, link.Dead, link.Held) = (how == 1, how == 2, how == 3);
                if (how == 0)
                    link.Cut();
                await Pause(luck.Next(50, 4000));
                (link.Deaf, link.Dead, link.Held) = (false, false, false);
                // Deaf and Dead end with a cut, while Held is simply let go and the same
                // connection carries on.
                if (how is 1 or 2)
                    link.Cut();
                Breaks++;
            }
        }

        /// <summary>
        /// The empty continuation turns a cancelled delay into a normal end. Without it the await
        /// would throw, Rage would skip the reset of the line, and Wait in Dispose would throw as
        /// well.
        /// </summary>
        private Task Pause(int milliseconds) => Task.Delay(milliseconds, end.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
    }

    /// <summary>Hears what is said in the party, and in the match.</summary>
    private sealed class Ear : Component
    {
        /// <summary>
        /// A peak that never falls by itself; the setter lets a test begin a new measurement.
        /// </summary>
        public float Loudest { get; set; }

        public float LoudestInMatch { get; private set; }

        protected override void OnCreate() => this.RegisterListener<AudioEnergyUpdatedSignal>(Hear);

        /// <summary>
        /// Channels beginning with "pwf-" count for whoever speaks there. Elsewhere only the first
        /// accepted friend counts, so the player must have a friend before a voice from another
        /// channel arrives.
        /// </summary>
        private void Hear(AudioEnergyUpdatedSignal voice)
        {
            // computer players only look as if they spoke
            if (voice.channelName.StartsWith("pwf-", StringComparison.Ordinal))
                Loudest = Math.Max(Loudest, voice.audioEnergy);
            else if (voice.playerId == GameInstaller.Instance.GetManager<FriendManager>().LsAcceptedFriend[0].Info.FriendPlayFabId)
                LoudestInMatch = Math.Max(LoudestInMatch, voice.audioEnergy);
        }
    }
}

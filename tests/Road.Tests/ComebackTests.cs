/*
 * Puts the player's network link into different kinds of trouble and checks that chats, notices,
 * searches and matches recover without loss or repetition. A test first reaches a known state,
 * then makes the link dead, deaf, slow or cut, acts during the trouble, and lifts it before
 * waiting for the result. Ear is placed in the game's scene to collect the signals that reach the
 * game. AskForFriendship goes to the service directly, past the player's link, so a notice can be
 * set off even while the game can't hear.
 */
using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>Chats and notices after the network was away.</summary>
public sealed class ComebackTests
{
    /// <summary>A long outage, such as DUSKHOLLOW_OUTAGE=40, takes as many seconds. A line that only falls silent is noticed, too.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_sent_after_an_outage_arrives(bool breaks)
    {
        // A missing or unreadable value gives 2 seconds; "40" gives 40.
        var outage = int.TryParse(Environment.GetEnvironmentVariable("DUSKHOLLOW_OUTAGE"), out var wanted) ? wanted : 2;
        using var player = new Traveller();
        player.ComeHome();
        var chat = GameInstaller.Instance.GetManager<ChatController>();
        player.Until(chat.IsConnectSuccess, "the chats are connected");
        var ear = new SceneObject("Ear", player.Game.Root).Add(new Ear());

        // Ada, who lives in the village, makes friends with everybody
        var ada = "X" + Convert.ToHexString(SHA256.HashData("ada"u8))[..16];
        var friendship = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.DoFriendAction("1", ada);
        player.Until(() => friendship.IsCompleted, "a friend is made");

        player.Link.Dead = true;
        var end = DateTime.UtcNow.AddSeconds(outage);
        player.Until(() => DateTime.UtcNow > end, "the outage ends");
        if (breaks)
            player.Link.Cut();
        // The link may only recover after the game has noticed. Otherwise the old connection could
        // simply go on, and the wait for CameBack would have nothing to wait for.
        player.Until(() => !chat.IsConnectSuccess(), "the game notices");
        player.Link.Dead = false;
        player.Until(() => ear.CameBack && chat.IsConnectSuccess(), "the chats are connected again");

        // "mine" is the request id. Ear collects the ids of arriving lines, so the line is
        // recognised by its id and not by its text.
        chat.SendChatMessage("Here I am again", ada, RoomType.Friend, "", "mine", null);
        player.Until(() => ear.Lines.Contains("mine"), "a line arrives");

        var me = GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId;
        Assert.True(player.Wait(AskForFriendship(player.Link.Target!, me)));
        player.Until(() => ear.Notices.Contains("add_friend"), "a notice arrives");
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>A router falls out for a moment in the middle of a match and knows no connection afterwards. Neither the game nor the service is told.</summary>
    [Fact]
    public void Whoever_loses_every_line_without_a_word_gets_them_all_back()
    {
        using var player = new Traveller(RoleCode.Seer, stage: 8);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnVoiceMode");
        player.See("Game");
        var (chats, voices) = (GameInstaller.Instance.GetManager<ChatController>(), GameInstaller.Instance.GetManager<VoiceServiceManager>());
        var match = GameWorld.Instance.inGameDataAdmin;
        player.Until(() => player.Reads("Night 1") && chats.IsConnectSuccess() && voices.GetServiceStatus() == LoginStatus.LoggedIn, "all lines stand");
        player.Link.Dead = true;
        // The result matters here: the match must notice the dead line within 15 seconds. The
        // three seconds after it only let the game live on in the silence.
        Assert.True(player.Live(TimeSpan.FromSeconds(15), () => !match.IsRealtimeConnectionEstablished()));
        player.Live(TimeSpan.FromSeconds(3));
        player.Link.Forget();
        player.Link.Dead = false;
        var heard = 0;
        // Counting starts after the outage, so nothing heard earlier can satisfy the wait for a
        // voice below.
        voices.OnChannelMemberPropertyUpdated += _ => heard++;
        var call = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.GetMatchmaking(GameInstaller.Instance.GetManager<DataAdmin>().playerAccessToken!.Get());
        player.Until(() => call.IsCompleted, "a call is answered");
        Assert.False(call.Result.HasError);
        player.Until(() => match.IsRealtimeConnectionEstablished(), "the match goes on");
        player.Until(chats.IsConnectSuccess, "the chats are connected");
        player.Until(() => heard > 0, "somebody is heard");
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>The game gives the line up in time, but what it was told last has gone by unheard.</summary>
    [Fact]
    public void What_the_service_says_into_a_deaf_line_is_said_again()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        player.MakeFriends(mira);
        var chats = GameInstaller.Instance.GetManager<ChatController>();
        player.Until(chats.IsConnectSuccess, "the chats are connected");
        // Gives whatever making friends set off two seconds to pass before Ear starts to listen. A
        // late notice would spoil the check for an empty list.
        player.Bed.Run(2);
        var ear = new SceneObject("Ear", player.Game.Root).Add(new Ear());
        // Taken before the link goes deaf, as the measure for the wait below: fewer sockets than
        // this mean that the game has given a line up.
        var sockets = player.Link.Sockets;
        player.Link.Deaf = true;
        Assert.True(player.Wait(AskForFriendship(player.Link.Target!, player.Id)));
        mira.Write(player.Id, "are you there?");

        // the service goes on hearing the game
        chats.LeaveChat(RoomType.Global);
        player.Until(() => player.Link.Sockets < sockets, "the game notices");
        player.Bed.Run(1);
        // The link is still deaf here, so a notice in the list would have come by a way that the
        // test believes closed.
        Assert.Empty(ear.Notices);
        player.Link.Deaf = false;
        player.Until(() => ear.Notices.Contains("add_friend"), "the notice comes with the next line");
        player.Until(() => GameInstaller.Instance.GetManager<FriendChatManager>().GetFriendNewMsg(mira.Id) == "are you there?", "the friend's line is marked");
        player.Bed.Run(2);
        // Two more seconds have passed, and Ear keeps repeated notices, so a second telling would
        // be counted here.
        Assert.Single(ear.Notices, "add_friend");
    }

    [Fact]
    public void A_search_goes_on_when_the_service_has_started_anew()
    {
        using var player = new Traveller();
        player.ComeHome();
        // The delay is set before the search and lifted only after the restart, so that the
        // service goes down while the search is under way. Nothing is tapped again: the same
        // search has to lead into the game.
        player.Link.Delay = 100;
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.See("_goMatching");
        player.KillService();
        player.StartService();
        player.Link.Delay = 0;
        player.See("Game");
    }

    /// <summary>Whether the search has just begun or the player waits among others: the answers get lost, but not what the player writes.</summary>
    [Theory]
    [InlineData(MatchingStatus.NotMaching, false)]
    [InlineData(MatchingStatus.Matching, false)]
    [InlineData(MatchingStatus.Matching, true)]
    public void What_is_said_to_those_who_wait_arrives_once(MatchingStatus status, bool hasPlace)
    {
        using var player = new Traveller(pace: MatchPace.Relaxed);
        player.ComeHome();
        player.Tap("_btnGameMode");
        // Without a place the link is deaf from the start, so the search can't hear what becomes
        // of it. With a place it must hear until "2/15" shows, and goes deaf only after that.
        player.Link.Deaf = !hasPlace;
        player.Tap("btnVoiceMode");
        player.See("_goMatching");
        player.Until(() => GameInstaller.Instance.GetManager<VlmMatchmaking>().matchingStatus == status && (!hasPlace || player.Reads("2/15")), "the search is under way");
        player.Link.Deaf = true;
        player.Bed.Type("Good evening!");
        player.Bed.Press(Key.Return);
        var chat = player.Game.Root.Find<MatchingChatController>()!.Object.Find<ChatDataSource>()!;
        // The pattern asks for exactly one such line, still a dummy. The service's answer can't
        // get through the deaf link, so the cut falls between sending and confirmation.
        player.Until(() => Own() is [{ cellViewPropeties.isDummy: true }], "the line is on its way");
        player.Link.Cut();
        player.Link.Deaf = false;
        player.Until(() => Own() is [{ cellViewPropeties.isDummy: false }], "the line has arrived");
        // Waits for at least two further lines: with 5 now, it goes on at 7. A repeated copy of
        // the player's line has that long to appear.
        var others = chat.GetNumberOfChatMessage();
        player.Until(() => chat.GetNumberOfChatMessage() > others + 1, "the talk goes on");
        Assert.Single(Own());
        // If the last line were the player's own, it would have moved behind the talk that
        // followed it.
        Assert.NotEqual("Good evening!", chat.GetChatMessageData(chat.GetNumberOfChatMessage() - 1)!.content);
        Assert.Empty(player.Bed.Failures);

        ChatMessageData[] Own() => [.. Enumerable.Range(0, chat.GetNumberOfChatMessage()).Select(index => chat.GetChatMessageData(index)!).Where(static line => line.content == "Good evening!")];
    }

    /// <summary>The service hears too late that the player doesn't search any more.</summary>
    [Fact]
    public void Whoever_stops_the_search_over_a_silent_line_is_in_no_match()
    {
        using var player = new Traveller(stage: 60);
        player.ComeHome();
        // Asks the service's own match service where the player is, since the game could only tell
        // what it believes itself.
        var matches = player.Village.GetRequiredService<MatchService>();
        player.StopSearchTooLate("_btnGameMode");
        player.Until(() => matches.PlaceOf(player.Id) != AtTable.Playing, "the match goes on without the player");
        player.Bed.Run(2);
        Assert.True(player.Game.Shows("btnStart"));
        Assert.Empty(player.Bed.Failures);
    }

    [Theory]
    [InlineData("btnTextMode")]
    [InlineData("btnVoiceMode")]
    public void A_match_is_entered_when_the_line_breaks_at_its_door(string mode)
    {
        using var player = new Traveller();
        player.ComeHome();
        player.Link.Delay = 100;
        player.Tap("_btnGameMode");
        player.Tap(mode);
        // The pattern also fails on null, so the portal must exist and its hub must not be
        // terminated. Only then does the break fall on the way into the match.
        player.Until(() => player.Game.Root.Find<RealtimeServerPortal>() is { IsHubServiceTerminated: false }, "the game knocks at the match");
        player.BreakFor(6);
        player.Link.Delay = 0;
        player.Until(() => player.Reads("Night 1"), "the match begins");
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Nothing tells the player of a short break, so nothing of it may be lost, and nothing may come twice.</summary>
    [Fact]
    public void What_a_player_does_in_a_match_counts_once_when_the_line_breaks()
    {
        using var player = new Traveller(RoleCode.Villager, stage: 12);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.See("Game");
        var (match, chat) = (GameWorld.Instance.inGameDataAdmin, GameWorld.Instance.inGameChatLogController);
        player.Until(() => match.gameStage == TimeSystem.Stage.Day, "it is day");
        GameWorld.Instance.gameTutorialController.Box.BlocksPointer = false;
        Say("I was home all night");
        player.BreakFor(1.5, () =>
        {
            // the sign of a longer break takes nobody's words away
            player.See("_goGameplayLoading");
            Say("Did you hear that?");
        });
        player.Until(() => Mine().Length == 2, "both lines arrive");

        // the line is down, and the game can't know it yet
        player.Link.Dead = true;
        Say("Is anybody there?");
        // One second for the line to leave the game while the link is dead. Cutting at once could
        // catch it before it was sent.
        player.Bed.Run(1);
        player.Link.Cut();
        player.Link.Dead = false;
        player.Until(() => Mine().Length == 3, "the third line arrives");

        player.Until(() => match.gameStage == TimeSystem.Stage.Voting, "the village votes");
        player.BreakFor(1.5, () => player.Tap("_btnVoting"));
        player.Until(() => match.playerControllerMine!.Object.Named("_goSeatIndexVoting")!.ActiveSelf, "the vote counts");
        // Checked after the vote and its break too, so a line repeated by the later reconnection
        // would also be found.
        Assert.Equal(["I was home all night", "Did you hear that?", "Is anybody there?"], Mine());
        Assert.Empty(player.Bed.Failures);

        string[] Mine() => [.. chat.Lines.Where(static line => line.typeChatLog == InGameLogChatType.me).Select(static line => line.content)];

        void Say(string line)
        {
            // The game holds the player back for a while after a line. Writing during that time
            // would test the delay and not the connection.
            player.Until(() => !player.Game.Shows("_goDelayChat"), "the player may write again");
            player.Write("_inputFieldChat", line);
            player.Bed.Press(Key.Return);
        }
    }

    private static async Task<bool> AskForFriendship(Uri service, string friend)
    {
        using var client = new HttpClient { BaseAddress = service };
        client.DefaultRequestHeaders.Add("x-vlm-deviceid", "stranger");
        // The default options keep the property names as written. Without them PostAsJsonAsync
        // uses the web defaults and would send "customId" for CustomId. The names in the second
        // call start in lower case and come out the same either way.
        using var entered = await client.PostAsJsonAsync("p/ex/Client/LoginWithCustomID", new { CustomId = "stranger", CreateAccount = true }, JsonSerializerOptions.Default);
        // The token from the sign-in answer belongs to the second call, so the order is fixed. An
        // answer without "data" throws here and doesn't lead to false.
        client.DefaultRequestHeaders.TryAddWithoutValidation("Authorization", (string)(await entered.Content.ReadFromJsonAsync<JsonObject>())!["data"]!["VlmToken"]!);
        using var asked = await client.PostAsJsonAsync("v1/api/pf/friend", new { type = "1", friend_playfab_id = friend });
        return asked.IsSuccessStatusCode;
    }

    /// <summary>
    /// Registers its listeners when it is created, so it hears only what comes after it was added
    /// to the scene. The lists keep repeats, which the check for a single notice relies on, and
    /// CameBack stays true once set.
    /// </summary>
    private sealed class Ear : Component
    {
        public List<string> Notices { get; } = [];

        public List<string> Lines { get; } = [];

        public bool CameBack { get; private set; }

        protected override void OnCreate()
        {
            this.RegisterListener<PushNotification>(notice => Notices.Add(notice.title!));
            this.RegisterListener<ChatMessageSignal>(line => Lines.Add(line.messageData.requestId));
            this.RegisterListener<ChatControllerReconnect>(_ => CameBack = true);
        }
    }
}

using System.Text.Json.Nodes;
using Duskhollow.LocalService.Tests;

namespace Duskhollow.Road.Tests;

/// <summary>Friends who play together, and stay together.</summary>
public sealed class PartyTests(ITestOutputHelper output)
{
    /// <summary>Two matches in a row; during the first one the player's line breaks.</summary>
    [Fact]
    public void A_party_plays_together_and_is_together_afterwards()
    {
        var album = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "party")).FullName;
        output.WriteLine($"Pictures of the stations: {album}");
        using var player = new Traveller(album: album);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        var service = player.Link.Target!.ToString().TrimEnd('/');
        MakeFriends(player, mira);
        using var news = Wait(player, SocketLine.Open(service, "/events/push_notification", mira.Token));

        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnStart");
        player.Tap("_btnInviteFriend");
        player.Until(() => player.Reads("Mira"), "Mira can be chosen");
        player.Bed.Run(0.5);
        player.Tap("_addInviteFriend");
        player.Photograph("invite");
        player.Tap("_inviteBtn");
        var invitation = Wait(player, news.Expect("push_notification", static notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"));
        using var party = Wait(player, SocketLine.Open(service, "/events/play_with_friend", mira.Token, invitation["join_token"]!.GetValue<string>()));
        player.Until(() => player.Reads("Mira") && player.Reads("has joined"), "Mira is in the room");

        var matches = new HashSet<string>();
        for (var match = 0; match < 2; match++)
        {
            player.Until(() => player.Game.AtRest, "the room is at rest");
            player.Photograph("room");
            player.Tap("_btnStartGame");
            player.Tap("btnTextMode");
            player.Tap("btnStart");
            var found = Wait(player, party.Expect("team_match_found_message"));
            player.See("Game");
            var matchId = GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId;
            Assert.Equal(found["id"]!.GetValue<string>(), "found-" + matchId);
            Assert.True(matches.Add(matchId!));
            player.Until(() => player.Reads("Night 1"), "the match begins");
            player.Photograph("match");
            if (match == 0)
                player.Link.Cut();
            player.See("_btnViewGameOverBtnNoVoiceMode");
            player.Tap("_btnViewGameOverBtnNoVoiceMode");
            player.Tap("_btnContinue");
            player.See("btn_claim_reward");
            if (match == 0 && player.Game.Shows("btnSkip"))
                player.OpenClothes();
            player.Tap("btn_claim_reward");
            player.See("PlayWithFriendRoomPopup");
            player.Until(() => player.Reads("Mira"), "the party is together again");
        }

        Assert.Empty(player.Bed.Failures);
    }

    private static void MakeFriends(Traveller player, Neighbour other)
    {
        other.Ask(GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId!);
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        player.Until(() => friends.GetFriend(other.Id) is not null, "the request arrives");
        var accepted = friends.AcceptFriendRequest(other.Id);
        player.Until(() => accepted.IsCompleted, "they are friends");
    }

    // the game lives on meanwhile
    private static T Wait<T>(Traveller player, Task<T> task)
    {
        player.Until(() => task.IsCompleted, "the service answers");
        return task.GetAwaiter().GetResult();
    }
}

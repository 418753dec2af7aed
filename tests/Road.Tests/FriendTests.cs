/*
 * Takes a friend request through its possible ends: declined by either side, taken back, or
 * accepted and the friendship ended later. The player acts on the screen and the neighbour through
 * posts to the service; Do sends her side, Hears waits for a notice on her socket, and Reads waits
 * for words on the player's screen. The stations build on one another, since each has to be over
 * before the next request, and the last one leaves the letter that is opened at the end.
 */
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Duskhollow.LocalService.Tests;

namespace Duskhollow.Road.Tests;

/// <summary>Two players meet, refuse each other, become friends and end it.</summary>
public sealed class FriendTests(ITestOutputHelper output)
{
    private const string Ask = "1";
    /// <summary>
    /// Sent by the neighbour, this one value declines a request, takes back her own or ends a
    /// friendship, depending on how the two stand.
    /// </summary>
    private const string End = "-1";

    [Fact]
    public void Each_yes_and_each_no_shows_on_both_sides()
    {
        var album = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "friends")).FullName;
        output.WriteLine($"Pictures of the stations: {album}");
        using var player = new Traveller(album: album);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Miranda");
        // The socket is opened before the first request, so that no notice goes out before
        // somebody listens.
        using var news = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/push_notification", mira.Token));
        player.Tap("friendTabBtn");
        player.Bed.Run(1);

        // refused
        Find();
        // The neighbour can only decline once the request has reached her, so her notice is
        // awaited first.
        Hears("add_friend");
        player.Photograph("asked");
        Do(End);
        Reads("Miranda has declined your friend request", "declined");

        // refused by the player
        Do(Ask);
        player.Tap("btnFriendRequestTab");
        player.See("btnDenyFriendRequest");
        player.Photograph("request");
        player.Tap("btnDenyFriendRequest");
        Hears("delete_friend");
        player.SeeNoMore("btnDenyFriendRequest");

        // taken back
        Do(Ask);
        player.See("btnAcceptFriendRequest");
        Do(End);
        player.SeeNoMore("btnAcceptFriendRequest");

        // friends, until one of them ends it
        Do(Ask);
        player.Tap("btnAcceptFriendRequest");
        Hears("accept_friend");
        player.Tap("btnAcceptedFriendTab");
        player.See("btnChatWithFriend");
        player.Bed.Run(1);
        player.Photograph("friends");
        Do(End);
        Reads("Miranda has ended your friendship", "ended");
        player.SeeNoMore("btnChatWithFriend");

        player.Tap("homeTabBtn");
        player.Bed.Run(1);
        player.Photograph("mark");
        player.Tap("inboxMailBtn");
        player.See("MailboxPopup");
        // The tabs can't be pressed while the block shows, so a tap on the gift tab has to wait
        // until it has gone.
        player.Until(() => !player.Game.Shows("_goTabBlock"), "the tabs can be pressed");
        player.Tap("_btnGiftTab");
        player.See("readBtn");
        player.Bed.Run(1);
        player.Photograph("letters");
        player.Tap("readBtn", beside: "Miranda has ended your friendship.");
        player.See("_txtGiftMessage");
        player.Bed.Run(1);
        player.Photograph("letter");
        Assert.Empty(player.Bed.Failures);

        void Find()
        {
            player.Tap("btnFindFriendTab");
            player.Write("inputSearch", "Miranda");
            player.Tap("btnSearch");
            player.Tap("btnSendFriendRequest");
        }

        void Reads(string words, string station)
        {
            player.Until(() => player.Reads(words), $"\"{words}\" shows");
            player.Photograph(station);
        }

        void Do(string what) => mira.Post("v1/api/pf/friend", new JsonObject { ["type"] = what, ["friend_playfab_id"] = player.Id });

        void Hears(string code) => player.Wait(news.Expect("push_notification", notice => notice["Code"]!.GetValue<string>() == code));
    }
}

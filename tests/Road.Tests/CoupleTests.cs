/*
 * Plays a couple's story from proposal to separation and photographs the stations into an album.
 * In the first two tests Mira is a neighbour who acts through service calls, while the player goes
 * through the game's windows, once present and once away. In the third a second window runs
 * Go_along, and each side waits for what the other does, so the two scripts must be changed
 * together. BringTogether writes the needed level, gems and closeness straight into the store, and
 * the end of a parting is moved there too, so no test waits for it.
 */
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Duskhollow.LocalService.Tests;

namespace Duskhollow.Road.Tests;

/// <summary>Two players find each other, part, and change their minds.</summary>
public sealed class CoupleTests(ITestOutputHelper output)
{
    /// <summary>
    /// Hides System.IO.Path within this class, which is why Album writes that name out in full.
    /// </summary>
    private const string Path = "v1/api/pf/couple/";

    /// <summary>The player asks, with a ring from the shop. It comes back twice before the answer is yes.</summary>
    [Fact]
    public void Who_asks_hears_every_answer()
    {
        using var player = new Traveller(album: Album("asks"));
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        BringTogether(player, mira);
        // Opened with Mira's token before the first proposal, so that Hears can follow what the
        // service tells her.
        using var news = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/push_notification", mira.Token));

        player.Tap("_btnCouple");
        player.Tap("btnSendProposal");
        player.See("okBtn");
        player.Photograph("no-ring");
        player.Tap("okBtn");
        player.Until(() => player.Reads("Rose ring"), "the shop shows its rings");
        player.Until(() => player.Game.AtRest, "the shop is at rest");
        player.Photograph("shop");
        player.Tap("_btnBuy", beside: "Rose ring");
        player.Read("You received", "bought");
        player.Tap("homeTabBtn");
        player.Bed.Run(1);
        player.Tap("_btnCouple");

        // Propose runs three times with the one ring bought above: declined, withdrawn, accepted.
        // Each round begins and ends on the couple's page.
        Propose();
        mira.Post(Path + "reject-proposal", Request());
        player.Until(() => !player.Reads("You have proposed to"), "the answer shows");
        player.Photograph("declined");

        Propose();
        player.Tap("btnCancel");
        Hears("couple_proposal_canceled");
        player.Until(() => !player.Reads("You have proposed to"), "the proposal is gone");
        player.Photograph("withdrawn");

        Propose();
        mira.Post(Path + "accept-proposal", Request());
        player.See("CoupleCongratulationPopup");
        player.Until(() => player.Game.AtRest, "the wedding is at rest");
        player.Photograph("congratulation");
        player.Tap("closeBtn");
        player.SeeNoMore("CoupleCongratulationPopup");
        player.See("txtCoupleName");
        player.Photograph("page");

        var couple = new JsonObject { ["couple_id"] = GameInstaller.Instance.GetManager<CoupleController>().CoupleId };
        mira.Post(Path + "send-divorce", couple);
        player.Read("You can ask for another chance until", "partner-parts");
        player.Tap("btnSendMediation");
        Hears("couple_mediation_request");
        player.See("btnMediationSent");
        player.Photograph("mediation");
        mira.Post(Path + "accept-mediation", couple);
        player.Read("you two are staying together", "stays");
        player.SeeNoMore("btnMediationSent");

        mira.Post(Path + "send-divorce", couple);
        player.Read("You can ask for another chance until", "parts-again");
        // Moves the end of the parting to now, so that the service can finish it without the
        // waiting time. The couple has to be parting already, which the notice read above makes
        // sure of.
        player.Change(store => store.Find<Couple>(couple["couple_id"]!.GetValue<string>())!.PartingEnds = DateTimeOffset.UtcNow);
        player.Read("You are no longer a couple", "end");
        Hears("couple_divorced");
        player.SeeNoMore("CouplePopup");
        Assert.Empty(player.Bed.Failures);

        // from the couple's page, with the ring from the bag
        void Propose()
        {
            player.Tap("btnSendProposal");
            player.See("okBtn");
            player.Tap("okBtn");
            player.See("BagPopup");
            player.Until(() => player.Game.AtRest, "the bag is at rest");
            player.Photograph("bag");
            player.Tap("_tapBtn", beside: "ring_rose");
            player.See("btnPropose");
            player.Photograph("friends");
            player.Tap("btnPropose");
            // Once Mira has been told, the request exists at the service, and Request can find it
            // for her answer.
            Hears("couple_proposal_received");
            player.SeeNoMore("btnPropose");
            player.Bed.Run(1);
            player.Photograph("sent");
            player.Bed.Press(Key.Escape);
            player.SeeNoMore("BagPopup");
            player.Tap("_btnCouple");
            player.Until(() => player.Reads("You have proposed to"), "the proposal shows");
            player.Photograph("waits");
        }

        void Hears(string code) => player.Wait(news.Expect("push_notification", notice => notice["Code"]!.GetValue<string>() == code));

        JsonObject Request() => RequestOf(mira);
    }

    /// <summary>The player is asked while away, wants to part later, and is away again whenever the partner answers.</summary>
    [Fact]
    public void Who_is_away_hears_everything_afterwards()
    {
        using var player = new Traveller(album: Album("away"));
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        BringTogether(player, mira);
        // Mira's single ring goes straight into her purse. She offers it three times below, twice
        // taking the offer back.
        player.Change(store => store.Of<Purse>(mira.Id).Items["ring_rose"] = new Stock(1));
        var offer = new JsonObject { ["eva_user_id"] = player.Id, ["ring_id"] = "ring_rose" };

        // what was asked and taken back in the meantime is only a letter
        player.StayAway(() =>
        {
            mira.Post(Path + "send-proposal", offer);
            mira.Post(Path + "cancel-proposal", RequestOf(mira));
            mira.Post(Path + "send-proposal", offer);
        });
        player.ComeBack("You have a proposal from");
        player.Photograph("proposal");
        player.Tap("btnGoTo");
        player.See("btnAccept");
        player.Until(() => player.Game.AtRest, "the proposals are at rest");
        player.Photograph("proposals");

        // a yes that comes too late
        mira.Post(Path + "cancel-proposal", RequestOf(mira));
        // The button still belongs to the offer that has just been taken back. The tap must bring
        // an explanation, and the button must go.
        player.Tap("btnAccept");
        player.Read("This proposal isn't open any more", "too-late");
        player.SeeNoMore("btnAccept");
        mira.Post(Path + "send-proposal", offer);
        player.See("btnGoTo");
        player.Bed.Run(1);
        // Escape closes only the greeting for the new offer. The proposals beneath stay open, and
        // the next tap accepts the new offer there.
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("btnGoTo");
        player.Tap("btnAccept");
        player.See("CoupleCongratulationPopup");
        player.Bed.Run(1);
        player.Photograph("congratulation");
        player.Tap("closeBtn");
        player.SeeNoMore("CoupleCongratulationPopup");
        player.See("txtCoupleName");

        player.Tap("btnInfo");
        player.Tap("btnDivorce");
        player.See("okBtn");
        player.Photograph("sure");
        player.Tap("okBtn");
        player.Until(() => player.Reads("You have asked to separate"), "the wish to part shows");
        player.Photograph("parting");
        var couple = new JsonObject { ["couple_id"] = GameInstaller.Instance.GetManager<CoupleController>().CoupleId };
        player.StayAway(() => mira.Post(Path + "send-mediation", couple));
        player.ComeBack("Your partner asks for another chance");
        player.Read("Your partner asks for another chance", "asked-to-stay");
        // in summer the event invites at the same time
        player.CloseGreetings();
        player.Tap("_btnCouple");
        player.See("btnAcceptMediation");
        player.Photograph("answer");
        player.Tap("btnAcceptMediation");
        player.SeeNoMore("btnAcceptMediation");
        player.Photograph("together");

        player.StayAway(() =>
        {
            mira.Post(Path + "send-divorce", couple);
            // Comes after the divorce call, since it shortens a parting that must have begun. Both
            // happen during the absence, so the player learns only of the end.
            player.Change(store => store.Find<Couple>(couple["couple_id"]!.GetValue<string>())!.PartingEnds = DateTimeOffset.UtcNow);
        });
        player.ComeBack("You are no longer a couple");
        player.Read("You are no longer a couple", "end");
        player.CloseGreetings();
        player.Tap("_btnCouple");
        // The page offers a proposal again, so the game no longer counts the player as one of a
        // couple.
        player.See("btnSendProposal");
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Two people at two windows meet, become a couple, part, change their minds, and end everything.</summary>
    [Fact]
    public void Two_windows_go_the_whole_way_together()
    {
        using var player = new Traveller(album: Album("here"));
        player.ComeHome();
        // Starts Go_along in the second window. Its first visible effect here is the friend
        // request that the next steps wait for.
        using var other = new OtherWindow(player, nameof(Go_along));
        player.Tap("friendTabBtn");
        player.Tap("btnFriendRequestTab");
        player.See("btnAcceptFriendRequest");
        player.Photograph("asked");
        // The partner's id is known only from the pending request. Closeness is written before the
        // request is accepted, and ComeBack below follows both.
        BringTogether(player, FriendManager.Instance.LsFriendRequest[0].Info.FriendPlayFabId);
        player.Tap("btnAcceptFriendRequest");
        SeeFriend(player);
        player.ComeBack();

        // nobody can leave who is alone
        player.Tap("_btnCouple");
        player.Tap("btnInfo");
        player.See("CoupleInfoPopup");
        player.Until(() => player.Game.AtRest, "the words are at rest");
        player.Photograph("about");
        Assert.False(player.Game.Shows("btnDivorce"));
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("CoupleInfoPopup");
        player.Tap("btnSendProposal");
        player.Tap("okBtn");
        player.Until(() => player.Reads("Rose ring") && player.Game.AtRest, "the shop shows its rings");
        player.Tap("_btnBuy", beside: "Rose ring");
        player.Read("You received", "ring");
        player.ComeBack();
        player.Tap("_btnCouple");
        player.Tap("btnSendProposal");
        player.Tap("okBtn");
        player.See("BagPopup");
        player.Until(() => player.Game.AtRest, "the bag is at rest");
        player.Tap("_tapBtn", beside: "ring_rose");
        player.Tap("btnPropose");
        ComeTogether(player);

        // The player parts first, and the other window answers by asking for another chance. After
        // the yes the roles change: Go_along calls Part, and this side reads the notice.
        Part(player);
        player.See("okBtn");
        player.Photograph("asked-to-stay");
        player.Tap("okBtn");
        player.Tap("btnAcceptMediation");
        player.SeeNoMore("btnAcceptMediation");
        player.Photograph("together");

        player.Read("You can ask for another chance until", "partner-parts");
        player.See("btnSendMediation");
        player.Photograph("page-parting");
        // The id is read while the two are still a couple, because the store needs it to find
        // them. Ending the parting from here also releases the other window, which waits for the
        // same message.
        var couple = GameInstaller.Instance.GetManager<CoupleController>().CoupleId;
        player.Change(store => store.Find<Couple>(couple)!.PartingEnds = DateTimeOffset.UtcNow);
        player.Read("You are no longer a couple", "end");
        player.SeeNoMore("CouplePopup");

        player.Rest();
        player.Tap("friendTabBtn");
        player.Tap("btnChatWithFriend");
        player.Tap("btnEnableGroupBtnContainObj");
        player.Tap("btnRemoveFriend");
        player.Tap("okBtn");
        player.SeeNoMore("btnChatWithFriend");
        player.Photograph("alone");
        // The other window notes "alone" only after its last look at the friend list, so this also
        // proves that its script came that far.
        Assert.Equal(["alone"], other.End(player));
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>
    /// Explicit keeps this out of an ordinary run. It is the partner's half of
    /// Two_windows_go_the_whole_way_together and needs that test's player, whose id it searches
    /// for.
    /// </summary>
    [Fact(Explicit = true)]
    public void Go_along()
    {
        using var player = OtherWindow.Open(Album("there"));
        player.ComeHome();
        player.Tap("friendTabBtn");
        player.Tap("btnFindFriendTab");
        player.Write("inputSearch", OtherWindow.FriendId);
        player.Tap("btnSearch");
        player.Tap("btnSendFriendRequest");
        SeeFriend(player);
        player.ComeBack("You have a proposal from");
        player.Photograph("proposal");
        player.Tap("btnGoTo");
        player.Tap("btnAccept");
        ComeTogether(player);

        // Mirrors the other script: there the player parts first, so this side reads the notice,
        // asks to stay and is told yes. Only then does it part itself.
        player.Read("You can ask for another chance until", "partner-parts");
        player.Tap("btnSendMediation");
        player.See("btnMediationSent");
        player.Photograph("mediation");
        player.Read("you two are staying together", "stays");
        player.SeeNoMore("btnMediationSent");
        player.Photograph("together");

        Part(player);
        player.Read("You are no longer a couple", "end");
        player.SeeNoMore("CouplePopup");
        // The other player removes the friend after the couple has ended. Waiting for that message
        // keeps the last picture from being taken too early.
        player.Until(() => player.Reads("has ended your friendship"), "the friend is gone");
        player.Photograph("ended");
        player.Tap("friendTabBtn");
        player.Bed.Run(1);
        player.Photograph("alone");
        Assert.False(player.Game.Shows("btnChatWithFriend"));
        OtherWindow.Note(["alone"]);
        Assert.Empty(player.Bed.Failures);
    }

    // both see the wedding, and then the couple's page
    private static void ComeTogether(Traveller player)
    {
        player.See("CoupleCongratulationPopup");
        player.Until(() => player.Game.AtRest, "the wedding is at rest");
        player.Photograph("congratulation");
        player.Tap("closeBtn");
        player.SeeNoMore("CoupleCongratulationPopup");
        player.Bed.Run(1);
        player.Photograph("afterwards");
        // The two windows come here from different places: the one who proposed still has the bag
        // open, the other comes from accepting. Each round closes the bag if it shows, goes home
        // if the couple's button is missing, and taps it. The loop has no limit of its own and
        // ends only when the page shows.
        while (!player.Game.Shows("CouplePopup"))
        {
            if (player.Game.Shows("BagPopup"))
            {
                player.Bed.Press(Key.Escape);
                player.SeeNoMore("BagPopup");
            }

            if (!player.Game.Shows("_btnCouple"))
                player.Tap("homeTabBtn");
            player.Tap("_btnCouple");
            player.Bed.Run(1);
        }

        player.See("txtCoupleName");
        player.Photograph("page");
    }

    /// <summary>
    /// Expects the couple's page to be open. It only starts the parting; the couple lasts until the
    /// time in PartingEnds is reached or the partner's wish to stay is accepted.
    /// </summary>
    private static void Part(Traveller player)
    {
        player.Tap("btnInfo");
        player.Tap("btnDivorce");
        player.Tap("okBtn");
        player.SeeNoMore("CoupleInfoPopup");
        player.Until(() => player.Reads("You have asked to separate"), "the wish to part shows");
        player.Photograph("parts");
    }

    private static void SeeFriend(Traveller player)
    {
        player.Tap("btnAcceptedFriendTab");
        // The chat button shows that the list has an entry, which the next line needs when it
        // reads the first friend. Both windows expect their partner there.
        player.See("btnChatWithFriend");
        player.Until(static () => FriendManager.Instance.LsAcceptedFriend[0].IsOnline, "the friend is online");
        player.Photograph("friends");
    }

    /// <summary>
    /// Asks the service for this neighbour's proposals and takes the first, so there must be one,
    /// and only one for the choice to be certain. The same id serves for accepting, rejecting and
    /// cancelling.
    /// </summary>
    private static JsonObject RequestOf(Neighbour one) => new() { ["request_proposal_id"] = one.Get(Path + "get-requests?request_type=proposal")[0]!["_id"]!.GetValue<string>() };

    private string Album(string name)
    {
        // An album left from an earlier run is deleted, so that old pictures don't mix with new
        // ones.
        var album = System.IO.Path.Combine(AppContext.BaseDirectory, "couple-" + name);
        if (Directory.Exists(album))
            Directory.Delete(album, recursive: true);
        Directory.CreateDirectory(album);
        output.WriteLine($"Pictures of the stations: {album}");
        return album;
    }

    // close friends, old enough for a couple and with gems for a ring
    private static void BringTogether(Traveller player, Neighbour other)
    {
        // Friendship comes first, because the change to the store builds on an existing tie.
        // ComeBack follows the change.
        player.MakeFriends(other);
        BringTogether(player, other.Id);
        player.ComeBack();
    }

    private static void BringTogether(Traveller player, string other)
    {
        var me = player.Id;
        player.Change(store =>
        {
            // Goes through the pair in both directions, since each player has a purse, a level and
            // a friend book of their own. The tie is copied with a new closeness and keeps its
            // other values, so it must already exist on both sides.
            foreach (var (one, friend) in new[] { (me, other), (other, me) })
            {
                store.Find<Player>(one)!.LevelPoints = 12000;
                store.Of<Purse>(one).Money["GM"] = 1000;
                var ties = store.Of<FriendBook>(one).Ties;
                ties[friend] = ties[friend] with { Closeness = 5000 };
            }
        });
    }
}

/*
 * Runs the client against a village service and checks what the player sees of couples: proposals,
 * the end of a marriage, the love board and another couple's popup. Each test gets its own
 * SessionBed, because the test framework makes a new instance per test and disposes it afterwards.
 * After session.Settle a test sends notifications to CoupleController, changes the service's Store
 * or scripts its answers. Most results arrive later, so Bed.Run or Bed.Until has to let the game
 * go on before the screen is read.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Social;

public sealed class CoupleTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_proposal_waits_for_the_player_to_have_time_unless_it_is_over_by_then()
    {
        session.Settle();
        // Ann's was answered, or taken back
        session.Script = static request => request.Call.Contains("get-requests") ? Answer.Data("""[{"_id":"1","sender_id":"Bob"}]""") : null;
        // The scene must be InGame before the proposals come, otherwise there would be nothing to
        // hold them back.
        var games = GameInstaller.Instance.GetManager<GameManager>();
        games.SetCurrentScene(ScreenGame.InGame);
        Hear("Ann");
        Hear("Bob");
        Bed.Run(10);
        Assert.False(Bed.Game.Shows(nameof(CoupleReceivedProposalPopup)));

        // at home something else greets him first
        var greeting = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<NoticePlayGamePopup>(UtilityUI.canvasOverlayTf!);
        games.SetCurrentScene(ScreenGame.Home);
        // The greeting lies on home's own stack, so the proposal has to wait a second time, until
        // Hide frees the place. The scripted list names Bob alone, so Ann's proposal is dropped
        // although it came first.
        Bed.Game.Root.Find<HomeController>()!.PushPopupToStack(greeting);
        Bed.Run(5);
        Assert.False(Bed.Game.Shows(nameof(CoupleReceivedProposalPopup)));
        greeting.Hide();
        session.See(nameof(CoupleReceivedProposalPopup));
        Assert.EndsWith("Bob", Bed.TextOf("txtDescription"), StringComparison.Ordinal);

        // the player says yes to somebody else
        session.Script = static request => request.Call.Contains("get-requests") ? Answer.Data("[]") : null;
        // The list is empty now. The task is discarded, since the closing of the popup is what
        // counts.
        _ = GameInstaller.Instance.GetManager<CoupleController>().ReadAnew();
        Bed.Until(() => !Bed.Game.Shows(nameof(CoupleReceivedProposalPopup)), "it is over");

        // One name serves as sender id and display name, so the id in the scripted list and the
        // text in the popup can both be matched with it.
        static void Hear(string name) => GameInstaller.Instance.GetManager<CoupleController>().PostEvent(new PushNotification
        {
            dictData = new() { [NotificationKey.Code] = CoupleNotificationCode.ProposalReceived, [NotificationKey.From] = name, [NotificationKey.DisplayName] = name, [NotificationKey.AdditionalData] = """{"ring_id":"ring_rose"}""" },
        });
    }

    /// <summary>He may be writing to somebody when it comes.</summary>
    [Fact]
    public void A_key_of_the_moment_in_which_a_couple_ends_doesnt_close_the_news_of_it()
    {
        session.Settle();
        var news = Utilities.GetLocalize("COUPLE_DIVORCE_FINALIZED");
        GameInstaller.Instance.GetManager<CoupleController>().PostEvent(new PushNotification { dictData = new() { [NotificationKey.Code] = CoupleNotificationCode.DivorceFinalized } });
        Bed.Until(() => PopupManager.IsTelling(news), "the player is told");
        // The same key is pressed twice: at once, when it must do nothing, and after Run(1), when
        // it closes the news.
        Bed.Press(Key.Return);
        Assert.True(PopupManager.IsTelling(news));
        Bed.Run(1);
        Bed.Press(Key.Return);
        Assert.False(PopupManager.IsTelling(news));
    }

    [Fact]
    public void The_board_follows_what_the_couple_earns()
    {
        session.Settle();
        var (store, me) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId);
        Task.Run(() => store.Run(() =>
        {
            var (self, other) = (store.Find<Player>(me)!, store.All<Player>().First(static player => player.IsVillager));
            // The record and the CoupleId of both players have to agree, so they are set within
            // one Run. The id "us" is what SetCoupleId passes to the client below.
            var couple = store.Add("us", new Couple { Adam = me, Eva = other.Id, Name = "Us", Ring = "ring_rose", Since = DateTimeOffset.UtcNow });
            (self.CoupleId, other.CoupleId) = (couple.Id, couple.Id);
            session.Village.GetRequiredService<Couples>().Gather(couple, Couples.Love, 4000);
        })).Wait();
        GameInstaller.Instance.GetManager<CoupleController>().SetCoupleId("us");
        session.Grow(10);
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<CouplePopup>(UtilityUI.LowPopupContainerTf!);
        session.See("txtLovePoint");
        Open(0);
        Bed.Tap("btnLove");
        Bed.Until(() => Bed.Game.Shows("txtPoint") && Bed.TextOf("txtPoint") == "4,000", "the board shows what there was");

        Open(2);
        // The claim is worth 5 points here: 4,000 gathered above become 4,005 on the board.
        Bed.Tap("btnClaim");
        Bed.Until(() => !Bed.Game.Shows("btnClaim"), "both have been there today");
        Open(0);
        Bed.Until(() => Bed.TextOf("txtPoint") == "4,005", "the board has it, too");

        // Tabs are chosen by their position among the TabButtons found, so a new order of tabs
        // breaks these numbers.
        void Open(int tab) => Bed.Game.Root.Find<CouplePopup>()!.Object.FindAll<TabButton>()[tab].TabClicked();
    }

    [Fact]
    public void Who_lives_alone_sees_the_boards_of_a_new_day()
    {
        session.Settle();
        var couples = GameInstaller.Instance.GetManager<CoupleController>();
        // Each Read waits for its board, so the second is answered from what the first brought:
        // one request. ReadAnew discards that, and the third Read makes it two.
        Read();
        Read();
        Assert.Single(session.Sent("GetLeaderboard"));
        var midnight = couples.ReadAnew();
        Bed.Until(() => midnight.IsCompleted, "the day has begun");
        Read();
        Assert.Equal(2, session.Sent("GetLeaderboard").Count());

        void Read()
        {
            var board = couples.GetCoupleLeaderboardData($"{DataAdmin.ServerCode}_{CoupleLeaderboardStatistic.Love}_{LbTabSub.week}");
            Bed.Until(() => board.IsCompleted, "the board is there");
        }
    }

    [Fact]
    public void A_couple_stands_before_the_whole_of_its_background_and_a_secret_gift_has_no_name()
    {
        session.Settle();
        session.Grow(10);
        var (store, id) = (session.Village.GetRequiredService<Store>(), "");
        Task.Run(() => store.Run(() =>
        {
            // First throws if the village has no couple yet, hence the growth before it. Wait then
            // makes sure that id is filled when the popup opens.
            var couple = session.Village.GetRequiredService<Couples>().All.First();
            store.Find<Player>(couple.Eva)!.Wardrobe.Worn["background_001"] = 1;
            id = couple.Id;
        })).Wait();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        ViewOtherCouplePopup.Open(id);
        Bed.Until(() => Bed.Game.Shows("background_001"), "the background shows");
        Assert.Equal(Fit.Cover, ((Engine.Image)Bed.Game.Shown("background_001")!.Box!).Fit);

        Bed.Tap("btnGifterHistory");
        Bed.Tap("btnSendGift");
        Bed.Until(() => Bed.Game.Shows("SendAttractiveGiftPopup") && Bed.Game.AtRest, "the gifts show");
        Bed.Game.Root.FindAll<SendGiftCellViewController>()[0].Object.Get<Engine.Button>()!.Click();
        Bed.Tap("_toggleAnonymous");
        Bed.Tap("_btnSendGift");
        Bed.Until(() => !Bed.Game.Shows("SendAttractiveGiftPopup"), "the gift is there");
        // The newest gift is expected in the first row, under the localized word for anonymous
        // instead of the player's name.
        Assert.Equal(Utilities.GetLocalize("ANONYMOUS"), Bed.Game.Root.FindAll<GifterHistoryCellViewController>()[0].Object.Named("_txtGifterName")!.Get<Engine.Text>()!.Value);
    }
}

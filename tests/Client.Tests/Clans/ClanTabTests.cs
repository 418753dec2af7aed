/*
 * Plays the clan tab and the clan's page through the real screens, against a village service that
 * runs beside the game. Each test starts with OpenTab, which gives the player gems and opens the
 * tab; then Found makes the player's own clan, or ClanOf makes one that a neighbour leads. Other
 * players act through Neighbour calls or by changes made straight in the service's store, which
 * the game learns of by an announcement or by MarkClanDataDirty. Bed.Until lets the game run until
 * a state is reached, and Rest waits for the screen to settle before the next tap.
 */
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Clans;

/// <summary>The clan tab and the clan's page, with other players of the village beside the one whose game it is.</summary>
public sealed class ClanTabTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no clan, purse or message passes from one test
    /// to the next.
    /// </summary>
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    private static ClanWorld World => GameInstaller.Instance.GetManager<ClanWorld>();

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_leader_sees_at_once_who_comes_and_decides_what_they_become()
    {
        OpenTab();
        Found(isOpen: false);
        var (nora, emil) = (new Neighbour(session.Address, "Nora"), new Neighbour(session.Address, "Emil"));
        // The clan isn't open, so both only ask to join and have to wait for the leader.
        foreach (var one in new[] { nora, emil })
            one.Clan("join", new { clan_id = World.MyClanId });
        session.See("notiRequestObj");

        // one is let in, the other isn't, though he moves up under a double click
        Bed.Tap("requestJoinClanBtn");
        Rest();
        Bed.DoubleClick(In<RequestJoinClanRow>("Nora").Named("acceptBtn")!.Box!);
        Bed.Until(() => Bed.Game.Root.FindAll<RequestJoinClanRow>().Count == 1, "only one waits");
        // Emil's row must still be there: had the second click of the double click counted, he
        // would have been accepted and In would wait for him in vain.
        In<RequestJoinClanRow>("Emil").Named("declineBtn")!.Get<Button>()!.Click();
        Bed.Until(() => !Bed.Game.Shows("notiRequestObj"), "nobody waits");

        // the clan is read anew, and the player stays where he has gone
        Bed.Tap("searchClanBtn");
        Rest();
        session.See("searchPanel");
        Bed.Tap("chatClanBtn");
        Bed.Until(() => Bed.Game.Shows("onlineTxt") && Bed.TextOf("onlineTxt") == "2/20", "there are two");

        // the leader hands the clan over and is an elder then
        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.Members);
        In<InfoClanMemberRow>("Nora").Get<Button>()!.Click();
        // Escape puts away the choices for Nora but not the page, so her row can be clicked again.
        Bed.Press(Key.Escape);
        Assert.False(Bed.Game.Shows("promoteLeaderBtn"));
        In<InfoClanMemberRow>("Nora").Get<Button>()!.Click();
        Bed.Tap("promoteLeaderBtn");
        Bed.Tap("yesBtn");
        // The player's own role and the list of members are two separate pieces of state; the
        // hand-over is done only when both show it.
        Bed.Until(() => World.roleInClan == ClanRole.Elder && World.clanMembers.Exists(member => member.playerId == nora.Id && member.role == ClanRole.Leader), "somebody else leads");

        // whoever has just left isn't sent away
        var waldemar = new Neighbour(session.Address, "Waldemar");
        waldemar.Clan("join", new { clan_id = World.MyClanId });
        // Nora leads by now, so it is she who accepts; until then Waldemar only has a request in
        // this closed clan.
        nora.Clan("accept-group-application", new { target_player_id = waldemar.Id, clan_id = World.MyClanId });
        In<InfoClanMemberRow>("Waldemar").Get<Button>()!.Click();
        Bed.Tap("kickBtn");
        session.See(nameof(KickMemberClanPopup));
        // He leaves while the question about him is open, and it has to close without a tap.
        waldemar.Clan("leave", new { });
        Bed.Until(() => !Bed.Game.Shows(nameof(KickMemberClanPopup)), "nobody has to be sent away");

        // whoever is sent away is out, whatever is open
        nora.Clan("Group/RemoveMembers", new { ls_member_id = new[] { SessionBed.Admin.playerData.playerId } });
        Bed.Until(static () => World.MyClanId == "", "the player has no clan");
        Assert.Contains(Utilities.GetLocalize("KickOutReason"), session.Messages);
        session.See("createPanel");
        Bed.Until(() => !Bed.Game.Shows("InfoClanV2Popup"), "its page is closed");
        Assert.Null(World.clanInfo);
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Somebody_joins_is_told_of_changes_and_leaves()
    {
        OpenTab();
        var (nora, clan) = ClanOf("Nora", "Quiet Owls", isOpen: true);

        Bed.Tap("searchClanBtn");
        session.See("infoBtn");
        Rest();
        // ToDictionary throws on a repeated key, so this also shows that no clan is listed twice.
        // "badge_7" is the badge that ClanOf gives.
        var found = Bed.Game.Root.FindAll<ClanInfoSearchRow>().ToDictionary(static row => row.clanSearch!.id, static row => row.Object.Named("badgeImg")!.Get<Image>()!.Sprite);
        Assert.Equal(("badge_4", "badge_7"), (found["clan2"], found[clan]));
        Bed.Tap("keySearchIp");
        Bed.Type("quiet");
        Bed.Tap("searchClanBtn");
        Bed.Press(Key.Return);
        Bed.Until(() => Bed.Game.Shows("nameTxt") && Plain("nameTxt") == "Quiet Owls", "the clan is found");
        Rest();
        Bed.Tap("infoBtn");
        session.See("_btnRequestJoinClan");
        Rest();
        Bed.Tap("_btnRequestJoinClan");
        Bed.Until(() => World.MyClanId == clan && World.isJoinedClan, "the player is in it");
        Assert.False(Bed.Game.Shows("requestJoinClanBtn"));
        Assert.False(Bed.Game.Shows("_btnEditNews"));
        // The role is waited for separately from the membership, because the level text and the
        // refusal in the shop below depend on it.
        Bed.Until(() => World.roleInClan == ClanRole.Member, "the player's part is known");
        var next = Managers.Popups.ShowPopup<ClanLevelUpPopup>(UtilityUI.LowPopupContainerTf!);
        next.SetData(World.clanInfo!, static () => { });
        Assert.Contains($"an elder can raise your clan to level {World.clanInfo!.level + 1} ", next.Object.Named("_txtDesc")!.Get<Text>()!.Value, StringComparison.Ordinal);
        next.Hide();
        // The result is read without letting the game run on, so the refusal of a plain member has
        // to come at once, before the skin's other data are needed.
        Assert.False(new BuySkinNormal().BuySkin([new ItemSkin { shopType = ShopType.Clan }]).Result);
        Assert.Contains(Utilities.GetLocalize("OnlyMayorOrElderBuyItemVillage"), session.Messages);
        Bed.Game.Root.FindAll<ConfirmPopup>().ForEach(static popup => popup.Hide());

        Rest();
        Bed.Tap("inputField");
        Bed.Type("Good evening, owls!");
        Bed.Press(Key.Return);
        // A line whose id ends in "_dummy" doesn't count yet; only one with another id shows that
        // the message has been to the service.
        Bed.Until(static () => OwnLines().Any(static line => line.Message is { id: var id, content: "Good evening, owls!" } && !id.EndsWith("_dummy", StringComparison.Ordinal)), "the clan has heard it");

        nora.Clan("Group/News", new { content = "Soup at eight" });
        Bed.Until(() => Bed.Game.Shows("_txtNews") && Plain("_txtNews") == "Soup at eight", "the news show");
        nora.Clan("Group/ChangeMemberRole", new { target_member_id = SessionBed.Admin.playerData.playerId, destination_role_id = "elders" });
        Bed.Until(() => session.Messages.Any(static told => told.Contains("Nora has made you an elder", StringComparison.Ordinal)), "the player reads it");
        // The button that was hidden from the plain member above appears with the new role,
        // without the tab being opened again.
        session.See("requestJoinClanBtn");

        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.Members);
        Bed.Tap("_btnLeaveClan");
        Bed.Tap("yesBtn");
        session.See("createPanel");
        Assert.Equal("", World.MyClanId);

        // what was said there isn't said in the next clan, which the player finds on a profile
        var (_, other) = ClanOf("Emil", "Loud Owls", isOpen: true);
        Managers.Popups.ShowPopup<InfoClanPopup>(Constant.PATH_INFO_CLAN_V2_POPUP, UtilityUI.LowPopupContainerTf!)
            .SetData(other, null, null, null, null, null, isShowInfoOnly: true);
        session.See("_btnRequestJoinClan");
        Rest();
        Bed.Tap("_btnRequestJoinClan");
        Bed.Until(() => World.MyClanId != "" && World.isJoinedClan, "the player is in another one");
        Rest();
        Assert.DoesNotContain(OwnLines(), static line => line.Message is { content: "Good evening, owls!" });
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void The_page_for_developers_also_lets_the_player_in_and_out()
    {
        OpenTab();
        var (nora, clan) = ClanOf("Nora", "Quiet Owls", isOpen: true);
        // One player goes through both buttons in turn: after joining, the id is the clan's, after
        // leaving it is empty. Only leaving asks for a yes.
        foreach (var (button, after) in new[] { ("joinBtn", clan), ("leaveBtn", "") })
        {
            Managers.Popups.ShowPopup<InfoClanViewController>(UtilityUI.canvasOverlayTf!).SetData(clan);
            // Waiting for Nora's row makes sure that the members have been read before a button is
            // tapped.
            In<InfoClanMemberRow>("Nora");
            Rest();
            Bed.Tap(button);
            if (after == "")
                Bed.Tap("yesBtn");
            Bed.Until(() => World.MyClanId == after && !Bed.Game.Shows(nameof(InfoClanViewController)), $"{button} has done its work");
        }

        session.See("createPanel");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void What_is_new_in_the_clan_stays_marked_until_the_tab_can_show_it()
    {
        OpenTab();
        Found(isOpen: false);
        Rest();
        Bed.Tap("homeTabBtn");
        Rest();
        // The message comes in while the home tab is open, so it can't be seen and has to leave a
        // mark.
        World.PostEvent(new ChatMessageSignal(new() { id = "1", iat = "2030-01-01T00:00:00.000Z", data = { msg = "Who plays?" }, sender = { uid = "Nora" } }, RoomType.Clan));
        Assert.True(IsMarked());

        // Without this the tab could show what it already has; marked dirty, it must read the clan
        // from the service, which is stopped next.
        World.MarkClanDataDirty();
        session.StopService();
        Bed.Game.Shown("clanTabBtn")!.Get<Button>()!.Click();
        session.See("ConfirmPopup");
        // Opening the tab isn't enough to clear the mark: the reading failed, so the player hasn't
        // seen anything new.
        Assert.True(IsMarked());
        session.StartServiceAgain();
        Rest();
        // Return answers the question that the failed reading left open, and with the service back
        // the clan can be read.
        Bed.Press(Key.Return);
        Bed.Until(() => !IsMarked(), "the clan shows");

        static bool IsMarked() => GameInstaller.Instance.GetManager<GameManager>().redNotiDataCenter.GetNotiData(RedDotNotificationKey.CLAN_UPDATE) is not null;
    }

    [Fact]
    public void The_clans_answer_takes_the_place_of_the_word_about_the_request()
    {
        OpenTab();
        var (nora, clan) = ClanOf("Nora", "Quiet Owls", isOpen: false);
        Managers.Popups.ShowPopupClanInfo(clan, false, null);
        session.See("_btnRequestJoinClan");
        Rest();
        Bed.Tap("_btnRequestJoinClan");
        Bed.Until(() => Says("SendRequestJoinClan"), "the request is on its way");
        // The clan is closed, so the tap above only sent a request; Nora's acceptance comes while
        // the notice about it may still be on the screen.
        nora.Clan("accept-group-application", new { target_player_id = SessionBed.Admin.playerData.playerId, clan_id = clan });
        Bed.Until(() => Says("JoinClanSuccess"), "the clan has answered");
        // The new notice has to replace the old one, not stand beside it.
        Assert.False(Says("SendRequestJoinClan"));

        bool Says(string key) => Bed.Game.Root.FindAll<NoticePopup>().Exists(notice => notice.Says(Utilities.GetLocalize(key)));
    }

    [Fact]
    public void A_clans_page_is_as_high_as_what_the_clan_says_of_itself()
    {
        OpenTab();
        // The second text has six lines against one. The nicknames stay distinct because "Owls 0"
        // and "Owls 1" become "owls0" and "owls1".
        var heights = new[] { "Hoo, hoo.", string.Join('\n', Enumerable.Repeat("Hoo, hoo.", 6)) }.Select((words, number) =>
        {
            Managers.Popups.ShowPopupClanInfo(ClanOf($"Leader {number}", $"Owls {number}", isOpen: true, words).Id, false, null);
            session.See("_btnRequestJoinClan");
            Rest();
            var page = (Scroll)Bed.Game.Shown("_generalInfoViewController")!.Box!;
            // Nothing is left to scroll, so the page has grown to hold its whole text; the heights
            // compared below are then those of the contents.
            Assert.Equal(0, page.ScrollSize, 1);
            Bed.Press(Key.Escape);
            Bed.Until(() => !Bed.Game.Shows("InfoClanV2Popup"), "the page is closed");
            // ToList runs the two rounds one after the other, so the first page is closed before
            // the second opens.
            return page.View;
        }).ToList();
        Assert.True(heights[0] < heights[1]);
    }

    [Fact]
    public void A_rich_clan_buys_wears_and_gives()
    {
        OpenTab();
        Found(isOpen: true);
        var (me, store, clans) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        // These changes go past the game straight into the store, and nothing is announced; that
        // is why the clan is marked dirty afterwards.
        store.Run(() =>
        {
            var clan = clans.Find(World.MyClanId)!;
            clan.Level = 6;
            clans.Book(clan, me, "DONATION", 1000);
            clans.AddItem(clan, "frame_clan_moon", 1, 5);
            clans.AddItem(clan, "clan_chest_basic", 1, 0);
        });
        World.MarkClanDataDirty();
        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");

        // another picture
        Rest();
        Bed.Tap("btnChangeAvatar");
        session.See("ClanChangeAvatarPopup");
        Rest();
        // The picture at index 4 is avatar_clan_3, so the index and the number in the name differ
        // by one.
        Bed.Game.Root.FindAll<AvatarChoiceView>()[4].Object.Get<Button>()!.Click();
        Bed.Tap("_btnConfirmChangeAvatar");
        Bed.Until(() => Clan().Avatar == "avatar_clan_3", "the clan has its picture");
        Bed.Press(Key.Escape);

        // an outfit for everybody, from the clan's gems
        OpenPage(InfoClanPopupTab.Shop);
        // In compares the end of a text, so "Lv. 1" finds the outfit of the first level and not
        // one of "Lv. 10".
        In<ClanShopItem>("Lv. 1").Named("btnBuy")!.Get<Button>()!.Click();
        Bed.Tap("_btnBuyItem");
        // The 1000 gems booked above less a price of 150 leave 850.
        Bed.Until(() => Clan().Gems == 850, "the clan has paid");
        // The payment is seen in the service's store, the outfit in the game's own inventory, so
        // each has its own wait.
        Bed.Until(() => GameInstaller.Instance.GetManager<InventoryManager>().IsSkinOwned("f_outfit_002"), "its members can wear it");

        // a frame, and a chest for everybody
        OpenPage(InfoClanPopupTab.Inventory);
        Thing("frame_clan_moon");
        Bed.Tap("okBtn");
        Bed.Until(() => Clan().Frame == "frame_clan_moon", "the clan wears it");
        Thing("clan_chest_basic");
        // Wearing the frame makes the game read the clan again; the gift is sent only when that is
        // over.
        Bed.Until(static () => !UtilityUI.IsWaiting, "the clan has been read");
        Bed.Tap("_btnSendGift");
        Bed.Until(() => Clan().Items["clan_chest_basic"].Quantity == 0, "it is sent");
        Assert.Empty(Bed.Failures);

        // Looks the clan up anew at each call, so the waits see the present state and not an
        // earlier one.
        LocalService.Clan Clan() => store.Run(() => clans.Find(World.MyClanId)!);

        void Thing(string id)
        {
            // The bag fills only after it has been read, so the cell is looked for until it
            // appears, and clicked once the screen rests.
            CellViewItemBag? cell = null;
            Bed.Until(() => (cell = Bed.Game.Root.FindAll<CellViewItemBag>().Find(cell => cell.Item?.itemId == id)) is not null, $"{id} is there");
            Rest();
            cell!.Object.Named("_tapBtn")!.Get<Button>()!.Click();
        }
    }

    [Fact]
    public void What_others_do_leaves_the_order_and_the_choice_of_an_open_page_alone()
    {
        OpenTab();
        Found(isOpen: true);
        new Neighbour(session.Address, "Nora").Clan("join", new { clan_id = World.MyClanId });
        var (me, store, clans) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        // The player's 100 points set the two members apart; with equal ones the order of the rows
        // would prove nothing.
        store.Run(() => clans.Change(clans.Find(World.MyClanId)!, me, static member => member with { ActivePoints = 100 }));
        World.MarkClanDataDirty();
        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.Members);
        Bed.Tap("_btnFilterTotal");
        // After one tap on the filter the lower total stands first, which is Nora's, as she was
        // given no points.
        Stays(() => In<InfoClanMemberRow>("Nora") == Bed.Game.Root.FindAll<InfoClanMemberRow>()[0].Object);

        // in another order, too, everybody's row tells who is there
        foreach (var isThere in (bool[])[true, false])
        {
            // Each round turns the order once more, so the signs are checked in both directions,
            // first with everybody there and then with nobody.
            Bed.Tap("_btnFilterTotal");
            // The signal is posted by hand with the same state for all members, so the outcome
            // doesn't hang on who is really connected.
            Bed.Thing.Get<Component>()!.PostEvent(new PlayerStatusUpdatedSignal(World.clanMembers.ToDictionary(static member => member.playerId, _ => isThere)));
            Assert.All(Bed.Game.Root.FindAll<InfoClanMemberRow>(), row => Assert.Equal(isThere, row.Object.Named("onlineObj")!.ActiveSelf));
        }

        OpenPage(InfoClanPopupTab.Shop);
        Bed.Tap("btnFilterPopup");
        In<ClanShopFilterCell>("All").Get<Button>()!.Click();
        Stays(() => Bed.TextOf("txtFilter") == "All");

        // Checks the state before and after the notice of a change: the first check shows that the
        // choice was made at all, the second that redrawing the page has kept it.
        void Stays(Func<bool> isSo)
        {
            Rest();
            Assert.True(isSo());
            World.NotifyInfoChange();
            Rest();
            Assert.True(isSo());
        }
    }

    [Fact]
    public void In_a_window_that_gets_narrow_the_tab_of_the_open_page_stays_in_sight()
    {
        OpenTab();
        Found(isOpen: true);
        Bed.Game.Resize(1920, 1080);
        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.LevelInfo);
        Bed.Game.Resize(1080, 1920);
        // Half a second of game time lets the layout follow the new size before positions are
        // read.
        Bed.Run(0.5);
        var (tabs, chosen) = (Bed.Game.Shown("_tabScrollRect")!.Box!, Bed.Game.Root.Find<InfoClanPopup>()!.Object.FindAll<TabButton>()[(int)InfoClanPopupTab.LevelInfo].Box);
        // Measures the right edge of the chosen tab, which must lie between the left and right
        // edges of the strip; a tab that is only partly scrolled in from the right would fail.
        Assert.InRange(chosen.ToScreen(new(chosen.Width, 0)).X, tabs.ToScreen(default).X, tabs.ToScreen(new(tabs.Width, 0)).X);
    }

    [Fact]
    public void Members_read_what_the_level_of_their_clan_brings()
    {
        OpenTab();
        Found(isOpen: true);
        var (store, clans) = (session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        store.Run(() =>
        {
            clans.Find(World.MyClanId)!.Level = 3;
            // Announce tells the game of the change, so here the clan needn't be marked dirty.
            clans.Announce(clans.Find(World.MyClanId)!);
        });
        Bed.Until(static () => World.clanInfo!.level == 3, "the game knows of it");
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.LevelInfo);
        Bed.Tap("_btnPerks");
        Rest();
        // Level 3 allows 24 members, where a clan just founded shows 20.
        Assert.Equal("24", Bed.TextOf("_maxVillager"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Whoever_founds_a_clan_while_the_profile_is_on_its_way_stays_in_it()
    {
        OpenTab();
        using var founded = new ManualResetEventSlim();
        var isAsked = false;
        session.Script = request =>
        {
            // Only the first reading of the profile is held back; null leaves every other request
            // to its usual answer, so the clan can be founded meanwhile.
            if (isAsked || !request.Call.EndsWith("GetPlayerCombinedInfo", StringComparison.Ordinal))
                return null;
            // The answer is fetched before the wait, so it still tells of a player without a clan
            // when it arrives after the founding.
            var answer = Answer.From(session.Address, request);
            isAsked = true;
            founded.Wait();
            return answer;
        };
        GameInstaller.Instance.GetManager<PlayerState>().Look("Player");
        Bed.Until(() => isAsked, "the profile is read");
        Found(isOpen: true);
        founded.Set();
        // The late answer may arrive at any moment, so the clan is checked at each of 40 looks:
        // two seconds of game time, and at least 0.4 seconds of real time for the service's
        // thread.
        for (var look = 0; look < 40; look++)
        {
            Bed.Run(0.05);
            Thread.Sleep(10);
            Assert.NotEqual("", World.MyClanId);
        }
    }

    [Fact]
    public void Who_reads_older_entries_of_the_books_keeps_them_when_the_clan_changes()
    {
        OpenTab();
        Found(isOpen: true);
        var (me, store, clans) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        store.Run(() =>
        {
            // At least 70 entries give two full pages of 30 and leave some over. So 60 after the
            // new reading means that the reader's place was kept: it neither falls back to 30 nor
            // goes on to the next page.
            for (var gift = 0; gift < 70; gift++)
                clans.Book(clans.Find(World.MyClanId)!, me, "DONATION", 1);
        });
        Read(30);
        Read(60);
        World.ReadLedgerAnew();
        Read(60);

        void Read(int entries)
        {
            // The task is only started here; the game has to run on for it to finish, so it is
            // waited for through Until and not blocked on.
            var reading = World.GetLedgerClanInfo(isGetClanGem: false);
            Bed.Until(() => reading.IsCompleted, "the books are read");
            Assert.Equal(entries, World.lsClanLedger.Count);
        }
    }

    [Fact]
    public void The_clans_offer_of_the_day_brings_what_was_paid_for()
    {
        OpenTab();
        Found(isOpen: true);
        var (me, store, clans) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        store.Run(() => clans.Change(clans.Find(World.MyClanId)!, me, static member => member with { DayQuestPoints = 100 }));
        // The expected sum is read from the service's offer of today, so the test holds whatever
        // the day offers.
        var gems = store.Run(() => clans.OfferOfToday["gem_clan"]!.GetValue<int>() + clans.OfferOfToday["gem_clan_plus"]!.GetValue<int>());
        Rest();
        Bed.Tap("infoMyClanBtn");
        session.See("_btnOpenLevelUpPopup");
        OpenPage(InfoClanPopupTab.DailyQuest);
        session.See("_goDiscount");
        Rest();
        Bed.Tap("_btnBuy");
        Bed.Tap("_confirmBtn");
        Bed.Tap("_btnPay");
        // The clan was given no gems before, so its whole stock must equal the offer's sum.
        Bed.Until(() => store.Run(() => clans.Find(World.MyClanId)!.Gems) == gems, "the clan has its gems");
        Bed.Until(() => Bed.Game.Shows("_goClaimed"), "it was taken today");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Who_leaves_in_the_clans_clothes_can_wear_and_keep_others()
    {
        OpenTab();
        Found(isOpen: true);
        var (me, store, clans) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        var outfits = session.Village.GetRequiredService<LocalService.GameData>().Call("clan-shop")["list_clan_skin"]!.AsArray().Select(static skin => skin!["ItemId"]!.GetValue<string>()).ToList();
        // Prepares a part that belongs to the clan's outfits and one, glasses_001, that is the
        // player's own. The part must be one the player has received through Dress, and not begin
        // with "m_", because Wear dresses the female figure.
        var part = store.Run(() =>
        {
            var clan = clans.Find(World.MyClanId)!;
            clan.Skins.AddRange(outfits);
            clans.Dress(clan, store.Find<LocalService.Player>(me)!);
            store.Of<LocalService.Purse>(me).Items["glasses_001"] = new LocalService.Stock(1);
            return outfits.SelectMany(clans.PartsOf).First(id => !id.StartsWith("m_", StringComparison.Ordinal) && store.Of<LocalService.Purse>(me).Count(id) > 0);
        });
        var wardrobe = GameInstaller.Instance.GetManager<InventoryManager>();
        Wear(part);
        Assert.Contains(part, Worn());

        var left = ClanScreens.Service.LeaveClan();
        // Three things have to come true: the call is finished, the part is no longer owned, and
        // it is gone from what the figure wears. The last matters because the next Wear sends the
        // whole set.
        Bed.Until(() => left.IsCompleted && !wardrobe.IsSkinOwned(part) && !Utilities.ConvertSkinsCharacterToList(wardrobe.GetSkinCharacter(GenderSkin.female)).Contains(part), "the clan has its clothes back");
        Wear("glasses_001");
        Assert.Contains("glasses_001", Worn());
        Assert.DoesNotContain(part, Worn());
        Assert.Empty(Bed.Failures);

        // EquipSkin changes the set in the game and EquipSetSkin sends it. isKept stays null until
        // one of the two callbacks runs, so a refusal is told apart from an answer still on its
        // way.
        void Wear(string id)
        {
            Bed.Until(() => wardrobe.IsSkinOwned(id), $"{id} is there");
            wardrobe.gender = GenderSkin.female;
            wardrobe.EquipSkin(wardrobe.lsItemSkins.Find(skin => skin.item_id == id)!);
            bool? isKept = null;
            wardrobe.EquipSetSkin(() => isKept = true, () => isKept = false);
            Bed.Until(() => isKept is not null, "the service has answered");
            Assert.True(isKept);
        }

        // Reads what the service has stored and not what the game shows, so only clothes that were
        // really kept count.
        List<string> Worn() => store.Run(() => store.Find<LocalService.Player>(me)!.Wardrobe.Female.SelectMany(static set => set.Keys).ToList());
    }

    /// <summary>
    /// Goes through Game.Current and not through Bed, so that static lambdas can call it.
    /// </summary>
    private static List<ChatMessageCellView> OwnLines() => Game.Current.Root.FindAll<ChatMessageCellView>();

    [Fact]
    public void Nobody_pays_for_a_clans_papers_that_stay_as_they_are()
    {
        FoundAndOpenPapers();
        // Escape leaves only the card for another name
        foreach (var _ in new int[2])
        {
            Bed.Tap("renameClanBtn");
            Bed.Until(() => Bed.Game.Shows("nameClanIp"), "another name can be written");
            Bed.Run(0.1);
            Bed.Type("!");
            Assert.Equal("Night Watch!", Bed.Game.Shown("nameClanIp")!.Get<Field>()!.Value);
            Bed.Press(Key.Escape);
            Assert.False(Bed.Game.Shows("nameClanIp"));
        }

        // and Return takes the name that stands there
        Bed.Tap("renameClanBtn");
        Bed.Until(() => Bed.Game.Shows("nameClanIp"), "another name can be written");
        Bed.Run(0.1);
        // Nothing was typed this time, so the name confirmed is the old one.
        Bed.Press(Key.Return);
        Assert.False(Bed.Game.Shows("nameClanIp"));

        // The clan was given no gems in this test, yet the papers must close, as nothing in them
        // has changed.
        Bed.Tap("createClanBtn");
        Bed.Until(() => !Bed.Game.Shows("createClanBtn"), "the papers are closed");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void What_two_change_in_a_clans_papers_at_once_stays_both()
    {
        FoundAndOpenPapers();
        var (store, clans) = (session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Clans>());
        // Plays the second editor: the description changes while the player has the papers open,
        // and 5000 gems are there to pay with.
        Change(static clan => (clan.Description, clan.Gems) = ("We sing, too.", 5000));
        Bed.Until(static () => World.clanInfo!.description == "We sing, too.", "the game knows of it");
        Bed.Game.Shown("ipNickname")!.Get<Field>()!.Value = "nightowl";
        Bed.Tap("createClanBtn");
        Bed.Until(() => !Bed.Game.Shows("createClanBtn"), "the papers are closed");
        // The player's nickname and the other's description both stand. Saving cost 500 of the
        // 5000 gems, so 4500 are left.
        Change(static clan => Assert.Equal(("Night Watch", "We sing, too.", "nightowl", 4500), (clan.Name, clan.Description, clan.Nickname, clan.Gems)));
        Assert.Empty(Bed.Failures);

        // Runs the action on the clan inside the store and announces it afterwards, so the game
        // hears of what was changed.
        void Change(Action<LocalService.Clan> change) => store.Run(() =>
        {
            change(clans.Find(World.MyClanId)!);
            clans.Announce(clans.Find(World.MyClanId)!);
        });
    }

    /// <summary>
    /// Leaves the papers of a new clan named "Night Watch" open and the screen at rest; callers
    /// rely on that name and on the player being its leader.
    /// </summary>
    private void FoundAndOpenPapers()
    {
        OpenTab();
        Found(isOpen: true);
        Bed.Tap("infoMyClanBtn");
        session.See("_btnChangeClanBackground");
        Rest();
        Bed.Tap("_btnChangeClanBackground");
        session.See("createClanBtn");
        Rest();
    }

    /// <summary>
    /// Some texts begin with the invisible word joiner U+2060, which would make an equal text
    /// compare as different.
    /// </summary>
    private string Plain(string name) => Bed.TextOf(name).TrimStart('\u2060');

    /// <summary>The row that shows somebody.</summary>
    private SceneObject In<T>(string name)
        where T : Component
    {
        // Looks again on each turn of the game until a row has a text that ends with the name, so
        // a list still being read is waited for. The match is by case and by the end only; with
        // several matches the first row wins.
        SceneObject? row = null;
        Bed.Until(() => (row = Bed.Game.Root.FindAll<T>().Find(row => row.Object.FindAll<Text>().Exists(text => text.Value.EndsWith(name, StringComparison.Ordinal)))?.Object) is not null, $"{name} is in the list");
        return row!;
    }

    private void OpenPage(InfoClanPopupTab page)
    {
        Rest();
        // The page's number serves as the index of its tab, so the tabs must stand in the order of
        // InfoClanPopupTab.
        Bed.Game.Root.Find<InfoClanPopup>()!.Object.FindAll<TabButton>()[(int)page].TabClicked();
        Rest();
    }

    /// <summary>A clan that somebody else leads.</summary>
    private (Neighbour Leader, string Id) ClanOf(string leader, string name, bool isOpen, string description = "Hoo, hoo.")
    {
        var player = new Neighbour(session.Address, leader);
        // The gems have to be there before the clan is asked for, since founding one costs the
        // leader.
        Give(player.Id, 2000);
        // "Quiet Owls" becomes "quiet". A name with fewer than five characters besides spaces
        // would throw here, and two names with the same first five would share a nickname.
        var nickname = name.Replace(" ", "").ToLowerInvariant()[..5];
        // The empty id asks for a new clan and not for a change to an existing one.
        var papers = new { id = "", name, badge = "badge_7", description, trophy_require = 0, nickname, image = "image_1", is_open = isOpen };
        return (player, player.Clan("group-update", papers)["group"]!["Id"]!.GetValue<string>());
    }

    /// <summary>
    /// Founds the player's clan by filling in the form as a player would. It needs the create panel
    /// that OpenTab leaves open and at least 500 gems.
    /// </summary>
    private void Found(bool isOpen)
    {
        Bed.Tap("nameIp");
        Bed.Type("Night Watch");
        Bed.Tap("ipNickname");
        Bed.Type("Night-W 12345");
        // The field keeps lower-case letters and digits and stops at eight: "Night-W 12345" turns
        // into "nightw12345" and is cut to "nightw12".
        Assert.Equal("nightw12", Bed.Game.Shown("ipNickname")!.Get<Field>()!.Value);
        Bed.Tap("descriptionIp");
        Bed.Type("We play every evening.");
        // The choice must follow a change of language while the form is open. English comes last
        // because the tests go on to read English texts.
        foreach (var (language, open) in new[] { ("vi", "Ai cũng vào được"), ("en", "Open to all") })
        {
            SetLanguage.Speak(SessionBed.Admin, language);
            Bed.Run(0.1);
            Assert.Equal(open, Bed.Game.Shown("typeClanScroll")!.Named("TxtContent")!.Get<Text>()!.Value);
        }

        // The form starts at the open kind, and one step to the right makes it closed.
        if (!isOpen)
            Bed.Game.Shown("typeClanScroll")!.Named("BtnRight")!.Get<Button>()!.Click();
        var gems = SessionBed.Admin.playerData.gem;
        Bed.Tap("createClanBtn");
        session.See("infoMyClanBtn");
        // The button alone doesn't show that the founding is finished, so the flag is awaited
        // before the price is checked.
        Bed.Until(static () => World.isJoinedClan, "the clan is there");
        Assert.Equal(gems - 500, SessionBed.Admin.playerData.gem);
    }

    private void OpenTab()
    {
        // The gems go into the service's store, so the game's own count has to catch up before the
        // tab is opened; the settings for the clan levels must have arrived by then, too.
        session.Settle();
        Rest();
        Give(SessionBed.Admin.playerData.playerId, 5000);
        session.Grow(10);
        Bed.Until(static () => SessionBed.Admin.playerData.gem >= 5000, "the game knows of the gems");
        Bed.Until(static () => GlobalData.Get<ClanLevelSettingsResponse>() is not null, "the levels of clans are known");
        Bed.Game.Shown("clanTabBtn")!.Get<Button>()!.Click();
        session.See("createPanel");
        Rest();
    }

    private void Give(string playerId, int gems)
    {
        // Changes the purse in the service only; whoever needs the game to know of it has to wait
        // for that, as OpenTab does.
        var store = session.Village.GetRequiredService<LocalService.Store>();
        store.Run(() => store.Of<LocalService.Purse>(playerId).Earn("GM", gems));
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}

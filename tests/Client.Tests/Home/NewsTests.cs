/*
 * Feeds the client with articles, pushed invitations, banners, theme schedules and links, and
 * checks when each is shown, held back or dropped. Most tests run a whole session with a local
 * service; Invite and Post send what a push notification would bring, and KeyToRoom fetches a
 * token for a real room. Where no room has to open, the made-up token "key" is enough. The link
 * test at the end needs no game and lets two receivers meet through a temporary folder.
 */
using Duskhollow.Client.Tests.Events;
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Home;

/// <summary>What is new reaches the player: articles, banners of friends, themes and links.</summary>
public sealed class NewsTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_new_player_finds_the_three_latest_articles_unread_and_each_mark_goes_with_its_reading()
    {
        session.Settle();
        var news = GameInstaller.Instance.GetManager<NewsManager>();
        var articles = Enumerable.Range(1, 6).Select(static day => Article($"en{day}", "en", day)).Append(Article("vi9", "vi", 9)).ToList();
        // Without saved marks the player counts as new.
        DataManager.DeleteKey(SaveTag.NewsNotify);
        news.SetListNews(articles);
        // SetListNews sorts the very list it is given, newest first: vi9 was appended last and now
        // leads.
        Assert.Equal(["vi9", "en6", "en5", "en4", "en3", "en2", "en1"], articles.Select(static article => article.NewsId));
        // The three are counted within the player's language, so the newer vi9 takes no place from
        // en4, and en3 and older begin as read.
        Assert.Equal(["en6", "en5", "en4"], Unread());

        // Unread returns a finished list, so marking articles as read inside the loop can't
        // disturb it.
        foreach (var id in Unread())
            news.TrackingNews(id);
        Assert.False(news.IsNotifyNewsMenuButton());

        // a failed request forgets nothing, and what is gone is forgotten
        news.SetListNews(null);
        articles = [Article("en7", "en", 7), Article("en6", "en", 6)];
        news.SetListNews(articles);
        // Article en6 was read before the failed request and stays read, so en7 alone is new.
        Assert.Equal(["en7"], Unread());
        Assert.True(news.IsNotifyNewsMenuButton());

        // Looks at the variable when called, so after the reassignment it judges the new list.
        List<string> Unread() => [.. articles.Where(article => article.Localize == "en" && news.IsNotifyNews(article.NewsId)).Select(static article => article.NewsId)];
    }

    [Fact]
    public void A_line_of_news_waits_until_home_lies_open_and_covers_nothing()
    {
        session.Settle();
        // There is no delay at the start and one second between lines, so in five seconds a line
        // would have come if nothing held it back.
        SessionBed.Admin.clientSettingSystemData.setting.technicalSetting.announcementClientSetting = new() { delayTimeBeforeStartShowAnnouncement = 0, delayTimeBetweenAnnouncement = 1 };
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupGenericInfo("Read this first");
        // Two things now lie over home, a notice and this page. They are removed one at a time,
        // and the line has to wait for both.
        var page = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(Constant.PATH_BATTLE_PASS_POPUP_PREFAB, UtilityUI.LowPopupContainerTf!);
        var reading = GameInstaller.Instance.GetManager<AnnouncementCenterController>().GetAnnounments();
        Bed.Until(() => reading.IsCompleted, "the news are here");
        Bed.Run(5);
        Assert.False(Bed.Game.Shows("AnnouncementCellView"));
        Bed.Tap("okBtn");
        Bed.Run(5);
        Assert.False(Bed.Game.Shows("AnnouncementCellView"));
        page.Destroy();
        var line = session.See("AnnouncementCellView");
        // The line's parent comes before the container of the popups among its siblings, so that
        // popups lie over the line.
        Assert.True(line.Parent!.SiblingIndex < UtilityUI.LowPopupContainerTf!.Object.SiblingIndex);
        Assert.True(line.Named("_rtContent")!.Active);
        Bed.Tap("friendTabBtn");
        Bed.Run(0.5);
        // On another tab the line still exists, but its content is hidden.
        Assert.False(line.Named("_rtContent")!.Active);
    }

    /// <summary>What is open to a newcomer is known only when the service has told what runs.</summary>
    [Theory]
    [InlineData(PopupHomeType.Leaderboard, false, true)]
    [InlineData(PopupHomeType.Leaderboard, true, false)]
    [InlineData(PopupHomeType.EventBig, false, true)]
    public void A_link_that_starts_the_game_opens_what_is_open(PopupHomeType view, bool grows, bool opens)
    {
        session.Settle();
        // The file must be there before Begin. In this raw string single braces are plain text and
        // double ones insert the value.
        File.WriteAllText(Platform.Current.Data.Under("remote-values.json"), $$"""{ "config_minimal_ui": {{(grows ? "true" : "false")}} }""");
        session.Begin().See("LoadingScene");
        // The link arrives while the game is still loading, so it has to be kept until it is known
        // what is open.
        GameInstaller.Instance.GetManager<FeatureRedirectManager>().OnDeepLinkActivated($"duskhollow://open/dkv/menu?{view}");
        var refusal = Utilities.GetLocalize("NOT_OPEN_YET");
        // The refusal or either of the two pages ends the wait, so a wrong outcome fails in the
        // assertion and not by running out of time.
        Bed.Until(() => session.Messages.Contains(refusal) || Bed.Game.Root.Find<LeaderboardPopup>() is not null || Bed.Game.Root.Find<NewBigEventMenuController>() is not null, "the link is followed");
        Assert.Equal(!opens, session.Messages.Contains(refusal));
    }

    [Fact]
    public void Banners_come_one_after_the_other_and_are_answered_once()
    {
        session.Settle();
        var banners = GameInstaller.Instance.GetManager<NotificationBannerManager>();
        var answers = new List<string>();
        var chat = Make("chat", NotificationType.ChatFriend, asks: false);
        var invitation = Make("invitation", NotificationType.InvitePlay, asks: true);
        var request = Make("request", NotificationType.FriendRequest, asks: true);
        // All three are queued, but only the first is in sight.
        Assert.Equal([true, false, false], InSight());

        // a tap may still meet it on its way out
        Bed.Run(5.1);
        // After 5.1 seconds the banner is already leaving, yet the click has to count: "chat" is
        // among the answers below.
        chat.Object.Named("_btnClick")!.Get<Button>()!.Click();
        Bed.Until(() => InSight()[1], "the next banner follows by itself");
        Assert.False(chat.Exists());
        // Opening the friends' tab makes the waiting request needless. It goes without being
        // answered, so its name is missing below.
        banners.OnFriendTabClicked();
        Bed.Run(1);
        Assert.False(request.Exists());

        // an invitation waits for its answer, and takes only one
        Bed.Run(10);
        // Invitations are made with canHide false, so ten seconds more don't take this one away.
        Assert.True(InSight()[1]);
        var yes = invitation.Object.Named("_btnYes")!.Get<Button>()!;
        yes.Click();
        // The second click comes before the banner has gone, and the answer must still be noted
        // only once.
        yes.Click();
        Bed.Until(() => !invitation.Exists(), "the banner goes");
        Assert.Equal(["chat", "invitation"], answers);
        Assert.Empty(Bed.Failures);

        // Exists comes first, as a banner that has gone has no object to search.
        List<bool> InSight() => [.. new[] { chat, invitation, request }.Select(static banner => banner.Exists() && banner.Object.Named("_goNoti")!.Active)];

        // Makes a banner that notes its name when it is answered, and queues it at once; the order
        // of the calls is the order of the queue.
        NotificationBannerPopup Make(string name, NotificationType type, bool asks)
        {
            var popup = Content.Current.Templates.Make(nameof(NotificationBannerPopup), UtilityUI.canvasOverlayTf!.Object)!.Get<NotificationBannerPopup>()!;
            popup.SetData(type, name, () => answers.Add(name), asks, canHide: type != NotificationType.InvitePlay, "");
            banners.AddPopupToQueue(popup);
            return popup;
        }
    }

    [Theory]
    [InlineData(ScreenGame.PlayWithFriends, "INVITED_IN_ROOM")]
    [InlineData(ScreenGame.Matching, "INVITED_IN_SEARCH")]
    [InlineData(ScreenGame.EndGame, "INVITED_IN_MATCH")]
    public void Whoever_accepts_an_invitation_where_he_cannot_leave_reads_why_and_is_asked_again(ScreenGame screen, string reason)
    {
        session.Settle();
        var game = GameInstaller.Instance.GetManager<GameManager>();
        game.SetCurrentScene(screen);
        Invite("key");
        session.See("_btnYes").Get<Button>()!.Click();
        Bed.Until(() => session.Messages.Contains(Utilities.GetLocalize(reason)), "the player reads why");
        Bed.Run(3);
        // On an unchanged screen the accepted invitation stays away instead of asking again and
        // again.
        Assert.False(Bed.Game.Shows("_btnYes"));
        Assert.False(GameInstaller.Instance.GetManager<PWFManager>().IsPWF);
        // The invitation isn't sent a second time, so the banner that follows is the one that was
        // kept.
        game.SetCurrentScene(ScreenGame.Home);
        session.See("_btnYes");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void An_invitation_waits_while_something_lies_over_the_own_room()
    {
        session.Settle();
        var parties = GameInstaller.Instance.GetManager<PWFManager>();
        // A real room is entered here, which needs a token from the service; the invitation below
        // gets by with a made-up one.
        parties.JoinPWFCustomRoom(PWFManager.HeadersFor(KeyToRoom()));
        Bed.Until(() => parties.IsPWF, "the player is in the room");
        var choice = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ChooseGameModePopup>(UtilityUI.canvasOverlayTf!);
        choice.OpenSavedTab();
        Invite("key");
        session.See("_btnYes").Get<Button>()!.Click();
        Bed.Until(() => session.Messages.Contains(Utilities.GetLocalize("INVITED_IN_ROOM")), "the player reads why");
        choice.Hide();
        // Leaving the room is started and not awaited; the return of the banner shows that the way
        // is free.
        parties.DisconnectSocket().Forget();
        session.See("_btnYes");
    }

    [Fact]
    public void A_request_that_was_answered_elsewhere_takes_no_invitation_along()
    {
        session.Settle();
        Invite("key");
        var request = Content.Current.Templates.Make(nameof(NotificationBannerPopup), UtilityUI.canvasOverlayTf!.Object)!.Get<NotificationBannerPopup>()!;
        // The request counts as answered before it is queued, so it has to go without anyone
        // touching it.
        request.Settled = static () => true;
        GameInstaller.Instance.GetManager<NotificationBannerManager>().AddPopupToQueue(request);
        Bed.Run(3);
        Assert.False(request.Exists());
        // The invitation that came first must still stand at the top of the screen, not be carried
        // off with the request.
        Assert.InRange(Bed.Game.Shown("_goNoti")!.Box!.ToScreen(default).Y, 0, 100);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_notice_stands_below_a_banner_whichever_comes_first(bool isNoticeFirst)
    {
        session.Settle();
        if (isNoticeFirst)
            Notices.Show("You have to be level 3 for that", 5);
        Invite("key");
        if (!isNoticeFirst)
            Notices.Show("You have to be level 3 for that", 5);
        Bed.Run(1);
        var (banner, notice) = (Bed.Game.Shown("_goNoti")!.Box!, Bed.Game.Root.FindAll<NoticePopup>().Single().Box);
        Assert.InRange(banner.ToScreen(default).Y, 0, 100);
        // The notice's upper edge may not lie above the banner's lower edge, which is the point
        // (0, Height) mapped to the screen. The limit of 400 keeps the notice from being pushed
        // far down.
        Assert.InRange(notice.ToScreen(default).Y, banner.ToScreen(new(0, banner.Height)).Y, 400);
    }

    [Fact]
    public void A_notice_that_makes_way_for_a_heading_doesnt_cover_a_banner()
    {
        session.Settle();
        var popups = GameInstaller.Instance.GetManager<PopupManager>();
        popups.ShowPopup<BagPopup>(UtilityUI.LowPopupContainerTf!);
        Bed.Run(1);
        Notices.Show("Copied!", 5);
        // The second notice comes while the first is still there, so there are two that may have
        // to move.
        Notices.Show("You have to be level 3 for that", 5);
        popups.PostEvent(new ChatMessageSignal(new() { sender = new() { uid = "m1", displayName = "Mira" }, data = new() { msg = "Are you there?" } }, RoomType.Friend));
        Bed.Run(1);
        // Each notice is checked against the banner's frame. Reading Value also fails when there
        // is no banner, so the test can't pass for lack of one.
        Assert.All(Bed.Game.Root.FindAll<NoticePopup>(), notice => Assert.False(notice.Box.Frame.IntersectsWith(popups.Banner!.Value), $"{notice.Box.Frame}"));
    }

    [Fact]
    public void Each_friend_has_one_invitation_which_goes_with_the_room()
    {
        session.Settle();
        Invite("key", from: "m1", room: "closed");
        Invite("key", from: "m2", room: "of the other Mira");
        Invite("key", from: "m1", room: "new");
        // The second invitation of m1 replaces the first, which leaves two. An empty room and
        // "closed" match neither, so two remain both times; "new" takes the one of m1 and the last
        // call that of m2, giving 1 and 0. Both senders are called Mira, so only their ids tell
        // them apart.
        Assert.Equal([2, 2, 1, 0], new[] { "", "closed", "new", "of the other Mira" }.Select(End));

        // Reports a room as over and returns how many banners are left, with a second before and
        // after for banners to come and go.
        int End(string room)
        {
            Bed.Run(1);
            Post(new() { ["Code"] = "invitation_over", ["room_id"] = room });
            Bed.Run(1);
            var banners = Bed.Game.Root.FindAll<NotificationBannerPopup>();
            // As long as banners are left exactly one is in sight: Min(1, 2) is 1 and Min(1, 0) is
            // 0.
            Assert.Equal(Math.Min(1, banners.Count), banners.Count(static banner => banner.Object.Named("_goNoti")!.Active));
            return banners.Count;
        }
    }

    [Fact]
    public void The_room_of_a_friend_does_not_open_under_the_offers_of_the_shop()
    {
        session.Settle();
        var key = KeyToRoom();
        GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(Constant.PATH_SHOP_MENU_PREFAB, UtilityUI.canvasOverlayTf!).Get<ShopMenuController>()!.SetData("daily");
        Invite(key);
        session.See("_btnYes").Get<Button>()!.Click();
        session.See("CreateRoomPopup");
        Bed.Run(1);
        // It isn't enough that the room shows; the shop has to be gone from the scene altogether.
        Assert.Null(Bed.Game.Root.Find<ShopMenuController>());
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Whoever_invites_somebody_who_cannot_come_reads_why()
    {
        session.Settle();
        var parties = GameInstaller.Instance.GetManager<PWFManager>();
        parties.JoinPWFCustomRoom(PWFManager.HeadersFor(KeyToRoom()));
        session.See("CreateRoomPopup");
        // Inviting needs a room that the player has entered, not just a popup that shows one.
        Bed.Until(() => parties.IsPWF, "the player is in the room");
        Bed.Run(1);
        parties.InviteFriend("nobody", "Nora");
        Bed.Until(() => session.Messages.Any(static text => text.Contains("That isn't here")), "the player reads that there is nobody");
    }

    [Fact]
    public void The_last_theme_whose_time_it_is_dresses_home_and_a_broken_one_leaves_it_plain()
    {
        session.Settle();
        var themes = GameInstaller.Instance.GetManager<ThemeManager>();
        // The hours count from now: autumn and winter both run, spring is still an hour away, and
        // winter, which began after autumn and follows it in the list, wins.
        Assert.Equal("theme_winter/play", Choose(("theme_autumn", -2, 2), ("theme_winter", -1, 1), ("theme_spring", 1, 2)));
        Assert.Null(Choose(("theme_autumn", -2, -1)));
        // The time fits here, but there is no such theme, so none is set.
        Assert.Null(Choose(("theme_of_nowhere", -1, 1)));

        // Replaces the whole schedule and loads anew, so no call depends on the themes of the one
        // before. Without a theme the result is null.
        string? Choose(params (string Id, int From, int To)[] schedule)
        {
            GlobalData.Set(schedule.Select(static theme => new ThemeConfig { themeId = theme.Id, startTime = DateTime.UtcNow.AddHours(theme.From), endTime = DateTime.UtcNow.AddHours(theme.To) }).ToList());
            themes.LoadTheme();
            return themes.Setting?.GetThemeAsset("btn_game_mode");
        }
    }

    /// <summary>Whoever plays past midnight needn't start anew to see what has come with the day.</summary>
    [Fact]
    public void Home_follows_a_new_season_while_it_lies_open()
    {
        session.Settle();
        var (store, seasons, calendar) = (session.Village.GetRequiredService<Store>(), session.Village.GetRequiredService<EventCalendar>(), session.Village.GetRequiredService<Calendar>());
        // Begins a season other than the current one in the service's calendar and returns its id;
        // if none runs, the first will do. Result waits until that is done.
        var next = Task.Run(() => store.Run(() =>
        {
            var other = seasons.Seasons.First(season => season.Id != seasons.Season?.Id);
            calendar.Begin("events/" + other.Id, other.Data);
            return other.Id;
        })).Result;
        var wears = GameInstaller.Instance.GetManager<ThemeManager>().Setting?.Id;
        // The theme must differ from the one home wears, or the change couldn't be seen.
        var theme = wears == "theme_summer" ? "theme_autumn" : "theme_summer";
        // The login is only delayed, themes and news are answered here, and whatever else is asked
        // goes on to the service.
        session.Script = request => request.Call.EndsWith("auth/daily-login", StringComparison.Ordinal)
            ? TellLate()
            : request.Call.EndsWith("get-all-theme-ui", StringComparison.Ordinal)
            ? Answer.Data($$"""[{"start_time":"{{DateTime.UtcNow.AddHours(-1):O}}","end_time":"2120-01-01T00:00:00Z","theme_ui_id":"{{theme}}"}]""")
            : request.Call.EndsWith("GetTitleNewsAll", StringComparison.Ordinal)
            ? Answer.Data("""{"News":[{"NewsId":"first_of_the_day","Timestamp":"2120-01-01T00:00:00Z","Localize":"en","Body":{"newsTitle":"Good morning"}}]}""")
            : null;

        // the game's clock may be behind the service's, and the others go by it
        EventEndTests.Skip(TimeSpan.FromHours(-2));
        GameInstaller.Instance.GetManager<PlayerState>().Look("Day");
        // The button to wait for depends on which season was begun above.
        session.See(next == nameof(EventGame.Summer2021) ? "_btnSummer2021" : "_noel2020EventBtn");
        Bed.Until(() => Bed.Game.Root.Find<MenuThemeUIController>()!.Object.Named("_imgBtnGameMode")!.Get<Image>()!.Sprite == theme + "/play", "home wears the new season");
        // The count of one shows that the new list has replaced the old one and wasn't added to
        // it.
        Bed.Until(static () => GameInstaller.Instance.GetManager<NewsManager>().IsNotifyNews("first_of_the_day") && GlobalData.Get<List<TitleNews>>()?.Count == 1, "the news are those of today");
        // A single effect may be left, so that of the former theme has to be removed.
        Assert.Single(Bed.Game.Root.Find<MenuThemeUIController>()!.Object.Named("_tfSpawnFx")!.Children, static effect => effect.Name.Contains("menu_fx_prefab_1"));
        Assert.Empty(Bed.Failures);

        // Holds the login back for half a second and then lets the service answer, so home can't
        // count on having that answer at once.
        static Answer? TellLate()
        {
            Thread.Sleep(500);
            return null;
        }
    }

    /// <summary>
    /// Asks the service directly for a token, without the client entering the room. It takes the
    /// first listed room that needs no password; if there is none, First throws and the test fails
    /// here.
    /// </summary>
    private string KeyToRoom()
    {
        var service = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService;
        var rooms = service.GetPWFCustomRoomList(0, 10);
        Bed.Until(() => rooms.IsCompleted, "the lobby answers");
        var open = rooms.Result.result!.data!.ls_room_data.First(static room => !room.custom_mode_data.require_password);
        var key = service.JoinPWFCustomRoom(open.custom_mode_data.room_number, "");
        Bed.Until(() => key.IsCompleted, "the room has a key");
        return key.Result.result!.data!.join_token;
    }

    /// <summary>
    /// The defaults serve tests in which sender and room don't matter. The inviter's name is the
    /// same for each sender.
    /// </summary>
    private static void Invite(string key, string from = "m1", string room = "") => Post(new()
    {
        ["Code"] = "INVITE_PLAY_WITH_FRIEND", ["inviter_id"] = from, ["inviter_name"] = "Mira", ["room_id"] = room, ["join_token"] = key, ["mode"] = "CustomFriendMode",
    });

    private static void Post(Dictionary<string, string> data) => GameInstaller.Instance.GetManager<PWFManager>().PostEvent(new PushNotification { dictData = data });

    /// <summary>
    /// The day alone decides the order, as month and year are fixed; it has to be a day of
    /// December, or DateTime throws.
    /// </summary>
    private static TitleNews Article(string id, string language, int day) =>
        new() { NewsId = id, Localize = language, Timestamp = new DateTime(2026, 12, day, 0, 0, 0, DateTimeKind.Utc), Body = new NewsBody { newsTitle = id } };
}

/// <summary>Links that are opened while a window plays reach it.</summary>
public sealed class LinkTests : IDisposable
{
    /// <summary>
    /// A folder of its own for each test keeps a window that is really open on the machine out of
    /// it.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("duskhollow-links-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_second_program_hands_its_link_to_the_window_that_is_there()
    {
        const string link = "duskhollow://open/dkv/menu?Leaderboard";
        // The first receiver for a folder becomes the window and gets its own link to take; a
        // later one gets null, as its link goes to the window.
        using var window = OpenedLinks.Receive(folder, link)!;
        Assert.Equal(link, window.TakeFirst());
        // The link of the start is handed out once.
        Assert.Null(window.TakeFirst());
        var came = new TaskCompletionSource<string>();
        // The handler is attached before the second call, so the event can't be missed. SetResult
        // throws when called twice, so a link must not be reported again.
        window.Opened += came.SetResult;

        Assert.Null(OpenedLinks.Receive(folder, link + "2"));
        // The link may arrive after Receive has returned, so it is awaited, and ten seconds keep a
        // lost one from hanging the test.
        Assert.Equal(link + "2", await came.Task.WaitAsync(TimeSpan.FromSeconds(10)));
    }
}

/*
 * Opens popups, waiting screens and notices in a started game and answers them by taps, keys and
 * signals. The constructor loads the first scene and waits for the login screen, then each test
 * asks the PopupManager for something on the overlay canvas. Time moves only when the bed runs the
 * game, so the seconds given to bed.Run decide whether a popup is still opening, open, fading or
 * gone. Many tests collect the callbacks that ran in a list, because their number and order matter
 * as much as the popup's end.
 */
namespace Duskhollow.Client.Tests.Presentation;

public sealed class PopupTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly PopupManager popups;

    public PopupTests()
    {
        FirstScene.Load();
        bed.Until(() => bed.Game.Shows("LoginScene"), "the game has started");
        popups = GameInstaller.Instance.GetManager<PopupManager>();
    }

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// Takes the first confirm popup that is found. With two of them open this is the one behind,
    /// so such tests pick the last of FindAll instead.
    /// </summary>
    private ConfirmPopup Open => UtilityUI.canvasOverlayTf!.Object.Find<ConfirmPopup>()!;

    private Button ButtonOf(string name) => Open.Object.Named(name)!.Get<Button>()!;

    [Fact]
    public void An_answer_runs_its_callback_once_and_the_popup_fades_away()
    {
        var answers = new List<string>();
        popups.ShowPopupGenericConfirm("Leave the village?", () => answers.Add("yes"), "NOTICE", () => answers.Add("no"));
        bed.Run(0.5);
        var popup = Open;
        ButtonOf("okBtn").Click();
        Assert.Equal(["yes"], answers);
        // The callback runs within the click, but the popup lives on while it fades. Code that
        // runs in that time must not take it for unanswered.
        Assert.True(popup.Exists());
        bed.Run(0.3);
        Assert.False(popup.Exists());
        Assert.Empty(bed.Failures);
    }

    /// <summary>A tap meanwhile could buy the same thing twice.</summary>
    [Fact]
    public void Of_two_waits_the_last_one_gives_the_screen_back()
    {
        var (purchase, glance) = (new TaskCompletionSource(), new TaskCompletionSource());
        Waiting.For(purchase.Task).Forget();
        Waiting.During("test", () => glance.Task).Forget();
        // The wait that began last ends first. The screen has to stay blocked until the purchase
        // is through as well, so one wait's end must not clear what another still needs.
        glance.SetResult();
        bed.Run(0.1);
        Assert.True(UtilityUI.IsWaiting);
        purchase.SetResult();
        bed.Run(0.1);
        Assert.False(UtilityUI.IsWaiting);
    }

    /// <summary>A quick answer comes between the two taps of a double click.</summary>
    [Theory]
    [InlineData(0.1, 1)]
    [InlineData(0.6, 2)]
    public void A_double_click_on_a_price_pays_once(double between, int expected)
    {
        var paid = 0;
        bed.Show("""<Button name="price" inset="0" />""").Named("price")!.Get<Button>()!.Clicked += () =>
        {
            paid++;
            Waiting.For(Task.CompletedTask).Forget();
        };
        bed.Run(0.1);
        bed.Tap(new SkiaSharp.SKPoint(500, 500));
        bed.Run(between);
        // The wait begun by the first tap is over at once, as its task is already complete. A tap
        // 0.1 seconds later must still be swallowed, while one after 0.6 seconds is meant and pays
        // again.
        bed.Tap(new SkiaSharp.SKPoint(500, 500));
        Assert.Equal(expected, paid);
    }

    /// <summary>The edge of what opens still grows over the button. In a match somebody speaks all the time.</summary>
    [Theory]
    [InlineData(nameof(GlobalChatPopup), 1)]
    [InlineData(Constant.PATH_CHAT_UP, 2)]
    public void Between_two_quick_presses_only_what_opens_takes_the_second(string between, int expected)
    {
        var presses = 0;
        var button = new SceneObject("throw", bed.Game.Root).Add<Button>();
        button.Stretch();
        button.Clicked += () => presses++;
        bed.Run(0.1);
        bed.Tap(new SkiaSharp.SKPoint(500, 500));
        // This comes up only 0.1 seconds before the second tap. The chat popup takes that tap, so
        // one press is counted. The other object lets it through to the button, so there are two.
        GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(between, UtilityUI.canvasOverlayTf!);
        bed.Run(0.1);
        bed.Tap(new SkiaSharp.SKPoint(500, 500));
        Assert.Equal(expected, presses);
    }

    /// <summary>Keys, and the answer that a harmless or a harmful question takes them for.</summary>
    [Theory]
    [InlineData(Key.Return, false, "yes")]
    [InlineData(Key.Return, true, "")]
    [InlineData(Key.Escape, false, "closed")]
    [InlineData(Key.Escape, true, "closed")]
    public void Keys_answer_the_popup_on_top(Key key, bool danger, string answer)
    {
        var answers = new List<string>();
        popups.ShowPopupGenericConfirm("behind", () => answers.Add("behind"), "NOTICE", () => answers.Add("behind"));
        bed.Run(0.5);
        var behind = Open;
        popups.ShowPopupGenericConfirm("Leave the village?", () => answers.Add("yes"), "NOTICE", () => answers.Add("no"));
        bed.Run(0.5);
        // The popup opened last stands last in the list, and it is the one that keys must reach.
        var popup = UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>()[^1];
        // A harmful question ignores Return, so it can't be agreed to by accident, but Escape
        // still closes it.
        popup.Object.Box!.SetState("danger", danger);
        popup.CallbackClosePopup = () => answers.Add("closed");
        bed.Press(key);
        // Only the first answer is compared. For Return it is enough that "yes" comes before
        // anything the closing adds.
        Assert.Equal(answer, answers.FirstOrDefault(""));
        bed.Run(0.5);
        // Only Return on a harmful question leaves the popup open. In the other three cases it has
        // faded by now.
        Assert.Equal(danger && key == Key.Return, popup.Exists());
        Assert.True(behind.Exists());
    }

    /// <summary>Some popups open a page over their own button.</summary>
    [Fact]
    public void Return_presses_nothing_that_is_covered()
    {
        var answers = new List<string>();
        popups.ShowPopupGenericConfirm("Leave the village?", () => answers.Add("yes"), "NOTICE");
        bed.Run(0.5);
        var page = new SceneObject("page", Open.Object);
        page.Add<Box>().Stretch();
        // The page lies inside the popup and takes touches, so it covers the button without being
        // a popup itself.
        page.Box!.Touch = true;
        bed.Run(0.1);
        bed.Press(Key.Return);
        Assert.Empty(answers);
        page.DestroyNow();
        // The same key works once the page is gone, which shows that nothing but the page held it
        // back.
        bed.Press(Key.Return);
        Assert.Equal(["yes"], answers);
    }

    /// <summary>Keys that come faster than a popup fades, and what becomes of two questions that lie on each other.</summary>
    [Theory]
    [InlineData(new[] { Key.Return, Key.Return, Key.Return }, "yes", 1)]
    [InlineData(new[] { Key.Return, Key.Escape }, "yes", 0)]
    [InlineData(new[] { Key.Escape, Key.Escape }, "", 0)]
    [InlineData(new[] { Key.Escape, Key.Return }, "", 1)]
    public void However_fast_somebody_presses_an_answer_counts_once(Key[] keys, string answer, int left)
    {
        var answers = new List<string>();
        popups.ShowPopupGenericConfirm("behind", () => answers.Add("behind"), "NOTICE");
        popups.ShowPopupGenericConfirm("Leave the village?", () => answers.Add("yes"), "NOTICE", () => answers.Add("no"));
        bed.Run(0.5);
        // The keys are pushed without a frame between them, so the later ones arrive while the
        // upper popup is still there.
        foreach (var key in keys)
            bed.Game.Push(new InputEvent.KeyPress(key, Modifiers.None));
        bed.Run(0.5);
        Assert.Equal(answer, string.Join(' ', answers));
        // Escape goes on to the popup behind and Return doesn't. Return then Escape answers "yes"
        // and closes both, whereas Escape then Return leaves the one behind open and unanswered.
        // Escape doesn't count as "no" either, since that callback never shows up in the answers.
        Assert.Equal(left, UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>().Count);
    }

    /// <summary>A class that never closes by itself, and one that is still waiting for something.</summary>
    private sealed class StuckPopup : BasePopup
    {
        /// <summary>
        /// Neither closes nor calls onComplete, so whoever waits for either gets nothing from this
        /// class.
        /// </summary>
        public override void Hide(Action? onComplete = null)
        {
        }
    }

    [Fact]
    public void A_popup_whose_class_forgets_to_close_goes_when_the_player_insists()
    {
        Content.Current.Components.Add(typeof(StuckPopup).Assembly);
        popups.ShowPopupGenericInfo("News");
        bed.Run(0.5);
        var stuck = new StuckPopup();
        var host = Open.Object;
        // The field is private to the base class and has to be filled by hand before the component
        // is added. If it is renamed, GetField gives null and the test breaks on this line.
        typeof(BasePopup).GetField("canvasGroup", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!.SetValue(stuck, host.Box);
        host.Add(stuck);
        for (var i = 0; i < 3; i++)
        {
            // Checked before each press, so the popup must outlast two of them and go only after
            // the third.
            Assert.True(host.Exists());
            bed.Press(Key.Escape);
            bed.Run(1.2);
        }

        Assert.False(host.Exists());
    }

    [Fact]
    public void A_template_whose_class_is_missing_doesnt_open()
    {
        var assets = GameInstaller.Instance.GetManager<AssetsManager>();
        // Takes a template that really can't be opened if there is one, and otherwise a name that
        // no template has, so the test holds in both cases.
        var missing = Content.Current.Templates.Keys.FirstOrDefault(static key => !AssetsManager.Opens(key)) ?? "NoSuchPopup";
        Assert.Throws<KeyNotFoundException>(() => assets.LoadSceneObject(missing, UtilityUI.canvasOverlayTf!));
        // The refusal has to come before anything is put on the canvas, or half a popup would stay
        // there.
        Assert.Empty(UtilityUI.canvasOverlayTf!.Object.Children);
        Assert.True(AssetsManager.Opens("ConfirmPopup"));
    }

    [Fact]
    public void An_answer_that_takes_long_is_spoken_of_until_it_is_here()
    {
        var answer = new TaskCompletionSource<int>();
        var waiting = Waiting.Patiently(answer.Task);
        bed.Run(0.5);
        // A short wait is passed over in silence. The notice comes only later and has to leave
        // again once the answer is there.
        Assert.False(IsTold());
        bed.Until(IsTold, "the player hears of it");
        answer.SetResult(7);
        bed.Until(() => waiting.IsCompleted && !IsTold(), "it is here");

        bool IsTold() => bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("LOADING_SLOW")));
    }

    [Fact]
    public void A_closed_village_can_only_be_read_about()
    {
        popups.ShowPopupMaintaining("https://village.example/news");
        bed.Run(0.5);
        ButtonOf("okBtn").Click();
        bed.Run(1);
        // The button opens the link but doesn't close the popup, and the tap beside it is switched
        // off, so the player can't get past it.
        Assert.True(Open.Exists());
        Assert.Equal("https://village.example/news", bed.Game.Platform.OpenedLink);
        Assert.False(Open.Object.Named("tapOutCloseBtn")!.Active);
    }

    /// <summary>A machine on which nothing opens links.</summary>
    private sealed class BarePlatform : Engine.Platform
    {
        /// <summary>
        /// False tells the caller that the link didn't open, which is what leads to the popup with
        /// the address.
        /// </summary>
        protected override bool Open(Uri link) => false;
    }

    [Fact]
    public void Who_has_no_browser_gets_the_address_to_take_along()
    {
        bed.Game.Platform = new BarePlatform();
        bed.Run(1);
        bed.Tap("btnSendSupport");
        bed.Run(0.5);
        ButtonOf("okBtn").Click();
        bed.Run(0.5);
        var support = new Uri(Platform.Current.Deployment.SupportLink.Replace("{0}", ""));
        // Only the part up to the path is compared, because what follows is filled in for the
        // player. The clipboard holds the whole address, with the space in "Player Id" escaped.
        Assert.Contains(support.GetLeftPart(UriPartial.Path), Open.Description);
        Assert.StartsWith(support.GetLeftPart(UriPartial.Path), bed.Game.Platform.Clipboard);
        Assert.Contains("Player%20Id", bed.Game.Platform.Clipboard);
    }

    [Fact]
    public void Popups_close_with_the_home_screen_and_a_failing_callback_doesnt_keep_them()
    {
        popups.ShowPopupGenericInfo("News");
        bed.Run(0.5);
        // The callback fails in the middle of closing. The error has to end up in the log while
        // the popup still goes.
        Open.CallbackClosePopup = static () => throw new InvalidOperationException("broken");
        bed.Thing.Get<Component>()!.PostEvent(new OnHomeDestroySignal());
        bed.Run(0.5);
        Assert.False(Open.Exists());
        Assert.Contains(bed.Lines, static line => line.Contains("Hide: error=broken"));
    }

    [Fact]
    public void Who_presses_again_and_again_is_told_once()
    {
        for (var i = 0; i < 3; i++)
            popups.ShowPopupGenericInfo("No microphone");
        bed.Run(0.5);
        // The same text opens one popup however often it is asked for. Questions with different
        // texts do lie on each other, as the tests with keys show.
        Assert.Single(UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>());
    }

    [Fact]
    public void Notices_stand_below_each_other_and_the_same_one_only_once()
    {
        // Sixty seconds keep all of them on the screen during the test, so the repeated "First" is
        // missing because it was not shown twice, not because it ran out.
        foreach (var text in new[] { "First", "Second", "First", "Third" })
            popups.ShowNotice(null, text, 60);
        bed.Run(1);
        // Sorted by their place on the screen, so that the comparison of neighbours doesn't depend
        // on the order in which they are found.
        var notices = bed.Game.Root.FindAll<NoticePopup>().Select(static notice => notice.Box).OrderBy(static box => box.Frame.Top).ToList();
        Assert.Equal(3, notices.Count);
        Assert.All(notices.Zip(notices.Skip(1)), static pair => Assert.True(pair.First.Frame.Bottom < pair.Second.Frame.Top));
    }

    [Fact]
    public void A_notice_that_is_called_for_again_stays_longer()
    {
        popups.ShowNotice(null, "No", 4);
        bed.Run(3);
        // The second call comes at second 3 and starts the four seconds anew, so the notice lasts
        // until about second 7. It is still there at 6, when the first call alone would have
        // ended, and gone at 9.
        popups.ShowNotice(null, "No", 4);
        bed.Run(3);
        Assert.True(bed.Game.Root.Find<NoticePopup>()!.Says("No"));
        bed.Run(3);
        Assert.Null(bed.Game.Root.Find<NoticePopup>());
    }

    [Fact]
    public void A_notice_is_as_wide_as_its_longest_line()
    {
        popups.ShowNotice(null, "Turn on recording in the settings to keep your matches.", 60);
        bed.Run(1);
        var notice = bed.Game.Root.Find<NoticePopup>()!;
        var text = notice.Object.Named("_txtDesc")!.Get<Text>()!;
        Assert.Equal(2, text.Layout.Lines.Count);
        // The text has two lines, and its box may be at most 4 wider than the longer one. Without
        // that the notice would keep the full width it was allowed before wrapping.
        Assert.InRange(text.Frame.Width - text.Layout.Width, 0, 4);
        Assert.InRange(notice.Box.Frame.Width, text.Frame.Width, text.Frame.Width + 160);
    }

    [Fact]
    public void A_notice_leaves_the_heading_of_a_popup_that_opens_under_it()
    {
        popups.ShowNotice(null, "Copied!", 60);
        var notice = bed.Game.Root.Find<NoticePopup>()!.Box;
        popups.ShowViewRolePopup();
        bed.Run(1);
        var title = UtilityUI.canvasOverlayTf!.Object.Find<ViewRolePopup>()!.Object.Named("titleTxt")!.Box!;
        // ToScreen turns the title's own origin into a place on the screen, and its frame lends
        // only the size.
        var (its, mine) = (SkiaSharp.SKRect.Create(title.ToScreen(default), title.Frame.Size), notice.Frame);
        Assert.False(mine.IntersectsWith(its), $"{mine} lies over {its}");
    }

    /// <summary>The player was about to press something else.</summary>
    [Fact]
    public void What_comes_up_by_itself_hears_no_press_of_the_first_moment()
    {
        var agreed = 0;
        var popup = popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        popup.InitData(true, "", "", () => agreed++);
        bed.Run(1);
        // The popup has been open for a second by now, so it is this call that makes it deaf for a
        // moment and not its opening.
        popup.ComeUnasked();
        var yes = popup.Object.Named("okBtn")!.Box!;
        bed.Tap(yes.ToScreen(new(yes.Frame.Width / 2, yes.Frame.Height / 2)));
        bed.Press(Key.Return);
        Assert.Equal(0, agreed);
        bed.Tap("okBtn");
        Assert.Equal(1, agreed);
    }

    [Fact]
    public void Rewards_are_booked_and_summed_up()
    {
        var seen = false;
        popups.ShowGrantedReward(
            new GrantedItemsResult
            {
                lsGrantedCurrency = [new() { currencyId = "GM", quantity = 10 }, new() { currencyId = "GM", quantity = 5 }, new() { currencyId = "fragCommon", quantity = 15 }],
                lsGrantedItem = [new() { itemId = "GM", quantity = 3 }, new() { itemId = "m_hat_003", quantity = 1 }],
            }, () => seen = true);
        bed.Run(0.5);
        // Currencies are added up by id, and an item whose id is a currency counts too: 10 + 5 + 3
        // = 18.
        Assert.Equal(18, CurrencyManager.Instance.Quantity("GM"));
        var list = UtilityUI.LowPopupContainerTf!.Object.Find<EventRewardPopup>()!;
        // The three entries of gems share one cell, so five rewards make three cells. The hat's
        // cell has an empty name.
        Assert.Equal(["Gems", "Common fragments", ""], list.Object.FindAll<EventRewardPopupItem>().Select(static cell => cell.Object.Named("_txtName")!.Get<Text>()!.Value));
        bed.Run(1);

        // a tap anywhere closes it, also on a reward
        var reward = list.Object.Find<EventRewardPopupItem>()!.Box;
        bed.Tap(reward.ToScreen(new(reward.Frame.Width / 2, reward.Frame.Height / 2)));
        bed.Run(0.5);
        // The callback belongs to the closing of the list, so it also shows that the tap on the
        // reward got through.
        Assert.True(seen);
        Assert.Empty(bed.Failures);
    }
}

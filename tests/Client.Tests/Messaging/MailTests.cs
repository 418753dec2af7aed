/*
 * Plays the mailbox from end to end: letters come from a scripted service, from the village's own
 * Post or as pushed notifications, the buttons are pressed as a player would, and the texts on
 * screen or the stored news are compared. A test that needs its own answers sets session.Script
 * before Settle, so that the first reading of the mail already gets them. OpenGifts then leads to
 * the list of letters, and Press waits for a button before it clicks. Several scripts capture a
 * local variable, so assigning it later changes what the next reading brings.
 */
using System.Text.Json.Nodes;
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Messaging;

public sealed class MailTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case plays in a session
    /// of its own, which Dispose ends.
    /// </summary>
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    /// <summary>
    /// The mark is found by its place, as the third child of the button. Reordering the children of
    /// that button would make this read something else.
    /// </summary>
    private bool Marked => Bed.Game.Shown("inboxMailBtn")!.Children[2].Active;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_gift_is_taken_once_however_often_it_is_pressed()
    {
        // L2 is malformed on purpose: its time is the word "soon" and its gift is a string instead
        // of an array. It must neither keep L1 from being shown and claimed nor vanish itself.
        var letters = """[{"id":"L1","code":3,"time":"24/12/2030 18:30:00","senderName":"Odile","title":"","message":"x","gift":[{"rewardType":3,"itemID":"smallbox","quantity":1}]},{"id":"L2","code":3,"time":"soon","gift":"broken"}]""";
        session.Script = request =>
        {
            if (request.Call.Contains("list-mail"))
                return Answer.Data(letters);
            if (!request.Call.EndsWith("claim-gift", StringComparison.Ordinal))
                return null;
            // From here on the service lists L2 alone, so a reading after the claim confirms that
            // L1 has gone.
            letters = """[{"id":"L2","code":3,"time":"soon","gift":"broken"}]""";
            return Answer.Data("""{"ListGrantedCurrency":[{"currencyId":"GL","quantity":100}]}""");
        };
        session.Settle();
        OpenGifts();
        Press("readBtn");
        session.See("_btnClaim");
        for (var i = 0; i < 5; i++)
            Press("_btnClaim");
        // One row has to remain, which is L2. Waiting for an empty list would hide that a broken
        // letter gets lost along with the claimed one.
        Bed.Until(() => !Bed.Game.Shows("_btnClaim") && Bed.Game.Root.FindAll<GiftMailRow>().Count == 1, "the letter goes, the other one stays");
        Assert.Single(session.Sent("claim-gift"));
    }

    [Fact]
    public void Whoever_takes_a_gift_far_down_stays_there_and_the_next_letter_follows()
    {
        // The letters are numbered 0 to 60, one more than two pages of 30 hold. The number of
        // readings tells later whether the client has asked again.
        var (letters, readings) = (Enumerable.Range(0, 61).ToList(), 0);
        session.Script = request =>
        {
            if (request.Call.EndsWith("claim-gift", StringComparison.Ordinal))
                letters.Remove(40);
            else if (request.Call.Contains("list-mail"))
            {
                readings++;
                // A page of 30 starts at position 0 or 30, while a request with page_size=60 gets
                // up to 60 letters at once. Once 40 is removed, 60 letters are left, and such a
                // request brings 0 to 39 and 41 to 60.
                return Answer.Data($"[{string.Join(',', letters.Skip(request.Call.Contains("page_index=1") ? 30 : 0).Take(request.Call.Contains("page_size=60") ? 60 : 30).Select(static number => $$"""{"id":"L{{number}}","code":13,"time":"24/12/2030 18:30:00","senderName":"Odile","title":"Letter {{number}}","message":"","gift":[]}"""))}]");
            }

            return request.Call.EndsWith("claim-gift", StringComparison.Ordinal) ? Answer.Data("{}") : null;
        };
        session.Settle();
        OpenGifts();
        var list = Bed.Game.Root.Find<PagingScroller>()!.Scroller;
        list.JumpToDataIndex(30);
        Bed.Until(() => list.Count > 60, "the second page is there");
        // The row must be on screen before Row can find its object, hence the jump and the short
        // run before the click.
        list.JumpToDataIndex(40);
        Bed.Run(0.2);
        Row(40)!.Object.Find<Button>()!.Click();
        session.See("_btnClaim");
        Press("_btnClaim");
        Bed.Until(() => !Bed.Game.Shows("_goGiftDetail"), "the letter goes");
        // Letter 41 has moved up into the place of the claimed one, so it is in view without any
        // scrolling.
        Assert.NotNull(Row(41));

        // the service tells that the mailbox has changed
        var (place, before) = (list.ScrollPosition, readings);
        GameInstaller.Instance.GetManager<PlayerState>().Look("Mailbox");
        Bed.Until(() => readings > before + 1, "home and the mailbox have read it");
        Bed.Run(0.5);
        Assert.Equal(place, list.ScrollPosition);
        // Without letter 40 everything behind it has moved up by one, so index 59, the last of the
        // 60 letters, now holds Letter 60.
        list.JumpToDataIndex(59);
        Bed.Run(0.2);
        Assert.NotNull(Row(60));

        // Rows are told apart by their title, which works because each scripted title carries its
        // number. The result is null when no existing row shows that letter.
        GiftMailRow? Row(int number) => Bed.Game.Root.FindAll<GiftMailRow>().Find(row => row.Object.Named("titleTxt")!.Get<Engine.Text>()!.Value == $"Letter {number}");
    }

    [Fact]
    public void A_gift_that_another_window_has_taken_goes_away()
    {
        // The letter has a senderId, and its message is a key for which the village has words of
        // its own. With code 3 the key must stay as it stands, or a player could send something
        // that reads like an official ban.
        var letters = """[{"id":"gone","code":3,"time":"24/12/2030 18:30:00","senderId":"odile","message":"MAIL_REPORT_BANNED","gift":[{"rewardType":3,"itemID":"smallbox","quantity":1}]}]""";
        session.Script = request => request.Call.Contains("list-mail") ? Answer.Data(letters) : null;
        session.Settle();
        OpenGifts();
        // Emptied only after the list is on screen, so the client still holds a letter that the
        // service no longer lists. Pressing claim must then remove it instead of leaving it there
        // for good.
        letters = "[]";
        Press("readBtn");
        session.See("_btnClaim");
        // nobody speaks in the name of the village
        Assert.EndsWith("MAIL_REPORT_BANNED", Engine.Content.Current.Texts.Get(Bed.Game.Shown("_txtGiftMessage")!.Get<Engine.Text>()!.Value));
        Press("_btnClaim");
        Bed.Until(() => !Bed.Game.Shows("_btnClaim") && Bed.Game.Root.Find<GiftMailRow>() is null, "the letter goes");
    }

    /// <summary>
    /// With these kinds the message is a key that does get translated, although the letter has a
    /// senderId, and the senderName is put into the words, as in "Odile has ended your friendship."
    /// </summary>
    [Theory]
    [InlineData(MailType.BATTLE_PASS, "BATTLE_PASS_GIFT_MESSAGE", "A friend has given you the battle pass.")]
    [InlineData(MailType.NOTICE_MAIL, "FRIENDSHIP_ENDED", "Odile has ended your friendship.")]
    public void The_village_tells_in_its_own_words_what_a_friend_has_done(MailType kind, string message, string words)
    {
        session.Script = request => request.Call.Contains("list-mail")
            ? Answer.Data($$"""[{"id":"told","code":{{(int)kind}},"time":"24/12/2030 18:30:00","senderId":"odile","senderName":"Odile","title":"FRIENDS_NEWS","message":"{{message}}","gift":[]}]""")
            : null;
        session.Settle();
        OpenGifts();
        Press("readBtn");
        // The claim button also appears for a letter without a gift, so it can serve as the sign
        // that the letter is open.
        session.See("_btnClaim");
        Assert.Contains(words, Bed.Game.Shown("_txtGiftMessage")!.Get<Engine.Text>()!.Value);
        // there is no gift to lose
        Assert.False(Bed.Game.Shows("_txtNotice"));
    }

    /// <summary>
    /// At level 1 pressing the button only brings a window with okBtn, and the letter stays (1
    /// left). At level 9 it opens the battle pass, and the letter is gone (0 left).
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(9, 0)]
    public void A_letter_about_a_given_pass_goes_when_it_has_led_there(int level, int left)
    {
        session.Settle();
        session.Grow(level);
        var (post, me) = (session.Village.GetRequiredService<Post>(), SessionBed.Admin.playerData.playerId);
        // The letter goes straight into the village's store through its own services, without a
        // script. Waiting for the task keeps OpenGifts from starting while the letter is still
        // being written.
        Task.Run(() => session.Village.GetRequiredService<Store>().Run(() => post.Send(me, LetterKind.BattlePass, "BATTLE_PASS_GIFT_TITLE", "BATTLE_PASS_GIFT_MESSAGE", [], []))).Wait();
        OpenGifts();
        Press("readBtn");
        session.See("_btnClaim");
        Press("_btnClaim");
        session.See(left == 0 ? "BattlePassPrefab" : "okBtn");
        Bed.Until(() => !Bed.Game.Shows("_goGiftDetail") && Bed.Game.Root.FindAll<GiftMailRow>().Count == left, "the letter has done its work, or waits");
    }

    [Fact]
    public void A_star_signs_box_out_of_a_letter_also_shows_its_tag_and_charm()
    {
        const string box = "iap_zodiac_aries_male";
        session.Settle();
        var (post, me) = (session.Village.GetRequiredService<Post>(), SessionBed.Admin.playerData.playerId);
        // The box is passed twice, once as the JSON of the letter's gift and once as a Reward.
        // Both use the same constant and a quantity of 1 and have to agree.
        Task.Run(() => session.Village.GetRequiredService<Store>().Run(() => post.Send(
            me, LetterKind.GiftBox, "GIFT_BOX", "", [new JsonObject { ["rewardType"] = (int)LetterKind.GiftBox, ["itemID"] = box, ["quantity"] = 1 }], [new Reward(box, 1)]))).Wait();
        OpenGifts();
        Press("readBtn");
        session.See("_btnClaim");
        Press("_btnClaim");
        // The hint has to be there before the tap; the list of prizes in RewardsPopup is read
        // after it.
        session.See("txtCloseHint");
        Bed.Tap("btnTapToContinue");
        var prizes = session.See("RewardsPopup").FindAll<Engine.Text>().ConvertAll(static text => text.Value);
        Assert.Contains("Aries tag", prizes);
        Assert.Contains("Aries charm", prizes);
    }

    [Fact]
    public void A_prize_of_a_board_tells_its_board_and_its_day_and_is_taken_without_a_further_word()
    {
        // The board's days are milliseconds since 1970: 1798502400000 is midnight UTC on 29
        // December 2026, the day before the letter's own time. The amount of the frame is a
        // duration too, and 86400000 is one day.
        var letters = """
            [{"id":"L1","code":0,"time":"30/12/2026 00:00:00","senderName":"Duskhollow","title":"leaderboard_reward","message":"MAIL_LEADERBOARD_REWARD_MESSAGE","gift":[{"PlayerRank":27,"Frame":[{"id":"frame_010","amount":86400000}],
            "Board":{"name":"Noel2020","period":"Daily","firstDay":1798502400000,"lastDay":1798502400000}}]}]
            """;
        session.Script = request =>
        {
            if (request.Call.Contains("list-mail"))
                return Answer.Data(letters);
            if (!request.Call.EndsWith("claim-gift", StringComparison.Ordinal))
                return null;
            letters = "[]";
            return Answer.Data("""{"ListGrantedItem":[{"ItemId":"frame_010","Quantity":1}],"ListGrantedCurrency":[]}""");
        };
        session.Settle();
        OpenGifts();
        Press("readBtn");
        session.See("_btnClaim");
        Bed.Run(1);
        // The name Noel2020 turns into the board's title, equal first and last days into a single
        // "Day:" line, and rank 27 into the bracket 4 - 30 that contains it.
        Assert.Equal("<b>Best of the winter</b>\nDay: 29 Dec 2026\n\nYou finished in the top 4 - 30. Your place: 27. Congratulations!", Bed.TextOf("_txtGiftMessage"));
        Assert.Equal("1 d", Bed.Game.Root.Find<RewardCellView>()!.Object.Named("_quantityTxt")!.Get<Engine.Text>()!.Value);
        Press("_btnClaim");
        Bed.Until(() => !Bed.Game.Shows("_goGiftDetail") && Bed.Game.Root.Find<GiftMailRow>() is null, "the letter goes");
        // A popup would need some time to open, so a second passes before its absence counts.
        Bed.Run(1);
        Assert.False(Bed.Game.Shows("SmallEventRewardPopup"));
    }

    /// <summary>
    /// The places lie at the edges of the brackets: 30 still belongs to 4 - 30, while 31 begins 31
    /// - 100. Place 2 has a bracket of its own and is named without a range. These letters carry no
    /// Board, so the text has no heading above it.
    /// </summary>
    [Theory]
    [InlineData("MAIL_LEADERBOARD_REWARD_MESSAGE", 2, "You finished in the top 2. Your place: 2. Congratulations!")]
    [InlineData("MAIL_LEADERBOARD_REWARD_MESSAGE", 30, "You finished in the top 4 - 30. Your place: 30. Congratulations!")]
    [InlineData("MAIL_CLAN_LEADERBOARD_REWARD_MESSAGE", 31, "Your clan finished in the top 31 - 100. Its place: 31. Thank you for your part in it!")]
    public void A_prize_of_a_board_tells_the_place(string message, int place, string words)
    {
        session.Script = request => request.Call.Contains("list-mail")
            ? Answer.Data($$"""[{"id":"L1","code":0,"time":"30/12/2026 00:00:00","senderName":"Duskhollow","title":"leaderboard_reward","message":"{{message}}","gift":[{"PlayerRank":{{place}},"Frame":[{"id":"frame_010","amount":86400000}]}]}]""")
            : null;
        session.Settle();
        OpenGifts();
        Press("readBtn");
        session.See("_btnClaim");
        Bed.Run(1);
        Assert.Equal(words, Bed.TextOf("_txtGiftMessage"));
    }

    [Fact]
    public void News_about_reports_arrive_once_and_belong_to_their_reader()
    {
        // Counts the denounce/mail calls without a page_index. The first is answered with status
        // 500 and the later ones succeed, while page 0 keeps bringing the same two items.
        var deleted = 0;
        session.Script = request =>
        {
            if (!request.Call.Contains("denounce/mail"))
                return null;
            // the service forgets nothing at first
            if (!request.Call.Contains("page_index"))
                return ++deleted < 2 ? Answer.Status(500) : Answer.Data("null");
            return Answer.Data(request.Call.Contains("page_index=0") ? """[{"title":"MAIL_REPORT_TITLE_THANKS","message":"REPORT_HELPED","dictionary":{"a":1},"created_ts":1924000000},{"title":"MAIL_REPORT_TITLE_WARNING","message":"MAIL_REPORT_BANNED","created_ts":1924003600}]""" : "[]");
        };
        session.Settle();
        var reports = GameInstaller.Instance.GetManager<ReportWorld>();
        var inbox = new InboxModel();
        inbox.Init();
        // The second fetch brings the same news again, and the stored list must still hold each of
        // them once.
        for (var i = 0; i < 2; i++)
        {
            var fetch = inbox.GetReportMail(0, 30);
            Bed.Until(() => fetch.IsCompleted, "the news are there");
        }

        var mails = reports.reportDatabase.GetListInboxReportMail();
        // The newest comes first: the warning was created at 1924003600, 3600 seconds after the
        // thanks, though the service lists it second.
        Assert.Equal(["MAIL_REPORT_TITLE_WARNING", "MAIL_REPORT_TITLE_THANKS"], mails.Select(static mail => mail.Title));
        Assert.True(Marked);

        Press("inboxMailBtn");
        session.See("readBtn");
        Press("readBtn");
        session.See("_btnReportDelete");
        Press("_btnReportDelete");
        Bed.Until(() => reports.reportDatabase.GetListInboxReportMail().Count == 1, "one is deleted");

        // whoever else plays on this machine has a letterbox of their own
        SessionBed.Admin.playerData.playerId = "somebody else";
        Assert.Empty(reports.reportDatabase.GetListInboxReportMail());
    }

    /// <summary>
    /// The durations are milliseconds: 86_400_000 gives 1 d 0 hr 0 min and 60_000 gives 1 min 0
    /// sec, while 999 is less than a second and isn't mentioned. In the last case an invisible word
    /// joiner after the bracket keeps the name from working as a size tag. The trailing comma and
    /// blanks belong to the expected text.
    /// </summary>
    [Theory]
    [InlineData("MAIL_REPORT_BANNED", 86_400_000, 0, "You have broken the rules of fair play. Ranked match ban: 1 d 0 hr 0 min, ")]
    [InlineData("MAIL_REPORT_BANNED", 999, 60_000, "You have broken the rules of fair play. Normal match ban: 1 min 0 sec")]
    [InlineData("MAIL_REPORT_SUCCESS", 0, 0, "You were right about <\u2060size=900>Bram (insults). ")]
    public void Outcomes_of_reports_arrive_at_once(string code, int ranked, int quick, string words)
    {
        session.Settle();
        var reports = GameInstaller.Instance.GetManager<ReportWorld>();
        reports.PostEvent(new PushNotification { id = "1", dictData = new() { ["Code"] = "player_report_mail", ["Type"] = code, ["ExtCode"] = code, ["reasonId"] = "mail_insult",
            ["targetDisplayName"] = "<size=900>Bram", ["lockRankDuration"] = $"{ranked}", ["lockQuickDuration"] = $"{quick}", ["ts"] = "1924000000000" } });
        Assert.Equal(words, Utilities.ParseReportMail(Assert.Single(reports.reportDatabase.GetListInboxReportMail())).Content);
    }

    [Fact]
    public void Letters_speak_the_language_in_which_they_are_read()
    {
        session.Settle();
        var reports = GameInstaller.Instance.GetManager<ReportWorld>();
        // The letters arrive while the game speaks Vietnamese and are read in English. That works
        // only if keys and values are stored and the sentences are made on reading.
        SetLanguage.Speak(SessionBed.Admin, "vi");
        reports.reportMessage.SuicideMessage();
        reports.PostEvent(new PushNotification { id = "1", dictData = new() { ["Code"] = "player_report_mail", ["Type"] = "kick_out_clan_message", ["reasonReport"] = "" } });
        reports.PostEvent(new PushNotification { id = "2", dictData = new() { ["Code"] = "player_report_mail", ["Type"] = "MAIL_REPORT_BANNED", ["ExtCode"] = "MAIL_REPORT_BANNED", ["lockRankDuration"] = "0", ["lockQuickDuration"] = "60000", ["ts"] = "1924000000000" } });
        SetLanguage.Speak(SessionBed.Admin, "en");
        // Sorting the finished lines by text makes the comparison independent of the order in
        // which the letters are listed.
        Assert.Equal(
            ["About your last match: You have broken the rules of fair play. Normal match ban: 1 min 0 sec", "Removed from the clan: The leader or an elder of your clan has removed you.", "You left a match too early: Your last match went on without you. Whoever leaves early gets no reward."],
            reports.reportDatabase.GetListInboxReportMail().Select(Utilities.ParseReportMail).Select(static words => $"{words.Title}: {words.Content}").Order());
    }

    // offers may open over everything meanwhile
    private void Press(string button) => session.See(button).Find<Button>()!.Click();

    /// <summary>
    /// Needs at least one letter from the service, since it waits for the mark on the inbox button
    /// first. It ends when a row with its read button is there, so Press("readBtn") can follow at
    /// once.
    /// </summary>
    private void OpenGifts()
    {
        Bed.Until(() => Marked, "the mark shows");
        Press("inboxMailBtn");
        Bed.Until(() => Bed.Game.Shows("_goGiftTabNoti"), "the mail is there");
        // without reports it opens on the letters
        session.See("readBtn");
    }
}

/*
 * Takes players from the first screen to the menu by the ways in: as a guest, with a code from a
 * mail, or straight in on a later start. SessionBed runs the game against a local service, and
 * Begin starts the game, again if need be, while the service keeps its players. A test can set
 * Script to step in between: it sees each request and returns an answer of its own, or null to let
 * the service reply. StopService and StartServiceAgain cut the line altogether. Most checks wait
 * for a named object to show, then look at the player's data or at the calls in Asked.
 */
using Duskhollow.Client.Tests.Clans;

namespace Duskhollow.Client.Tests.Session;

public sealed class EnteringTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_newcomer_gets_home_and_comes_back_without_a_click()
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "  Rowan of the mill ";
        Bed.Tap("_btnMale");
        var hat = session.See("_tableView").FindAll<SimplifiedItemSkinCellView>()[1];
        hat.Object.Named("_btnSelect")!.Get<Button>()!.Click();
        Bed.Tap("btnCompleted");
        session.See("Menu");
        // The spaces around the name are gone by the time it is the player's.
        Assert.Equal("Rowan of the mill", SessionBed.Admin.playerData.displayName);
        Assert.Equal("m_hat_001", GlobalData.Get<SkinCollection>()!.skinMaleA.hat);
        Assert.Equal("EN", SessionBed.Admin.playerData.CountryCode);

        // A second start, with no tap on a log-in button, has to reach the menu by what was saved
        // at the first.
        session.Begin().See("Menu");
        Assert.Empty(Bed.Failures);
        // Asked goes on over both starts, so this also shows that the second one didn't set up the
        // player again.
        Assert.Equal(1, session.Asked.Count(static call => call == "UpdateNewPlayerInfo"));
    }

    /// <summary>The service has taken it, but its answer was lost, and it has forgotten since what it answered.</summary>
    [Fact]
    public void A_name_without_an_answer_shows_at_home()
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "Rowan of the mill";
        // Passes the request on to the service, so that the name is really taken, then throws its
        // answer away and gives a refusal instead. The game has to understand that refusal as done
        // and go on.
        session.Script = request =>
        {
            if (!request.Call.EndsWith("UpdateNewPlayerInfo", StringComparison.Ordinal))
                return null;
            Answer.From(session.Address, request);
            return Answer.Refusal("NEW_PLAYER_ONLY_ALLOW_ONCE");
        };
        Bed.Tap("btnCompleted");
        session.See("Menu");
        Assert.Equal("Rowan of the mill", SessionBed.Admin.playerData.displayName);
    }

    [Fact]
    public void Whoever_is_sent_to_the_log_in_by_a_dialog_leaves_it_behind()
    {
        session.Settle();
        Bed.Game.Root.Find<HomeController>()!.Object.DestroyNow();
        // The conflict status on this one call stands for a log-in from elsewhere. The call isn't
        // awaited, as its outcome shows in the dialog.
        session.Script = static request => request.Call.EndsWith("auth/daily-login", StringComparison.Ordinal) ? Answer.Status(HttpSpecialCode.CONFLICTED) : null;
        GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.GetDailyLogin().Forget();
        Bed.Until(() => session.Messages.Contains(Utilities.GetLocalize("multiple_login")), "the player reads that somebody else plays");
        Bed.Tap("okBtn");
        session.See("btnLoginGuest");
        Bed.Run(1);
        // The dialog must not survive the change of scene and stand before the log-in.
        Assert.Empty(session.Messages);
    }

    /// <summary>The picture of the start comes back over the loading screen, and may still be fading.</summary>
    [Fact]
    public void A_quick_log_in_leaves_the_title_where_it_is()
    {
        session.Begin().See("LoginScene");
        var loader = GameInstaller.Instance.GetManager<SceneLoaderAsync>();
        var title = loader.SplashScreen!.Box!;
        // The loading has to begin while the title is already fading, or the test would pass
        // without the case it is about.
        Bed.Until(() => title.Alpha < 0.9f, "the title goes");
        loader.LoadScene(Constant.SCENE_LOADING);
        Bed.Until(() =>
        {
            // Checked each time the condition is looked at, so even a short dip of the title on
            // the way to the loading screen fails the test.
            Assert.InRange(title.Alpha, 0.98f, 1);
            return Bed.Game.Shows("LoadingScene");
        }, "the loading screen is there");
    }

    /// <summary>Names, and whether they are sent.</summary>
    [Theory]
    [InlineData("Rob", false)]
    [InlineData("Robi", true)]
    [InlineData("   ", true)]
    [InlineData("ฟ้าใส", true)]
    [InlineData("you bitch", false)]
    public void Newcomers_need_a_decent_name(string name, bool sent)
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = name;
        Bed.Tap("btnCompleted");
        Bed.Run(0.5);
        // Three letters are too few and four are enough. Blank input is sent too, as the player
        // then gets a name made of Player and four digits.
        if (sent)
        {
            session.See("LoadingScene");
            Assert.Matches(name.Trim() == "" ? @"^Player\d{4}$" : $"^{name}$", SessionBed.Admin.playerData.displayName);
            return;
        }

        // A refused name is stopped in the game before the service hears of it, and it stays in
        // the field to be corrected.
        Assert.DoesNotContain("UpdateNewPlayerInfo", session.Asked);
        Assert.Equal(name, session.Game.Shown("ipUserName")!.Get<Field>()!.Value);
    }

    [Fact]
    public void A_suggested_name_gives_way_and_comes_back()
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        var name = session.See("ipUserName").Get<Field>()!;
        Bed.Run(1);
        var suggested = name.Value;
        // Focus empties a suggested name so that the player can write at once. Leaving the field
        // empty brings the same suggestion back.
        name.Focus();
        Assert.Equal("", name.Value);
        name.Leave();
        Assert.Equal(suggested, name.Value);
        name.Focus();
        Bed.Type("Robin");
        // The typed name stands alone, with nothing left of the suggestion.
        Assert.Equal("Robin", name.Value);
    }

    [Fact]
    public void Newcomers_who_press_twice_enter_once()
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName");
        // Holds a request back until the second press has happened. The script runs beside the
        // game, so the game goes on while the request waits, and the flag is read and written with
        // Volatile.
        using var pressed = new ManualResetEventSlim();
        var isTaken = false;
        session.Script = request =>
        {
            if (request.Text.Contains("life_charm"))
            {
                Volatile.Write(ref isTaken, true);
                // The limit of five seconds lets the request go even if the test fails before it
                // sets the event.
                pressed.Wait(TimeSpan.FromSeconds(5));
            }

            return null;
        };
        Bed.Tap("btnCompleted");
        Bed.Until(() => Volatile.Read(ref isTaken), "the profile is taken");
        // Clicks the button directly, without a tap on the screen, while the first press is still
        // being worked on.
        session.See("btnCompleted").Get<Button>()!.Click();
        Bed.Run(0.5);
        pressed.Set();
        session.See("LoadingScene");
        Assert.Equal(1, session.Asked.Count(static call => call == "UpdateNewPlayerInfo"));
    }

    [Fact]
    public void A_name_belongs_to_one_player_and_the_dice_know_it()
    {
        session.Begin();
        _ = new Neighbour(session.Address, "Rowan of the mill");
        Bed.Tap("btnLoginGuest");
        // Only the capital differs from the neighbour's name, so this shows that case doesn't make
        // a name another one.
        session.See("ipUserName").Get<Field>()!.Value = "rowan of the mill";
        Bed.Tap("btnCompleted");
        session.See("ConfirmPopup");
        Assert.Equal("Somebody else has this name already.", Bed.TextOf("_txtMessage"));

        var free = PlayerName.Free("Rowan of the mill");
        // Until keeps the game running while the search goes on. The result is read only when it
        // is complete, so nothing blocks here.
        Bed.Until(() => free.IsCompleted, "the dice lie still");
        // The wanted name is taken, so a name beginning with Player is offered in its place.
        Assert.StartsWith("Player", free.Result);
    }

    [Fact]
    public void A_code_from_a_mail_lets_a_player_in_and_the_next_start_needs_none()
    {
        session.Begin();
        Bed.Tap("btnLoginEmail");
        Bed.Run(0.2);
        // The slip in the domain is on purpose. The game asks about it, and the second Return
        // accepts the corrected address, which the later texts have to show.
        Bed.Type("rowan@gmial.com");
        Bed.Press(Key.Return);
        Bed.Run(0.5);

        // "Did you mean ..."
        Bed.Press(Key.Return);
        session.See("inputCode");
        var letter = session.See("_txtDesc").Get<Text>()!.Value;
        Assert.Contains("rowan@gmail.com", letter);
        Assert.Contains("rowan@gmail.com", Bed.TextOf("txtDesc"));

        // whoever turns back leaves it behind
        Bed.Tap("btnBackToEmailPanel");
        Bed.Run(1);
        Assert.False(session.Game.Shows("NoticePopup"));
        // Sends a second code, as the first note was closed on turning back.
        Bed.Tap("btnSendEmail");
        session.See("inputCode");
        session.See("NoticePopup");
        letter = session.Messages.Single();
        Bed.Run(0.2);
        // The first wrong code only brings the popup. After the second the button for a chat with
        // the admin shows as well.
        foreach (var helps in (bool[])[false, true])
        {
            // only digits can be written
            Bed.Type("x1");
            Bed.Press(Key.Return);
            session.See("okBtn");
            Bed.Press(Key.Return);
            Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
            Assert.Equal(helps, session.Game.Shows("btnChatWithAdmin"));
        }

        // a new one takes the place of the old one
        Bed.Tap("btnResendCode");
        // Waits until the new note is there and the old one is gone, so that Single below can't
        // find two.
        Bed.Until(() => session.Messages.Any(message => message != letter) && !session.Messages.Contains(letter), "the new letter stands there alone");
        letter = session.Messages.Single();

        // The code is the six characters before the last one of the note.
        session.See("inputCode").Get<Field>()!.Value = letter[^7..^1];
        Bed.Tap("btnVerifyAndLogin");
        session.See("ipUserName");
        Bed.Until(() => !session.Game.Shows("NoticePopup"), "the note with the code makes way");
        Bed.Tap("btnCompleted");
        session.See("Menu");
        Assert.Equal("rowan@gmail.com", DataManager.GetString(SaveTag.RegisteredEmail));

        session.Begin().See("Menu");
        // The first sending, the one after turning back and the resend make three. The second
        // start adds none.
        Assert.Equal(3, session.Asked.Count(static call => call == "send-otp"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_window_whose_player_has_gone_to_another_device_leads_to_the_log_in()
    {
        session.Settle();
        var players = (LocalService.Players)session.Village.GetService(typeof(LocalService.Players))!;
        ((LocalService.Store)session.Village.GetService(typeof(LocalService.Store))!).Run(() => players.EndSession(players.Get(SessionBed.Admin.playerData.playerId)!));
        Bed.Until(() =>
        {
            // Asks again on each look, since the game learns of the lost session only through an
            // answer.
            _ = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
            Bed.Run(0.5);
            return session.Game.Shows("okBtn");
        }, "the player is told");
        Bed.Tap("okBtn");
        session.See("btnLoginGuest");
        Bed.Until(() => !session.Game.Shows("okBtn"), "nothing stands before it");
    }

    /// <summary>What the service says about itself, and what the player sees instead of home.</summary>
    [Theory]
    [InlineData("""{"lsServerVersionCode":[53129]}""", "Menu")]
    [InlineData("""{"ListServerVersionCode":[1]}""", "Menu")]
    [InlineData("""{"lsServerVersionCode":[53130]}""", "ForceUpdatePopup")]
    [InlineData("""{"lsServerVersionCode":[1],"isServerMaintaining":true,"lsMaintainancePlayerId":[]}""", "ConfirmPopup")]
    [InlineData("""{"lsServerVersionCode":[1],"isServerMaintaining":true,"lsMaintainancePlayerId":["ME"]}""", "Menu")]
    [InlineData("""{"isServerMaintaining":true""", "ConfirmPopup")]
    public void A_closed_village_and_an_old_game_are_told_apart(string setting, string shown)
    {
        session.Settle();
        // The setting travels as a JSON text within JSON, so its quotes need a backslash. ME
        // becomes the id of the settled player, who is thereby let in during maintenance.
        var json = setting.Replace("ME", SessionBed.Admin.playerData.playerId).Replace("\"", "\\\"");
        // Notices are answered with an empty list, so that none of them can stand before the
        // screen in question. Other calls go through to the service.
        session.Script = request => request.Call.Contains("maintenance_notice") ? Answer.Data("[]")
            : request.Text.Contains("meta.ServerSetting") ? Answer.Data($"{{\"meta.ServerSetting\":\"{json}\"}}")
            : null;
        session.Begin().See(shown);
        // Gives a menu that comes late the time to show, so that a popup with the menu behind it
        // is noticed.
        Bed.Run(1);
        Assert.Equal(shown == "Menu", session.Game.Shows("Menu"));
    }

    [Fact]
    public void A_service_that_starts_anew_on_the_way_still_lets_players_home()
    {
        session.Begin();
        // The line is cut at three points: at the log-in, when the name is sent, and while
        // loading. After each the player confirms the popup and goes on from where he was.
        session.StopService();
        Bed.Tap("btnLoginGuest");
        session.See("okBtn");
        session.StartServiceAgain();
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "Robin";

        session.StopService();
        Bed.Tap("btnCompleted");
        session.See("okBtn");
        session.StartServiceAgain();
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
        // The name written before the break must still be there, so that one more tap is enough.
        Assert.Equal("Robin", session.Game.Shown("ipUserName")!.Get<Field>()!.Value);
        Bed.Tap("btnCompleted");

        session.See("LoadingScene");
        session.StopService();
        session.See("okBtn");
        session.StartServiceAgain();
        // This time Return alone leads to the menu, without another log-in.
        Bed.Press(Key.Return);
        session.See("Menu");
        Assert.Equal("Robin", SessionBed.Admin.playerData.displayName);
    }

    /// <summary>A village without its levels, clothes and events would be no village.</summary>
    [Fact]
    public void Nobody_begins_with_half_of_what_he_needs()
    {
        session.Begin();
        // Breaks off the answer that carries the client settings, while the other calls succeed.
        session.Script = static request => request.Text.Contains("meta.ClientSetting", StringComparison.Ordinal) ? Answer.Cut : null;
        Bed.Tap("btnLoginGuest");
        session.See("okBtn");
        session.Script = null;
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
        // The log-in itself went through, but without the settings the player must not get as far
        // as choosing a name.
        Assert.False(session.Game.Shows("ipUserName"));
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName");
        Assert.NotNull(GlobalData.Get<PlayerLevelConfig>());
    }

    [Fact]
    public void Whoever_finds_nobody_behind_the_web_server_comes_in_when_somebody_is_there()
    {
        session.Settle();
        // With 502 for each request, the web server answers but nothing behind it does.
        session.Script = static _ => Answer.Status(502);
        session.Begin().See("okBtn");
        session.Script = null;
        // Nothing is pressed after the service is back, so the game has to try again by itself.
        session.See("Menu");
    }

    [Fact]
    public void Players_who_cant_be_let_in_can_try_again()
    {
        session.Settle();
        // First the log-in itself fails, later the reading of the server setting after it. Both
        // have to lead back to a log-in button that works.
        session.Script = static request => request.Call.Contains("LoginWithCustomID") ? Answer.Status(500) : null;
        session.Begin().See("okBtn");
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
        session.Script = static request => request.Text.Contains("meta.ServerSetting") ? Answer.Status(500) : null;
        Bed.Tap("btnLoginGuest");
        session.See("okBtn");
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("okBtn"), "the popup is gone");
        session.Script = null;
        Bed.Tap("btnLoginGuest");
        session.See("Menu");
    }
}

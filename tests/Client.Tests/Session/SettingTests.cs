/*
 * Works through the settings popup and what hangs on it: switches, privacy, leaving or deleting
 * the account, linking a mail address, language and gift codes. The constructor makes a guest and
 * opens the popup, so each test starts with it on screen; a test that goes through the log-in has
 * to call Open again. Results are checked on screen, in the saved preferences and in the service's
 * own store.
 */
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Session;

public sealed class SettingTests : IDisposable
{
    private readonly SessionBed session = new();

    public SettingTests()
    {
        session.Settle();
        Open();
    }

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void Switches_show_what_is_set_and_change_it()
    {
        var sound = GameInstaller.Instance.GetManager<SoundManager>();
        // Nothing is saved yet and still the switch is on, so music counts as enabled by default.
        Assert.False(DataManager.HasKey(SaveTag.MUSIC_SETTING));
        Assert.True(session.See("toggleMusic").Get<Toggle>()!.Chosen);
        Bed.Tap("toggleMusic");
        Bed.Tap("toggleGiftNotice");
        session.See("objQuality").FindAll<Tab>()[0].Click();
        // The fallbacks true and 2 are the opposite of what is expected, so a value that was never
        // saved fails here.
        Assert.Equal((false, false, 0), (sound.IsMusicEnable(), DataManager.GetBool(SaveTag.ShowAttractiveGiftNoticeInMatch, true), DataManager.GetInt(SaveTag.QuantityGamePlay, 2)));
        Assert.Equal(0.6f, session.Game.Platform.Resolution);
    }

    /// <summary>How often the switch is pressed, whether the service takes it, and whether the player is hidden in the end.</summary>
    [Theory]
    [InlineData(2, true, false, 0)]
    [InlineData(1, true, true, 1)]
    [InlineData(1, false, false, 1)]
    public void The_service_learns_when_the_popup_closes_who_wants_to_be_private(int presses, bool taken, bool hidden, int asked)
    {
        // A refusal must leave the player visible, although the call was made.
        if (!taken)
            session.Script = static request => request.Call.Contains("WritePlayerEvent") ? Answer.Refusal("400") : null;
        for (var i = 0; i < presses; i++)
            Bed.Tap("togglePrivateInfo");
        Bed.Press(Key.Escape);
        Bed.Until(() => !session.Game.Shows("SettingPopup"), "the settings have closed");
        // Two presses cancel each other out and send nothing; one press sends a single call, and
        // only when the popup closes.
        Assert.Equal((hidden, asked), (SessionBed.Admin.playerData.isPrivateInfoInMatch, session.Asked.Count(static call => call == "WritePlayerEvent")));
        Bed.Run(0.5);
        // The half second before gives a late message time to appear. Only the refused change may
        // say something.
        Assert.Equal(taken ? [] : [Utilities.GetLocalize("ERROR_UNKNOWN")], session.Messages);
    }

    [Theory]
    [InlineData("btnLogout")]
    [InlineData("btnDeleteAccount")]
    public void Who_leaves_the_village_has_told_everything_before(string button)
    {
        // Holds the answer back for 300 milliseconds, so a game that left without waiting would be
        // gone before the service had taken the change.
        session.Script = static request =>
        {
            if (request.Call.Contains("WritePlayerEvent"))
                Thread.Sleep(300);
            return null;
        };
        Bed.Tap("togglePrivateInfo");
        session.See(button).Get<Button>()!.Click();
        if (button == "btnDeleteAccount")
        {
            // The button that confirms stays locked for about 16 seconds.
            Bed.Run(16.5);
            Bed.Tap("_btnYes");
        }

        session.See("btnLoginGuest");
        // Lets one second pass in the game and at least 0.4 in reality, longer than the delay
        // above, so that a late failure would still show up in the messages.
        for (var i = 0; i < 20; i++, Thread.Sleep(20))
            Bed.Run(0.05);
        Assert.Empty(session.Messages);
        var store = session.Village.GetRequiredService<Store>();
        // After a log-out the player must be stored as hidden. After a deletion there must be no
        // such player left; villagers are left out because they aren't the one who played.
        Assert.Equal(button == "btnLogout", Task.Run(() => store.Run(() => store.All<Player>().Any(static player => player.HidesInMatch && !player.IsVillager))).Result);
    }

    [Fact]
    public void A_guest_links_an_address_and_comes_in_by_it()
    {
        var guest = SessionBed.Admin.playerData.playerId;
        var code = AskForCode();
        // The field has to drop the letters and whatever goes beyond the code: for 123456 the keys
        // are rowan1234569, and 123456 must remain.
        Bed.Type("rowan" + code + "9");
        Bed.Press(Key.Return);
        session.See("LoginScene");
        session.See("Menu");
        // The same id shows that the address was added to the guest and that no second account was
        // made.
        Assert.Equal((guest, LoginSystem.Data.LoginMethod.Email), (SessionBed.Admin.playerData.playerId, SessionBed.Admin.loginSystemData.loginMethod));
        // Writes what is still in memory to disk, since the next line reads the file itself.
        Platform.Current.Data.Preferences.Flush();
        Assert.DoesNotContain(code, File.ReadAllText(Platform.Current.Data.Under("preferences.json")));

        // a log-out leads back to all ways in
        Open();
        Assert.Equal("Velmora ID", Bed.TextOf("txtAccountTitle"));
        Bed.Tap("btnEmailLogout");
        Bed.Tap("okBtn");
        session.See("btnLoginGuest");
        Assert.Equal(LoginSystem.Data.LoginMethod.Unknown, SessionBed.Admin.loginSystemData.loginMethod);

        // who comes as a guest again still has the address
        Bed.Tap("btnLoginGuest");
        session.See("Menu");
        Open();
        Assert.Equal("rowan@village.example", Bed.TextOf("txtAccountMail"));
        Assert.False(Bed.Game.Shows("btnLinkAccount"));
    }

    [Theory]
    [InlineData("null")]
    [InlineData("""{"PlayFabId":"P1","VlmToken":null}""")]
    [InlineData("""{"PlayFabId":"P1","VlmToken":""}""")]
    public void An_address_whose_ticket_cant_be_read_leaves_the_guest_as_they_are_and_says_so(string ticket)
    {
        var code = AskForCode();
        var token = PlayfabAccessToken.Stored;
        // Set only after the code was sent; the three tickets are a JSON null, a missing token and
        // an empty one.
        session.Script = request => request.Call.Contains("login-with-otp") ? Answer.Data(ticket) : null;
        Bed.Type(code);
        Bed.Press(Key.Return);
        Bed.Until(() => session.Messages.Contains(Utilities.GetLocalize("ERROR_UNKNOWN")), "the player is told");
        Bed.Run(0.5);
        // The old token must survive, or the guest would lose the way back into the account.
        Assert.Equal((true, token), (Bed.Game.Shows("SettingPopup"), PlayfabAccessToken.Stored));
    }

    [Fact]
    public void An_account_is_deleted_only_after_a_while()
    {
        // it may lie below what can be seen
        session.See("btnDeleteAccount").Get<Button>()!.Click();
        var yes = session.See("_btnYes").Get<Button>()!;
        // Still locked after 15.5 seconds and open one second later, which pins the wait between
        // the two.
        Bed.Run(15.5);
        Assert.False(yes.Interactable);
        Bed.Run(1);
        Bed.Tap("_btnYes");
        session.See("btnLoginGuest");
        Assert.Contains("delete-account", session.Asked);
    }

    [Fact]
    public void The_game_speaks_another_language_at_once()
    {
        Bed.Tap("btnLanguage");
        Bed.Run(0.5);
        session.See("_rtContent").Children[0].Get<Button>()!.Click();
        Bed.Run(0.5);
        Assert.Equal(("vi", "Cài đặt"), (Utilities.Language, Bed.TextOf("titleTxt")));
        // A new start shows that the choice was saved and not just applied to the open screen.
        session.Begin().See("Menu");
        Assert.Equal("vi", Utilities.Language);
    }

    [Fact]
    public void Whoever_enters_a_gift_code_gets_an_answer()
    {
        Open("GiftCodePopup");
        // Typed keys go to the field that has the focus.
        session.Game.Shown("ip_gift_code")!.Get<Field>()!.Focus();
        Bed.Type("LANTERNS");
        Bed.Press(Key.Return);
        Bed.Until(() => !session.Game.Shows("GiftCodePopup"), "the popup has closed");
        // The code isn't accepted, and the answer must still be readable after the popup has gone.
        Assert.Equal(Utilities.GetLocalize("GIFT_CODE_FAILED"), session.See("_txtDesc").Get<Text>()!.Value);
    }

    // the code that came to the address which a guest wants to link
    private string AskForCode()
    {
        // Needs the open settings of a guest without an address, since only then is there a button
        // to link one.
        Bed.Tap("btnLinkAccount");
        Bed.Run(0.5);
        Bed.Type("rowan@village.example");
        Bed.Press(Key.Return);
        Bed.Until(() => Bed.TextOf("txtLinkDesc").Contains("rowan@village.example"), "the code was sent");
        return session.See("_txtDesc").Get<Text>()!.Value[^7..^1];
    }

    private void Open(string popup = "SettingPopup")
    {
        // Puts the popup on the overlay directly, without the button at home. The waits after it
        // let the loading screen go and the popup settle before a test taps.
        GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(popup, UtilityUI.canvasOverlayTf!);
        session.See(popup);
        Bed.Until(static () => GameInstaller.Instance.GetManager<SceneLoaderAsync>().loadingCG is not { Object.Active: true }, "home lies open");
        Bed.Run(0.5);
    }
}

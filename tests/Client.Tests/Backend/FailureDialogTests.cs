/*
 * Checks which dialog a player gets after a refused call: a scripted local server gives the
 * refusal and the test backend keeps the popups that follow. The constructor makes server and
 * backend anew for each test, and a test must set the server's script before it runs a call. The
 * cases cover bare HTTP statuses, refusals packed into a successful HTTP answer, and the way from
 * a dialog's button to the restored account.
 */
namespace Duskhollow.Client.Tests;

/// <summary>What a player reads when the service refuses.</summary>
public sealed class FailureDialogTests : IDisposable
{
    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;

    public FailureDialogTests() => backend = new TestBackend(server.Address).Begin();

    public void Dispose()
    {
        backend.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData(406, "BANNED_FOREVER", true)]
    [InlineData(409, "multiple_login", false)]
    [InlineData(426, "force_update", false)]
    [InlineData(429, "rate_limit_reached", false)]
    [InlineData(503, "maintaining", true)]
    public void Some_statuses_have_a_dialog_of_their_own(int status, string text, bool hasLink)
    {
        server.Script = _ => Answer.Status(status);
        Assert.Equal($"{status}", backend.Run(backend.Api.LeaveClan()).error);
        Assert.Equal([Utilities.GetLocalize(text)], backend.Popups.Shown);
        Assert.Equal(hasLink ? Utilities.GetFanpageLink() : "", backend.Popups.Link);

        // Both calls meet the same status again. Neither the repeated refusal nor the quiet call
        // may add a dialog, so the one from above stays the only one.
        backend.Run(backend.Api.BuyItemShopDaily("hat"));
        backend.Run(backend.Api.Quietly.LeaveClan());
        Assert.Single(backend.Popups.Shown);
    }

    [Theory]
    [InlineData("ACCOUNT_BANNED", """{"user_id":"P1","ban_reason":"teamup"}""", "ban: teamup")]
    [InlineData("ACCOUNT_BANNED", "{}", "ACCOUNT_BANNED")]
    [InlineData("ACCOUNT_MARKED_FOR_DELETION", "{}", "ACCOUNT_MARKED_FOR_DELETION")]
    [InlineData("ACCOUNT_MARKED_FOR_DELETION", """{"user_id":"P1"}""", null)]
    public void A_locked_account_is_told_so(string message, string details, string? text)
    {
        server.Script = _ => Answer.Refusal(message, details);
        Assert.Equal(message, backend.Run(backend.Api.LeaveClan()).error);
        // A null text stands for no dialog. A text that starts with "ban" is compared as it is,
        // any other is a key to be localized first.
        Assert.Equal(text is null ? [] : [text.StartsWith("ban") ? text : Utilities.GetLocalize(text)], backend.Popups.Shown);
    }

    [Fact]
    public void An_account_can_be_kept_from_being_deleted()
    {
        // The extra minute keeps the remaining time above two days while the test runs: it starts
        // from 172,860 seconds, and some may pass before the dialog is made.
        var end = DateTimeOffset.UtcNow.AddDays(2).AddMinutes(1).ToUnixTimeSeconds();
        server.Script = request => request.Call.EndsWith("restore-account")
            ? Answer.Data("null")
            : Answer.Refusal("ACCOUNT_MARKED_FOR_DELETION", $$"""{"user_id":"P1","ts_deletion_schedule":"{{end}}"}""");
        backend.Run(backend.Api.LeaveClan());
        Assert.Equal(Utilities.GetLocalize("ACCOUNT_MARKED_FOR_DELETION").Replace("{player_id}", "P1").Replace("{ts_deletion_schedule}", Utilities.GetAcronymTimeFormat(2 * 86400 + 60)),
            Assert.Single(backend.Popups.Shown));

        // Ok only starts the restore call, so the test has to wait until its success has brought
        // the second dialog.
        backend.Popups.Ok!();
        backend.Until(() => backend.Popups.Shown.Count == 2);
        Assert.Equal("{\"player_id\":\"P1\"}", server.Received.Last().Text);
        Assert.Equal(Utilities.GetLocalize("RESTORE_ACCOUNT_SUCCESS"), backend.Popups.Shown[1]);
    }
}

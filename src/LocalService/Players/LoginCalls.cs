/*
 * Serves the calls by which players log in, renew a session, link an e-mail address, log out, and
 * delete or restore their account. A guest is found by the fingerprint of his device, others by an
 * address that a mailed code has proved; who isn't found gets a new account. Log-ins and refreshes
 * all end in Enter, which checks deletion, then ban, then device, and only then issues a token.
 * Linking takes two calls, one to send the code and one to confirm it. Deleting only sets a date,
 * which restoring takes away again.
 */
using System.Net.Mail;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>Coming in and going out: guests by their device, others by a code to their e-mail address.</summary>
internal sealed class LoginCalls(Store store, Players players, Profiles profiles, MailCodes codes, Boards boards, Calendar calendar, ServiceAddress address, Farewells farewells) : ICalls
{
    private const string Auth = "v1/api/pf/auth/";

    /// <summary>How long a deleted account can be called back.</summary>
    private const int DaysToRepent = 30;

    /// <summary>No e-mail address is longer.</summary>
    private const int LongestAddress = 254;

    /// <summary>Accounts are free and stay, and each makes every log-in a little slower: an address can make two hundred at once, and then thirty an hour.</summary>
    private readonly Budgets newcomers = new(perSecond: 30 / 3600.0, reserve: 200);

    /// <summary>How many codes each address may ask for.</summary>
    private readonly Budgets askers = new(perSecond: 1, reserve: 200);

    /// <summary>
    /// Handlers that use Me or call.PlayerId need a signed-in player. Log-out and the device check
    /// are open to anyone because they judge the token themselves: a dead one is an ordinary case
    /// there, not an error.
    /// </summary>
    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/LoginWithCustomID", ["CustomId", "CreateAccount", "InfoRequestParameters"], LoginAsGuest, CallKind.Anyone);
        table.Post(Auth + "send-otp", ["email"], SendCode, CallKind.Anyone);
        table.Post(Auth + "login-with-otp", ["email", "otp"], LoginWithCode, CallKind.Anyone);
        table.Post(Auth + "refresh-token", ["SessionTicket"], Refresh, CallKind.Anyone);
        table.Post("p/ex/Client/ReloadToken", [], call => new JsonObject { ["VlmToken"] = players.IssueToken(Me(call)) }, CallKind.PlayerKey);
        table.Post(Auth + "link-email", ["email"], StartLink);
        table.Post(Auth + "confirm-link-email", ["email", "otp"], FinishLink);
        table.Post(Auth + "logout", [], LogOut, CallKind.Anyone);
        table.Post(Auth + "check-login-mul-device", [], CheckOtherDevice, CallKind.Anyone);
        table.Post("v1/api/pf/player/delete-account", [], Delete);
        table.Post("v1/api/pf/player/restore-account", ["player_id"], Restore, CallKind.Anyone);
    }

    private Player Me(Call call) => players.Get(call.PlayerId)!;

    /// <summary>
    /// Only the fingerprint of the device is kept as GuestKey, so the search has to compare
    /// fingerprints too.
    /// </summary>
    private Reply LoginAsGuest(Call call)
    {
        if (call.Text("CustomId") is not { Length: > 0 and <= 200 } device)
            return Reply.Refuse("400");
        var key = Players.Fingerprint(device);
        var player = players.People.FirstOrDefault(other => other.GuestKey == key);
        if (player is not null)
            return Enter(players.Get(player.Id)!, call, isNew: false);
        // Asked only when no account has this key, so a returning guest uses up nothing and gets
        // in even when the budget of his address is spent.
        if (!newcomers.Take(call.Address))
            return Reply.Status(StatusCodes.Status429TooManyRequests);
        player = players.Create();
        player.GuestKey = key;
        return Enter(player, call, isNew: true);
    }

    /// <summary>
    /// The address is checked first, so a malformed one costs no budget, and no code is made once
    /// the budget is spent. Send refuses as well: a sixth code for the same address and device,
    /// while the fifth still runs, ends in 429.
    /// </summary>
    private Reply SendCode(Call call) =>
        call.Text("email").Length > LongestAddress || !MailAddress.TryCreate(call.Text("email"), out _) ? Reply.Refuse("EMAIL_EMPTY")
        : askers.Take(call.Address) && codes.Send(call.Text("email"), call.Device) ? new JsonObject()
        : Reply.Status(StatusCodes.Status429TooManyRequests);

    private Reply LoginWithCode(Call call)
    {
        var email = call.Text("email");
        // A right code is used up here, so it opens the account once. A wrong one costs one of its
        // tries.
        if (!codes.Accept(email, call.Device, call.Text("otp")))
            return Reply.Refuse("VERIFY_CODE_WRONG");
        var player = FindByEmail(email);
        if (player is not null)
            return Enter(player, call, isNew: false);
        player = players.Create();
        player.Email = email;
        return Enter(player, call, isNew: true);
    }

    /// <summary>
    /// Goes through Enter like a log-in, so a ban or a deletion also stops somebody who only renews
    /// his session. Any status but 200 is handed on as it is.
    /// </summary>
    private Reply Refresh(Call call) => players.SignIn(call.Text("SessionTicket"), out var playerId) switch
    {
        StatusCodes.Status200OK => Enter(players.Get(playerId)!, call, isNew: false),
        var status => Reply.Status(status),
    };

    /// <summary>
    /// Refuses before a code is sent when the address belongs to another player. The player's own
    /// address passes and can be confirmed again.
    /// </summary>
    private Reply StartLink(Call call)
    {
        var owner = FindByEmail(call.Text("email"));
        return owner is not null && owner.Id != call.PlayerId ? Reply.Refuse("EMAIL_TAKEN") : SendCode(call);
    }

    private Reply FinishLink(Call call)
    {
        var email = call.Text("email");
        if (!codes.Accept(email, call.Device, call.Text("otp"), keep: true))
            return Reply.Refuse("VERIFY_CODE_WRONG");
        // Asked again, because somebody else may have taken the address between the sending of the
        // code and its confirmation.
        if (FindByEmail(email) is { } owner && owner.Id != call.PlayerId)
            return Reply.Refuse("EMAIL_TAKEN");
        Me(call).Email = email;
        return Reply.Done;
    }

    /// <summary>Ends the session, so that its tokens open nothing any more.</summary>
    private Reply LogOut(Call call)
    {
        // A token that is no longer valid has no session to end, and the answer is the same, so
        // logging out twice does no harm.
        if (players.SignIn(call.Token, out var playerId) == StatusCodes.Status200OK)
            players.EndSession(players.Get(playerId)!);
        return Reply.Done;
    }

    /// <summary>
    /// Only a conflict counts as another device; a token that fails for a different reason gives
    /// false.
    /// </summary>
    private Reply CheckOtherDevice(Call call) =>
        new JsonObject { ["LoggedInAnotherDevice"] = players.SignIn(call.Token, out _) == StatusCodes.Status409Conflict };

    private Reply Delete(Call call)
    {
        Me(call).Deletion = calendar.Now.AddDays(DaysToRepent);
        // Without this, tokens issued earlier would go on working although the account is marked;
        // the next log-in meets the refusal in Enter.
        players.EndSession(Me(call));
        return Reply.Done;
    }

    /// <summary>Comes without a token, from a player whose log-in was refused; his device speaks for him.</summary>
    private Reply Restore(Call call)
    {
        var player = store.Find<Player>(call.Text("player_id"));
        // Compares with the device of the last log-in that got through. Enter refuses a marked
        // account before it stores a device, so a refused attempt from elsewhere doesn't change
        // who may restore. A call that names no device is turned away before any comparison.
        if (player is null || call.Device.Length == 0 || player.Device != Players.Fingerprint(call.Device))
            return Reply.Refuse("403");
        player.Deletion = null;
        return Reply.Done;
    }

    /// <summary>
    /// Ignores case, as MailCodes does for its keys. An empty address finds nobody; otherwise it
    /// would match any player without one.
    /// </summary>
    private Player? FindByEmail(string email) =>
        email.Length > 0 && players.People.FirstOrDefault(player => player.Email.Equals(email, StringComparison.OrdinalIgnoreCase)) is { } player ? players.Get(player.Id) : null;

    private Reply Enter(Player player, Call call, bool isNew)
    {
        // Without a deletion date the comparison with null is false, and so is the next test.
        if (player.Deletion <= calendar.Now)
        {
            // Read before Part removes the account. The new one takes over both, so the next
            // log-in by the same device or address finds it.
            var (key, email) = (player.GuestKey, player.Email);
            farewells.Part(player);
            player = players.Create();
            (player.GuestKey, player.Email, isNew) = (key, email, true);
        }
        else if (player.Deletion is { } deletion)
        {
            return Reply.Refuse("ACCOUNT_MARKED_FOR_DELETION", details: new JsonObject { ["user_id"] = player.Id, ["ts_deletion_schedule"] = deletion.ToUnixTimeSeconds() });
        }

        // A ban that has run out is passed over, not cleared.
        if (player.Ban is { } ban && ban.Ends > calendar.Now)
            return Reply.Refuse("ACCOUNT_BANNED", details: new JsonObject { ["user_id"] = player.Id, ["ban_expired"] = Calendar.Iso(ban.Ends), ["ban_reason"] = ban.Reason });
        var device = Players.Fingerprint(call.Device);
        if (player.Device != device)
        {
            player.Device = device;
            // Has to come before IssueToken below, or the new token would belong to the session
            // that ends here.
            players.EndSession(player);
        }

        players.NoteVisit(player);
        // the answer tells what the night has brought
        boards.Settle();
        // DaySinceRegister is a difference of day numbers: an account made on day 100 gives 0 on
        // that day and 3 on day 103.
        return new JsonObject
        {
            ["VlmToken"] = players.IssueToken(player),
            ["PlayFabId"] = player.Id,
            ["Email"] = player.Email,
            ["NewlyCreated"] = isNew,
            ["IsCompleteInitData"] = player.IsComplete,
            ["IsHasConfirmServerOnAppThai"] = player.HasChosenServer,
            ["CountryCode"] = player.Server,
            ["ClanId"] = player.ClanId,
            ["CoupleId"] = player.CoupleId,
            ["DayActive"] = player.ActiveDays,
            ["DaySinceRegister"] = calendar.Today - Calendar.DayOf(player.Created),
            ["DictUnlocked"] = new JsonObject { ["voice_mode"] = player.HasVoice },
            ["Host"] = new JsonObject
            {
                ["Realtime"] = address.Base,
                ["Chat"] = address.Base,
                ["QBT"] = address.Base,
                ["PWF"] = address.Base,
                ["Push"] = address.Base,
            },
            ["InfoResultPayload"] = profiles.Payload(player, player.Id),
        };
    }
}

/*
 * Answers the client's calls that read player profiles and change a player's own name, figure,
 * server and notes. Register ties each path to a handler, which gets its player through Me (the
 * caller) or Asked (the one named in the call) and returns data, Reply.Done or a refusal. Reading
 * goes through Profiles, which decides what the viewer may see. First name, new figure and
 * renaming meet in SetName, where the rules for names stand.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Reading players, and changing the own name, picture and notes.</summary>
internal sealed partial class ProfileCalls(Store store, Players players, Villagers villagers, Profiles profiles, Today today, GameData data, Calendar calendar) : ICalls
{
    private const string Client = "p/ex/Client/";
    private const string Own = "v1/api/pf/player/";
    private const int MostNotes = 100;

    /// <summary>All notes of a player together: his record is written anew with each change.</summary>
    private const int MostLetters = 4000;

    /// <summary>With which pictures players begin: animals, because a person would look like somebody else than the figure that they have just made.</summary>
    private static readonly string[] FirstPictures = ["avatar_13", "avatar_14", "avatar_15", "avatar_16", "avatar_17", "avatar_18", "avatar_19", "avatar_24"];

    /// <summary>
    /// The paths and field names are what clients send, so they can't be changed here alone. Of the
    /// calls marked PlayerKey, both handlers answer with a new access token.
    /// </summary>
    public void Register(CallTable table)
    {
        table.Post(Client + "GetPlayerCombinedInfo", ["PlayFabId", "InfoRequestParameters"], GetCombinedInfo);
        table.Post(Client + "GetUserReadOnlyData", ["Keys", "PlayFabId"], GetRecords);
        table.Post(Client + "GetUserPublisherData", ["Keys", "PlayFabId"], GetNotes);
        table.Post(Client + "UpdateUserPublisherData", ["Data", "Permission"], WriteNotes);
        table.Post(Client + "GetAccountInfo", ["PlayFabId"], call => Asked(call) is { } player ? Profiles.Account(player) : Reply.Refuse("404"));
        table.Post(Client + "WritePlayerEvent", ["EventName", "Body"], NoteEvent);
        table.Post(Client + "UpdateThirdPartyInfo", ["android_fcm_token", "app_instance_id"], _ => Reply.Done);
        table.Post(Client + "UpdateUserCountryCode", ["new_country_code"], call => ChangeServer(call, inThaiEdition: false));
        table.Post(Client + "UpdateUserCountryCodeForThaiApp", ["new_country_code"], call => ChangeServer(call, inThaiEdition: true));
        table.Post(Client + "UpdateNewPlayerInfo", ["DisplayName", "Gender", "lsFemaleSkin", "lsMaleSkin"], Complete, CallKind.PlayerKey);
        table.Post(Client + "UpdateUserTitleDisplayName", ["DisplayName"], GiveFirstName, CallKind.PlayerKey);
        table.Post(Client + "UpdateUserData", ["Gender"], SetGender);
        // Whatever keys are asked for, the answer holds the clan advert's time. A player whose
        // time was never set gets -62135596800, the Unix seconds of the year 1, which lies long
        // past.
        table.Post(Own + "read-only-data", ["keys", "scope"], call => new JsonObject
        {
            ["read_only_data"] = new JsonObject
            {
                ["clan_ads"] = new JsonObject { ["expire_time"] = Me(call).NextClanAdvert.ToUnixTimeSeconds() },
            },
        });
        table.Post(Own + "change-display-name", ["new_user_name"], Rename);
        table.Post(Own + "update-nickname", ["new_nickname"], ChangeNickname);
    }

    /// <summary>
    /// The null-forgiving mark means that a handler counts on the caller having a record; Asked, in
    /// contrast, may give null for a foreign id.
    /// </summary>
    private Player Me(Call call) => players.Get(call.PlayerId)!;

    /// <summary>The player whom a call asks about: himself unless it names another.</summary>
    private Player? Asked(Call call) => call.Text("PlayFabId") is { Length: > 0 } id ? players.Get(id) : Me(call);

    private Reply GetCombinedInfo(Call call) => Asked(call) is { } player
        ? new JsonObject { ["PlayFabId"] = player.Id, ["InfoResultPayload"] = profiles.Payload(player, call.PlayerId) }
        : Reply.Refuse("404");

    private Reply GetRecords(Call call)
    {
        if (Asked(call) is not { } player)
            return Reply.Refuse("404");
        var records = profiles.Of(player, call.PlayerId).Records;
        // Unknown keys are left out without an error, and so are those that Profiles has withheld
        // from this viewer. Distinct matters because the pairs become a JSON object, where a name
        // may stand once.
        var keys = call.Texts("Keys").Distinct().Where(records.ContainsKey);
        return new JsonObject { ["Data"] = profiles.Records(keys.Select(key => KeyValuePair.Create(key, records[key]))), ["DataVersion"] = 1 };
    }

    private Reply GetNotes(Call call)
    {
        if (Asked(call) is not { } player)
            return Reply.Refuse("404");
        var found = new JsonObject();
        // Somebody else's private note is missing from the answer just as one that doesn't exist,
        // so the asker can't tell the two apart.
        foreach (var key in call.Texts("Keys").Distinct())
            if (player.Notes.GetValueOrDefault(key) is { } note && (note.IsPublic || player.Id == call.PlayerId))
                found[key] = new JsonObject { ["Value"] = note.Value, ["LastUpdated"] = Calendar.Iso(note.Changed) };
        // A villager's "last-time" is worked out on asking and replaces a note of that name. The
        // pattern "is var seen" matches whatever comes and merely names the value.
        if (player.IsVillager && call.Texts("Keys").Contains("last-time") && villagers.LastSeen(player.Id) is var seen)
            found["last-time"] = new JsonObject { ["Value"] = seen.ToUnixTimeMilliseconds().ToString(CultureInfo.InvariantCulture), ["LastUpdated"] = Calendar.Iso(seen) };
        return new JsonObject { ["Data"] = found, ["DataVersion"] = 1 };
    }

    private Reply WriteNotes(Call call)
    {
        var player = Me(call);
        foreach (var (key, value) in call.Object("Data"))
        {
            // Values must be JSON strings: a null or a number is refused, so a note can be emptied
            // with "" but not deleted this way.
            if (key.Length > 64 || value is not JsonValue json || !json.TryGetValue<string>(out var text) || text.Length > 2000)
                return Reply.Refuse("400");
            // Each write sets the visibility anew: a public note written without Permission 1
            // becomes private.
            player.Notes[key] = new Note(text, calendar.Now, IsPublic: call.Number("Permission") == 1);
        }

        // Keys count as well as values, and the limits themselves are allowed: two notes of 1990
        // letters under keys of 10 make exactly 4000 and pass.
        return player.Notes.Count > MostNotes || player.Notes.Sum(static note => note.Key.Length + note.Value.Value.Length) > MostLetters ? Reply.Refuse("400") : Reply.Done;
    }

    private Reply NoteEvent(Call call)
    {
        var player = Me(call);
        // Events with other names are answered with Done and leave the player unchanged.
        switch (call.Text("EventName"))
        {
            case "ShowRatingPopupEvent":
                player.HasRated = true;
                break;
            case "SettingPrivateDataInMatch":
                player.HidesInMatch = call.Object("Body").Flag("is_enable_private_data_in_match");
                break;
        }

        return Reply.Done;
    }

    private Reply ChangeServer(Call call, bool inThaiEdition)
    {
        var server = call.Text("new_country_code");
        // A server is valid if the client settings have an entry for it, so a new one has to be
        // added there first.
        if (data.Title("meta.ClientSetting")["dictGeneralGameModeSettingByCountry"]![server] is null)
            return Reply.Refuse("400");
        var player = Me(call);
        player.Server = server;
        // The "or" keeps the mark once it is set; a later change through the ordinary call doesn't
        // clear it.
        player.HasChosenServer |= inThaiEdition;
        return Reply.Done;
    }

    /// <summary>The first name and the first figure. They are free, and only once.</summary>
    private Reply Complete(Call call)
    {
        var player = Me(call);
        if (player.IsComplete)
            return Reply.Refuse("NEW_PLAYER_ONLY_ALLOW_ONCE");
        // The name comes before clothes and picture, so a refused name leaves the player
        // incomplete and he can try again.
        if (SetName(player, call.Text("DisplayName")) is { } refusal)
            return refusal;
        // A missing or unknown gender counts as 1, him.
        player.Wardrobe.Gender = call.Text("Gender") switch { "Female" => 0, "Both" => 10, _ => 1 };
        Dress(call.Texts("lsFemaleSkin"), "f_", "femaleDefaultSkins", player.Wardrobe.Female);
        Dress(call.Texts("lsMaleSkin"), "m_", "maleDefaultSkins", player.Wardrobe.Male);
        // The last character of the id picks the picture, so the same id gives the same one: '7'
        // has code 55, 55 % 8 is 7, hence "avatar_24"; 'A' is 65, which gives 1 and "avatar_14".
        player.Avatar = FirstPictures[player.Id[^1] % FirstPictures.Length];
        player.IsComplete = true;
        today.DrawSkinsAgain(player.Id);
        var answer = NewToken(player);
        answer["avatar"] = player.Avatar;
        return answer;

        // one of the first clothes on offer for each part is a present
        void Dress(IEnumerable<string> chosen, string gender, string offer, List<Dictionary<string, int>> outfits)
        {
            var purse = store.Of<Purse>(player.Id);
            var offered = data.Title("meta.ClientSetting")["defaultSkinsConfig"]![offer]!["dictAvailableSkin"]!;
            // The first outfit, keyed by kind, is the base: a chosen skin replaces the piece of
            // its kind, and kinds that weren't chosen keep theirs. It must hold one piece per
            // kind, since ToDictionary throws on a repeated key.
            var outfit = outfits[0].Keys.ToDictionary(KindOf);
            // Skins with the other gender's prefix, and those neither owned nor on offer, are
            // passed over without a refusal. Of two skins of one kind, the later wins.
            foreach (var skin in chosen.Where(skin => skin.StartsWith(gender, StringComparison.Ordinal)))
                if (purse.Count(skin) > 0 || offered[KindOf(skin)]?.AsArray().Any(id => (string?)id == skin) == true)
                    outfit[KindOf(skin)] = skin;
            // Pieces that he owns already are skipped, so the present doesn't raise their count.
            foreach (var skin in outfit.Values.Where(skin => purse.Count(skin) == 0))
                purse.Add(skin, 1, calendar.Now);

            // the other outfits begin as the same figure
            for (var i = 0; i < outfits.Count; i++)
                outfits[i] = outfit.Values.ToDictionary(skin => skin, _ => 1);
        }
    }

    /// <summary>
    /// A skin that isn't in the catalogue is a kind of its own and so replaces no other piece.
    /// </summary>
    private string KindOf(string skin) => data.Catalogue.Find(skin)?.Class ?? skin;

    private Reply GiveFirstName(Call call)
    {
        var player = Me(call);
        // SetName gives null on success, and only then does the right side of ?? make the token.
        return player.DisplayName.Length > 0 ? Reply.Refuse("403") : SetName(player, call.Text("DisplayName")) ?? NewToken(player);
    }

    private JsonObject NewToken(Player player) => new() { ["new_access_token"] = players.IssueToken(player) };

    private Reply SetGender(Call call)
    {
        // Anything but "Female" gives 1. The outfits of both genders stay saved; this changes
        // which of them is worn.
        Me(call).Wardrobe.Gender = call.Text("Gender") == "Female" ? 0 : 1;
        return Reply.Done;
    }

    private Reply Rename(Call call)
    {
        // Trimmed as in SetName, so sending the present name again, even with spaces around it,
        // costs nothing.
        if (call.Text("new_user_name").Trim() == Me(call).DisplayName)
            return Reply.Done;
        if (SetName(Me(call), call.Text("new_user_name")) is { } refusal)
            return refusal;
        var purse = store.Of<Purse>(call.PlayerId);
        // A rename key is used up first; gems are spent only if there is none.
        return purse.Take("key_rename", 1) || purse.Spend("GM", data.Settings.ChangeNameGemPrice)
            ? Reply.Done
            : Reply.Refuse("NOT_ENOUGH_GEM");
    }

    /// <summary>A nickname is for good: friends are found by it.</summary>
    private Reply ChangeNickname(Call call)
    {
        if (Me(call).Nickname.Length > 0)
            return Reply.Refuse("already_change_nickname_notice");
        var nickname = call.Text("new_nickname");
        if (!Handle().IsMatch(nickname))
            return Reply.Refuse("require_more_text");
        // People leaves out villagers, so they are added here by their ids. Plain equality is
        // enough, as the pattern lets no capitals through.
        if (players.People.Concat(villagers.Ids.Select(id => players.Look(id)!)).Any(other => other.Nickname == nickname && other.Id != call.PlayerId))
            return Reply.Refuse("NICKNAME_TAKEN");
        Me(call).Nickname = nickname;
        return Reply.Done;
    }

    /// <summary>Names a player, or says why that can't be his name.</summary>
    private Reply? SetName(Player player, string name)
    {
        // Length is measured after trimming: " Bob " counts 3 and is refused.
        if (name.Trim() is not { Length: >= 4 and <= 60 } clean || !NameRule.IsSound(clean))
            return Reply.Refuse("MSG_INPUT_NAME");
        // The player himself is left out of this search, so his present name doesn't stand in his
        // way.
        if (players.IsTaken(clean, player))
            return Reply.Refuse("NAME_TAKEN");
        player.DisplayName = clean;
        return null;
    }

    /// <summary>
    /// "wolf7" passes; "abc" is too short and "Wolf" has a capital.
    /// </summary>
    [GeneratedRegex("^[a-z0-9]{4,8}$")]
    private static partial Regex Handle();
}

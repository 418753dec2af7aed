/*
 * Answers requests for shared data by taking nodes from GameData and letting the calendar choose
 * or fill them for the present moment. Register ties each path to its handler. The catalogue is
 * built once, with the object, while the other replies are worked out anew at each call, because
 * they change as time passes. Title data goes the longest way: GetTitleData looks up each key, the
 * calendar fills the node, Adapt puts in seasonal values, and the result is sent as JSON text
 * within JSON.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>What is the same for everybody: settings, catalogue, news and the look of the season.</summary>
internal sealed partial class TitleCalls(GameData data, Calendar calendar, EventCalendar events, Ranks ranks, ServiceOptions options) : ICalls
{
    private readonly JsonObject catalogue = new() { ["Catalog"] = new JsonArray([.. data.Catalogue.Items.Select(Describe)]) };

    /// <summary>The running season of the battle pass.</summary>
    private JsonObject Pass => calendar.TurnOf(data.Call("battle-pass").AsArray());

    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetTitleData", ["Keys"], GetTitleData);
        table.Post("p/ex/Client/GetCatalogItems", ["CatalogVersion"], _ => catalogue);
        table.Post("p/ex/Client/GetTitleNewsAll", [], _ => new JsonObject { ["News"] = calendar.Running("news", data.Call("news")["News"]!.AsArray()) });
        table.Get("v1/api/events/get-all-theme-ui", [], _ => Running("themes"));
        table.Get("v1/api/announcement", [], _ => Running("announcements"));
        table.Get("v1/api/pf/title/maintenance_notice", [], _ => calendar.Fill("maintenance", data.Call("maintenance")));
        table.Get("v1/api/pf/title/get_iap_discount_event", [], _ => calendar.FillInYear("discount-event", calendar.TurnOf(data.Call("discount-event").AsArray())));
    }

    private static JsonObject Describe(CatalogueItem item)
    {
        // Works on a deep copy, since the item's own Data is still read elsewhere and a JsonNode
        // can have only one parent.
        var description = (JsonObject)item.Data.DeepClone();
        description["CatalogVersion"] = "1.0";
        // Custom data goes out as a string, so {"rarity":2} becomes "{\"rarity\":2}"; an item
        // without it stays without.
        if (description["CustomData"] is { } custom)
            description["CustomData"] = custom.ToJsonString();
        return description;
    }

    private JsonArray Running(string name) => calendar.Running(name, data.Call(name).AsArray());

    private Reply GetTitleData(Call call)
    {
        var found = new JsonObject();
        // A key asked for twice is answered once, and an unknown one is reported and left out, so
        // the other keys still get their answer.
        foreach (var key in call.Texts("Keys").Distinct())
        {
            if (!data.TitleData.TryGetValue(key, out var source))
            {
                options.Tell($"There is no title data with the key {key}.", unknown: true);
                continue;
            }

            found[key] = Adapt(key, calendar.Fill("title/" + key, source)).ToJsonString();
        }

        return found;
    }

    /// <summary>
    /// Puts in what changes by itself. Clients keep title data until its version is another, so the version tells the seasons: of
    /// the ranks, of the year and of the pass.
    /// </summary>
    private JsonNode Adapt(string key, JsonNode value)
    {
        var season = Ranks.BadgeSeason(ranks.Current.Number);
        switch (key)
        {
            case "meta.ClientSetting":
                value["uploadAvatarHost"] = options.HostName;
                if (events.Season is { } running)
                {
                    value["ongoingEvent"]!["name"] = running.Id;
                    // The time is text in the data; it is parsed as long because a present-day
                    // Unix time times 1000 doesn't fit an int.
                    value["ongoingEvent"]!["startTime"] = long.Parse(running.Data.Text("timeStart")) * 1000;
                    value["ongoingEvent"]!["endTime"] = long.Parse(running.Data.Text("timeEnd")) * 1000;
                }

                // Each season gets its own digits: file version 3, badge season 2, event season 14
                // and pass 5 give 302145. They stay apart while the first two seasons are below
                // 100 and the pass is below 10.
                value["gameDataVersion"] = (((((value["gameDataVersion"]!.GetValue<int>() * 100) + season) * 100) + events.SeasonNumber) * 10) + Pass.Number("season");
                return value;
            case "Noel2020":
                // the game knows one set of goods: those of the season that runs
                return events.SeasonGoods?.DeepClone() ?? value;
            case "RoleGroupWeekly":
                // Each mode's turn is counted by the length of its own list, so the two indexes
                // can differ.
                foreach (var mode in new[] { "normal", "rank" })
                    value[mode]!["currentRoleGroupIndex"] = Calendar.WeekTurn(calendar.Now, value[mode]!["lsWeeklyRoleGroup"]!.AsArray().Count);
                return value;
            case "skin_set_setting":
                // of all outfits only those of the pass can't be had any more one day
                var outfit = data.Catalogue.Find(Pass["ls_skin_set"]![0]![0]!.GetValue<string>())!.Custom.Text("skinSet");
                // Single throws unless exactly one set has the outfit's id, so the pass, the
                // catalogue and this setting must agree.
                value.AsArray().Single(set => set!["id"]!.GetValue<string>() == outfit)!["tsExpiredNewStatus"] = BattlePass.PeriodOf(Pass, calendar).End!.Value.ToUnixTimeSeconds();
                return value;
            case "rank_setting":
                return JsonNode.Parse(RankBadge().Replace(value.ToJsonString(), $"$1{season}"))!;
            default:
                return value;
        }
    }

    [GeneratedRegex(@"(badge_rank_[a-z_]+_)\d")]
    private static partial Regex RankBadge();
}

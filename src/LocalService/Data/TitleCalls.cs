/*
 * Serves settings, catalogue and notices that do not depend on the player. The catalogue is built
 * once and reused, while the rest goes through Calendar.Fill on each call, so that the markers in
 * the data become current times.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What is the same for everybody: settings, catalogue, news and the look of the season.</summary>
internal sealed class TitleCalls(GameData data, Calendar calendar, ServiceOptions options) : ICalls
{
    /// <summary>
    /// Every call returns this same object, whatever version it asks for, so nothing may change it
    /// after it is built.
    /// </summary>
    private readonly JsonObject catalogue = new() { ["Catalog"] = new JsonArray([.. data.Catalogue.Items.Select(Describe)]) };

    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetTitleData", ["Keys"], GetTitleData);
        table.Post("p/ex/Client/GetCatalogItems", ["CatalogVersion"], _ => catalogue);
        table.Post("p/ex/Client/GetTitleNewsAll", [], _ => Fill("news"));
        table.Get("v1/api/events/get-all-theme-ui", [], _ => Fill("themes"));
        table.Get("v1/api/announcement", [], _ => Fill("announcements"));
        table.Get("v1/api/pf/title/maintenance_notice", [], _ => Fill("maintenance"));
        table.Get("v1/api/pf/title/get_iap_discount_event", [], _ => Fill("discount-event"));
    }

    private static JsonObject Describe(CatalogueItem item)
    {
        // Works on a clone, because the changes below would otherwise reach the shared catalogue,
        // where other code reads CustomData as an object. Here it becomes a string of JSON.
        var description = (JsonObject)item.Data.DeepClone();
        description["CatalogVersion"] = "1.0";
        if (description["CustomData"] is { } custom)
        {
            description["CustomData"] = custom.ToJsonString();
        }

        return description;
    }

    private JsonNode Fill(string name) => calendar.Fill(name, data.Call(name));

    private Reply GetTitleData(Call call)
    {
        var found = new JsonObject();
        foreach (var key in call.Texts("Keys").Distinct())
        {
            // An unknown key is reported and left out; the other keys are still answered.
            if (!data.TitleData.TryGetValue(key, out var source))
            {
                options.Tell($"There is no title data with the key {key}.", unknown: true);
                continue;
            }

            // The prefix gives each setting a period of its own, apart from a call's data of the
            // same name. Fill returns a copy, so the host can be added below without touching the
            // loaded settings.
            var value = calendar.Fill("title/" + key, source);
            if (key == "meta.ClientSetting")
            {
                value["uploadAvatarHost"] = options.HostName;
            }

            found[key] = value.ToJsonString();
        }

        return found;
    }
}

using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What a player has just got, in the form in which the client shows and counts it.</summary>
internal sealed class Haul
{
    private readonly List<Part> parts = [];

    /// <summary>Money, or anything else that the client counts like money.</summary>
    public IEnumerable<(string Id, int Quantity)> Counted => parts.Where(part => part.IsCounted).Select(part => (part.Id, part.Quantity));

    public IEnumerable<(string Id, int Quantity)> Things => parts.Where(part => !part.IsCounted).Select(part => (part.Id, part.Quantity));

    /// <summary>All money, also what stayed in a box.</summary>
    public IEnumerable<(string Id, int Quantity)> Money => Counted
        .Concat(parts.SelectMany(part => part.Contents is { } contents && !contents.Things.Any() ? contents.Counted : []))
        .Where(part => part.Id is "GL" or "GM");

    /// <summary>What lay in the boxes, money and all.</summary>
    public IEnumerable<(string Id, int Quantity)> Inside => parts.SelectMany(static part => part.Contents is { } contents ? contents.Things.Concat(contents.Counted) : []);

    private sealed record Part(string Id, int Quantity, bool IsCounted, Haul? Contents);

    public bool IsEmpty => parts.Count == 0;

    /// <summary>Whether a box was opened for it.</summary>
    public bool HasBox => parts.Exists(static part => part.Contents is not null);

    public void Count(string id, int quantity)
    {
        var known = parts.FindIndex(part => part.IsCounted && part.Id == id);
        if (known < 0)
            parts.Add(new Part(id, quantity, true, null));
        else
            parts[known] = parts[known] with { Quantity = parts[known].Quantity + quantity };
    }

    /// <summary>Puts in a thing, or a box with all that was in it.</summary>
    public void Add(string id, int quantity, Haul? contents = null)
    {
        parts.Add(new Part(id, quantity, false, contents));

        // a box without anything in it wouldn't be one: then the money stays inside
        foreach (var (counted, amount) in contents?.Things.Any() == true ? contents.Counted : [])
            Count(counted, amount);
    }

    public JsonObject ToJson() => new()
    {
        ["ListGrantedItem"] = Things.Any() ? Items() : new JsonArray(),
        ["ListGrantedCurrency"] = new JsonArray([.. Counted.Select(part => new JsonObject { ["CurrencyId"] = part.Id, ["Quantity"] = part.Quantity })]),
    };

    /// <summary>All things in one list, as adverts tell them: fragments one by one, boxes by what lay in them.</summary>
    public JsonArray Flat() => new([.. parts.SelectMany(part => part switch
    {
        { Contents: { } contents } => contents.parts.Where(inner => !inner.IsCounted),
        { IsCounted: true, Id: "GL" or "GM" } => [],
        _ => [part],
    }).Select(part => new JsonObject { ["ItemId"] = part.Id, ["Quantity"] = part.Quantity })]);

    private JsonArray Items() => new([.. parts.Where(part => !part.IsCounted || !Things.Any()).Select(part =>
    {
        var item = new JsonObject { ["ItemId"] = part.Id, ["Quantity"] = part.Quantity };
        if (part.Contents is not null)
            item["ListContainedItem"] = part.Contents.Items();
        return item;
    })]);

    public static implicit operator Reply(Haul haul) => haul.ToJson();
}

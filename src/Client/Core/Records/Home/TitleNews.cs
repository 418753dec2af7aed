namespace Duskhollow;

/// <summary>One article of the game's news, in one language.</summary>
public sealed class TitleNews
{
    public string NewsId { get; set; } = "";
    public string Title { get; set; } = "";
    public NewsBody Body { get; set; } = new();
    public DateTime Timestamp { get; set; }
    public string Localize { get; set; } = "";
}

public sealed class NewsBody
{
    public string newsTitle { get; set; } = "";
    public string newTypes { get; set; } = "";

    /// <summary>The article, an address or the name of a view, as the action needs it.</summary>
    public string newsBody { get; set; } = "";

    public string newsPicturePath { get; set; } = "";

    /// <summary>What a tap does: the name of an action.</summary>
    public string actionType { get; set; } = "";

    public string Type { get; set; } = "";
}

/// <summary>A notice about repairs of the service.</summary>
public sealed class MaintainNews
{
    public bool active { get; set; }
    public string data { get; set; } = "";
    public string image { get; set; } = "";

    /// <summary>The server whose players it is for.</summary>
    public string localize { get; set; } = "";

    public DateTime start_time { get; set; }
}

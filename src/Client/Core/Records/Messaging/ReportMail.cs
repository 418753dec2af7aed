using System.Globalization;

namespace Duskhollow;

/// <summary>A mail about reports, as it is kept on this machine.</summary>
public sealed class ReportMail : BaseEntity
{
    public int ID { get; set; }

    public override string id
    {
        get => ID.ToString(CultureInfo.InvariantCulture);
        set => ID = int.Parse(value, CultureInfo.InvariantCulture);
    }

    /// <summary>To whom it was written: several players may share this machine.</summary>
    public string databaseOwnerId { get; set; } = "";

    /// <summary>A finished text, or the key of one.</summary>
    public string Title { get; set; } = "";
    public string Content { get; set; } = "";
    public DateTime DateTimeReceiver { get; set; }
    public bool IsRead { get; set; }
    public bool IsLinkType { get; set; }
    public string clickUrl { get; set; } = "";

    /// <summary>Whether it holds keys and values, which become words when it is read.</summary>
    public bool IsNewType { get; set; }

    /// <summary>A JSON object with the values.</summary>
    public string? Data { get; set; }
}

/// <summary>A report mail in the player's words.</summary>
public sealed class ReportMailParseData
{
    public string Title { get; set; } = "";
    public string Content { get; set; } = "";
}

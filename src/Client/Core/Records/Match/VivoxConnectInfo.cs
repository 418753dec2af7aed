namespace Duskhollow;

/// <summary>The keys to the voice channels of a match, as the voice takes them. Never log them.</summary>
public sealed class VivoxConnectInfo
{
    public string apiEndPoint { get; set; } = "";
    public string domain { get; set; } = "";
    public string issuer { get; set; } = "";
    public string loginToken { get; set; } = "";

    /// <summary>By channel name.</summary>
    public Dictionary<string, string> dictChannelToken { get; set; } = [];
}

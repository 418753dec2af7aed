namespace Duskhollow;

/// <summary>Where the game service is.</summary>
public sealed record ApiGatewaySetting
{
    public string host { get; set; } = "gateway.duskhollow.example";

    /// <summary>The scheme of those calls that don't insist on https.</summary>
    public string prefix { get; set; } = "https";

    public string suffix { get; set; } = "api";

    public string CurrentHost => host;
}

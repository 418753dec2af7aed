namespace Duskhollow;

/// <summary>Something has happened to the player outside the open screen. The entry "Code" of the data tells what.</summary>
public sealed class PushNotification
{
    public string? id { get; set; }
    public string? title { get; set; }
    public string? body { get; set; }
    public Dictionary<string, string>? dictData { get; set; }
}

namespace Duskhollow;

/// <summary>What the game knows about a friend, or about somebody who may become one.</summary>
public sealed class FriendData
{
    private bool isOnline;

    public FriendInfo Info { get; set; } = new();
    public string Nickname { get; set; } = "";
    public int Trophy { get; set; }
    public int Rich { get; set; }
    public int Attractive { get; set; }
    public int IntimatePoint { get; set; }
    public Dictionary<string, int> Frame { get; set; } = [];

    /// <summary>Set by the row that shows the friend.</summary>
    public Action? PlayerOnlineStatusUpdateEvent { get; set; }

    public bool IsOnline
    {
        get => isOnline;
        set
        {
            isOnline = value;
            PlayerOnlineStatusUpdateEvent?.Invoke();
        }
    }
}

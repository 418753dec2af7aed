namespace Duskhollow;

/// <summary>Knows how many players are online.</summary>
public sealed class PlayerCountSystem : Component
{
    public Data CountData { get; } = new();

    public sealed class Data
    {
        /// <summary>On the player's own server.</summary>
        public int onlinePlayersTotal { get; set; }

        /// <summary>By the code of the server.</summary>
        public Dictionary<string, int> nbOnlineByLanguage { get; } = [];
    }
}

namespace Duskhollow;

/// <summary>Whom everybody asks about the signed-in player.</summary>
public sealed partial class DataAdmin : Component
{
    /// <summary>The player's record; every posted <see cref="PlayfabPlayerData"/> replaces it.</summary>
    public PlayfabPlayerData playerData { get; private set; } = new();

    /// <summary>The ticket for the game service, while the player is logged in.</summary>
    public PlayfabAccessToken? playerAccessToken { get; set; }

    /// <summary>Whether the bonus for the first purchase is still on offer.</summary>
    public bool IsShowDeal { get; set; } = true;

    /// <summary>The match being played, or the last one.</summary>
    public string? currentMatchId { get; set; }

    public ClientSettingSystem.Data clientSettingSystemData { get; } = new();

    /// <summary>What went wrong while the session was loaded.</summary>
    public string erroMsg { get; set; } = "";

    protected override void OnCreate() => this.RegisterListener<PlayfabPlayerData>(OnUpdatePlayerData);

    protected override void OnDestroyed() => this.RemoveListener<PlayfabPlayerData>(OnUpdatePlayerData);

    private void OnUpdatePlayerData(PlayfabPlayerData data) => playerData = data;
}

namespace Duskhollow;

/// <summary>Remembers whom the player has met in the last matches.</summary>
public static class HistoryService
{
    private static List<PlayerData> Saved =>
        DataManager.GetString(SaveTag.jsonLsPlayerRecently) is { Length: > 0 } json && Utilities.DeserializeObject<List<PlayerData>>(json) is { } players ? players : [];

    /// <summary>The newest first. Whom the player has met twice is there twice.</summary>
    public static IReadOnlyList<PlayerData> GetRecentlyMeetPlayers() => Saved;

    public static void SaveRecentlyMeetPlayers(IReadOnlyList<PlayerData> met, DataAdmin dataAdmin)
    {
        var most = dataAdmin.clientSettingSystemData.setting.historyPlayerRecentlyLength;
        var players = met.Concat(Saved).Take(most).Where(player => player.id != dataAdmin.playerData.playerId);
        DataManager.SetString(SaveTag.jsonLsPlayerRecently, Utilities.SerializeObject(players.ToList()));
    }
}

namespace Duskhollow;

// How each kind of record is read: by the same calls and into the same places as at the start.
public sealed partial class PlayerState
{
    /// <summary>What a new day changes.</summary>
    private const string Day = "Day";

    private IEnumerable<(string[] Kinds, Func<Task> Read)> Readers =>
    [
        (["Purse", "EventPurse", "Clan"], ReadPossessions),
        (["Player", "ScoreBook", "GiftShelf", "Couple", "Clan"], Players.ReadProfile),
        (["DayRecord", "Player", "Clan", Day], Players.ReadDay),
        (["QuestRecord", Day], Players.ReadQuests),
        (["GiftShelf"], () => Players.GetMyAttractiveGiftCollection(true)),
        (["CardRecord", Day], () => _gameManager.GetDataMonthlyCard(true)),
        (["WheelRecord", Day], Players.GetDragonSpinPlayerData),
        (["FriendBook", "Couple"], Manager<FriendManager>().ReadAnew),
    ];

    private static PlayfabPlayerService Players => Manager<PlayfabManager>().PlayerService;

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();

    private static async Task ReadPossessions()
    {
        if (await Players.GetInventoryData() == "ok")
            Manager<InventoryManager>().ReloadDataInventory();
    }
}

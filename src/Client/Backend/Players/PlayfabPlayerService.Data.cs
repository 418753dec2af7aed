using System.Globalization;

namespace Duskhollow;

// What the service keeps by key: for the whole game, for a player, and by the game itself. And who is there right now.
public sealed partial class PlayfabPlayerService
{
    /// <summary>How long a player counts as there after the last sign of life.</summary>
    private const long PRESENCE_IN_MILLISECONDS = 15 * 60 * 1000;

    private static long NowInMilliseconds => Utilities.GetServerEstimateDateTimeAsTimestamp() * 1000;

    public async Task<Dictionary<string, string>?> GetTitleData(List<string> keys)
    {
        var response = await Api.GetTitleData(keys);
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>What only the service writes about a player, and under "LastUpdated_" and the key when it did so, in Unix seconds. Empty when that failed.</summary>
    /// <param name="playerId">Nobody is the signed-in player.</param>
    public async Task<Dictionary<string, string>> GetUserReadOnlyData(List<string> keys, string? playerId)
    {
        var response = await Api.GetuserReadOnlyData(keys, IdOrOwn(playerId));
        var values = new Dictionary<string, string>();
        if (response.HasError)
        {
            Log.Error("GetUserReadOnlyData", $"Failed for {Utilities.SerializeObject(keys)} with error: {response.error}");
            return values;
        }

        foreach (var (key, record) in response.result?.data?.Data ?? [])
        {
            values[key] = record.Value;
            values["LastUpdated_" + key] = Utilities.GetTimeStampFromDateTime(record.LastUpdated.ToUniversalTime()).ToString(CultureInfo.InvariantCulture);
        }

        return values;
    }

    /// <summary>What the game has written down for a player. Null when that failed.</summary>
    /// <param name="playerId">Nobody is the signed-in player.</param>
    public async Task<Dictionary<string, string>?> GetUserPublisherData(List<string> keys, string? playerId)
    {
        var response = await Api.GetUserPublisherData(keys, IdOrOwn(playerId));
        if (!response.HasError)
            return response.result?.data?.Data.ToDictionary(static pair => pair.Key, static pair => pair.Value.Value);
        Log.Error("GetUserPublisherData", response.error);
        return null;
    }

    public async Task<bool> UpdateUserPublishData(Dictionary<string, string> dictData, UserDataPermission permission)
    {
        var response = await Api.UpdateUserPublisherData(dictData, permission);
        if (response.HasError)
            Log.Error("UpdateUserPublishData fail", response.error);
        return !response.HasError;
    }

    /// <summary>Tells the friends that the player is there; once in a quarter of an hour is enough.</summary>
    public void UpdateUserOnlineLastTime()
    {
        if (CheckOnline(DataManager.GetString(SaveTag.LastTime)))
            return;
        var now = NowInMilliseconds.ToString(CultureInfo.InvariantCulture);
        DataManager.SetString(SaveTag.LastTime, now);
        ApiCaller.Unasked(() => UpdateUserPublishData(new() { [PlayFabEquipmentKey.LastTimeKey] = now }, UserDataPermission.Public)).Forget();
    }

    /// <summary>Whether a sign of life, in Unix milliseconds, is a fresh one.</summary>
    public bool CheckOnline(string? lastPingOnline) =>
        long.TryParse(lastPingOnline, CultureInfo.InvariantCulture, out var time) && NowInMilliseconds - time is > 0 and < PRESENCE_IN_MILLISECONDS;

    /// <summary>Notes what the player has done. When that fails, it is for the caller to say whether the player has to know.</summary>
    public async Task<bool> WritePlayerEvent(string eventName, Dictionary<string, object?>? eventBody)
    {
        var response = await Api.Quietly.WritePlayerEvent(eventName, eventBody);
        if (response.HasError)
            Log.Error("WritePlayerEvent", $"Error for {eventName}: {response.error}");
        return !response.HasError;
    }

    private string IdOrOwn(string? playerId) => string.IsNullOrEmpty(playerId) ? _dataAdmin.playerData.playerId : playerId;
}

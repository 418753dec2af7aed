namespace Duskhollow;

/// <summary>Knows the open connections to matches, so that there is only ever one.</summary>
public sealed class HubManager : Component
{
    private const string TAG = nameof(HubManager);

    private readonly List<HubService> _lsConnectedHub = [];

    /// <summary>Notes a new connection. One that is left from before is closed.</summary>
    public async Task AddHub(HubService hub)
    {
        if (_lsConnectedHub.Count > 0)
        {
            Log.Error(TAG, "AddHub: called while there is already hub(s) added -> disconnecting existing hub(s)");
            Tell("AddHub: called while there is already hub(s) added");
            await DisconnectStaleHubIfNeeded();
        }

        _lsConnectedHub.Add(hub);
    }

    public void RemoveHub(HubService hub)
    {
        if (_lsConnectedHub.Remove(hub))
            return;
        var fault = _lsConnectedHub.Count == 0 ? "RemoveHub: called while there no hub in list" : "RemoveHub: hub not in list";
        Log.Error(TAG, fault);
        Tell(fault);
    }

    /// <summary>Closes what an earlier match has left open.</summary>
    public async Task DisconnectStaleHubIfNeeded()
    {
        var stale = _lsConnectedHub.ToArray();
        _lsConnectedHub.Clear();
        if (stale.Length > 0)
            Log.Error(TAG, $"DisconnectStaleHub: Start with _lsConnectedHub.Count={stale.Length}");
        await Task.WhenAll(stale.Select(static hub => hub.Disconnect()));
    }

    private static void Tell(string fault) => Popups.ShowPopupGenericError($"{TAG}: {fault}", "playerId=" + Admin.playerData.playerId);
}

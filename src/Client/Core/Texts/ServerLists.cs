namespace Duskhollow;

/// <summary>A list for each server. Some came with the game, the service may send newer ones, and the next start finds them on this machine.</summary>
internal sealed class ServerLists<T>
{
    private const int BuiltInVersion = 1;

    /// <summary>Under which the lists lie on this machine.</summary>
    public required string Key { get; init; }

    public required string VersionKey { get; init; }

    /// <summary>The files that came with the game, by server.</summary>
    public required IReadOnlyDictionary<string, string> BuiltIn { get; init; }

    /// <summary>Makes a list of a file.</summary>
    public required Func<string, List<T>> Read { get; init; }

    /// <summary>The lists in force; null when the session has forgotten them.</summary>
    public required Func<Dictionary<string, List<T>>?> InForce { get; init; }

    /// <summary>Puts lists in force in place of all others.</summary>
    public required Action<Dictionary<string, List<T>>> Replace { get; init; }

    public required ServerListComplaints Complaints { get; init; }

    private string ServersKey => Key + "_ListCountryCode";

    private int Version
    {
        get => DataManager.GetInt(VersionKey, -1);
        set => DataManager.SetInt(VersionKey, value);
    }

    private List<string> Servers
    {
        get => Utilities.DeserializeObject<List<string>>(DataManager.GetString(ServersKey)) ?? [];
        set => DataManager.SetString(ServersKey, Utilities.SerializeObject(value));
    }

    public string KeyOf(string server) => $"{Key}_{server}";

    /// <summary>The list of the player's server; empty when it has none.</summary>
    public List<T> Own
    {
        get
        {
            // a log-out makes the session forget them, but not this machine
            if (InForce() is null)
                Load();
            return InForce()?.GetValueOrDefault(DataAdmin.ServerCode) ?? [];
        }
    }

    /// <summary>Puts the lists of the last time in force; at the very first start those that came with the game.</summary>
    public void Load()
    {
        var lists = new Dictionary<string, List<T>>();
        Replace(lists);
        if (Version == -1)
        {
            foreach (var (server, file) in BuiltIn)
                Take(lists, server, Assets.LoadTextFileFromResources(file + ".txt"));
            Servers = [.. BuiltIn.Keys];
            Version = BuiltInVersion;
            return;
        }

        if (Servers.Count == 0)
            Log.Error(Complaints.Tag, Complaints.NothingStored);
        foreach (var server in Servers)
            if (Utilities.DeserializeObject<List<T>>(DataManager.GetString(KeyOf(server))) is { } list)
                lists[server] = list;
            else
                Log.Error(Complaints.Tag, string.Format(Complaints.ListMissing, server));
    }

    /// <summary>Fetches newer lists. A server whose list can't be had keeps the old one, and the next log-in asks again.</summary>
    public async Task Update(int version, IReadOnlyDictionary<string, string>? links)
    {
        if (links is not { Count: > 0 })
            Log.Error(Complaints.Tag, Complaints.NoLinks);
        if (InForce() is null)
            Load();
        if (Version >= version || links is not { Count: > 0 })
            return;

        var downloads = GameInstaller.Instance.GetManager<DownloadManager>();
        var complete = true;
        foreach (var (server, link) in links)
        {
            var text = await downloads.DownloadFileWithUrl(link);
            if (text == "")
            {
                Log.Error(Complaints.Tag, string.Format(Complaints.DownloadFailed, server, link));
                complete = false;
                continue;
            }

            // the player may have logged out meanwhile
            if (InForce() is null)
                Load();
            Take(InForce()!, server, text);
            Servers = [.. Servers.Union([server])];
        }

        if (complete)
            Version = version;
    }

    /// <summary>The lines of a file, whatever ends them; empty ones don't count.</summary>
    public static string[] Lines(string text) => text.Replace("\r\n", "\n").Replace('\r', '\n').Split('\n', StringSplitOptions.RemoveEmptyEntries);

    private void Take(Dictionary<string, List<T>> lists, string server, string text)
    {
        lists[server] = Read(text);
        DataManager.SetString(KeyOf(server), Utilities.SerializeObject(lists[server]));
    }
}

/// <summary>What the log says when lists are missing. {0} is the server, {1} the address.</summary>
internal sealed record ServerListComplaints(string Tag, string NothingStored, string ListMissing, string NoLinks, string DownloadFailed);

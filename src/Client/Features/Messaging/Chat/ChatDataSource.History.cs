namespace Duskhollow;

// Joins what this machine has kept with what the service has. What is kept here has no gaps: after a break, new messages are kept only once all those between are there, too.
public sealed partial class ChatDataSource
{
    private const int PAGE_SIZE = 30;

    private readonly Queue<ChatMessageData> _queueChatMessageToSave = [];

    // messages after a gap that may still be filled
    private readonly List<ChatMessageData> apart = [];
    private Task saving = Task.CompletedTask;
    private string ownerId = "";

    // whether nothing is missing between the kept messages and the newest one; if not, up to when nothing is
    private bool joined;
    private DateTime? joinedUntil;
    private int nextServerPage;
    private bool _isNoMoreMessageServerToLoad;
    private bool _isNoMoreMessageLocalDBToLoad;

    // of several attempts to catch up, only the last one goes on
    private readonly Latest attempt = new();

    private bool HasRoom => _isInitialized && (_category != RoomType.Clan || _clanWorld.MyClanId != "");

    /// <summary>Adds a page of the messages that this machine keeps.</summary>
    public void LoadChatMessageInLocalDb(ChatMessageData? currentOldestChatMessageData) =>
        LoadChatMessageFromLocalDataBase(currentOldestChatMessageData, PAGE_SIZE);

    /// <summary>Adds older messages; without an oldest one, all that were written since the room was last up to date.</summary>
    /// <param name="OnLoadMoreChatMessageCb">Always called in the end, with whether there was any.</param>
    public async void LoadMoreChatMessage(ChatMessageData? currentOldestChatMessageData, Action<bool> OnLoadMoreChatMessageCb)
    {
        var added = false;
        try
        {
            // those who wait for a match have no history
            if (_category == RoomType.Matchmaking)
                added = true;
            else if (HasRoom)
                added = currentOldestChatMessageData is null ? await CatchUp() : await LoadOlder(currentOldestChatMessageData);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }

        if (this.Exists())
            OnLoadMoreChatMessageCb(added);
    }

    /// <summary>The connection is a new one: messages may be missing, and there may be older ones again.</summary>
    public void Reconnect()
    {
        if (joined)
            joinedUntil = Arrived > 0 ? _lsChatMessageData[Arrived - 1].time : null;
        joined = _isNoMoreMessageServerToLoad = _isNoMoreMessageLocalDBToLoad = false;
    }

    protected override void LateTick()
    {
        var most = _queueChatMessageToSave.Count == 0 ? 0 : Admin.clientSettingSystemData.setting.globalChatSetting.maxSaveOperationEachProcess;
        if (most <= 0 || !saving.IsCompleted)
            return;
        var batch = new List<ChatMessageData>(most);
        while (batch.Count < most && _queueChatMessageToSave.TryDequeue(out var message))
            batch.Add(message);
        Save(batch);
    }

    private void SaveChatMessage(IEnumerable<ChatMessageData> lsNewMessage)
    {
        if (!joined)
            apart.AddRange(lsNewMessage);
        else if (_chatLocalDatabase is not null)
            foreach (var message in lsNewMessage)
                _queueChatMessageToSave.Enqueue(message);
    }

    private void SaveRest()
    {
        if (_queueChatMessageToSave.Count > 0)
            Save([.. _queueChatMessageToSave]);
        _queueChatMessageToSave.Clear();
    }

    private void Save(List<ChatMessageData> batch)
    {
        var (store, owner, before) = (_chatLocalDatabase!, ownerId, saving);
        saving = Task.Run(async () =>
        {
            await before;
            store.SaveChatMessage(owner, batch);
        });
    }

    private void Forget()
    {
        SaveRest();
        apart.Clear();
        joined = _isNoMoreMessageServerToLoad = _isNoMoreMessageLocalDBToLoad = false;
        joinedUntil = null;
        nextServerPage = 0;
        attempt.Next();
    }

    // page after page, until one reaches back to what is known
    private async Task<bool> CatchUp()
    {
        var (mine, added) = (attempt.Next(), false);
        for (var page = 0; ; page++)
        {
            var records = await Fetch(page);
            // without an answer, the next connection tries it again
            if (records is null || mine.IsOver || !this.Exists())
                return added;
            added |= AddPage(records);
            // the pages that were read before lie elsewhere now, unless this one reaches back to them
            nextServerPage = joinedUntil is null ? page + 1 : Math.Max(nextServerPage, page + 1);
            if (records.Count == 0 || joinedUntil is null || records.Exists(record => TimeOf(record) <= joinedUntil))
                break;
        }

        joined = true;
        // and here from the known ones to the newer ones
        SaveChatMessage(apart.OrderBy(static message => message.time.ToUniversalTime()).ToList());
        apart.Clear();
        return added;
    }

    private async Task<bool> LoadOlder(ChatMessageData oldest)
    {
        var mine = attempt.Current;
        while (!_isNoMoreMessageServerToLoad)
        {
            var records = await Fetch(nextServerPage);
            if (mine.IsOver || !this.Exists())
                return false;
            if (records is null)
                break;
            _isNoMoreMessageServerToLoad = records.Count == 0;
            nextServerPage++;
            // messages that came meanwhile have pushed known ones onto this page
            if (AddPage(records))
                return true;
        }

        return LoadChatMessageFromLocalDataBase(oldest, PAGE_SIZE);
    }

    private bool AddPage(List<MessageEventData> records)
    {
        var added = records.Select(Add).OfType<ChatMessageData>().ToList();
        // from those that are known to the older ones, so that no gap stays should the game end in between
        SaveChatMessage(added.AsEnumerable().Reverse());
        return added.Count > 0;
    }

    private Task<List<MessageEventData>?> Fetch(int page)
    {
        var answer = new TaskCompletionSource<List<MessageEventData>?>();
        _chatController.FetchChatMessage(answer.SetResult, page, _category, _receiverId, DataAdmin.ServerCode);
        return answer.Task;
    }

    private bool LoadChatMessageFromLocalDataBase(ChatMessageData? oldest, int pageSize)
    {
        if (_isNoMoreMessageLocalDBToLoad || _chatLocalDatabase is null || !HasRoom)
            return false;
        var query = new Dictionary<string, string> { ["databaseOwnerId"] = ownerId };
        if (_category == RoomType.Clan)
            query["clanId"] = _clanWorld.MyClanId;
        else if (PartnerId != "")
            query["friendId"] = PartnerId;
        var stored = _chatLocalDatabase.FindOlderChatMessage(_category, oldest?.time, query, pageSize);
        _isNoMoreMessageLocalDBToLoad = stored.Count == 0;
        if (!joined && stored.Count > 0 && (joinedUntil is null || joinedUntil < stored[0].time))
            joinedUntil = stored[0].time;
        return stored.Count(Insert) > 0;
    }
}

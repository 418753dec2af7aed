/*
 * Previews the server-wide chat at home and opens the full chat from there. Setup decides by
 * server and player level whether the preview is there at all, then draws what the manager already
 * holds. After that the manager's OnNewGlobalMsg event drives it, with new messages or with null
 * once they have been read. Both ways run through OnNewGlobalMessageReceive, which merges into
 * _lsPreviewMessage, redraws the rows and takes the badge from the manager's unread count. While
 * that list is nearly empty, rows from the local database fill it.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The newest messages of the server's chat at home, and the way into it.</summary>
public sealed class GlobalChatMenu : Component
{
    private const int MostStored = 100;
    private const int MostCounted = 99;

    [FromTemplate] private SceneObject _notiObj = null!;
    [FromTemplate] private Text _numberNewMsgTxt = null!;
    [FromTemplate] private Button _globalChatBtn = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<GlobalChatPreviewCellView> _globalChatPreviewCellView = null!;

    private readonly List<MessageEventData> _lsPreviewMessage = [];
    private string server = "";

    private static GlobalChatManager _globalChatManager => GameInstaller.Instance.GetManager<GlobalChatManager>();

    /// <summary>Shows the chat of the player's server, if there is one for them.</summary>
    public void Setup()
    {
        var levels = Admin.clientSettingSystemData.setting.globalChatSetting.dictLimitGlobalChatLevel;
        // A server without an entry in the dictionary has no level limit. With a limit of 10,
        // level 9 is kept out and level 10 gets in.
        var here = _globalChatManager.IsEnabled && !(levels.TryGetValue(DataAdmin.ServerCode, out var level) && Admin.playerData.levelData.level < level);
        Object.SetActive(here);
        if (!here)
            return;
        // Messages of the former server must not mix with the new one's; on the same server the
        // list stays, so calling Setup again loses nothing.
        if (server != DataAdmin.ServerCode)
            _lsPreviewMessage.Clear();
        server = DataAdmin.ServerCode;
        _notiObj.SetActive(false);
        // Draws at once, before the fetch below has answered. Even an empty list is of use here,
        // as it still brings up the stored rows.
        OnNewGlobalMessageReceive(_globalChatManager.GetNewestMessageReceivedFromServer());

        // as long as the player's level was too low to read it, only what came live was heard, and nothing made up for a break
        _globalChatManager.GetNumberNewMessageInGlobalChatFirstTime();
    }

    /// <summary>Opens the chat.</summary>
    public void OpenGlobalChat()
    {
        TrackingService.LogEvent(TrackingEventName.BTN_CHAT_GLOBAL);
        var made = Assets.LoadSceneObject(nameof(GlobalChatPopup), UtilityUI.LowPopupContainerTf!);
        made.Get<GlobalChatPopup>()!.SetupInputFieldNative(UtilityUI.LowPopupContainerTf!, Admin.clientSettingSystemData.setting.allNativeKeyboardSetting.global);
        _notiObj.SetActive(false);
        // Raises OnNewGlobalMsg with null, so this preview redraws itself with a count of zero.
        _globalChatManager.ClearNumberNewMsg();
    }

    protected override void OnCreate()
    {
        _globalChatManager.OnNewGlobalMsg += OnNewGlobalMessageReceive;
        _globalChatBtn.Clicked += OpenGlobalChat;
    }

    /// <summary>
    /// The manager's event would otherwise go on calling a destroyed view.
    /// </summary>
    protected override void OnDestroyed() => _globalChatManager.OnNewGlobalMsg -= OnNewGlobalMessageReceive;

    private void OnNewGlobalMessageReceive(IReadOnlyList<MessageEventData>? lsNewMessage)
    {
        // Null or empty leaves the rows as they are, but the badge below is still refreshed. In
        // the merge the new messages come first, so DistinctBy keeps a live copy, which has a
        // time, over a stored one with the same id.
        if (lsNewMessage is { Count: > 0 })
        {
            // what was missed belongs between those that are shown; stored ones have no time, and are the oldest
            MessageEventData[] all =
            [
                .. lsNewMessage.Concat(_lsPreviewMessage)
                    .DistinctBy(static message => message.id)
                    .OrderBy(static message => message.iat, StringComparer.Ordinal)
                    .TakeLast(MostStored),
            ];
            _lsPreviewMessage.Clear();
            _lsPreviewMessage.AddRange(all);
        }

        SetupPreviewChat();
        var unread = _globalChatManager.NumberNewMsg;
        _notiObj.SetActive(unread > 0);
        // 99 is shown as "99", 100 as "99+".
        _numberNewMsgTxt.Value = unread > MostCounted ? $"{MostCounted}+" : unread.ToString(CultureInfo.InvariantCulture);
    }

    private void SetupPreviewChat()
    {
        // One message may have come live before anything was drawn, so a single row still counts
        // as nearly empty. Reverse reads the whole filtered sequence before the first insertion,
        // so the filter doesn't see a list that is changing under it.
        if (_lsPreviewMessage.Count <= 1 && GetNewestMsgSavedInLocalDatabase() is { Count: > 0 } stored)
            _lsPreviewMessage.InsertRange(0, stored.Where(message => !_lsPreviewMessage.Exists(shown => shown.id == message.id)).Reverse());
        _scroller.Show(_lsPreviewMessage, static (row, message) => row.SetData(message), _globalChatPreviewCellView);
        _scroller.NormalizedScrollPosition = 1;
        Box.SetState("silent", _lsPreviewMessage.Count == 0);
    }

    private List<MessageEventData> GetNewestMsgSavedInLocalDatabase()
    {
        var database = GameInstaller.Instance.GetManager<DatabaseController>().GetCurrentDatabaseContext();
        var rows = database.Find<GlobalChatTableItem>("databaseOwnerId = ? AND friendId = ?", [Admin.playerData.playerId, DataAdmin.ServerCode], "time", MostStored);
        return rows.ConvertAll(CreateMessageEventData);
    }

    private static MessageEventData CreateMessageEventData(GlobalChatTableItem row) => new()
    {
        id = row.msgChatId,
        data = { msg = row.message },
        sender = { uid = row.senderId, displayName = row.senderName },
    };
}

/// <summary>A message in one line, after its sender's name.</summary>
public sealed class GlobalChatPreviewCellView : Component
{
    public void SetData(MessageEventData messageData) => Object.Get<Text>()!.Value =
        PlayerText.AsWritten($"{PlayerText.Clean(PlayerText.OneLine(messageData.sender.displayName))}: {PlayerText.Clean(PlayerText.OneLine(messageData.data.msg))}");
}

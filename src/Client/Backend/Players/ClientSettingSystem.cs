namespace Duskhollow;

/// <summary>Fetches the client setting and the table of levels.</summary>
public sealed partial class ClientSettingSystem
{
    private const string settingKey = "meta.ClientSetting";

    // the events that have screens of their own, and what one pays with in them
    private static readonly Dictionary<string, (EventGame Game, string Currency, string? SecondCurrency, string Shop)> events = new()
    {
        [Constant.Halloween2020_Event] = (EventGame.Halloween2020, "PK", "ghostOrb", "halloween"),
        [Constant.Noel2020_Event] = (EventGame.Noel2020, "candy", null, "noel"),
        [Constant.LunaNewYear2021_Event] = (EventGame.LunaNewYear2021, "bronze_coin", "firework", "LunarNewYear"),
        [Constant.Summer2021_Event] = (EventGame.Summer2021, "pearl", null, "summer"),
    };

    private GameManager _gameManager = null!;
    private DataAdmin _dataAdmin = null!;
    private PlayfabManager _playfabManager = null!;

    public void Setup(GameManager gameManager, DataAdmin dataAdmin, PlayfabManager playfabManager)
    {
        _gameManager = gameManager;
        _dataAdmin = dataAdmin;
        _playfabManager = playfabManager;
    }

    /// <summary>Fetches both. What doesn't come or can't be read leaves the old one in force; a key that is missing from an answer is an error.</summary>
    public async Task GetClientSetting()
    {
        var data = await _playfabManager.PlayerService.GetTitleData([settingKey, TitleKey.LevelKey]);
        if (data.IsNullOrEmpty())
            return;
        if (Utilities.DeserializeObject<ClientSetting>(data[settingKey]) is { } setting)
        {
            _dataAdmin.clientSettingSystemData.SetSetting(setting);
            ApiPace.Keep(setting.technicalSetting);
        }

        ParseEventData();

        if (!_dataAdmin.IsUpdateGameData() && DataManager.HasKey(SaveTag.levelConfig)
            && Utilities.DeserializeObject<PlayerLevelConfig>(DataManager.GetString(SaveTag.levelConfig)) is { } known)
        {
            EngineLog.Info("get levelConfig data from cache");
            GlobalData.Set(known);
            return;
        }

        if (Utilities.DeserializeObject<PlayerLevelConfig>(data[TitleKey.LevelKey]) is { } levels)
        {
            GlobalData.Set(levels);
            DataManager.SetString(SaveTag.levelConfig, Utilities.SerializeObject(levels));
            EngineLog.Info("LevelData ok");
        }
    }

    /// <summary>Follows a season, of the year or of the ranks, that has begun or ended since the start. The rest of the setting stays, as the game has written into it.</summary>
    /// <param name="readTables">Reads the tables that come with it; false when they can't be had.</param>
    public async Task FollowSeason(Func<Task<bool>> readTables)
    {
        var answer = await _playfabManager.PlayerService.GetTitleData([settingKey]);
        var setting = _dataAdmin.clientSettingSystemData.setting;
        if (Utilities.DeserializeObject<ClientSetting>(answer?.GetValueOrDefault(settingKey) ?? "") is not { } now || now.gameDataVersion == setting.gameDataVersion || !await readTables())
            return;
        (setting.ongoingEvent, setting.gameDataVersion) = (now.ongoingEvent, now.gameDataVersion);
        ParseEventData();
    }

    /// <summary>Finds out which event of the season runs.</summary>
    public void ParseEventData()
    {
        var ongoing = _dataAdmin.clientSettingSystemData.setting.ongoingEvent;
        var running = _gameManager.eventData;
        var over = Utilities.ConvertDateToInt(Utilities.GetDateTimeFromTimeStamp(ongoing?.endTime ?? 0)) < Utilities.ConvertDateToInt(GameTime.UtcNow);
        if (over || !events.TryGetValue(ongoing?.name ?? "", out var found))
        {
            running.eventGame = EventGame.none;
            running.currencyName1 = running.currencyName2 = running.shopType = "";
            return;
        }

        running.eventGame = found.Game;
        running.currencyName1 = found.Currency;
        running.currencyName2 = found.SecondCurrency ?? running.currencyName2;
        running.shopType = found.Shop;
    }
}

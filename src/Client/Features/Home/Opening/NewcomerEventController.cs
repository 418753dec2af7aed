using System.Globalization;

namespace Duskhollow;

/// <summary>The way to a new player's first quests: a button at home, which a finished quest opens by itself.</summary>
public sealed class NewcomerEventController : Component
{
    private const string SeenMatches = "_saveMatch";

    [FromTemplate] private Button _newcomerBtn = null!;
    [FromTemplate] private Text _txtNewcomerName = null!;
    [FromTemplate] private SceneObject _newcomerNotice = null!;

    [Manager] private FxCurrency _fxCurrency = null!;

    private static DailyData? Daily => GlobalData.Get<DailyData>();

    private HomeController Home => Object.Get<HomeController>()!;

    /// <summary>The one event that is shown: its quests, and how far the player is.</summary>
    private static (NewComerPlayerEventSetting Setting, NewComerPlayerEventData Player)? First =>
        Daily?.dictOngoingNewComerEventSetting?.Values.FirstOrDefault() is { } setting && Daily.dictOngoingNewComerPlayerEventData?.GetValueOrDefault(setting.eventId) is { } player
            ? (setting, player)
            : null;

    /// <summary>Fetches how far the player is, and the quests of events that aren't known yet, and shows the way to them.</summary>
    public async Task GetNewComerEventData()
    {
        var response = await Playfab.ApiService.GetNewComerEventData();
        if (response.HasError || response.result?.data is not { } players || Daily is not { } daily)
            return;
        daily.dictOngoingNewComerPlayerEventData = players;
        var settings = daily.dictOngoingNewComerEventSetting ??= [];
        foreach (var eventId in players.Values.Select(static player => player.eventId).Where(id => !settings.ContainsKey(id)).ToList())
        {
            var answer = await Playfab.ApiService.GetNewComerEventSetting(eventId);
            if (answer.HasError || answer.result?.data is not { lsQuest: { } quests } setting)
                continue;
            for (var i = 0; i < quests.Count; i++)
                quests[i].questIndex = i;

            // the day that is furthest away stands on top
            quests.Reverse();
            settings[eventId] = setting;
        }

        GlobalData.Set(daily);
        if (!this.Exists())
            return;
        ShowName();
        ShowNotice();

        // the first days end while the player is at home, too
        _newcomerBtn.Object.SetActive(First is not null);
        Home.homeManager.panelMenu.UpdateContentSize();
    }

    protected override void OnCreate()
    {
        _newcomerBtn.Object.SetActive(false);
        _newcomerBtn.Clicked += ClickNewcomerEventPopup;
        this.RegisterListener<OnChangeLanguageSignal>(_ => ShowName());
    }

    protected override async void OnFirstFrame()
    {
        _fxCurrency.SetTargetPosition(CurrencyInFx.newcomer_icon, _newcomerBtn);
        await this.Still(GetNewComerEventData());
        if (First is not var (setting, player))
            return;

        // whoever is on his way into the next match, or with his party, isn't there to see it
        if (!Screens.IsCurrentScreen(ScreenGame.Home) || GameInstaller.Instance.GetManager<PWFManager>().IsPWF
            || GameInstaller.Instance.GetManager<VlmMatchmaking>().PlaysOn)
            return;
        ShowFxNewcomerEvent(player);
        CheckShowNewcomerEventPopup(setting, player);
    }

    private void ShowName() => _txtNewcomerName.Value = Utilities.GetLocalize(First?.Setting.eventId ?? "");

    private void ShowNotice() => _newcomerNotice.SetActive(First is var (setting, player) && setting.lsQuest?.Exists(quest => IsClaimable(quest, player)) == true);

    private static bool IsClaimable(NewComerPlayerEventQuest quest, NewComerPlayerEventData player) =>
        !player.dictClaimReward.GetValueOrDefault(FormattableString.Invariant($"quest_{quest.questIndex}"))
        && (quest.questIndex < player.currentQuestIndex || (quest.questIndex == player.currentQuestIndex && player.currentQuestProgress >= quest.nbMatchRequired));

    private void ClickNewcomerEventPopup()
    {
        OpenNewcomerEventPopup(-1);
        TrackingService.LogEvent(TrackingEventName.NEWCOMER_EVENT_CLICKED);
    }

    /// <param name="questClaimableIndex">The quest to show first; -1 for the one that runs.</param>
    private void OpenNewcomerEventPopup(int questClaimableIndex)
    {
        if (First is not var (setting, player))
            return;
        var made = Assets.LoadSceneObject(Constant.PATH_NEWBIE_QUEST_POPUP, UtilityUI.LowPopupContainerTf!);
        var popup = made.Get<NewbieQuestPopup>()!;
        popup.SetData(player, setting, questClaimableIndex);
        popup.CallbackClosePopup += ShowNotice;
        if (!popup.IsClosing)
            Home.PushPopupToStack(popup);
    }

    // a reward that waits brings itself to mind
    private void CheckShowNewcomerEventPopup(NewComerPlayerEventSetting setting, NewComerPlayerEventData player)
    {
        var index = (int)player.currentQuestIndex;
        if (player.currentQuestProgress > 0 && setting.lsQuest?.Find(quest => quest.questIndex == index) is { } quest && IsClaimable(quest, player))
            OpenNewcomerEventPopup(index);
    }

    // a match that has counted flies to the button
    private void ShowFxNewcomerEvent(NewComerPlayerEventData player)
    {
        var key = player.eventId + SeenMatches;
        var progress = (int)player.currentQuestProgress;
        if (progress > DataManager.GetInt(key))
            _fxCurrency.ShowFxNewcomerEvent(null, 1);
        DataManager.SetInt(key, progress);
    }
}

/*
 * Shows the quests that are already stored, then asks the service for fresh ones. The answer isn't
 * handed back to the caller: it arrives through the update event of GlobalData, which draws the
 * quests again. A claim rises from the day's controller to the callback given in SetAction and
 * goes out as a signal, too.
 */
namespace Duskhollow;

/// <summary>The quests of the day. The stars that they bring fly home when it closes.</summary>
public sealed class QuestsMenuController : BasePopup
{
    [FromTemplate] private DailyQuestController _dailyQuestController = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private Action? showFxBattlepassAction;
    private Action<int>? earnBattlepassAction;
    private QuestsTab _tab;

    public void SetAction(Action showFxBattlepassAction, Action<int> earnBattlepassAction) =>
        (this.showFxBattlepassAction, this.earnBattlepassAction) = (showFxBattlepassAction, earnBattlepassAction);

    public async void SetData(QuestsTab tab)
    {
        // Kept for the end of the day, when the callback made in ShowQuests calls SetData again
        // with the same tab.
        _tab = tab;
        _dailyQuestController.Object.SetActive(tab == QuestsTab.DailyQuest);

        // what is known already shows meanwhile
        ShowQuests();
        await GetQuestProgress();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _dailyQuestController.onClaimed += OnClaimedQuestSuccess;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        // The event belongs to GlobalData and outlives the popup; left subscribed, it would go on
        // calling a closed menu.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        showFxBattlepassAction?.Invoke();
    }

    // what comes shows by itself
    private async Task GetQuestProgress()
    {
        _goLoading.SetActive(true);
        await Playfab.PlayerService.ReadQuests();
        // The player may have closed the menu during the read.
        if (_goLoading.Exists())
            _goLoading.SetActive(false);
    }

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(QuestProgress))
            ShowQuests();
    }

    /// <summary>
    /// Stored data may be missing: DailyQuestController.SetData takes null for each of the three.
    /// </summary>
    private void ShowQuests() => _dailyQuestController.SetData(GlobalData.Get<DailyData>(), GlobalData.Get<QuestSetting>(), GlobalData.Get<QuestProgress>(), () => SetData(_tab));

    private void OnClaimedQuestSuccess(string questId, int battlepassPoint)
    {
        earnBattlepassAction?.Invoke(battlepassPoint);
        this.PostEvent(new ClaimedQuestSuccessSignal(questId, battlepassPoint));
    }
}

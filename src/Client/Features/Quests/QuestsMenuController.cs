namespace Duskhollow;

/// <summary>The quests of the day. The stars that they bring fly home when it closes.</summary>
public sealed class QuestsMenuController : BasePopup
{
    [FromTemplate] private DailyQuestController _dailyQuestController = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private Action? showFxBattlepassAction;
    private Action<int>? earnBattlepassAction;

    public void SetAction(Action showFxBattlepassAction, Action<int> earnBattlepassAction) =>
        (this.showFxBattlepassAction, this.earnBattlepassAction) = (showFxBattlepassAction, earnBattlepassAction);

    public async void SetData(QuestsTab tab)
    {
        _dailyQuestController.Object.SetActive(tab == QuestsTab.DailyQuest);
        // what is known already shows meanwhile
        Show(GlobalData.Get<QuestProgress>());
        var progress = await GetQuestProgress();
        if (this.Exists())
            Show(progress);

        void Show(QuestProgress? quests) => _dailyQuestController.SetData(GlobalData.Get<DailyData>(), GlobalData.Get<QuestSetting>(), quests, () => SetData(tab));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _dailyQuestController.onClaimed += OnClaimedQuestSuccess;
    }

    protected override void OnDestroyed() => showFxBattlepassAction?.Invoke();

    // as the service has it now; what is known already will do when it doesn't answer
    private async Task<QuestProgress?> GetQuestProgress()
    {
        _goLoading.SetActive(true);
        var stored = await _gameInstaller.GetManager<PlayfabManager>().PlayerService.GetUserReadOnlyData([PlayFabEquipmentKey.DailyQuestKey], "");
        if (stored.TryGetValue(PlayFabEquipmentKey.DailyQuestKey, out var text) && Utilities.DeserializeObject<DailyQuestRes>(text) is { } quests)
            GlobalData.Set(new QuestProgress
            {
                lsDailyQuest = Utilities.SortQuest(quests.lsQuestRecord ?? []),
                todayBigReward = quests.todayBigReward,
                piggyBankStatus = quests.piggyBank,
            });
        if (_goLoading.Exists())
            _goLoading.SetActive(false);
        return GlobalData.Get<QuestProgress>();
    }

    private void OnClaimedQuestSuccess(string questId, int battlepassPoint)
    {
        earnBattlepassAction?.Invoke(battlepassPoint);
        this.PostEvent(new ClaimedQuestSuccessSignal(questId, battlepassPoint));
    }
}

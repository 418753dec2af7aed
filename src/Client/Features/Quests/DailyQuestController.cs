/*
 * Shows one day's quests together with its gift and its piggy, all drawn from a single
 * QuestProgress that the day's controller keeps. SetData stores that progress and hands it on to
 * the gift panel, the quest list and the piggy panel. A claim starts in a row, which asks the
 * service, marks its quest as claimed and books the rewards, then tells the table. From there the
 * event rises to the day's controller, which redraws the gift and informs its own listeners. Rows
 * hold the status records themselves, so what a row marks is seen by whoever counts the claimed
 * quests.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One day: its quests, the gift for doing enough of them, and the piggy that grows with each.</summary>
public sealed class DailyQuestController : Component
{
    /// <summary>
    /// How far above the lower edge the list ends while the piggy shows; without the piggy
    /// ShowPiggy passes 0.
    /// </summary>
    private const int AbovePiggy = 220;

    [FromTemplate] private QuestBigRewardController _bigReward = null!;
    [FromTemplate] private QuestTableController _questTable = null!;
    [FromTemplate] private SavingPiggyController _savingPiggy = null!;

    private QuestProgress _progress = new();
    private QuestSetting _questSetting = new();
    private DailyData? _dailyData;
    private Action? _cbTimeout;
    /// <summary>
    /// Quest ids in the order in which they are shown. InPlace replaces it only when the set of ids
    /// changes.
    /// </summary>
    private List<string?> order = [];

    /// <summary>A reward was taken: the quest, and the stars that came with it.</summary>
    public event Action<string, int>? onClaimed;

    /// <param name="cbTimeout">Brings the quests of the next day.</param>
    public void SetData(DailyData? dailyData, QuestSetting? questSetting, QuestProgress? questProgress, Action cbTimeout)
    {
        (_dailyData, _questSetting, _cbTimeout) = (dailyData, questSetting ?? new QuestSetting(), cbTimeout);
        // Null progress leaves the list and the gift as they are; the piggy is still judged anew,
        // by the progress kept from before.
        if (questProgress is not null)
        {
            _progress = questProgress;
            ShowBigReward();
            _questTable.SetData(_questSetting, InPlace(_progress.lsDailyQuest ?? []));
        }

        ShowPiggy();
    }

    protected override void OnCreate()
    {
        _questTable.onClaimed += OnClaimQuest;
        _bigReward.onTimeOut += OnTimeOut;
        _savingPiggy.onOpenPig += ShowPiggy;
    }

    // quests don't run away under the hand that takes their rewards; those of another day come in their own order
    private List<QuestStatus> InPlace(List<QuestStatus> quests)
    {
        // With order a, b, c, an update that brings b, c, a has the same ids, so the rows stay a,
        // b, c. One that brings b, c, d is another set, and its own order is taken over.
        List<string?> now = [.. quests.Select(static quest => quest.questId)];
        if (!now.ToHashSet().SetEquals(order))
            order = now;
        // OrderBy is stable, so quests that share an id stay in the order in which they came.
        return [.. quests.OrderBy(quest => order.IndexOf(quest.questId))];
    }

    private void OnClaimQuest(string questId, int battlepassPoint)
    {
        GameInstaller.Instance.GetManager<PlayerState>().Look("QuestRecord", "PassRecord");
        // The row marks its quest as claimed before it raises the event, so the gift's count is
        // made after that mark.
        ShowBigReward();
        onClaimed?.Invoke(questId, battlepassPoint);
    }

    private void ShowBigReward()
    {
        if (_progress.todayBigReward is not null)
            _bigReward.SetData(_dailyData, _progress);
    }

    // without it the quests take its place
    private void ShowPiggy()
    {
        // All three parts must be there, and a null status fails the pattern, too. The
        // null-forgiving marks below rely on this check.
        var isShown = _dailyData is not null && _questSetting.piggyBank is not null && _progress.piggyBankStatus is { status: not DailyQuest.CLAIMED };
        _savingPiggy.Object.SetActive(isShown);
        _questTable.SetTableSize(isShown ? AbovePiggy : 0);
        if (isShown)
            _savingPiggy.SetData(_questSetting.piggyBank!, _progress.piggyBankStatus!);
    }

    private void OnTimeOut() => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("Time out"), _cbTimeout);
}

/// <summary>The quests in a list.</summary>
public sealed class QuestTableController : Component
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<QuestCellView> _cell = null!;

    /// <inheritdoc cref="DailyQuestController.onClaimed"/>
    public event Action<string, int>? onClaimed;

    public void SetData(QuestSetting setting, List<QuestStatus> lsQuestStatus) => _scroller.Show(lsQuestStatus, (row, status) =>
    {
        // A quest that the settings don't know still gets a row, from a bare record that holds
        // only its id.
        var quest = setting.dictQuestById?.GetValueOrDefault(status.questId ?? "") ?? new QuestData { uid = status.questId };
        // An unknown reward arrives as null, which RewardsOf turns into an empty list. The lambda
        // reads onClaimed when a reward is taken, so handlers added after the rows were filled are
        // called as well.
        row.SetData(quest, status, setting.dictQuestReward?.GetValueOrDefault(quest.questRewardId ?? ""), (id, points) => onClaimed?.Invoke(id, points));
    }, _cell);

    /// <summary>Lets it end so far above the lower edge.</summary>
    public void SetTableSize(int bottom) => Box.Write("bottom", bottom.ToString(CultureInfo.InvariantCulture));
}

/// <summary>A quest with what it brings.</summary>
public sealed class QuestCellView : Component
{
    private const string TAG = "QuestCellViewTag";

    [FromTemplate] private SceneObject _rewards = null!;
    [FromTemplate] private Pattern<RewardCell> _rewardCell = null!;
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Image _imgClaim = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Bar _imgProgress = null!;
    [FromTemplate] private Image _imgClaimed = null!;
    [FromTemplate] private SkiaSharp.SKColor _colorClaimed;
    [FromTemplate] private SkiaSharp.SKColor _colorProgress;

    private IReadOnlyList<(string Currency, int Quantity)> rewards = [];
    private QuestStatus questStatus = new();
    private Action<string, int>? _onClaimed;

    public void SetData(QuestData questData, QuestStatus status, QuestRewardData? rewardData, Action<string, int> onClaimed)
    {
        (questStatus, _onClaimed, rewards) = (status, onClaimed, DailyQuest.RewardsOf(rewardData));
        _txtDescription.Value = DailyQuest.Describe(questData);
        _txtProgress.Value = $"{status.progress.ToString("N0", CultureInfo.CurrentCulture)}/{questData.quantity.ToString("N0", CultureInfo.CurrentCulture)}";
        // 3 of 4 gives 0.75, and 5 of 4 stays at 1. A quantity of 0 takes the first branch too, so
        // there is no division by zero; the cast keeps the fraction that whole numbers would drop.
        _imgProgress.Amount = status.progress >= questData.quantity ? 1 : (float)status.progress / questData.quantity;
        // A row can be filled again for another quest, so the cells of the one before have to go
        // first.
        _rewards.DestroyChildren();
        foreach (var (currency, quantity) in rewards)
            _rewardCell.Copy(_rewards).SetData(new RewardData { icon = currency, quantity = quantity }, Assets, false);
        ShowStatus();
    }

    protected override void OnCreate() => _btnClaim.Clicked += BtnClaim_OnClicked;

    /// <summary>
    /// An unfinished quest keeps its button, in the muted colour, so that a press can tell the
    /// player why nothing is given.
    /// </summary>
    private void ShowStatus()
    {
        var isClaimed = questStatus.status == DailyQuest.CLAIMED;
        _btnClaim.Object.SetActive(!isClaimed);
        _imgClaimed.Object.SetActive(isClaimed);
        _imgProgress.Tint = isClaimed ? _colorClaimed : _colorProgress;
        _imgClaim.Tint = questStatus.status == DailyQuest.COMPLETED ? SkiaSharp.SKColors.White : _colorClaimed;
    }

    private async void BtnClaim_OnClicked()
    {
        if (questStatus is not { status: DailyQuest.COMPLETED, questId: { } id } status)
        {
            Notices.Show("Quest_Not_Complete_Yet");
            return;
        }

        // the row may show another quest when the answer comes
        var (taken, onClaimed) = (rewards, _onClaimed);
        // Out of reach while the service answers, so one quest isn't sent twice by a second press.
        // ShowStatus brings it back after a refusal.
        _btnClaim.Object.SetActive(false);
        if (await DailyQuest.Claim(id, false, TAG))
        {
            // Marks the record taken at the press, not the field, which may belong to another
            // quest by now.
            status.status = DailyQuest.CLAIMED;
            DailyQuest.Earn(taken, Object);
            Sounds.PlaySound(AUDIOLIST.get_gold);
            // The points are the sum of all quantities: 100 gold and 5 gems report 105.
            onClaimed?.Invoke(id, taken.Sum(static reward => reward.Quantity));
        }

        if (this.Exists())
            ShowStatus();
    }
}

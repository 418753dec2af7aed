/*
 * Draws one day of the newcomer quests and lets the player claim its rewards. SetData resets the
 * reused row to its locked look, builds the rewards and then picks one state: claimed, still to
 * come, claimable or running. A claim goes to the server, and the answer is noted in the event
 * data that the row was given, so a later SetData with that data shows the day as claimed.
 * NewbieQuestItem draws a single reward and opens its preview.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One of the first days: some matches, and what they bring.</summary>
public sealed class NewbieQuestRow : CellView
{
    private const string BG_CLAIM_ID = "bg_claimable";
    private const string BG_NORMAL_ID = "bg_not_claimable";
    private const string BTN_DISABLE = "grayBtn";
    private const string BTN_ENABLE = "button_yellow";
    private const float WaitingAlpha = 0.5f;

    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Image _bg = null!;
    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private SceneObject _lockObject = null!;
    [FromTemplate] private SceneObject _unLockObject = null!;
    [FromTemplate] private SceneObject _alreadyClaimedObject = null!;
    [FromTemplate] private SceneObject _progressObject = null!;
    [FromTemplate] private SceneObject _fxProgress = null!;
    [FromTemplate] private Bar _fillProgress = null!;
    [FromTemplate] private Button _claimBtn = null!;
    [FromTemplate] private Image _claimBtnImg = null!;
    [FromTemplate] private Pattern<NewbieQuestItem> _newbieRewardCellPrefab = null!;
    [FromTemplate] private Box _container = null!;
    [FromTemplate] private float _scaleSize;
    [FromTemplate] private float _timeScale;

    /// <summary>
    /// The cells now in _container, kept so that their shine can be switched along with the state.
    /// </summary>
    private readonly List<NewbieQuestItem> _lsItem = [];
    private NewComerPlayerEventQuest _quest = new();
    private NewComerPlayerEventData _playerEventData = new();
    /// <summary>
    /// Decides whether a tap claims. The button itself stays tappable, so that a tap too early can
    /// be answered with a notice.
    /// </summary>
    private bool _isAbleToClaimQuest;

    /// <summary>
    /// Key into dictClaimReward, written the same way under any language setting.
    /// </summary>
    private string QuestKey => FormattableString.Invariant($"quest_{_quest.questIndex}");

    /// <param name="questTheDayBefore">None for the first day.</param>
    public void SetData(NewComerPlayerEventQuest quest, NewComerPlayerEventData playerEventData, NewComerPlayerEventQuest? questTheDayBefore)
    {
        (_quest, _playerEventData) = (quest, playerEventData);
        _txtTime.Value = Utilities.GetLocalize("Day") + quest.activeDayRequired.ToString(CultureInfo.InvariantCulture);
        // Reset comes before the states, which only change what differs from the locked look; the
        // rewards are built before them because the claimable state lights each one.
        Reset();
        ShowRewards();
        var (current, progress) = ((int)playerEventData.currentQuestIndex, playerEventData.currentQuestProgress);
        // Tested first, since a claimed day would otherwise pass for claimable below. A missing
        // key counts as not claimed.
        if (playerEventData.dictClaimReward.GetValueOrDefault(QuestKey))
        {
            SetUIAsAlreadyClaimed();
            return;
        }

        if (current < quest.questIndex)
        {
            // True only when the day before is the current quest and already has its matches. With
            // current 2 and 3 of 3 matches played, quest 3 says that it opens next day, while
            // quest 4 shows a count of 0.
            var isNext = questTheDayBefore is not null && questTheDayBefore.questIndex == current && progress >= questTheDayBefore.nbMatchRequired;
            _txtProgress.Value = isNext ? Utilities.GetLocalize("QUEST_OPEN_NEXT_DAY") : Matches(0);
            return;
        }

        SetActiveProgressObjectGroup(true);
        _lockObject.SetActive(false);
        ShowUnlockOnce();
        // The progress belongs to the current quest alone, so an earlier day counts as fulfilled
        // by its index.
        if (current > quest.questIndex || progress >= quest.nbMatchRequired)
        {
            SetUiAsAvaiableToClaim();
            return;
        }

        // A running day has the same background as a claimable one, but the button keeps the grey
        // look from Reset and a tap only brings the notice.
        _bg.Sprite = Icon(BG_CLAIM_ID);
        _txtProgress.Value = Matches(progress);
        _fillProgress.Value = quest.nbMatchRequired > 0 ? (float)(progress / quest.nbMatchRequired) : 1;
        _fxProgress.SetActive(true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _claimBtn.Clicked += ClickToClaimReward;
    }

    private static string Icon(string id) => Assets.GetIcon(id);

    private string Matches(double count) => string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("MATCH")}: {count}/{_quest.nbMatchRequired}");

    // a row is used for one day after the other
    private void Reset()
    {
        _isAbleToClaimQuest = false;
        _bg.Sprite = Icon(BG_NORMAL_ID);
        _claimBtnImg.Sprite = Icon(BTN_DISABLE);
        // The pulse has to stop before the scale is set back, or it would go on changing it.
        _claimBtnImg.StopTweens();
        _claimBtnImg.Scale = new(1, 1);
        _claimBtn.Alpha = WaitingAlpha;
        _claimBtn.Interactable = true;
        _alreadyClaimedObject.SetActive(false);
        _unLockObject.SetActive(false);
        _fxProgress.SetActive(false);
        _loadingObj.SetActive(false);
        SetActiveProgressObjectGroup(false);
        _lockObject.SetActive(true);
    }

    private void ShowRewards()
    {
        // The cells and the list are emptied together; otherwise the list would still hold
        // destroyed cells of the day shown before.
        _container.Object.DestroyChildren();
        _lsItem.Clear();
        foreach (var currency in _quest.lsRewardCurrency ?? [])
            Add(currency.currencyId, currency.quantity);
        foreach (var item in _quest.lsRewardItem ?? [])
            Add(item.itemId, item.quantity);

        // Fractions of a quantity are cut off, so 2.9 shows as 2.
        void Add(string id, double quantity)
        {
            var cell = _newbieRewardCellPrefab.Copy(_container);
            cell.SetData(id, (int)quantity);
            _lsItem.Add(cell);
        }
    }

    // each day says once that it has opened
    private void ShowUnlockOnce()
    {
        // Stores the highest opened index under the event's id. The default of -1 lets quest 0
        // announce itself; once 3 is stored, quests 0 to 3 stay silent.
        if (DataManager.GetInt(_playerEventData.eventId, -1) >= _quest.questIndex)
            return;
        _unLockObject.SetActive(true);
        DataManager.SetInt(_playerEventData.eventId, _quest.questIndex);
    }

    private void SetActiveProgressObjectGroup(bool isActive)
    {
        _progressObject.SetActive(isActive);
        _claimBtn.Object.SetActive(isActive);
    }

    private void SetUiAsAvaiableToClaim()
    {
        _isAbleToClaimQuest = true;
        _bg.Sprite = Icon(BG_CLAIM_ID);
        _claimBtnImg.Sprite = Icon(BTN_ENABLE);
        _claimBtn.Alpha = 1;
        _claimBtnImg.ScaleTo(_scaleSize, _timeScale).Loop(andBack: true);
        // Bar and count are set to full without looking at the progress, which for an earlier day
        // belongs to another quest.
        _fillProgress.Value = 1;
        _fxProgress.SetActive(false);
        _txtProgress.Value = Matches(_quest.nbMatchRequired);
        foreach (var item in _lsItem)
            item.SetActiveClaimFx(true);
    }

    private void SetUIAsAlreadyClaimed()
    {
        // After a claim the row still has its claimable look, so Reset ends the pulse, clears the
        // flag and hides the button before the claimed mark appears.
        Reset();
        _lockObject.SetActive(false);
        _alreadyClaimedObject.SetActive(true);
        _txtProgress.Value = "";
        foreach (var item in _lsItem)
            item.SetActiveClaimFx(false);
    }

    private async void ClickToClaimReward()
    {
        if (!_isAbleToClaimQuest)
        {
            Notices.Show("investment_mission_not_qualify");
            return;
        }

        // the row may show another day when the answer comes
        var (quest, key, player) = (_quest, QuestKey, _playerEventData);
        // Keeps a second tap from sending another claim while the first is on its way.
        _claimBtn.Interactable = false;
        _loadingObj.SetActive(true);
        var response = await Playfab.ApiService.ClaimNewComerReward(player.eventId, quest.questIndex);
        // Without granted data nothing is marked. The flag stays set and the button comes back
        // below, so the player can try again.
        if (!response.HasError && response.result?.data is { } granted)
        {
            player.dictClaimReward[key] = true;
            GlobalData.Set(GlobalData.Get<DailyData>());
            Popups.ShowGrantedReward(granted);
            WearSkins(quest);
        }

        // If the row is gone or shows another quest by now, its looks are left alone; SetData has
        // already reset the spinner and the button for the new one.
        if (!this.Exists() || _quest != quest)
            return;
        _loadingObj.SetActive(false);
        _claimBtn.Interactable = true;
        if (player.dictClaimReward.GetValueOrDefault(key))
            SetUIAsAlreadyClaimed();
    }

    private static void WearSkins(NewComerPlayerEventQuest quest)
    {
        var inventory = GameInstaller.Instance.GetManager<InventoryManager>();
        // Looks up each skin reward in the inventory's list. Other rewards and unknown ids give
        // null, which OfType drops.
        var won = (quest.lsRewardItem ?? []).Select(item => inventory.lsItemSkins.Find(skin => Utilities.IsSkinReward(item.itemId) && skin.item_id == item.itemId)).OfType<ItemSkin>().ToList();
        if (won.Count > 0)
        {
            inventory.EquipListSkin(won);
            inventory.EquipSetSkin();
        }

        // Logged for each successful claim, with or without a skin, and counted from 1: quest 0 is
        // reported as 1.
        TrackingService.LogEvent(FormattableString.Invariant($"{TrackingEventName.NEWCOMER_EVENT_CLAIM}{quest.questIndex + 1}"));
    }
}

/// <summary>One thing that a day brings. A tap shows it more closely.</summary>
public sealed class NewbieQuestItem : Component
{
    /// <summary>
    /// 365 days of 86400 seconds.
    /// </summary>
    private const long Year = 31536000;

    /// <summary>
    /// Parts of ids, matched anywhere in the id and with regard to case. Such rewards are shown
    /// with a duration of a year instead of their quantity.
    /// </summary>
    private static readonly string[] lasting = ["frame_", "badge_", "clan_badge", "tag_", "ingame_bubble_chat", "join_room_effect"];

    [FromTemplate] private RewardCellView _rewardCellViewController = null!;
    [FromTemplate] private SceneObject _claimAbleFx = null!;
    [FromTemplate] private Button _btnPreview = null!;

    private EventProgressRewardData reward = new();

    public void SetData(string itemId, int quantity)
    {
        reward = new() { itemId = itemId, quantity = quantity };
        SetActiveClaimFx(false);
        // Skins are tested first, so a skin whose id happens to contain one of the parts above is
        // still shown as a skin.
        if (Utilities.IsSkinReward(itemId))
            _rewardCellViewController.SetData(itemId);
        else if (lasting.Any(itemId.Contains))
            _rewardCellViewController.SetItemWithDurationData(itemId, Year, false);
        else
            _rewardCellViewController.SetData(itemId, quantity);
    }

    /// <summary>Lets it shine while it can be taken.</summary>
    public void SetActiveClaimFx(bool isActive) => _claimAbleFx.SetActive(isActive);

    /// <summary>
    /// The handler reads the field at the moment of the tap, so it previews whatever SetData stored
    /// last.
    /// </summary>
    protected override void OnCreate() => _btnPreview.Clicked += () => EventScreens.Preview(Constant.PATH_SMALL_EVENT_REWARD_POPUP, [reward]);
}

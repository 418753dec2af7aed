/*
 * Shows the quests that a clan's members fill together, and lets those who may decide claim
 * rewards and raise the clan's level. SetData draws everything from `ClanScreens.World` and runs
 * again whenever the clan's info changes. Claiming and upgrading follow one path: check the right
 * to act, show the loading sign, call the service, and on success read the clan anew and redraw.
 * Each InfoClanQuestRow draws one quest for the current level and hands its id back when the claim
 * button is clicked.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The older quests of a clan: what all members do together for its next level. Only developers find the way here.</summary>
public sealed class QuestClanPopup : BasePopup
{
    private const string TAG = "QuestClanPopupTag";

    [FromTemplate] private InfoClanRow _infoClanRow = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<InfoClanQuestRow> _itemView = null!;
    [FromTemplate] private Bar _clanLevelProgress = null!;
    [FromTemplate] private Text _levelTxt = null!;
    [FromTemplate] private Text _upgradeLevelTxt = null!;
    [FromTemplate] private Text _progressTxt = null!;
    [FromTemplate] private Text _gemUpgrade = null!;
    [FromTemplate] private Button _upgradeBtn = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    public void SetData()
    {
        // A player without a clan leaves the popup as the template has it.
        if (ClanScreens.World.clanInfo is not { } clan)
            return;
        // The bar stops at 1 even when exp has run past `nextLevel`, and is full when there is no
        // `nextLevel` to divide by.
        _clanLevelProgress.Value = clan.nextLevel > 0 ? Math.Min(1, (float)clan.exp / clan.nextLevel) : 1;
        _progressTxt.Value = $"{clan.exp:N0} / {clan.nextLevel:N0}";
        // The price stands with the level that the clan has now, not the one it would reach; a
        // level missing from the table shows 0.
        _gemUpgrade.Value = Utilities.FormatNumberWithCommas(ClanWorld.GetLevel(clan.level)?.upgradePrice ?? 0);
        _levelTxt.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {clan.level}");
        _upgradeLevelTxt.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {clan.level + 1}");
        // Looks at exp alone. The highest level, the gems in the fund and the player's role are
        // checked on the click, where each can give its own message.
        _upgradeBtn.Interactable = clan.exp >= clan.nextLevel;
        // A quest without points at this level isn't part of it and is left out. After an upgrade
        // the list can therefore hold other quests.
        _scroller.Show(
            ClanScreens.World.clanQuestSettings.FindAll(quest => InfoClanQuestRow.PointsFor(quest, clan.level) > 0),
            (row, quest) => row.SetData(quest, clan.level, OnClaimQuest),
            _itemView);
        _infoClanRow.SetData();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _upgradeBtn.Clicked += OnUpgradeClanLevel;
        ClanScreens.World.notifyWhenInfoChange.Add((SetData, Object));
    }

    /// <summary>
    /// The row calls this with its quest's id; the service has the last word on whether the claim
    /// counts.
    /// </summary>
    private async void OnClaimQuest(string questId)
    {
        if (!MayAct())
            return;
        _goLoading.SetActive(true);
        if (await ClanScreens.Service.ClaimClanQuest(ClanScreens.World.MyClanId, questId))
        {
            Log.Info(TAG, "Claim success id quest: " + questId);
            await Refresh();
        }

        // Runs after success and failure alike, but only while the popup is still there.
        if (this.Exists())
            _goLoading.SetActive(false);
    }

    private async void OnUpgradeClanLevel()
    {
        if (!MayAct() || ClanScreens.World.clanInfo is not { } clan)
            return;
        // A clan is at the top when the table has no entry for the level after its own: at level
        // 10, entry 11 must exist.
        if (ClanWorld.GetLevel(clan.level + 1) is null)
        {
            Notices.Show("CLAN_LEVEL_ALREADY_MAX");
            return;
        }

        // Uses the same entry as the price on show. If that entry is missing, the comparison with
        // null is false and the upgrade goes on to the service.
        if (clan.gemFund < ClanWorld.GetLevel(clan.level)?.upgradePrice)
        {
            Refuse("NotEnoughGemsInFund");
            return;
        }

        _goLoading.SetActive(true);
        // Null means that the service didn't raise the level; the numbers on show then stay as
        // they are.
        if (await ClanScreens.Service.LevelUpClan() is not null)
            await Refresh();
        if (this.Exists())
            _goLoading.SetActive(false);
    }

    private async Task Refresh()
    {
        // Draws only after a successful read, and only if the popup has outlived the wait.
        if (await ClanScreens.ReadAnew() && this.Exists())
            SetData();
    }

    /// <summary>
    /// Tells the player why nothing happens as well as giving the answer, so it belongs at the
    /// start of an action and not in code that merely draws.
    /// </summary>
    private static bool MayAct()
    {
        if (!ClanScreens.MayDecide)
            Refuse("mayor_elder_upgrade_village");
        return ClanScreens.MayDecide;
    }

    private static void Refuse(string key) => Popups.ShowPopupGenericError(Utilities.GetLocalize(key));
}

/// <summary>One of the older quests.</summary>
public sealed class InfoClanQuestRow : CellView
{
    // the button's last part marks what was taken
    private const int TakenMark = 2;

    private static readonly SKColor open = new(255, 235, 4);
    private static readonly SKColor done = new(0, 255, 0);

    [FromTemplate] private Text _questName = null!;
    [FromTemplate] private Text _questDescription = null!;
    [FromTemplate] private Text _questProgressTxt = null!;
    [FromTemplate] private Text _questReward = null!;
    [FromTemplate] private Text _questGemReward = null!;
    [FromTemplate] private Bar _questProgress = null!;
    [FromTemplate] private Image _questIcon = null!;
    [FromTemplate] private string _finishQuestIcon = "";
    [FromTemplate] private Button _claimQuestBtn = null!;

    private string questId = "";
    private Action<string>? ClaimQuest;

    /// <summary>What a quest asks for at a level; 0 when it isn't one of that level.</summary>
    public static int PointsFor(ClanQuestSetting quest, int level) => quest.target.Find(target => target.level == level)?.point ?? 0;

    /// <summary>
    /// May be called again with another quest; the id and callback are replaced along with the
    /// looks, so the button claims the quest that is on show.
    /// </summary>
    public void SetData(ClanQuestSetting quest, int level, Action<string> claimCallback)
    {
        (questId, ClaimQuest) = (quest.questId, claimCallback);
        var point = PointsFor(quest, level);
        // Without the first test, a quest with no target at this level would count as full at 0 of
        // 0 points.
        var isFull = point > 0 && quest.currentQuestPoints >= point;
        _questDescription.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(quest.name), point.ToString(CultureInfo.InvariantCulture));
        // With 30 of 50 points the bar stands at 0.6 and the text reads "30 / 50"; 60 points keep
        // the bar at 1, while the text still says 60.
        _questProgress.Value = point < 1 ? 0 : Math.Min(1, (float)quest.currentQuestPoints / point);
        _questProgressTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{quest.currentQuestPoints} / {point}");
        _questIcon.Sprite = isFull ? _finishQuestIcon : "icon_quests";
        _questName.Color = isFull ? done : open;
        _questProgressTxt.Color = isFull ? done : SKColors.White;
        _questReward.Value = "+" + Amount(GlobalData.Get<ClanQuestExpSetting>()?.clanQuestExpSetting);
        _questGemReward.Value = "+" + Amount(GlobalData.Get<ClanQuestRewardSetting>()?.clanQuestRewardSetting);
        // Full points aren't enough: the status must be Finished too, so a quest already claimed
        // can't be claimed again from here.
        _claimQuestBtn.Interactable = isFull && quest.currentQuestStatus == ClanQuestStatus.Finished;
        _claimQuestBtn.Object.Children[TakenMark].SetActive(isFull && quest.currentQuestStatus == ClanQuestStatus.Claimed);

        // The tables are keyed by quest id and then by the level written as text, such as "3". A
        // missing table, quest or level gives 0.
        string Amount(Dictionary<string, Dictionary<string, int>>? table) =>
            Utilities.FormatNumberWithCommas(table?.GetValueOrDefault(quest.questId)?.GetValueOrDefault(level.ToString(CultureInfo.InvariantCulture)) ?? 0);
    }

    /// <summary>
    /// Connected once for the life of the row and reads the fields at the click, so repeated
    /// SetData calls don't add further handlers.
    /// </summary>
    protected override void OnCreate() => _claimQuestBtn.Clicked += () => ClaimQuest?.Invoke(questId);
}

/*
 * Draws one level of the pass as a number and three reward cells, one for each track. The group
 * hands the same level data, player level and callback to its cells, and each cell picks its own
 * reward by the track's key. A tap goes back through PassRewardTapped together with the reason why
 * the reward is still closed, so the receiver needn't work that out.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Runs for a tap on a reward.</summary>
/// <param name="track">"free", "premium_1" or "premium_2".</param>
/// <param name="ground">What lies behind its picture.</param>
/// <param name="description">Why it can't be taken yet.</param>
public delegate void PassRewardTapped(ItemRewardBattlePass reward, int level, string track, string ground, string description);

/// <summary>One level of the pass with its rewards.</summary>
public sealed class BattlePassGroupCellView : Component
{
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Image _levelBg = null!;
    [FromTemplate] private BattlePassItemCellView _freeCell = null!;
    [FromTemplate] private BattlePassItemCellView _packCell1 = null!;
    [FromTemplate] private BattlePassItemCellView _packCell2 = null!;

    public void SetData(int levelTotal, BattlePassData data, PassRewardTapped cbClaim)
    {
        _txtLevel.Value = data.Level.ToString("0", CultureInfo.CurrentCulture);
        // The level's picture follows the free track alone: it is gray when that reward can't be
        // claimed or the level has none.
        _levelBg.Sprite = Assets.GetIcon(data.Reward.GetValueOrDefault("free")?.CanClaim == true ? "Icon_level" : "Icon_level_Gray");
        _freeCell.SetData(levelTotal, data, "free", cbClaim);
        _packCell1.SetData(levelTotal, data, "premium_1", cbClaim);
        _packCell2.SetData(levelTotal, data, "premium_2", cbClaim);
    }
}

/// <summary>One reward of a level: closed, to be taken, or taken.</summary>
public sealed class BattlePassItemCellView : Component
{
    [FromTemplate] private Image _imgFrame = null!;
    [FromTemplate] private Image _iconReward = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate] private Image _iconLock = null!;
    [FromTemplate] private SceneObject _rewardIcon = null!;
    [FromTemplate] private SceneObject _objClaimed = null!;
    [FromTemplate] private Button _btnClaim = null!;

    private PassReward picture = null!;
    private BattlePassData _data = new();
    private ItemRewardBattlePass _reward = new();
    private string _typeReward = "";
    private PassRewardTapped? _cbClaim;
    private int _levelTotal;

    public void SetData(int levelTotal, BattlePassData data, string typeReward, PassRewardTapped cbClaim)
    {
        (_levelTotal, _data, _typeReward, _cbClaim) = (levelTotal, data, typeReward, cbClaim);
        _reward = data.Reward.GetValueOrDefault(typeReward) ?? new ItemRewardBattlePass();
        // A track may have nothing at this level. The cell is then hidden and the rest skipped,
        // and since SetActive runs on each call, a cell that was hidden comes back with its next
        // reward.
        Object.SetActive(_reward.Currency != "");
        if (_reward.Currency == "")
            return;
        picture.Show(_reward.Currency, _reward.Quantity);
        // CanClaim decides first: without it only the lock shows, whatever IsClaim says. With it
        // the lock goes, and IsClaim chooses between the claimed mark and the reward icon.
        _iconLock.Object.SetActive(!_reward.CanClaim);
        _objClaimed.SetActive(_reward is { CanClaim: true, IsClaim: true });
        _rewardIcon.SetActive(_reward is { CanClaim: true, IsClaim: false });
    }

    protected override void OnCreate()
    {
        picture = new PassReward(_iconReward, _imgFrame, _txtQuantity);
        // Reads the fields at the tap, so it needs no new handler after SetData. For a closed
        // reward with the player at level 8, level 5 or 8 gives "not_unlock_battle_pass" and level
        // 9 gives "not_enough_level_battle_pass"; a reward that can be claimed gives an empty
        // text.
        _btnClaim.Clicked += () => _cbClaim?.Invoke(_reward, (int)_data.Level, _typeReward, _imgFrame.Sprite, Description());
    }

    // below the player's level only the premium pass is missing
    private string Description() =>
        _reward.CanClaim ? "" : Utilities.GetLocalize(_data.Level <= _levelTotal ? "not_unlock_battle_pass" : "not_enough_level_battle_pass");
}

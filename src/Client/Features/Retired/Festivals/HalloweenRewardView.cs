/*
 * One outfit of the orb roulette, with a mark for each shard the player has. SetData gives it the
 * season's shared counts and its prize, the roulette flashes its gold frame in passing, and
 * CheckCanClaim books the shard when the roulette stops here. The shard count lives only in the
 * shared dictionary and is read anew each time, so it outlasts a new call of SetData.
 */
namespace Duskhollow;

/// <summary>An outfit that comes in three shards.</summary>
public sealed class HalloweenRewardView : Component
{
    private const float StampSize = 6;

    [FromTemplate] private SceneObject _checkObj = null!;
    [FromTemplate] private Image[] _checks = null!;
    [FromTemplate] private Image _rewardImg = null!;
    [FromTemplate] private SceneObject _ownedTxt = null!;
    [FromTemplate] private SceneObject _goldImg = null!;
    [FromTemplate] private SceneObject _choosedObj = null!;
    [FromTemplate] private Image _genderImg = null!;
    [FromTemplate] private Image _categoryImg = null!;
    /// <summary>
    /// How many shards make the outfit. It comes from the template, as do the marks in _checks.
    /// </summary>
    [FromTemplate] private int _maxShards;

    private GhostOrbReward _rewardData = new();
    private Dictionary<string, long> _dictHalloweenItems = [];
    /// <summary>
    /// Made at the first SetData, reused by later ones and disposed of with the view.
    /// </summary>
    private SkinPicture? picture;

    private string Shard => _rewardData.type ?? "";

    /// <summary>
    /// Not stored: after CheckCanClaim has written the dictionary, the next read already has the
    /// new shard in it.
    /// </summary>
    private long Shards => _dictHalloweenItems.GetValueOrDefault(Shard);

    /// <param name="items">What the player has of everything in this season. Shards are counted there, too.</param>
    public void SetData(Dictionary<string, long> items, GhostOrbReward reward)
    {
        (_dictHalloweenItems, _rewardData) = (items, reward);
        (picture ??= new SkinPicture(_rewardImg)).Show(SkinPicture.IconOf(reward.skinId ?? ""));
        // With two shards, marks 0 and 1 are on and the rest are off.
        for (var i = 0; i < _checks.Length; i++)
            _checks[i].Object.SetActive(i < Shards);
        ShowOwned(Shards >= _maxShards);
        _goldImg.SetActive(false);
        _choosedObj.SetActive(false);
        if (GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == reward.skinId) is not { } skin)
            return;
        _genderImg.Sprite = "kind/" + skin.gender;
        _categoryImg.Sprite = "kind/" + skin.item_type;
    }

    public void ShowGoldFrame()
    {
        Sounds.PlaySound("roulette_spin");
        _goldImg.SetActive(true);
    }

    public void HideGoldFrame() => _goldImg.SetActive(false);

    /// <summary>Adds a shard. True when that was the last one: then the outfit is the player's.</summary>
    public bool CheckCanClaim(InventoryManager inventory)
    {
        // A kind that was never won counts as zero, so its first shard makes 1.
        _dictHalloweenItems[Shard] = Shards + 1;
        // Shards beyond the last mark are counted but have no mark to stamp. The second shard
        // stamps mark 1, which starts at six times its size and shrinks into place.
        if (Shards <= _checks.Length)
        {
            var mark = _checks[(int)Shards - 1];
            mark.Object.SetActive(true);
            mark.Scale = new(StampSize, StampSize);
            mark.ScaleTo(1, 1).Ease(Ease.OutBack);
        }

        Sounds.PlaySound("roulette_choose");
        _choosedObj.SetActive(true);
        // Equal, not "at least", so the unlock happens once. With a maximum of three, the third
        // shard unlocks the outfit and a fourth returns false.
        if (Shards != _maxShards)
            return false;
        // Unlocked at once, before the routine, so the outfit does not depend on the animation
        // being played to its end.
        inventory.UnlockSkinById(_rewardData.skinId ?? "");
        Start(ShowRewardSkinClaimed);
        return true;
    }

    protected override void OnDestroyed() => picture?.Dispose();

    private void ShowOwned(bool isOwned)
    {
        _ownedTxt.SetActive(isOwned);
        _checkObj.SetActive(!isOwned);
    }

    private async Task ShowRewardSkinClaimed(Routine routine)
    {
        // Leaves the last mark visible for a second before the marks give way to the owned text.
        await routine.Seconds(1);
        ShowOwned(true);
        if (GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == _rewardData.skinId) is { } skin)
            Assets.LoadSceneObject(Constant.PATH_REWARDS_POPUP, UtilityUI.canvasOverlayTf!).Get<RewardsPopup>()!.SetDataSkin([skin], "");
    }
}

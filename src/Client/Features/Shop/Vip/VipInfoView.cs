/*
 * Fills one page of the VIP popup from a level's record: fragments, perks and the avatar frame.
 * SetData does it all, with a local helper for the fragments and Fill for texts that carry a
 * number. The template's lists are matched by index, so their order must agree with the code. Each
 * call sets or clears what the one before has left, so a view can be filled again.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What one VIP level gives at once, and what it gives every day.</summary>
public sealed class VipInfoView : CellView
{
    /// <summary>From this level on there are no adverts in the menu either.</summary>
    private const int NoAdsLevel = 4;

    [FromTemplate] private Text _txtRewards = null!;
    [FromTemplate] private List<SceneObject> _goFragments = [];
    [FromTemplate] private List<Image> _imgFragments = [];
    [FromTemplate] private List<Text> _txtFragments = [];
    [FromTemplate] private Box _tfFrame = null!;
    [FromTemplate] private List<SceneObject> _goPerks = [];

    // the heading, then a line for each
    [FromTemplate] private List<Text> _txtPerks = [];

    /// <param name="isReached">Whether the player has these benefits already.</param>
    public void SetData(VipModel vipModel, AssetsManager assetsManager, bool isReached)
    {
        Box.SetState("own", isReached);
        _txtRewards.Value = Fill("vip_rewards_desc", vipModel.level);
        _txtPerks[0].Value = Fill("vip_perks_desc", vipModel.level);
        Fragments(0, "fragcommon", vipModel.fragCommon);
        Fragments(1, "fragrare", vipModel.fragRare);
        Fragments(2, "fragepic", vipModel.fragEpic);
        // The position of an entry picks its row in the template, and null hides that row, so
        // entries can't be left out or moved: the third is null at each level to keep its place.
        // The percentages are stored as fractions, 0.15 for 15.
        string?[] perks =
        [
            vipModel.removeAds > 0 ? Utilities.GetLocalize("vip_reward_7") : null,
            Utilities.GetLocalize("vip_reward_1"),
            null,
            Fill("vip_reward_3", vipModel.incDailyGoldLimitByPercent * 100),
            Fill("vip_reward_4", vipModel.incRewardGoldByPercent * 100),
            Fill("vip_reward_5", vipModel.incGameRewardExpByPercent * 100),
            Fill("vip_reward_6", vipModel.reportTicket),
            vipModel.level >= NoAdsLevel ? Utilities.GetLocalize("vip_reward_8") : null,
        ];
        // Text 0 is the heading, so perk i writes text i + 1: eight perks need eight rows and nine
        // texts.
        for (var i = 0; i < perks.Length; i++)
        {
            _goPerks[i].SetActive(perks[i] is not null);
            _txtPerks[i + 1].Value = perks[i] ?? "";
        }

        // Takes away the frame of an earlier call; otherwise a second one would be put on top of
        // it.
        _tfFrame.Object.DestroyChildren();
        _tfFrame.Object.SetActive(!string.IsNullOrEmpty(vipModel.frame));
        if (!string.IsNullOrEmpty(vipModel.frame))
            assetsManager.LoadSkinPrefab(vipModel.frame, _tfFrame.Object);

        // The place is the index in all three fragment lists; an amount of 0 hides the whole
        // entry.
        void Fragments(int place, string icon, int amount)
        {
            _goFragments[place].SetActive(amount > 0);
            _imgFragments[place].Sprite = assetsManager.GetIcon(icon);
            _txtFragments[place].Value = amount.ToString("N0", CultureInfo.CurrentCulture);
        }
    }

    /// <summary>
    /// Rounding hides the remainders of the multiplication, so 7.000000000000001 reads 7. The
    /// decimal sign is a point in each language, unlike in the fragment amounts, which follow the
    /// current culture.
    /// </summary>
    private static string Fill(string key, double value) => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), Math.Round(value, 2).ToString(CultureInfo.InvariantCulture));
}

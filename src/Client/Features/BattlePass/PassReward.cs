using System.Globalization;

namespace Duskhollow;

/// <summary>The picture of something that the pass gives, on the ground of its rarity.</summary>
public sealed class PassReward(Image icon, Image frame, Text quantity)
{
    /// <summary>The track that everybody has.</summary>
    private const string Free = "free";

    private readonly SkinPicture skin = new(icon);

    /// <summary>Where the ground of a reward comes from; nothing for no reward.</summary>
    internal static string GroundOf(string id) => id switch
    {
        "" => "",
        Currency.GEM or Currency.GOLD or nameof(TypeLotteryBox.SmallBox) or nameof(TypeLotteryBox.BigBox) => "Common_bg",
        _ when id.Contains("frag") => id.Replace("frag", "") + "_bg",
        _ when id.Contains("badge") || id.Contains("frame") => "Mythical_bg",
        _ => (RewardCellView.RarityOf(id) ?? Rarity.Common) + "_bg",
    };

    /// <summary>What the premium pass brings, each thing once with its sum: all that isn't taken yet.</summary>
    /// <param name="isPassed">Whether to count the levels below the player's own, or the others.</param>
    internal static List<EventProgressRewardData> Sum(BattlePassResponse pass, bool isPassed)
    {
        var sums = new List<EventProgressRewardData>();
        foreach (var level in pass.LsBattlePassData.Where(level => level.Level < pass.ProgressStar.Level == isPassed))
            foreach (var (_, reward) in level.Reward.Where(static reward => reward is { Key: not Free, Value: { Currency: not "", IsClaim: false } }))
            {
                var sum = sums.Find(known => known.itemId == reward.Currency);
                if (sum is null)
                    sums.Add(sum = new EventProgressRewardData { itemId = reward.Currency });
                sum.quantity += (int)reward.Quantity;
            }

        return sums;
    }

    public void Show(string id, double amount)
    {
        frame.Sprite = Assets.GetIcon(GroundOf(id));
        quantity.Value = "x" + amount.ToString("#,0.##", CultureInfo.CurrentCulture);
        if (Utilities.IsSkinReward(id))
        {
            skin.Show(SkinPicture.IconOf(id));
            return;
        }

        skin.Dispose();
        icon.Sprite = Assets.GetIcon(id.Contains("frame") ? id : id.ToLowerInvariant());
    }
}

using System.Globalization;

namespace Duskhollow;

/// <summary>One thing of a pack, a quest or an offer: its picture and how much of it.</summary>
public sealed class RewardCell : CellView
{
    [FromTemplate] private Image _rewardIcon = null!;
    [FromTemplate] private Text _quantityTxt = null!;

    private RewardData _data = new();

    public string Name => _data.icon;

    public int Quantity => _data.quantity;

    public void SetData(RewardData data, AssetsManager assetsManager, bool isShowPlusIconInText)
    {
        _data = data;
        data.icon = data.icon switch
        {
            "gold" => "gl",
            "gem" => "gm",
            _ => data.icon,
        };
        _rewardIcon.Sprite = assetsManager.GetIcon(data.icon.ToLowerInvariant());
        _quantityTxt.Value = (isShowPlusIconInText ? "+" : "") + data.quantity.ToString("N0", CultureInfo.CurrentCulture);
    }
}

namespace Duskhollow;

/// <summary>A badge for passes given away, with their number.</summary>
public sealed class BattlePassBadge : Component
{
    [FromTemplate] private Image _badgeImg = null!;
    [FromTemplate] private Text _giftTxt = null!;

    public void SetData(string id, double giftPoint, AssetsManager assetsManager)
    {
        _badgeImg.Sprite = assetsManager.GetIcon(id);
        _giftTxt.Value = giftPoint > 0 ? Utilities.ConvertNumberToText((long)giftPoint) : "";
    }
}

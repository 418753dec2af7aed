/*
 * Shows which lottery box a shop pack stands for, with one picture, a title and a description, all
 * of them chosen in Setup from the pack's uid.
 */
namespace Duskhollow;

/// <summary>Tells what a box of surprises can hold.</summary>
public sealed class InfoLoteryBoxPopup : BasePopup
{
    [FromTemplate] private SceneObject imgCommonBox = null!;
    [FromTemplate] private SceneObject imgRareBox = null!;
    [FromTemplate] private SceneObject imgLegendaryBox = null!;
    [FromTemplate] private Text txtDescription = null!;
    [FromTemplate] private Text txtTitle = null!;

    public void Setup(ShopInGamePack item)
    {
        imgCommonBox.SetActive(item.uid == TypeLotteryBox.SmallBox);
        imgRareBox.SetActive(item.uid == TypeLotteryBox.BigBox);
        imgLegendaryBox.SetActive(item.uid == TypeLotteryBox.HugeBox);
        // A uid other than BigBox and HugeBox gets the small box's texts, while each picture above
        // needs an exact match.
        var (title, description) = item.uid switch
        {
            TypeLotteryBox.BigBox => ("BIG_BOX", "INFO_RARE_BOX"),
            TypeLotteryBox.HugeBox => ("HUGE_BOX", "INFO_LEGENDARY_BOX"),
            _ => ("SMALL_BOX", "INFO_COMMON_BOX"),
        };
        txtTitle.Value = Utilities.GetLocalize(title);
        txtDescription.Value = Utilities.GetLocalize(description);
    }
}

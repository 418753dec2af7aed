/*
 * Fills the sign buttons and the two prize cells from what the player owns, which sign shops are
 * open and the packs on offer. The owner calls SetCategoryButton and SetRewardData to draw; after
 * that a discount update redraws the buttons by itself, but not the prizes. The constructor
 * subscribes to DataAdmin, so Stop has to be called when the menu goes, or the event keeps this
 * object and its buttons alive.
 */
namespace Duskhollow;

/// <summary>The twelve signs with what the player has of them, and the two prizes. Two menus show them.</summary>
internal sealed class ZodiacSigns
{
    private readonly string tag;
    private readonly Action<string> open;
    private readonly ZodiacCategoryButton[] buttons;
    private readonly ZodiacRewardCell female;
    private readonly ZodiacRewardCell male;
    private readonly ZodiacRewardCell.RequireManagerData managers;
    private readonly InventoryManager inventory;
    private readonly DataAdmin dataAdmin;

    /// <param name="open">Shows the packs of a sign.</param>
    public ZodiacSigns(string tag, ZodiacCategoryButton[] buttons, ZodiacRewardCell female, ZodiacRewardCell male, Action<string> open)
    {
        (this.tag, this.buttons, this.female, this.male, this.open) = (tag, buttons, female, male, open);
        var installer = GameInstaller.Instance;
        managers = new(Popups, Assets, Playfab);
        (inventory, dataAdmin) = (installer.GetManager<InventoryManager>(), Admin);
        dataAdmin.OnDiscountEventUpdate += OnDiscountEventUpdate;
    }

    public void SetCategoryButton()
    {
        foreach (var (sign, isOpen) in dataAdmin.clientSettingSystemData.setting.dictOpenZodiacShop)
        {
            // The number of the sign is its place in the array, so the buttons must stand in the
            // order of the enum; with 12 buttons a sign numbered 12 is left out instead of running
            // past the end.
            if ((int)sign >= buttons.Length)
                continue;
            var name = sign.ToString();
            buttons[(int)sign].SetData(
                managers.assetsManager, isOpen ? open : ShowComingSoon, false, isOpen, name,
                isOpen && ZodiacCollection.CheckSkinOwned(name, false, inventory),
                isOpen ? ZodiacCollection.CheckZodiacPackCell(name, dataAdmin) : 0,
                isOpen && ZodiacCollection.CheckSkinOwned(name, true, inventory));
        }
    }

    public void SetRewardData()
    {
        // The rewards may be missing; the cells then get null as their prize but still show the
        // counts.
        var rewards = GlobalData.Get<ZodiacCollectionReward>();
        female.SetData(managers, ZodiacCollection.Count(false, inventory, tag), ZodiacCollection.Total, rewards?.femaleReward, false);
        male.SetData(managers, ZodiacCollection.Count(true, inventory, tag), ZodiacCollection.Total, rewards?.maleReward, true);
    }

    public void Stop() => dataAdmin.OnDiscountEventUpdate -= OnDiscountEventUpdate;

    private void OnDiscountEventUpdate(bool isDiscount) => SetCategoryButton();

    private void ShowComingSoon(string zodiacName) => Notices.Show("COMING_SOON");
}

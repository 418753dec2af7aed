namespace Duskhollow;

/// <summary>What is special about a class of things in a bag: how it looks in its cell, and what a tap does.</summary>
public interface IBaseItemBag
{
    BagItemUiData? Item { get; set; }

    /// <summary>Draws the thing into the parts of its cell.</summary>
    void SetData(BagItemUiData item, Cell cell, RequireManagerData requireManagerData, bool isOwned);

    /// <param name="callback">Tells the cell what the tap has led to; some taps only open something.</param>
    void OnItemClicked(Action<ItemBagActionCbParam> callback);

    /// <summary>What a cell is made of.</summary>
    sealed record Cell(ZodiacGiftBoxController ZodiacBox, Image Icon, Image Ground, Image Gender, Text Quantity, Image BadgeRank, Image BadgeIcon);

    /// <summary>Whom the things need; their list hands them in.</summary>
    sealed record RequireManagerData(DataAdmin dataAdmin, AssetsManager assetsManager, PopupManager popupManager, ManagerAvatar? managerAvatar = null)
    {
        /// <summary>Takes them from the running game.</summary>
        public static RequireManagerData Find()
        {
            var installer = GameInstaller.Instance;
            return new(Admin, Assets, Popups, installer.GetManager<ManagerAvatar>());
        }
    }
}

namespace Duskhollow;

// The wardrobe tab, and the ways that lead out of it.
public sealed partial class HomeController : IWardrobeHome
{
    private const float SaveSeconds = 5;

    [FromTemplate] private InventoryViewController controllerInventory = null!;

    public void ShowClan() => clanTabBtn.Click();

    // it is made when somebody looks at it for the first time
    private void OpenWardrobe()
    {
        controllerInventory.Init(this);
        controllerInventory.characterPrefab_Home = characterPrefab_Home;
        if (controllerInventory.Object.ActiveSelf)
            controllerInventory.TabTypeSkinClicked(TypeSkin.hat);
        else
            controllerInventory.Object.SetActive(true);
        Cancel(SaveOutfits);
        Repeat(SaveOutfits, SaveSeconds, SaveSeconds);
    }

    private void CloseWardrobe()
    {
        Cancel(SaveOutfits);
        SaveOutfits();
    }

    // whoever closes the window in front of the mirror finds himself dressed all the same
    private void SaveOutfits() => _inventoryManager.EquipSetSkin();
}

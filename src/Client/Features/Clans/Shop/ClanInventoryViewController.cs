using System.Globalization;

namespace Duskhollow;

/// <summary>What belongs to the clan as a whole: to wear it, or to send it to everybody.</summary>
public sealed class ClanInventoryViewController : Component
{
    [FromTemplate] private ClanHeaderCellViewController clanHeaderCellViewController = null!;
    [FromTemplate] private Text txtClanGem = null!;
    [FromTemplate] private Text txtClanActivePoint = null!;
    [FromTemplate] private Text txtClanTrophy = null!;

    private ClanInventory clanInventory = new();

    public async void SetData()
    {
        if (ClanScreens.World.clanInfo is not { } clan)
            return;
        clanHeaderCellViewController.SetData(clan, isMyClan: true, isShowBackground: true);
        txtClanGem.Value = clan.gemFund.ToString(CultureInfo.InvariantCulture);
        txtClanActivePoint.Value = clan.clanActivePoint.ToString(CultureInfo.InvariantCulture);
        txtClanTrophy.Value = clan.clanTrophy.ToString(CultureInfo.InvariantCulture);
        await ClanScreens.Wait(async () => clanInventory = await ClanScreens.World.GetClanInventory() ?? clanInventory);
    }
}

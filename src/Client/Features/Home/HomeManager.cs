/*
 * Holds the references through which parts of home reach one another, as ShowEntry in HomePart
 * does with the menu panel, and hands announced player records on to the player info.
 */
namespace Duskhollow;

/// <summary>Links the parts of the home screen to each other. It is created before them.</summary>
public sealed class HomeManager : Component
{
    [FromTemplate] public HomePlayerInfoController controllerHomePlayerInfo { get; private set; } = null!;
    [FromTemplate] public HomeController controllerHome { get; private set; } = null!;
    [FromTemplate] public HomeFeatureManager featureManager { get; private set; } = null!;
    [FromTemplate] public CurrencyViewController currencyViewController { get; private set; } = null!;
    [FromTemplate] public PanelMainMenu panelMenu { get; private set; } = null!;
    [FromTemplate] public ClanManager clanManager { get; private set; } = null!;

    /// <summary>
    /// The info controller doesn't listen for records itself; without this it would miss them.
    /// </summary>
    protected override void OnCreate() => this.RegisterListener<PlayfabPlayerData>(controllerHomePlayerInfo.OnPlayerInfoChange);
}

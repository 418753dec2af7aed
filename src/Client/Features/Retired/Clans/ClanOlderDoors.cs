/*
 * Lets developers open each older clan screen through one shared Open, which shows the popup and
 * then runs the given fill function on it. The match and chat doors pass an empty one, because
 * those screens set themselves up in OnCreate.
 */
namespace Duskhollow;

/// <summary>Opens the clan's older screens, to which no way leads in the game.</summary>
internal static class ClanOlderDoors
{
    [DeveloperDoor("Clan: quests of all members")]
    private static void Quests() => Open<QuestClanPopup>(static popup => popup.SetData());

    [DeveloperDoor("Clan: match among members")]
    private static void Match() => Open<ClanMatchingGameNormalViewController>(static _ => { }, "ClanMatchPopup");

    [DeveloperDoor("Clan: what was said")]
    private static void Chat() => Open<ClanChatHistoryPopup>(static _ => { });

    [DeveloperDoor("Clan: all on one page")]
    private static void Page() => Open<InfoClanViewController>(static page => page.SetData(ClanScreens.World.MyClanId));

    /// <summary>
    /// Without a key the type's name is used, such as "QuestClanPopup"; the match screen passes its
    /// own because its key differs from its class name.
    /// </summary>
    private static void Open<T>(Action<T> fill, string? key = null)
        where T : BasePopup => fill(Popups.ShowPopup<T>(key ?? typeof(T).Name, UtilityUI.canvasOverlayTf!));
}

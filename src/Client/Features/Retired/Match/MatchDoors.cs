/*
 * Opens three match screens with made-up data, so that they can be seen without a match. Each door
 * shows its popup on the overlay canvas and fills it at once, the history from the text in Json.
 */
namespace Duskhollow;

/// <summary>The ways for developers to screens of the match to which none leads in the game.</summary>
internal static class MatchDoors
{
    // a short match, as the service tells it
    private const string Json = """
        [{"stage": 3, "iteration": 1, "lsStageEvent": [
          {"localizeKey": "HISTORY_LOOK", "dictLocalizeKeyValue": {"sourceRoleCode": 5, "sourceSeatIndex": 6, "targetSeatIndex": 2, "targetRoleCode": 2}},
          {"localizeKey": "HISTORY_DEATH", "dictLocalizeKeyValue": {"targetRoleCode": 7, "targetSeatIndex": 4, "targetDeathCause": 5}}]},
         {"stage": 5, "iteration": 1, "lsStageEvent": []},
         {"stage": 6, "iteration": 1, "lsStageEvent": [
          {"localizeKey": "HISTORY_DEATH", "dictLocalizeKeyValue": {"targetRoleCode": 2, "targetSeatIndex": 2, "targetDeathCause": 4}},
          {"localizeKey": "HISTORY_WIN", "dictLocalizeKeyValue": {"sourceGangCode": 3, "winReason": 9}}]}]
        """;

    [DeveloperDoor("Match: who is at the microphone")]
    public static void Microphone() =>
        Popups.ShowPopup<PlayerMicPopup>(UtilityUI.canvasOverlayTf!).InitData(4, "Garrick", Nothing, Nothing, Nothing);

    [DeveloperDoor("Match: what happened in one")]
    private static void History() =>
        Popups.ShowPopup<HistoryInGamePopup>(UtilityUI.canvasOverlayTf!).SetData(Utilities.DeserializeObject<List<StageRecord>>(Json)!);

    [DeveloperDoor("Match: which team the stars name")]
    private static void Stars() =>
        Popups.ShowPopup<ChooseAstronomerGangPopup>(UtilityUI.canvasOverlayTf!).Setup(static gang => Notices.Show(gang.ToString().ToUpperInvariant()));

    /// <summary>
    /// Stands in for the three actions of PlayerMicPopup, which calls them without a check for
    /// null.
    /// </summary>
    private static void Nothing()
    {
    }
}

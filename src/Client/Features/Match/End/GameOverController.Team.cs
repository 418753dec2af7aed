using System.Globalization;

namespace Duskhollow;

// Who has won together, and what became of them.
public sealed partial class GameOverController
{
    [FromTemplate] private SceneObject panelTeam = null!;
    [FromTemplate] private Image imgTeam = null!;
    [FromTemplate] private Text txtTeam = null!;
    [FromTemplate] private Text txtTeamAlive = null!;
    [FromTemplate] private Box rtTeam = null!;
    [FromTemplate] private Pattern<TeamRow> rowTeam = null!;

    [FromTemplate] private Button btnAllPlayers = null!;

    private PlayersInGamePopup? everybody;

    // everybody who has played, also to make friends
    private void ShowEverybody()
    {
        if (everybody.Exists())
        {
            Utilities.FadeInPanel(everybody.Object, ReviewFadeSeconds);
            return;
        }

        everybody = _popupManager.ShowPopup<PlayersInGamePopup>(_canvasGamePlay);
        everybody.InitData(Ingame.matchingData.lsParticipants);
    }

    private void ShowTeam()
    {
        var winners = Ingame.lsPlayerController.OfType<PlayerController>().Where(static seat => seat.playerData.winningStatus == WinningStatus.Winner).ToList();
        panelTeam.SetActive(winners.Count > 0);
        if (winners.Count == 0)
            return;
        var gang = Ingame.gangCodeWin;
        imgTeam.Sprite = _assetsManager.GetIcon(gang.Key());
        txtTeam.Value = Utilities.GetLocalize(gang.WinnerKey());
        txtTeamAlive.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("PLAYERS_ALIVE"), Count(winners.Count(static seat => !seat.isDead)), Count(winners.Count));
        foreach (var seat in winners)
            rowTeam.Copy(rtTeam).SetData(seat);
    }

    private static string Count(int number) => number.ToString(CultureInfo.InvariantCulture);
}

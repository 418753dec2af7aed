/*
 * Fills the team panel of the result and opens the list of all participants. ShowTeam picks the
 * winners from the seats, or everybody when there are none, and adds one row for each. Rows are
 * added without clearing, so it has to run once per match.
 */
using System.Globalization;

namespace Duskhollow;

// Who has won together, or has lost with all others, and what became of them.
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
        // A popup that still exists is faded in again with the data it has; only a new one is
        // filled.
        if (everybody.Exists())
        {
            Utilities.FadeInPanel(everybody.Object, ReviewFadeSeconds);
            return;
        }

        everybody = Popups.ShowPopup<PlayersInGamePopup>(_canvasGamePlay);
        everybody.InitData(Ingame.matchingData.lsParticipants);
    }

    private void ShowTeam()
    {
        // Seats without a player are null, and OfType leaves them out.
        List<PlayerController> everyone = [.. Ingame.lsPlayerController.OfType<PlayerController>()];
        var team = everyone.FindAll(static seat => seat.playerData.winningStatus == WinningStatus.Winner);
        imgTeam.Object.SetActive(team.Count > 0);
        if (team.Count > 0)
        {
            imgTeam.Sprite = Assets.GetIcon(Ingame.gangCodeWin.Key());
            txtTeam.Value = Utilities.GetLocalize(Ingame.gangCodeWin.WinnerKey());
        }
        else
        {
            // nobody has won, so they share the list as well
            team = everyone;
            txtTeam.Value = Utilities.GetLocalize("PLAYERS");
        }

        panelTeam.SetActive(true);
        // Both numbers count the listed team, not the whole match: five winners of whom two live
        // give 2 and 5.
        txtTeamAlive.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("PLAYERS_ALIVE"), Count(team.Count(static seat => !seat.isDead)), Count(team.Count));
        foreach (var seat in team)
            rowTeam.Copy(rtTeam).SetData(seat);
    }

    private static string Count(int number) => number.ToString(CultureInfo.InvariantCulture);
}

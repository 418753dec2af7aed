/*
 * Plays the practice match inside the lesson. Teach awaits StartGame, LookAt and ActionVote when
 * the script reaches a Start, Night or Voting line, and the chat goes on only when the awaited
 * step has ended. LookAt and ActionVote wait for a tap without a time limit. The chat's shown
 * lines, its list and FadeSeconds are shared with the rest of the class.
 */
using System.Globalization;

namespace Duskhollow;

// The short match of the lesson: the player is the seer.
public sealed partial class InstructionsHowToPlay
{
    private const float Moment = 2;
    private const float LookSeconds = 4;

    [FromTemplate] private SceneObject objGameSetupRole = null!;
    [FromTemplate] private Box animRole = null!;
    [FromTemplate] private SceneObject objRoleSelected = null!;
    [FromTemplate] private SceneObject objAllRole = null!;
    [FromTemplate] private SceneObject objDesRole = null!;
    [FromTemplate] private SceneObject objNameRole = null!;
    [FromTemplate] private SceneObject objMyRoleLabel = null!;
    [FromTemplate] private SceneObject objMyRoleCard = null!;
    [FromTemplate] private SceneObject objMyVote = null!;
    [FromTemplate] private Button[] lsButtonShowRole = null!;
    [FromTemplate] private SceneObject[] lsPersonVote = null!;
    [FromTemplate] private Button btnVote = null!;
    [FromTemplate] private SceneObject imgHandVote = null!;
    [FromTemplate] private SceneObject imgRedBoder = null!;
    [FromTemplate] private SceneObject objVotedRoleCard = null!;
    [FromTemplate] private SceneObject objSkinsPersonReceivedVote = null!;
    [FromTemplate] private SceneObject objDeadsPersonReceivedVote = null!;
    [FromTemplate] private int posVote;

    private async Task StartGame(Routine routine)
    {
        Sounds.PlaySound("match_ready");
        objGameSetupRole.SetActive(true);
        await routine.Seconds(Moment);
        objAllRole.SetActive(false);
        foreach (var part in (SceneObject[])[objRoleSelected, objDesRole, objNameRole])
            part.SetActive(true);
        animRole.Scale = new(0.6f, 0.6f);
        animRole.ScaleTo(1, FadeSeconds).Ease(Ease.OutBack);
        await routine.Seconds(Moment);
        objGameSetupRole.SetActive(false);
        objMyRoleLabel.SetActive(true);
        objMyRoleCard.SetActive(true);

        // the talk about the rules is over
        shown.Clear();
        // The list takes its length from shown, so it has to be reloaded after the clearing or the
        // old rows would stay.
        scroller.ReloadData(1);
    }

    /// <summary>Waits until the player has looked at a role, and lets him see it for a moment.</summary>
    private async Task LookAt(Routine routine, int seat)
    {
        // Seats count from 1 and the array from 0: seat 2 uses button 1. The script asks for seats
        // 2 and 3, so at least three entries are needed.
        var button = lsButtonShowRole[seat - 1];
        var isTapped = false;
        button.Object.SetActive(true);
        button.Clicked += () =>
        {
            // Relies on the order of the children: the first is what the tap reveals, the second
            // what covers it until then. A further tap changes nothing.
            button.Object.Children[0].SetActive(true);
            button.Object.Children[1].SetActive(false);
            isTapped = true;
        };
        await routine.Until(() => isTapped);
        await routine.Seconds(LookSeconds);
        button.Object.SetActive(false);
    }

    private async Task ActionVote(Routine routine)
    {
        for (var i = 0; i < lsPersonVote.Length; i++)
        {
            // The count grows by one each second; with three marks it shows 1, 2, 3, and the
            // player's own vote below makes it 4.
            Vote(lsPersonVote[i], i + 1);
            await routine.Seconds(1);
        }

        var isTapped = false;
        btnVote.Object.SetActive(true);
        btnVote.Clicked += () =>
        {
            // The button stays until the wait below notices the tap, so a quick second tap must
            // not vote or sound again.
            if (isTapped)
                return;
            isTapped = true;
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            Vote(objMyVote, lsPersonVote.Length + 1);
            imgRedBoder.SetActive(true);
        };
        await routine.Until(() => isTapped);
        btnVote.Object.SetActive(false);
        objVotedRoleCard.SetActive(true);
        await routine.Seconds(Moment);
        imgRedBoder.SetActive(false);
        objSkinsPersonReceivedVote.SetActive(false);
        objDeadsPersonReceivedVote.SetActive(true);
        await routine.Seconds(Moment);
    }

    /// <summary>
    /// The mark carries the seat voted for, the same posVote for everybody, while the hand carries
    /// the running number of votes. Both need a Text inside them, or this throws.
    /// </summary>
    private void Vote(SceneObject mark, int count)
    {
        mark.SetActive(true);
        mark.Find<Text>()!.Value = posVote.ToString(CultureInfo.InvariantCulture);
        imgHandVote.SetActive(true);
        imgHandVote.Find<Text>()!.Value = count.ToString(CultureInfo.InvariantCulture);
    }
}

/*
 * Hands calls for the whole group on to its MicControllers, which update and release themselves,
 * and shows or hides the group with its text.
 */
namespace Duskhollow;

/// <summary>The three microphones that all players of a channel share.</summary>
public sealed class IngameThreeMicroViewController : Component
{
    [FromTemplate] private MicController[] _lsMicController = null!;
    [FromTemplate] private Box[] _lsMicCanvasGroup = null!;
    [FromTemplate] private Text _txtDesMicChanel = null!;

    /// <summary>Takes over who holds which microphone, by seats; -1 for nobody.</summary>
    public void UpdateMicUI(int[] lsMicJoined)
    {
        foreach (var mic in _lsMicController)
            mic.UpdateUIMic(lsMicJoined);
    }

    public void LeaveMineMic()
    {
        var ingame = GameWorld.Instance.inGameDataAdmin;
        // Pairs by position and stops at the shorter list, so the array must be in the order of
        // the seats list. Without an own player the comparison with null fails and nothing is
        // released.
        foreach (var (mic, holder) in _lsMicController.Zip(ingame.lsMicSeat))
            if (holder == ingame.playerControllerMine?.playerData.seatIdx)
                mic.OnLeaveMicIfNeeded();
    }

    public void LeaveAllMic()
    {
        foreach (var mic in _lsMicController)
            mic.OnLeaveMicIfNeeded();
    }

    public void SetUIMic(bool isActiveMicChanel, string desMic)
    {
        foreach (var group in _lsMicCanvasGroup)
        {
            // A text battle switches the group off whatever the argument says; otherwise it stays
            // active and is hidden by its alpha.
            group.Object.SetActive(GameManager.battleType != BattleType.Text);
            group.Alpha = isActiveMicChanel ? 1 : 0;
            group.Touch = isActiveMicChanel;
        }

        _txtDesMicChanel.Value = desMic;
    }

    public void ResetMicChannelText() => _txtDesMicChanel.Value = "";
}

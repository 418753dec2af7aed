namespace Duskhollow;

/// <summary>How the voice of a player is heard here.</summary>
public enum StatusMic
{
    Allow = 0,
    Waiting = 1,
    Muted = 2,
}

/// <summary>The buttons with which the player stops hearing somebody, or hears them again. One of them shows, or that an answer is awaited.</summary>
public sealed class MuteControl
{
    private readonly Button mute;
    private readonly Button unmute;
    private readonly SceneObject? waiting;
    private string playerId = "";

    /// <param name="asks">Whether it asks before it mutes somebody.</param>
    public MuteControl(Button mute, Button unmute, SceneObject? waiting, bool asks)
    {
        (this.mute, this.unmute, this.waiting) = (mute, unmute, waiting);
        mute.Clicked += asks ? Ask : () => Change(true);
        unmute.Clicked += () => Change(false);
    }

    private static MuteMicController Muted => GameWorld.Instance.muteMicController;

    /// <summary>Takes a player, or looks again whether they are muted.</summary>
    public void Show(PlayerData player)
    {
        playerId = player.id ?? "";
        // there is nothing to hear when all write
        if (GameManager.battleType == BattleType.Text || !Admin.clientSettingSystemData.setting.isAllowMuteOtherPlayer || playerId == "" || playerId == Admin.playerData.playerId)
            Set(null);
        else
            Set(Muted.IsMute(playerId) ? StatusMic.Muted : StatusMic.Allow);
    }

    public void Hide() => Set(null);

    private void Set(StatusMic? status)
    {
        mute.Object.SetActive(status == StatusMic.Allow);
        unmute.Object.SetActive(status == StatusMic.Muted);
        waiting?.SetActive(status == StatusMic.Waiting);
    }

    private void Ask()
    {
        var id = playerId;
        var name = GameWorld.Instance.inGameDataAdmin.GetPlayerControllerByPlayerId(id)?.playerData.displayName;
        Muted.ShowPopupMute(id, PlayerText.Clean(name), () => Settle(id, true), null);
    }

    private void Change(bool isMute)
    {
        var id = playerId;
        Set(StatusMic.Waiting);
        GameWorld.Instance.gameVoiceController.MuteParticipant(id, isMute, () =>
        {
            if (isMute)
                Muted.AddToMuteList(id);
            else
                Muted.RemoveToMuteList(id);
            Notices.Show(isMute ? "mute_success" : "unmute_success");
            Settle(id, isMute);
        }, () =>
        {
            Notices.Show(isMute ? "mute_fail" : "unmute_fail");
            Answer(id, !isMute);
        });
    }

    private void Settle(string id, bool isMute)
    {
        GameWorld.Instance.inGameDataAdmin.GetPlayerControllerByPlayerId(id)?.Presence.ShowMuteIcon(isMute);
        Answer(id, isMute);
    }

    // the buttons may belong to somebody else by now
    private void Answer(string id, bool isMuted)
    {
        if (id == playerId && mute.Exists())
            Set(isMuted ? StatusMic.Muted : StatusMic.Allow);
    }
}

namespace Duskhollow;

// The two ways to look at the other players.
public sealed partial class GameMiscController
{
    private const float PeopleSeconds = 0.5f;

    private List<PlayerData> Participants => _ingame.matchingData.lsParticipants;

    /// <summary>Opens the list of players.</summary>
    public void CheckOnlineClicked()
    {
        LeaveMenu();
        Utilities.FadeInPanel(World.inGamePlayerPopup.Object, PeopleSeconds);
        World.inGamePlayerPopup.SetData(Participants);
    }

    /// <summary>Turns the seats over. In the first night nobody knows yet who sits where.</summary>
    public void BtnShowPlayerInfo_OnClicked()
    {
        LeaveMenu();
        if (_ingame is { numberNight: 0, gameStage: TimeSystem.Stage.Night })
        {
            ShowNotice(Utilities.GetLocalize("CAN_OPEN_NOW"));
            return;
        }

        World.ingamePlayerOverlayPopup.Object.SetActive(true);
        World.ingamePlayerOverlayPopup.SetData(Participants);
    }
}

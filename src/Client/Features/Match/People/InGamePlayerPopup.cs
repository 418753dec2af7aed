namespace Duskhollow;

/// <summary>Lists everybody in the match: who sits where, whom to befriend, mute or report.</summary>
public sealed class InGamePlayerPopup : Component
{
    [FromTemplate] private Box _rtContent = null!;
    [FromTemplate] private Pattern<InGamePlayerCellView> _ingamePlayerCellView = null!;
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnReport = null!;
    [FromTemplate] private Button _btnBack = null!;

    private readonly List<InGamePlayerCellView> _lsInGamePlayer = [];

    // taps on a row befriend instead of opening the profile
    private bool isShowAddFriend;

    /// <summary>Builds the list, once a match.</summary>
    public void SetData(List<PlayerData> players)
    {
        if (_lsInGamePlayer.Count > 0)
            return;
        players.Sort(static (one, other) => one.seatIdx.CompareTo(other.seatIdx));
        foreach (var player in players)
        {
            var row = _ingamePlayerCellView.Copy(_rtContent);
            row.viewInfoClicked = ViewPlayerProfile;
            row.SetData(player, null);
            _lsInGamePlayer.Add(row);
        }
    }

    protected override void OnCreate()
    {
        _btnBack.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(_btnBack);
        _btnAddFriend.Clicked += BtnAddFriend_OnClicked;
        _btnReport.Clicked += BtnReport_OnClicked;
    }

    private void BtnAddFriend_OnClicked()
    {
        isShowAddFriend = !isShowAddFriend;
        foreach (var row in _lsInGamePlayer)
            if (isShowAddFriend)
                row.OnAddFriendActive();
            else
                row.OnAddFriendDeActive();
    }

    private void BtnReport_OnClicked()
    {
        var match = GameWorld.Instance.inGameDataAdmin;
        if (match.gameStage != TimeSystem.Stage.End)
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("REPORT_BEFORE_END_GAME"));
            return;
        }

        if (!MayReport())
            return;
        Object.SetActive(false);
        GameWorld.Instance.reportPlayerPopup.Object.SetActive(true);
        GameWorld.Instance.reportPlayerPopup.SetData(match.matchingData.lsParticipants);
    }

    /// <summary>Among friends in a room only the host reports; the others are told so.</summary>
    internal static bool MayReport()
    {
        var (party, popups) = (GameInstaller.Instance.GetManager<PWFManager>(), Popups);
        if (!party.IsPWF || party.GetOwnerId() == Admin.playerData.playerId)
            return true;
        popups.ShowPopupGenericInfo(Utilities.GetLocalize("PWF_MEMBER_REPORT"));
        return false;
    }

    // the list comes back when the profile is closed
    private void ViewPlayerProfile(PlayerData player)
    {
        if (Object.Active)
            ViewInfoPlayerPopup.Open(player.id);
    }
}

/*
 * Shows on a seat whom its player votes for and how many votes it has itself, and turns taps on it
 * into village votes. Rows from the server update the own choice first, then the bubble with the
 * target, then the bubble with the count. The own choice is nbSeatVoteChoose in the shared match
 * data, not a field of the seat, so a change of it concerns the hands on two seats. In a row, -1
 * as target means nobody and -2 means that nothing has changed.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Votes of the village and of the pack: whom the player votes for, and who votes for the player.</summary>
public sealed class SeatVotes : SeatPart
{
    /// <summary>
    /// Serves as a marker as well as a text: ShowOnItsWay compares with it to tell whether the
    /// bubble stands only for a vote under way.
    /// </summary>
    private const string Unsure = "...";

    /// <summary>Stands in a row for the seat that somebody still votes for.</summary>
    private const int Unchanged = -2;

    private const float Faint = 0.6f;
    private const float PopSeconds = 0.5f;
    private const float FurtherVoteSeconds = 0.1f;

    [FromTemplate] private Image _imgVoteHand = null!;
    [FromTemplate] private SceneObject _goMarkVoteMost = null!;
    [FromTemplate] private Box _goAmountVoting = null!;
    [FromTemplate] private Text _txtAmountVoting = null!;
    [FromTemplate] private Box _goSeatIndexVoting = null!;
    [FromTemplate] private Text _txtSeatIndexVoting = null!;
    [FromTemplate] private HoldableButton _btnVoting = null!;

    /// <summary>
    /// The last village count, read by MarkDanger. Counts of the pack are shown without being
    /// stored here, so they can't mark a seat as in danger.
    /// </summary>
    private int votes;

    // in the mist nobody but its maker sees the votes
    private bool IsVoteHidden => _ingameDataAdmin.IsZazovudaMistCastAbility() && OwnRole != RoleCode.ZazovudaMist;

    /// <summary>
    /// A row for another seat is ignored. The role is handled only when the row brings one, while
    /// the votes are taken from each matching row.
    /// </summary>
    public void OnUpdateZazovudaChanel(PlayerZazovudaData row)
    {
        if (row.seatIndex != playerData.seatIdx)
            return;
        if (row.roleNow != RoleCode.Unknown)
        {
            Seat.AnnounceRoleMine(row.roleNow);
            _ingameDataAdmin.lsZazovudaSeat.Add(row.seatIndex);
        }

        LearnOwnVote(row.zazovudaVotingIndex);
        ShowSeatVoting(row.zazovudaVotingIndex);
        ShowAmountZazovudaVoting(row.zazovudaVotedCount, false);
    }

    /// <summary>
    /// Takes only the role from the row; votes don't come this way.
    /// </summary>
    public void OnUpdateReaperChannel(PlayerReaperData row)
    {
        if (row.seatIndex == playerData.seatIdx && row.roleNow != RoleCode.Unknown)
            Seat.AnnounceRoleMine(row.roleNow);
    }

    /// <summary>
    /// Shows how many of the pack vote for this seat, but not whom its player votes for.
    /// </summary>
    public void SetLittleGirlData(PlayerLittleGirlData row)
    {
        if (row.seatIndex == playerData.seatIdx)
            ShowAmountZazovudaVoting(row.zazovudaVotedCount, false);
    }

    /// <summary>Whether there are votes to be seen.</summary>
    internal bool IsShown => _goAmountVoting.Object.ActiveSelf;

    /// <summary>
    /// Does all that the day reset does and then forgets the own choice. That choice is shared by
    /// the seats, so only the own seat clears it.
    /// </summary>
    internal override void ResetAtNight()
    {
        ResetAtDay();

        // the pack votes anew, also for whom the last vote went to
        if (isMine)
            _ingameDataAdmin.nbSeatVoteChoose = -1;
    }

    internal override void ResetAtDay()
    {
        votes = 0;
        _goMarkVoteMost.SetActive(false);
        HideAmountVoting();
        HideSeatIndexVoting();
    }

    /// <summary>The village votes: a tap on the seat is a vote for it, and can be changed by a tap on another one.</summary>
    public void SetAbilityVillageVoting(PlayerController pcMine)
    {
        // No voting button for a dead seat, the own seat, a silenced player or while IsFriend()
        // holds.
        if (isDead || Seat == pcMine || pcMine.playerData.isSilencerMuted || _pWFManager.IsFriend())
            return;
        ActiveButtonVotingOtherPlayer(true);
        // Without this, each new voting round would add a handler, and one tap would send several
        // requests.
        _btnVoting.ClearClicked();
        _btnVoting.Clicked += () =>
        {
            // Checked at the tap, since both can change after the button was set up: a second tap
            // on the chosen seat sends nothing, nor does a player who has died meanwhile.
            if (_ingameDataAdmin.nbSeatVoteChoose == playerData.seatIdx || pcMine.isDead)
                return;
            _ingameDataAdmin.nbSeatVoteChoose = playerData.seatIdx;
            _ingameEventManager.VillagerVoteRequest(playerData.seatIdx);
            GiveWay();
        };
    }

    /// <summary>The own vote for this player hasn't reached the server yet.</summary>
    internal void ShowOnItsWay(bool isLate)
    {
        // With no votes shown, a late vote gives a faint "..." with the own hand. Once it is no
        // longer late, the bubble folds if it still says "...". If a count such as "2" has
        // replaced the dots, it stays at full strength and only the hand is drawn again.
        _goAmountVoting.Alpha = isLate ? Faint : 1;
        if (isLate && !IsShown)
            ShowVotes(1, Constant.PATH_VOTE_HAND_MINE, isHidden: false, Unsure);
        else if (!isLate && _txtAmountVoting.Value == Unsure)
            HideAmountVoting();
        else
            ShowHand();
    }

    /// <summary>
    /// Compares with the shared choice, so it must run again on a seat whenever that choice moves
    /// to or from it.
    /// </summary>
    private void ShowHand() =>
        _imgVoteHand.Sprite = Assets.GetIcon(_ingameDataAdmin.nbSeatVoteChoose == playerData.seatIdx ? Constant.PATH_VOTE_HAND_MINE : Constant.PATH_VOTE_HAND_OTHER);

    public void DisableAbilityVillageVoting() => ActiveButtonVotingOtherPlayer(false);

    private void ActiveButtonVotingOtherPlayer(bool isActive) => _btnVoting.Object.SetActive(isActive);

    internal void SetUIVillagerVotingIfNeeded(PlayerInfoData row)
    {
        // Kept before LearnOwnVote may overwrite it. If the own vote moves from seat 3 to seat 5,
        // seat 3 gets the hand of others and seat 5 the own hand, though the row belongs to
        // neither.
        var known = _ingameDataAdmin.nbSeatVoteChoose;
        LearnOwnVote(row.villagerVotingIndex);
        ShowSeatVoting(row.villagerVotingIndex);
        if (_ingameDataAdmin.nbSeatVoteChoose != known)
        {
            _ingameDataAdmin.GetSeat(known)?.Votes.ShowHand();
            _ingameDataAdmin.GetSeat(_ingameDataAdmin.nbSeatVoteChoose)?.Votes.ShowHand();
        }

        // Comes after LearnOwnVote, so that the hand follows the choice just learned.
        ShowAmountVillageVoting(row.villagerVotedCount, _ingameDataAdmin.nbSeatVoteChoose == playerData.seatIdx);
    }

    /// <summary>Marks whom the village would vote out now.</summary>
    internal void MarkDanger() => _goMarkVoteMost.SetActive(votes > 0 && votes >= _ingameDataAdmin.minimumMarkVoteDie);

    // a player who comes back into a match doesn't know whom he has voted for
    private void LearnOwnVote(int seatTargetIndex)
    {
        // A vote under way is newer than what the row says, so the row mustn't overwrite it.
        if (seatTargetIndex != Unchanged && isMine && !_pWFManager.IsFriend() && !GameWorld.Instance.matchChoices.IsVoteOnItsWay)
            _ingameDataAdmin.nbSeatVoteChoose = seatTargetIndex;
    }

    /// <param name="seatTargetIndex">-1 for nobody.</param>
    private void ShowSeatVoting(int seatTargetIndex)
    {
        if (seatTargetIndex == Unchanged)
            return;
        if (seatTargetIndex == -1)
        {
            HideSeatIndexVoting();
        }
        else
        {
            // Indexes start at 0 and the shown numbers at 1: index 4 is shown as "5".
            _txtSeatIndexVoting.Value = IsVoteHidden ? "?" : Number(seatTargetIndex + 1);
            ShowSeatIndexVoting();

            // who votes is there
            if (!isDead)
                Seat.Presence.ShowOnline();
        }
    }

    private void ShowAmountVillageVoting(int amounts, bool isMineVote)
    {
        // A negative count leaves everything as it is, whereas 0 is stored, takes the danger mark
        // away and folds the bubble.
        if (amounts < 0)
            return;
        votes = amounts;
        MarkDanger();
        ShowVotes(amounts, isMineVote ? Constant.PATH_VOTE_HAND_MINE : Constant.PATH_VOTE_HAND_OTHER, IsVoteHidden);
    }

    private void ShowAmountZazovudaVoting(int amounts, bool isMineVote) => ShowVotes(amounts, isMineVote ? Constant.PATH_VOTE_WOLFHAND_MINE : Constant.PATH_VOTE_WOLFHAND_OTHER, isHidden: false);

    /// <summary>
    /// A count below 1 folds the bubble. Otherwise the text is the replacement if there is one,
    /// then "?" for hidden votes, then the number.
    /// </summary>
    private void ShowVotes(int amounts, string hand, bool isHidden, string? instead = null)
    {
        if (amounts < 1)
        {
            HideAmountVoting();
            return;
        }

        var text = instead ?? (isHidden ? "?" : Number(amounts));
        _imgVoteHand.Sprite = Assets.GetIcon(hand);
        // The hand has been set above, so a change of hand alone shows without a pulse or sound.
        // Hidden votes going from 2 to 3 stay "?" and end here too.
        if (_goAmountVoting.Object.ActiveSelf && _txtAmountVoting.Value == text)
            return;
        _txtAmountVoting.Value = text;
        ShowAmountVoting();
    }

    private void ShowAmountVoting()
    {
        if (_goAmountVoting.Object.ActiveSelf)
        {
            // the first one brings its sound along
            Sounds.PlaySound("vote_mark");
            // A bubble already open swells to 1.2 and returns to 1, a tenth of a second each way;
            // a folded one grows to 1 below.
            _goAmountVoting.ScaleTo(1.2f, FurtherVoteSeconds).Then(() => _goAmountVoting.ScaleTo(1, FurtherVoteSeconds));
            return;
        }

        _goAmountVoting.Object.SetActive(true);
        _goAmountVoting.ScaleTo(1, PopSeconds).Ease(Ease.OutBack);
    }

    private void ShowSeatIndexVoting()
    {
        _goSeatIndexVoting.Object.SetActive(true);
        _goSeatIndexVoting.ScaleTo(1, PopSeconds);
    }

    private void HideAmountVoting() => Fold(_goAmountVoting);

    private void HideSeatIndexVoting() => Fold(_goSeatIndexVoting);

    // ready to pop up again
    private static void Fold(Box bubble)
    {
        // A tween still running would go on changing the scale after the reset, so it is stopped
        // first.
        bubble.StopTweens();
        bubble.Object.SetActive(false);
        bubble.Scale = default;
    }
}

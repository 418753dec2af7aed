/*
 * Shows a search as a count of players and a clock, twice over: in the full popup and in a bubble
 * that can be dragged. The base class drives it through OnParticipants and ShowTime, and both
 * views are written at each change, so switching between them needs no refresh. Minimise only
 * swaps which of the two is visible; the search goes on untouched. The bubble is moved to the
 * overlay canvas on the first frame, so this class hides and destroys it itself.
 */
namespace Duskhollow;

/// <summary>The search in short. It shrinks to a bubble, so that the player can look around meanwhile.</summary>
public sealed class MatchingRankController : MatchingPanel
{
    [FromTemplate] private Text txtNumberPlayer = null!;
    [FromTemplate] private Button btnHideMatch = null!;
    [FromTemplate] private SceneObject popupUI = null!;
    [FromTemplate] private Box smallRect = null!;
    [FromTemplate] private Button btnShowMatch = null!;
    [FromTemplate] private Text txtNumberPlayerSmall = null!;
    [FromTemplate] private Text txtTimeSmall = null!;
    [FromTemplate] private Box limitLeft = null!;
    [FromTemplate] private Box limitRight = null!;
    [FromTemplate] private Box limitUp = null!;
    [FromTemplate] private Box limitDown = null!;
    [FromTemplate] private SceneObject seniorTxt = null!;

    /// <summary>Opens the profile of one of those who wait.</summary>
    public void SlotPlayerInfoClick(int slot)
    {
        // Slots count from zero, and a click on an empty seat is ignored: with three players
        // waiting, slots 0 to 2 open a profile and slot 3 does nothing.
        if (slot < Participants.Players.Count)
            ViewInfoPlayerPopup.Open(Participants.Players[slot].id);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        btnHideMatch.Clicked += () => Minimise(true, "btn_menu_rank_match");
        btnShowMatch.Clicked += () => Minimise(false, "btn_bubble_rank_match");
        // Keeps the bubble within the four limits. Math.Clamp throws when its lower bound exceeds
        // the upper, so the vertical limits are sorted first and may lie either way round. The
        // horizontal ones are taken as they are: limitLeft must not lie to the right of
        // limitRight.
        btnShowMatch.Dragged += drag => btnShowMatch.WorldPosition = new(
            Math.Clamp(drag.WorldPosition.X, limitLeft.WorldPosition.X, limitRight.WorldPosition.X),
            Math.Clamp(drag.WorldPosition.Y, Math.Min(limitUp.WorldPosition.Y, limitDown.WorldPosition.Y), Math.Max(limitUp.WorldPosition.Y, limitDown.WorldPosition.Y)));
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        // it lies over the other screens
        smallRect.Object.SetParent(UtilityUI.canvasOverlayTf!.Object);
        seniorTxt.SetActive(GameManager.IsSeniorMode);
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        smallRect.Object.SetActive(false);
        popupUI.SetActive(true);
        // The base has just emptied the participants, so the player is counted alone until the
        // first list arrives.
        ShowCount(1);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        // The bubble no longer lies under this panel, so it would stay on the screen if it were
        // not hidden here.
        smallRect.Object.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // For the same reason it doesn't go with the panel's own object and has to be destroyed by
        // hand.
        smallRect.Object.Destroy();
    }

    private protected override void OnParticipants(List<PlayerData> joined, List<PlayerData> left) => ShowCount(Participants.Players.Count);

    private protected override void ShowTime(string time)
    {
        base.ShowTime(time);
        txtTimeSmall.Value = time;
    }

    private protected override void AskToStop()
    {
        // The base stops at once, without a question. The event is logged for each call, even when
        // StopMatching ignores a repeated one, and also when the stop came from the timeout popup.
        base.AskToStop();
        TrackingService.LogEvent("btn_cancel_rank_match");
    }

    private protected override void OpenModes(ChooseGameModePopup popup) => popup.OpenRank();

    private void ShowCount(int count) => txtNumberPlayer.Value = txtNumberPlayerSmall.Value = $"{count}/{Constant.MAX_PLAYERS}";

    private void Minimise(bool small, string trackingEvent)
    {
        smallRect.Object.SetActive(small);
        popupUI.SetActive(!small);
        TrackingService.LogEvent(trackingEvent);
    }
}

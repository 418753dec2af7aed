/*
 * Shows a chain of packs as a scrolling list and moves it on as the player takes them. ShowPacks
 * builds the list from the packs not yet claimed; after each claim the base class calls OnTaken,
 * which refreshes the rows, fades out the taken one and then scrolls to the next.
 */
namespace Duskhollow;

/// <summary>A chain of packs, of which each opens the next. The list moves on with the player.</summary>
public sealed class EventIAPUnlockMadnessPopup : EventPacksPopup
{
    private const float MoveSeconds = 0.5f;

    /// <summary>With fewer packs left the list is at its end anyway.</summary>
    private const int PacksInSight = 3;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<EventIAPMadnessPackView> _packRowTemplate = null!;
    [FromTemplate] private Image _imgTitle = null!;
    [FromTemplate] private SceneObject _txtCompleted = null!;

    private List<EventIAPPackData> _lsPackData = [];

    protected override void ShowPacks()
    {
        _imgTitle.Sprite = Picture("_title");
        // Claimed packs are left out only when the list is built. During OnTaken the taken pack
        // keeps its row, so that it can fade.
        _lsPackData = _eventIAPData.lsPack.FindAll(pack => !StateOf(pack).isClaimed);
        _txtCompleted.SetActive(_lsPackData.Count == 0);
        _scroller.Show<EventIAPMadnessPackView, EventIAPPackData>(_lsPackData, (row, pack) => row.SetData(Picture("_frame"), pack, StateOf(pack), Claim), _packRowTemplate);
    }

    protected override void OnTaken(EventIAPPackData pack, PlayerEventIAPPackData? next)
    {
        if (next is null)
        {
            ShowPacks();
            return;
        }

        _scroller.RefreshActiveCellViews();
        var place = _lsPackData.FindIndex(other => other.packId == next.packId);
        // With five packs and the next at place 1, four are left, so row 0 fades and the list then
        // jumps to 1. At place 3 only two are left and nothing moves.
        if (_lsPackData.Count - place >= PacksInSight && _scroller.CellOf(place - 1) is EventIAPMadnessPackView row)
            row.PlayAnimFadeOut(() => _scroller.JumpToDataIndex(place, seconds: MoveSeconds, ease: Ease.Linear));
    }
}

/// <summary>One pack of a chain.</summary>
public sealed class EventIAPMadnessPackView : CellView
{
    [FromTemplate] private EventIAPPackView _innerPackView = null!;
    [FromTemplate] private Image _imgFrame = null!;

    public void SetData(string frame, EventIAPPackData packData, PlayerEventIAPPackData state, Action<EventIAPPackData> onClaim)
    {
        _imgFrame.Sprite = frame;
        // Undoes an earlier fade when the row gets an open pack; a claimed one keeps its alpha, so
        // a refresh does not bring it back.
        if (!state.isClaimed)
            Box.Alpha = 1;
        _innerPackView.SetData(packData, state, onClaim);
    }

    public void PlayAnimFadeOut(Action onAnimationCompleted) => Box.FadeTo(0, 0.5f).Then(onAnimationCompleted);
}

/*
 * Draws the board, walks the figure over it and shows the die. SetupBoard places the figure at
 * once and fills the fields; MoveCharacter then takes it on from there, one hop for each point,
 * and RefreshData changes only the prizes. The roll popup plays its animation first and lets the
 * player go on afterwards, and its callback is what starts the walk. Positions from the event
 * count from 1, indexes here from 0.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The ring of fields with the figure on it.</summary>
public sealed class DiceGameView : Component
{
    private const float HopSeconds = 0.5f;

    [FromTemplate] private DiceGameCell[] _lsCells = null!;
    [FromTemplate] private Box _tfCharacter = null!;
    [FromTemplate] private Image _fxCharacter = null!;
    [FromTemplate] private Image _imgDice = null!;

    private string _eventId = "";
    private string _suffix = "";
    private List<BoardCellData> _data = [];
    private int _currentIndex;

    /// <param name="initIndex">The figure's field, counted from 1.</param>
    public void SetupBoard(string eventId, int initIndex, int round, List<BoardCellData> data, string suffix)
    {
        (_eventId, _suffix, _data) = (eventId, suffix, data);
        // With 20 fields, position 5 gives index 4, while 0 or 21 falls back to the start.
        _currentIndex = initIndex >= 1 && initIndex <= _lsCells.Length ? initIndex - 1 : 0;
        // A hop still running would pull the figure away from the place set next.
        _tfCharacter.StopTweens();
        _tfCharacter.Shift = PlaceOf(_currentIndex);
        _fxCharacter.Alpha = 1;
        RefreshData(round);
    }

    /// <summary>Later rounds pay more.</summary>
    public void RefreshData(int round)
    {
        for (var i = 0; i < _lsCells.Length; i++)
        {
            // Slots count from 1, so index 4 looks for slot 5. Index 0 is the start and bears no
            // prize.
            var prize = i == 0 ? null : _data.Find(cell => cell.slot == i + 1)?.reward;
            // A prize of 10 shows as 30 in round 3; round 0 counts as 1. A field without a prize
            // becomes "empty" with quantity 0.
            _lsCells[i].SetData(_eventId, new DiceCellData { reward = i == 0 ? "start" : prize?.itemId ?? "empty", quantity = (prize?.quantity ?? 0) * Math.Max(1, round) }, Assets, _suffix);
        }
    }

    /// <summary>The figure hops from field to field, and the die lies in the middle as it fell.</summary>
    public async Task MoveCharacter(Routine routine, int move)
    {
        if (move < 1)
            return;
        _imgDice.Sprite = Assets.GetIcon("dice_" + move.ToString(CultureInfo.InvariantCulture));
        await routine.For(_fxCharacter.FadeTo(0, 0.2f));
        for (var i = 0; i < move; i++)
        {
            // Wraps around the ring: with 20 fields, a move of 3 from index 18 passes 19 and 0 and
            // ends on 1.
            _currentIndex = (_currentIndex + 1) % _lsCells.Length;
            await Hop(routine, _currentIndex);
        }

        _lsCells[_currentIndex].PlaySelectedAnimation(HopSeconds);
        await routine.For(_fxCharacter.FadeTo(1, 0.2f));
    }

    private async Task Hop(Routine routine, int index)
    {
        var cell = _lsCells[index].Box;
        var hop = _tfCharacter.ShiftTo(PlaceOf(index), HopSeconds);
        // Runs beside the hop: 0.1 seconds of delay, 0.2 down and 0.2 up make the 0.5 of
        // HopSeconds, so these numbers have to change together.
        cell.ScaleTo(0.85f, 0.2f).After(0.1f).Then(() =>
        {
            Sounds.PlaySound(AUDIOLIST.footstep);
            cell.ScaleTo(1, 0.2f);
        });
        await routine.For(hop);
    }

    // the template places the figure on the first field
    private SkiaSharp.SKPoint PlaceOf(int index)
    {
        // The frames are read right after this, so the layout has to be up to date.
        Game.Current.LayoutNow();
        var (from, to) = (_lsCells[0].Box.Frame, _lsCells[index].Box.Frame);
        // The shift counts from the first field, where the figure stands with no shift at all;
        // index 0 therefore gives (0, 0).
        return new(to.Left - from.Left, to.Top - from.Top);
    }
}

/// <summary>Shows what the die says.</summary>
public sealed class DiceGameRollPopup : Component
{
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Image _imgDice = null!;
    [FromTemplate] private Text _txtResult = null!;
    [FromTemplate] private Text _txtTapToContinue = null!;

    private Action? _cbFinished;

    /// <param name="cbFinished">Runs when the player goes on.</param>
    public void SetData(int result, Action cbFinished)
    {
        _cbFinished = cbFinished;
        _txtResult.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("event_spin_result"), result.ToString(CultureInfo.CurrentCulture));
        _txtResult.Alpha = 0;
        _txtTapToContinue.Object.SetActive(false);
        // Locked until DoAnimation ends, about 1.5 seconds later, so the walk cannot start before
        // the result is readable.
        _btnClose.Interactable = false;
        // The number is part of an icon's name, so it must not vary with the player's culture,
        // unlike the text above.
        _imgDice.Sprite = Assets.GetIcon("dice_" + result.ToString(CultureInfo.InvariantCulture));
        Sounds.PlaySound(AUDIOLIST.roll_dice);
        Start(DoAnimation);
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += () =>
        {
            // Hidden before the callback, as an active popup would keep the back button from
            // working.
            Object.SetActive(false);
            _cbFinished?.Invoke();
        };
        Game.Current.Keyboard.ListenForBack(_btnClose);
    }

    private async Task DoAnimation(Routine routine)
    {
        _imgDice.Shake(0.8f, 30, 6);
        await routine.Seconds(0.8f);
        await routine.For(_txtResult.FadeTo(1, 0.2f));
        await routine.Seconds(0.5f);
        _txtTapToContinue.Object.SetActive(true);
        _btnClose.Interactable = true;
    }
}

/*
 * Shows a wheel and turns it to results that are fixed beforehand. SetData fills the rim and keeps
 * the results; the spin button starts Spin, which finds the slot of each result by its id, turns
 * the wheel there and hides the popup after the last. The skip button hides it at once, which
 * changes nothing about the prizes. OnCreate has to come before SetData, since it makes the lights
 * that SetData uses.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Plays the turns of the wheel that a field of the dice board has given. They are drawn already.</summary>
public sealed class SpinBigEventPopup : BasePopup
{
    /// <summary>
    /// Degrees added to each spin: two whole rounds before the wheel comes to rest.
    /// </summary>
    private const int FullTurns = 720;

    [FromTemplate] private Box _rtSpinner = null!;
    [FromTemplate] private Button _btnSpin = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnSkip = null!;
    [FromTemplate] private Text _txtTimeleft = null!;
    [FromTemplate] private WheelRewardCell[] _lsRewardCell = null!;
    [FromTemplate] private SpinLight[] _lights = null!;
    [FromTemplate(Optional = true)] private float _timeSpin = 1.5f;

    private IReadOnlyList<BigEventSpinRewardData> _data = [];
    private IReadOnlyList<BigEventSpinRewardData> _lsReward = [];
    private WheelLights lights = null!;

    /// <param name="data">The slots around the rim.</param>
    /// <param name="rewards">What the turns have given.</param>
    public void SetData(IReadOnlyList<BigEventSpinRewardData> data, IReadOnlyList<BigEventSpinRewardData> rewards)
    {
        (_data, _lsReward) = (data, rewards);
        var wardrobe = _gameInstaller.GetManager<InventoryManager>();
        for (var i = 0; i < _lsRewardCell.Length; i++)
        {
            _lsRewardCell[i].Object.SetActive(i < data.Count);
            if (i >= data.Count)
                continue;
            var slot = data[i];
            // A skin is passed by its skin id, along with whether the player owns it; anything
            // else goes by reward and quantity.
            _lsRewardCell[i].SetData(
                slot.IsSkin ? new() { skinId = slot.reward } : new() { reward = slot.reward == Constant.SMALL_EVENT_CURRENCY_SERVER ? "event_big_currency" : slot.reward, quantity = slot.quantity },
                slot.IsSkin && wardrobe.IsSkinOwned(slot.reward), null);
        }

        WheelRewardCell.ShowChances(_lsRewardCell, [.. data.Select(static slot => slot.rate)]);
        ShowLeft(rewards.Count);
        _btnClose.Object.SetActive(false);
        _btnSkip.Object.SetActive(false);
        lights.Wait();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        lights = WheelLights.Of(this, _lights, 0.1f);
        _btnSpin.Clicked += () =>
        {
            // Spin plays all the turns in one go, so one click is enough and a second must not
            // start it again.
            _btnSpin.Interactable = false;
            _btnSkip.Object.SetActive(true);
            Start(Spin);
        };
        _btnSkip.Clicked += () => Hide();
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("BIG_EVENT_SPIN_INFO"));
    }

    private async Task Spin(Routine routine)
    {
        for (var i = 0; i < _lsReward.Count; i++)
        {
            // Gives -1 for an id that is not on the rim. That turn is then passed over without a
            // spin, though the counter still goes down.
            var index = _data.Select(static slot => slot.id).ToList().IndexOf(_lsReward[i].id);
            ShowLeft(_lsReward.Count - i - 1);
            if (index < 0 || index >= _lsRewardCell.Length)
                continue;
            lights.Chase();
            Sounds.PlaySound(AUDIOLIST.spin_new_year);
            // Drops whole rounds so that the next spin is a long one again. With eight cells,
            // index 2 ends at -810, which becomes -90; index 3 then lies at -855, 765 degrees on
            // instead of 45.
            _rtSpinner.Turn %= 360;
            // The angle comes from the number of cells in the template, not of slots in the data.
            // It is whole degrees: index 1 of seven cells gives 51.
            await routine.For(_rtSpinner.TurnTo(-((index * 360 / _lsRewardCell.Length) + FullTurns), _timeSpin).Ease(Ease.InOutCubic));
            await routine.Seconds(0.2f);
            Sounds.PlaySound(AUDIOLIST.spin_choose);
            _lsRewardCell[index].PlayAnim();
            lights.Blink();
            await routine.Seconds(1);
        }

        Hide();
    }

    private void ShowLeft(int left) => _txtTimeleft.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("spin_time_left"), left.ToString(CultureInfo.CurrentCulture));
}

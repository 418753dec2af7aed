using System.Globalization;

namespace Duskhollow;

/// <summary>The gift of one day in the calendar of log-ins.</summary>
public sealed class DailyReward : Component
{
    private const float StampSize = 8;
    private const int StampOrder = 100;
    private const float Rest = 0.5f;

    /// <summary>What a day can bring, the least first: the last one that it brings is shown.</summary>
    private static readonly (Func<DailyLoginReward, int> Amount, string Icon, bool IsBig, CurrencyInFx? Flies)[] kinds =
    [
        (static day => day.HugeBox, "hugebox", true, null),
        (static day => day.SmallBox, "smallbox", true, null),
        (static day => day.BigBox, "bigbox", true, null),
        (static day => day.Gem, "gm", false, CurrencyInFx.gm),
        (static day => day.Gold, "gl", false, CurrencyInFx.gl),
        (static day => day.BingoTicket, "Ticket", false, null),
        (static day => day.FragCommon, "fragcommon", false, CurrencyInFx.fragcommon),
        (static day => day.FragRare, "fragrare", false, CurrencyInFx.fragrare),
        (static day => day.FragEpic, "fragepic", true, CurrencyInFx.fragepic),
    ];

    [FromTemplate] private Box _checkIcon = null!;
    [FromTemplate] private SceneObject _blackBg = null!;
    [FromTemplate] private SceneObject _currentDayObj = null!;
    [FromTemplate] private Text _dayTxt = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Image _bgImg = null!;
    [FromTemplate] private Image _rewardImg = null!;

    private CurrencyInFx? _currencyFx;
    private int amountItemReward;

    /// <param name="isShowCheck">Whether this day is taken.</param>
    /// <param name="isBigReward">Whether only the large gifts count here.</param>
    /// <param name="isShowCurrent">Whether this day is the one to take.</param>
    public void SetData(DailyLoginReward day, bool isShowCheck, bool isBigReward, bool isShowCurrent, Rarity ground = Rarity.Common)
    {
        ShowTaken(isShowCheck);
        _currentDayObj.SetActive(isShowCurrent && !isShowCheck && !isBigReward);
        _dayTxt.Value = Utilities.GetLocalize("Day") + day.Day.ToString(CultureInfo.InvariantCulture);
        _bgImg.Sprite = Assets.GetIcon(ground.ToString());
        (_currencyFx, amountItemReward) = (null, 0);
        foreach (var (amount, icon, isBig, flies) in kinds)
        {
            if (amount(day) is not (> 0 and var quantity) || (isBigReward && !isBig))
                continue;
            _rewardImg.Sprite = Assets.GetIcon(icon);
            _quantityTxt.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);

            // what is shown twice flies once
            (_currencyFx, amountItemReward) = isBigReward ? (null, 0) : (flies, quantity);
        }
    }

    /// <summary>Stamps the day, and lets its gift fly to its counter.</summary>
    /// <param name="isYieldWait">Whether it stays for a moment longer.</param>
    public async Task TickClaimed(Routine routine, bool isYieldWait)
    {
        ShowTaken(true);
        _currentDayObj.SetActive(false);
        _checkIcon.Order = StampOrder;
        _checkIcon.Scale = new(1, 1);
        await routine.For(_checkIcon.ScaleTo(StampSize, 0.1f));
        await routine.For(_checkIcon.ScaleTo(1, 0.5f).Ease(Ease.InOutQuint));
        if (_currencyFx is { } kind)
            GameInstaller.Instance.GetManager<FxCurrency>().ShowFxCurrency(kind, Object, amountItemReward);
        _checkIcon.Order = null;
        if (isYieldWait)
            await routine.Seconds(Rest);
    }

    private void ShowTaken(bool isTaken)
    {
        _blackBg.SetActive(isTaken);
        _checkIcon.Object.SetActive(isTaken);
    }
}

/// <summary>Three days side by side.</summary>
public sealed class DailyRewardRow : CellView
{
    [FromTemplate] private DailyReward[] _dailyRewards = null!;

    /// <param name="startingIndex">The first of its days, from 0.</param>
    /// <param name="taken">How many days are taken.</param>
    /// <param name="isMarked">Whether the next one is marked.</param>
    public void SetData(IReadOnlyList<DailyLoginReward> calendar, int startingIndex, int taken, bool isMarked)
    {
        for (var i = 0; i < _dailyRewards.Length; i++)
            _dailyRewards[i].SetData(calendar[startingIndex + i], startingIndex + i < taken, false, isMarked && startingIndex + i == taken);
    }

    public Task PlayClaimedAnim(Routine routine, int index) =>
        index >= 0 && index < _dailyRewards.Length ? _dailyRewards[index].TickClaimed(routine, true) : Task.CompletedTask;
}

/// <summary>The large gifts, one for each week.</summary>
public sealed class BigRewardRow : Component
{
    private const int Week = 7;

    [FromTemplate] private DailyReward[] _bigRewards = null!;
    [FromTemplate] private Box _rectTranform = null!;

    public void SetData(IReadOnlyList<DailyLoginReward> calendar, int taken)
    {
        for (var i = 0; i < _bigRewards.Length; i++)
        {
            var day = DayOf(i);
            _bigRewards[i].Object.SetActive(day < calendar.Count);
            if (day < calendar.Count)
                _bigRewards[i].SetData(calendar[day], day < taken, true, false, (Rarity)Math.Min(i, (int)Rarity.Legendary));
        }
    }

    /// <summary>Without the button below there is more room.</summary>
    public void SetPosition(bool isClosable) => _rectTranform.Write("bottom", isClosable ? "12" : "182");

    /// <summary>Stamps the large gift of a day, if it has one.</summary>
    public Task PlayClaimedAnim(Routine routine, int day) =>
        Array.FindIndex([.. _bigRewards.Select((_, i) => DayOf(i))], big => big == day) is >= 0 and var index ? _bigRewards[index].TickClaimed(routine, false) : Task.CompletedTask;

    // the last week is a day shorter
    private int DayOf(int big) => Week * big + (big < _bigRewards.Length - 1 ? Week - 1 : Week - 2);
}

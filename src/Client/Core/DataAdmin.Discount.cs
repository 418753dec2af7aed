namespace Duskhollow;

// the days on which gems cost less
public sealed partial class DataAdmin
{
    private Routine? _coStartDiscount;
    private Routine? _coEndDiscount;

    /// <summary>A countdown has opened (true) or closed the discount.</summary>
    public event Action<bool>? OnDiscountEventUpdate;

    public bool IsDiscountEvent { get; private set; }

    /// <summary>Looks anew whether the discount runs, and waits for its start or end.</summary>
    public void UpdateDiscountEventStatus()
    {
        IsDiscountEvent = false;
        if (GlobalData.Get<DiscountEventData>() is not { } discount)
            return;
        var start = Utilities.GetTimeStampFromDateTime(discount.startDate);
        var end = Utilities.GetTimeStampFromDateTime(discount.endDate);
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
        if (now < start)
        {
            _coStartDiscount?.Stop();
            _coStartDiscount = Start(routine => SwitchAfter(routine, start - now, true));
        }
        else if (now < end)
        {
            _coEndDiscount?.Stop();
            _coEndDiscount = Start(routine => SwitchAfter(routine, end - now, false));
            IsDiscountEvent = true;
        }
    }

    /// <summary>Ends it without telling anybody.</summary>
    public void StopCheckDiscountEventTime()
    {
        IsDiscountEvent = false;
        _coStartDiscount?.Stop();
        _coEndDiscount?.Stop();
    }

    /// <summary>For developers: turns it on or off.</summary>
    public void ToggleSale() => Switch(!IsDiscountEvent);

    private async Task SwitchAfter(Routine routine, long seconds, bool on)
    {
        await routine.Seconds(seconds);
        Switch(on);
    }

    private void Switch(bool on)
    {
        IsDiscountEvent = on;
        OnDiscountEventUpdate?.Invoke(on);
    }
}

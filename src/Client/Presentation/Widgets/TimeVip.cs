namespace Duskhollow;

/// <summary>Counts down to the player's midnight.</summary>
public sealed class TimeVip : Component
{
    [FromTemplate] private Text txt_time = null!;

    protected override void OnActivated() => Start(CountDownTime);

    private async Task CountDownTime(Routine routine)
    {
        while (true)
        {
            for (var left = (long)(DateTime.Today.AddDays(1) - DateTime.Now).TotalSeconds; left >= 1; left--)
            {
                await routine.Seconds(1);
                txt_time.Value = Utilities.GetTimesFormat(left - 1);
            }

            await routine.Seconds(2);
        }
    }
}

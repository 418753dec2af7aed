/*
 * Writes the time left until the next midnight of GameTime.Now about once a second, beginning anew
 * each day.
 */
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
            for (long left; (left = (long)(GameTime.Now.Date.AddDays(1) - GameTime.Now).TotalSeconds) >= 1;)
            {
                await routine.Seconds(1);
                txt_time.Value = Utilities.GetTimesFormat(left - 1);
            }

            // Less than a second is left here; waiting two carries the clock past midnight, so
            // Date.AddDays(1) then means the following day.
            await routine.Seconds(2);
        }
    }
}

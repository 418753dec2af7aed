/*
 * Keeps calls in one list with absolute due times: Run performs those that are due, Remove only
 * marks entries as over, and the end of Run drops them.
 */
namespace Duskhollow.Engine;

/// <summary>Timers: operations that components want called later in game time.</summary>
internal sealed class DelayedCalls
{
    private readonly List<Call> calls = [];

    public void Add(Component owner, Action action, float first, float every) =>
        calls.Add(new Call(owner, action, every) { Due = Game.Current.Clock.Time + first });

    public void Remove(Component owner, Action? action)
    {
        // A null action ends all calls of the owner. Marking leaves the list's indices intact when
        // an action calls this during Run.
        foreach (var call in calls)
            if (call.Owner == owner && (action is null || call.Action == action))
                call.Over = true;
    }

    public bool Has(Component owner, Action action)
    {
        foreach (var call in calls)
            if (!call.Over && call.Owner == owner && call.Action == action)
                return true;
        return false;
    }

    public void Run()
    {
        var now = Game.Current.Clock.Time;
        // By index, because an action may add calls meanwhile, which would make a foreach throw.
        for (var i = 0; i < calls.Count; i++)
        {
            var call = calls[i];
            while (!call.Over && call.Due <= now)
            {
                // Settled before the action, so a throwing one isn't repeated for the same moment.
                // With Every 0.5, Due 10 and now 11.2 it runs three times, and Due ends at 11.5.
                if (call.Every > 0)
                    call.Due += call.Every;
                else
                    call.Over = true;
                try
                {
                    call.Action();
                }
                catch (Exception error)
                {
                    Game.Current.Report(error);
                }
            }
        }

        calls.RemoveAll(static call => call.Over);
    }

    private sealed record Call(Component Owner, Action Action, float Every)
    {
        public double Due { get; set; }

        public bool Over { get; set; }
    }
}

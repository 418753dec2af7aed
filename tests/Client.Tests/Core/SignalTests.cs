/*
 * Checks how signals travel between components through RegisterListener, PostEvent and
 * RemoveListener. Listeners are small Ear components that write words into heard, so the order and
 * number of calls can be compared as a list. The tests also change the set of listeners from
 * within a callback, by removing, adding or destroying, to fix who still hears the signal under
 * way.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class SignalTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly List<string> heard = [];

    public void Dispose() => bed.Dispose();

    private record Called(string Word);

    private sealed record Louder(string Word) : Called(Word);

    private sealed record Unheard;

    private sealed class Ear : Component;

    private Ear NewEar() => bed.Thing.Add<Ear>();

    /// <summary>
    /// A named method and not a lambda, because the log line checked below contains the method's
    /// name.
    /// </summary>
    private static void Fail(Called signal) => throw new InvalidOperationException("no");

    [Fact]
    public void Everybody_hears_in_the_order_of_coming_and_one_failure_stops_nobody()
    {
        Ear first = NewEar(), second = NewEar(), third = NewEar();
        first.RegisterListener<Called>(_ => heard.Add("1"));
        second.RegisterListener<Called>(Fail);
        third.RegisterListener<Called>(_ => heard.Add("3"));
        // A component can hold one listener for a signal type. This second one is refused with a
        // log line and the first stays in force.
        first.RegisterListener<Called>(_ => heard.Add("twice"));

        first.PostEvent(new Called("a"));
        // Removal goes by component and signal type, so an unrelated empty lambda is enough.
        // Registering again puts the component last, which is why the second signal is heard as
        // "3" and then "1 again".
        first.RemoveListener<Called>(_ => { });
        first.RegisterListener<Called>(_ => heard.Add("1 again"));
        // Posted with Called as the type argument, so listeners for Called receive the derived
        // record.
        first.PostEvent<Called>(new Louder("b"));

        Assert.Equal(["1", "3", "3", "1 again"], heard);
        Assert.Contains(bed.Lines, line => line.Contains("Already have callback key"));
        Assert.Contains(bed.Lines, line => line.StartsWith("Error EventDispatcher: PostEvent: item.ActionName=Fail invoke failed with error=no|detail:trace="));
        Ear[] all = [first, second, third];
        Array.ForEach(all, ear => ear.RemoveListener<Called>(_ => { }));
    }

    [Fact]
    public void Listeners_may_come_and_go_while_a_signal_is_on_its_way()
    {
        Ear first = NewEar(), second = NewEar(), third = NewEar();
        first.RegisterListener<Called>(_ =>
        {
            heard.Add("1");
            // The second ear is removed before its turn and stays silent for this same signal. The
            // ear added here is not called until the next one.
            second.RemoveListener<Called>(_ => { });
            NewEar().RegisterListener<Called>(_ => heard.Add("new"));
        });
        second.RegisterListener<Called>(_ => heard.Add("2"));
        third.RegisterListener<Called>(_ => heard.Add("3"));

        first.PostEvent(new Called("a"));
        Assert.Equal(["1", "3"], heard);
        // Removed so that the second signal does not add yet another ear.
        first.RemoveListener<Called>(_ => { });
        first.PostEvent(new Called("b"));
        Assert.Equal(["1", "3", "3", "new"], heard);
    }

    [Fact]
    public void Whoever_is_destroyed_hears_nothing_more_even_of_a_signal_on_its_way()
    {
        // The second ear lives on an object of its own, so destroying that object leaves the first
        // ear alive.
        Ear first = NewEar(), second = new SceneObject("passing", bed.Game.Root).Add<Ear>();
        first.RegisterListener<Called>(_ =>
        {
            heard.Add("1");
            second.Object.DestroyNow();
        });
        second.RegisterListener<Called>(_ => heard.Add("2"));

        first.PostEvent(new Called("a"));
        first.PostEvent(new Called("b"));
        Assert.Equal(["1", "1"], heard);
        first.RemoveListener<Called>(_ => { });
    }

    [Fact]
    public void A_signal_to_which_nobody_listens_is_no_fault()
    {
        var ear = NewEar();
        // Posted once before the type ever had a listener and once after its last listener left.
        // Both states must stay free of log lines.
        ear.PostEvent(new Unheard());
        ear.RegisterListener<Unheard>(_ => { });
        ear.RemoveListener<Unheard>(_ => { });
        ear.PostEvent(new Unheard());
        Assert.DoesNotContain(bed.Lines, static line => line.Contains("EventDispatcher"));
    }
}

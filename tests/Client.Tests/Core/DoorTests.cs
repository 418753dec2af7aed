/*
 * Opens the screens behind the developer menu through reflection, in a running session, and checks
 * that something appears and that closing it leaves no failure. A second test starts and stops a
 * long task and compares the whole log with a pattern. New methods carrying DeveloperDoorAttribute
 * are picked up without a change here.
 */
using System.Reflection;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Core;

public sealed class DoorTests
{
    [Fact]
    public void Every_screen_of_the_developers_menu_opens_and_closes()
    {
        using var session = new SessionBed();
        session.Settle();
        session.Bed.Until(() => session.Game.AtRest, "the screen is at rest");
        // Doors are called without target or arguments, so they have to be static and take no
        // parameters.
        var doors = typeof(DeveloperDoorAttribute).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public))
            .Where(static method => method.GetCustomAttribute<DeveloperDoorAttribute>() is not null).ToList();
        Assert.NotEmpty(doors);
        foreach (var door in doors)
        {
            // What stood on the screen before is set aside, so that just the things this door
            // opened are counted and destroyed.
            var before = Shown().ToHashSet();
            door.Invoke(null, null);
            session.Bed.Run(1);
            var opened = Shown().Except(before).ToList();
            Assert.True(opened.Count > 0, $"{door.Name} opens nothing");
            opened.ForEach(static thing => thing.Destroy());
            session.Bed.Run(0.2);
            // Failures are checked inside the loop so that the message can name the door that
            // caused them.
            Assert.True(session.Bed.Failures.Count == 0, $"{door.Name}: {session.Bed.Failures.FirstOrDefault()}");
        }

        Assert.Empty(Content.Current.Mistakes.All);

        static IEnumerable<SceneObject> Shown() => new[] { UtilityUI.canvasOverlayTf, UtilityUI.LowPopupContainerTf, UtilityUI.canvasOutsideTf }.SelectMany(static place => place!.Object.Children);
    }

    [Fact]
    public void A_long_task_tells_how_far_it_is_until_it_is_called_off()
    {
        using var bed = new TestBed();
        TestTaskCancellation.OnStartTasks();
        bed.Run(4);
        TestTaskCancellation.OnStopTasks();
        bed.Run(3);
        // Two numbers come in the first four seconds and one more after the stop, before the task
        // notices that it was cancelled.
        Assert.Matches("^Log OnStartTasks\nLog [0-9.]+\nLog [0-9.]+\nLog OnStopTasks\nLog [0-9.]+\nLog The operation was canceled.$", string.Join('\n', bed.Lines));
    }
}

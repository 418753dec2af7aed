/*
 * Runs a spider decoration through simulated time and checks when it shifts, how far it goes and
 * that it stays active.
 */
namespace Duskhollow.Client.Tests.Home;

public sealed class DecorationTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void A_wandering_decoration_turns_up_elsewhere_again_and_again()
    {
        var box = new SceneObject("Spider", bed.Game.Root).Add<Box>();
        box.Object.Add<RandomPosSpiderFx>();
        bed.Run(19);
        // Nineteen seconds are too few for the first move.
        Assert.Equal(0, box.Shift.X);
        var places = new HashSet<float>();
        for (var turn = 0; turn < 5; turn++)
        {
            bed.Run(20);
            places.Add(box.Shift.X);
            Assert.True(box.Object.Active);
        }

        // two turns may lead to the same place, five don't
        Assert.True(places.Count > 2);
        // Both ends belong to the range, so 349 is the largest shift allowed.
        Assert.All(places, static place => Assert.InRange(place, -350, 349));
        Assert.Empty(bed.Failures);
    }
}

/*
 * Plays one match at home and saves its screen in seven window sizes, first at night, then by day.
 * Being explicit, it runs only when asked for, and it asserts nothing about the pictures: failures
 * the bed has gathered go to a text file, and the images are there to be looked at.
 */
namespace Duskhollow.Road.Tests;

public sealed class ResizeScratch
{
    [Fact(Explicit = true)]
    public void Match()
    {
        using var player = new Traveller(stage: 25);
        player.ComeHome();
        player.Change(store => SightTests.Live(store, "Hazel", 12_000));
        SightTests.Begin(player);
        player.Tap("_btnGameMode");
        player.See("btnTextMode");
        player.Bed.Run(0.5);
        player.Tap("btnTextMode");
        player.Tap("btnStart");
        player.See("Game");
        player.SeeNoMore("_goLoadingConnect");
        player.Until(() => player.Reads("Night 1"), "night");
        player.Bed.Run(0.7);
        Pictures("night");
        player.Until(() => player.Reads("Day 1"), "day");
        player.Bed.Run(0.4);
        Pictures("day");
        foreach (var failure in player.Bed.Failures)
            File.AppendAllText("/tmp/h5/resize.txt", failure + "\n");

        void Pictures(string when)
        {
            foreach (var (w, h) in new[] { (270, 480), (600, 480), (1366, 480), (3440, 900), (1920, 1080), (270, 1400), (1080, 1920) })
            {
                player.Game.Resize(w, h);
                player.Bed.Run(0.2);
                Thread.Sleep(50);
                player.Bed.Run(0.2);
                // The saved width is capped: 3440 gives 1000, while 270 stays 270.
                player.Bed.Save($"/tmp/h5/r-{when}-{w}x{h}.png", Math.Min(w, 1000));
            }
        }
    }
}

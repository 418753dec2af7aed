/*
 * Covers screen recordings from the naming of a file to its copy in the library. The history tests
 * call the static helpers directly with made-up times, while the others start a game in a TestBed,
 * turn the feature on through ScreenRecordConfig and drive ScreenRecordManager. Start, stop and
 * save answer through callbacks, so the tests let the bed run until an answer has come. The bed is
 * made first in each test, because the stored history and settings are read and written while it
 * stands.
 */
namespace Duskhollow.Client.Tests;

public sealed class RecordingTests
{
    [Fact]
    public void Recordings_take_turns_with_their_names()
    {
        using var bed = new TestBed();
        ScreenRecordHistoryUtil.SetMaxRecordHistoryLength(3);
        var start = new DateTime(2026, 12, 21, 21, 7, 0, DateTimeKind.Local);
        var names = new List<string>();
        for (var i = 0; i < 5; i++)
        {
            var name = ScreenRecordHistoryUtil.GetRecordNameForNewRecord();
            names.Add(name);
            ScreenRecordHistoryUtil.SaveNewRecord($"/home/a.b/recordings/{name}.avi", start.AddHours(i), start.AddHours(i).AddMinutes(20));
        }

        // With room for three, the fourth recording takes over name 1 and the fifth name 2, so the
        // two oldest entries are gone.
        Assert.Equal(["1", "2", "3", "1", "2"], names);
        var stored = ScreenRecordHistory.LoadFromPlayerPref().lsItem;
        // The stored order isn't by time: the entries carry the names 2, 3 and 1 here.
        Assert.Equal([start.AddHours(4), start.AddHours(2), start.AddHours(3)], stored.ConvertAll(static item => item.startTime));

        // a shorter history forgets the oldest
        ScreenRecordHistoryUtil.SetMaxRecordHistoryLength(2);
        // Name 3 belongs to the oldest entry left, from start plus two hours, so it comes next
        // although only two are kept now.
        Assert.Equal("3", ScreenRecordHistoryUtil.GetRecordNameForNewRecord());
        ScreenRecordHistoryUtil.SaveNewRecord("/home/a.b/recordings/3.avi", start.AddHours(5), start.AddHours(6));
        Assert.Equal(["3", "2"], ScreenRecordHistory.LoadFromPlayerPref().lsItem.ConvertAll(static item => ScreenRecordHistoryUtil.ExtractRecordName(item.fileUrl)));
        ScreenRecordHistoryUtil.SetMaxRecordHistoryLength(3);
        // Names 3 and 2 are taken and there is room for a third again, so the free name 1 is next.
        Assert.Equal("1", ScreenRecordHistoryUtil.GetRecordNameForNewRecord());
    }

    /// <summary>Also when the film is just being finished, or is about to be.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(0.0)]
    [InlineData(0.02)]
    public void What_was_recorded_before_the_window_closes_is_kept(double? secondsAfterStop)
    {
        using var bed = new TestBed();
        bed.StartGame();
        GlobalData.Set(new ScreenRecordConfig { isFeatureEnable = true });
        var recorder = GameInstaller.Instance.GetManager<ScreenRecordManager>();
        recorder.StartRecord(null, null);
        bed.Run(2);
        // With null the game quits while it still records; with 0 or 0.02 it quits during or right
        // after the stop.
        if (secondsAfterStop is { } seconds)
        {
            recorder.StopRecord();
            bed.Run(seconds);
        }

        bed.Game.Quit();
        using var film = new VideoFile(Assert.Single(ScreenRecordHistory.LoadFromPlayerPref().lsItem).fileUrl);
        // Two seconds were recorded, so the bounds allow 6 to 15 a second; an empty or cut film
        // falls below them.
        Assert.InRange(film.Count, 12, 30);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_empty_list_asks_nobody_to_turn_on_what_is_on(bool records)
    {
        using var bed = new TestBed();
        bed.StartGame();
        // Stored before the popup opens, so that the popup finds the choice when it decides which
        // of the two texts to show.
        new ScreenRecordSetting { isEnableAutoRecording = records }.SaveToPlayerPref();
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ScreenRecordHistoryPopup>(UtilityUI.canvasOverlayTf!);
        bed.Run(1);
        Assert.Equal((!records, records), (bed.Game.Shows("_txtTurnOn"), bed.Game.Shows("_txtNextMatch")));
    }

    [Fact]
    public void A_match_is_recorded_watched_and_saved()
    {
        // The library lies outside the bed's own data, so the test has to delete it itself, also
        // after a failed assertion.
        var library = Directory.CreateTempSubdirectory().FullName;
        try
        {
            using var bed = new TestBed(data => new Platform(data) { Recorder = new DesktopRecorder(data.Under("recordings"), library) });
            bed.StartGame();
            GlobalData.Set(new ScreenRecordConfig { isFeatureEnable = true });
            var recorder = GameInstaller.Instance.GetManager<ScreenRecordManager>();
            ScreenRecordHistory.Item? item = null;

            // a stop that comes before the recorder has answered isn't lost
            recorder.StartRecord(null, null);
            recorder.StopRecord(stopped => item = stopped);
            bed.Until(() => item is not null, "the recording has ended");
            Assert.False(recorder.IsRecording);

            // Without this reset the next wait would end at once on the first recording.
            item = null;
            recorder.StartRecord(null, null);
            bed.Run(2);
            Assert.True(recorder.IsRecording);
            recorder.StopRecord(stopped => item = stopped);
            bed.Until(() => item is not null, "the recording has ended");
            Assert.True(File.Exists(item!.fileUrl));

            var saved = false;
            recorder.SaveVideoToLibrary(item, () => saved = true, null);
            bed.Until(() => saved, "the recording is in the library");
            // Single also proves that the first recording, which was never saved, has not reached
            // the library.
            Assert.Equal(File.ReadAllBytes(item.fileUrl), File.ReadAllBytes(Directory.GetFiles(library).Single()));
            Assert.Empty(bed.Failures);
        }
        finally
        {
            Directory.Delete(library, true);
        }
    }

    /// <summary>A disk that is full or locked, or a film that is gone.</summary>
    [Fact]
    public void What_cannot_be_recorded_or_saved_is_told()
    {
        using var bed = new TestBed(static data =>
        {
            // A file with the folder's name stands where the recorder wants its folder, so no
            // recording can be written there.
            File.WriteAllText(data.Under("recordings"), "no folder");
            return new Platform(data) { Recorder = new DesktopRecorder(data.Under("recordings"), data.Under("library")) };
        });
        bed.StartGame();
        GlobalData.Set(new ScreenRecordConfig { isFeatureEnable = true });
        var recorder = GameInstaller.Instance.GetManager<ScreenRecordManager>();
        Fails(failed => recorder.StartRecord(null, failed));
        // Nothing is running after the failed start, so the stop has to fail as well.
        Fails(failed => recorder.StopRecord(null, failed));
        Fails(failed => recorder.SaveVideoToLibrary(new() { fileUrl = "/nowhere/1.avi" }, null, failed));
        Assert.Empty(bed.Failures);

        // Waits for both the callback and the popup, then closes the popup and waits until it is
        // gone; otherwise the next call could pass on the popup of the one before.
        void Fails(Action<Action> ask)
        {
            var failed = false;
            ask(() => failed = true);
            bed.Until(() => failed && bed.Game.Shows("ConfirmPopup"), "the player is told");
            bed.Game.Shown("okBtn")!.Get<Button>()!.Click();
            bed.Until(() => !bed.Game.Shows("ConfirmPopup"), "the player has read it");
        }
    }
}

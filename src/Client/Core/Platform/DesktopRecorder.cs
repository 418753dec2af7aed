using System.Globalization;

namespace Duskhollow;

/// <summary>Films matches into a folder of the game. Each request is answered later, on the main thread: with the name of the answer and a JSON text.</summary>
/// <param name="folder">Where the films are kept.</param>
/// <param name="library">Where the player looks for videos.</param>
public sealed class DesktopRecorder(string folder, string library) : INativePlugin
{
    /// <summary>What the player has chosen in the settings, from the smallest films to the finest: about 5, 7 and 13 megabytes a minute.</summary>
    private static readonly (int Height, int Step)[] sizes = [(400, 7), (480, 4), (800, 4)];

    // a window that is closed shall not hang
    private static readonly TimeSpan longestEnd = TimeSpan.FromSeconds(3);

    private Action<string, string> answer = static (_, _) => { };
    private ScreenRecorder? recorder;
    private Task? finishing;
    private string film = "";

    /// <summary>The folder in which this system keeps videos.</summary>
    public static string VideosOfPlayer =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.MyVideos) is { Length: > 0 } videos ? videos : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), "Duskhollow");

    public object? Call(string method, params object?[] arguments)
    {
        switch (method)
        {
            case "RegisterListener":
                answer = (Action<string, string>)arguments[0]!;
                break;
            case "StartRecord":
                Answer("CallbackStartRecordResult", () => Task.FromResult(Start((string)arguments[1]!)));
                break;
            case "StopRecord":
                Answer("CallbackStopRecordResult", Stop);
                break;
            case "KeepRecord":
                return Keep();
            case "ProcessAudioData":
                recorder?.Add((float[])arguments[0]!);
                break;
            case "SaveVideoFileToLibrary":
                Answer("CallbackSaveVideoToLibraryResult", () => Task.Run(() => Save((string)arguments[0]!)));
                break;
            default:
                throw new MissingMethodException(nameof(DesktopRecorder), method);
        }

        return null;
    }

    private async void Answer(string name, Func<Task<string>> work)
    {
        var result = new ScreenRecordService.CallbackData();
        try
        {
            // whoever asks isn't answered before the call has returned
            await Task.Yield();
            result.fileUrl = await work();
        }
        catch (Exception error)
        {
            result = Failure(error);
        }

        answer(name, Utilities.SerializeObject(result));
    }

    private static ScreenRecordService.CallbackData Failure(Exception error) => new() { localizeErrorKey = "SCREEN_RECORD_UNEXPECTED_ERROR", detailError = error.Message };

    private string Start(string name)
    {
        Directory.CreateDirectory(folder);
        film = Path.Combine(folder, Path.GetFileName(name) + ".avi").Replace('\\', '/');
        var (height, step) = sizes[Math.Clamp(DataManager.GetInt(SaveTag.RecordQuality, 1), 0, sizes.Length - 1)];
        recorder = new ScreenRecorder(film, height, step);
        recorder.Failed += error =>
        {
            End();
            answer("CallbackRecordCorruptedWithError", Utilities.SerializeObject(Failure(error)));
        };
        new SceneObject("Recorder", Game.Current.Root).Add(recorder);
        return film;
    }

    private async Task<string> Stop()
    {
        var filming = recorder ?? throw new InvalidOperationException("nothing is recorded");
        try
        {
            await (finishing = filming.Finish());
        }
        finally
        {
            End();
        }

        return film;
    }

    private string? Keep()
    {
        try
        {
            return (finishing ?? recorder?.Finish())?.Wait(longestEnd) == true ? film : null;
        }
        catch (AggregateException error)
        {
            Log.Warning(nameof(DesktopRecorder), "the recording is lost: " + error.InnerException!.Message);
            return null;
        }
    }

    private void End()
    {
        if (recorder.Exists())
            recorder!.Object.Destroy();
        (recorder, finishing) = (null, null);
    }

    private string Save(string file)
    {
        Directory.CreateDirectory(library);
        var copy = Path.Combine(library, string.Create(CultureInfo.InvariantCulture, $"Duskhollow {File.GetLastWriteTime(file):yyyy-MM-dd HH.mm.ss}.avi"));
        File.Copy(file, copy, true);
        return copy;
    }
}

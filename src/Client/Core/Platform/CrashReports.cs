using System.Globalization;

namespace Duskhollow;

/// <summary>Remembers what went wrong, for those who mend it.</summary>
public interface ICrashReports
{
    /// <summary>Whose game it is; empty before the log-in.</summary>
    string UserId { get; set; }

    void Report(Exception error);

    /// <summary>Adds a line that may help to understand what follows.</summary>
    void Note(string line);
}

/// <summary>Writes failures into a file of this profile.</summary>
public sealed class LocalCrashReports(string path) : ICrashReports
{
    private const int most = 200;

    private int written;

    public string UserId { get; set; } = "";

    public void Report(Exception error) => Note($"{error}\n");

    // a failure that comes back every frame must not fill the disk
    public void Note(string line)
    {
        if (Interlocked.Increment(ref written) > most)
            return;
        try
        {
            File.AppendAllText(path, string.Create(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-ddTHH:mm:ssZ} {DeviceInfo.Version} {UserId} {line}\n"));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // a fault that can't be written down is still only a fault
            EngineLog.Warning($"a failure couldn't be written down: {error.Message}");
        }
    }
}

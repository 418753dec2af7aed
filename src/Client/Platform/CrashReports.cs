namespace Duskhollow;

/// <summary>Remembers what went wrong, for those who mend it.</summary>
public interface ICrashReports
{
    void Report(Exception error);
}

/// <summary>Writes failures into a file of this profile.</summary>
public sealed class LocalCrashReports(string path) : ICrashReports
{
    private const int most = 200;

    private int written;

    // a failure that comes back every frame must not fill the disk
    public void Report(Exception error)
    {
        if (Interlocked.Increment(ref written) <= most)
            File.AppendAllText(path, $"{DateTime.UtcNow:yyyy-MM-ddTHH:mm:ssZ} {DeviceInfo.Version} {error}\n\n");
    }
}

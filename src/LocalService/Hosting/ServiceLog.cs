using System.Globalization;

namespace Duskhollow.LocalService;

/// <summary>The file in which the service tells what it does. What the disk doesn't take isn't told.</summary>
internal sealed class ServiceLog(string path)
{
    private const int LargestFile = 5_000_000;

    private readonly Lock gate = new();
    private long length = File.Exists(path) ? new FileInfo(path).Length : 0;

    public void Write(ServiceLine line)
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {(line.Unknown ? "UNKNOWN: " : "")}{line.Text}\n");
        lock (gate)
        {
            try
            {
                // one older file stays, so that the reason for a fault isn't lost with its consequences
                if (length > LargestFile)
                {
                    File.Move(path, path + ".old", overwrite: true);
                    length = 0;
                }

                File.AppendAllText(path, text);
                length += text.Length;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // a full disk must not end the village
            }
        }
    }
}

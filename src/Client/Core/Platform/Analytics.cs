using System.Globalization;
using System.Text;

namespace Duskhollow;

/// <summary>Counts what players do. Names and parameters alone: never give it anything secret.</summary>
public interface IAnalytics
{
    /// <summary>Who plays; empty before the log-in.</summary>
    string UserId { get; set; }

    void LogEvent(string name, IReadOnlyList<TrackingParameter> parameters);
}

/// <summary>Writes the events into a file of this profile, where a developer can see them.</summary>
public sealed class LocalAnalytics(string path) : IAnalytics
{
    private const long limit = 4 << 20;

    public string UserId { get; set; } = "";

    public void LogEvent(string name, IReadOnlyList<TrackingParameter> parameters)
    {
        var line = new StringBuilder(string.Create(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-ddTHH:mm:ssZ}\t{UserId}\t{name}"));
        foreach (var parameter in parameters)
            line.Append($"\t{parameter.ParameterName}={parameter}");
        try
        {
            var file = new FileInfo(path);
            if (file.Exists && file.Length > limit)
                file.MoveTo(path + ".old", overwrite: true);
            File.AppendAllText(path, line.Append('\n').ToString());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // nobody plays worse for that
        }
    }
}

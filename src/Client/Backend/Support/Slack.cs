/*
 * Accepts alerts and drops them: the exception overload builds its text and hands it to the other
 * Post, whose empty body sends nothing.
 */
namespace Duskhollow;

/// <summary>Alerts for the developers. Players' games send none.</summary>
public static class Slack
{
    public enum Channel
    {
        DidizeZovoderi = 0,
        DidizeZovoderiDebug = 1,
        DidizeZovoderiAlert = 2,
        DidizeZovoderiPublic = 3,
    }

    public static void Post(Channel channel, string message)
    {
    }

    public static void Post(Channel channel, Exception ex) => Post(channel, $"Message: {ex.Message}\nStack Trace: {ex.StackTrace}");
}

using System.Security.Cryptography;
using System.Text;

namespace Duskhollow;

/// <summary>More small tools.</summary>
public static class Tool
{
    /// <summary>A deep copy of what is written into JSON; the rest is as new.</summary>
    public static T? Clone<T>(T record) => Utilities.DeserializeObject<T>(Utilities.SerializeObject(record));

    /// <summary>A new random id of 22 characters that fit into an address.</summary>
    public static string GenerateUniqueId() =>
        Convert.ToBase64String(Guid.NewGuid().ToByteArray()).Replace("=", "").Replace('+', '-').Replace('/', '_');

    public static string HashMD5(string text) => Convert.ToBase64String(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>Ends when the condition holds, and fails when the time is up.</summary>
    public static async Task WaitUntil(Func<bool> condition, int timeoutInMilliseconds, int checkInterval = 1000)
    {
        if (!await Holds(condition, timeoutInMilliseconds, checkInterval))
            throw new TimeoutException($"TaskTool.WaitUntil TimeOut: {timeoutInMilliseconds}");
    }

    /// <summary>Tests the condition at once and after each interval that doesn't pass the time-out.</summary>
    internal static async Task<bool> Holds(Func<bool> condition, int timeoutInMilliseconds, int checkInterval)
    {
        for (var waited = 0; waited <= timeoutInMilliseconds; waited += checkInterval)
        {
            if (condition())
                return true;
            await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(checkInterval));
        }

        return false;
    }
}

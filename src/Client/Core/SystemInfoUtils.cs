namespace Duskhollow;

/// <summary>How the system is called where settings differ by system.</summary>
public static class SystemInfoUtils
{
    public static string GetOSName() => "Android";
}

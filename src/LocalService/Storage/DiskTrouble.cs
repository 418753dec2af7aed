using SQLite;

namespace Duskhollow.LocalService;

/// <summary>Tells apart what a disk can do to the service.</summary>
internal static class DiskTrouble
{
    /// <summary>The key of the text that tells a player why nothing was changed; null when it wasn't the disk.</summary>
    public static string? Of(Exception error) => error switch
    {
        SQLiteException { Result: SQLite3.Result.Corrupt or SQLite3.Result.NonDBFile } => "DISK_DAMAGED",
        SQLiteException { Result: SQLite3.Result.ReadOnly or SQLite3.Result.Perm or SQLite3.Result.CannotOpen } or UnauthorizedAccessException => "DISK_CLOSED",
        SQLiteException { Result: SQLite3.Result.Full or SQLite3.Result.IOError } or IOException => "DISK_FULL",
        SQLiteException { Result: SQLite3.Result.Busy or SQLite3.Result.Locked } => "ERROR_FROM_SERVER",
        _ => null,
    };
}

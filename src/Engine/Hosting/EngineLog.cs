namespace Duskhollow.Engine;

/// <summary>What kind of line it is; the numbers are stored in support logs.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}

/// <summary>The log: the one stream to which everything that the program has to say about itself goes. Any thread may write.</summary>
public static class EngineLog
{
    /// <summary>Gets every line with its kind and call stack, on the thread that wrote it.</summary>
    public static event Action<LogKind, string, string>? Received;

    /// <summary>Where warnings and errors are shown; null shows them nowhere.</summary>
    public static TextWriter? Console { get; set; } = System.Console.Error;

    public static void Write(LogKind kind, string text, string stack = "")
    {
        if (kind != LogKind.Log)
            Console?.WriteLine(kind == LogKind.Exception && stack.Length > 0 ? $"{text}\n{stack}" : text);
        Received?.Invoke(kind, text, stack);
    }

    public static void Info(string text) => Write(LogKind.Log, text);

    public static void Warning(string text) => Write(LogKind.Warning, text);

    public static void Error(string text) => Write(LogKind.Error, text);

    public static void Exception(Exception error) =>
        Write(LogKind.Exception, $"{error.GetType().Name}: {error.Message}", error.InnerException is null ? error.StackTrace ?? "" : error.ToString());
}

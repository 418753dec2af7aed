using System.Diagnostics;
using System.Text;
using SkiaSharp;

namespace Duskhollow;

/// <summary>How much the log lets through; a higher value lets more through.</summary>
public enum LogLevel
{
    Error = 0,
    Warning = 1,
    Info = 2,
    Debug = 3,
}

/// <summary>Through which the whole game writes its log. Never give it a token, a header or the body of a call.</summary>
public static class Log
{
    public static readonly SKColor Eggshell = new(240, 235, 214);

    public static LogLevel level { get; set; } = LogLevel.Warning;

    /// <summary>For developers: such calls are left out of the game unless it is built with LOG_INFO, so they cost players nothing.</summary>
    [Conditional("LOG_INFO")]
    public static void Info(string tag, string message, SKColor? colour = null)
    {
        if (level >= LogLevel.Info)
            EngineLog.Info($"{tag}: {message}");
    }

    /// <inheritdoc cref="Info"/>
    [Conditional("LOG_INFO")]
    public static void Debug(string tag, string message, SKColor? colour = null)
    {
        if (level >= LogLevel.Debug)
            EngineLog.Info($"{tag}: {message}");
    }

    public static void Warning(string tag, string message)
    {
        if (level >= LogLevel.Warning)
            EngineLog.Warning($"{tag}: {message}");
    }

    public static void Error(string tag, string message)
    {
        if (level >= LogLevel.Error)
            EngineLog.Error($"{tag}: {message}");
    }

    public static void ErrorWithDetail(string tag, string message, string? detail) =>
        Error(tag, string.IsNullOrEmpty(detail) ? message : $"{message}|detail:{detail}");

    public static void ErrorWithTrace(string tag, string message) => ErrorWithDetail(tag, message, Environment.StackTrace);

    /// <summary>An exception with everything that caused it.</summary>
    public static void Exception(string tag, Exception? exception)
    {
        var text = new StringBuilder();
        for (var at = exception; at is not null; at = at.InnerException)
            text.Append(at.Message).Append('\n').Append(at.StackTrace).Append("\n\n");
        Error(tag, text.ToString());
    }
}

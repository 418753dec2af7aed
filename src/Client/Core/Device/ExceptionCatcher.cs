namespace Duskhollow;

/// <summary>Writes exceptions that nobody has caught into the game's own log, so that support sees them, too.</summary>
public sealed class ExceptionCatcher : Component
{
    private const string TAG = nameof(ExceptionCatcher);

    protected override void OnCreate() => EngineLog.Received += OnLog;

    protected override void OnDestroyed() => EngineLog.Received -= OnLog;

    private static void OnLog(LogKind type, string condition, string stackTrace)
    {
        if (type == LogKind.Exception)
            Log.Error(TAG, $"OnLog: type={type} condition={condition} stackTrace={stackTrace}");
    }
}

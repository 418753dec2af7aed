using Microsoft.Extensions.Logging;

namespace Duskhollow.LocalService;

/// <summary>Hears from the hub what it couldn't make sense of, which it only tells its own log.</summary>
internal sealed class HubComplaints(ServiceOptions options) : ILoggerProvider, ILogger
{
    public const string Source = "Microsoft.AspNetCore.SignalR.Internal.DefaultHubDispatcher";

    private static readonly string[] Strange = ["UnknownHubMethod", "InvalidHubParameters", "FailedInvokingHubMethod", "ReceivedUnsupportedMessage"];

    public ILogger CreateLogger(string categoryName) => this;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => true;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // what arrives while the service or its own line closes isn't strange, only late
        if (Strange.Contains(eventId.Name) && exception is not (ObjectDisposedException { ObjectName: nameof(IServiceProvider) } or OperationCanceledException))
            options.Tell($"The match hub got something strange: {formatter(state, exception)} {exception?.Message}", unknown: true);
    }

    public void Dispose()
    {
    }
}

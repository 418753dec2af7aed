using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Duskhollow.LocalService;

/// <summary>
/// The Socket.IO server of the service (protocol 5 over Engine.IO 4, web sockets only). It serves every
/// <see cref="SocketNamespace"/> that is registered; see there how to write one.
/// </summary>
public sealed class SocketServer(IEnumerable<SocketNamespace> spaces, ServiceOptions options, OpenLines? lines = null)
{
    /// <summary>The longest message that a client may send, in bytes.</summary>
    public const int MaxPayload = 100_000;

    private readonly ConcurrentDictionary<string, Budget> budgets = new();
    private readonly Dictionary<string, SocketNamespace> spaces = spaces.ToDictionary(space => space.Path);

    /// <summary>How often a client is asked whether it is still there.</summary>
    public TimeSpan PingInterval { get; init; } = TimeSpan.FromSeconds(4);

    /// <summary>How long it may take to answer.</summary>
    public TimeSpan PingTimeout { get; init; } = TimeSpan.FromSeconds(20);

    /// <summary>How long a client may take to join a namespace.</summary>
    public TimeSpan JoinTimeout { get; init; } = TimeSpan.FromSeconds(10);

    internal OpenLines Lines { get; } = lines ?? new OpenLines();

    internal static Budget NewBudget() => new(perSecond: 20, reserve: 100);

    /// <summary>What all connections of a player may ask for together.</summary>
    internal Budget BudgetOf(string playerId) => budgets.GetOrAdd(playerId, static _ => NewBudget());

    internal SocketNamespace? Find(string path) => spaces.GetValueOrDefault(path);

    internal void Tell(string text, bool unknown = false) => options.Tell(text, unknown);

    internal async Task Accept(HttpContext context, CancellationToken serverStops)
    {
        var query = context.Request.Query;
        if (!context.WebSockets.IsWebSocketRequest || query["EIO"] != "4" || query["transport"] != "websocket")
        {
            Tell("A socket client asked for another protocol than web sockets with EIO 4.", unknown: true);
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }

        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        await new SocketConnection(socket, context.Request, this).Run(serverStops);
    }
}

/// <summary>Puts the sockets into the service's web application.</summary>
public static class SocketHosting
{
    /// <summary>Serves the registered namespaces at "/socket.io/". The application needs <c>UseWebSockets</c> before it.</summary>
    public static void MapSockets(this IEndpointRouteBuilder app)
    {
        var server = app.ServiceProvider.GetRequiredService<SocketServer>();
        var stops = app.ServiceProvider.GetRequiredService<IHostApplicationLifetime>().ApplicationStopping;
        app.Map("/socket.io/", context => server.Accept(context, stops));
    }
}

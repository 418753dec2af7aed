using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Primitives;

namespace Duskhollow.LocalService;

/// <summary>A running local service. Several can run in one process, each with its own port and folder.</summary>
public sealed class ServiceHost : IAsyncDisposable
{
    private readonly WebApplication app;
    private readonly ServiceOptions options;
    private readonly IDisposable? office;
    private bool isClosed;

    private ServiceHost(WebApplication app, ServiceOptions options, IDisposable? office)
    {
        (this.app, this.options, this.office) = (app, options, office);
        Address = Services.GetRequiredService<ServiceAddress>().Own;
    }

    /// <summary>Where it listens, such as "http://127.0.0.1:7001".</summary>
    public string Address { get; }

    /// <summary>The service's parts, for tests that look behind the counter.</summary>
    internal IServiceProvider Services => app.Services;

    /// <summary>Starts a service and returns it once it takes calls.</summary>
    public static Task<ServiceHost> Start(ServiceOptions options) => Start(options, _ => { });

    /// <summary>Starts a service some of whose parts are others than usual.</summary>
    internal static async Task<ServiceHost> Start(ServiceOptions options, Action<IServiceCollection> change)
    {
        // before anything in it is opened
        var office = options.Folder is null ? null : PrivateFolder.Lock(options.Folder);
        try
        {
            return await Start(options, change, office);
        }
        catch
        {
            office?.Dispose();
            throw;
        }
    }

    private static async Task<ServiceHost> Start(ServiceOptions options, Action<IServiceCollection> change, IDisposable? office)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore();

        // what somebody sends faster than it is read waits at his end: a megabyte for each line that players may hold would fill the memory
        builder.WebHost.UseSockets(static sockets => sockets.MaxReadBufferSize = 64 * 1024);
        if (options.UnixSocket is { } socket)
        {
            File.Delete(socket);
            builder.WebHost.ConfigureKestrel(kestrel => kestrel.ListenUnixSocket(socket));
        }
        else
        {
            builder.WebHost.UseUrls($"http://127.0.0.1:{options.Port}");
        }

        builder.Services.AddSingleton<IHostLifetime, QuietLifetime>();
        builder.Services.AddRouting();
        builder.Services.AddSingleton(options);
        builder.Services.AddSingleton<ServiceAddress>();
        builder.Services.AddSingleton<GameWindows>();
        builder.Services.AddSingleton<OpenLines>();
        builder.Services.AddSingleton<SocketServer>();
        builder.Services.AddGateway();
        builder.Services.AddMatches();
        change(builder.Services);

        var app = builder.Build();
        try
        {
            app.Services.GetRequiredService<ClockWatch>().Look();
            var store = app.Services.GetRequiredService<Store>();
            app.Use(async (context, next) =>
            {
                try
                {
                    await TurnStrangersAway(context, next);
                }
                catch (Exception) when ((options.IsOver || store.IsClosed) && !context.Response.HasStarted)
                {
                    // the game asks again, and finds the next service
                    context.Response.StatusCode = StatusCodes.Status502BadGateway;
                }
            });
            app.UsePictures();
            app.UseWebSockets();
            app.UseRouting();
            app.MapGet("/healthz", () => "The village is awake.");
            if (options.UnixSocket is not null)
            {
                app.MapGet("/window", app.Services.GetRequiredService<GameWindows>().Stay);
                app.MapGet("/relief", async (GameWindows windows, string mark) => await windows.MakeRoom(mark) ? Results.StatusCode(StatusCodes.Status410Gone) : Results.Ok());
                app.Services.GetRequiredService<GameWindows>().Expect();
            }

            app.MapSockets();
            app.MapMatches();
            app.MapGateway();
            await app.StartAsync();
            return new ServiceHost(app, options, office);
        }
        catch
        {
            await app.DisposeAsync();
            throw;
        }
    }

    /// <summary>Ends when the last window of the game has been closed for a while.</summary>
    internal Task<bool> Deserted => Services.GetRequiredService<GameWindows>().Deserted;

    public async ValueTask DisposeAsync()
    {
        if (Interlocked.Exchange(ref isClosed, true))
            return;

        // a damaged book keeps no pay; the next service settles those matches
        if (!Services.GetRequiredService<Store>().Damaged.IsCompleted)
            Services.GetRequiredService<MatchService>().PlayOut();
        options.IsOver = true;
        var life = app.Lifetime;
        await app.DisposeAsync();
        office?.Dispose();

        // ends the clock of the match hub, which would keep all of this in memory
        life.StopApplication();
    }

    /// <summary>
    /// Stops cross-site requests and DNS rebinding: a web page in somebody's browser can call any address, also this
    /// machine's, or give it a name of its own. The game isn't a web page and knows the service's name.
    /// </summary>
    private static Task TurnStrangersAway(HttpContext context, RequestDelegate next)
    {
        var options = context.RequestServices.GetRequiredService<ServiceOptions>();
        var host = context.Request.Host.Host;
        if (!StringValues.IsNullOrEmpty(context.Request.Headers.Origin)
            || !(host is "localhost" || IPAddress.TryParse(host.Trim('[', ']'), out _) || host == options.HostName || host == options.PublicAddress?.Host))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return Task.CompletedTask;
        }

        return next(context);
    }

    /// <summary>Leaves Ctrl+C to the program around the service, which may be the game itself.</summary>
    private sealed class QuietLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}

using MessagePack.Resolvers;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Duskhollow.LocalService;

/// <summary>Puts the matches into the service: their parts before it is built, their addresses after.</summary>
internal static class MatchHosting
{
    public static void AddMatches(this IServiceCollection services)
    {
        services.AddSingleton<Regulars>();
        services.AddSingleton<MatchService>();
        services.AddSingleton<VoiceHall>();
        services.AddSingleton<SocketNamespace, Lobbies>();
        services.AddSingleton<ILoggerProvider, HubComplaints>();
        services.AddLogging(logging => logging.AddFilter<HubComplaints>(HubComplaints.Source, LogLevel.Debug));

        // Clients give a connection up after six silent seconds, so the hub speaks more often.
        services.AddSignalR(hub => hub.KeepAliveInterval = TimeSpan.FromSeconds(2))
            .AddMessagePackProtocol(protocol => protocol.SerializerOptions = protocol.SerializerOptions
                .WithResolver(CompositeResolver.Create([new PacketWriter()], [protocol.SerializerOptions.Resolver])));
    }

    public static void MapMatches(this WebApplication app)
    {
        app.Services.GetRequiredService<MatchService>().SettleLostMatches();
        app.MapHub<MatchHub>("/game/{match}");
        app.MapGet("/voice/{match}", static (HttpContext context, VoiceHall hall) => hall.Enter(context));
    }
}

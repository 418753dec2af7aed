/*
 * Fills the dependency container with the parts of the service, then turns the calls they offer
 * into HTTP routes. AddGateway must run before the app is built, because it only registers types
 * and constructs nothing. MapGateway and UsePictures need the built app and take their parts from
 * its container, including a ServiceOptions that has to be registered elsewhere. Groups of calls
 * are found by their ICalls role, write themselves into the one shared CallTable, and each entry
 * there becomes a route that ends in Gateway.Serve.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.FileProviders;

namespace Duskhollow.LocalService;

/// <summary>Puts the gateway into the service: its parts before it is built, its calls after.</summary>
internal static class GatewayHosting
{
    public static void AddGateway(this IServiceCollection services)
    {
        services.AddPart<Gateway>();
        // Till is given every part that has the ICounted role, in the order of these lines; if two
        // count the same code, the later one wins.
        services.AddPart<Till>();
        services.AddSingleton<CallTable>();
        services.AddPart<Store>();
        services.AddPart<GameData>();
        services.AddPart<Calendar>();
        services.AddPart<ClockWatch>();
        services.AddPart<Chance>();
        services.AddPart<TitleCalls>();

        services.AddPart<Tokens>();
        services.AddPart<Players>();
        services.AddPart<PlayerDesk>();
        services.AddPart<Villagers>();
        services.AddPart<Profiles>();
        services.AddPart<Deeds>();
        services.AddPart<MailCodes>();
        services.AddPart<Farewells>();
        services.AddPart<LoginCalls>();
        services.AddPart<ProfileCalls>();
        services.AddPart<Pictures>();
        services.AddPart<VoiceQuiz>();

        services.AddPart<Rewards>();
        services.AddPart<BagCalls>();
        services.AddPart<WardrobeCalls>();
        services.AddPart<ShopCalls>();

        services.AddPart<TestStore>();
        services.AddPart<StoreCalls>();
        services.AddPart<MonthlyCards>();

        services.AddPart<Today>();
        services.AddPart<DailyCalls>();
        services.AddPart<Quests>();
        services.AddPart<BattlePass>();
        services.AddPart<Adverts>();

        services.AddPart<Friends>();
        services.AddPart<VillageFriends>();
        services.AddPart<Couples>();
        services.AddPart<FreshGifts>();
        services.AddPart<Gifts>();
        services.AddPart<Boards>();
        services.AddPart<MailCalls>();
        services.AddPart<SearchCalls>();
        services.AddPart<Notices>();
        services.AddPart<Crier>();
        services.AddPart<PushNamespace>();
        services.AddPart<ChatNamespace>();
        services.AddPart<BetTable>();

        services.AddPart<Clans>();
        services.AddPart<ClanNeighbours>();
        services.AddPart<ClanCalls>();
        services.AddPart<ClanFundCalls>();

        services.AddPart<EventCalendar>();
        services.AddPart<EventBoards>();
        services.AddPart<EventMoney>();
        services.AddPart<SeasonCalls>();
        services.AddPart<Wheels>();
        services.AddPart<EventCalls>();
        services.AddPart<SmallEvent>();
        services.AddPart<DiceEvent>();
        services.AddPart<PackOffers>();
        services.AddPart<FirstDays>();

        services.AddPart<Post>();
        services.AddPart<Courier>();
        services.AddPart<Ranks>();
        services.AddPart<MatchPayments>();
        services.AddPart<Badges>();
        services.AddPart<ResultCalls>();
        services.AddPart<MatchmakingCalls>();
        services.AddPart<PartyRooms>();
        services.AddPart<PartyCalls>();
    }

    public static void MapGateway(this WebApplication app)
    {
        // Constructs the gateway with all it depends on, so a missing registration shows at
        // startup and not at the first call.
        var gateway = app.Services.GetRequiredService<Gateway>();
        var table = app.Services.GetRequiredService<CallTable>();
        // Has to be finished before the next loop: an entry added to the table later would get no
        // route.
        foreach (var calls in app.Services.GetServices<ICalls>())
            calls.Register(table);
        // Each pass has its own entry, so the lambda keeps the one it was mapped with.
        foreach (var entry in table.Entries)
            app.MapMethods(entry.Path, [entry.Verb], context => gateway.Serve(context, entry));
        app.Services.GetRequiredService<Pictures>().Map(app);
        app.Services.GetRequiredService<Crier>().Begin();
        // Matches only when no other route does. The pattern is spelled out because the default
        // one leaves out paths that look like file names.
        app.MapFallback("{*path}", gateway.Refuse);
    }

    /// <summary>Serves the pictures that news, banners and events name.</summary>
    public static void UsePictures(this WebApplication app)
    {
        var folder = app.Services.GetRequiredService<ServiceOptions>().PictureFolder;
        // PhysicalFileProvider throws if the folder doesn't exist, so it must be there by now.
        app.UseStaticFiles(new StaticFileOptions { RequestPath = "/pictures", FileProvider = new PhysicalFileProvider(folder) });
    }

    /// <summary>Registers a part once, and again under each of its roles, in which others ask for it.</summary>
    private static void AddPart<T>(this IServiceCollection services)
        where T : class
    {
        services.AddSingleton<T>();
        // The assembly check drops foreign roles such as object or IDisposable: Till ends up
        // registered as Till alone. The factory hands out the instance from above; registering the
        // type again would create a second one with its own state.
        foreach (var role in typeof(T).GetInterfaces().Append(typeof(T).BaseType!).Where(role => role.Assembly == typeof(T).Assembly))
            services.AddSingleton(role, provider => provider.GetRequiredService<T>());
    }
}

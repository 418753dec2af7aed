using Microsoft.AspNetCore.Builder;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService;

/// <summary>Puts the matches into the service: their parts before it is built, their addresses after.</summary>
internal static class MatchHosting
{
    public static void AddMatches(this IServiceCollection services)
    {
    }

    public static void MapMatches(this WebApplication app)
    {
    }
}

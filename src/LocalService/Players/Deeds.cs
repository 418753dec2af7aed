using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService;

/// <summary>A feature that counts what players do: quests, badges, clans.</summary>
internal interface IDeedWatcher
{
    void Note(Player player, string deed, int times, string detail);
}

/// <summary>Tells all features that count it when a player has done something, such as "WinAny" or "LuckySpin".</summary>
internal sealed class Deeds(IServiceProvider parts)
{
    // Some watchers note deeds themselves, so they can be asked for only when everything is built.
    private readonly Lazy<IDeedWatcher[]> watchers = new(() => [.. parts.GetServices<IDeedWatcher>()]);

    public void Note(Player player, string deed, int times = 1, string detail = "")
    {
        foreach (var watcher in watchers.Value)
            watcher.Note(player, deed, times, detail);
    }
}

namespace Duskhollow.Road.Tests;

/// <summary>What becomes of a player whose service or network goes away.</summary>
public sealed class BreakTests
{
    public enum Station
    {
        LogIn,
        Name,
        Loading,
        Home,
        Search,
        Entering,
        Night,
        Result,
        Reward,
    }

    /// <summary>Each station, once with a service that dies and once with a network that swallows everything.</summary>
    public static TheoryData<Station, bool> Breaks => new(Enum.GetValues<Station>().SelectMany(static station => (bool[])[true, false], static (station, killed) => (station, killed)));

    [Theory]
    [MemberData(nameof(Breaks))]
    public void The_player_is_told_and_gets_on(Station station, bool killed)
    {
        using var player = new Traveller(RoleCode.Zazovuda, Path.Combine(AppContext.BaseDirectory, "breaks", $"{station}-{(killed ? "service" : "network")}"));
        Go(player, station);
        if (killed)
            player.KillService();
        else
            player.Link.Dead = true;

        GoOn(player, station);
        player.Until(() => Told(player), "the player is told");
        player.Photograph("told");
        player.Link.Dead = false;
        if (killed)
            player.StartService();
        else
            player.Link.Cut();

        player.Until(() => IsHome(player) || GetOn(player), "the player is home");
        player.Photograph("home");
    }

    private static void Go(Traveller player, Station station)
    {
        player.StartGame();
        player.See("btnLoginGuest");
        if (station == Station.LogIn)
            return;
        player.Tap("btnLoginGuest");
        player.See("ipUserName");
        if (station == Station.Name)
            return;
        player.Tap("btnCompleted");
        player.See("LoadingScene");
        if (station == Station.Loading)
            return;
        player.See("Menu");
        player.Until(() => player.Game.AtRest, "home is at rest");
        if (station == Station.Home)
            return;
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.Link.Delay = station == Station.Search ? 100 : 0;
        player.Tap("btnStart");
        player.See(station == Station.Search ? "_goMatching" : "Game");
        player.Link.Delay = 0;
        if (station is Station.Search or Station.Entering)
            return;
        player.Until(() => player.Reads("Night 1"), "the match begins");
        if (station == Station.Night)
            return;
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        if (station == Station.Reward)
            player.Tap("_btnContinue");
    }

    // what the player would do next at this place
    private static void GoOn(Traveller player, Station station)
    {
        switch (station)
        {
            case Station.LogIn:
                player.Tap("btnLoginGuest");
                break;
            case Station.Name:
                player.Tap("btnCompleted");
                break;
            case Station.Home:
                player.Tap("_btnGameMode");
                player.Tap("btnTextMode");
                player.Tap("btnStart");
                break;
            case Station.Result:
                player.Tap("_btnContinue");
                break;
        }
    }

    private static bool Told(Traveller player) => player.Game.Shows("okBtn") || player.Game.Shows("btn_claim_reward");

    private static bool IsHome(Traveller player) =>
        player.Game.Shows("Menu") && !player.Game.Shows("_goMatching") && player.Game.AtRest && !player.Game.Root.FindAll<BasePopup>().Exists(static popup => popup.Object.Active);

    // takes whatever way on there is
    private static bool GetOn(Traveller player)
    {
        foreach (var button in (string[])["okBtn", "btnCompleted", "btnLoginGuest", "btn_claim_reward", "_btnContinue", "_btnViewGameOverBtnNoVoiceMode"])
            if (player.TapOne(button))
                break;
        return false;
    }
}

using Duskhollow.LocalService;

namespace Duskhollow.Client.Tests.Match;

/// <summary>A player who has come home, and whose next match runs against the real service at a quick pace.</summary>
internal sealed class MatchBed : IDisposable
{
    private readonly List<string> complaints = [];
    private readonly ServiceHost service;

    private readonly bool isNewcomer;

    /// <param name="ownRole">The role that the player gets.</param>
    /// <param name="isNewcomer">Whether it is the player's first match, through which a guide leads.</param>
    /// <param name="stage">How many seconds a stage lasts. Whoever plays, and doesn't only watch, needs some, also on a busy machine.</param>
    public MatchBed(RoleCode ownRole = 0, bool isNewcomer = false, int stage = 1)
    {
        this.isNewcomer = isNewcomer;
        service = ServiceHost.Start(new ServiceOptions { Seed = 1, Pace = MatchPace.Quick, QuickStage = stage, OwnRole = (int)ownRole, Log = Note }).GetAwaiter().GetResult();
        var deployment = new Deployment();
        deployment.SendTo(new Uri(service.Address));
        Bed = new TestBed(data => new Platform(data) { Deployment = deployment });
        FirstScene.Load();
        Bed.Tap("btnLoginGuest");
        Bed.Until(() => Game.Shows("ipUserName"), "a name is asked for");
        Game.Shown("ipUserName")!.Get<Field>()!.Value = "Rowan of the mill";
        Bed.Tap("btnCompleted");
        Bed.Until(() => Game.Shows("Menu"), "the player is at home");
    }

    /// <summary>What the player asked for against the rules.</summary>
    public List<string> Refused { get; } = [];

    public TestBed Bed { get; }

    public Game Game => Bed.Game;

    /// <summary>The parts of the service.</summary>
    public IServiceProvider Village => service.Services;

    public InGameDataAdmin Match => GameWorld.Instance.inGameDataAdmin;

    /// <summary>Looks for a match and lives on until its screen stands.</summary>
    public void Enter(BattleType battleType = BattleType.Text)
    {
        GameManager.battleType = battleType;
        if (!isNewcomer)
            GameInstaller.Instance.GetManager<DataAdmin>().playerData.battleStatData!.Loser = 30;
        _ = GameInstaller.Instance.GetManager<VlmMatchmaking>().FindMatchByBattleType(battleType, null, false);
        Bed.Until(() => Game.Shows("Game"), "a match is found");

        // newcomers are led by the hand, which would take the taps
        GameWorld.Instance.gameTutorialController.Box.BlocksPointer = false;
    }

    public void UntilStage(TimeSystem.Stage stage) => Bed.Until(() => Match.gameStage == stage, $"it is {stage}");

    /// <summary>Lives on until the match is over, one night after the other.</summary>
    public void UntilEnd()
    {
        for (var night = Match.numberNight; Match.gameStage != TimeSystem.Stage.End; night = Match.numberNight)
            Bed.Until(() => Match.gameStage == TimeSystem.Stage.End || Match.numberNight != night, $"night {night + 1} passes");
    }

    /// <summary>The service is gone, and with it every connection.</summary>
    public void BreakService() => Task.Run(() => service.DisposeAsync().AsTask()).Wait();

    public void Dispose()
    {
        try
        {
            Bed.Dispose();
        }
        finally
        {
            BreakService();
        }

        Assert.Empty(complaints);
    }

    private void Note(ServiceLine line)
    {
        if (line.Unknown)
            complaints.Add(line.Text);
        else if (line.Text.Contains(" was refused "))
            Refused.Add(line.Text);
    }
}

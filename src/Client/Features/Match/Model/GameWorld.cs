/*
 * Gives the match's components one shared place to look each other up, through
 * `GameWorld.Instance`, instead of each searching for the others. The references are filled from
 * the template and can't be set from outside. A component that reads them while it is being
 * created, as `RealTimeManagerPortal.OnCreate` does, relies on their being filled by then.
 */
namespace Duskhollow;

/// <summary>Where the parts of a match find one another.</summary>
public sealed class GameWorld : SingletonMono<GameWorld>
{
    /// <summary>
    /// The `null!` only quiets the compiler: until the template has filled a property, reading it
    /// gives null. `RealTimeManagerPortal` copies this one into a field when it is created, so it
    /// wouldn't notice a later change.
    /// </summary>
    [FromTemplate] public InGameDataAdmin inGameDataAdmin { get; private set; } = null!;
    [FromTemplate] public GameTutorialController gameTutorialController { get; private set; } = null!;
    [FromTemplate] public RoleSetupController roleSetupController { get; private set; } = null!;
    [FromTemplate] public GameMiscController gameMiscController { get; private set; } = null!;
    [FromTemplate] public MatchEffects matchEffects { get; private set; } = null!;
    [FromTemplate] public EventRoulette eventRoulette { get; private set; } = null!;
    [FromTemplate] public MatchChoices matchChoices { get; private set; } = null!;
    [FromTemplate] public MatchExit matchExit { get; private set; } = null!;
    /// <summary>
    /// Also copied once by `RealTimeManagerPortal`, which refreshes the Santa Claus buttons through
    /// it.
    /// </summary>
    [FromTemplate] public GameAbilityController gameAbilityController { get; private set; } = null!;
    [FromTemplate] public GameOverController gameOverController { get; private set; } = null!;
    [FromTemplate] public RealTimeManagerPortal realTimeManagerPortal { get; private set; } = null!;
    [FromTemplate] public GameVoiceController gameVoiceController { get; private set; } = null!;
    [FromTemplate] public InGameChatLogController inGameChatLogController { get; private set; } = null!;
    [FromTemplate] public InGameController inGameController { get; private set; } = null!;
    [FromTemplate] public InGameThemeEvent inGameThemeEvent { get; private set; } = null!;
    [FromTemplate] public MuteMicController muteMicController { get; private set; } = null!;
    [FromTemplate] public InGamePlayerPopup inGamePlayerPopup { get; private set; } = null!;
    [FromTemplate] public ReportPlayerPopup reportPlayerPopup { get; private set; } = null!;
    [FromTemplate] public IngamePlayerOverlayPopup ingamePlayerOverlayPopup { get; private set; } = null!;
    [FromTemplate] public GameThemeUIController themeUIController { get; private set; } = null!;
    [FromTemplate] public IngameThreeMicroViewController oldThreeMicroViewController { get; private set; } = null!;
    [FromTemplate] public SingleMicroViewController singleMicroViewController { get; private set; } = null!;
}

using System.Globalization;

namespace Duskhollow;

/// <summary>Somebody who comes to a clan match.</summary>
public sealed class PlayerMatching
{
    public Dictionary<string, string> externalIds { get; set; } = [];
    public string playerId { get; set; } = "";
    public string displayName { get; set; } = "";
    public bool isHost { get; set; }
}

/// <summary>Whether the player comes to a clan match.</summary>
public enum StatusMatchingClan
{
    none = 0,

    /// <summary>The player has asked, and nobody has answered yet.</summary>
    waiting = 1,

    joined = 2,
}

/// <summary>Who comes to a clan match. No service gathers players, so nobody ever does.</summary>
public sealed class ClanMatchingGameNormalModel
{
    public List<PlayerMatching> playersMatching { get; } = [];
}

/// <summary>Matches among the members of a clan: first which one, then who comes. Only developers find the way here.</summary>
public sealed class ClanMatchingGameNormalViewController : BasePopup
{
    private const float FadeSeconds = 0.2f;

    // what the parts of a seat are
    private const int Player = 1;
    private const int Name = 2;
    private const int HostMark = 3;

    [FromTemplate] private Text _txtPlayerCount = null!;
    [FromTemplate] private SceneObject _goMatchingPanel = null!;
    [FromTemplate] private SceneObject _tfSeats = null!;
    [FromTemplate] private Button _btnJoin = null!;
    [FromTemplate] private Button _btnLeave = null!;
    [FromTemplate] private Button _btnStart = null!;
    [FromTemplate] private Button _btnPlayClan = null!;
    [FromTemplate] private Button _btnPlayBetaRole = null!;

    private readonly ClanMatchingGameNormalModel model = new();
    private bool isHost;

    public StatusMatchingClan statusMatchingClan
    {
        set
        {
            var isIn = value == StatusMatchingClan.joined;
            _btnJoin.Object.SetActive(!isIn);
            _btnLeave.Object.SetActive(isIn);
            _btnJoin.Interactable = _btnLeave.Interactable = value != StatusMatchingClan.waiting;
        }
    }

    /// <summary>Shows who comes. With enough players the host can start, with all it starts by itself.</summary>
    public void UpdateUIBattle(IReadOnlyList<PlayerMatching> players)
    {
        _txtPlayerCount.Value = players.Count.ToString(CultureInfo.InvariantCulture);
        isHost = players.Any(static player => player.isHost && player.playerId == Admin.playerData.playerId);
        _btnStart.Interactable = players.Count >= Constant.MIN_PLAYERS_PLAY_CLAN_MATCH;
        for (var i = 0; i < _tfSeats.Children.Count; i++)
        {
            var (seat, player) = (_tfSeats.Children[i].Children, players.ElementAtOrDefault(i));
            seat[Player].SetActive(player is not null);
            seat[Name].SetActive(player is not null);
            seat[Name].Get<Text>()!.Value = PlayerText.AsWritten(player?.displayName ?? "");
            seat[HostMark].SetActive(player?.isHost == true);
        }

        if (isHost && players.Count == Constant.MAX_PLAYERS_PLAY_CLAN_MATCH)
            OnStartQuickMatch();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnStart.Interactable = false;
        _btnStart.Clicked += OnStartQuickMatch;
        _btnPlayClan.Interactable = ClanScreens.World.clanInfo is not null;
        _btnPlayClan.Clicked += () =>
        {
            GameManager.battleType = BattleType.ClanNormal;
            UpdateUIBattle(model.playersMatching);
            Utilities.FadeInPanel(_goMatchingPanel, FadeSeconds);
        };
        _btnPlayBetaRole.Clicked += () =>
        {
            GameManager.battleType = BattleType.ClanBetaRole;
            Notices.Show("COMING_SOON");
        };
        statusMatchingClan = StatusMatchingClan.none;
    }

    private void OnStartQuickMatch()
    {
        if (isHost)
            Hide();
        else
            Notices.Show("ONLY_HOST_CAN_START");
    }
}

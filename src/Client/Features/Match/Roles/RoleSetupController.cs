/*
 * Takes the deck of a match, shows it, and draws the player's own role from it. SetupGameDeckData
 * comes first: it stores the counts and the shuffled roles here and in the shared match data, from
 * which others read them. OnPickRoleStage then lays out one item for each role and starts
 * ShowInfoRole, which runs the drawing animation and fills in the card after a delay.
 * HidePanelRoleSetupIfNeeded ends it by fading the panel out and destroying it.
 */
using System.Runtime.InteropServices;

namespace Duskhollow;

/// <summary>Deals the roles: shows the deck of the match, and the own role.</summary>
public sealed class RoleSetupController : Component
{
    private const string TAG = nameof(RoleSetupController);

    /// <summary>Roles with a good aura.</summary>
    private static readonly IReadOnlyList<RoleCode> _lsGoodRole =
    [
        RoleCode.Seer, RoleCode.Bodyguard, RoleCode.Cursed, RoleCode.Detective, RoleCode.Silencer, RoleCode.Priest, RoleCode.Hunter, RoleCode.Mayor, RoleCode.Villager,
        RoleCode.GraveDigger, RoleCode.SantaClaus, RoleCode.Protector, RoleCode.Lawyer, RoleCode.Talker, RoleCode.BeastTamer,
    ];

    /// <summary>Roles whose aura says nothing. The aura seer is in neither list.</summary>
    private static readonly IReadOnlyList<RoleCode> _lsUnknownRole =
    [
        RoleCode.Medium, RoleCode.Jailer, RoleCode.Fool, RoleCode.Killer, RoleCode.Witch, RoleCode.Gunner, RoleCode.Zazovuda, RoleCode.Cupid, RoleCode.ZazovudaRevenge,
        RoleCode.ZazovudaSeer, RoleCode.ZazovudaShaman, RoleCode.Clone, RoleCode.HeadHunter, RoleCode.ZazovudaLeader, RoleCode.Augur, RoleCode.MoonLady, RoleCode.Vampire,
        RoleCode.ArmorMan, RoleCode.ZazovudaIllusion, RoleCode.ZazovudaAssassin, RoleCode.LittleGirl, RoleCode.Bomber, RoleCode.ZazovudaAnesthetic, RoleCode.Angel,
        RoleCode.IdentityRobber, RoleCode.BlackReaper, RoleCode.WhiteReaper, RoleCode.ZazovudaMist, RoleCode.Blaster, RoleCode.ZazovudaInfected, RoleCode.Inspector,
    ];

    [FromTemplate] private SceneObject _objRoleSetup = null!;
    [FromTemplate] private AnimationRandomRole _animationRandomRole = null!;
    [FromTemplate] private Box _tfRoleSetup = null!;
    [FromTemplate] private Pattern<ItemRoleSetup> _goItemRoleSetup = null!;
    [FromTemplate] private Image _imgRoleMine = null!;
    [FromTemplate] private Image _imgRoleShadow1 = null!;
    [FromTemplate] private Image _imgRoleShadow2 = null!;
    [FromTemplate] private Text _txtRolling = null!;
    [FromTemplate] private Text _txtOwnerRole = null!;
    [FromTemplate] private Text _txtRoleMine = null!;
    [FromTemplate] private Text _txtAbilityRole = null!;
    [FromTemplate] private Text _txtTargetRole = null!;

    /// <summary>
    /// Counts for each role of the deck. OnPickRoleStage looks up every role of _lsRoleShuffle in
    /// it, so the two must be replaced together.
    /// </summary>
    private Dictionary<RoleCode, int> _dictRoleInMatch = [];
    private List<RoleCode> _lsRoleShuffle = [];
    /// <summary>
    /// Set at the first pick stage and not reset, since a second run would add every item of the
    /// deck again.
    /// </summary>
    private bool _isShowPickRoleStage;
    private InGameDataAdmin _ingameDataAdmin = null!;
    [Manager] private TrackingNewUser _trackingNewUser = null!;

    /// <summary>
    /// The number sent with tracking events, one above the stored total: a player with a total of 0
    /// is tracked in match 1.
    /// </summary>
    private int Match => Admin.playerData.TotalMatch + 1;

    /// <summary>Takes the deck of the match, and what follows from it for others. A later deck replaces the first.</summary>
    public void SetupGameDeckData(Dictionary<RoleCode, int> dictRoleInMatch)
    {
        var match = _ingameDataAdmin;
        // The match data and this controller hold the same dictionary, not copies, so a change
        // through one is seen by the other.
        _dictRoleInMatch = match.dictRoleInMatch = dictRoleInMatch;
        // Both lists are refilled in place, so whoever already holds one of them sees the new
        // deck.
        Fill(match.LsGoodRole, _lsGoodRole);
        Fill(match.LsUnknowRole, _lsUnknownRole);
        // Makes one card for each copy of a role, all alive, and sorts them by side. A deck of
        // Killer 1, Villager 2 and Seer 1 gives Villager, Villager, Seer, Killer: the sort is
        // stable, so roles of one side keep the order of the dictionary. A count of 0 gives no
        // card.
        match.listRoleInMatchStatus = [.. dictRoleInMatch
            .SelectMany(static entry => Enumerable.Range(0, entry.Value).Select(_ => new RoleStatusItem(entry.Key, false, SideOf(entry.Key))))
            .OrderBy(static card => card.index)];

        // the assassin remembers roles of earlier decks
        foreach (var role in dictRoleInMatch.Keys)
            if (Utilities.GetGangCode(role) != GangCode.Zazovuda && !match.LsZazovudaAssassinChoose.Contains(role))
                match.LsZazovudaAssassinChoose.Add(role);
        // The keys are copied into a new list first, so each role is in it once, however many
        // copies the deck has. The match data shares this list as well.
        match.lsRoleShuffle = _lsRoleShuffle = ShuffleList([.. dictRoleInMatch.Keys]);
        // Stays true once any deck had the role, even if a later deck comes without it.
        match.isHasLittleGirlInDeck |= dictRoleInMatch.ContainsKey(RoleCode.LittleGirl);

        // on the card that is drawn soon they are larger than anywhere else
        Content.Current.Art.Preload(_lsRoleShuffle.Select(role => Assets.GetIcon(role.ToString().ToUpperInvariant())), Game.Current.Density * 2);

        void Fill(List<RoleCode> list, IReadOnlyList<RoleCode> wanted)
        {
            list.Clear();
            // Keeps the deck's order, not that of the wanted list, and leaves out roles with a
            // count of 0.
            list.AddRange(dictRoleInMatch.Where(entry => entry.Value > 0 && wanted.Contains(entry.Key)).Select(static entry => entry.Key));
        }
    }

    /// <summary>Shows the deck, and draws the own role from it.</summary>
    public void OnPickRoleStage()
    {
        if (_isShowPickRoleStage)
        {
            Log.Info(TAG, "OnPickRoleStage: received multiple event change stage to RolePick, ignoring this duplicated event");
            return;
        }

        _isShowPickRoleStage = true;
        Log.Info(TAG, $"OnPickRoleStage: Start, _lsRoleShuffle.Count={_lsRoleShuffle.Count}");
        Screens.screen = ScreenGame.RoleSetup;
        _objRoleSetup.SetActive(true);
        foreach (var role in _lsRoleShuffle)
            _goItemRoleSetup.Copy(_tfRoleSetup).Init(role, _dictRoleInMatch[role], Assets);
        // Without an own player the deck stays on show, but no role is drawn and nothing is
        // tracked.
        if (_ingameDataAdmin.playerControllerMine is not { playerData: var mine })
            return;
        Start(routine => ShowInfoRole(routine, mine.roleCode));
        if (mine.gangNow == GangCode.Zazovuda)
            _trackingNewUser.TrackNewUserRepeatEvent(TrackingEventName.Z_ROLE_WOLF, Match);
    }

    /// <summary>Uncovers the match, once.</summary>
    public void HidePanelRoleSetupIfNeeded()
    {
        // The panel is destroyed after its fade, so its existence has to be checked before its
        // Active is read.
        if (!_objRoleSetup.Exists() || !_objRoleSetup.Active)
            return;
        Utilities.FadeOutPanel(_objRoleSetup, Constant.TIME_ANIMATION, callback: () =>
        {
            // Runs when the fade is over, so the game screen is tracked only once it is uncovered.
            _trackingNewUser.TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_GAMEPLAY, Match);
            _objRoleSetup.Destroy();
        });
    }

    /// <summary>Shuffles a list in place.</summary>
    public static List<RoleCode> ShuffleList(List<RoleCode> list)
    {
        // The span is a view of the list's own storage, so the list itself is shuffled. Its size
        // must not change meanwhile. The same list is returned, which lets a caller shuffle and
        // assign in one step.
        Random.Shared.Shuffle(CollectionsMarshal.AsSpan(list));
        return list;
    }

    protected override void OnCreate() => _ingameDataAdmin = GameWorld.Instance.inGameDataAdmin;

    /// <summary>The village comes first, then the wolves, then those who play for themselves.</summary>
    private static int SideOf(RoleCode role) => Utilities.GetGangCode(role) switch
    {
        GangCode.Villager or GangCode.Unknown => 1,
        GangCode.Zazovuda => 2,
        _ => 3,
    };

    private async Task ShowInfoRole(Routine routine, RoleCode roleCode)
    {
        this.PostEvent(new SignalStartShowPlayerRole());

        // who watches a friend sees the friend's card
        if (GameInstaller.Instance.GetManager<PWFManager>().IsFriend())
        {
            var friend = PlayerText.Clean(_ingameDataAdmin.playerControllerMine?.playerData.displayName);
            _txtRolling.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("FRIEND_DRAWS_ROLE"), friend);
            _txtOwnerRole.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("ROLE_OF_FRIEND"), friend);
        }

        _animationRandomRole.Object.SetActive(true);
        _animationRandomRole.InitAnimationRandom(_lsRoleShuffle);
        await routine.Seconds(Constant.GAME_ROLE_SETUP_DELAY);
        // The panel may have been destroyed during the delay, and then there is no card left to
        // fill.
        if (!_animationRandomRole.Exists())
            return;
        // The same spelling as in the preload of SetupGameDeckData, so the icon asked for here is
        // one that was requested there: GraveDigger gives GRAVEDIGGER.
        var name = roleCode.ToString().ToUpperInvariant();
        _imgRoleMine.Sprite = _imgRoleShadow1.Sprite = _imgRoleShadow2.Sprite = Assets.GetIcon(name);
        _txtRoleMine.Value = name;
        _txtAbilityRole.Value = name + "_ABILITY";
        _txtTargetRole.Value = name + "_TARGET";
        // Comes last, so that the picture and the texts of the card are set before the animation
        // settles on it.
        _animationRandomRole.Choose();
    }
}

/// <summary>The own role is about to be shown.</summary>
public sealed record SignalStartShowPlayerRole;

namespace Duskhollow;

/// <summary>The stage of the practice match: six seats, night and day. Nothing happens by itself; the lesson moves everything.</summary>
public sealed class TutorialGameController : Component
{
    /// <summary>The player's own seat, counted from 1 as all seats here.</summary>
    public const int MineSeat = 2;

    private const float BannerFadeSeconds = 0.2f;
    private const float BannerSeconds = 1.5f;
    private const float SecondsForNight = 3;

    /// <summary>Who plays along. The own player sits in the second seat and brings name and clothes.</summary>
    private static readonly (RoleCode Role, SkinCharacter? Clothes)[] cast =
    [
        (RoleCode.Seer, new() { body = "f_body_001", outfit = "f_outfit_001", face = "f_face_003", hand = "f_hand_001", hat = "f_hat_001" }),
        (RoleCode.Zazovuda, null),
        (RoleCode.Villager, new() { body = "m_body_001", outfit = "m_outfit_004", face = "m_face_006", hand = "m_hand_001", hat = "m_hat_010", beard = "m_beard_002" }),
        (RoleCode.Villager, new() { body = "f_body_002", outfit = "f_outfit_000", face = "f_face_001", hand = "f_hand_001", hat = "f_hat_002" }),
        (RoleCode.Villager, new() { body = "m_body_002", outfit = "m_outfit_002", face = "m_face_003", hand = "m_hand_001", hat = "m_hat_002", beard = "m_beard_001" }),
        (RoleCode.Zazovuda, new() { body = "m_body_001", outfit = "m_outfit_000", face = "m_face_004", hand = "m_hand_001", hat = "m_hat_000" }),
    ];

    [FromTemplate] private PlayerTutorialController[] playerTutorialControllers = null!;
    [FromTemplate] private List<string> lsNames = [];
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private Image imgStage = null!;
    [FromTemplate] private SceneObject placeDay = null!;
    [FromTemplate] private Image _imgBgFx = null!;
    [FromTemplate] private SceneObject _goNightTimeNoti = null!;
    [FromTemplate] private SceneObject _goDayTimeNoti = null!;

    public IReadOnlyList<PlayerTutorialController> Seats => playerTutorialControllers;

    /// <summary>The seat with a number, from 1.</summary>
    public PlayerTutorialController GetPlayerBySead(int seat) => playerTutorialControllers[seat - 1];

    /// <summary>Opens the own curtain and shows the own role.</summary>
    public void SetActiveMine() => GetPlayerBySead(MineSeat).Reveal();

    /// <summary>Shows what the other Zazovuda is.</summary>
    public void SetActiveRoleTeam() => Ally.ActiveRole();

    /// <summary>Opens the curtain of the other Zazovuda.</summary>
    public void SetActiveTeam() => Ally.ActiveSkin(true);

    public void OnNightStageUI()
    {
        ShowStage(night: true, "TUTORIAL_TITLE_2", "moon", _goNightTimeNoti);
        Sounds.PlaySound(GameMiscController.NightSound);
        foreach (var seat in playerTutorialControllers)
            seat.ShowHint(seat.playerData.roleCode != RoleCode.Zazovuda && !seat.isDead);
        Later(() => Utilities.DrawAhead(placeDay), SecondsForNight);
    }

    public void OnDayStageUI()
    {
        ShowStage(night: false, "TUTORIAL_TITLE_3", "sun", _goDayTimeNoti);
        Sounds.PlaySound(AUDIOLIST.day_start);
    }

    /// <summary>Takes the marks off those whom the Zazovudas may bite.</summary>
    public void ShowOffHint()
    {
        foreach (var seat in playerTutorialControllers)
            seat.ShowHint(false);
    }

    /// <summary>Gives everybody a seat. The seats have to be in sight, so that the figures fit them.</summary>
    public void SeatEverybody()
    {
        var name = Admin.playerData.displayName;
        // a namesake of the player is called like the last one, who has no seat
        var bots = new Queue<string>(lsNames.Select(bot => string.Equals(bot, name, StringComparison.CurrentCultureIgnoreCase) ? lsNames[^1] : bot));
        var wardrobe = GameInstaller.Instance.GetManager<InventoryManager>();
        for (var i = 0; i < cast.Length; i++)
        {
            var isMine = i == MineSeat - 1;
            playerTutorialControllers[i].Init(new PlayerData
            {
                seatIdx = i,
                id = FormattableString.Invariant($"{i}"),
                roleCode = cast[i].Role,
                roleCodeOriginal = cast[i].Role,
                displayName = isMine ? name : bots.Dequeue(),
                skin_character = cast[i].Clothes is { } clothes ? new SkinCharacter(clothes) : new SkinCharacter(wardrobe.GetSkinCharacter(wardrobe.gender)),
            }, isMine);
        }
    }

    private PlayerTutorialController Ally => playerTutorialControllers[^1];

    private void ShowStage(bool night, string title, string icon, SceneObject banner)
    {
        _txtDes.Value = Utilities.GetLocalize(title);
        imgStage.Sprite = icon;
        placeDay.SetActive(!night);
        _imgBgFx.Object.SetActive(night);
        foreach (var seat in playerTutorialControllers)
            seat.ChangeBackgroundPhase(night);
        Utilities.FadeInPanel(banner, BannerFadeSeconds, () => Utilities.FadeOutPanel(banner, BannerFadeSeconds, BannerSeconds));
    }
}

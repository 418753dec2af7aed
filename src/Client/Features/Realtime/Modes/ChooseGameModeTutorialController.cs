namespace Duskhollow;

/// <summary>Lies over the choice of games when a newcomer comes from the first steps: one way to play, and a hand that shows where to tap.</summary>
public sealed class ChooseGameModeTutorialController : Component
{
    // where the hand stands when nobody has chosen a server, or one without a rule of its own
    private const string DefaultCountry = "VI";
    private const string OtherCountry = "EN";

    // how far the hand hangs out below the card, in heights of a card
    private const float HandReach = 0.4f;

    [FromTemplate] private TextWriter _tutorialTextWriter = null!;
    [FromTemplate] private GameModeButton _btnTutorialVoiceMode = null!;
    [FromTemplate] private GameModeButton _btnTutorialTextMode = null!;
    [FromTemplate] private Box _rtHand = null!;
    [FromTemplate] private Box guide = null!;
    [FromTemplate] private Button btnSkip = null!;
    [FromTemplate] private float _handYVoiceModePosition;
    [FromTemplate] private float _handYTextModePostion;

    [Manager] private TrackingNewUser _trackingNewUser = null!;

    /// <summary>The newcomer wants to play.</summary>
    public event Action<BattleType>? OnTutorialPlayClicked;

    /// <summary>The newcomer wants to read about this way to play first.</summary>
    public event Action<BattleType>? OnTutorialInfoClicked;

    /// <summary>The game to begin with; null where the service names none.</summary>
    public static BattleType? FirstGame
    {
        get
        {
            var modes = Admin.clientSettingSystemData.setting.technicalSetting.matchmakingTutorialSetting.dictTutorialGameModeByCountry;
            if (!modes.TryGetValue(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, DefaultCountry), out var mode) && !modes.TryGetValue(OtherCountry, out mode))
                return null;
            // a mode that is locked here can't be anybody's first match
            return mode == MatchMakingCode.TextMatch || !Screens.IsGameModePlayable(BattleType.Normal) ? BattleType.Text : BattleType.Normal;
        }
    }

    protected override void OnCreate()
    {
        foreach (var button in (GameModeButton[])[_btnTutorialVoiceMode, _btnTutorialTextMode])
        {
            button.OnPlayClicked += BtnTutorialPlayClicked;
            button.OnInfoClicked += type => OnTutorialInfoClicked?.Invoke(type);
        }

        btnSkip.Clicked += () => Object.SetActive(false);
        Offer();
    }

    protected override void OnFirstFrame()
    {
        _tutorialTextWriter.AddText(Utilities.GetLocalize("tutorial_choose_game_mode"));
        Start(async routine =>
        {
            while (true)
            {
                LieOnCard();
                await routine.NextFrame();
            }
        });
    }

    // the lit card lies on the one that it stands for, and the guide speaks below its hand, in every window
    private void LieOnCard()
    {
        var (lit, name) = _btnTutorialTextMode.Object.ActiveSelf ? (_btnTutorialTextMode, "btnTextMode") : (_btnTutorialVoiceMode, "btnVoiceMode");
        if (Object.Parent?.Named(name)?.Box is not { } card)
            return;
        var (from, to) = (card.ToScreen(default), card.ToScreen(new(card.Width, card.Height)));
        var place = lit.Box.Outer!;
        place.MoveTo(place.ToScreen(default) + from - lit.Box.ToScreen(default));
        var (left, right) = (guide.ToScreen(default).X, guide.ToScreen(new(guide.Width, 0)).X);
        guide.MoveTo(new((from.X + to.X - (right - left)) / 2, to.Y + ((to.Y - from.Y) * HandReach)));
    }

    private void Offer()
    {
        if (FirstGame is not { } game)
        {
            Object.SetActive(false);
            return;
        }

        var text = game == BattleType.Text;
        _btnTutorialTextMode.Object.SetActive(text);
        _btnTutorialVoiceMode.Object.SetActive(!text);
        _rtHand.Write("y", FormattableString.Invariant($"{(text ? _handYTextModePostion : _handYVoiceModePosition)}"));
    }

    private void BtnTutorialPlayClicked(BattleType battleType)
    {
        TrackingTutorialEvent();
        OnTutorialPlayClicked?.Invoke(battleType);
    }

    private void TrackingTutorialEvent()
    {
        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_TUTORIAL_STEP_4);
        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_END_TUTORIAL);
    }
}

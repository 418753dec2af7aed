/*
 * Draws one card for a way to play and reports what is pressed on it. Setup decides from the
 * card's battle type whether the cover or the facts show, and can be called again whenever that
 * may have changed. OnCreate draws the card once and wires the buttons. Presses leave as events
 * that carry the battle type, so the owner has to subscribe; the card itself never starts a match.
 */
namespace Duskhollow;

/// <summary>One way to play, with its picture; covered while this player can't play it.</summary>
public sealed class GameModeButton : Component
{
    private const string TAG = nameof(GameModeButton);

    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnPlay = null!;
    [FromTemplate] private Button _btnBlocked = null!;
    [FromTemplate] private SceneObject _goBlocked = null!;
    [FromTemplate] private SceneObject objFacts = null!;
    [FromTemplate(Optional = true)] private Text? _txtBlockedDescription;
    [FromTemplate(Optional = true)] private Text? _txtMaintenance;
    [FromTemplate(Optional = true)] private Text? _txtGameModeAdditionalInfo;
    [FromTemplate] private Text _txtPlayers = null!;
    [FromTemplate] private BattleType _battleType;

    /// <summary>
    /// Keeps the last text given to Setup, so that the redraw in OnCreate doesn't wipe a message
    /// that was set earlier.
    /// </summary>
    private string information = "";

    public event Action<BattleType>? OnPlayClicked;
    public event Action<BattleType>? OnInfoClicked;

    /// <summary>The second value: whether the player can answer questions to open this mode.</summary>
    public event Action<BattleType, bool>? OnBlockClicked;

    public BattleType BattleType => _battleType;

    /// <summary>Shows whether it can be played now.</summary>
    public void Setup(string additionalInfoMessage)
    {
        information = additionalInfoMessage;
        var playable = Screens.IsGameModePlayable(_battleType);
        _goBlocked.SetActive(!playable);
        objFacts.SetActive(playable);
        // The level is put into the text from the settings, so the card follows a change of the
        // limit.
        if (_txtBlockedDescription is not null && _battleType == BattleType.Hero)
            _txtBlockedDescription.Value = Utilities.GetLocalizeParameter(
                Utilities.GetLocalize("MODE_FROM_LEVEL"),
                $"{Admin.clientSettingSystemData.setting.technicalSetting.heroGameModeSetting.enableFeatureLevel}");
        // parties and own rooms are as large as their players like, and heroes are called into all kinds; all others are as their server says
        if (_battleType is not (BattleType.Friend or BattleType.Custom or BattleType.Hero))
            _txtPlayers.Value = $"{Admin.clientSettingSystemData.setting.technicalSetting.matchmakingViewSetting.GetMaxPlayerInMatch(DataAdmin.ServerCode, _battleType)}";
        _btnPlay.Interactable = playable;
        if (_txtGameModeAdditionalInfo is not null)
        {
            _txtGameModeAdditionalInfo.Value = additionalInfoMessage;
            // An empty message hides the label, so Setup("") means a card without an extra line.
            _txtGameModeAdditionalInfo.Object.SetActive(additionalInfoMessage != "");
        }

        // Maintenance doesn't disable the play button here; in ChooseGameModePopup the press is
        // refused by IsModeOpen, with a message.
        _txtMaintenance?.Object.SetActive(Screens.IsGameModeInMaintainance(_battleType));
    }

    protected override void OnCreate()
    {
        Setup(information);
        // The lambdas read the event at each press, so listeners added after OnCreate are heard
        // too.
        _btnInfo.Clicked += () => Tell(OnInfoClicked, nameof(OnInfoClicked));
        _btnPlay.Clicked += () => Tell(OnPlayClicked, nameof(OnPlayClicked));
        _btnBlocked.Clicked += BtnBlocked_OnClicked;
    }

    private void Tell(Action<BattleType>? listener, string name)
    {
        // Without a listener the press only leaves an error in the log.
        if (listener is null)
            Log.Error(TAG, name + " is null");
        listener?.Invoke(_battleType);
    }

    private void BtnBlocked_OnClicked()
    {
        Log.Info(TAG, $"BtnBlocked_OnClicked: _battleType={_battleType}");
        // Only Normal with voice mode still locked goes on to the listener. Everything else gets a
        // text whose key is built from the type's name, such as "Rank_MODE_BLOCKED", so renaming a
        // type needs a new key.
        if (_battleType != BattleType.Normal || Admin.loginSystemData.loginData.isUnlockedVoiceMode)
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize(_battleType + "_MODE_BLOCKED"));
        }
        else if (OnBlockClicked is null)
        {
            Log.Error(TAG, $"BtnBlocked_OnClicked: this.OnBlockClicked null, _battleType=${_battleType}");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ON_BLOCK_CLICK_NOT_SET"));
        }
        else
        {
            OnBlockClicked(_battleType, true);
        }
    }
}

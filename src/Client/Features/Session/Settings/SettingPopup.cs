/*
 * Fills the settings popup and carries the player's choices to where they are kept. OnCreate runs
 * the SetUp methods, which put in the present state and bind the handlers, those for recording and
 * the account included. The switches bound by Bind and the picture quality take effect as soon as
 * they are changed. The privacy choice is different: its toggle has no handler, and Hide reads it
 * and sends it to the service before the popup closes. Closing therefore has to go through Hide of
 * this class, as OnHomeDestroy and LogOut do.
 */
namespace Duskhollow;

/// <summary>The player's settings: sounds, pictures, language, and the account.</summary>
public sealed partial class SettingPopup : BasePopup
{
    private const string TAG = nameof(SettingPopup);
    private const float FadeSeconds = 0.2f;

    [FromTemplate] private Toggle toggleMusic = null!;
    [FromTemplate] private Toggle toggleSound = null!;
    [FromTemplate] private Toggle toggleNotification = null!;
    [FromTemplate] private Toggle toggleVibration = null!;
    [FromTemplate] private SceneObject objVibration = null!;
    [FromTemplate] private Toggle toggleFullScreen = null!;
    [FromTemplate] private SceneObject objFullScreen = null!;
    [FromTemplate] private Toggle toggleGiftNotice = null!;
    [FromTemplate] private Toggle togglePrivateInfo = null!;
    [FromTemplate] private SceneObject objPrivateInfo = null!;
    /// <summary>
    /// The position of a button is the level that is saved for it, so the order in the template
    /// matters.
    /// </summary>
    [FromTemplate] private List<Tab> btnQuality = [];
    [FromTemplate] private Button btnLanguage = null!;
    [FromTemplate] private Image imgLanguage = null!;
    [FromTemplate] private LanguageSettingPopup panelLanguage = null!;
    [FromTemplate] private Button btnGroup = null!;
    [FromTemplate] private Button btnChatWithAdmin = null!;
    [FromTemplate] private Button btnDiscord = null!;
    [FromTemplate] private Button btnHowToPlay = null!;
    [FromTemplate] private Button btnReview = null!;
    [FromTemplate] private Text txtLocalizeVersion = null!;
    [FromTemplate] private Text txtFilterVersion = null!;

    [Manager] private ScreenRecordManager _screenRecordManager = null!;
    /// <summary>
    /// Set by the first Hide and not set back, so the privacy choice is sent once for each popup.
    /// </summary>
    private bool isSending;

    /// <summary>Called when the popup is gone.</summary>
    public Action? callbackWhenClosePopup { get; set; }

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    /// <summary>Closes it, once the service knows what has to be known there.</summary>
    public override async void Hide(Action? onComplete = null)
    {
        // A further call while the first still waits for the service is dropped, together with its
        // onComplete.
        if (isSending)
            return;
        isSending = true;
        await SendPrivateInfoSetting();
        // The popup may have been destroyed during the wait, and then there is nothing left to
        // close.
        if (this.Exists())
            base.Hide(onComplete);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);

        // A version of -1 means that none has been saved on this device.
        txtLocalizeVersion.Value = $"Localize: {DataManager.GetInt(SaveTag.LocalizeVersion, -1)}";
        txtFilterVersion.Value = $"Filter: {DataManager.GetInt(SaveTag.BadWordFilterVersion, -1)}";
        SetUpSwitches();
        SetUpQuality();
        SetUpLinks();
        SetUpRecording();
        SetUpAccount();
    }

    // there is a key for it, too
    protected override void Tick() => toggleFullScreen.Choose(Game.Current.Platform.FullScreen);

    protected override void OnDestroyed() => callbackWhenClosePopup?.Invoke();

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private void SetUpSwitches()
    {
        var vibration = _gameInstaller.GetManager<VibrationManager>();
        var pushes = _gameInstaller.GetManager<PushNotificationManager>();
        Bind(toggleMusic, Sounds.IsMusicEnable(), Sounds.SetMusicSetting);
        Bind(toggleSound, Sounds.IsSoundEnable(), Sounds.SetSoundSetting);
        Bind(toggleNotification, pushes.IsAllowToShowBannerNotication(), pushes.SetAllowToShowBannerNotifcation);
        Bind(toggleVibration, vibration.IsVibrationEnable(), vibration.SetVibrationSetting);
        // what shakes is held in the hand, and fills its screen anyway
        objVibration.SetActive(Platform.Current.Vibration is not NoVibration);
        // Exactly one of the two rows shows: this reads the state that the line before has just
        // set.
        objFullScreen.SetActive(!objVibration.ActiveSelf);
        // The toggle works in both directions: a change here sets the platform, and Tick copies
        // the platform's state back, however it was changed.
        Bind(toggleFullScreen, Game.Current.Platform.FullScreen, static on => Game.Current.Platform.FullScreen = on);
        Bind(toggleGiftNotice, DataManager.GetBool(SaveTag.ShowAttractiveGiftNoticeInMatch, true), static on => DataManager.SetBool(SaveTag.ShowAttractiveGiftNoticeInMatch, on));
        // The service's settings decide whether the choice is offered. If the row is hidden,
        // SendPrivateInfoSetting sends nothing.
        objPrivateInfo.SetActive(Setting.toggleSetting.isEnablePrivateDataInMatch);
        togglePrivateInfo.Choose(Admin.playerData.isPrivateInfoInMatch);

        // Puts the state in first and binds the handler afterwards, so opening the popup doesn't
        // write the settings back.
        static void Bind(Toggle toggle, bool on, Action<bool> changed)
        {
            toggle.Choose(on);
            toggle.Changed += changed;
        }
    }

    private void SetUpQuality()
    {
        // Without a saved level the third button is chosen, as levels count from 0.
        var chosen = DataManager.GetInt(SaveTag.QuantityGamePlay, 2);
        for (var i = 0; i < btnQuality.Count; i++)
        {
            // Each handler needs its own copy: i is shared by the whole loop, so with three
            // buttons a click on any of them would save 3.
            var level = i;
            btnQuality[i].Choose(i == chosen);
            btnQuality[i].Clicked += () =>
            {
                DataManager.SetInt(SaveTag.QuantityGamePlay, level);
                Screens.SetResolution();
            };
        }
    }

    private void SetUpLinks()
    {
        var links = Setting.communityLinkSetting;
        btnGroup.Object.SetActive(links.IsEnableFacebookLinkButton());
        btnGroup.Clicked += () =>
        {
            EngineLog.Info("GroupClick");
            OutsideLink.Open(links.GetGroupFacebookLink(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "EN")));
        };
        btnChatWithAdmin.Object.SetActive(links.IsEnableAdminChatButton());
        // The language is read at the click, not when the popup opens, so a language chosen in the
        // meantime leads to its own link.
        btnChatWithAdmin.Clicked += () => OutsideLink.Open(links.GetChatWithAdminLink(Utilities.Language.ToUpperInvariant()));
        btnDiscord.Object.SetActive(Setting.isShowDiscordButton);
        btnDiscord.Clicked += () => Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("REDIRECT_TO_DISCORD"), () => OutsideLink.Open(Setting.discordUrl), "NOTICE");
        btnHowToPlay.Clicked += () =>
        {
            Assets.LoadSceneObject(Constant.PATH_TUTORIAL_FIRST_GAME_POPUP, UtilityUI.LowPopupContainerTf!, isAnimationScale: false).Get<TutorialFirstGame>()!.IsReplay = true;
            // Clicks the close button instead of hiding directly, so the popup goes the same way
            // as when the player closes it.
            closeBtn?.Click();
        };
        btnReview.Clicked += () =>
        {
            Assets.LoadSceneObject(Constant.PATH_RATEREVIEWGAME_POPUP, UtilityUI.canvasOverlayTf!);
            closeBtn?.Click();
        };

        ShowLanguage();
        btnLanguage.Clicked += () => Utilities.FadeInPanel(panelLanguage.Object, FadeSeconds);
        panelLanguage.OnClosed += ShowLanguage;
    }

    /// <summary>
    /// The name of the icon is itself a translated text, so it follows the current language. It is
    /// asked for again whenever the language panel closes, even if nothing was chosen.
    /// </summary>
    private void ShowLanguage() => imgLanguage.Sprite = Assets.GetIcon(Utilities.GetLocalize("PLAG_LANGUAGE"));

    /// <summary>Whether others see more than the name is a matter of the service; it learns of it when the popup closes.</summary>
    private async Task SendPrivateInfoSetting()
    {
        var player = Admin.playerData;
        var wanted = togglePrivateInfo.Chosen;
        // Nothing is sent if the choice isn't offered or equals what is already known, so an
        // ordinary closing needs no request.
        if (!objPrivateInfo.ActiveSelf || wanted == player.isPrivateInfoInMatch)
            return;
        // The player's data takes the new value only after the service has accepted it. On a
        // refusal the old value stays, an error is shown, and Hide still goes on to close the
        // popup.
        if (await Waiting.For(Playfab.PlayerService.WritePlayerEvent(Constant.SETTING_PRIVATE_DATA_IN_MATCH, new() { ["is_enable_private_data_in_match"] = wanted })))
            player.isPrivateInfoInMatch = wanted;
        else
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
    }
}

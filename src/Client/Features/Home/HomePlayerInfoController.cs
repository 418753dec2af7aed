/*
 * Writes level, money, name and trophies into two sets of texts, so that both places agree.
 * OnPlayerInfoChange redraws everything from a record and keeps that record; smaller events redraw
 * a part from it or from the shared managers: currencies the money, VIP points the VIP mark, new
 * DailyData the money and the crown. OnCreate has to come first, as it takes the first record and
 * makes the avatar view that the drawing in OnFirstFrame needs. OnDestroyed ends the subscriptions
 * to CurrencyManager and GlobalData and disposes of the view.
 */
namespace Duskhollow;

/// <summary>Shows who plays: on the card of the home tab, and on the bar over the shop and the wardrobe.</summary>
public sealed class HomePlayerInfoController : Component
{
    private const float VipSeconds = 0.2f;

    [FromTemplate] private SceneObject _goPlayerInfo = null!;
    [FromTemplate] private Text levelTxt = null!;
    [FromTemplate] private Text expTxt = null!;
    [FromTemplate] private Text goldTxt = null!;
    [FromTemplate] private Text gemTxt = null!;
    [FromTemplate] private Text ticketTxt = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Text trophyTxt = null!;
    [FromTemplate] private Bar sliderExpImg = null!;
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Text _txtGold = null!;
    [FromTemplate] private Text _txtGem = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtTrophy = null!;
    [FromTemplate] private Box _rtExpSlider = null!;
    [FromTemplate] private Image _avatarImg = null!;
    [FromTemplate] private Image _imgCrown = null!;
    [FromTemplate] private Image _imgAttractiveCrown = null!;
    [FromTemplate] private Button _infoPlayerBtn = null!;
    [FromTemplate] private SceneObject _vipObj = null!;
    [FromTemplate] private Text _txtVipLevel = null!;
    [FromTemplate] private ButtonWithLoadingAnimation _btnRefreshPlayerData = null!;
    [FromTemplate] private ButtonWithLoadingAnimation _btnRefreshPlayerDataInHome = null!;

    private AvatarView avatar = null!;
    /// <summary>
    /// The frame drawn last, so that a redraw with the same frame leaves the picture's frame alone.
    /// </summary>
    private string? shownFrame;
    /// <summary>
    /// The record shown last. Partial redraws and the click on the player's info read it, so it
    /// must be set before them.
    /// </summary>
    private PlayfabPlayerData _playerData = null!;

    /// <summary>Shows another state of the player's record.</summary>
    public void OnPlayerInfoChange(PlayfabPlayerData playerData)
    {
        // Stored before anything is drawn, because UpdateVipUI and LoadCrown read the field and
        // not the parameter.
        _playerData = playerData;
        var level = playerData.levelData;
        levelTxt.Value = _txtLevel.Value = $"{level.level}";
        expTxt.Value = $"{level.exp:N0}/{level.next_exp:N0}";
        ShowMoney();
        nameTxt.Value = _txtName.Value = PlayerText.AsWritten(playerData.displayName);
        trophyTxt.Value = _txtTrophy.Value = Utilities.FormatNumberWithCommas(playerData.trophy);
        ticketTxt.Value = Utilities.FormatNumberWithCommas(playerData.redPacket);

        // on the last level there is nothing left to reach
        var share = level.next_exp > 0 ? Math.Clamp((float)level.exp / level.next_exp, 0, 1) : 1;
        sliderExpImg.Amount = share;
        // The format multiplies by 100 itself: 150 of 600 points give a share of 0.25 and a width
        // of "25%". The invariant culture keeps the decimal sign a point, as in "33.333%",
        // whatever language the player has.
        _rtExpSlider.Write("width", FormattableString.Invariant($"{share:0.###%}"));
        UpdateVipUI();
        // Without a picture in the record, the one shown before stays.
        if (playerData.avatar.currentAvatar is { Length: > 0 } picture)
            avatar.Show(playerData.playerId, picture);
        if (shownFrame != playerData.avatar.frame)
            _avatarImg.ShowFrame(playerData.avatar, 0, isBare: true);
        shownFrame = playerData.avatar.frame;
        LoadCrown();
    }

    public void ShowPlayerInfo() => _goPlayerInfo.SetActive(true);

    public void HidePlayerInfo() => _goPlayerInfo.SetActive(false);

    protected override void OnCreate()
    {
        // Gives the handlers registered below a record to work with, even if one of them is called
        // before the first frame.
        _playerData = Admin.playerData;
        avatar = new AvatarView(_avatarImg);
        _btnRefreshPlayerData.Setup(RefreshPlayerData);
        _btnRefreshPlayerDataInHome.Setup(RefreshPlayerData);
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, OnGemUpdate);
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GOLD, OnGoldUpdate);
        this.RegisterListener<UpdateVipPointSignal>(OnUpdateVipPoint);
        // Draws the kept record once more, since a change of language brings no new one.
        this.RegisterListener<OnChangeLanguageSignal>(_ => OnPlayerInfoChange(_playerData));
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnFirstFrame()
    {
        OnPlayerInfoChange(_playerData);
        _infoPlayerBtn.Clicked += () => ViewInfoPlayerPopup.Open(_playerData.playerId);

        // as long as the player has never looked at the avatars, and can
        if (!DataManager.GetBool(SaveTag.avatar_notice) && Content.Current.Components.Find(Constant.PATH_CHANGE_AVATAR_POPUP) is not null)
        {
            // Noted before the signal goes out, so that whoever answers it finds the new mark.
            Screens.redNotiDataCenter.UpdateNotiData("new_player_avatar");
            this.PostEvent(new RedNotiDataHaveUpdatedSignal());
        }

        var fx = GameInstaller.Instance.GetManager<FxCurrency>();
        // Both texts are named as targets, as either place may be the one in view.
        fx.SetTargetPosition(CurrencyInFx.gm, _txtGem, gemTxt);
        fx.SetTargetPosition(CurrencyInFx.gl, _txtGold, goldTxt);
        fx.SetTargetPosition(CurrencyInFx.exp, _txtLevel, levelTxt);
    }

    protected override void OnDestroyed()
    {
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, OnGemUpdate);
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GOLD, OnGoldUpdate);
        avatar.Dispose();
    }

    private void OnGemUpdate(int quantity) => ShowMoney();

    private void OnGoldUpdate(int quantity) => ShowMoney();

    private void OnGlobalDataUpdated(Type type)
    {
        // Of the shared data, only DailyData matters here: LoadCrown reads the attractive crown
        // from it.
        if (type != typeof(DailyData))
            return;
        ShowMoney();
        LoadCrown();
    }

    private void ShowMoney()
    {
        // The amounts come from CurrencyManager and not from the record, which is why the currency
        // handlers can ignore the quantity they are given.
        goldTxt.Value = _txtGold.Value = Utilities.FormatNumberWithCommas(CurrencyManager.Instance.Shown(Currency.GOLD));
        gemTxt.Value = _txtGem.Value = Utilities.FormatNumberWithCommas(CurrencyManager.Instance.Shown(Currency.GEM));
    }

    private void OnUpdateVipPoint(UpdateVipPointSignal signal)
    {
        // The signal's own content isn't used; the record is taken anew from Admin, and only the
        // VIP mark is redrawn.
        _playerData = Admin.playerData;
        UpdateVipUI();
    }

    // the trophies stand in the same row, so they make room by themselves
    private void UpdateVipUI()
    {
        var level = _playerData.vipData.vipLevel;
        // Fades in only from hidden: going from level 0 to 1 starts at alpha 0, while going from 1
        // to 2 just changes the text, without a flicker.
        if (level > 0 && !_vipObj.ActiveSelf)
        {
            _vipObj.Box!.Alpha = 0;
            _vipObj.Box.FadeTo(1, VipSeconds);
        }

        _vipObj.SetActive(level > 0);
        _txtVipLevel.Value = $"VIP {level}";
    }

    private void LoadCrown()
    {
        var attractive = GlobalData.Get<DailyData>()?.isHasAttractiveCrown == true;
        // Has to run before the attractive crown is handled, which takes precedence and hides this
        // one; the other way round, both could show.
        CrownManager.CheckShowCrown(_playerData.playerId, _imgCrown, _playerData.avatar.crown);
        _imgAttractiveCrown.Object.SetActive(attractive);
        if (attractive)
            _imgCrown.Object.SetActive(false);
    }

    private async Task RefreshPlayerData()
    {
        var answer = await Playfab.PlayerService.GetInventoryData();
        // Home may have been left during the request, and its elements must not be touched then.
        if (!this.Exists())
            return;
        // Redraws after a failure too; the error popup comes on top of that.
        OnPlayerInfoChange(_playerData);
        if (answer != "ok")
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), answer);
    }
}

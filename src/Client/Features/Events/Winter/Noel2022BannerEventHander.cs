/*
 * Shows one wheel of the event: its outfits on a male or female figure, the progress bar with its
 * milestone prizes, and the player's money. SetDataBanner chooses the page and draws it all; after
 * that, money updates redraw the prices, and a spin redraws the progress too. Everything reads the
 * chosen page through Page, which rests on _eventData and _nbCurrentBannerIndex, so both have to
 * be set before any drawing.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One page of the snowball event: its outfits by day and night, and the wheel that gives them.</summary>
public sealed partial class Noel2022BannerEventHander : Component
{
    [FromTemplate] private Text _txtEventCurrencyQuantity = null!;
    [FromTemplate] private Button _btnBuyGem = null!;
    [FromTemplate] private Text _txtGemQuantity = null!;
    [FromTemplate] private Text _txtEventName = null!;
    [FromTemplate] private Text _txtEventDuration = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Image _imgPreviewBg = null!;
    [FromTemplate] private string _sprDay = "";
    [FromTemplate] private string _sprNight = "";
    [FromTemplate] private CharacterPrefab _maleCharacterPrefab = null!;
    [FromTemplate] private CharacterPrefab _femaleCharacterPrefab = null!;
    [FromTemplate] private Box _tfSkinCotainer = null!;
    [FromTemplate] private Pattern<EventSkinMenuItem> _goRewardCardTemplate = null!;
    [FromTemplate] private Button _btnMale = null!;
    [FromTemplate] private Button _btnFemale = null!;
    [FromTemplate] private Button _btnDayNight = null!;
    [FromTemplate] private Image _imgDayNightIcon = null!;
    [FromTemplate] private string _sprDayButton = "";
    [FromTemplate] private string _sprNightButton = "";
    [FromTemplate] private Text _txtSpinCount = null!;
    [FromTemplate] private EventProgressRewardCell[] _lsProgressReward = null!;
    [FromTemplate] private Bar _sliderProgress = null!;

    /// <summary>
    /// Holds just the outfit cards now on show, for Spin to check their ownership again.
    /// </summary>
    private readonly List<EventSkinMenuItem> _lsSkin = [];
    /// <summary>
    /// Counts from 0, with -1 while no page has been chosen.
    /// </summary>
    private int _nbCurrentBannerIndex = -1;
    private EventMenuData _eventData = new();
    private bool _isNight = true;

    /// <summary>
    /// Fails while the index is -1 or the event has no child events; SetDataBanner checks the upper
    /// bound and OnMoneyUpdate the lower.
    /// </summary>
    private EventMenuData Page => _eventData.childEvents![_nbCurrentBannerIndex];

    public void SetDataBanner(EventMenuData eventMenuData, int bannerNumber)
    {
        // Page 3 is stored as index 2, so asking for 3 again stops here and keeps the figure the
        // player chose. A number above the count of child events changes nothing.
        if (bannerNumber == _nbCurrentBannerIndex + 1 || bannerNumber > (eventMenuData.childEvents?.Count ?? 0))
            return;
        (_eventData, _nbCurrentBannerIndex) = (eventMenuData, bannerNumber - 1);
        _txtEventName.Value = Utilities.GetLocalize("TITLE_" + Page.title.ToUpperInvariant());
        _txtEventDuration.Value = Noel2022DailyCheckinHandler.DurationOf(eventMenuData);
        // Each newly opened page starts with the male figure.
        ShowSkin(false);
        SetSpinData();
    }

    protected override void OnCreate()
    {
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, OnMoneyUpdate);
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.FROST_BALL, OnMoneyUpdate);
        _btnBuyGem.Clicked += EventScreens.LeaveForShop;
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(
            Utilities.GetLocalize("WINTER_EVENT_2022_BANNER_NOTI_DES") + "\n\n" + Utilities.GetLocalize($"EVENT_INFO_{Page.eventId.ToUpperInvariant()}_SKIN"));
        _btnSpin1.Clicked += () => AskOnce(OnSpin1);
        _btnSpin10.Clicked += () => AskOnce(OnSpin10);
        _btnFemale.Clicked += () => ShowSkin(true);
        _btnMale.Clicked += () => ShowSkin(false);
        _btnDayNight.Clicked += ToggleDayNightBackground;
        // The lambda reads Page when it is called, so the prizes, wired once, refresh whichever
        // page is open then.
        foreach (var prize in _lsProgressReward)
            prize.ReadAnew = () => UpdateSpinData(Page);
    }

    protected override void OnDestroyed()
    {
        // Both currencies registered in OnCreate are released here, or updates would still reach a
        // destroyed page.
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, OnMoneyUpdate);
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.FROST_BALL, OnMoneyUpdate);
    }

    private void OnMoneyUpdate(int quantity)
    {
        // Money can change before the first page is opened, when Page would look up index -1.
        if (_nbCurrentBannerIndex >= 0)
            SetSpinUI();
    }

    private void SetSpinData()
    {
        SetProgressData();
        SetSpinUI();
        this.PostEvent(new EventProgressSignal());
    }

    private void SetProgressData()
    {
        var progress = Page.eventPlayerData?.progressStatus;
        // Without a "Boundary" entry the list is empty and every prize cell is hidden.
        var milestones = Utilities.DeserializeObject<List<EventProgressStatusData>>(progress?.GetValueOrDefault("Boundary")?.ToString()) ?? [];

        // the last prize stands at the end of the row
        for (var i = 0; i < _lsProgressReward.Length; i++)
        {
            // Aligns the milestones to the right. With 5 cells and 3 milestones, cells 0 and 1 get
            // the indexes -2 and -1, which yield null and hide them, and cells 2 to 4 show
            // milestones 0 to 2. With 7 milestones, cell 0 gets index 2 and the first two are left
            // out.
            var milestone = milestones.ElementAtOrDefault(i - _lsProgressReward.Length + milestones.Count);
            _lsProgressReward[i].Object.SetActive(milestone is not null);
            if (milestone is not null)
                _lsProgressReward[i].SetData(Page.eventId, milestone);
        }

        // The maximum is at least 1, so the division below can't be by zero; with no progress data
        // the text reads 0/1 and the bar is empty.
        var (turns, most) = (Number("spinCount"), Math.Max(1, Number("maxProgressCount")));
        _sliderProgress.Value = turns / (float)most;
        _txtSpinCount.Value = $"{turns}/{most}";

        // A missing key, or text that isn't a whole number, counts as 0.
        int Number(string key) => int.TryParse(progress?.GetValueOrDefault(key)?.ToString(), CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    private void ShowSkin(bool isFemale)
    {
        _femaleCharacterPrefab.Object.SetActive(isFemale);
        _maleCharacterPrefab.Object.SetActive(!isFemale);
        (_btnFemale.Interactable, _btnMale.Interactable) = (!isFemale, isFemale);
        _tfSkinCotainer.Object.DestroyChildren();
        // Has to be emptied along with the container, or Spin would check cards that have been
        // destroyed.
        _lsSkin.Clear();
        var gender = isFemale ? GenderSkin.female : GenderSkin.male;
        // Flattens the wheel's prize groups into one list in their order, dropping prizes without
        // a skin id and outfits that don't suit the chosen figure. The same list fills the cards
        // and dresses the figure.
        List<string> skins =
        [
            .. (Page.roiSpinnerSetting?.LsGroupSkinReward ?? [])
                .SelectMany(static group => group)
                .Select(static prize => prize.skinId ?? "")
                .Where(id => id != "" && EventOutfits.Suits(id, gender, Page)),
        ];
        foreach (var id in skins)
        {
            var card = _goRewardCardTemplate.Copy(_tfSkinCotainer);
            card.SetData(id);
            _lsSkin.Add(card);
        }

        (isFemale ? _femaleCharacterPrefab : _maleCharacterPrefab).SetData(EventOutfits.Dress(skins, gender, Page));
        // Fragments come after the outfits for either figure and stay out of _lsSkin, so the
        // ownership check passes them by.
        foreach (var fragment in (string[])["fragepic", "fragrare", "fragcommon"])
            _goRewardCardTemplate.Copy(_tfSkinCotainer).SetData(fragment);
    }

    private void ToggleDayNightBackground()
    {
        // The flag starts as true, so the first press turns the page to day.
        _isNight = !_isNight;
        _imgPreviewBg.Sprite = _isNight ? _sprNight : _sprDay;
        _imgDayNightIcon.Sprite = _isNight ? _sprNightButton : _sprDayButton;
    }
}

/*
 * Dresses a character of either gender from the clothes that the settings offer. OnCreate builds
 * both outfits from the defaults and hooks up the buttons; the first frame then shows the current
 * gender. A change of gender, tab or clothing updates the state first and ends in ShowOffer, which
 * lays the current tab's ids out in rows. Outfit and Offer follow _currentGender, so the rest of
 * the code needn't ask which gender is meant. The getters give both outfits, whichever is on show.
 */
namespace Duskhollow;

/// <summary>Lets a new player choose between a few clothes, before they own anything. What is chosen lives here until the profile is sent.</summary>
public sealed class SimplifiedInventoryViewController : Component
{
    /// <summary>
    /// Must equal the number of cells in the row's template. Rows start at multiples of this, so
    /// fewer cells would leave clothes out and more would show some twice.
    /// </summary>
    private const int _nbCellPerRow = 4;

    [FromTemplate] private CharacterPrefab _characterPrefab = null!;
    [FromTemplate] private Button _btnFemale = null!;
    [FromTemplate] private Button _btnMale = null!;
    [FromTemplate] private SceneObject _goFemaleSelected = null!;
    [FromTemplate] private SceneObject _goMaleSelected = null!;
    [FromTemplate] private Button _btnRandomSkin = null!;
    [FromTemplate] private Dictionary<TypeSkin, Tab> _dictTabBtn = [];
    [FromTemplate] private List _tableView = null!;
    [FromTemplate] private Pattern<SimplifiedTripleItemSkinRow> _rowPrefab = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private DefaultItemSkinsConfig _defaultItemSkinConfig = null!;
    /// <summary>
    /// Both outfits are kept side by side, so switching the gender and back loses nothing.
    /// </summary>
    private SkinCharacter female = null!;
    private SkinCharacter male = null!;
    private GenderSkin _currentGender = GenderSkin.female;
    private TypeSkin _currentTab = TypeSkin.hat;
    /// <summary>
    /// Ids of the current tab, in the order of the settings; the rows index into it.
    /// </summary>
    private List<string> _lsSkinToShow = [];

    private SkinCharacter Outfit
    {
        get => _currentGender == GenderSkin.male ? male : female;
        set
        {
            if (_currentGender == GenderSkin.male)
                male = value;
            else
                female = value;
        }
    }

    private Dictionary<TypeSkin, List<string>> Offer =>
        (_currentGender == GenderSkin.male ? _defaultItemSkinConfig.maleDefaultSkins : _defaultItemSkinConfig.femaleDefaultSkins).dictAvailableSkin;

    public GenderSkin GetCurrentGender() => _currentGender;

    public List<string> GetFemaleSkins() => female.ToList();

    public List<string> GetMaleSkins() => male.ToList();

    protected override void OnCreate()
    {
        _defaultItemSkinConfig = Admin.clientSettingSystemData.setting.defaultSkinsConfig;
        female = Dress(GenderSkin.female, _defaultItemSkinConfig.femaleDefaultSkins.lsDefaultSelectedSkin);
        male = Dress(GenderSkin.male, _defaultItemSkinConfig.maleDefaultSkins.lsDefaultSelectedSkin);
        foreach (var (type, tab) in _dictTabBtn)
            tab.Clicked += () => OnTabClicked(type);
        _btnFemale.Clicked += () => SetGender(GenderSkin.female);
        _btnMale.Clicked += () => SetGender(GenderSkin.male);
        _btnRandomSkin.Clicked += BtnRandomSkin_OnClicked;
    }

    protected override void OnFirstFrame() => SetGender(_currentGender);

    private void SetGender(GenderSkin gender)
    {
        // Has to come first: Outfit and Offer below read it.
        _currentGender = gender;
        _characterPrefab.SetData(Outfit);
        // The button of the gender on show is off, so only the other can be pressed.
        _btnMale.Interactable = gender == GenderSkin.female;
        _btnFemale.Interactable = gender == GenderSkin.male;
        _goMaleSelected.SetActive(gender == GenderSkin.male);
        _goFemaleSelected.SetActive(gender == GenderSkin.female);
        // Hides the tabs for which this gender has no clothes.
        foreach (var (type, tab) in _dictTabBtn)
            tab.Object.SetActive(Offer.ContainsKey(type));
        OnTabClicked(_currentTab);
    }

    private void OnTabClicked(TypeSkin type)
    {
        _currentTab = type;
        // The tab survives a change of gender, so its type may be missing here; the list is then
        // empty instead of the lookup throwing.
        _lsSkinToShow = Offer.GetValueOrDefault(type) ?? [];
        ShowOffer();
    }

    private void OnEquipSkin(string skinId)
    {
        // Changes the current outfit in place. Only the new piece is loaded onto the character,
        // and the rows are filled again to move the selection mark.
        Outfit.EquipSkin(CreateItemSkin(skinId));
        _characterPrefab.LoadSkin(skinId);
        ShowOffer();
    }

    private void BtnRandomSkin_OnClicked()
    {
        _goLoading.SetActive(true);
        // Picks one id for each type on offer and builds a new outfit from these alone. Each list
        // needs at least one id, since indexing an empty one throws.
        Outfit = Dress(_currentGender, Offer.Values.Select(static ids => ids[Random.Shared.Next(ids.Count)]));
        _characterPrefab.SetData(Outfit);
        ShowOffer();
        TrackingService.LogEvent(TrackingNewUserDefaultSkinsEventName.RANDOM_OUTFIT_EVENT);
        _goLoading.SetActive(false);
    }

    /// <summary>
    /// Rounds up to whole rows: 9 ids give (9 + 3) / 4 = 3 rows, 8 give 2, and none give 0. Row 2
    /// then starts at id 8.
    /// </summary>
    private void ShowOffer() =>
        _tableView.Show([.. Enumerable.Range(0, (_lsSkinToShow.Count + _nbCellPerRow - 1) / _nbCellPerRow)], FillRow, _rowPrefab);

    private void FillRow(SimplifiedTripleItemSkinRow row, int number) => row.SetData(number * _nbCellPerRow, _lsSkinToShow, Outfit, OnEquipSkin);

    private static SkinCharacter Dress(GenderSkin gender, IEnumerable<string> ids) => new(ids.Select(CreateItemSkin)) { gender = gender };

    /// <summary>
    /// Gender and type are read from the id itself, not looked up among the loaded skins; the other
    /// fields keep their defaults.
    /// </summary>
    private static ItemSkin CreateItemSkin(string skinId) =>
        new() { item_id = skinId, gender = InventoryUtility.GetSkinGender(skinId), item_type = InventoryUtility.GetSkinType(skinId) };
}

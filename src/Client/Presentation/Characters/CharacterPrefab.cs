/*
 * Dresses a figure by loading one piece for each worn part into that part's slot under the figure.
 * SetData does the whole job: it settles the gender, fills gaps in the set, empties the slots,
 * loads the pieces and scales the result, while LoadSkin and RemoveSkin change a single part
 * afterwards without writing to the set. Gender comes from the shared set and decides default
 * pieces, loading mask and fallback clothes, so it must be settled before them. Loaded pieces are
 * held through references that are disposed when the figure is undressed as a whole or destroyed.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>A figure that wears what a <see cref="SkinCharacter"/> says.</summary>
public sealed class CharacterPrefab : Component
{
    private const string TAG = nameof(CharacterPrefab);
    private const float FigureWidth = 330;
    private const float FigureHeight = 440;
    /// <summary>
    /// A player who is back within this half second is never greyed, because SkinOnline stops the
    /// waiting routine.
    /// </summary>
    private const float OfflineDelay = 0.5f;

    // tombstones are never worn, and these come after what lies below them
    private static readonly TypeSkin[] drawn =
    [
        TypeSkin.hat, TypeSkin.beard, TypeSkin.face, TypeSkin.body, TypeSkin.outfit, TypeSkin.hand, TypeSkin.pet, TypeSkin.wing,
        TypeSkin.glasses, TypeSkin.tattoo, TypeSkin.earrings, TypeSkin.necklet, TypeSkin.mouthacc, TypeSkin.background,
    ];

    /// <summary>
    /// Parts that Complete fills from the bare set when their id is empty; others, such as beard or
    /// glasses, may stay empty.
    /// </summary>
    private static readonly TypeSkin[] neverBare = [TypeSkin.hat, TypeSkin.face, TypeSkin.hand, TypeSkin.body, TypeSkin.outfit];

    [FromTemplate] private Image _imgLoadingMaleSkin = null!;
    [FromTemplate] private Image _imgLoadingFemaleSkin = null!;
    [FromTemplate] private Box tf_wing_ = null!;
    [FromTemplate] private Box tf_body_ = null!;
    [FromTemplate] private Box tf_outfit_ = null!;
    [FromTemplate] private Box tf_beard_ = null!;
    [FromTemplate] private Box tf_face_ = null!;
    [FromTemplate] private Box tf_hat_ = null!;
    [FromTemplate] private Box tf_hat_bot_ = null!;
    [FromTemplate] private Box tf_tatoo_ = null!;
    [FromTemplate] private Box tf_hand_ = null!;
    [FromTemplate] private Box tf_hand_bot_ = null!;
    [FromTemplate] private Box tf_ear_ = null!;
    [FromTemplate] private Box tf_necklet_ = null!;
    [FromTemplate] private Box tf_pet_ = null!;
    [FromTemplate] private Box tf_glasses_top_ = null!;
    [FromTemplate] private Box tf_glasses_bot_ = null!;
    [FromTemplate] private Box tf_mouthacc_ = null!;
    [FromTemplate] private Box tf_body_new_ = null!;
    [FromTemplate] private Box tf_background_ = null!;
    /// <summary>
    /// Pieces that belong to the template itself, one set for each gender. They are switched on and
    /// off, never destroyed, and stand in for a part whose own piece can't be loaded.
    /// </summary>
    [FromTemplate] private Dictionary<TypeSkin, SceneObject> _dictTfFemaleDefaultSkin = [];
    [FromTemplate] private Dictionary<TypeSkin, SceneObject> _dictTfMaleDefaultSkin = [];
    [FromTemplate] private SKColor offlineColor;
    [FromTemplate(Optional = true)] private Text? offTxt;
    [FromTemplate(Optional = true)] private bool isAutoScale = true;
    [FromTemplate(Optional = true)] private bool _isInProfile;

    /// <summary>
    /// References that keep the loaded pieces; each successful load adds one, and Release disposes
    /// them together. Changing a single part leaves the earlier reference here until then.
    /// </summary>
    private readonly List<SkinReference> shown = [];
    private SkinCachingController? _skinCachingController;

    /// <summary>The figure has its size.</summary>
    public event Action? SkinLoadFinished;

    /// <summary>What it wears; shared with whoever gave it.</summary>
    public SkinCharacter? skin_character_ { get; private set; }

    /// <summary>
    /// Without a set the figure counts as male.
    /// </summary>
    private bool IsMale => skin_character_?.gender != GenderSkin.female;

    /// <summary>Dresses the figure. What is missing is filled in, also in the set itself.</summary>
    /// <param name="scaleReference">It gets as high as this; by default as what it stands in.</param>
    public void SetData(SkinCharacter? set, Box? scaleReference = null)
    {
        if (set is null)
        {
            EngineLog.Error("skin_character skin gender null");
            return;
        }

        // Stored before anything else, since IsMale and the path of each piece read the gender
        // from it.
        skin_character_ = set;
        ClearAllChild();
        // The body outweighs the gender given: "f_body_001" makes the set female, and a body with
        // any other first letter makes it male. With an empty body the given gender stays, and
        // Complete then picks the matching body.
        if (set.body != "")
            set.gender = set.body.StartsWith('f') ? GenderSkin.female : GenderSkin.male;
        ShowAllDefaultSkin();
        Complete(set);

        ShowLoadingMask();
        // An empty id is skipped by LoadSkinPrefabById, so parts not worn need no check here.
        foreach (var part in drawn)
            LoadSkinPrefabById(set[part], GetTransform(part));
        if (isAutoScale)
            SetScale(scaleReference);
        HideLoadingMask();
    }

    /// <summary>Shows each outfit on a figure of its own; a figure without one goes.</summary>
    public static void Dress(IReadOnlyList<CharacterPrefab> figures, IEnumerable<IEnumerable<string>> outfits)
    {
        var sets = outfits.Select(Utilities.ConvertListToSkinCharacter).ToArray();
        // Figures and sets are matched by position: with three figures and two sets the third
        // figure is switched off, and sets beyond the last figure aren't shown.
        for (var i = 0; i < figures.Count; i++)
        {
            figures[i].Object.SetActive(i < sets.Length);
            if (i >= sets.Length)
                continue;

            // clothes alone tell for whom they are, too
            if (sets[i] is { body: "", outfit: not "" } set)
                set.body = set.outfit[0] + "_body_001";
            figures[i].SetData(sets[i]);
        }
    }

    /// <summary>
    /// Swaps only the set; the slots stay as they are, but later calls take gender and outfit from
    /// the new one.
    /// </summary>
    public void SetSkinCharacterWithoutReload(SkinCharacter set) => skin_character_ = set;

    /// <summary>Changes one part.</summary>
    public void LoadSkin(string skinId)
    {
        if (skinId == "")
            return;
        var part = Utilities.GetTypeSkin(skinId);
        var slot = GetTransform(part);
        // Clears every slot of the part, because a hat, a hand or glasses may also have left a
        // piece in the lower one.
        foreach (var used in GetTransforms(part))
            ClearChild(used);
        LoadSkinPrefabById(skinId, slot);
        // Pieces load into the upper slot first; glasses that say they belong at the bottom are
        // then moved beneath. Inactive ones are searched too.
        if (part == TypeSkin.glasses && slot.Object.Find<SettingGlassesLayer>(inactive: true) is { layerGlasses: LayerGlasses.bottom } low)
            low.Object.SetParent(tf_glasses_bot_.Object);

        // clothes are drawn for the body below them
        if (part != TypeSkin.body || skin_character_ is null)
            return;
        // The outfit comes from the set, not from what the slot held, so one put on by LoadSkin
        // alone gives way to the set's.
        ClearChild(tf_outfit_);
        LoadSkinPrefabById(skin_character_.outfit, tf_outfit_);
    }

    public void RemoveSkin(string skinId)
    {
        var part = Utilities.GetTypeSkin(skinId);
        foreach (var slot in GetTransforms(part))
            ClearChild(slot);
        // the hair belongs to the hat, and nobody is bald
        if (part == TypeSkin.hat)
            LoadSkin(Bare(IsMale ? GenderSkin.male : GenderSkin.female).hat);
    }

    /// <summary>Dresses the figure in what everybody has, when nothing is known of its clothes.</summary>
    public void Load404Skin()
    {
        // Also disposes all references, so the fallback clothes start from empty slots; the set
        // itself isn't changed.
        ClearAllChild();
        var setting = Admin.clientSettingSystemData.setting.technicalSetting.skinCachingSetting;
        foreach (var id in IsMale ? setting.lsMaleFallbackSkin : setting.lsFemaleFallbackSkin)
            LoadSkinPrefabById(id, GetTransform(Utilities.GetTypeSkin(id)));
    }

    /// <summary>Greys the figure: its player has lost the connection.</summary>
    public void SkinOffline() => Start(async routine =>
    {
        await routine.Seconds(OfflineDelay);
        Tint(offlineColor);
        offTxt?.Object.SetActive(true);
    });

    public void SkinOnline()
    {
        // Also ends a greying that is still waiting for its delay, which would otherwise come
        // after the colours are restored.
        StopRoutines();
        Tint(null);
        offTxt?.Object.SetActive(false);
    }

    /// <summary>Makes the figure as high as something, by default as what it stands in.</summary>
    public void SetScale(Box? scaleReference = null)
    {
        // With neither a reference nor an outer box the height is 0, which leads to scale 1 below.
        var height = (scaleReference ?? Box.Outer)?.Height ?? 0;
        Box.Size = new SKSize(FigureWidth, FigureHeight);
        // a place without a size only says where it stands
        var scale = height > 0 ? height / FigureHeight : 1;
        // Both axes share one factor, so the proportions hold: in a place 220 high the scale is
        // 220 / 440 = 0.5, and the 330 wide figure appears 165 wide.
        Box.Scale = new SKPoint(scale, scale);
        SkinLoadFinished?.Invoke();
    }

    /// <summary>The slot into which a single part goes.</summary>
    public Box GetTransform(TypeSkin part) => part switch
    {
        TypeSkin.hat => tf_hat_,
        TypeSkin.beard => tf_beard_,
        TypeSkin.face => tf_face_,
        TypeSkin.outfit => tf_outfit_,
        TypeSkin.hand => tf_hand_,
        TypeSkin.pet => tf_pet_,
        TypeSkin.wing => tf_wing_,
        TypeSkin.glasses => tf_glasses_top_,
        TypeSkin.tattoo => tf_tatoo_,
        TypeSkin.earrings => tf_ear_,
        TypeSkin.necklet => tf_necklet_,
        TypeSkin.mouthacc => tf_mouthacc_,
        TypeSkin.background => tf_background_,
        _ => tf_body_,
    };

    /// <summary>All slots that belong to a part.</summary>
    public IReadOnlyList<Box> GetTransforms(TypeSkin part) => part switch
    {
        TypeSkin.hat => [tf_hat_, tf_hat_bot_],
        TypeSkin.hand => [tf_hand_, tf_hand_bot_],
        TypeSkin.glasses => [tf_glasses_bot_, tf_glasses_top_],
        TypeSkin.tombstone or > TypeSkin.background => [],
        _ => [GetTransform(part)],
    };

    /// <summary>
    /// Shows the pieces of one gender and hides the other's; each part that loads later hides its
    /// own again.
    /// </summary>
    public void ShowAllDefaultSkin()
    {
        foreach (var thing in _dictTfMaleDefaultSkin.Values)
            thing.SetActive(IsMale);
        foreach (var thing in _dictTfFemaleDefaultSkin.Values)
            thing.SetActive(!IsMale);
    }

    public void ShowDefaultSkin(TypeSkin part) => (IsMale ? _dictTfMaleDefaultSkin : _dictTfFemaleDefaultSkin).GetValueOrDefault(part)?.SetActive(true);

    /// <summary>
    /// Hides the part for both genders, so it doesn't matter which one was showing.
    /// </summary>
    public void HideDefaultSkin(TypeSkin part)
    {
        _dictTfMaleDefaultSkin.GetValueOrDefault(part)?.SetActive(false);
        _dictTfFemaleDefaultSkin.GetValueOrDefault(part)?.SetActive(false);
    }

    /// <summary>
    /// The references outlive the pieces unless disposed, so they are given back here too.
    /// </summary>
    protected override void OnDestroyed() => Release();

    private static void ClearChild(Box slot) => slot.Object.DestroyChildren();

    internal static SkinCharacter Bare(GenderSkin gender) => gender == GenderSkin.female ? Constant.DefaultFemaleSkinCharacter : Constant.DefaultMaleSkinCharacter;

    /// <summary>
    /// Writes into the caller's set. Needs the final gender, since the bare clothes depend on it.
    /// </summary>
    private static void Complete(SkinCharacter set)
    {
        var bare = Bare(set.gender);
        foreach (var part in neverBare)
            if (set[part] == "")
                set[part] = bare[part];
        // Clothes cut for the other gender are replaced: "m_outfit_002" on a female set becomes
        // the bare female outfit. An id with neither prefix is kept.
        if (set.outfit.StartsWith(set.gender == GenderSkin.female ? "m_" : "f_", StringComparison.Ordinal))
            set.outfit = bare.outfit;
    }

    private void LoadSkinPrefabById(string skinId, Box slot)
    {
        if (skinId == "")
            return;
        _skinCachingController ??= GameInstaller.Instance.GetManager<SkinCachingController>();
        var part = Utilities.GetTypeSkin(skinId);
        var key = Utilities.PathPrefabById(skinId, skin_character_?.gender ?? GenderSkin.female) + skinId;
        // On success the default piece makes way for the loaded one; on null the error is logged
        // and the default piece comes back, so the part isn't left blank.
        if (_skinCachingController.LoadSkinPrefab(skinId, key, slot.Object) is { } found)
        {
            shown.Add(found);
            HideDefaultSkin(part);
            if (_isInProfile)
                found.skinInstance?.Get<SetUpWingsAnimation>()?.SetWingInProfile();
            return;
        }

        Log.Error(TAG, $"LoadSkinPrefab: failed load skinId={skinId} => Show Default Skin");
        ShowDefaultSkin(part);
    }

    private void ClearAllChild()
    {
        foreach (var slot in new[]
        {
            tf_hat_, tf_hat_bot_, tf_beard_, tf_face_, tf_body_, tf_body_new_, tf_outfit_, tf_hand_, tf_hand_bot_, tf_pet_, tf_wing_,
            tf_glasses_top_, tf_glasses_bot_, tf_tatoo_, tf_ear_, tf_necklet_, tf_mouthacc_, tf_background_,
        })
            ClearChild(slot);
        // Comes after the slots are emptied, so that no piece still stands in them when its
        // reference is disposed.
        Release();
    }

    private void Release()
    {
        foreach (var reference in shown)
            reference.Dispose();
        shown.Clear();
    }

    private void ShowLoadingMask()
    {
        // Follows the gender, so SetData calls this only after that is settled.
        var mask = IsMale ? _imgLoadingMaleSkin : _imgLoadingFemaleSkin;
        mask.Object.SetActive(true);
        mask.Alpha = 0;
        mask.FadeTo(1, 1);
    }

    private void HideLoadingMask()
    {
        // Hides both, whichever was shown.
        _imgLoadingMaleSkin.Object.SetActive(false);
        _imgLoadingFemaleSkin.Object.SetActive(false);
    }

    private void Tint(SKColor? color)
    {
        // Null takes the tint off images; effects get white instead.
        foreach (var image in Object.FindAll<Image>())
            image.Tint = color;
        foreach (var effect in Object.FindAll<Effect>())
            effect.Tint = color ?? SKColors.White;
    }
}

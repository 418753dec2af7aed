namespace Duskhollow;

// What the player wears: three outfits for each gender.
public sealed partial class InventoryManager
{
    private static readonly HashSet<TypeSkin> removable =
    [
        TypeSkin.hat, TypeSkin.beard, TypeSkin.pet, TypeSkin.wing, TypeSkin.glasses, TypeSkin.tattoo, TypeSkin.earrings, TypeSkin.necklet, TypeSkin.mouthacc, TypeSkin.background,
    ];

    private const float SaveSeconds = 5;

    private readonly SemaphoreSlim turn = new(1, 1);

    /// <summary>What the service has, or may have: what it has told, and what was sent to it since.</summary>
    private HashSet<string> known = [];

    /// <summary>Outfits that the service hasn't taken, and what it may have had then.</summary>
    private sealed record Unsaved(EquipRes? Outfits, HashSet<string>? Known);

    /// <summary>The outfits A, B and C.</summary>
    public List<SkinCharacter> lsSkinMale => Collection.OutfitsOf(GenderSkin.male);

    /// <inheritdoc cref="lsSkinMale"/>
    public List<SkinCharacter> lsSkinFemale => Collection.OutfitsOf(GenderSkin.female);

    /// <summary>Whose outfit shows.</summary>
    public GenderSkin gender
    {
        get => Collection.gender;
        set => Collection.gender = value;
    }

    public SetSkinQuipment setSkinEquipmentMale => Collection.maleSetIndex;

    public SetSkinQuipment setSkinEquipmentFemale => Collection.femaleSetIndex;

    /// <summary>What is tried on.</summary>
    public SkinCharacter? TryOutSkin { get; set; }

    /// <summary>The outfits and which of them are chosen. They are kept in one place, so a change counts at once, everywhere.</summary>
    private static SkinCollection Collection
    {
        get
        {
            if (GlobalData.Get<SkinCollection>() is null)
                GlobalData.Set(new SkinCollection());
            return GlobalData.Get<SkinCollection>()!;
        }
    }

    private static bool IsUnsaved => GlobalData.Get<SkinCollection>()?.Outfits().Any(static outfit => outfit.isChange) == true;

    private static string UnsavedKey => "UnsavedOutfits_" + Admin.playerData.playerId;

    /// <summary>What the player wears.</summary>
    public SkinCollection GetSkinCollection(Action? cb = null)
    {
        cb?.Invoke();
        return Collection;
    }

    public void SelectSkinSet(SetSkinQuipment set, GenderSkin gender, Action? cb)
    {
        if (gender == GenderSkin.male)
            Collection.maleSetIndex = set;
        else
            Collection.femaleSetIndex = set;
        cb?.Invoke();
    }

    /// <summary>Changes whose outfit shows. It is saved with the outfits.</summary>
    public void SetGender(GenderSkin value) => gender = value;

    public SkinCharacter GetSkinCharacter(SetSkinQuipment set, GenderSkin gender) => Collection.OutfitsOf(gender)[(int)set];

    /// <summary>The chosen outfit of a gender.</summary>
    public SkinCharacter GetSkinCharacter(GenderSkin gender) => GetSkinCharacter(gender == GenderSkin.female ? setSkinEquipmentFemale : setSkinEquipmentMale, gender);

    /// <summary>Whether one can go without it. Nobody goes without a face or clothes.</summary>
    public static bool IsRemovable(TypeSkin part) => removable.Contains(part);

    /// <summary>Whether a tap on the skin takes it off.</summary>
    public bool CheckRemoveItem(ItemSkin skin, GenderSkin gender) => IsRemovable(skin.item_type) && GetSkinCharacter(gender)[skin.item_type] == skin.item_id;

    /// <summary>Puts a skin on, or takes it off when it is worn.</summary>
    public void EquipItemSkin(SetSkinQuipment set, ItemSkin skin, GenderSkin gender)
    {
        var isRemove = CheckRemoveItem(skin, gender);
        var outfit = GetSkinCharacter(set, gender);
        Playfab.PlayerService.SetDataEquip(outfit, skin, isRemove);
        outfit.isChange = true;
        EquipInventoryEvent?.Invoke(skin, isRemove);
    }

    /// <summary>Puts a skin on that the player has just won.</summary>
    public void EquipSkin(ItemSkin skin) => EquipListSkin([skin]);

    /// <inheritdoc cref="EquipSkin"/>
    public void EquipListSkin(IEnumerable<ItemSkin> skins)
    {
        foreach (var skin in skins)
        {
            // what everybody can wear goes to the figure that shows
            var whose = skin.gender == GenderSkin.female || (skin.gender == GenderSkin.both && gender == GenderSkin.female) ? GenderSkin.female : GenderSkin.male;
            // a second time would take it off
            if (!CheckRemoveItem(skin, whose))
                EquipItemSkin(whose == GenderSkin.female ? setSkinEquipmentFemale : setSkinEquipmentMale, skin, whose);
        }

        GlobalData.Set(Collection);
    }

    /// <summary>Tells that new things are worn, and by whom. A gravestone only shows when its day has come.</summary>
    public void TellWorn(IReadOnlyCollection<ItemSkin> skins)
    {
        var (clothes, hasGravestone) = (skins.Where(static skin => skin.item_type != TypeSkin.tombstone).ToList(), skins.Any(static skin => skin.item_type == TypeSkin.tombstone));
        var news = new List<string>();
        if (clothes.Exists(skin => skin.gender != GenderSkin.both && skin.gender != gender))
            news.Add("Your other figure wears it now. You find both in the wardrobe.");
        else if (clothes.Count > 0 || !hasGravestone)
            news.Add("EQUIP_SUCCESS");
        if (hasGravestone)
            news.Add("Your new gravestone shows when you die in a match.");
        Notices.Show(string.Join('\n', news.Select(Utilities.GetLocalize)), news is ["EQUIP_SUCCESS"] ? 1.5f : 1.5f + news.Count);
    }

    /// <summary>Saves the outfits, if one has changed. What can't be saved now is tried again every few seconds.</summary>
    public async void EquipSetSkin(Action? cbSuccess = null, Action? cbFailed = null) => await InTurn(() => SaveOutfits(cbSuccess, cbFailed));

    /// <summary>Puts on again what the service hadn't taken when the player left, unless something else was put on since, on another machine.</summary>
    public void PutOnUnsaved()
    {
        known = [Utilities.SerializeObject(GetEquipChange())];
        if (Utilities.DeserializeObject<Unsaved>(DataManager.GetString(UnsavedKey)) is not { Outfits: { } unsaved, Known: { } before } || !before.Overlaps(known))
        {
            DataManager.DeleteKey(UnsavedKey);
            return;
        }

        GlobalData.Set(ConvertResToSkinCollection(unsaved));
        foreach (var outfit in Collection.Outfits())
            outfit.isChange = true;
    }

    private void KeepUnsaved()
    {
        if (IsUnsaved)
            DataManager.SetString(UnsavedKey, Utilities.SerializeObject(new Unsaved(GetEquipChange(), known)));
    }

    // of two saves on a slow line the older one could arrive last, and an answer from before a save would take off what was put on
    private async Task InTurn(Func<Task> work)
    {
        await turn.WaitAsync();
        try
        {
            await work();
        }
        finally
        {
            turn.Release();
        }
    }

    private void SaveSoon()
    {
        if (IsUnsaved && turn.CurrentCount > 0)
            EquipSetSkin();
    }

    private async Task SaveOutfits(Action? cbSuccess, Action? cbFailed)
    {
        if (!IsUnsaved)
        {
            Log.Info(TAG, "Not have any change set skin");
            return;
        }

        // everybody shows it, and the figures fill in what nobody goes without
        GlobalData.Set(Collection);
        var sent = GetEquipChange();
        known.Add(Utilities.SerializeObject(sent));
        var response = await Playfab.ApiService.Quietly.EquipSkin(sent);
        if (response.HasError || response.result is null || !IsUnsaved)
        {
            // refused: something in them isn't the player's any more
            if (response.result is not null)
                GameInstaller.Instance.GetManager<PlayerState>().Look("Wardrobe");
            cbFailed?.Invoke();
            return;
        }

        known = [Utilities.SerializeObject(sent)];

        // what has changed meanwhile is saved the next time
        if (Utilities.SerializeObject(GetEquipChange()) == Utilities.SerializeObject(sent))
        {
            foreach (var outfit in Collection.Outfits())
                outfit.isChange = false;
            DataManager.DeleteKey(UnsavedKey);
        }

        cbSuccess?.Invoke();
    }

    public EquipRes GetEquipChange() => Written(Collection);

    private static EquipRes Written(SkinCollection worn)
    {
        return new()
        {
            lsFemaleSet = worn.OutfitsOf(GenderSkin.female).ConvertAll(Ids),
            lsMaleSet = worn.OutfitsOf(GenderSkin.male).ConvertAll(Ids),
            maleSetIndex = (int)worn.maleSetIndex,
            femaleSetIndex = (int)worn.femaleSetIndex,
            sex = (int)worn.gender,
        };

        static Dictionary<string, int> Ids(SkinCharacter outfit) => Utilities.ConvertSkinsCharacterToList(outfit).Distinct().ToDictionary(static id => id, static _ => 1);
    }

    public static SkinCollection ConvertResToSkinCollection(EquipRes equipRes)
    {
        return new()
        {
            gender = (GenderSkin)equipRes.sex,
            maleSetIndex = (SetSkinQuipment)equipRes.maleSetIndex,
            femaleSetIndex = (SetSkinQuipment)equipRes.femaleSetIndex,
            skinFemaleA = Outfit(equipRes.lsFemaleSet, 0, GenderSkin.female),
            skinFemaleB = Outfit(equipRes.lsFemaleSet, 1, GenderSkin.female),
            skinFemaleC = Outfit(equipRes.lsFemaleSet, 2, GenderSkin.female),
            skinMaleA = Outfit(equipRes.lsMaleSet, 0, GenderSkin.male),
            skinMaleB = Outfit(equipRes.lsMaleSet, 1, GenderSkin.male),
            skinMaleC = Outfit(equipRes.lsMaleSet, 2, GenderSkin.male),
        };

        static SkinCharacter Outfit(List<Dictionary<string, int>> sets, int index, GenderSkin gender)
        {
            var outfit = Utilities.ConvertDictToSkin(sets.ElementAtOrDefault(index) ?? []);
            outfit.gender = gender;
            return outfit;
        }
    }

    /// <summary>Takes over outfits that somebody else has changed: a clan takes back its clothes. What was put on since the last time stays on.</summary>
    public Task ReadOutfits() => InTurn(async () =>
    {
        if (await Playfab.PlayerService.GetEquipment() is not { } equipment)
            return;
        var (before, told) = (Worn(), SkinCollection.Of(equipment));
        known = [Utilities.SerializeObject(Written(told))];
        foreach (var (here, there) in Collection.Outfits().Zip(told.Outfits()))
            for (var part = (TypeSkin)0; (int)part < SkinCharacter.PartCount; part++)
                here[part] = (here.isChange ? here : there)[part] is var id && IsSkinOwned(id) ? id : "";
        if (Worn() == before)
            return;
        GlobalData.Set(Collection);
        ReloadEquippedSkin();

        // without what the figures fill in by themselves
        static string Worn() => string.Join('/', Collection.Outfits()
            .Select(static outfit => string.Join(',', outfit.ToList().Except(CharacterPrefab.Bare(outfit.gender).ToList()))));
    });
}

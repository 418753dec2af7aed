namespace Duskhollow;

/// <summary>One of the three outfits of a gender.</summary>
public enum SetSkinQuipment
{
    setA = 0,
    setB = 1,
    setC = 2,
}

/// <summary>The saved outfits of the signed-in player.</summary>
public sealed class SkinCollection
{
    public GenderSkin gender { get; set; }
    public SetSkinQuipment maleSetIndex { get; set; }
    public SetSkinQuipment femaleSetIndex { get; set; }
    public SkinCharacter skinFemaleA { get; set; } = new();
    public SkinCharacter skinFemaleB { get; set; } = new();
    public SkinCharacter skinFemaleC { get; set; } = new();
    public SkinCharacter skinMaleA { get; set; } = new();
    public SkinCharacter skinMaleB { get; set; } = new();
    public SkinCharacter skinMaleC { get; set; } = new();

    /// <summary>The outfits A, B and C of a gender.</summary>
    public List<SkinCharacter> OutfitsOf(GenderSkin gender) => gender == GenderSkin.female ? [skinFemaleA, skinFemaleB, skinFemaleC] : [skinMaleA, skinMaleB, skinMaleC];

    /// <summary>All six.</summary>
    public IEnumerable<SkinCharacter> Outfits() => [.. OutfitsOf(GenderSkin.female), .. OutfitsOf(GenderSkin.male)];

    /// <summary>The outfits of both genders, from what is worn in each.</summary>
    public static SkinCollection Of(PlayerEquipment equipment)
    {
        return new SkinCollection
        {
            gender = (GenderSkin)equipment.sex,
            maleSetIndex = (SetSkinQuipment)equipment.maleSetIndex,
            femaleSetIndex = (SetSkinQuipment)equipment.femaleSetIndex,
            skinFemaleA = Outfit(equipment.lsFemaleSet[0], GenderSkin.female),
            skinFemaleB = Outfit(equipment.lsFemaleSet[1], GenderSkin.female),
            skinFemaleC = Outfit(equipment.lsFemaleSet[2], GenderSkin.female),
            skinMaleA = Outfit(equipment.lsMaleSet[0], GenderSkin.male),
            skinMaleB = Outfit(equipment.lsMaleSet[1], GenderSkin.male),
            skinMaleC = Outfit(equipment.lsMaleSet[2], GenderSkin.male),
        };

        static SkinCharacter Outfit(Dictionary<string, int> set, GenderSkin gender)
        {
            var outfit = Utilities.ConvertDictToSkin(set);
            outfit.gender = gender;
            return outfit;
        }
    }
}

/// <summary>How many the player owns of everything that isn't in the bag, by item id; skins most of all.</summary>
public sealed class InventoryData : Dictionary<string, int>;

namespace Duskhollow;

/// <summary>What one character wears: at most one skin on each part of the figure.</summary>
public sealed class SkinCharacter
{
    /// <summary>The parts that can be dressed.</summary>
    public const int PartCount = (int)TypeSkin.background + 1;

    private readonly string[] worn = [.. Enumerable.Repeat("", PartCount)];

    public GenderSkin gender { get; set; }
    public string hat { get => this[TypeSkin.hat]; set => this[TypeSkin.hat] = value; }
    public string beard { get => this[TypeSkin.beard]; set => this[TypeSkin.beard] = value; }
    public string face { get => this[TypeSkin.face]; set => this[TypeSkin.face] = value; }
    public string body { get => this[TypeSkin.body]; set => this[TypeSkin.body] = value; }
    public string outfit { get => this[TypeSkin.outfit]; set => this[TypeSkin.outfit] = value; }
    public string hand { get => this[TypeSkin.hand]; set => this[TypeSkin.hand] = value; }
    public string pet { get => this[TypeSkin.pet]; set => this[TypeSkin.pet] = value; }
    public string wing { get => this[TypeSkin.wing]; set => this[TypeSkin.wing] = value; }
    public string glasses { get => this[TypeSkin.glasses]; set => this[TypeSkin.glasses] = value; }
    public string tattoo { get => this[TypeSkin.tattoo]; set => this[TypeSkin.tattoo] = value; }
    public string earrings { get => this[TypeSkin.earrings]; set => this[TypeSkin.earrings] = value; }
    public string necklet { get => this[TypeSkin.necklet]; set => this[TypeSkin.necklet] = value; }
    public string mouthacc { get => this[TypeSkin.mouthacc]; set => this[TypeSkin.mouthacc] = value; }
    public string tombstone { get => this[TypeSkin.tombstone]; set => this[TypeSkin.tombstone] = value; }
    public string background { get => this[TypeSkin.background]; set => this[TypeSkin.background] = value; }

    /// <summary>Whether the player has changed it since it was saved.</summary>
    public bool isChange { get; set; }

    /// <summary>The skin on a part; empty for none.</summary>
    public string this[TypeSkin part]
    {
        get => worn[(int)part];
        set => worn[(int)part] = value;
    }

    public SkinCharacter()
    {
    }

    /// <summary>Wears the same as another one.</summary>
    public SkinCharacter(SkinCharacter other)
    {
        gender = other.gender;
        other.worn.CopyTo(worn, 0);
    }

    /// <summary>Wears a list of skins; of two for the same part the later one.</summary>
    public SkinCharacter(IEnumerable<ItemSkin> skins)
    {
        foreach (var skin in skins)
            EquipSkin(skin);
    }

    public void EquipSkin(ItemSkin item) => SetEquip(item, false);

    public void RemoveSkin(ItemSkin item) => SetEquip(item, true);

    /// <summary>Puts a skin on or takes it off. Nobody is ever without face, body, clothes and hands, and a tombstone stays.</summary>
    public void SetEquip(ItemSkin item, bool isRemoveSkin)
    {
        var part = item.item_type;
        if ((int)part >= PartCount)
            return;
        var bare = item.gender == GenderSkin.female ? Constant.DefaultFemaleSkinCharacter : Constant.DefaultMaleSkinCharacter;
        this[part] = !isRemoveSkin || part == TypeSkin.tombstone ? item.item_id
            : part is TypeSkin.face or TypeSkin.body or TypeSkin.outfit or TypeSkin.hand ? bare[part]
            : "";
    }

    /// <summary>The skin on a part; empty for none, and for kinds that can't be worn.</summary>
    public string GetSkinByType(TypeSkin part) => (int)part < PartCount ? this[part] : "";

    public bool IsSkinEquipped(ItemSkin item) => IsSkinEquipped(item.item_id);

    public bool IsSkinEquipped(string skinId) => skinId != "" && GetSkinByType(Utilities.GetTypeSkin(skinId)) == skinId;

    /// <summary>The ids of everything that is worn, in the order of the parts.</summary>
    public List<string> ToList() => [.. worn.Where(static id => !string.IsNullOrEmpty(id))];
}

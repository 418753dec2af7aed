/*
 * Holds the skin ids of one figure in an array with one slot for each part. The named properties
 * keep nothing themselves: they go through the indexer, so hat and this[TypeSkin.hat] are the same
 * slot, and setting a part replaces what was there. Gender and isChange stand apart from the
 * array.
 */
namespace Duskhollow;

/// <summary>What one character wears: at most one skin on each part of the figure.</summary>
public sealed class SkinCharacter
{
    /// <summary>The parts that can be dressed.</summary>
    public const int PartCount = (int)TypeSkin.background + 1;

    /// <summary>
    /// Starts with empty strings, as a plain new array would hold nulls and break the rule that
    /// empty means no skin.
    /// </summary>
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
        // The number of the part is the index, so PartCount has to stay above the highest one; a
        // part numbered beyond background would throw here.
        get => worn[(int)part];
        set => worn[(int)part] = value;
    }
}

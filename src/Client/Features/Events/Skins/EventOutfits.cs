/*
 * Works out what event figures wear. Show picks an event or child event for each figure, collects
 * the skin ids of its wheel and passes them to Dress; EventSkinMenu calls Dress directly for its
 * own two figures. Dress keeps the ids that Suits allows and equips them one by one, together with
 * their companions from belongs. Nothing is kept between calls, and the tables are only read.
 */
namespace Duskhollow;

/// <summary>Puts what an event gives on a figure.</summary>
internal static class EventOutfits
{
    /// <summary>
    /// Both tables count only for ids whose own gender is both, and an event's list overrides them:
    /// such a wing_109 goes on a male figure only if lsMaleSpecificSkinId holds it.
    /// </summary>
    private static readonly HashSet<string> onlyMale = ["pet_091", "glasses_063"];
    private static readonly HashSet<string> onlyFemale = ["wing_109", "glasses_062"];

    /// <summary>What shows together with a thing.</summary>
    private static readonly Dictionary<string, string[]> belongs = new()
    {
        ["f_outfit_152"] = ["f_body_010"],
        ["m_outfit_141"] = ["m_body_010", "wing_104"],
        ["m_outfit_158"] = ["wing_122"],
        ["f_hat_185"] = ["f_face_050", "wing_106", "pet_097"],
        ["m_hat_182"] = ["m_face_041", "wing_106", "pet_097"],
        ["f_face_062"] = ["wing_110", "pet_099"],
        ["m_face_085"] = ["wing_108", "pet_099"],
        ["f_face_063"] = ["wing_111"],
        ["m_face_086"] = ["wing_111"],
        ["f_face_065"] = ["wing_113", "pet_101"],
        ["m_face_087"] = ["wing_113", "pet_101"],
    };

    /// <summary>Dresses her and him in what an event's wheels give; where it has several, each of them wears another one's.</summary>
    public static void Show(IReadOnlyList<CharacterPrefab> figures, EventMenuData data)
    {
        var parts = data.childEvents is { Count: > 0 } several ? several : [data];
        for (var i = 0; i < figures.Count; i++)
        {
            // The remainder wraps around: with one part both figures take part 0, with two the
            // second figure takes part 1.
            var part = parts[i % parts.Count];
            var skins = part.roiSpinnerSetting?.LsGroupSkinReward.SelectMany(static group => group).Select(static prize => prize.skinId ?? "").Where(static id => id != "").ToArray() ?? [];
            figures[i].Object.SetActive(skins.Length > 0);
            if (skins.Length > 0)
                figures[i].SetData(Dress(skins, i == 0 ? GenderSkin.female : GenderSkin.male, part));
        }
    }

    public static SkinCharacter Dress(IEnumerable<string> skins, GenderSkin gender, EventMenuData data)
    {
        var service = Playfab.PlayerService;
        var figure = new SkinCharacter { gender = gender, body = gender == GenderSkin.female ? "f_body_003" : "m_body_003" };
        foreach (var id in skins.Where(id => Suits(id, gender, data)))
        {
            // Companions go on first and the thing itself after them. They bypass Suits, which has
            // checked only the id itself.
            PutWith(id);
            Put(id);
        }

        // an outfit keeps its own, whatever else there is to win
        PutWith(figure.outfit);
        return figure;

        void PutWith(string id)
        {
            foreach (var other in belongs.GetValueOrDefault(id) ?? [])
                Put(other);
        }

        void Put(string id) => service.SetDataEquip(figure, service.ConvertItemIdToSkin(id), false);
    }

    /// <summary>Whether a figure can wear something.</summary>
    public static bool Suits(string id, GenderSkin gender, EventMenuData data)
    {
        var own = Playfab.PlayerService.ConvertItemIdToSkin(id).gender;
        if (own != GenderSkin.both)
            return own == gender;
        // A listing for the figure's own gender wins, so an id in both lists suits both figures.
        return gender == GenderSkin.male
            ? data.lsMaleSpecificSkinId.Contains(id) || (!data.lsFemaleSpecificSkinId.Contains(id) && !onlyFemale.Contains(id))
            : data.lsFemaleSpecificSkinId.Contains(id) || (!data.lsMaleSpecificSkinId.Contains(id) && !onlyMale.Contains(id));
    }
}

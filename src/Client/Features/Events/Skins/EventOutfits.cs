namespace Duskhollow;

/// <summary>Puts what an event gives on a figure.</summary>
internal static class EventOutfits
{
    // things that don't suit one of the two figures, and what belongs to some outfits
    private const string OnlyMale = "pet_091";

    private static readonly Dictionary<string, string[]> belongs = new()
    {
        ["f_outfit_152"] = ["f_body_010"],
        ["m_outfit_141"] = ["m_body_010", "wing_104"],
        ["m_outfit_158"] = ["wing_122"],
    };

    public static SkinCharacter Dress(IEnumerable<string> skins, GenderSkin gender, EventMenuData data)
    {
        var service = EventScreens.Manager<PlayfabManager>().PlayerService;
        var figure = new SkinCharacter { gender = gender, body = gender == GenderSkin.female ? "f_body_003" : "m_body_003" };
        foreach (var id in skins.Where(id => Suits(id, gender, data)))
            Put(id);
        foreach (var id in belongs.GetValueOrDefault(figure.outfit) ?? [])
            Put(id);
        return figure;

        void Put(string id) => service.SetDataEquip(figure, service.ConvertItemIdToSkin(id), false);
    }

    /// <summary>Whether a figure can wear something.</summary>
    public static bool Suits(string id, GenderSkin gender, EventMenuData data)
    {
        var own = EventScreens.Manager<PlayfabManager>().PlayerService.ConvertItemIdToSkin(id).gender;
        if (own != GenderSkin.both)
            return own == gender;
        return gender == GenderSkin.male
            ? !data.lsFemaleSpecificSkinId.Contains(id)
            : data.lsFemaleSpecificSkinId.Contains(id) || (!data.lsMaleSpecificSkinId.Contains(id) && id != OnlyMale);
    }
}

namespace Duskhollow;

/// <summary>What the ids of skins tell. They are words with "_" between them: whom it fits, the part that it dresses, a number.</summary>
public static class SkinIds
{
    // the words are the names of the parts
    private static readonly TypeSkin[] allKinds = Enum.GetValues<TypeSkin>();

    extension(Utilities)
    {
        /// <summary>Dresses a character in skins by the words in their ids; the values don't count.</summary>
        public static SkinCharacter ConvertDictToSkin(IReadOnlyDictionary<string, int> skins) => Dress(skins.Keys);

        /// <summary>The same from a list. A character with a face or a hand also gets a body and clothes.</summary>
        public static SkinCharacter ConvertListToSkinCharacter(IEnumerable<string> ids)
        {
            var character = Dress(ids);
            var gendered = character.face != "" ? character.face : character.hand;
            if (gendered == "" || gendered[0] == '?')
                return character;
            if (character.body == "")
                character.body = gendered[0] + "_body_001";
            if (character.outfit == "")
                character.outfit = gendered[0] + "_outfit_000";
            return character;
        }

        /// <summary>The outfit that a player has chosen; an empty one when it isn't there.</summary>
        public static SkinCharacter ConvertEquipToSkin(PlayerEquipment? equipment)
        {
            var (sets, index) = equipment is { sex: 0 } ? (equipment.lsFemaleSet, equipment.femaleSetIndex) : (equipment?.lsMaleSet, equipment?.maleSetIndex ?? 0);
            if (sets?.ElementAtOrDefault(index) is { } set)
                return ConvertDictToSkin(set);
            Log.Error(nameof(ConvertEquipToSkin), "Fail");
            return new();
        }

        /// <summary>The ids of everything that a character wears.</summary>
        public static List<string> ConvertSkinsCharacterToList(SkinCharacter skin) =>
            [.. allKinds.Take(SkinCharacter.PartCount).Select(part => skin[part]).Where(id => !string.IsNullOrEmpty(id))];

        /// <summary>Puts a player's frame, badge, crown and gift points around the picture.</summary>
        public static PlayfabPlayerAvatar ConvertDictToFrame(PlayfabPlayerAvatar? avatar, IReadOnlyDictionary<string, double> items)
        {
            avatar ??= new();
            foreach (var (id, value) in items)
            {
                if (id.Contains("frame")) avatar.frame = id;
                if (id.Contains("badge")) avatar.badge = id;
                if (id.Contains("gift_point")) avatar.gift_point = value;
                if (id.Contains("crown")) avatar.crown = id;
            }

            return avatar;
        }

        /// <summary>Takes the picture over that the service has stored; without one there is the first of the game's own.</summary>
        public static PlayfabPlayerAvatar ConvertServerDataToAvatarData(PlayfabPlayerAvatar? avatar, PlayerAvatarResponseData response)
        {
            avatar ??= new();
            avatar.currentAvatar = response.currentAvatar != "" ? response.currentAvatar : Constant.DEFAULT_AVATAR_ID;
            avatar.lsCustomAvatar = response.lsCustomAvatar;
            return avatar;
        }

        /// <summary>What a skin dresses: the first kind whose word is in the id.</summary>
        public static TypeSkin GetTypeSkin(string id)
        {
            if (id.Count(letter => letter == '_') <= 2)
                foreach (var kind in allKinds)
                    if (id.Contains(kind.ToString()))
                        return kind;
            return TypeSkin.unknown;
        }

        /// <summary>Whether an item is something to wear.</summary>
        public static bool IsSkinReward(string id) => GetTypeSkin(id) is not (TypeSkin.fragment or TypeSkin.unknown);

        /// <summary>The folder in which a skin's template lies.</summary>
        public static string PathPrefabById(string id, GenderSkin gender) => id.Split('_')[0] switch
        {
            var first when first.Contains("fullset") => Constant.PATH_BOTH_SKIN_ITEM,
            "f" => Constant.PATH_FEMALE_SKIN_ITEM,
            "m" => Constant.PATH_MALE_SKIN_ITEM,
            _ when id.Contains("background") => Constant.PATH_BOTH_SKIN_ITEM,
            _ => Constant.PATH_BOTH_SKIN_ITEM + (gender == GenderSkin.male ? Constant.PATH_MALE_SKIN_ITEM : Constant.PATH_FEMALE_SKIN_ITEM),
        };

        /// <summary>The icon of a currency.</summary>
        public static string GetCurrencyIconId(string code) => code switch
        {
            "candy" => "candy",
            "GM" => "gem",
            "pearl" => "pearl",
            _ => throw new ArgumentException("Add more currency whenever you need"),
        };
    }

    // an id with two words dresses two parts, and the later one stays
    private static SkinCharacter Dress(IEnumerable<string> ids)
    {
        var character = new SkinCharacter();
        foreach (var id in ids)
            foreach (var part in allKinds.Take(SkinCharacter.PartCount))
                if (id.Contains(part.ToString()))
                    character[part] = id;
        return character;
    }
}

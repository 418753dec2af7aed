namespace Duskhollow;

public static partial class Utilities
{
    /// <summary>Dresses a character in skins by the words in their ids; the values don't count.</summary>
    public static SkinCharacter ConvertDictToSkin(IReadOnlyDictionary<string, int> skins)
    {
        var character = new SkinCharacter();
        foreach (var id in skins.Keys)
        {
            if (id.Contains("hat")) character.hat = id;
            if (id.Contains("beard")) character.beard = id;
            if (id.Contains("face")) character.face = id;
            if (id.Contains("body")) character.body = id;
            if (id.Contains("outfit")) character.outfit = id;
            if (id.Contains("hand")) character.hand = id;
            if (id.Contains("pet")) character.pet = id;
            if (id.Contains("wing")) character.wing = id;
            if (id.Contains("glasses")) character.glasses = id;
            if (id.Contains("tattoo")) character.tattoo = id;
            if (id.Contains("earrings")) character.earrings = id;
            if (id.Contains("necklet")) character.necklet = id;
            if (id.Contains("mouthacc")) character.mouthacc = id;
            if (id.Contains("tombstone")) character.tombstone = id;
            if (id.Contains("background")) character.background = id;
        }

        return character;
    }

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
        avatar.currentAvatar = response.currentAvatar != "" ? response.currentAvatar : "avatar_1";
        avatar.lsCustomAvatar = response.lsCustomAvatar;
        return avatar;
    }
}

/*
 * Fits the picture chooser of the base class to a clan: it supplies the clan's pictures and
 * current avatar, and sends registering and wearing through the clan calls of Api. Both calls
 * return the error text, and OnWorn tells the clan world of the change.
 */
namespace Duskhollow;

/// <summary>Gives the clan another picture: one of the game's, or an own one that it pays for.</summary>
public sealed class ClanChangeAvatarPopup : ChoosePicturePopup
{
    private const int BuiltIn = 8;

    private PlayfabPlayerAvatar clanAvatar = new();

    protected override PlayfabPlayerAvatar Avatar => clanAvatar;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Without clan info the empty avatar stays, so Avatar is not null.
        clanAvatar = ClanScreens.World.clanInfo?.clanAvatar ?? clanAvatar;
        SetUpPictures(Enumerable.Range(1, BuiltIn).Select(static number => $"avatar_clan_{number}"), "CHANGE_CLAN_AVATAR_INFO");
        var rows = new MixedRows();
        rows.AddInRows(_avatarRowView, Choices, VIEW_PER_ROW, (row, some) => row.SetData(some, OnAvatarViewSelected));
        _scroller.Owner = rows;
    }

    /// <summary>
    /// The price is set against the clan's gem fund, or 0 when no clan is known.
    /// </summary>
    protected override void AskToPay(AvatarInfo choice, Action uploaded) => _confirmUploadPopup.SetClanData(choice, uploaded, ClanScreens.World.clanInfo?.gemFund ?? 0);

    protected override async Task<string> Register(string path) => (await Api.ExcuteClanAvatar(path)).error;

    protected override async Task<string> Wear(string id, string path) => (await Api.ChangeClanAvatar(id, path)).error;

    protected override void OnWorn() => ClanScreens.World.NotifyInfoChange();
}

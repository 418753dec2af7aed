/*
 * Supplies the steps for pictures that the rest of the popup calls upon: asking to pay,
 * registering an upload and wearing a picture. Wear returns an error text, or an empty one for
 * success, and OnWorn tells the listeners.
 */
namespace Duskhollow;

// The player's picture: one of the game's, or an own one.
public sealed partial class ChangeAvatarPopup
{
    private const int BuiltIn = 24;

    protected override PlayfabPlayerAvatar Avatar => Admin.playerData.avatar;

    protected override bool IsChoosing => _currentTab == AvatarTab.Avatar;

    protected override void AskToPay(AvatarInfo choice, Action uploaded) => _confirmUploadPopup.SetData(choice, uploaded);

    protected override async Task<string> Register(string path) => (await Api.ApplyAvatarForValidate(path)).error;

    protected override async Task<string> Wear(string id, string path)
    {
        var response = await Api.ChangeAvatar(id, path);
        if (response.HasError)
            return response.error;
        // Changed only after the service has accepted; a path wins over the id, and both copies of
        // the player data are kept alike.
        _playerData.avatar.currentAvatar = Avatar.currentAvatar = path != "" ? path : id;

        // an own picture has cost something
        await Playfab.PlayerService.LoadDataAdmin();
        return "";
    }

    protected override void OnWorn()
    {
        OnItemChanged?.Invoke(AvatarTab.Avatar);
        _checkRefreshTokenAction?.Invoke();
    }
}

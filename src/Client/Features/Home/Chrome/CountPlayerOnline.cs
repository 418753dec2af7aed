/*
 * Copies the figures held by PlayerCountSystem into whichever of the two texts the template
 * provides, and makes the whole box transparent while the total is zero. One method does the
 * drawing. It runs on activation, on OnUpdateUserOnline while the component is active, and on a
 * change of language, because the word for players is translated.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Shows how many players are online, on all servers or on the player's own.</summary>
public sealed class CountPlayerOnline : Component
{
    [FromTemplate(Optional = true)] private Text? countPlayerOnlineTxt;
    [FromTemplate(Optional = true)] private Text? countPlayerCountryTxt;
    [FromTemplate(Optional = true)] private Image? serverImg;
    [FromTemplate(Optional = true)] private bool isShowTextPlayer;

    [Manager] private PlayerCountSystem _playerCountSystem = null!;

    protected override void OnCreate() => this.RegisterListener<OnChangeLanguageSignal>(_ => UpdateOnPlayerOnlineChanged());

    protected override void OnActivated()
    {
        if (serverImg is not null)
            serverImg.Sprite = Assets.GetIcon(DataAdmin.ServerCode);
        _playerCountSystem.OnUpdateUserOnline += UpdateOnPlayerOnlineChanged;
        // The event only tells of later changes, so the figures already held are drawn here.
        UpdateOnPlayerOnlineChanged();
    }

    protected override void OnDeactivated() => _playerCountSystem.OnUpdateUserOnline -= UpdateOnPlayerOnlineChanged;

    private void UpdateOnPlayerOnlineChanged()
    {
        var counts = _playerCountSystem.CountData;
        // before the first answer there is nothing to tell
        Box.Alpha = counts.onlinePlayersTotal > 0 ? 1 : 0;
        var total = $"{counts.onlinePlayersTotal}";
        if (countPlayerOnlineTxt is not null)
            countPlayerOnlineTxt.Value = isShowTextPlayer ? $"{total} {Utilities.GetLocalize("PLAYERS").ToLower(CultureInfo.CurrentCulture)}" : total;
        // A server without an entry of its own shows the total instead.
        if (countPlayerCountryTxt is not null)
            countPlayerCountryTxt.Value = counts.nbOnlineByLanguage.TryGetValue(DataAdmin.ServerCode, out var own) ? $"{own}" : total;
    }
}

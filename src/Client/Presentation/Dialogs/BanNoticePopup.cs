/*
 * Fills a popup with a player's id, the ban's reason and its end, from a ready response or from a
 * dictionary of strings. The dictionary form converts its entries and hands them to the other
 * SetData, which writes the texts and keeps the id for the copy button. OK opens the fanpage link.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Tells a player why and until when their account is banned, and where they can ask for help.</summary>
public sealed class BanNoticePopup : BasePopup
{
    [FromTemplate] private Text _txtId = null!;
    [FromTemplate] private Text _txtReason = null!;
    [FromTemplate] private Text _txtExpired = null!;
    [FromTemplate] private Button _btnCopy = null!;
    [FromTemplate] private Button _btnOk = null!;

    private string id = "";

    public void SetData(IReadOnlyDictionary<string, string>? dictLocalizedBanInfo)
    {
        // Null and an empty dictionary both end in a notice, and the texts stay as they were.
        if (dictLocalizedBanInfo is { Count: > 0 })
            SetData(ConvertToBanResponse(dictLocalizedBanInfo));
        else
            Notices.Show("ban_info_not_found");
    }

    public void SetData(BanResponse banData)
    {
        // Kept without the "Id: " label, so that the clipboard gets the bare id.
        id = banData.user_id;
        _txtId.Value = "Id: " + id;
        // An end given as 10:00 without a zone counts as UTC and reads 12:00 for a player two
        // hours ahead.
        _txtExpired.Value = $"{Utilities.GetLocalize("ban_expired")}: {banData.ban_expired.ToLocalTime().ToString("HH:mm:ss dd/MM/yyyy", CultureInfo.InvariantCulture)}";
        _txtReason.Value = $"{Utilities.GetLocalize("ban_reason")}: {Utilities.GetLocalize(banData.ban_reason)}";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnOk.Clicked += static () => OutsideLink.Open(Utilities.GetFanpageLink());
        _btnCopy.Clicked += () =>
        {
            Game.Current.Platform.Clipboard = id;
            Notices.Show("COPIED");
        };
    }

    // a time without a zone is UTC
    private static BanResponse ConvertToBanResponse(IReadOnlyDictionary<string, string> info) => new()
    {
        user_id = info.GetValueOrDefault("user_id", ""),
        ban_reason = info.GetValueOrDefault("ban_reason", ""),
        ban_expired = DateTime.TryParse(
            info.GetValueOrDefault("ban_expired"),
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var end) ? end : default,
    };
}

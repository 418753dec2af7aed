/*
 * Lists the levels of clans, one row for each, and marks those the player's clan has reached.
 * SetData turns the level settings into ClanLevelRowInfo records, and the scroller passes each one
 * to a ClanLevelInfoItem to draw.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>What each level of a clan allows.</summary>
public sealed class ClanLevelInfoPopup : Component
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<ClanLevelInfoItem> _cellView = null!;
    [FromTemplate] private Button _btnPerks = null!;

    public void SetData()
    {
        // Without the settings the list is left as it was.
        if (GlobalData.Get<ClanLevelSettingsResponse>()?.settings is not { } levels)
            return;
        var reached = ClanScreens.World.clanInfo?.level ?? 0;
        // Levels count from 1 and the index from 0. With level 3 reached, index 2 (level 3) is
        // unlocked, while index 3 (level 4) stays locked because 3 > 3 is false.
        _scroller.Show([.. levels.Select((level, index) => new ClanLevelRowInfo(index + 1, level, reached > index))], static (row, info) => row.SetData(info), _cellView);
    }

    protected override void OnCreate() => _btnPerks.Clicked += static () => Popups.ShowPopup<ClanPertPopup>(UtilityUI.LowPopupContainerTf!);
}

/// <summary>A level of clans, and whether the player's has reached it.</summary>
public sealed record ClanLevelRowInfo(int Level, ClanLevelInfo ClanInfo, bool IsUnlock);

public sealed class ClanLevelInfoItem : CellView
{
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private SceneObject _goLock = null!;
    [FromTemplate] private SKColor _clTextUnlock;

    public void SetData(ClanLevelRowInfo row)
    {
        _txtLevel.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {row.Level}");
        var text = Utilities.GetLocalize(row.Level == ClanScreens.Setting.unlockSpinLevel ? "clan_info_spin" : "clan_info_des");
        // Both texts get the same three values, so a translation may use {0} to {2} but no higher
        // index, which would throw.
        _txtDes.Value = string.Format(CultureInfo.InvariantCulture, text, row.ClanInfo.maxMayor, row.ClanInfo.maxMembers, row.ClanInfo.unlockShop);
        _txtLevel.Color = row.IsUnlock ? _clTextUnlock : SKColors.White;
        _goLock.SetActive(!row.IsUnlock);
    }
}

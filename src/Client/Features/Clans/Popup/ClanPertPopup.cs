/*
 * Shows what the clan's present level grants and lists the higher levels below it. The work is
 * done once in OnCreate, so the popup takes no data from its opener: it reads the level settings
 * from GlobalData and the level from the clan world. Settings up to the present level feed the
 * texts and bonus icons, and those above it become rows of ClanPertLevelItem.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the level of a clan brings its members, and what the next ones will.</summary>
public sealed class ClanPertPopup : BasePopup
{
    private const int Thousand = 1000;

    [FromTemplate] private Text _maxVoiceMic = null!;
    [FromTemplate] private Text _maxDailyGold = null!;
    [FromTemplate] private Text _maxVillager = null!;
    [FromTemplate] private Toggle _unlockVillageShop = null!;
    [FromTemplate] private Toggle _unlockCustomMatch = null!;
    [FromTemplate] private SceneObject _bonuses = null!;
    [FromTemplate] private SceneObject _bonusRoles = null!;
    [FromTemplate] private Pattern<Image> _bonusRoleSample = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<Text> _label = null!;
    [FromTemplate] private Pattern<ClanPertLevelItem> _itemView = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        var levels = (GlobalData.Get<ClanLevelSetting>()?.clanLevelSetting.Values ?? Enumerable.Empty<ClanSetting>()).OrderBy(static setting => setting.level).ToList();
        // A player without a clan sees the popup as for level 1.
        var level = ClanScreens.World.clanInfo?.level ?? 1;
        if (levels.Find(setting => setting.level == level) is { } now)
        {
            _maxVillager.Value = now.maxMembers.ToString(CultureInfo.InvariantCulture);
            // The setting counts in thousands, so 1.5 becomes 1500. Rounding comes before the cast
            // because the cast cuts off decimals, and a product of 1499.9999 would otherwise lose
            // one.
            _maxDailyGold.Value = "+ " + Utilities.FormatNumberWithCommas((int)Math.Round(now.bonusMaxDailyGold * Thousand));
            _maxVoiceMic.Value = now.maxVoiceMic.ToString(CultureInfo.InvariantCulture);
            _unlockVillageShop.Choose(true);
            _unlockCustomMatch.Choose(true);
        }

        // Bonuses of lower levels are shown along with the present one: a clan at level 3 with
        // bonuses at levels 2 and 3 gets two icons.
        var bonuses = levels.FindAll(setting => setting.level >= 1 && setting.level <= level && setting.bonusGold > 0);
        _bonuses.SetActive(bonuses.Count > 0);
        foreach (var bonus in bonuses)
        {
            var role = _bonusRoleSample.Copy(_bonusRoles);
            role.Sprite = Assets.GetIcon("role/" + bonus.roleBonusGold.ToLowerInvariant());
            // The bonus is a fraction: 0.05 is shown as 5% and 0.125 as 12.5%. The icon's template
            // must hold at least one Text, or the index throws.
            role.Object.FindAll<Text>(inactive: true)[0].Value = string.Create(CultureInfo.InvariantCulture, $"{bonus.bonusGold * 100:0.##}%");
        }

        var rows = new MixedRows().Add(_label, static _ => { });
        // The label is always the first row, and the levels follow in rising order because the
        // list was sorted above.
        foreach (var next in levels.Where(setting => setting.level > level))
            rows.Add(_itemView, row => row.SetData(next));
        _scroller.Owner = rows;
    }
}

/// <summary>What a higher level of the clan brings.</summary>
public sealed class ClanPertLevelItem : Component
{
    [FromTemplate] private Text _levelTxT = null!;
    [FromTemplate] private Text _pertNameTxt = null!;
    [FromTemplate] private Text _pertDesTxt = null!;

    public void SetData(ClanSetting setting)
    {
        _levelTxT.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {setting.level}");
        // The keys are built from the number, so level 4 looks up CLAN_PERT_NAME_LEVEL_4. A new
        // level needs both a name and a description under such keys.
        _pertNameTxt.Value = Utilities.GetLocalize(string.Create(CultureInfo.InvariantCulture, $"CLAN_PERT_NAME_LEVEL_{setting.level}"));
        _pertDesTxt.Value = Utilities.GetLocalize(string.Create(CultureInfo.InvariantCulture, $"CLAN_PERT_DESCRIPTION_LEVEL_{setting.level}"));
    }
}

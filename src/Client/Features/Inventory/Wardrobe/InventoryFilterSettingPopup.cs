/*
 * Binds seven toggles to one InventoryFilterSetting that the caller owns and that is written in
 * place with each change. SetData stores it and brings the toggles in line with it. Apply passes
 * it to the callback and closes, while clear resets it, passes it on and leaves the popup open.
 */
namespace Duskhollow;

/// <summary>Asks what the wardrobe shall list. It changes the wardrobe's own wishes, so what isn't applied counts from the next list on.</summary>
public sealed class InventoryFilterSettingPopup : BasePopup
{
    [FromTemplate] private Toggle _toggleClan = null!;
    [FromTemplate] private Toggle _toggleBattlePass = null!;
    [FromTemplate] private Toggle _toggleEvent = null!;
    [FromTemplate] private Toggle _toggleZodiac = null!;
    [FromTemplate] private Toggle _toggleOwned = null!;
    [FromTemplate] private Toggle _toggleNotOwned = null!;
    [FromTemplate] private Toggle _togglePriceDescending = null!;
    [FromTemplate] private Button _btnApply = null!;
    [FromTemplate] private Button _btnClear = null!;

    private InventoryFilterSetting _setting = new();
    private Action<InventoryFilterSetting>? _cbApplyFilter;

    public void SetData(InventoryFilterSetting inventoryFilterSetting, Action<InventoryFilterSetting>? cbApplyFilter)
    {
        (_setting, _cbApplyFilter) = (inventoryFilterSetting, cbApplyFilter);
        SetToggleValue();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // These handlers read _setting when they run, not when they are attached, so they write to
        // whichever setting SetData stored last.
        _toggleClan.Changed += on => _setting.IncludeClan = on;
        _toggleBattlePass.Changed += on => _setting.IncludeBattlePass = on;
        _toggleEvent.Changed += on => _setting.IncludeEvent = on;
        _toggleZodiac.Changed += on => _setting.IncludeZodiac = on;
        _togglePriceDescending.Changed += on => _setting.SortByPriceDescending = on;

        // one of the two stays on, or nothing would be left
        _toggleOwned.Changed += on =>
        {
            _setting.IncludeOwnedSkin = on;
            // With only owned chosen, turning it off chooses not-owned instead; the handler below
            // mirrors this.
            if (!on && !_toggleNotOwned.Chosen)
                _toggleNotOwned.Chosen = true;
        };
        _toggleNotOwned.Changed += on =>
        {
            _setting.IncludeNotOwnedSkin = on;
            if (!on && !_toggleOwned.Chosen)
                _toggleOwned.Chosen = true;
        };
        _btnApply.Clicked += BtnApplyFilter_OnClicked;
        _btnClear.Clicked += BtnClearFilter_OnClicked;
    }

    private void SetToggleValue()
    {
        _toggleClan.Choose(_setting.IncludeClan);
        _toggleBattlePass.Choose(_setting.IncludeBattlePass);
        _toggleEvent.Choose(_setting.IncludeEvent);
        _toggleZodiac.Choose(_setting.IncludeZodiac);
        _toggleOwned.Choose(_setting.IncludeOwnedSkin);
        _toggleNotOwned.Choose(_setting.IncludeNotOwnedSkin);
        _togglePriceDescending.Choose(_setting.SortByPriceDescending);
    }

    private void BtnApplyFilter_OnClicked()
    {
        // A setting that isn't dirty is not passed on, so the caller neither lists nor saves
        // anything; the popup closes either way.
        if (_setting.IsDirty())
            _cbApplyFilter?.Invoke(_setting);
        Hide();
    }

    private void BtnClearFilter_OnClicked()
    {
        _setting.Reset();
        // Reset changes only the setting, so the toggles have to be brought in line by hand.
        SetToggleValue();
        _cbApplyFilter?.Invoke(_setting);
    }
}

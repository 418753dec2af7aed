using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Rooms;

public sealed class RoomRuleTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Changed_rules_are_thrown_away_only_on_purpose(bool change)
    {
        using var session = new SessionBed();
        session.Settle();
        var rules = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<RoomSettingPopup>(UtilityUI.LowPopupContainerTf!);
        rules.Init(new() { room_name = "Frogs", room_number = "41943", setting_max_player = 8, dict_role = new() { ["Zazovuda"] = 2, ["Villager"] = 6 } }, 1);
        session.Bed.Run(1);
        if (change)
            session.Bed.Tap("_btnAddPlayer");
        session.Bed.Press(Key.Escape);
        session.Bed.Run(1);
        Assert.Equal(change, rules.Exists());
        Assert.Equal(change ? [Utilities.GetLocalize("CONFIRM_DROP_RULES")] : [], session.Messages);
        if (!change)
            return;
        session.Bed.Tap("okBtn");
        session.Bed.Run(1);
        Assert.False(rules.Exists());
    }
}

/*
 * Checks three pieces of the clan code without a server: the rules for a new clan, the order of
 * the clan's bag, and the clearing of its chat. The first two call static methods of the view
 * controllers with data built on the spot; the chat test takes its database from the running game,
 * which the constructor starts through the TestBed and Dispose ends.
 */
namespace Duskhollow.Client.Tests.Clans;

public sealed class ClanRulesTests : IDisposable
{
    private readonly TestBed bed = new();

    public ClanRulesTests() => bed.StartGame();

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// The rows sit on both sides of each limit: 500 gems pass and 499 don't, "Owls" passes and
    /// "Owl" is too short, "Hoo!" passes and "Hoo" doesn't. Where everything is empty the name is
    /// reported first.
    /// </summary>
    [Theory]
    [InlineData("Owls", "Hoo!", "owls", 500, null)]
    [InlineData("Owls", "Hoo!", "owls", 499, "NOT_ENOUGH_GEM")]
    [InlineData("Owl", "Hoo!", "owls", 500, "TheNameShort")]
    [InlineData("", "", "", 500, "EnterName")]
    [InlineData("Owls", "Hoo", "owls", 500, "TheDescriptionShort")]
    [InlineData("Owls", "Hoo!", "", 500, "input_nickname")]
    public void A_new_clan_has_a_name_some_words_and_its_price(string name, string about, string nickname, int gems, string? fault) =>
        Assert.Equal(fault, ClanCreateViewController.Fault(new Clan { clanName = name, description = about, nickname = nickname }, isEdit: false, gems));

    [Fact]
    public void The_bag_shows_what_can_be_used_by_its_kind()
    {
        // Now counts seconds and "expired" milliseconds: 999000 is over, while 1000000, the very
        // moment, still lasts.
        const long Now = 1000;
        var inventory = new ClanInventory
        {
            inventory =
            [
                Thing("badge", BagItemType.CLAN_BADGE), Thing("tag", BagItemType.CLAN_TAG), Thing("odd", "Odd"), Thing("frame", BagItemType.CLAN_FRAME),
                Thing("over", BagItemType.CLAN_TAG, ends: (Now - 1) * 1000), Thing("lasts", BagItemType.CLAN_TAG, ends: Now * 1000), Thing("gone", BagItemType.CLAN_GIFT_BOX, uses: 0),
            ],
        };
        // Tags come first, then frames, badges and unknown kinds; "over" and the used-up "gone"
        // drop out. The default frame is added even when there is no inventory.
        Assert.Equal(["tag", "lasts", "frame", "frame_clan_default", "badge", "odd"], ClanInventoryViewController.ItemsOf(inventory, Now).Select(static item => item.itemId));
        Assert.Equal(["frame_clan_default"], ClanInventoryViewController.ItemsOf(null, Now).Select(static item => item.itemId));

        static ItemInstance Thing(string id, string type, long ends = 0, int uses = 1) =>
            new() { ItemId = id, ItemClass = type, RemainingUses = uses, CustomData = ends == 0 ? null : new() { ["expired"] = ends.ToString(System.Globalization.CultureInfo.InvariantCulture) } };
    }

    [Fact]
    public void Whoever_leaves_a_clan_keeps_nothing_of_its_chat()
    {
        var chat = GameInstaller.Instance.GetManager<ClanWorld>().clanChatDatabase;
        chat.InsertData("1", "mira", "Mira", "Hoo!", ClanRole.Member, RowChatClanType.Other, "", DateTime.Now);
        Assert.Equal("Hoo!", Assert.Single(chat.GetListChatClan(null, 10)!).Message);
        chat.DeleteAllClanMessage();
        Assert.Empty(chat.GetListChatClan(null, 10)!);
    }
}

/*
 * Checks how the setting records behave when the service's JSON is incomplete, odd or absent. Most
 * tests build a record, by reading JSON or with its constructor, and compare single values with
 * the built-in ones. bed.Lines shows whether a fallback was silent or logged, and that difference
 * is part of what is checked.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class SettingTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void What_the_service_leaves_out_keeps_its_built_in_value()
    {
        // The JSON sets one value deep inside hub, and its neighbours such as pingIntervalInMs =
        // 5000 must survive. The empty dictionary, in contrast, replaces the built-in entries,
        // hence the count of 0. The section named toggle fills toggleSetting.
        var setting = Utilities.DeserializeObject<ClientSetting>("""
            {"technicalSetting":{"maxRetryWhenApiFailed":5,"dictSpecialApiRequestTimeOutInSecond":{},"gameplay":{"hub":{"reconnectMaxRetry":2}}},"toggle":{"qbtShouldEnable":true}}
            """)!;
        var technical = setting.technicalSetting;
        Assert.Equal((5, 2, 1000, 0), (technical.maxRetryWhenApiFailed, technical.backoffCoefficient, technical.firstRetryIntervalInMilliseconds, technical.dictSpecialApiRequestTimeOutInSecond.Count));
        Assert.Equal((2, 5000, 100), (technical.gameplay.hub.reconnectMaxRetry, technical.gameplay.hub.pingIntervalInMs, technical.gameplay.chatCharacterLimit));
        Assert.Equal((true, true), (setting.toggleSetting.qbtShouldEnable, setting.toggleSetting.isEnableZodiacShop));
        Assert.Equal([RoleCode.Inspector], setting.lsRoleCodeHideInCustomMode);
        Assert.Empty(bed.Lines);
    }

    [Fact]
    public void All_built_in_values_survive_being_written_and_read()
    {
        var text = Utilities.SerializeObject(new ClientSetting());
        // Comparing the written texts covers nested values too. A list whose items were added to
        // the built-in ones on reading would come out longer and fail here.
        Assert.Equal(text, Utilities.SerializeObject(Utilities.DeserializeObject<ClientSetting>(text)));
        Assert.Empty(bed.Lines);
    }

    [Fact]
    public void A_colour_that_is_none_is_told_once_and_keeps_its_alpha()
    {
        // Five digits make no colour. The value is read twice but logged once, and the alpha still
        // applies: 0.5 * 255 = 127.5, which becomes 128.
        var colour = Utilities.DeserializeObject<ColorItemData>("""{"colorHex":"#12345","colorAlpha":0.5}""")!;
        Assert.Equal((128, 128), (colour.colorValue.Alpha, colour.colorValue.Alpha));
        Assert.Equal(["Error ColorItemData: Can not convert hex=#12345 to color"], bed.Lines);
        Assert.Equal(new SkiaSharp.SKColor(0x24, 0x79, 0x76), new HighlightPlayerMentionData().mentionBgDayColor.colorValue);
        // The last pair of digits is ignored: the expected colour has the default alpha of 255,
        // not 0x44.
        Assert.Equal(new SkiaSharp.SKColor(0x11, 0x22, 0x33), new ColorItemData("#11223344").colorValue);
        Assert.Equal(SkiaSharp.SKColors.Red, new ColorItemData("red").colorValue);
    }

    [Fact]
    public void Hosts_and_links_are_those_of_this_edition()
    {
        var links = new CommunityLinkSetting();
        // JP has no link of its own and falls back to the EN one. With EN removed as well, the
        // answer is an empty text and not an exception.
        Assert.Equal(links.GetGroupFacebookLink("EN"), links.GetGroupFacebookLink("JP"));
        Assert.NotEqual(links.GetGroupFacebookLink("EN"), links.GetGroupFacebookLink("VI"));
        links.dictGroupFacebook[Deployment.MainEdition].Remove("EN");
        Assert.Equal("", links.GetGroupFacebookLink("JP"));
        Assert.Equal(2, new ProxyHostSetting().GetListProxyHost().Count);
        // An empty name gives an empty list without a log line, whereas an unknown name and an
        // empty dictionary each log one, which makes the two lines counted at the end.
        Assert.Empty(new HubTechnicalSetting().GetListProxyHost(""));
        Assert.Empty(bed.Lines);
        Assert.Empty(new HubTechnicalSetting().GetListProxyHost("red"));
        Assert.Empty(new ProxyHostSetting { dictProxyHostByEnv2 = [] }.GetListProxyHost());
        Assert.Equal(2, bed.Lines.Count);
    }

    /// <summary>
    /// The list holds one group, so 1 lies just past its end and -1 just before its start. Both
    /// give null.
    /// </summary>
    [Theory]
    [InlineData(0, "a")]
    [InlineData(1, null)]
    [InlineData(-1, null)]
    public void The_roles_of_the_week(int index, string? role) =>
        Assert.Equal(role, new WeeklyRoleGroupSetting { currentRoleGroupIndex = index, lsWeeklyRoleGroup = [new() { lsRole = ["a"] }] }.GetCurrentRoleGroup()?.lsRole[0]);

    [Fact]
    public void Single_records()
    {
        // An emoji without a replacement name comes back unchanged.
        Assert.Equal(("EmojiThaEm", "EmojiKiss"), (new EmojiIngameSetting().GetEmojiWolfMemeName("EmojiZazovuda3"), new EmojiIngameSetting().GetEmojiWolfMemeName("EmojiKiss")));
        // The amounts are read from GL and GM. The JSON's own Gold entry of 9 must not override
        // the 500.
        Assert.Equal((500, 5), Utilities.DeserializeObject<DailyLoginReward>("""{"Day":1,"GL":500,"GM":5,"Gold":9}""") is { } day ? (day.Gold, day.Gem) : default);
        // The new id wins unless it is empty.
        Assert.Equal(("new", "old"), (new QuestStatus { _questId = "old", _questIdNew = "new" }.questId, new QuestStatus { _questId = "old", _questIdNew = "" }.questId));
    }
}

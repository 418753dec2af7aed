/*
 * Checks how Utilities and its neighbours turn values into texts and back: short numbers, filled
 * places, names, addresses, links and conversions. Most tests are a table of inputs and expected
 * results. Others go through state that outlives one call, namely the stored options, the chosen
 * language and the link last handed to the platform. The culture of the thread is made invariant
 * before each test and put back afterwards, because number formats would otherwise follow the
 * machine.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.Client.Tests.Core;

public sealed class TextTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly CultureInfo culture = CultureInfo.CurrentCulture;

    /// <summary>
    /// The field above has been set by now, since field initializers run before the constructor
    /// body, so Dispose gets the machine's culture back.
    /// </summary>
    public TextTests() => CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

    public void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        bed.Dispose();
    }

    /// <summary>
    /// The unit is chosen before rounding: 999999 is still under a million, so 999.999 thousand
    /// becomes 1000K and not 1M. Negative numbers are left whole.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(-5000, "-5000")]
    [InlineData(1000, "1K")]
    [InlineData(1500, "1.5K")]
    [InlineData(1234567, "1.2M")]
    [InlineData(999999, "1000K")]
    [InlineData(int.MaxValue, "2.1B")]
    public void Large_numbers_are_shortened(long number, string text) => Assert.Equal(text, Utilities.FormatNumberWithSuffix(number));

    /// <summary>
    /// Places may count from 0 or from 1. An empty second value leaves its place standing, while an
    /// empty first one before a filled second is put in as nothing. A Latin name gets a space
    /// before Thai letters, a Thai name gets none.
    /// </summary>
    [Theory]
    [InlineData("{0} and {1} and {0}", "a", "", "a and {1} and a")]
    [InlineData("{1} and {2}", "a", "", "a and {2}")]
    [InlineData("{1} and {2}", "", "b", " and b")]
    [InlineData("{0}อยู่ร่วมกับ{1}ไม่ได้", "Zazovuda", "นายพราน", "Zazovuda อยู่ร่วมกับนายพรานไม่ได้")]
    public void Values_go_into_numbered_places(string text, string first, string second, string filled) =>
        Assert.Equal(filled, Utilities.GetLocalizeParameter(text, first, second));

    /// <summary>
    /// A value that is a text key is translated, an ISO date is written day first, and anything
    /// else goes in as it is. A place without a value, here {left}, stays.
    /// </summary>
    [Fact]
    public void Values_go_into_named_places_as_texts_dates_or_themselves() =>
        Assert.Equal($"{Utilities.GetLocalize("NOTICE")} 24/12/2030 Mira {{left}}", Utilities.GetLocalizeWithParam("{a} {b} {c} {left}",
            new Dictionary<string, string> { ["a"] = "NOTICE", ["b"] = "2030-12-24T10:00:00", ["c"] = "Mira" }));

    [Theory]
    [InlineData("a@b.example", true)]
    [InlineData("Mira <a@b.example>", false)]
    [InlineData(" a@b.example", false)]
    [InlineData("a@", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void A_mail_address_is_one_and_nothing_more(string? text, bool valid) => Assert.Equal(valid, Utilities.IsEmailValid(text));

    /// <summary>
    /// The limit counts UTF-16 units. The wolf takes the fifth and sixth, so a cut at five would
    /// split it, and it is left out whole.
    /// </summary>
    [Theory]
    [InlineData("Miras", "Miras")]
    [InlineData("Mirabel", "Mirab...")]
    [InlineData("Wil 🐺 West", "Wil ...")]
    public void Names_are_cut_between_letters(string name, string cut) => Assert.Equal(cut, Utilities.SubString(name, 5));

    [Fact]
    public void Markup_goes_out_of_names()
    {
        var pattern = new ChatMessageRowSetting().regexToCheckDisplayname;
        Assert.Equal("Mira", Utilities.GetDisplayNameAfterRemoveColorHtml("<color=#FF0000><b>Mira</b></color>", pattern));
        Assert.Equal("a < b", Utilities.RemoveRichTextTag("<i>a</i> < b"));
        // A pattern that can't be compiled gives an expression that doesn't match here, instead of
        // an exception.
        Assert.DoesNotMatch(RegexFileManager.CreateRegexFromPattern("/[/i"), "[");
        Assert.Matches(RegexFileManager.CreateRegexFromPattern("/ab+/i"), "xABB");
    }

    [Fact]
    public void Popups_that_nobody_wants_to_see_again_are_remembered_by_name()
    {
        Utilities.SaveDontShowAgainOption("A", true);
        Utilities.SaveDontShowAgainOption("B", true);
        Utilities.SaveDontShowAgainOption("A", false);
        // The stored text is a list with a semicolon before each name, and switching A off takes
        // its semicolon along.
        Assert.Equal((false, true, ";B"), (Utilities.IsEnableDontShowAgain("A"), Utilities.IsEnableDontShowAgain("B"), DataManager.GetString("DontShowAgain")));
    }

    [Fact]
    public void A_language_that_the_game_has_is_spoken_from_now_on()
    {
        var told = new List<OnChangeLanguageSignal>();
        var button = bed.Thing.Add<SetLanguage>();
        button.RegisterListener<OnChangeLanguageSignal>(told.Add);
        button.language = "xx";
        button.OnClick();
        button.language = "vi-VN";
        button.OnClick();
        button.RemoveListener<OnChangeLanguageSignal>(told.Add);
        // The unknown "xx" raises no signal, so one for Vietnamese is all that is heard.
        Assert.Equal([new OnChangeLanguageSignal("vi-VN")], told);
        Assert.Equal("Thông báo", Utilities.GetLocalize("NOTICE"));
        // Changes the texts without touching the stored choice, which Restore then has to bring
        // back.
        Content.Current.Texts.Use("en");
        SetLanguage.Restore();
        Assert.Equal("vi", Utilities.Language);
        Assert.Equal("no such key", Utilities.GetLocalize("no such key"));
    }

    [Theory]
    [InlineData("en", "", "6 Percy", "6 Percy and 7 Ada", "6 Percy, 7 Ada and 8 Kit")]
    [InlineData("vi", "", "6 Percy", "6 Percy và 7 Ada", "6 Percy, 7 Ada và 8 Kit")]
    [InlineData("th", "", "6 Percy", "6 Percy และ 7 Ada", "6 Percy, 7 Ada และ 8 Kit")]
    public void Names_are_told_in_words(string language, params string[] told)
    {
        Content.Current.Texts.Use(language);
        string[] names = ["6 Percy", "7 Ada", "8 Kit"];
        // Counts 0 to 3 are compared in turn, so no names give an empty text, and the word for
        // "and" stands before the last name only.
        Assert.Equal(told, Enumerable.Range(0, 4).Select(count => Utilities.InWords(names[..count])));
    }

    /// <summary>
    /// An address without a scheme gets https, even where a port follows the host and "a.example:"
    /// could be read as a scheme. Schemes other than http and https are refused, and then nothing
    /// reaches the platform. The slash after a bare host comes from normalizing.
    /// </summary>
    [Theory]
    [InlineData(" duskhollow.example/a ", "https://duskhollow.example/a")]
    [InlineData("http://a.example", "http://a.example/")]
    [InlineData("a.example:8080/b", "https://a.example:8080/b")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("mailto:a@b.example", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("", null)]
    public void Only_web_addresses_leave_the_game(string address, string? opened)
    {
        Assert.Equal(opened is not null, OutsideLink.Open(address));
        Assert.Equal(opened, bed.Game.Platform.OpenedLink);
    }

    [Fact]
    public void A_mail_begins_in_the_players_own_program()
    {
        Assert.True(OutsideLink.Mail("help@village.example", "Hi & bye"));
        // The ampersand has to be escaped, or the subject would end there and a new field begin.
        Assert.Equal("mailto:help@village.example?subject=Hi%20%26%20bye&body=", bed.Game.Platform.OpenedLink);
    }

    [Fact]
    public void Conversions()
    {
        // Fractions are cut towards zero, commas are skipped, and a number too large for an int
        // stops at its maximum. Text that is no number gives the constant for failure.
        Assert.Equal((12, -12, 1200, Constant.FailConvertNumber, int.MaxValue), (Int("12.9"), Int("-12.9"), Int("1,200"), Int("x"), Int("1e20")));
        // Half of 255 is 127.5, which is cut to 127. The second form carries the alpha as its last
        // two digits, 128 being 80.
        Assert.Equal(("#FF7F00", "FF7F0080", 127), (Utilities.ToRGBHex(new(255, 127, 0)), Utilities.GetColorHex(new(255, 127, 0, 128)), Utilities.ToByte(0.5f)));
        Assert.True(Utilities.EnumTryParseStrict<BattleType>("rank", true, out _));
        // Enum.TryParse would take any number, so the strict form has to refuse one that names no
        // member.
        Assert.False(Utilities.EnumTryParseStrict<BattleType>("99", true, out _));
        Assert.Matches(new Regex("^[A-Za-z0-9_-]{22}$"), Tool.GenerateUniqueId());
        // The statuses from 200 to 299 are no errors, and both ends are checked from either side.
        Assert.Equal((true, false, false, true), (Utilities.IsErrorStatus(199), Utilities.IsErrorStatus(200), Utilities.IsErrorStatus(299), Utilities.IsErrorStatus(300)));

        static int Int(string text) => Utilities.ConvertStringToInt(text);
    }
}

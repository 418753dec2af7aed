/*
 * Runs the downloadable word data of the game against a scripted web server: the bad-word lists,
 * the chat abbreviations and the localized texts. The constructor brings the game up to the login
 * scene and picks the VI lists, since the filter chooses its words by the saved server code. A
 * test then scripts what the server answers, hands a setting with a version and links to a
 * manager, and pumps the game until the returned task ends. After that it reads the result through
 * the same static calls the game uses. Several tests also load the saved copy or repeat a version,
 * to see what is kept and what is asked for again.
 */
namespace Duskhollow.Client.Tests.Session;

public sealed class WordListTests : IDisposable
{
    private readonly ScriptedServer files = new();
    private readonly TestBed bed = new();

    public WordListTests()
    {
        // The code is set only after the login scene shows, so the start of the game is over by
        // the time the tests choose their country.
        FirstScene.Load();
        bed.Until(() => bed.Game.Shows("LoginScene"), "the game has started");
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, "VI");
    }

    public void Dispose()
    {
        // The game goes first, so the server outlives whatever may still be asking it.
        bed.Dispose();
        files.Dispose();
    }

    /// <summary>A list with lines between commas, a text, and what becomes of it.</summary>
    [Theory]
    [InlineData("abc", "xxABCyy", "xxA**yy")]
    [InlineData("abcdefg", "abcdefg", "a******")]
    [InlineData("abcdefghi", "so abcdefghi!", "so a****!")]
    [InlineData("ab,abc", "abc", "a*c")]
    [InlineData("abc,ab", "abc", "a**")]
    [InlineData("q", "quiz", "quiz")]
    [InlineData("a.c", "abc a.c", "abc a**")]
    [InlineData("a b", "ab a b", "ab a**")]
    [InlineData("abc,,", "hello", "hello")]
    public void Bad_words_are_hidden(string list, string text, string shown)
    {
        // Entries arrive with Windows line ends. Were the "\r" left on them, the list "abc,ab"
        // would match only "ab" in "abc" and give "a*c" instead of "a**".
        Send(list.Replace(",", "\r\n"));
        // The first letter stays as typed and the rest become stars: seven letters give six stars,
        // nine give only four. Case is ignored and a dot is a plain dot. At one position the
        // earlier entry wins, so "ab,abc" hides just the "b" of "abc".
        Assert.Equal(shown, BadWordFilterManager.FilterBadWords(text));
        // "quiz" looks unchanged because the entry "q" has nothing after its first letter to hide,
        // yet it must still count as a bad word. Only "hello" is clean, which also shows that the
        // blank lines of "abc,," match nothing.
        Assert.Equal(text != "hello", BadWordFilterManager.CheckBadWords(text));
    }

    [Fact]
    public void Each_server_has_its_own_words()
    {
        Assert.True(BadWordFilterManager.CheckBadWords("đồ chó đẻ"));
        Assert.False(BadWordFilterManager.CheckBadWords("cái lồng đèn trên đĩa"));
        // Nothing has been downloaded here, so changing the saved code alone must switch the
        // words.
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, "PT");
        Assert.False(BadWordFilterManager.CheckBadWords("đồ chó đẻ"));
    }

    [Fact]
    public void A_failed_list_keeps_the_old_one_and_is_asked_for_again()
    {
        // The TH link fails while the VI link delivers, so one setting is half done.
        files.Script = static request => request.Call.Contains("/th") ? Answer.Status(404) : Answer.Status(200, "owl");
        var setting = new FileDownloadBadWorkSetting { version = 7, dictLink = new() { ["TH"] = $"{files.Address}th", ["VI"] = $"{files.Address}vi" } };
        Await(BadWordFilterManager.ProcessNewBadwordSettingFromServer(setting));
        Assert.Equal("o**", BadWordFilterManager.FilterBadWords("owl"));

        // the next start, and a log-out that has forgotten everything
        BadWordFilterManager.LoadLocalBadWordFilterSetting();
        // TH is still listed though its download failed, and EN although the setting never named
        // it: a download replaces single countries, not the whole dictionary.
        Assert.Equal(["EN", "TH", "VI"], GlobalData.Get<BadwordData>()!.dictCountryCodeToListBadword.Keys.Order());
        GlobalData.ClearCache();
        // No load is called after the cache is emptied, so the check has to get the saved words
        // back by itself.
        Assert.True(BadWordFilterManager.CheckBadWords("owl"));

        // The version is still 7. It is fetched again only because TH failed before, and "bat"
        // shows that the new answer is used.
        files.Script = static _ => Answer.Status(200, "bat");
        Await(BadWordFilterManager.ProcessNewBadwordSettingFromServer(setting));
        Assert.True(BadWordFilterManager.CheckBadWords("bat"));
        var asked = files.Received.Count;
        Await(BadWordFilterManager.ProcessNewBadwordSettingFromServer(setting));
        // Now that both countries have arrived, the same version must cause no further request.
        Assert.Equal(asked, files.Received.Count);
    }

    /// <summary>Rules with their tabs as "=", a text, and the text with the full words.</summary>
    [Theory]
    [InlineData(@"/\bbrb\b/i=be right back", "BRB now", "BRB be right back now")]
    [InlineData("/x/=y", "xx", "x yx y")]
    [InlineData("/a/==c", "a", "a c")]
    [InlineData("/a/=b=c", "a", "a c")]
    [InlineData("lol", "lol LOL", "lol lol LOL")]
    [InlineData("/a/=b;/b/=c", "a", "a b c")]
    [InlineData("/(/=b", "a", "a")]
    [InlineData("/(a+)+$/=b", "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa!", "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa!")]
    public void Abbreviations_are_explained(string rules, string text, string explained)
    {
        // Each rule is a line with fields between tabs. The replacement lets a row show them as
        // "=" and ";", so "/a/==c" is a rule with an empty middle field.
        files.Script = _ => Answer.Status(200, rules.Replace('=', '\t').Replace(';', '\n'));
        Await(RegexFileManager.ProcessNewRegexFileSettingFromServer(new() { version = 2, dictlinkRegexPerCountry = new() { ["VI"] = files.Address.ToString() } }));
        // Each match gets a space and the full text behind it, the last field being the one that
        // counts: "b=c" adds "c". Later rules see the work of earlier ones, so "a" becomes "a b"
        // and then "a b c". A pattern that doesn't parse leaves the text alone, and so must
        // "(a+)+$", whose backtracking on a long run of "a" would otherwise take practically for
        // ever.
        Assert.Equal(explained, RegexFileManager.AddFullTextBehindAcronym(text));

        // the same after the next start
        RegexFileManager.LoadLocalRegexFile();
        Assert.Equal(explained, RegexFileManager.AddFullTextBehindAcronym(text));
    }

    [Theory]
    [InlineData("{0}: tap to choose", "{0}: แตะเพื่อเลือก")]
    [InlineData("Someone's own words", "Someone's own words")]
    [InlineData("NO_SUCH_KEY", "NO_SUCH_KEY")]
    public void Sentences_of_the_code_are_translated_too(string sentence, string thai)
    {
        // The English sentence itself serves as the key, and a sentence without a translation
        // comes back as it is.
        Duskhollow.Engine.Content.Current.Texts.Use("th");
        Assert.Equal(thai, Utilities.GetLocalize(sentence));
    }

    [Fact]
    public void New_texts_come_over_the_old_ones_and_stay_when_the_language_changes()
    {
        var sheet = @"Key,Desc,en,vi
NOTICE,""a title, mostly"",\uD83D\uDD14Hear ye\UFFFFFFFF,Nghe \u0111ây
OK,,,";
        files.Script = _ => Answer.Status(200, sheet);
        var setting = new FileDownloadSetting { version = 5, link = files.Address.ToString() };
        Await(LocalizeManager.ProcessNewLocalizeSettingFromServer(setting));
        Assert.Equal((@"🔔Hear ye\UFFFFFFFF", "OK"), (Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("OK")));
        Duskhollow.Engine.Content.Current.Texts.Use("vi");
        Assert.Equal("Nghe đây", Utilities.GetLocalize("NOTICE"));

        // it is here already
        Await(LocalizeManager.ProcessNewLocalizeSettingFromServer(setting));
        Assert.Single(files.Received);

        // The server's answer reads this variable at each request, so the new sheet is what
        // version 6 delivers. Its header lacks both the Key and the vi column.
        sheet = "Name,en\nNOTICE,Broken";
        setting.version = 6;
        Await(LocalizeManager.ProcessNewLocalizeSettingFromServer(setting));
        Assert.Equal("Nghe đây", Utilities.GetLocalize("NOTICE"));
        // The sheet changed no text, but its version is recorded all the same.
        Assert.Equal((6, ""), (DataManager.GetInt(SaveTag.LocalizeVersion), DataManager.GetString(SaveTag.LocalizeData)));
    }

    private void Send(string list)
    {
        files.Script = _ => Answer.Status(200, list);
        Await(BadWordFilterManager.ProcessNewBadwordSettingFromServer(new() { version = 2, dictLink = new() { ["VI"] = files.Address.ToString() } }));
    }

    /// <summary>
    /// Waiting goes through the bed, not by blocking on the task. A failed task counts as completed
    /// too, and GetResult then throws its own exception into the test.
    /// </summary>
    private void Await(Task task)
    {
        bed.Until(() => task.IsCompleted, "the lists are here");
        task.GetAwaiter().GetResult();
    }
}

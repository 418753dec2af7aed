/*
 * Checks what is kept on disk and in memory: preferences, secrets, data files and the global
 * store. To prove that something reached the disk, tests open a second store on the same folder or
 * read the files themselves. Several tests damage the files first and then check what a fresh
 * store makes of them.
 */
using System.Text;

namespace Duskhollow.Client.Tests.Core;

public sealed class StorageTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void Preferences_keep_their_kind_and_outlive_the_program()
    {
        DataManager.SetInt("a", 5);
        DataManager.SetFloat("b", 2);
        DataManager.SetString("c", "Tiếng Việt\n\"");
        DataManager.SetBool("d", true);
        DataManager.SetInt("gone", 1);
        DataManager.DeleteKey("gone");

        // A second store on the same folder sees only what was written to disk. The boolean comes
        // back as the integer 1, and the deleted key yields the default passed in.
        using var again = bed.Reopen();
        Assert.Equal((5, 2f, "Tiếng Việt\n\"", 1, -1), (again.Preferences.GetInt("a"), again.Preferences.GetFloat("b"), again.Preferences.GetText("c"), again.Preferences.GetInt("d"), again.Preferences.GetInt("gone", -1)));
        // Any number other than 0 reads as true, here 5. A text stored under c does not answer for
        // an integer, so the default 9 is returned.
        Assert.Equal((true, true, 9), (DataManager.GetBool("a"), DataManager.GetBool("missing", true), DataManager.GetInt("c", 9)));
    }

    [Fact]
    public void Long_texts_lie_beside_the_small_values_and_go_with_them()
    {
        // The second text differs only by a line break and quotes at its end, so the next round
        // has to replace a long text by a similar one.
        string first = new('ạ', 90_000), second = first + "\n\"b\"";
        var path = Platform.Current.Data.Under("preferences.json");
        var store = Platform.Current.Data.Preferences;
        foreach (var text in (string[])[first, second])
        {
            store.SetText("table", text);
            Assert.Equal(text, store.GetText("table"));
            store.Flush();
            Assert.Equal(text, store.GetText("table"));
            // Another value changes while the same long text is set again, which must neither lose
            // the text nor leave a second copy.
            store.SetInt("a", text.Length);
            store.SetText("table", text);
            store.Flush();
            // The main file stays under 4000 bytes although the text has 90,000 characters, so the
            // text itself must lie elsewhere.
            Assert.InRange(new FileInfo(path).Length, 1, 4000);
            using var again = new DataFolder(Platform.Current.Data.Path);
            Assert.Equal((text, text.Length), (again.Preferences.GetText("table"), again.Preferences.GetInt("a")));
            // In the second round too there is a single file: the one of the replaced text has
            // been removed.
            Assert.Single(Directory.GetFiles(Platform.Current.Data.Under("preferences")));
        }

        store.Delete("table");
        store.Flush();
        Assert.Empty(Directory.GetFiles(Platform.Current.Data.Under("preferences")));
    }

    [Fact]
    public void A_write_that_breaks_off_loses_nothing()
    {
        DataManager.SetInt("a", 1);
        Platform.Current.Data.Preferences.Flush();
        var path = Platform.Current.Data.Under("preferences.json");
        var whole = File.ReadAllText(path);

        // what a crash in the middle leaves behind: half of the new file beside the old one
        File.WriteAllText($"{path}.{Environment.ProcessId}.new", whole[..(whole.Length / 2)]);
        // The half-written file is ignored and the old value is read. Leaving the block must also
        // write the 2, despite the leftover, for the third store to find it.
        using (var again = new DataFolder(Platform.Current.Data.Path))
        {
            Assert.Equal(1, again.Preferences.GetInt("a"));
            again.Preferences.SetInt("a", 2);
        }

        using (var third = new DataFolder(Platform.Current.Data.Path))
            Assert.Equal(2, third.Preferences.GetInt("a"));
    }

    [Fact]
    public void A_damaged_file_is_set_aside_instead_of_overwritten()
    {
        Platform.Current.Data.Preferences.Flush();
        var path = Platform.Current.Data.Under("preferences.json");
        // Cut off in the middle, so it cannot be parsed. The store then answers with defaults and
        // keeps the damaged content under another name.
        File.WriteAllText(path, "{\"int\":{\"a\":1");
        using var again = new DataFolder(Platform.Current.Data.Path);
        Assert.Equal(0, again.Preferences.GetInt("a"));
        Assert.True(File.Exists(path + ".unreadable"));
    }

    [Fact]
    public void Secrets_can_be_read_with_their_key_alone()
    {
        var data = Platform.Current.Data;
        data.Secrets.Set("VlmJWT", "a.very.secret");
        // Read straight after Set without a flush, so a secret has to be written at once.
        var file = File.ReadAllBytes(data.Under("secrets.dat"));
        // Latin1 turns each byte into one character, so the search covers the raw bytes of the
        // file for the value and for its name.
        Assert.DoesNotContain("secret", Encoding.Latin1.GetString(file));
        Assert.DoesNotContain("VlmJWT", Encoding.Latin1.GetString(file));
        if (!OperatingSystem.IsWindows())
            foreach (var name in (string[])["secrets.dat", "secrets.key"])
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(data.Under(name)));

        Assert.Equal("a.very.secret", new SecureStore(data.Under("secrets.dat"), data.Under("secrets.key")).Get("VlmJWT"));
        // One changed bit is enough for the secret to be refused: the store returns null and no
        // altered text.
        file[^1] ^= 1;
        // The copy beside the file goes first, so that a new store has only the changed file to
        // read.
        File.Delete(SafeFile.CopyOf(data.Under("secrets.dat")));
        File.WriteAllBytes(data.Under("secrets.dat"), file);
        Assert.Null(new SecureStore(data.Under("secrets.dat"), data.Under("secrets.key")).Get("VlmJWT"));
    }

    [Fact]
    public void The_global_store_answers_for_exactly_the_type_that_was_stored()
    {
        var told = new List<Type>();
        GlobalData.OnGlobalDataUpdated += told.Add;
        // The value is a Text stored under Box. Listeners are told Box, but Get<Box> gives null
        // because the object is not exactly of that type.
        GlobalData.Set<Box>(new Text());
        GlobalData.Set(new List<string> { "a" });
        // A second value of the same type replaces the first, and listeners are told again.
        GlobalData.Set(new List<string> { "b" });
        GlobalData.OnGlobalDataUpdated -= told.Add;

        Assert.Null(GlobalData.Get<Box>());
        Assert.Equal(["b"], GlobalData.Get<List<string>>());
        Assert.Equal([typeof(Box), typeof(List<string>), typeof(List<string>)], told);
        GlobalData.ClearCache();
        Assert.Null(GlobalData.Get<List<string>>());
    }

    [Fact]
    public void A_data_file_keeps_every_letter()
    {
        Assert.Null(DataSaver.LoadData<LogInfo>("a.txt"));
        DataSaver.SaveData(new LogInfo { lsLog = [new("Chào ☾ ไทย", "", LogKind.Warning, "now")] }, "a.txt");
        Assert.Equal("Chào ☾ ไทย", DataSaver.LoadData<LogInfo>("a.txt")!.lsLog[0].condition);
        // The letters stand in the file as they are and not as escape sequences.
        Assert.Contains("Chào ☾ ไทย", File.ReadAllText(DataSaver.PathOf("a.txt")));
        // The result tells whether there was a file to delete, so the second call returns false.
        Assert.Equal((true, false), (DataSaver.DeleteData("a.txt"), DataSaver.DeleteData("a.txt")));
    }
}

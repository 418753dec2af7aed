/*
 * Loads tab-separated configuration text into one ConfigBodyParts table per test and checks the
 * records, lookups and log lines that result. Most data passes through Load, which puts a header
 * before the lines. The game's own asset is read by path instead. TestBed collects the log lines
 * that are compared.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class TableTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly ConfigBodyParts table = new();

    public void Dispose() => bed.Dispose();

    private void Load(params string[] lines) => table.LoadFromTextAsset("t", string.Join("\r\n", ["header", .. lines]));

    [Fact]
    public void Good_lines_are_read_and_bad_ones_told()
    {
        Load("7\tOne\\ntwo\t hat \t-5\t TRUE \textra", "7\tb\t\t1\t0", "", "x\tb\tHat\t1\t1", "8\tb\t3\t1\t1", "8\tb\tFace\t1\tyes", "9\tc\tface\t1\t1");
        Assert.Equal([("One\ntwo", BodyParts.Hat, -5, true), ("b", BodyParts.Hat, 1, false), ("c", BodyParts.Face, 1, true)],
            table.Records.Select(record => (record.name, record.bodyPart, record.coin, record.enable)));
        Assert.Equal(
            ["Error Load textasset t line 3 error 1,5", "Error Load textasset t line 4 error", "Error Load textasset t line 5 error", "Error Load textasset t line 6 error"],
            bed.Lines);
    }

    [Fact]
    public void Records_are_found_by_their_fields_in_the_order_of_the_file()
    {
        Load("7\ta\tHat\t1\t1", "8\tb\tFace\t1\t0", "7\tc\tHat\t2\t1");
        Assert.Equal("a", table.GetItemById(7)!.name);
        Assert.Equal(["a", "c"], table.GetItemsByCategory(BodyParts.Hat)!.Select(record => record.name));
        // The order of the asked values comes first, then that of the file.
        Assert.Equal(["b", "a", "c"], table.GetRecordsEvent("id", 8, 7)!.Select(record => record.name));
        Assert.Equal(2, table.GetRecordsEvent("id", 7, 7)!.Count);
        Assert.Null(table.GetItemById(1));
        Assert.Null(table.GetRecordsByIndex("none", 1));
        table.Clear();
        Assert.Null(table.GetEnableItems());
    }

    [Fact]
    public void The_games_own_table_is_whole()
    {
        table.LoadFromAssetPath("Configs/ConfigBodyParts");
        Assert.NotEmpty(table.GetEnableItems()!);
        Assert.Empty(bed.Lines);
        new ConfigBodyParts().LoadFromAssetPath("Configs/None");
        Assert.Equal(["Log not found or not readable"], bed.Lines);
    }
}

/*
 * Takes the rewording table row by row: a row's sample line must come unchanged through the rules
 * of the rows above it and be turned by its own rule into exactly the row's third column.
 */
namespace Duskhollow.LocalService.Tests;

/// <summary>The table by which lines are said in plainer words before they are understood.</summary>
public sealed class RewordingTests
{
    [Fact]
    public void Each_row_is_reached_by_its_own_line_and_makes_of_it_what_it_says()
    {
        var data = new ServiceOptions().DataFolder;
        var words = new Vocabulary(data, hasMarks: true);
        var company = new Company(words, ["Me", "Bram", "Ada", "Tib", "Petra"], speaker: 0);
        string[][] rows = [.. TableFile.Read(Path.Combine(data, "talk", "reworded.tsv"))];
        Rewordings[] rules = [.. rows.Select(row => new Rewordings([row], words))];
        Assert.All(rows.Index(), row =>
        {
            var (stage, line, becomes) = (row.Item[0], row.Item[1], row.Item[2]);
            var players = stage is "together" or "called" or "players" ? company : null;
            Assert.NotEqual(line, becomes);
            // A rule higher up that touched the line would keep it from reaching its own row, so
            // the order of rows counts.
            Assert.Equal(line, rules[..row.Index].Aggregate(line, (said, rule) => rule.Apply(stage, said, players)));
            Assert.Equal(becomes, rules[row.Index].Apply(stage, line, players));
        });
    }
}

/*
 * A data folder is filled and closed, one of its files is damaged, and the folder is opened twice
 * more. Both values must be there each time, so whatever file was hit has to be made good from
 * something else in the folder.
 */
namespace Duskhollow.Engine.Tests;

/// <summary>Files that were damaged while the program was off.</summary>
public sealed class DamageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("damage-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData("preferences.json", "cut")]
    [InlineData("preferences.json", "flipped")]
    [InlineData("preferences.json", "empty")]
    [InlineData("secrets.dat", "flipped")]
    [InlineData("secrets.dat", "empty")]
    [InlineData("secrets.key", "longer")]
    [InlineData("secrets.key", "flipped")]
    [InlineData("secrets.key", "empty")]
    public void One_damaged_file_costs_nothing(string name, string damage)
    {
        using (var data = new DataFolder(folder))
        {
            data.Preferences.SetText("who", "Mira");
            data.Secrets.Set("device", "d1");
        }

        var path = Path.Combine(folder, name);
        var content = File.ReadAllBytes(path);
        // "flipped" inverts all bits of the first byte and leaves the length as it was.
        File.WriteAllBytes(path, damage switch
        {
            "cut" => content[..(content.Length / 2)],
            "longer" => [.. content, 1],
            "flipped" => [(byte)(content[0] ^ 0xFF), .. content[1..]],
            _ => [],
        });

        for (var start = 0; start < 2; start++)
        {
            using var again = new DataFolder(folder);
            Assert.Equal(("Mira", "d1"), (again.Preferences.GetText("who"), again.Secrets.Get("device")));
            // The loss is told at the first start only, since by the second the file is whole
            // again. A damaged key is made good without being told.
            Assert.Equal(start == 0 && name != "secrets.key", again.Losses.Any(loss => loss.Name == name && loss.CopyFrom > DateTime.Now.AddMinutes(-5)));
        }

        Assert.True(File.Exists(path + ".unreadable"));
    }
}

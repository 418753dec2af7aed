/*
 * Checks the game's templates as a whole. One test starts the game so that its component types are
 * known, one compares popup classes found by reflection with the template files of the same name,
 * and two build previews in a TestGame of a set screen size and measure them. Offenders are
 * gathered first and compared with an empty text or list at the end, so one run names them
 * together. For covered buttons, the pointer is asked what a press would hit, and Cover decides
 * whether that counts.
 */
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Duskhollow.Client.Tests;

public sealed class TemplateTests
{
    /// <summary>Only the game knows its components, and so whether a template gives them what they need.</summary>
    [Fact]
    public void Every_template_of_the_game_is_without_a_mistake()
    {
        using var bed = new TestBed();
        bed.StartGame();
        Assert.Equal("", string.Join('\n', Content.Current.Templates.CheckAll()));
        // Without this, a content folder that was hardly read would pass, as there would be
        // nothing to find a mistake in.
        Assert.True(Content.Current.Templates.Keys.Count > 500);
    }

    /// <summary>Popups are opened by their class, and found under its name.</summary>
    [Fact]
    public void Every_popup_is_what_its_template_is_called()
    {
        var files = Directory.GetFiles(Path.Combine(ContentFolder.Find(), "templates"), "*.xml", SearchOption.AllDirectories).ToLookup(Path.GetFileNameWithoutExtension);
        var popups = typeof(BasePopup).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BasePopup)) && !type.IsAbstract);
        // A class is reported only if a file of its name has components but not this one. A class
        // without such a file passes, since the lookup gives an empty sequence, and so does a file
        // without any component.
        var others = popups.Select(static type => type.Name).Where(name => files[name].Select(File.ReadAllText).Any(text => text.Contains("component=\"") && !text.Contains($"component=\"{name}\"")));
        Assert.Equal("", string.Join(", ", others));
    }

    /// <summary>What a role can do takes up to four lines, and more in some languages.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Every_role_has_room_on_its_card(string language)
    {
        using var test = new TestGame(ContentFolder.Find(), 1366, 768);
        Content.Current.Texts.Use(language);
        var card = new Previews(Content.Current).Show("MatchRoleCard", test.Game.Root, "long")!;
        var (power, goal) = (Named("_txtAbilityRole"), Named("_txtTargetRole"));
        var cramped = new List<string>();
        foreach (var role in Enum.GetValues<RoleCode>().Select(static role => role.ToString().ToUpperInvariant()).Where(static role => Content.Current.Texts.Find(role + "_ABILITY") is not null))
        {
            (power.Value, goal.Value) = (role + "_ABILITY", role + "_TARGET");
            test.Game.Frame(0);
            test.Game.Frame(0);
            // The two blocks are measured inside this box, so a top below 0 or a bottom beyond its
            // height means overflow: with a height of 300, a bottom at 320 is cramped.
            var rows = power.Outer!.Outer!.Outer!;
            var (top, bottom) = (power.Outer.Outer.Frame.Top, goal.Outer!.Outer!.Frame.Bottom);
            if (top < 0 || bottom > rows.Frame.Height)
                cramped.Add($"{role} {bottom - top}");
        }

        Assert.Empty(cramped);

        Engine.Text Named(string name) => card.FindAll<Engine.Text>().Find(text => text.Object.Name == name)!;
    }

    // what is over, closed or taken, and the ground around a popup, may well lie below something
    private static readonly Regex done = new("Claimed|Lock|Owned|Waiting|Countdown|tap(Out|To)", RegexOptions.IgnoreCase);

    /// <summary>A picture that lies over a button beside it would take its presses.</summary>
    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1366, 768)]
    public void Nothing_lies_over_a_button_but_other_buttons(int width, int height)
    {
        using var test = new TestGame(ContentFolder.Find(), width, height);
        test.Game.Still = true;
        var previews = new Previews(Content.Current);
        var covered = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var key in Content.Current.Templates.Keys)
            foreach (var of in previews.Names(key))
            {
                if (previews.Show(key, test.Game.Root, of == "" ? null : of) is not { } thing)
                    continue;
                test.Game.Frame(0);
                test.Game.Frame(0);
                foreach (var button in thing.FindAll<Button>().Where(static button => button is { Usable: true, Frame: { Width: > 0, Height: > 0 } }))
                {
                    // A point counts only if its press would go elsewhere; of those, the first
                    // real cover is enough to report the button.
                    var over = Points(button).Where(point => test.Game.Pointer.TargetAt(point) != button).Select(point => Cover(test.Game.Pointer.ElementAt(point), button)).FirstOrDefault(static cover => cover is not null);
                    if (over is not null && !done.IsMatch($"{button.Object.Name} {over.Object.Name}"))
                        covered.Add($"{key}: {button.Object.Name} below {over.Object.Name}");
                }

                // Must go before the next preview is shown under the same root, or it could lie
                // over that one's buttons.
                thing.DestroyNow();
            }

        Assert.Equal("", string.Join('\n', covered));

        // Twenty-five points inside the edges: across a width of 60 they stand at 10, 20, 30, 40
        // and 50.
        static IEnumerable<SKPoint> Points(Button button) =>
            from x in Enumerable.Range(1, 5) from y in Enumerable.Range(1, 5) select button.ToScreen(new SKPoint(button.Frame.Width * x / 6, button.Frame.Height * y / 6));
    }

    /// <summary>What lies over a button, in the same box, and does nothing when it is pressed; null for none.</summary>
    private static Box? Cover(Box? hit, Button button)
    {
        // Climbs from the hit element outwards. Meeting the button itself, or something that takes
        // presses, ends the search with null; reaching a neighbour in the button's own box names
        // that neighbour.
        for (var at = hit; at is not null; at = at.Outer)
        {
            if (at == button || at is Button or Field or Scroll || at.Written("touch") == "true")
                return null;
            if (at.Outer == button.Outer)
                return at;
        }

        return null;
    }
}

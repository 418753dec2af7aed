/*
 * Checks how the names in a template's click, change and submit attributes lead to methods of
 * components. Form and Part are the components called; their private methods write to the Told
 * list of Form, where a test reads what ran and with which value. Further tests cover an operation
 * whose task fails and the check that finds unknown names without running them.
 */
namespace Duskhollow.Engine.Tests;

public sealed class OperationTests
{
    public class Form : Component
    {
        public List<string> Told { get; } = [];

        private void Save() => Told.Add("save");

        private void Switch(bool on) => Told.Add($"switch {on}");

        private void Search(string text) => Told.Add($"search {text}");

        private async Task Fail()
        {
            // From here on the exception ends up in the task and not in the call, so it goes
            // unnoticed unless the caller watches the task.
            await Task.Yield();
            throw new InvalidOperationException("broken");
        }
    }

    public sealed class Part : Component
    {
        /// <summary>
        /// The optional parameter doesn't keep a plain click from calling this. It needs a Form
        /// above it, whose list it writes to.
        /// </summary>
        private void Close(Action? done = null) => Object.Above<Form>()!.Told.Add("close");
    }

    [Fact]
    public void Templates_call_the_nearest_component_that_has_the_operation()
    {
        using var screen = new SmallScreen("""
            <Column inset="0" component="Form">
              <Box height="100" component="Part"><Button name="close" inset="0" click="Close" /></Box>
              <Box height="100" component="Part"><Button name="save" inset="0" click="Save" /></Box>
              <Toggle name="flag" height="100" change="Switch" />
              <Field name="words" height="100" submit="Search" />
            </Column>
            """);
        // Part has Close but no Save, so the second click climbs on to Form. "words" is tapped
        // last because the text typed next must go to it.
        foreach (var name in (string[])["close", "save", "flag", "words"])
            screen.Play.Tap(name);
        screen.Play.Type("fox");
        screen.Play.Press(Key.Return);
        Assert.Equal(["close", "save", "switch True", "search fox"], screen.Root.Find<Form>()!.Told);
    }

    [Fact]
    public void An_operation_that_fails_later_is_reported()
    {
        using var screen = new SmallScreen("""<Box inset="0" component="Form"><Button name="it" inset="0" click="Fail" /></Box>""", mayFail: true);
        screen.Play.Tap("it");
        screen.Play.Until(() => screen.Play.Failures.Count > 0, "the failure is told");
        Assert.Equal("broken", screen.Play.Failures[0].Message);
    }

    /// <summary>Templates, and the place of the operation that nobody has.</summary>
    [Theory]
    [InlineData("""<Box component="Form"><Button click="Save" /></Box>""", null)]
    [InlineData("""<Box component="Form"><Button click="Sve" /></Box>""", "1,31")]
    [InlineData("""<Box component="Form"><Button click="Switch" /></Box>""", "1,31")]
    [InlineData("""<Box component="Form"><Toggle change="Switch" /></Box>""", null)]
    [InlineData("""<Box component="Form"><Piece do="Sve" /></Box>""", "1,30")]
    [InlineData("""<Button click="WhoeverUsesIt" />""", null)]
    [InlineData("""<Box component="Form SomethingUnknown"><Button click="Sve" /></Box>""", null)]
    public void An_unknown_operation_is_a_mistake(string template, string? place)
    {
        var folder = Directory.CreateTempSubdirectory("operations").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "templates/all"));
        File.WriteAllText(Path.Combine(folder, "styles.xml"), "<Styles />");
        // Hands its parameter on to a click. A wrong name is reported in Screen.xml, where "do" is
        // written, and not here.
        File.WriteAllText(Path.Combine(folder, "templates/all/Piece.xml"), """<Box component="Part"><Param name="do" /><Button click="{do}" /><Button click="Close" /></Box>""");
        File.WriteAllText(Path.Combine(folder, "templates/all/Screen.xml"), template);
        using var game = new TestGame(folder);
        // Must come before the check, which has to find Form and Part by name to know their
        // methods.
        Content.Current.Components.Add(typeof(OperationTests).Assembly);
        // ToList completes the check while the folder still exists.
        var mistakes = Content.Current.Templates.CheckAll().Where(static mistake => mistake.File == "Screen.xml").ToList();
        Directory.Delete(folder, true);
        // The place is that of the attribute: the Box tag takes 22 characters, "Button" with its
        // bracket and space 8 more, so "click" starts at 31. Switch wants a bool, which a toggle
        // gives and a click doesn't. With no component around, or an unknown one, the name may
        // still be found, so no mistake is told.
        Assert.Equal(place, mistakes.Count == 0 ? null : $"{Assert.Single(mistakes).Line},{mistakes[0].Column}");
    }
}

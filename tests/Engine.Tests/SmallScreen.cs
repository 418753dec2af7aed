using SkiaSharp;

namespace Duskhollow.Engine.Tests;

/// <summary>A game that shows one template, with a content folder of its own.</summary>
internal sealed class SmallScreen : IDisposable
{
    private readonly bool mayFail;
    private readonly string folder = Directory.CreateTempSubdirectory("screen").FullName;

    /// <param name="template">Stands in a box that fills the whole screen of 1080 x 1920.</param>
    /// <param name="mayFail">Whether exceptions of the game are part of the test.</param>
    /// <param name="styles">More for the style sheet.</param>
    /// <param name="files">Further files of the content.</param>
    public SmallScreen(string template, bool mayFail = false, string styles = "", params (string Name, string Text)[] files)
    {
        this.mayFail = mayFail;
        Directory.CreateDirectory(Path.Combine(folder, "templates/all"));
        File.WriteAllText(Path.Combine(folder, "templates/all/Screen.xml"), $"""<Box inset="0">{template}</Box>""");
        File.WriteAllText(Path.Combine(folder, "styles.xml"), $"""<Styles><Color name="Text" value="#FFFFFF" />{styles}</Styles>""");
        foreach (var (name, text) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, name))!);
            File.WriteAllText(Path.Combine(folder, name), text);
        }

        Play = new TestGame(folder);
        Content.Current.Components.Add(typeof(SmallScreen).Assembly);
        Root = Content.Current.Templates.Make("Screen", Play.Game.Root)!;
        Play.Game.Frame(0);
        if (!mayFail)
            Assert.Empty(Content.Current.Mistakes.All);
    }

    public TestGame Play { get; }

    public SceneObject Root { get; }

    public T Get<T>(string name)
        where T : class => Root.Named(name)?.Get<T>() ?? throw new InvalidOperationException($"there is no {name}");

    public void Push(PointerPhase phase, float x, float y) => Play.Game.Push(new InputEvent.Pointer(phase, new SKPoint(x, y)));

    public void Wheel(float x, float y, float notches) => Play.Game.Push(new InputEvent.Wheel(new SKPoint(x, y), 0, notches));

    public void Dispose()
    {
        var failures = Play.Failures;
        Play.Dispose();
        Directory.Delete(folder, true);
        if (!mayFail)
            Assert.Empty(failures);
    }
}

/*
 * Reads the options, starts the game, loads the content and draws either one template or all of
 * them. It exits with 2 for bad arguments, and with 1 for an unknown template or mistakes in the
 * content.
 */
using System.Diagnostics;
using Duskhollow.Engine;
using Duskhollow.Preview;

var options = Options.Read(args);
if (options is null)
{
    Console.Error.WriteLine(Options.Help);
    return 2;
}

var watch = Stopwatch.StartNew();
using var game = new Game();
var content = Content.Load(options.Content);
if (options.Language != "en")
    content.Texts.Use(options.Language);
game.Still = true;
var camera = new Camera(game, content, options);

if (options.All)
{
    Gallery.DrawAll(camera, content, options);
}
else
{
    using var picture = camera.Take(options.Key!, options.Of);
    if (picture is null)
    {
        Console.Error.WriteLine($"no template is called {options.Key}");
        return 1;
    }

    // Slashes in the key become underscores, so that "a/b" needs no folder "a".
    var file = options.Out ?? $"out/preview/{options.Key!.Replace('/', '_')}.png";
    Camera.Save(picture, file);
    Console.WriteLine($"{file}: {picture.Width}x{picture.Height}, {watch.ElapsedMilliseconds} ms");
}

// Listed after drawing, so that mistakes noted meanwhile are included.
foreach (var mistake in content.Mistakes.All)
    Console.WriteLine(mistake);
return content.Mistakes.All.Count == 0 ? 0 : 1;

/*
 * Opens a window on the style gallery, runs it and ends with an exit code: 2 when Launch.Read
 * gives nothing, 1 when a requested picture wasn't taken, otherwise 0.
 */
using Duskhollow;
using Duskhollow.Engine;

if (Launch.Read(args) is not { } launch)
{
    Console.Error.WriteLine(Launch.Help);
    return 2;
}

using var game = new Game();
var content = Content.Load(ContentFolder.Find());
using var window = new Window("Duskhollow", launch.Software, launch.Size);
var photographer = launch is { Shot: { } file, Until: { } name } ? new Photographer(window, game, file, name) : null;
if (photographer is not null)
    window.Framed += photographer.Look;

content.Components.Add(typeof(StyleGallery).Assembly);
StyleGallery.Open(game.Root);
window.Run(game);

if (photographer is null or { Done: true })
    return 0;
Console.Error.WriteLine($"{launch.Until} didn't show within a minute.");
return 1;

/*
 * Turns the command line into settings for drawing one template or all of them. Read starts from
 * the defaults of the properties and overwrites them argument by argument; the private setters
 * leave the result fixed for its users. It answers null when the arguments make no sense, and the
 * program then prints Help.
 */
using Duskhollow.Engine;

namespace Duskhollow.Preview;

/// <summary>What is to be drawn, and how.</summary>
internal sealed class Options
{
    /// <summary>
    /// The defaults in brackets repeat those of the properties below and the paths chosen in
    /// Gallery and the main program, so they have to change together.
    /// </summary>
    public const string Help = """
        Draws templates as the game does.

          dotnet run --project tools/Preview -- KEY [options]
          dotnet run --project tools/Preview -- --all [--pictures DIR] [options]

          -p NAME        which preview of the template (the first)
          -s 1620x1080   window (1080x1920)
          -l vi          language (en)
          -o FILE        picture to write (out/preview/KEY.png), for --all a folder (out/preview)
          -w 540         its width
          -b OTHER.png   lay another picture beside it
          -c x,y,w,h     only this part, in units
          -n             without sample texts and rows
          -x             outline every element
          -d DIR         folder of the content
          --all          draw every template
          --pictures DIR pictures of an earlier --all: those that differ most are laid beside them
        """;

    /// <summary>
    /// May be null only together with All, which Read sees to.
    /// </summary>
    public string? Key { get; private set; }

    public string? Of { get; private set; }

    public int WindowWidth { get; private set; } = 1080;

    public int WindowHeight { get; private set; } = 1920;

    public string Language { get; private set; } = "en";

    /// <summary>
    /// Null leaves the choice to the user of the options: a folder for all templates, a file named
    /// after the key for one.
    /// </summary>
    public string? Out { get; private set; }

    public int Width { get; private set; } = 540;

    public string? Beside { get; private set; }

    public float[]? Crop { get; private set; }

    public bool Empty { get; private set; }

    public bool Outlines { get; private set; }

    public bool All { get; private set; }

    /// <summary>
    /// The search runs for each new Options, even if -d replaces its result afterwards.
    /// </summary>
    public string Content { get; private set; } = ContentFolder.Find();

    public string Pictures { get; private set; } = "";

    public static Options? Read(string[] args)
    {
        var options = new Options();
        try
        {
            // An option with a value moves i on by itself, so the value is not read as an argument
            // of its own. If the value is missing, the index runs past the end and the catch below
            // turns that into null.
            for (var i = 0; i < args.Length; i++)
                switch (args[i])
                {
                    case "-p": options.Of = args[++i]; break;
                    // Needs exactly two parts: "1620x1080" gives 1620 and 1080, while "1620" ends
                    // in null like a bad number.
                    case "-s": (options.WindowWidth, options.WindowHeight) = args[++i].Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : throw new FormatException(); break;
                    case "-l": options.Language = args[++i]; break;
                    case "-o": options.Out = args[++i]; break;
                    case "-w": options.Width = int.Parse(args[++i]); break;
                    case "-b": options.Beside = args[++i]; break;
                    case "-c": options.Crop = [.. args[++i].Split(',').Select(float.Parse)]; break;
                    case "-n": options.Empty = true; break;
                    case "-x": options.Outlines = true; break;
                    case "-d": options.Content = args[++i]; break;
                    case "--all": options.All = true; break;
                    case "--pictures": options.Pictures = args[++i]; break;
                    // Only the first bare word becomes the key; a second one falls through to
                    // default and makes the whole line invalid.
                    case var key when !key.StartsWith('-') && options.Key is null: options.Key = key; break;
                    default: return null;
                }
        }
        catch (Exception error) when (error is FormatException or IndexOutOfRangeException)
        {
            return null;
        }

        return options.All || options.Key is not null ? options : null;
    }
}

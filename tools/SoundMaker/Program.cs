using Duskhollow.SoundMaker;

// makes all sounds of a folder of recipes, or only the named ones; what is there already and would be the same is left alone
const int AtOnce = 4;
if (args.Length < 2)
{
    Console.Error.WriteLine("SoundMaker RECIPES OUTPUT [NAME...]");
    return 2;
}

try
{
    var (recipes, output, names) = (args[0], args[1], args[2..]);
    var all = new RecipeBook(recipes).Sounds;
    Directory.CreateDirectory(output);
    foreach (var old in Directory.GetFiles(output, "*.opus").Where(file => all.All(sound => sound.Name != Path.GetFileNameWithoutExtension(file))))
        File.Delete(old);

    // notes are played by all cores, much else only by one: so there are always a few sounds at work, the longest ones first
    var wanted = all.Where(sound => names.Length == 0 || names.Contains(sound.Name)).OrderByDescending(sound => sound.Loops);
    await Parallel.ForEachAsync(wanted, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, (sound, _) =>
    {
        var (path, origin) = (Path.Combine(output, sound.Name + ".opus"), Origin.Of(sound));
        if (!OpusFile.Has(path, origin))
        {
            var wave = sound.Master(sound.Play());
            OpusFile.Write(path, wave.Left, wave.Right, sound.Loops, origin);
        }

        return ValueTask.CompletedTask;
    });
    return 0;
}
catch (RecipeException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

using Duskhollow.SoundMaker;

// makes all sounds of a folder of recipes, or only the named ones; what is there already and would be the same is left alone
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

    // playing takes all cores, what comes after it only one: that part is done while the next sound is played
    var mastering = new List<Task>();
    foreach (var sound in all.Where(sound => names.Length == 0 || names.Contains(sound.Name)).OrderByDescending(sound => sound.Loops))
    {
        var (path, origin) = (Path.Combine(output, sound.Name + ".opus"), Origin.Of(sound));
        if (OpusFile.Has(path, origin))
            continue;
        var mix = sound.Play();
        mastering.Add(Task.Run(() =>
        {
            var wave = sound.Master(mix);
            OpusFile.Write(path, wave.Left, wave.Right, sound.Loops, origin);
        }));
    }

    await Task.WhenAll(mastering);
    return 0;
}
catch (RecipeException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

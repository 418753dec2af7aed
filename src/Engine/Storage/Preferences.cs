/*
 * Values live in one dictionary as an int, a float, a string or, for a long text on disk, the name
 * of its file. A setter changes the dictionary and starts a one-shot timer, whose callback, Flush,
 * writes a snapshot to the JSON file. Getters answer from memory, but a long text that lies on
 * disk is read at each call. One lock guards the state in memory, the other lets one flush run at
 * a time; where both are needed, the latter is taken first. Dispose comes last, since changes
 * after it no longer start the timer.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>
/// Small values by name that outlive the program: whole numbers, fractions and texts. Changes reach the disk by themselves within
/// a second, or at once with <see cref="Flush"/>.
/// </summary>
public sealed class Preferences : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(0.5);

    // a full disk is tried less and less often
    private static readonly TimeSpan longestPause = TimeSpan.FromMinutes(1);

    // longer texts lie in files of their own, so that little is written when a number changes, and are read when somebody asks
    private const int LongText = 4000;

    private readonly string path;
    private readonly string longTexts;
    /// <summary>
    /// Guards the dictionary, the pause and both flags. Flush lets go of it while it writes, so
    /// setters don't wait for its disk work.
    /// </summary>
    private readonly Lock access = new();
    private readonly Lock writing = new();
    private readonly Dictionary<string, object> values;
    private readonly Timer timer;
    private TimeSpan pause = patience;
    private bool changed;
    private bool closed;

    public Preferences(string path)
    {
        this.path = path;
        // Without its extension, "preferences.json" gives the folder "preferences" beside the
        // file.
        longTexts = Path.ChangeExtension(path, null);
        timer = new Timer(_ => Flush());
        // Null means that there was no file, or neither it nor its copy made sense; the values
        // then start empty.
        values = SafeFile.Read(path, Read, out var loss) ?? [];
        Loss = loss;
    }

    /// <summary>What was damaged when they were read; null when all was well.</summary>
    public LostFile? Loss { get; }

    public int GetInt(string key, int missing = 0) => Get(key, missing);

    public float GetFloat(string key, float missing = 0) => Get(key, missing);

    public string GetText(string key, string missing = "") => Get(key, missing);

    public void SetInt(string key, int value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    /// <summary>Stores a text. Null removes it.</summary>
    public void SetText(string key, string? value)
    {
        if (value is null)
            Delete(key);
        else
            Set(key, value);
    }

    public bool Has(string key)
    {
        lock (access)
            return values.ContainsKey(key);
    }

    public void Delete(string key)
    {
        lock (access)
            if (values.Remove(key))
                Touch();
    }

    public void DeleteAll()
    {
        lock (access)
        {
            values.Clear();
            Touch();
        }
    }

    /// <summary>Writes what has changed. What the disk doesn't take is tried again by itself.</summary>
    public void Flush()
    {
        lock (writing)
        {
            Dictionary<string, object> now;
            lock (access)
            {
                if (!changed)
                    return;
                // Cleared under the same lock that takes the snapshot: a change made during the
                // writing sets it again and starts the timer anew, so it isn't lost.
                changed = false;
                now = new(values);
            }

            try
            {
                // The order matters: first the long texts, then the file that names them, and last
                // the removal of texts it no longer names. A crash in between leaves surplus
                // files, but no name without its text.
                var written = WriteLongTexts(now);
                SafeFile.Write(path, Write(now));
                foreach (var old in Directory.Exists(longTexts) ? Directory.GetFiles(longTexts) : [])
                    if (!now.ContainsValue(new Elsewhere(Path.GetFileName(old))))
                        File.Delete(old);
                lock (access)
                {
                    pause = patience;
                    // Texts now on disk give way to their file names, which frees their memory.
                    // The reference check skips a key that got another text during the writing.
                    foreach (var (key, text) in written)
                        if (values.TryGetValue(key, out var value) && ReferenceEquals(value, text))
                            values[key] = now[key];
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                lock (access)
                {
                    if (pause == patience)
                        EngineLog.Error($"the preferences can't be written: {error.Message}");
                    // The pause doubles with each failure: 0.5 s, 1, 2 and so on to 32, then 60.
                    // The error is logged at the first failure of a row, and success resets the
                    // pause.
                    pause = pause * 2 < longestPause ? pause * 2 : longestPause;
                    Touch();
                }
            }
        }
    }

    public void Dispose()
    {
        Flush();
        // From here on Touch leaves the timer alone, which is about to be disposed.
        lock (access)
            closed = true;
        timer.Dispose();
        if (File.Exists(path))
            SafeFile.KeepCopy(path, File.ReadAllBytes(path));
    }

    // a file is named after its content: until the preferences themselves are written, the old one stays
    private List<(string Key, string Text)> WriteLongTexts(Dictionary<string, object> now)
    {
        var written = new List<(string, string)>();
        foreach (var (key, value) in now.ToList())
            if (value is string { Length: >= LongText } text)
            {
                // Texts of 4000 characters or more come here; one of 3999 stays in the JSON.
                var place = PlaceOf(text);
                SafeFile.Write(Path.Combine(longTexts, place.File), Encoding.UTF8.GetBytes(text));
                written.Add((key, text));
                now[key] = place;
            }

        return written;
    }

    private string? ReadLongText(Elsewhere place)
    {
        try
        {
            // Reduces the name from the JSON to its last part, so the lookup stays in this folder.
            return File.ReadAllText(Path.Combine(longTexts, Path.GetFileName(place.File)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"a long text of the preferences is gone: {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// Twelve bytes of the hash make a name of 24 hex digits. Equal texts under two keys share one
    /// file, which stays as long as either key names it.
    /// </summary>
    private static Elsewhere PlaceOf(string text) => new(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)).AsSpan(0, 12)));

    // a value keeps its kind, so each kind has a section of its own
    private static byte[] Write(Dictionary<string, object> values)
    {
        using var stream = new MemoryStream();
        using (var json = new Utf8JsonWriter(stream, new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            json.WriteStartObject();
            Section<int>("int", static (json, value) => json.WriteNumberValue(value));
            Section<float>("float", static (json, value) => json.WriteNumberValue(value));
            Section<string>("text", static (json, value) => json.WriteStringValue(value));
            Section<Elsewhere>("long", static (json, value) => json.WriteStringValue(value.File));
            json.WriteEndObject();

            // The kind can't be told from the number: a float 2 is written as 2, and its section
            // alone makes it a float again.
            void Section<T>(string name, Action<Utf8JsonWriter, T> write)
            {
                json.WriteStartObject(name);
                foreach (var (key, value) in values)
                    if (value is T mine)
                    {
                        json.WritePropertyName(key);
                        write(json, mine);
                    }

                json.WriteEndObject();
            }
        }

        return stream.ToArray();
    }

    /// <summary>
    /// Throws on malformed JSON, a value of the wrong kind or a number out of range, which tells
    /// SafeFile.Read to turn to the copy. Nulls are skipped, and an unknown section is read as
    /// texts.
    /// </summary>
    private static Dictionary<string, object> Read(byte[] content)
    {
        var values = new Dictionary<string, object>();
        using var json = JsonDocument.Parse(content);
        foreach (var section in json.RootElement.EnumerateObject())
            foreach (var value in section.Value.EnumerateObject())
                if (value.Value.ValueKind != JsonValueKind.Null)
                    values[value.Name] = section.Name switch
                    {
                        "int" => value.Value.GetInt32(),
                        "float" => value.Value.GetSingle(),
                        "long" => new Elsewhere(value.Value.GetString()!),
                        _ => value.Value.GetString()!,
                    };
        return values;
    }

    /// <summary>
    /// A value of another kind counts as missing: GetInt on a stored float returns the default, as
    /// does a long text whose file can't be read.
    /// </summary>
    private T Get<T>(string key, T missing)
    {
        lock (access)
            return values.TryGetValue(key, out var value) && (value is Elsewhere place ? ReadLongText(place) : value) is T found ? found : missing;
    }

    private void Set(string key, object value)
    {
        lock (access)
        {
            // Setting an equal value costs no write. A long text on disk is compared by the name
            // its content would get, without reading it. Equals also compares kinds, so an int 1
            // replaces a float 1.
            if (values.TryGetValue(key, out var old) && old.Equals(old is Elsewhere && value is string text ? PlaceOf(text) : value))
                return;
            values[key] = value;
            Touch();
        }
    }

    /// <summary>
    /// Call it with the access lock held. Only the first change starts the timer; later ones don't
    /// push it back, so a steady stream of changes can't put off the write.
    /// </summary>
    private void Touch()
    {
        if (!changed && !closed)
            timer.Change(pause, Timeout.InfiniteTimeSpan);
        changed = true;
    }

    /// <summary>The file of a long text.</summary>
    private sealed record Elsewhere(string File);
}

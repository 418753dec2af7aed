using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>The latest recordings. Their files are used in turn, so there are never more than the history is long.</summary>
public sealed class ScreenRecordHistory
{
    private const string kPlayerPrefKey = nameof(ScreenRecordHistory);

    public List<Item> lsItem { get; set; } = [];

    public static ScreenRecordHistory LoadFromPlayerPref()
    {
        var history = Utilities.DeserializeObject<ScreenRecordHistory>(DataManager.GetString(kPlayerPrefKey)) ?? new();
        history.lsItem.RemoveAll(static item => item is null);
        return history;
    }

    public void SaveToPlayerPref() => DataManager.SetString(kPlayerPrefKey, Utilities.SerializeObject(this));

    /// <summary>Notes that a recording is in the player's library.</summary>
    public void UpdateItemAndSave(Item item)
    {
        if (lsItem.Find(one => one.fileUrl == item.fileUrl) is not { } stored)
        {
            Log.Warning(kPlayerPrefKey, $"UpdateItem but not found any matched one in lsItem, item={Utilities.SerializeObject(item)} lsItem={Utilities.SerializeObject(lsItem)}");
            return;
        }

        stored.hasSavedToGallery = item.hasSavedToGallery;
        SaveToPlayerPref();
    }

    /// <summary>One recording.</summary>
    public sealed class Item
    {
        public Item()
        {
        }

        public Item(string fileUrl, DateTime startTime, DateTime stopTime) => (this.fileUrl, this.startTime, this.stopTime) = (fileUrl, startTime, stopTime);

        public DateTime startTime { get; set; }
        public DateTime stopTime { get; set; }
        public string fileUrl { get; set; } = "";
        public bool hasSavedToGallery { get; set; }
    }
}

/// <summary>Names the recordings, and adds them to the history.</summary>
public static class ScreenRecordHistoryUtil
{
    private static readonly Regex plain = new(@"^\w+$", RegexOptions.ECMAScript);
    private static Regex? pattern;
    private static int maxHistoryLength = new ScreenRecordConfig().maxHistoryLength;

    public static void SetMaxRecordHistoryLength(int length) => maxHistoryLength = length < 1 ? new ScreenRecordConfig().maxHistoryLength : length;

    /// <summary>The name of the next recording: a free one, or that of the oldest, which it replaces.</summary>
    public static string GetRecordNameForNewRecord()
    {
        var items = ScreenRecordHistory.LoadFromPlayerPref().lsItem;
        if (items.Count >= maxHistoryLength)
        {
            var oldest = items.MinBy(static item => item.startTime)!;
            return ExtractRecordName(oldest.fileUrl) is { Length: > 0 } name ? name : NameOf(items.IndexOf(oldest));
        }

        var used = items.ConvertAll(static item => ExtractRecordName(item.fileUrl));
        return Enumerable.Range(0, maxHistoryLength).Select(NameOf).First(name => !used.Contains(name));
    }

    /// <summary>The name of a recording, by its path; empty when it has none that could be used again.</summary>
    public static string ExtractRecordName(string fileUrl)
    {
        // the name of a folder is none of a recording
        var file = Path.GetFileName(fileUrl);
        string[] names = [Match("/" + file), Path.GetFileNameWithoutExtension(file)];
        return names.FirstOrDefault(plain.IsMatch) ?? "";
    }

    // the pattern comes from outside: one that doesn't compile, or takes too long, finds nothing
    private static string Match(string path)
    {
        try
        {
            pattern ??= new Regex((GlobalData.Get<ScreenRecordConfig>() ?? new()).regexExtractRecordName, RegexOptions.None, TimeSpan.FromMilliseconds(100));
            return pattern.Match(path).Value;
        }
        catch (Exception error) when (error is ArgumentException or RegexMatchTimeoutException)
        {
            return "";
        }
    }

    public static ScreenRecordHistory.Item SaveNewRecord(string fileUrl, DateTime startTime, DateTime stopTime)
    {
        var item = new ScreenRecordHistory.Item(fileUrl, startTime, stopTime);
        var history = ScreenRecordHistory.LoadFromPlayerPref();
        if (history.lsItem.FindIndex(one => one.fileUrl == fileUrl && one.startTime == startTime) is >= 0 and var begun)
        {
            // it has only become longer
            history.lsItem[begun] = item;
        }
        else if (history.lsItem.Count < maxHistoryLength)
        {
            history.lsItem.Add(item);
        }
        else
        {
            // the file of the oldest one has just been written over; a history that became shorter forgets more of them
            var surplus = history.lsItem.Count - maxHistoryLength;
            var old = history.lsItem.OrderBy(static one => one.startTime).ToList();
            foreach (var gone in old.Take(1 + surplus).Where(gone => gone.fileUrl != fileUrl))
                Delete(gone.fileUrl);
            history.lsItem = [item, .. old.Skip(1 + surplus)];
        }

        history.SaveToPlayerPref();
        return item;
    }

    public static void UpdateRecordItem(ScreenRecordHistory.Item item, Action<ScreenRecordHistory.Item>? cbUpdate)
    {
        cbUpdate?.Invoke(item);
        ScreenRecordHistory.LoadFromPlayerPref().UpdateItemAndSave(item);
    }

    private static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            Log.Warning(nameof(ScreenRecordHistory), "an old recording stays: " + error.Message);
        }
    }

    private static string NameOf(int place) => (place + 1).ToString(CultureInfo.InvariantCulture);
}

/*
 * Keeps one sheet of texts and its version in the saved data and lays it over the game's own
 * texts. The server's setting decides between the saved sheet and a download. Either way
 * ImportLocalize has Read parse the whole sheet before any text is corrected, so a malformed line
 * near the end leaves no half-applied sheet.
 */
using Microsoft.VisualBasic.FileIO;

namespace Duskhollow;

/// <summary>Puts newer texts of the makers over those that came with the game.</summary>
public static class LocalizeManager
{
    private const string TAG = nameof(LocalizeManager);

    private static readonly string[] remarks = ["Type", "Desc", "Description"];

    public static async Task ProcessNewLocalizeSettingFromServer(FileDownloadSetting newLocalizeSetting)
    {
        var stored = DataManager.GetString(SaveTag.LocalizeData);
        // With 3 saved, an offered 3 reuses the saved sheet and a 4 downloads. An empty saved
        // sheet downloads whatever the version.
        if (DataManager.GetInt(SaveTag.LocalizeVersion, -1) >= newLocalizeSetting.version && stored != "")
        {
            ImportLocalize(stored);
            return;
        }

        var sheet = await GameInstaller.Instance.GetManager<DownloadManager>().DownloadFileWithUrl(newLocalizeSetting.link ?? "");
        if (sheet == "")
        {
            Log.Error(TAG, $"DownloadLocalizeWithLink Fail with: link={newLocalizeSetting.link} and version={newLocalizeSetting.version}");
            return;
        }

        ImportLocalize(sheet);
        // Also reached when the sheet was rejected; its saved text is then empty, so the next call
        // downloads again despite the matching version.
        DataManager.SetInt(SaveTag.LocalizeVersion, newLocalizeSetting.version);
    }

    /// <summary>Takes over a sheet with commas: "Key", remarks if wanted, then a column for each language, such as "vi". A sheet that can't be read changes nothing, and is forgotten.</summary>
    public static void ImportLocalize(string localize)
    {
        try
        {
            Content.Current.Texts.Correct(Read(localize));
            DataManager.SetString(SaveTag.LocalizeData, localize);
        }
        catch (Exception error) when (error is InvalidDataException or MalformedLineException)
        {
            Log.Error(TAG, "Import localize failed: " + error.Message);
            DataManager.SetString(SaveTag.LocalizeData, "");
        }
    }

    private static List<(string Language, string Key, string Text)> Read(string sheet)
    {
        using var parser = new TextFieldParser(new StringReader(sheet)) { TextFieldType = FieldType.Delimited, Delimiters = [","], TrimWhiteSpace = false };
        var head = parser.ReadFields();
        if (head is not ["Key", ..])
            throw new InvalidDataException("Bad Spreadsheet Format.\nFirst columns should be 'Key', 'Type' and 'Desc'");
        var texts = new List<(string, string, string)>();
        // Head "Key,Type,vi" with row "ok,button,Xong" gives only ("vi", "ok", "Xong"). Empty
        // cells give no entry, and the shorter of head and row sets the limit.
        while (parser.ReadFields() is { } row)
            for (var column = 1; column < Math.Min(head.Length, row.Length); column++)
                if (row[column] != "" && !remarks.Contains(head[column]))
                    texts.Add((head[column], row[0], row[column]));
        return texts;
    }
}

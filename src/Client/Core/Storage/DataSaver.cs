/*
 * Saves, loads and deletes one JSON file per record name, with the path built in one place so that
 * the same name leads to the same file. Disk errors are logged as warnings and not thrown: loading
 * then answers with the type's default, deleting with false, and saving tells its caller nothing.
 */
using System.Text.Json;

namespace Duskhollow;

/// <summary>Keeps records as readable files in the "data" folder of this profile.</summary>
public static class DataSaver
{
    public static void SaveData<T>(T dataToSave, string dataFileName)
    {
        var path = PathOf(dataFileName);
        // Disk and permission errors end here; a failure to serialise the record still reaches the
        // caller.
        try
        {
            JsonFile.Save(path, dataToSave);
            EngineLog.Info($"Saved Data to: {Show(path)}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"Failed To PlayerInfo Data to: {Show(path)}");
            EngineLog.Warning($"Error: {error.Message}");
        }
    }

    /// <summary>The record of a file, or nothing.</summary>
    public static T? LoadData<T>(string dataFileName)
    {
        var path = PathOf(dataFileName);
        // A missing file gives the default, so for an int it looks the same as a saved 0.
        if (!IsThere(path))
            return default;
        try
        {
            // Text that is not valid JSON for this type also ends in the default, and the file
            // stays where it is.
            var data = JsonFile.Load<T>(path);
            EngineLog.Info($"Loaded Data from: {Show(path)}");
            return data;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            EngineLog.Warning($"Failed To Load Data from: {Show(path)}");
            EngineLog.Warning($"Error: {error.Message}");
            return default;
        }
    }

    /// <summary>Whether the file was there and is gone.</summary>
    public static bool DeleteData(string dataFileName)
    {
        var path = PathOf(dataFileName);
        if (!IsThere(path))
            return false;
        try
        {
            // Deleting a file that has vanished since the check doesn't throw, so the answer is
            // still true.
            File.Delete(path);
            EngineLog.Info($"Data deleted from: {Show(path)}");
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"Failed To Delete Data: {error.Message}");
            return false;
        }
    }

    /// <summary>Where a record of this name lies.</summary>
    public static string PathOf(string dataFileName) => Platform.Current.Data.Under("data", dataFileName);

    private static bool IsThere(string path)
    {
        if (File.Exists(path))
            return true;
        // A missing file in an existing folder is ordinary; a missing folder is logged more
        // loudly.
        if (Directory.Exists(Path.GetDirectoryName(path)))
            EngineLog.Info("File does not exist");
        else
            EngineLog.Warning("Directory does not exist");
        return false;
    }

    /// <summary>
    /// For log text alone; paths used to open files keep their slashes.
    /// </summary>
    private static string Show(string path) => path.Replace('/', '\\');
}

namespace Duskhollow;

// The tables of the game, new or from the last time.
public sealed partial class SceneLoadingManager
{
    private const string GET_TITLE_DATA_FAILED = "GET_TITLE_DATA_FAILED";

    /// <summary>Some table is older than its version says; the next start asks again.</summary>
    private bool isTitleDataIncomplete;

    private async Task GetClientDataAsync()
    {
        try
        {
            if (_isUpdateGameData)
                isTitleDataIncomplete = !TitleTables.Take(Expect(await Players.GetTitleData(TitleTables.Keys), GET_TITLE_DATA_FAILED, "GetClientDataAsync failed"));
            else
                await TitleTables.Restore();
        }
        catch (Exception error) when (error.Message != GET_TITLE_DATA_FAILED)
        {
            Log.Error(TAG, "GetClientDataAsync failed " + error.Message);
            throw new InvalidOperationException(GET_TITLE_DATA_FAILED, error);
        }
    }
}

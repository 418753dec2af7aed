namespace Duskhollow;

/// <summary>Brings a clan's papers to the service, and tells the player why they weren't taken.</summary>
public sealed class ClanCreateModel
{
    private const string TAG = "ClanCreateModel";
    private const string NotEnough = "not_enough_gem";

    /// <summary>Founds a clan.</summary>
    /// <param name="cbSuccess">Gets the new clan's id.</param>
    public async Task CreateClan(Clan clan, Func<string, Task> cbSuccess, Action cbFailed)
    {
        var answer = await ClanScreens.Service.CreateClan(clan);
        if (answer is { status: 200, data.group: { } made })
        {
            await cbSuccess(made.Id);
            return;
        }

        TellFailure("CREATE_CLAN_FAILED", answer?.message);
        cbFailed();
    }

    /// <summary>Changes the player's clan.</summary>
    /// <param name="isChangeImage">Whether its picture is a new one.</param>
    public async Task ChangeClanInfo(Clan clan, bool isChangeImage, Action cbSuccess, Action cbFail)
    {
        var answer = await ClanScreens.Service.ChangeClanInfo(clan, isChangeImage);
        if (answer is { status: 200 })
        {
            Log.Info(TAG, "Change Clan Info Success: " + clan.clanName);
            cbSuccess();
            return;
        }

        Log.Error(TAG, "Change Clan Info Failed " + answer?.message);
        TellFailure("UNKNOWN_ERROR", answer?.message);
        cbFail();
    }

    private static void TellFailure(string text, string? reason)
    {
        Popups.ShowPopupGenericError(reason == NotEnough
            ? Utilities.GetLocalize("NOT_ENOUGH_GEM")
            : string.Join('\n', new[] { text, reason ?? "" }.Where(static line => line != "").Distinct().Select(Utilities.GetLocalize)));
    }
}

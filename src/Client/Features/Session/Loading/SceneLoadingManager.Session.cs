/*
 * Reads the single parts of the player's session for the loading screen and puts most of what
 * comes back into the shared stores, from which other code takes it. The methods are independent
 * tasks that run side by side; the theme alone waits for another one, the visit that is handed to
 * it. A part that fails throws an exception whose message is a text key, and that message travels
 * up to the retry logic, which translates it for the player. Both forms of Expect turn a missing
 * answer into such an exception.
 */
namespace Duskhollow;

// The player's session, one piece after the other. Each failure has a text that the player can read.
public sealed partial class SceneLoadingManager
{
    private static readonly List<string> publisherKeys =
    [
        PlayFabEquipmentKey.TutorialChoose, PlayFabEquipmentKey.Tutorial, PlayFabEquipmentKey.TutorialChoose, PlayFabEquipmentKey.ClickJoinFacebook, PlayFabEquipmentKey.ClickJoinDiscord,
    ];

    /// <param name="visit">Tells what time it is for the service, by which the themes go.</param>
    private async Task GetThemeDataAsync(Task visit)
    {
        // The request goes out at once, while the visit is still under way, so the two waits
        // overlap.
        var response = await Api.GetThemeData();
        GlobalData.Set(Expect(response, "GET_THEME_DATA_FAILED", $"GetThemeDataAsync failed {response.responseCode} - {response.error}"));
        // WhenAny over a single task only waits for its end and doesn't rethrow its failure. A
        // failed visit is therefore reported once, by the visit itself, and the theme is still
        // loaded.
        await Task.WhenAny(visit);
        GameInstaller.Instance.GetManager<ThemeManager>().LoadTheme();
        // The screen may have gone during the waits, so its controller is only touched while it
        // exists.
        if (this.Exists())
            _loadingThemeController.ShowLoadingThemeIfNeeded();
    }

    private Task GetDailyLoginAsync() => Players.GetDailyLoginAsync(null);

    private async Task GetWeeklyRoleGroup()
    {
        if (!await Players.ReadWeeklyRoles())
            throw new InvalidOperationException("GET_WEEKLY_ROLE_GROUP_DATA_FAILED");
    }

    /// <summary>Reads the outfits, and the pictures of everything in them, so that home opens with a dressed figure.</summary>
    private async Task GetSkinCollection()
    {
        try
        {
            await Players.GetSkinCollection();
            // This comes before the equipment is read, so that the pictures below are chosen from
            // the state it leaves behind.
            GameInstaller.Instance.GetManager<InventoryManager>().PutOnUnsaved();
            var equipment = GlobalData.Get<PlayerEquipment>()!;
            var skins = GameInstaller.Instance.GetManager<SkinCachingController>();
            foreach (var skinId in equipment.lsMaleSet.Concat(equipment.lsFemaleSet).SelectMany(static set => set.Keys))
                skins.LoadSprite(skinId)?.Dispose();
            skins.Warm(Utilities.ConvertEquipToSkin(equipment).ToList());
        }
        catch (Exception error)
        {
            Log.Error(TAG, "Get skin collection failed " + error.Message);
            // The message is swapped for a text key, because the player is shown the translated
            // message. The real cause goes to the log and stays as the inner exception.
            throw new InvalidOperationException("GET_SKIN_COLLECTION", error);
        }
    }

    private Task DownloadEventAssets(string label)
    {
        // The label is only registered here and the returned task is already complete, so the
        // loading never waits for the download itself.
        _remoteAssetDownloadManager.AddDownloadRemoteAsset(label);
        return Task.CompletedTask;
    }

    private async Task GetDataMonthlyCardAsync()
    {
        var response = await Api.GetMonthlyCard();
        GlobalData.Set(Expect(response, "GET_MONTHLY_CARD_DATA_FAILED", "GetDataMonthlyCardAsync failed " + response.error).LsMonthlyData);
    }

    private async Task GetUserPublisherDataAsync()
    {
        // This answer is no HttpResponse, so the second form of Expect applies, and null alone
        // counts as failure. An empty dictionary passes.
        var answer = Expect(await Players.GetUserPublisherData(publisherKeys, null), "GET_PUBLISH_DATA_FAILED", "GetUserPublisherDataAsync failed");
        // A player without an entry gets "0", so the save holds a value either way.
        DataManager.SetString(SaveTag.ClickJoinFacebook, answer.GetValueOrDefault(PlayFabEquipmentKey.ClickJoinFacebook, "0"));
        DataManager.SetString(SaveTag.ClickJoinDiscord, answer.GetValueOrDefault(PlayFabEquipmentKey.ClickJoinDiscord, "0"));
        GlobalData.Set(new UserPublisherData { dictData = answer });
    }

    private async Task GetSpinEndgame()
    {
        if (!Admin.clientSettingSystemData.setting.toggleSetting.isGetNewSpinEndgameData)
        {
            // With the toggle off no request is made, but an empty setting is stored, so that
            // readers of GlobalData find an object.
            GlobalData.Set(new SpinEndgameSetting());
            return;
        }

        var response = await Api.GetSpinEndgameSetting();
        GlobalData.Set(Expect(response, "GET_SPIN_END_GAME_FAILED", "GetSpinEndgame failed " + response.error));
    }

    private async Task GetSettingForQuestionToUnlockVoiceMode() =>
        GlobalData.Set(Expect(await Api.GetQuestionUnlockVoiceSetting(), "GET_QUESTION_SETTING_FAILED", "GetSettingForQuestionToUnlockVoiceMode failed"));

    private async Task GetInventoryAsync()
    {
        var answer = await Players.GetInventoryData();
        if (answer == "ok")
            return;
        // The answer is "ok" or something that is treated as the reason of a failure. The reason
        // goes to the log only; the player gets the text of the key.
        Log.Info(TAG, "GetInventoryAsync failed res=" + answer);
        throw new InvalidOperationException("GET_INVENTORY_FAILED");
    }

    private static Task GetAnnouncementDataAsync() => GameInstaller.Instance.GetManager<AnnouncementCenterController>().GetAnnounments();

    /// <summary>Home asks whether the player wants to go back into a match that is still running.</summary>
    private static async Task CheckReconnectMatchAsync() =>
        DataManager.SetBool(Constant.IS_RECONNECT, await GameInstaller.Instance.GetManager<VlmMatchmaking>().CheckReconnectMatch(null));

    /// <summary>What an answer holds. Without it the attempt has failed.</summary>
    private static T Expect<T>(HttpResponse<ServerResponseData<T>> response, string failure, string line)
        where T : class =>
        Expect(response.HasError ? null : response.result?.data, failure, line);

    /// <inheritdoc cref="Expect{T}(HttpResponse{ServerResponseData{T}}, string, string)"/>
    private static T Expect<T>(T? data, string failure, string line)
        where T : class
    {
        if (data is not null)
            return data;
        // The line is for the log and the failure key for the player, so details of the answer
        // belong in the first and a translatable key in the second.
        Log.Error(TAG, line);
        throw new InvalidOperationException(failure);
    }
}

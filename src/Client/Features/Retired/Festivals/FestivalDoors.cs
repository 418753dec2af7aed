/*
 * Developer-only entries that put made-up festival data in place and then open the matching popup,
 * so that the retired screens can be tried out. The New Year and harvest entries fill the shared
 * settings and GlobalData first, because their screens read them on opening, and then hand the
 * screen a Draw function. Both Draw functions end in the local Draw, which asks the service for
 * the turns. The other entries only open a popup, two of them with sample data.
 */
namespace Duskhollow;

/// <summary>Opens festivals that are over, and all small popups that nothing opens. The service draws what their wheels bring.</summary>
internal static class FestivalDoors
{
    private static readonly string[] outfits = ["f_hat_011", "m_hat_011", "f_outfit_010", "m_outfit_010", "pet_008"];

    [DeveloperDoor("Festivals: New Year wheel")]
    private static void NewYear()
    {
        var setting = Admin.clientSettingSystemData.setting;
        setting.spinRewardItemList = [.. outfits];
        // Times 1000 gives milliseconds, and 72,000,000 of them are 20 hours, so the reset always
        // lies 20 hours ahead of the moment this runs.
        setting.resetBingoTime = (long)(Game.Current.Real.Time * 1000) + 72_000_000;
        Open<NewYearSpin>(Constant.PATH_SPIN_NEW_YEAR_POPUP).Draw = async _ =>
        {
            // Only an answer with exactly one result counts. A failed call gives null, ends here
            // too and costs no gems.
            if (await Draw("new_year_spin", 1) is not [var result])
                return null;
            // The win is booked before it is returned: the gems go first, then the reward is tried
            // as a currency, and only if Earn refuses it is it unlocked as a skin.
            CurrencyManager.Instance.Consume(Currency.GEM, setting.spinGemCost, "new_year_spin");

            // boxes are booked when they open
            if (result.granted is null && !CurrencyManager.Instance.Earn(result.reward, result.quantity))
                GameInstaller.Instance.GetManager<InventoryManager>().UnlockSkinById(result.reward);
            if (setting.spinRewardItemList.Contains(result.reward) && !setting.bingoItemCollected.Contains(result.reward))
                setting.bingoItemCollected.Add(result.reward);
            return result;
        };
    }

    [DeveloperDoor("Festivals: harvest season")]
    private static void Season()
    {
        (int, string)[] prizes = [(5, "Pumpkin"), (30, "Pumpkin"), (1, "GhostOrb"), (9, "Pumpkin"), (15, "Pumpkin"), (60, "Pumpkin"), (2, "GhostOrb"), (20, "Pumpkin")];
        // Eight prizes for the eight slots of the wheel, in slot order. The type names must equal
        // the Pumpkin and GhostOrb constants of HalloweenMenuController, which counts its winnings
        // under them.
        GlobalData.Set(new HalloweenSpinner { setting = new() { priceGem = 9, lsReward = [.. prizes.Select(static prize => new RewardSpin { quantity = prize.Item1, type = prize.Item2 })] } });
        string[] skins = [.. outfits, "f_hat_004", "m_hat_004", "f_outfit_006", "m_outfit_006"];
        GlobalData.Set(new GhostOrbSpinner
        {
            setting = new()
            {
                priceGhostOrb = 1,
                lsReward = [.. skins.Select(static skin => new GhostOrbReward { type = "shard_" + skin, quantity = 1, skinId = skin })],
            },
        });
        // This has to come before Open, because the menu takes Screens.eventData and its shop type
        // in OnCreate.
        var running = Screens.eventData;
        (running.eventGame, running.currencyName1, running.currencyName2, running.shopType) = (EventGame.Halloween2020, "PK", "ghostOrb", "halloween");
        Open<HalloweenMenuController>(Constant.PATH_TET2020_PREFAB).Draw = Draw;
    }

    [DeveloperDoor("Festivals: bingo")]
    private static void Bingo() => Open<BingoPopup>(Constant.PATH_OPEN_BINGO_REWARD_POPUP);

    [DeveloperDoor("Festivals: water")]
    private static void Songkran() => Open<InfoSongkranPopup>(Constant.PATH_INFO_SONGKRAN_POPUP);

    [DeveloperDoor("Rewards: a match that ended alone")]
    private static void Late() => Open<LateRewardPopup>(Constant.PATH_LATE_REWARD_POPUP).SetData(new()
    {
        exp = 85,
        gold = 120,
        trophy = 14,
        playerRole = RoleCode.Seer,
        winGang = GangCode.Villager,
        eventReward = new() { ["candy"] = 12 },
    });

    [DeveloperDoor("Rewards: what a gift can bring")]
    private static void Info() => Open<SpinInfoRewardPopup>(Constant.PATH_INFO_REWARD_POPUP).SetData(["fragepic", "gm", "bigbox"]);

    private static T Open<T>(string key)
        where T : Component =>
        Assets.LoadSceneObject(key, UtilityUI.canvasOverlayTf!).Get<T>()!;

    /// <summary>
    /// Null means that the call failed or brought no data. Callers take it as "no turn happened".
    /// </summary>
    private static async Task<List<SpinResult>?> Draw(string wheel, int times)
    {
        var response = await Playfab.ApiService.SpinRoiSpinner(times, Currency.GEM, wheel);
        return response.HasError ? null : response.result?.data;
    }
}

/*
 * Brings up reward popups and event screens on demand, with contents written here or put into
 * shared state beforehand. Screens that need nothing more than their key go through Load, which
 * hangs them on the overlay canvas, so that canvas must exist. The others fill their popup or view
 * themselves.
 */
namespace Duskhollow;

/// <summary>Opens boxes, prizes and collections that can't be had at any time, with made-up contents.</summary>
internal static class RewardDoors
{
    [DeveloperDoor("Rewards: a big box")]
    private static void Box() => Popups.ShowGrantedReward(new()
    {
        lsGrantedItem =
        [
            new()
            {
                // One granted item that holds two others: the box is the gift, and the hat and the
                // outfit are what it contained.
                itemId = nameof(TypeLotteryBox.BigBox),
                quantity = 1,
                lsContainedItem = [new() { itemId = "f_hat_003", quantity = 1 }, new() { itemId = "m_outfit_003", quantity = 1 }],
            },
        ],
    });

    [DeveloperDoor("Rewards: summer invitation")]
    private static void Summer()
    {
        // This is shared state, not a copy for the popup: the values stay after it is closed. They
        // are written before the load, so that the screen finds them from its first moment.
        var running = Screens.eventData;
        (running.eventGame, running.currencyName1, running.currencyName2, running.shopType) = (EventGame.Summer2021, Currency.PEARL, "", "summer");
        Load(Constant.PATH_EVENT_SUMMER2021_POPUP);
    }

    [DeveloperDoor("Rewards: star signs in one view")]
    private static void Signs() => Load(Constant.PATH_ZODIAC_SHOP_PREFAB);

    [DeveloperDoor("Rewards: outfit of a season")]
    private static void Season()
    {
        var row = Assets.LoadSceneObject("EventSkinSet", UtilityUI.canvasOverlayTf!);
        row.Box!.Write("width", "860");
        var skins = new[] { "m_hat_003", "m_outfit_003", "m_hand_003" }.Select(static id => new Noel2020.SkinRateData { skinId = id, set = 5 });
        row.Get<SkinSetView>()!.SetData(5, [.. skins], GameInstaller.Instance.GetManager<InventoryManager>(), Assets);
        row.Destroy(10);
    }

    [DeveloperDoor("Rewards: a stamp in the calendar")]
    private static void Stamp()
    {
        var calendar = Popups.ShowPopup<DailyLoginPopup>(UtilityUI.canvasOverlayTf!);
        calendar.SetData(isClosable: true);
        // Read before Show, so that nothing the calendar does on showing can change the answer.
        // Missing daily data or a missing login entry counts as not waiting, since null is not
        // equal to true, and then the test stamp runs.
        var isWaiting = GlobalData.Get<DailyData>()?.todayRewards.dailyLogin?.isNewClaim == true;
        calendar.Show();

        // today's gift brings its own
        if (!isWaiting)
            calendar.Test();
    }

    private static void Load(string key) => Assets.LoadSceneObject(key, UtilityUI.canvasOverlayTf!);
}

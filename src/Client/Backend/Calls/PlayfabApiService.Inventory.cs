/*
 * Asks the service about what a player owns, wears, buys and claims, from monthly cards and the
 * daily shop to ad rewards and event packs. The methods hold no state and don't look at the
 * answer: they pick an endpoint, hand over the values and return the response. Call gets its
 * values without names, so their order here has to fit the endpoint, and two strings in the wrong
 * order would still compile. ClaimPurchase is the exception: it builds a body with names and goes
 * through Send, because its callers add fields of their own.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<MonthlyCardDataResponse>>> GetMonthlyCard() =>
        Call(Endpoints.GetMonthlyCard);

    public Task<HttpResponse<ServerResponseData<MonthlyCardClaimRewardResponse>>> ClaimMonthlyCard(string cardId) =>
        Call(Endpoints.ClaimMonthlyCard, cardId);

    public Task<HttpResponse<ServerResponseData<GetCatalogItemsResult>>> GetCatalogItems(string catalogVersion) =>
        Call(Endpoints.GetCatalogItems, catalogVersion);

    public Task<HttpResponse<ServerResponseData<GetUserInventoryResult>>> GetUserInventory() =>
        Call(Endpoints.GetUserInventory);

    /// <summary>
    /// The whole EquipRes goes out as one value, so what is put on, and where, has to be filled in
    /// by the caller beforehand.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<EquipSkinResponse>>> EquipSkin(EquipRes equip) =>
        Call(Endpoints.EquipSkin, equip);

    /// <summary>Makes skins or better fragments out of fragments: "combine" or "upgrade".</summary>
    public Task<HttpResponse<ServerResponseData<object>>> UseFragment(string actionType, string fragmentId, int quantity) =>
        Call(Endpoints.UseFragment, fragmentId, actionType, quantity);

    /// <summary>Puts a frame or badge on, or takes it off.</summary>
    public Task<HttpResponse<ServerResponseData<EquipResponse>>> EquipAccessory(string accessoryId, bool isRemove) =>
        Call(Endpoints.EquipAccessory, accessoryId, isRemove);

    /// <summary>
    /// One endpoint serves both directions: isRemove false puts the effect on, true takes it off.
    /// The id is needed either way.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<EquipResponse>>> EquipIngameEffect(string accessoryId, bool isRemove) =>
        Call(Endpoints.EquipIngameEffect, accessoryId, isRemove);

    public Task<HttpResponse<ServerResponseData<object>>> BuyItemShopDaily(string itemId) =>
        Call(Endpoints.BuyItemShopDaily, itemId);

    /// <summary>Sells everything that the player has twice.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> ExchangeDuplicateItems() =>
        Call(Endpoints.ExchangeDuplicateItems);

    /// <summary>
    /// Tags and charms have an endpoint for each direction instead of an isRemove flag, so this
    /// method and UnequipProfileTag must keep their endpoints apart.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<EquipResponse>>> EquipProfileTag(string profileTagId) =>
        Call(Endpoints.EquipProfileTag, profileTagId);

    public Task<HttpResponse<ServerResponseData<EquipResponse>>> UnequipProfileTag(string profileTagId) =>
        Call(Endpoints.UnequipProfileTag, profileTagId);

    public Task<HttpResponse<ServerResponseData<EquipResponse>>> EquipCharm(string charmId) =>
        Call(Endpoints.EquipCharm, charmId);

    public Task<HttpResponse<ServerResponseData<EquipResponse>>> UnequipCharm(string charmId) =>
        Call(Endpoints.UnequipCharm, charmId);

    /// <summary>
    /// The list is a single value for Call and isn't spread out, so three purchases make one call
    /// with one answer, not three.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> PurchaseListItem(List<ItemPurchaseRequest> purchases) =>
        Call(Endpoints.PurchaseListItem, purchases);

    public Task<HttpResponse<ServerResponseData<ItemInstance>>> ConsumeItem(string itemId, int quantity) =>
        Call(Endpoints.ConsumeItem, itemId, quantity);

    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> UnlockContainerItem(string itemId) =>
        Call(Endpoints.UnlockContainerItem, itemId);

    /// <summary>
    /// The name is wrapped in an object instead of being passed as a bare string: "lobby" goes out
    /// as an object whose Name is "lobby". The property's name is therefore part of the value.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GetAdPlacementsResult>>> GetAdPlacement(string placementName) =>
        Call(Endpoints.GetAdPlacement, new { Name = placementName });

    /// <summary>
    /// Both ids may be null, so they pass through Given instead of going to Call directly. They
    /// keep their places, placement first.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<RewardAdActivityResult>>> GetAdRewardActivity(string? placementId, string? rewardId) =>
        Call(Endpoints.GetAdRewardActivity, Given(placementId), Given(rewardId));

    public Task<HttpResponse<ServerResponseData<object>>> GetAdRewardMatch(string rewardType) =>
        Call(Endpoints.GetAdRewardMatch, rewardType);

    public Task<HttpResponse<ServerResponseData<ClaimZodiacCollectionResult>>> ClaimZodiacCollectionReward(string gender) =>
        Call(Endpoints.ClaimZodiacCollectionReward, gender);

    public Task<HttpResponse<ServerResponseData<DiscountEventData>>> GetDiscountProducts() =>
        Call(Endpoints.GetDiscountProducts);

    public Task<HttpResponse<ServerResponseData<List<PlayerEventIAPData>>>> GetEventIAPList() =>
        Call(Endpoints.GetEventIAPList);

    public Task<HttpResponse<ServerResponseData<PlayerEventIAPData>>> GetEventIAPPlayerData(string eventId) =>
        Call(Endpoints.GetEventIAPPlayerData, eventId);

    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> ClaimEventIAPReward(string eventId, string packId) =>
        Call(Endpoints.ClaimEventIAPReward, eventId, packId);

    /// <summary>Turns a receipt of the store into goods.</summary>
    /// <param name="extra">Says from which offer it was bought, or whom it is for.</param>
    public Task<HttpResponse<ServerResponseData<PurchaseClaim>>> ClaimPurchase(string currency, long price, string receipt, string productId, IReadOnlyDictionary<string, object> extra)
    {
        // These four names are what the service reads, so they are independent of the C# parameter
        // names and must not be changed along with them.
        var values = new Dictionary<string, object?>
        {
            ["currency"] = currency,
            ["price"] = price,
            ["receipt"] = receipt,
            ["product_id"] = productId,
        };
        // TryAdd keeps what is there already, so extra can add fields but can't replace the four
        // above. With a price of 499 and an extra "price" of 1, 499 is sent; an extra "offer" is
        // simply added. Add would throw on the repeated key instead. The loop needs a dictionary,
        // if only an empty one, as null would throw.
        foreach (var (key, value) in extra)
            values.TryAdd(key, value);
        return Send(Endpoints.ClaimPurchase, values);
    }

    public Task<HttpResponse<ServerResponseData<TestStoreData>>> GetTestStore() =>
        Call(Endpoints.GetTestStore);

    public Task<HttpResponse<ServerResponseData<TestPayment>>> PayInTestStore(string productId) =>
        Call(Endpoints.PayInTestStore, productId);

    /// <summary>
    /// Goes by the receipt, not by the product id that PayInTestStore takes, so the caller has to
    /// keep the receipt until then.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> CloseTestPayment(string receipt) =>
        Call(Endpoints.CloseTestPayment, receipt);
}

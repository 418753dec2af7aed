namespace Duskhollow;

// The clan's gems and what moved them.
public sealed partial class ClanWorld
{
    private const int LedgerPageSize = 30;

    /// <summary>When nothing says how long the next video has to wait, it doesn't.</summary>
    private const long LongAgo = 1691385000;

    private int _currentHistoryFundPageIndex;

    /// <summary>The next question begins with the newest entry again, and reads as many as are there already: whoever reads further down stays there.</summary>
    public void ReadLedgerAnew() => _currentHistoryFundPageIndex = 0;

    /// <summary>Reads the next page of what moved the fund, and when the next video can bring gems.</summary>
    /// <param name="isGetClanGem">Whether the fund itself is wanted, too.</param>
    public async Task GetLedgerClanInfo(bool isGetClanGem)
    {
        var adverts = ReadAdverts();
        var isNew = await ReadLedgerPage(isGetClanGem);
        await adverts;
        if (isNew)
            NotifyInfoChange();
    }

    private async Task<bool> ReadLedgerPage(bool isGetClanGem)
    {
        var pages = _currentHistoryFundPageIndex > 0 ? 1 : Math.Max(1, (lsClanLedger.Count + LedgerPageSize - 1) / LedgerPageSize);
        if (await Playfab.ClanService.GetLedgerClanInfoPaging(_currentHistoryFundPageIndex, pages * LedgerPageSize) is not { } page)
            return false;
        ledgerAds.rewardQuantity = page.freeGemAds;
        if (page.lsLedger.Count == 0)
            return false;
        foreach (var entry in page.lsLedger)
            entry.clanRole = RoleOf(entry.roleId);
        if (_currentHistoryFundPageIndex == 0)
            lsClanLedger.Clear();
        lsClanLedger.AddRange(page.lsLedger);
        _currentHistoryFundPageIndex += pages;
        if (!isGetClanGem)
            return true;
        var response = await Api.GetMyClanData();
        if (response.HasError || response.result?.data?.clan is not { } clan)
        {
            Log.Info(TAG, "Get gem clan failed");
            return false;
        }

        Keep(clan);
        return true;
    }

    private async Task ReadAdverts()
    {
        var response = await Api.GetReadOnlyData([], "title_data");
        if (response.HasError)
        {
            Log.Info(TAG, "failed with error " + response.error);
            return;
        }

        var read = Utilities.DeserializeObject<GetClanAdsResponse>(Utilities.SerializeObject(response.result?.data));
        if (read?.readOnlyData?.clanAds is { } adverts && adverts.TryGetValue("expire_time", out var end))
        {
            ledgerAds.tsTimeExpired = end;
            return;
        }

        ledgerAds.tsTimeExpired = LongAgo;
        Log.Info(TAG, "null");
    }
}

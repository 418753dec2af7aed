/*
 * Searches for clans and lists what the service finds. The view controller starts a search from
 * the button, from ReadAgain or with an empty text for suggestions, and ClanSearchModel asks the
 * service and calls back to fill the list. The model keeps the raw answers and the clans shown as
 * two lists with the same order, and turns an answer into a full ClanSearch only when a row asks
 * for it by index. Searches may overlap; only the newest may change the results or end the loading
 * state.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Finds clans by their name, and leads to their pages.</summary>
public sealed class ClanSearchViewController : Component, IReadsAgain
{
    private const float DELAY_PRESS_TIME = 3;

    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<ClanInfoSearchRow> clanInfoSearchRow = null!;
    [FromTemplate] private Button searchClanBtn = null!;
    [FromTemplate] private Field keySearchIp = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private ClanSearchModel? model;

    /// <summary>
    /// Added to this object at first use and kept from then on, so all searches of this view share
    /// one model and can outdate each other.
    /// </summary>
    public ClanSearchModel clanSearchModel => model ??= Object.Add<ClanSearchModel>();

    /// <summary>Shows the clans that the service suggests.</summary>
    public async void SeachClansWithEmptySearchBox()
    {
        // Here the button is locked until the search ends, whereas a search by words locks it for
        // a fixed time.
        searchClanBtn.Interactable = false;
        await Search("");
        if (this.Exists())
            searchClanBtn.Interactable = true;
    }

    /// <summary>Looks for what is written.</summary>
    public void SearchClanClicked()
    {
        // The method is public, so it checks the lock itself and doesn't rely on the button to
        // hold back clicks.
        if (!searchClanBtn.Interactable)
            return;
        searchClanBtn.Interactable = false;
        // The lock ends after three seconds, whether or not an answer has come. A slow search can
        // therefore be overtaken by the next one, which the model allows for.
        Later(Unlock, DELAY_PRESS_TIME);
        Search(keySearchIp.Value.Trim()).Forget();
    }

    /// <summary>
    /// Repeats the search with the words in the field now. It neither heeds nor sets the button's
    /// lock.
    /// </summary>
    public void ReadAgain() => Search(keySearchIp.Value.Trim()).Forget();

    protected override void OnCreate() => searchClanBtn.Clicked += SearchClanClicked;

    protected override void OnActivated()
    {
        // Results of a search by words go together with the words. With an empty field the list is
        // left as it is.
        if (keySearchIp.Value == "")
            return;
        keySearchIp.Value = "";
        scroller.ClearAll();
    }

    private static void OpenClan(ClanSearch clan) => Popups.ShowPopupClanInfo(clan.id, false, null);

    private void Unlock() => searchClanBtn.Interactable = true;

    private async Task Search(string words)
    {
        _goLoading.SetActive(true);
        scroller.ClearAll();
        try
        {
            await clanSearchModel.SearchClan(words, LoadDataScroll);
        }
        finally
        {
            // If "wolf" is overtaken by "bear" and ends first, IsSearching is still true and the
            // sign stays for "bear". If "bear" ends first, it hides the sign, and the late "wolf"
            // finds nothing left to change.
            if (this.Exists() && !clanSearchModel.IsSearching)
                _goLoading.SetActive(false);
        }
    }

    private void LoadDataScroll()
    {
        if (!this.Exists())
            return;
        Log.Info("ClanSearch", $"Load scroll: {clanSearchModel.clanSearches.Count}");
        scroller.Show(clanSearchModel.clanSearches, (row, clan) =>
        {
            row.GetInfoClanClicked = OpenClan;
            row.SetData(clanSearchModel.clanSearches.IndexOf(clan), clanSearchModel);
        }, clanInfoSearchRow);
    }
}

/// <summary>The clans of the last search.</summary>
public sealed class ClanSearchModel : Component
{
    private const string TAG = "Search Clan";

    /// <summary>
    /// Entry i belongs to entry i of clanSearches. Both lists are replaced together, or
    /// GetItemClanSearch would fill a row with another clan's data.
    /// </summary>
    private List<SearchClanResponse> searchClanResponses = [];
    private readonly Latest search = new();

    /// <summary>Those that were found. What stands in a row is only worked out once it shows.</summary>
    public List<ClanSearch> clanSearches { get; private set; } = [];

    /// <summary>
    /// An outdated search leaves this true, since it returns before the line that clears it.
    /// </summary>
    public bool IsSearching { get; private set; }

    /// <summary>Looks for clans; an empty text asks for the service's own choice. A later search makes an earlier one void.</summary>
    /// <param name="callback">Called when some were found, or when the service's own choice is empty.</param>
    public async Task SearchClan(string keySearch, Action callback)
    {
        // Taken before the request goes out; once a later call takes its own, this one is over.
        var mine = search.Next();
        IsSearching = true;
        (clanSearches, searchClanResponses) = ([], []);
        var found = await GetRepresentativeClanId(keySearch);
        if (mine.IsOver)
            return;
        IsSearching = false;
        // Null stands for an error from the service and is treated as no clans, but only a real
        // empty answer reaches the "not found" notice below.
        searchClanResponses = found ?? [];
        // Each entry gets just its id for now. The name stays empty, and GetItemClanSearch takes
        // that as the sign that the rest is still to be filled in.
        clanSearches = searchClanResponses.ConvertAll(static clan => new ClanSearch { repId = clan.ClanId });
        if (found is { Count: 0 })
        {
            Log.Info(TAG, "Not found!");
            if (keySearch != "")
                Notices.Show("SEARCH_CLAN_NOT_FOUND");
        }

        // Also runs when words found nothing or the service reported an error; the list is then
        // drawn empty.
        callback();
    }

    /// <summary>Asks the service. Null without an answer; the player has been told.</summary>
    public async Task<List<SearchClanResponse>?> GetRepresentativeClanId(string keySearch)
    {
        try
        {
            var response = await ClanScreens.Api.SearchClanOrPlayer(new() { ["search_str"] = keySearch, ["search_on"] = "clan" });
            // The data is written out as text and read back to get typed entries. If that yields
            // null, an empty list takes its place, so null is left to mean an error.
            return response.HasError ? null : Utilities.DeserializeObject<List<SearchClanResponse>>(Utilities.SerializeObject(response.result?.data)) ?? [];
        }
        catch (Exception error)
        {
            Log.Error(TAG, "SearchClanOrPlayer Error " + error.Message);
            return [];
        }
    }

    /// <summary>A found clan as its row shows it.</summary>
    public ClanSearch GetItemClanSearch(int index)
    {
        // A name means that the entry was worked out before, so scrolling back to a row reuses it.
        // The index must lie within the current results.
        if (clanSearches[index].name != "")
            return clanSearches[index];
        var found = searchClanResponses[index];
        // Written back to the same place, so that the next call for this index returns above. A
        // level that ClanWorld doesn't know gives 0 for the next level's experience.
        return clanSearches[index] = new ClanSearch
        {
            repId = clanSearches[index].repId,
            id = found.ClanId,
            name = found.ClanName,
            level = found.ClanLevel,
            badgeId = found.Badge,
            memberMaximum = found.MaxMember,
            memberCurrent = found.NumMember,
            trophy = found.ClanTrophy,
            clanInfo = new Clan
            {
                clanId = found.ClanId,
                clanName = found.ClanName,
                level = found.ClanLevel,
                clanBadge = found.Badge,
                maxMember = found.MaxMember,
                exp = found.ClanExp,
                currentQuestPoints = found.CurrentQuestPoint ?? [],
                currentQuestStatus = found.CurrentQuestStatus ?? [],
                description = found.Description,
                requireTrophy = found.TrophyRequire,
                nextLevel = ClanWorld.GetLevel(found.ClanLevel)?.nextLevelExp ?? 0,
            },
        };
    }
}

/// <summary>A clan that was found.</summary>
public sealed class ClanInfoSearchRow : CellView
{
    [FromTemplate] private Button infoBtn = null!;
    [FromTemplate] private Image badgeImg = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Text trophyTxt = null!;
    [FromTemplate] private Text memberTxt = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    /// <summary>Somebody wants to see the clan of a row.</summary>
    public Action<ClanSearch>? GetInfoClanClicked { private get; set; }

    public ClanSearch? clanSearch { get; private set; }

    public void SetData(int index, ClanSearchModel model)
    {
        _goLoading.SetActive(false);
        // Kept for the click as well, which needs the filled entry with its id.
        var clan = clanSearch = model.GetItemClanSearch(index);
        nameTxt.Value = PlayerText.AsWritten(clan.name);
        trophyTxt.Value = Utilities.FormatNumberWithCommas(clan.trophy);
        memberTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{clan.memberCurrent}/{clan.memberMaximum}");
        badgeImg.Sprite = Assets.GetIcon(clan.badgeId);
    }

    /// <summary>
    /// Added once, and reads the clan at the moment of the click, so a later SetData changes the
    /// target without a second handler. Before the first SetData a click does nothing.
    /// </summary>
    protected override void OnCreate() => infoBtn.Clicked += () =>
    {
        if (clanSearch is { } clan)
            GetInfoClanClicked?.Invoke(clan);
    };
}

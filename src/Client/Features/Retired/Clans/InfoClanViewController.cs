/*
 * Puts a whole clan on one scrolling page: its summary, a row for joining or leaving, and a row
 * for each member. SetData finds the clan, waits for its data and builds the rows, and the rows
 * report clicks back through callbacks. Joining and leaving go through `ClanScreens.World`, which
 * also tells whether the clan is the player's own. Because the page can be closed during any wait,
 * code that runs after one checks Exists before it touches the page.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A clan on one page: what it is, the way in or out, and everybody in it. Only developers find the way here.</summary>
public sealed class InfoClanViewController : BasePopup
{
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<InfoClanRow> _infoClanRow = null!;
    [FromTemplate] private Pattern<InfoClanManagerRow> _infoClanManagerRow = null!;
    [FromTemplate] private Pattern<InfoClanMemberRow> _infoClanMemberRow = null!;
    [FromTemplate] private SceneObject loadingObj = null!;

    /// <summary>
    /// The list that online news is written to. It starts empty, so a signal that comes before the
    /// clan is loaded has nobody to change.
    /// </summary>
    private List<ClanMember> members = [];

    /// <param name="idClan">Empty for one that the player could join.</param>
    public async void SetData(string idClan)
    {
        // The search may give null, an empty list or an entry without an id; all of them end as
        // "", which leads to a page without rows.
        if (idClan == "")
            idClan = (await Object.Add<ClanSearchModel>().GetRepresentativeClanId(""))?.FirstOrDefault()?.ClanId ?? "";
        // Compared only after the search, since that may have changed `idClan`. The test for "" is
        // needed because a player without a clan has "" as `MyClanId`, and the two would match.
        var isMyClan = idClan != "" && idClan == ClanScreens.World.MyClanId;
        (Clan? Clan, List<ClanMember> Members) found = (null, []);
        if (!isMyClan && idClan != "")
            found = await ClanScreens.World.GetOtherClanInfo(idClan);
        else if (isMyClan && await ClanScreens.ReadAnew())
            found = (ClanScreens.World.clanInfo, ClanScreens.World.clanMembers);
        // The page may have been closed during the awaits above.
        if (!this.Exists())
            return;
        // Hidden before the clan is checked, so that a failed read doesn't leave the loading sign
        // turning.
        loadingObj.SetActive(false);
        if (found.Clan is not { } clan)
            return;
        members = found.Members;
        // The player's own clan is passed as null, which makes the row follow
        // `ClanScreens.World.clanInfo` when it changes; another clan is passed as it was read.
        var rows = new MixedRows().Add(_infoClanRow, row => row.SetData(isMyClan ? null : clan)).Add(_infoClanManagerRow, row =>
        {
            row.JoinClanClicked = () => JoinClan(row, clan);
            row.LeaveClanClicked = LeaveClan;
            row.SetData(clan, members.Count, isMyClan);
        });
        foreach (var member in members)
            rows.Add(_infoClanMemberRow, row =>
            {
                row.InfoMemberClicked = static (member, _) => ViewInfoPlayerPopup.Open(member.playerId);
                row.SetData(member, ClanMemberContributionType.ClanGem);
            });
        scroller.Owner = rows;
        // The answer doesn't come back here but as a PlayerStatusUpdatedSignal, which OnCreate
        // listens for.
        ClanScreens.Manager<ChatController>().RequestPlayersOnlineStatus(members.Select(static member => member.playerId));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Reads the field when the signal comes, so it works on the members loaded last.
        this.RegisterListener<PlayerStatusUpdatedSignal>(signal => ClanMember.ShowOnline(members, signal.dictPlayerStatus));
    }

    private void JoinClan(InfoClanManagerRow row, Clan clan)
    {
        loadingObj.SetActive(true);
        TrackingService.LogEvent("xJoinClanClicked");
        // The first callback is for success and the second for failure, which only takes the
        // loading sign away.
        ClanScreens.World.JoinClan(clan.clanId, () =>
        {
            // An open clan takes the player in at once, while any other only receives a request.
            // This stands before the check of Exists because it must happen even if the page has
            // been closed meanwhile.
            if (clan.clanType == ClanType.Open)
                ClanScreens.World.FollowTo(clan.clanId);
            else
                Notices.Show("SendRequestJoinClan");
            if (!this.Exists())
                return;
            loadingObj.SetActive(false);
            // Set before the row is drawn again, so that its join button goes dead and the request
            // can't be sent twice.
            clan.isApplied = true;
            row.SetData(clan, members.Count, isMyClan: false);
            if (clan.clanType == ClanType.Open)
                Hide();
        }, () =>
        {
            if (this.Exists())
                loadingObj.SetActive(false);
        });
    }

    /// <summary>
    /// Runs only once the popup has its answer; following to "" stands for being in no clan.
    /// </summary>
    private void LeaveClan() => LeaveClanPopup.Ask(() =>
    {
        TrackingService.LogEvent("btn_leave_clan");
        ClanScreens.World.FollowTo("");
        if (this.Exists())
            Hide();
    });
}

/// <summary>How many are in a clan, and the way in or out.</summary>
public sealed class InfoClanManagerRow : Component
{
    [FromTemplate] private Button leaveBtn = null!;
    [FromTemplate] private Button joinBtn = null!;
    [FromTemplate] private Text quantityMemberTxt = null!;
    [FromTemplate] private SceneObject _goGemFund = null!;
    [FromTemplate] private Text _txtGemFund = null!;

    public Action? JoinClanClicked { private get; set; }

    public Action? LeaveClanClicked { private get; set; }

    public void SetData(Clan clan, int members, bool isMyClan)
    {
        quantityMemberTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{members}/{clan.maxMember}");
        leaveBtn.Object.SetActive(isMyClan);
        joinBtn.Object.SetActive(!isMyClan);
        // Joining needs a player without a clan and without a request already made to this one.
        joinBtn.Interactable = !clan.isApplied && ClanScreens.World.MyClanId == "";
        _goGemFund.SetActive(isMyClan);
        _txtGemFund.Value = Utilities.FormatNumberWithCommas(clan.gemFund);
    }

    protected override void OnCreate()
    {
        joinBtn.Clicked += () =>
        {
            TrackingService.LogEvent("btn_request_clan");
            JoinClanClicked?.Invoke();
        };
        leaveBtn.Clicked += () => LeaveClanClicked?.Invoke();
    }
}

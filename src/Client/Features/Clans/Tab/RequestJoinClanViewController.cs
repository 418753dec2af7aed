/*
 * Lists the players who ask to join the clan and sends the answers to the service. Opening the
 * view loads the list through RequestJoinClanModel; a row's button leads to Answer, which waits
 * for the service and then shows the list without that player, or loads it again if the answer
 * failed. After each of these lists, and when the view closes, the controller's listeners are told
 * whether somebody is still waiting. Accepted players change the clan itself, so closing the view
 * then has the clan read anew, once for all of them.
 */
namespace Duskhollow;

/// <summary>Those who want to join the player's clan, for its leaders and elders to answer.</summary>
public sealed class RequestJoinClanViewController : Component
{
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<RequestJoinClanRow> requestJoinClanRow = null!;
    [FromTemplate] private SceneObject loadingObj = null!;

    private readonly RequestJoinClanModel requestJoinClanModel = new();
    private Action? _cbGetServerMyClanAndRefreshUI;
    /// <summary>
    /// Set once somebody has been accepted since the view opened. Declining alone doesn't change
    /// the clan's members and so causes no new read.
    /// </summary>
    private bool isRefreshMyClan;

    /// <param name="cbGetServerMyClanAndRefreshUI">Reads the clan anew, once there are new members.</param>
    public void Init(Action cbGetServerMyClanAndRefreshUI) => _cbGetServerMyClanAndRefreshUI = cbGetServerMyClanAndRefreshUI;

    /// <summary>Asks who is waiting.</summary>
    public async void Load()
    {
        // The sign shows only until a first read has succeeded. After that the known list stays
        // visible while it is read again.
        loadingObj.SetActive(requestJoinClanModel.IsLoading);
        var error = await this.Still(requestJoinClanModel.GetListMemberRequestJoinClan(ClanScreens.World.MyClanId));
        loadingObj.SetActive(false);
        // An empty text is an error, too; only null means success. The details go to the log,
        // while the player gets a general message.
        if (error is not null)
        {
            Log.Error("Get List Request Join Clan", error);
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_FROM_SERVER"));
            return;
        }

        Show();
    }

    protected override void OnActivated()
    {
        isRefreshMyClan = false;
        Load();
    }

    protected override void OnDeactivated()
    {
        TellWhetherSomebodyWaits();
        if (!isRefreshMyClan)
            return;
        isRefreshMyClan = false;
        // Marked before the callback, which is what starts the new read.
        ClanScreens.World.MarkClanDataDirty();
        _cbGetServerMyClanAndRefreshUI?.Invoke();
    }

    private void Accept(ClanRequest request) => Answer(request, isAccepted: true);

    private void Decline(ClanRequest request) => Answer(request, isAccepted: false);

    private async void Answer(ClanRequest request, bool isAccepted)
    {
        var done = await this.Still(Waiting.For(isAccepted ? requestJoinClanModel.AcceptClanMember(request) : requestJoinClanModel.DeclineClanMember(request)));
        if (!done)
        {
            // perhaps they have found another clan, or somebody else has answered
            Load();
            return;
        }

        // Or-ed in, so that declining one player doesn't wipe out that another was accepted
        // before.
        isRefreshMyClan |= isAccepted;
        Show();
        Notices.Show("Success");
    }

    private void Show()
    {
        // The player's id serves as each row's key. The callbacks are set together with the
        // request, so a row shown for another player answers for that one.
        scroller.Show(requestJoinClanModel.clanMembersRequest, (row, request) =>
        {
            (row.AcceptMemberClicked, row.DeclineMemberClicked) = (Accept, Decline);
            row.SetData(request);
        }, requestJoinClanRow, static request => request.playerId);
        TellWhetherSomebodyWaits();
    }

    /// <summary>
    /// ClanManager listens here: it shows or hides the sign on the requests tab, and marks news
    /// when somebody waits.
    /// </summary>
    private void TellWhetherSomebodyWaits() => ClanScreens.World.controllerClan.receiverRequestJoinClan?.Invoke(requestJoinClanModel.clanMembersRequest.Count > 0);
}

/// <summary>Knows who wants to join, and brings the answers to the service.</summary>
public sealed class RequestJoinClanModel
{
    public List<ClanRequest> clanMembersRequest { get; private set; } = [];

    /// <summary>Whether it isn't known yet who is waiting.</summary>
    public bool IsLoading { get; private set; } = true;

    /// <summary>Asks who is waiting. Answers why that can't be said.</summary>
    public async Task<string?> GetListMemberRequestJoinClan(string idClan)
    {
        var response = await ClanScreens.Api.GetClanApplications(idClan);
        // An answer without a list counts as a failure even if no error is named. It then returns
        // "" because null would tell the caller that all went well.
        if (response.HasError || response.result?.data?.applications is not { } applications)
            return response.error ?? "";
        clanMembersRequest = applications.ConvertAll(static player => new ClanRequest
        {
            playerId = player.userId,
            playerName = player.displayName,
            avatar = new PlayfabPlayerAvatar { currentAvatar = player.avatar },
        });
        IsLoading = false;
        return null;
    }

    public Task<bool> AcceptClanMember(ClanRequest request) => Settle(request, ClanScreens.Service.AcceptClanMember(request, ClanScreens.World.MyClanId));

    public Task<bool> DeclineClanMember(ClanRequest request) => Settle(request, ClanScreens.Service.DeclineClanMember(request, ClanScreens.World.MyClanId));

    /// <summary>
    /// The request to the service is already under way when it gets here. The player leaves the
    /// list only after a yes, and is looked up by id, since a new read replaces the request
    /// objects.
    /// </summary>
    private async Task<bool> Settle(ClanRequest request, Task<bool> answer)
    {
        if (!await answer)
            return false;
        // the list may have been read anew meanwhile
        clanMembersRequest.RemoveAll(other => other.playerId == request.playerId);
        return true;
    }
}

/// <summary>Somebody who wants to join.</summary>
public sealed class RequestJoinClanRow : CellView
{
    [FromTemplate] private Button infoBtn = null!;
    [FromTemplate] private Button acceptBtn = null!;
    [FromTemplate] private Button declineBtn = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Image avatarImg = null!;

    private AvatarView picture = null!;
    /// <summary>
    /// Starts as an empty request, so the handlers never meet null.
    /// </summary>
    private ClanRequest _clanRequest = new();

    public Action<ClanRequest>? AcceptMemberClicked { private get; set; }

    public Action<ClanRequest>? DeclineMemberClicked { private get; set; }

    public void SetData(ClanRequest request)
    {
        _clanRequest = request;
        nameTxt.Value = PlayerText.AsWritten(request.playerName);
        picture.Show(request.playerId, request.avatar.currentAvatar);
    }

    /// <summary>
    /// The handlers are added once and read _clanRequest at the click, so they follow each SetData.
    /// The picture made here has to exist before SetData uses it.
    /// </summary>
    protected override void OnCreate()
    {
        picture = new AvatarView(avatarImg);
        infoBtn.Clicked += () => ViewInfoPlayerPopup.Open(_clanRequest.playerId);
        acceptBtn.Clicked += () =>
        {
            TrackingService.LogEvent("btn_approve_clan");
            AcceptMemberClicked?.Invoke(_clanRequest);
        };
        declineBtn.Clicked += () => DeclineMemberClicked?.Invoke(_clanRequest);
    }

    protected override void OnDestroyed() => picture.Dispose();
}

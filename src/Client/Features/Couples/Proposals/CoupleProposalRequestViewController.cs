/*
 * Lists the player's received and sent proposals and carries out the answers to them. Show asks
 * the controller for the requests, and LoadScrollData turns its cached list into headings and
 * rows, which the scroller fetches through the IListOwner methods. A button in a row runs Answer,
 * which calls back into OnReceiveRequestAction with the row's request. Accepting leads to the
 * congratulation popup, while declining, cancelling or a failed acceptance reloads the list. The
 * send button only leads on to another view through OnGoToOtherPopup.
 */
namespace Duskhollow;

/// <summary>What a player without a partner sees: proposals that came, those that were sent, and the way to a new one.</summary>
public sealed class CoupleProposalRequestViewController : Component, IListOwner
{
    private const string TAG = nameof(CoupleProposalRequestViewController);

    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Text txtName = null!;
    [FromTemplate] private Button btnSendProposal = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<CoupleProposalRequestCellViewController> proposalCell = null!;
    [FromTemplate] private Pattern<CoupleProposalRequestTitleCellViewController> titleCell = null!;
    [FromTemplate] private SceneObject goNoRequest = null!;
    [FromTemplate] private SceneObject goLoading = null!;

    /// <summary>
    /// One entry for each visible row, in order. A null Request marks a heading; Title is a
    /// localization key, translated only when the heading is drawn.
    /// </summary>
    private readonly List<(string Title, CoupleRequestData? Request)> _lsCellViewData = [];
    private AvatarView avatar = null!;
    [Manager] private CoupleController _coupleController = null!;

    /// <summary>Leads to another view of home, and closes this one.</summary>
    public Action<PopupHomeType>? OnGoToOtherPopup { get; set; }

    private string Me => Admin.playerData.playerId;

    /// <summary>Reads the proposals anew.</summary>
    public async void Show()
    {
        goLoading.SetActive(true);
        var player = Admin.playerData;
        txtName.Value = PlayerText.AsWritten(player.displayName);
        avatar.Show(player.playerId, player.avatar.currentAvatar);
        // The result is not used here: LoadScrollData reads the controller's lsCoupleRequest, so
        // it has to wait until this call is done.
        await this.Still(_coupleController.GetCoupleRequestsFromServer(CoupleRequestType.PROPOSAL));
        LoadScrollData();
        goLoading.SetActive(false);
    }

    public int GetNumberOfCells(List list) => _lsCellViewData.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component GetCellView(List list, int dataIndex, int cellIndex)
    {
        var (title, request) = _lsCellViewData[dataIndex];
        if (request is null)
        {
            var heading = list.GetCellView(titleCell);
            heading.SetTitle(Utilities.GetLocalize(title));
            return heading;
        }

        var row = list.GetCellView(proposalCell);
        row.SetData(request, Me, OnReceiveRequestAction);
        return row;
    }

    /// <summary>
    /// A heading has no request and so gives null; a proposal is known by its requestId, whatever
    /// its place in the list.
    /// </summary>
    public object? GetKey(int dataIndex) => _lsCellViewData[dataIndex].Request?.requestId;

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        scroller.Owner = this;
        btnSendProposal.Clicked += BtnSendProposal_OnClicked;
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void LoadScrollData()
    {
        _lsCellViewData.Clear();
        // The cached list may hold other request types, which are dropped before the split into
        // received and sent.
        var proposals = _coupleController.lsCoupleRequest.FindAll(static request => request.requestType == CoupleRequestType.PROPOSAL);
        Add("COUPLE_PROPOSAL_TITLE", proposals.FindAll(request => request.receiverId == Me));
        Add("COUPLE_SENT_PROPOSAL_TITLE", proposals.FindAll(request => request.senderId == Me));
        // Headings are added only with proposals under them, so a count of zero means that there
        // is nothing in either group.
        goNoRequest.SetActive(_lsCellViewData.Count == 0);
        scroller.ReloadInPlace();

        void Add(string title, List<CoupleRequestData> requests)
        {
            // An empty group gets no heading. Two received and one sent proposal make five rows:
            // heading, two proposals, heading, one proposal. With none received and one sent there
            // are just two rows.
            if (requests.Count > 0)
                _lsCellViewData.Add((title, null));
            _lsCellViewData.AddRange(requests.Select(request => (title, (CoupleRequestData?)request)));
        }
    }

    /// <summary>
    /// Decline and Cancel share End and differ only in the server call and the notice. Accept has
    /// its own path because it needs the new couple's profile. The last arm takes Cancel and would
    /// also take a value added to the enum later.
    /// </summary>
    private Task OnReceiveRequestAction(CoupleRequestData request, ProposalAnswer answer) => answer switch
    {
        ProposalAnswer.Accept => AcceptProposal(request),
        ProposalAnswer.Decline => End(request, _coupleController.RejectCoupleRequest, "COUPLE_REJECT_SUCCESS"),
        _ => End(request, _coupleController.CancelCoupleRequest, "COUPLE_CANCEL_SUCCESS"),
    };

    private async Task AcceptProposal(CoupleRequestData request)
    {
        // The right side is evaluated only after a successful call, so it reads the profile as the
        // controller holds it then. A profile that lacks either partner is handled as a failure,
        // too, since the popup needs both.
        if (!await _coupleController.AcceptCoupleRequest(request.requestId) || _coupleController.coupleProfileData is not { adamData: { } adam, evaData: { } eva } couple)
        {
            Log.Error(TAG, $"AcceptProposal: Failed to accept proposal requestId={request.requestId}");
            Refresh();
            return;
        }

        this.PostEvent(new CoupleDataUpdateSignal());
        Popups.ShowPopup<CoupleCongratulationPopup>(UtilityUI.LowPopupContainerTf!).SetData(new CoupleCongratulationData
        {
            adamPlayerId = adam.playerId, adamDisplayName = adam.displayName, adamAvatar = adam.avatar, lsAdamSkin = adam.lsSkin,
            evePlayerId = eva.playerId, eveDisplayName = eva.displayName, eveAvatar = eva.avatar, lsEveSkin = eva.lsSkin, weddingRingId = couple.weddingRingId,
        });
    }

    /// <summary>
    /// The caller passes the controller method to run. The notice appears only when that returns
    /// true, but the list is reloaded either way.
    /// </summary>
    private async Task End(CoupleRequestData request, Func<string, Task<bool>> end, string notice)
    {
        if (await end(request.requestId))
            Notices.Show(notice);
        else
            Log.Error(TAG, $"Failed to end proposal requestId={request.requestId}");
        Refresh();
    }

    // what has crossed the answer shows, too
    private void Refresh()
    {
        // The server may answer after this view is gone or hidden; then nothing is reloaded.
        if (this.Exists() && Object.Active)
            Show();
    }

    private void BtnSendProposal_OnClicked()
    {
        // Missing bag data, no entry for rings and an empty entry all count as having no ring.
        var hasRing = GlobalData.Get<BagData>()?.GetValueOrDefault(BagItemType.COUPLE_RING) is { Count: > 0 };
        if (hasRing)
            Ask("OPEN_BAG_TO_SELECT_COUPLE_RING", PopupHomeType.Bag);
        else if (Screens.IsInMenu())
            Ask("NO_COUPLE_RING_IN_BAG", PopupHomeType.CoupleRingShop);

        // The required closeness is put into the text, and the view is passed to OnGoToOtherPopup
        // only when the dialog runs its action.
        void Ask(string text, PopupHomeType view) => Popups.ShowPopupGenericConfirm(
            Utilities.GetLocalizeParameter(Utilities.GetLocalize(text), $"{SendProposalPopup.Closeness}"), () => OnGoToOtherPopup?.Invoke(view), "NOTICE");
    }
}

/// <summary>What a player does about a proposal.</summary>
public enum ProposalAnswer
{
    Accept,
    Decline,
    Cancel,
}

/// <summary>What stands over the proposals of one kind.</summary>
public sealed class CoupleProposalRequestTitleCellViewController : Component
{
    [FromTemplate] private Text txtTitle = null!;

    public void SetTitle(string title) => txtTitle.Value = title;
}

/// <summary>One proposal: to be answered, or to be taken back.</summary>
public sealed class CoupleProposalRequestCellViewController : Component
{
    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Text txtProposal = null!;
    [FromTemplate] private Image imgReceivedBackground = null!;
    [FromTemplate] private Image imgSentBackground = null!;
    [FromTemplate] private Image imgRing = null!;
    [FromTemplate] private Text txtRingName = null!;
    [FromTemplate] private Button btnAccept = null!;
    [FromTemplate] private Button btnDecline = null!;
    [FromTemplate] private Button btnCancel = null!;

    private AvatarView avatar = null!;
    private CoupleRequestData _requestData = new();
    private Func<CoupleRequestData, ProposalAnswer, Task>? _onRequestAction;
    /// <summary>
    /// True from a tap until the owner's task has ended; it covers all three buttons of this row,
    /// but not other rows.
    /// </summary>
    private bool isAnswering;

    public void SetData(CoupleRequestData requestData, string ownId, Func<CoupleRequestData, ProposalAnswer, Task> onRequestAction)
    {
        (_requestData, _onRequestAction) = (requestData, onRequestAction);
        // The dictionary's value is turned into text independently of the culture. Without a
        // ring_id the text is empty, and the ring's image is hidden and its name blanked.
        var ring = Convert.ToString(requestData.dictData.GetValueOrDefault("ring_id"), System.Globalization.CultureInfo.InvariantCulture) ?? "";
        imgRing.Object.SetActive(ring != "");
        imgRing.Sprite = ring == "" ? "" : Assets.GetIcon(ring);
        txtRingName.Value = ring == "" ? "" : Utilities.GetLocalize(ring);
        // Decides which side the row shows. If the player is the sender, the receiver's name and
        // avatar appear with the cancel button; otherwise the sender's appear with accept and
        // decline. Both states are set each time, so a refilled row keeps nothing from its last
        // proposal.
        var sent = requestData.senderId == ownId;
        txtProposal.Value = PlayerText.AsWritten(sent
            ? $"{Utilities.GetLocalize("COUPLE_SENT_PROPOSAL_DESC")} {requestData.receiverName}"
            : $"{Utilities.GetLocalize("COUPLE_RECEIVED_PROPOSAL_DESC")} {requestData.senderName}");
        if (sent)
            avatar.Show(requestData.receiverId, requestData.receiverAvatar);
        else
            avatar.Show(requestData.senderId, requestData.senderAvatar);
        btnAccept.Object.SetActive(!sent);
        btnDecline.Object.SetActive(!sent);
        btnCancel.Object.SetActive(sent);
        imgReceivedBackground.Object.SetActive(!sent);
        imgSentBackground.Object.SetActive(sent);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        btnAccept.Clicked += () => Answer(ProposalAnswer.Accept);
        btnDecline.Clicked += () => Answer(ProposalAnswer.Decline);
        btnCancel.Clicked += () => Answer(ProposalAnswer.Cancel);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    // one answer at a time: a yes can't be overtaken by a no
    private async void Answer(ProposalAnswer answer)
    {
        if (isAnswering || _onRequestAction is null)
            return;
        isAnswering = true;
        try
        {
            // The callback returns the task of the whole answer, so the flag stays set until the
            // server call and what follows it are done.
            await Waiting.During(nameof(CoupleProposalRequestViewController), () => _onRequestAction(_requestData, answer));
        }
        finally
        {
            // Reset even when the answer throws, or the row's buttons would stay dead.
            isAnswering = false;
        }
    }
}

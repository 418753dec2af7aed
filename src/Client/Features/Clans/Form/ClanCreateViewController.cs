/*
 * Runs the form with which a player founds a clan or, with isEdit, changes one. FillData spreads
 * an existing clan over the fields and remembers it; founding needs only Init. Send gathers the
 * fields, has Fault check them, sends the cover and then hands everything to ClanCreateModel,
 * which answers through OnFounded, OnChanged or a callback that frees the form. The avatar event
 * is joined in OnCreate and left in OnDestroyed, while the Escape key is held from OnActivated to
 * OnDeactivated.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>The papers of a clan: to found one, or to change one.</summary>
public sealed partial class ClanCreateViewController : Component
{
    private const int GEM_CREATE_CLAN = 500;
    private const int GEM_CHANGE_INFO = 500;
    private const int MostOfNickname = 8;

    [FromTemplate] private bool isEdit;
    [FromTemplate] private Field nameIp = null!;
    [FromTemplate] private Field descriptionIp = null!;
    [FromTemplate] private Field ipNickname = null!;
    [FromTemplate] private Button badgeBtn = null!;
    [FromTemplate] private Image badgeImg = null!;
    [FromTemplate] private string badgeClanSt = "badge_0";
    [FromTemplate] private HorizontalJumpToScroll typeClanScroll = null!;
    [FromTemplate] private HorizontalJumpToScroll requireTrophyScroll = null!;
    [FromTemplate] private Button createClanBtn = null!;
    [FromTemplate] private Text txtPrice = null!;
    [FromTemplate] private SceneObject loadingObj = null!;
    [FromTemplate(Optional = true)] private Button? renameClanBtn;
    [FromTemplate(Optional = true)] private RenameClanPopup? renameClanObj;
    [FromTemplate(Optional = true)] private Button? btnClose;

    private readonly ClanCreateModel clanCreateModel = new();
    private string clanId = "";
    /// <summary>
    /// The clan as FillData received it, null when founding. Send compares the fields with it to
    /// tell what the player has touched.
    /// </summary>
    private Clan? before;
    private Action? Cb;
    private Action? cbRefreshMyClanAfterCreate;

    /// <param name="cbRefreshMyClanAfterCreate">Runs when a clan was founded.</param>
    public void Init(Action cbRefreshMyClanAfterCreate) => this.cbRefreshMyClanAfterCreate = cbRefreshMyClanAfterCreate;

    /// <summary>Shows the papers of a clan that is to be changed.</summary>
    /// <param name="cb">Runs when it was changed.</param>
    public void FillData(Clan clan, Action cb)
    {
        Cb = cb;
        (clanId, before) = (clan.clanId, clan);
        renameClanObj?.SetData(clan);
        Fill(nameIp, clan.clanName);
        Fill(ipNickname, clan.nickname);
        Fill(descriptionIp, clan.description);
        SetBadge(clan.clanBadge);
        // The picker's place doubles as the number of the ClanType, here and in Send, so its
        // values must stand in the order of that enum.
        typeClanScroll.SetId((int)clan.clanType);
        // For a trophy count that the picker doesn't offer, IndexOf gives -1 and the picker stays
        // where it is.
        if (requireTrophyScroll.IndexOf(clan.requireTrophy.ToString(CultureInfo.InvariantCulture)) is >= 0 and var index)
            requireTrophyScroll.SetId(index);
        txtPrice.Value = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("CreateClan")} {GEM_CHANGE_INFO}");
        ShowCoverOf(clan);

        static void Fill(Field field, string text) => field.Fill(text);
    }

    /// <summary>Takes another name. It is sent with everything else.</summary>
    public void Rename(string name) => nameIp.Value = name;

    public void SetBadge(string id)
    {
        badgeClanSt = id;
        badgeImg.Sprite = Assets.GetIcon(id);
    }

    protected override void OnCreate()
    {
        ManagerAvatar.OnAvatarDownloadCompleted += LoadAvatar;
        // When editing, the field itself is locked and the name changes through the rename card,
        // which calls Rename.
        nameIp.Write("readOnly", isEdit ? "true" : "false");
        badgeBtn.Clicked += BadgeClanClicked;
        ipNickname.Changed += OnInputNickname;
        createClanBtn.Clicked += () => Send().Forget();
        if (btnClose is not null)
            btnClose.Clicked += Close;
        if (renameClanObj is { } rename)
        {
            rename.clanCreateViewController = this;
            renameClanBtn!.Clicked += () => rename.Object.SetActive(true);
        }

        ListenToPictureButtons();
    }

    protected override void OnActivated()
    {
        if (isEdit)
            Game.Current.Keyboard.Listen(Key.Escape, this, () =>
            {
                Close();
                return true;
            });
    }

    protected override void OnDeactivated() => Game.Current.Keyboard.Forget(this);

    protected override void OnDestroyed() => ManagerAvatar.OnAvatarDownloadCompleted -= LoadAvatar;

    /// <summary>Why a clan can't be written down like this; none when it can.</summary>
    internal static string? Fault(Clan clan, bool isEdit, int gems)
    {
        var (name, about, nickname) = (clan.clanName, clan.description, clan.nickname);
        (bool IsBroken, string Notice)[] rules =
        [
            (gems < (isEdit ? GEM_CHANGE_INFO : GEM_CREATE_CLAN), isEdit ? "NotEnoughGemsInFund" : "NOT_ENOUGH_GEM"),
            (name.Length == 0, "EnterName"),
            (name.Length < 4, "TheNameShort"),
            (name.Length > 60, "TheNameLong"),
            (BadWordFilterManager.CheckBadWords(name), "bad_word_alert"),
            (about.Length < 4, "TheDescriptionShort"),
            (about.Length > 200, "TheDescriptionLong"),
            (BadWordFilterManager.CheckBadWords(about), "CLAN_DESC_BAD_WORD_ALERT"),
            (nickname.Length == 0, "input_nickname"),
            (BadWordFilterManager.CheckBadWords(nickname), "CLAN_NICK_NAME_BAD_WORD_ALERT"),
        ];
        // The first broken rule wins, so their order matters: an empty name is also shorter than
        // 4, yet gets "EnterName" and not "TheNameShort". Names of 4 to 60 characters and
        // descriptions of 4 to 200 keep the length rules. When no rule is broken, Find returns the
        // default tuple, whose Notice is null.
        return Array.Find(rules, static rule => rule.IsBroken).Notice;
    }

    /// <summary>The letters and digits of a nickname, small, and only the first of them.</summary>
    internal static string CleanNickname(string text) => NoLetter().Replace(text, "").ToLowerInvariant() is var letters && letters.Length > MostOfNickname ? letters[..MostOfNickname] : letters;

    private static ManagerAvatar ManagerAvatar => ClanScreens.Manager<ManagerAvatar>();

    // the card for another name goes first
    private void Close() => (renameClanObj is { Object.ActiveSelf: true } card ? card.Object : Object).SetActive(false);

    private void OnInputNickname(string text)
    {
        // Writes back only a text that cleaning changes, so if the write raises Changed again, the
        // next pass finds nothing to do. "Ab-C 12345678" loses the hyphen and the space, becomes
        // small and is cut to "abc12345".
        if (CleanNickname(text) is var clean && clean != text)
            ipNickname.Value = clean;
    }

    private void BadgeClanClicked() => Popups.ShowPopup<ClanBadgePopup>(UtilityUI.canvasOverlayTf!).SetUp(SetBadge);

    private async Task Send()
    {
        // The newest state known of this same clan; what FillData received serves when World holds
        // another clan or none.
        var now = ClanScreens.World.clanInfo is { } known && known.clanId == clanId ? known : before;
        // Choose merges field by field. If the form opened with a trophy count of 100 and World
        // now has 200, an untouched 100 is sent as 200, while 300 picked by the player is sent as
        // 300. When founding, before is null and the fields are taken as they are.
        var clan = new Clan
        {
            clanId = clanId,
            clanName = Choose(nameIp.Value.Trim(), static clan => clan.clanName),
            clanBadge = Choose(badgeClanSt, static clan => clan.clanBadge),
            description = Choose(descriptionIp.Value, static clan => clan.description),
            nickname = Choose(ipNickname.Value, static clan => clan.nickname),
            clanType = Choose((ClanType)typeClanScroll.GetId(), static clan => clan.clanType),
            requireTrophy = Choose(int.Parse(requireTrophyScroll.GetContent(), CultureInfo.InvariantCulture), static clan => clan.requireTrophy),
        };

        // nobody pays for papers that stay as they are
        if (now is not null && newCover is null && (clan.clanName, clan.clanBadge, clan.description, clan.nickname, clan.clanType, clan.requireTrophy)
            == (now.clanName, now.clanBadge, now.description, now.nickname, now.clanType, now.requireTrophy))
        {
            Close();
            return;
        }

        // A change is measured against the clan's fund, founding against the player's own gems.
        // Without a known clan the fund counts as 0.
        if (Fault(clan, isEdit, isEdit ? ClanScreens.World.clanInfo?.gemFund ?? 0 : Admin.playerData.gem) is { } fault)
        {
            Notices.Show(fault);
            return;
        }

        // The button stays disabled until a callback or the catch below frees it, so the same
        // papers aren't sent twice.
        SetBusy(true);
        try
        {
            clan.currentImage = await GetCoverImage();
            // An empty path means that no new cover was placed: a change then says that the
            // picture is the same, and a new clan gets the default one.
            if (isEdit)
                await clanCreateModel.ChangeClanInfo(clan, clan.currentImage != "", OnChanged, () => SetBusy(false));
            else
            {
                if (clan.currentImage == "")
                    clan.currentImage = Constant.CLAN_IMAGE_DEFAULT;
                await clanCreateModel.CreateClan(clan, OnFounded, () => SetBusy(false));
            }
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            SetBusy(false);
        }

        // what wasn't touched here stays as somebody else may have changed it meanwhile
        T Choose<T>(T here, Func<Clan, T> part) => before is not null && now is not null && Equals(here, part(before)) ? part(now) : here;
    }

    private async Task OnFounded(string id)
    {
        // Reached only once the service has founded the clan, so a refusal takes no gems here.
        CurrencyManager.Instance.Consume(Currency.GEM, GEM_CREATE_CLAN, "create_clan");
        await ClanScreens.World.ReconnectChatAfterClanIdUpdate(id);
        TrackingService.LogEvent("create_clan_success");
        Notices.Show("CREATE_CLAN_SUCCESS");
        if (!this.Exists())
            return;
        ReloadIUClan();
        SetBusy(false);
    }

    private void ReloadIUClan()
    {
        cbRefreshMyClanAfterCreate?.Invoke();
        nameIp.Fill("");
        ipNickname.Fill("");
        descriptionIp.Fill("");
        SetBadge("badge_0");
        typeClanScroll.SetId(0);
        requireTrophyScroll.SetId(0);
        // Also drops newCover, so that the next clan founded here doesn't take over this picture.
        ShowCoverOf(new Clan());
    }

    private async void OnChanged()
    {
        TrackingService.LogEvent("edit_clan_success");
        // Comes before NotifyInfoChange, so that listeners look at the clan after the reading. Cb
        // runs last, and only while the form exists.
        await ClanScreens.ReadAnew();
        ClanScreens.World.NotifyInfoChange();
        if (!this.Exists())
            return;
        SetBusy(false);
        Cb?.Invoke();
    }

    private void SetBusy(bool busy)
    {
        // The answer may arrive after the form is gone, and then there is nothing left to free.
        if (!this.Exists())
            return;
        createClanBtn.Interactable = !busy;
        loadingObj.SetActive(busy);
    }

    [GeneratedRegex("[^a-zA-Z0-9]")]
    private static partial Regex NoLetter();
}

/*
 * Builds the carousel of banners at home and turns its pages. Init makes an item for each banner
 * meant for the player's server, then asks for all their pictures. The first answer for one of
 * them starts a short wait, after which Reveal shows the carousel at its first page. The
 * dictionary ties it together: its keys are the banner names, which also serve as the ids of the
 * downloads, and its count sets the number of pages and dots.
 */
namespace Duskhollow;

/// <summary>The carousel of pictures at home. It shows itself when the first picture has come.</summary>
public sealed class BannerManager : Component
{
    private const string TAG = nameof(BannerManager);
    private const float RevealSeconds = 1;
    private const float PageSeconds = 5;

    /// <summary>Last words of banners' names that keep them to the players of one server.</summary>
    private static readonly Dictionary<string, string> servers = new() { ["VIE"] = "VI", ["THAI"] = "TH", ["ENG"] = "EN", ["PT"] = "PT" };

    [FromTemplate] private Pages _bannerScroller = null!;
    [FromTemplate] private SceneObject _contentBannerTf = null!;
    [FromTemplate] private SceneObject _paginationTf = null!;
    [FromTemplate] private Pattern<BannerItem> _gobannerItem = null!;
    [FromTemplate] private SceneObject _promote = null!;

    private readonly Dictionary<string, BannerItem> _dictBannerItemView = [];
    [Manager] private ManagerAvatar _managerAvatar = null!;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    public void Init() => SetUpBanner(Setting.lsBanner);

    /// <summary>Whether the pages turn without the player.</summary>
    public void TurnByItself(bool isOn)
    {
        // The old timer goes first, so that switching on twice doesn't turn the pages twice as
        // often.
        Cancel(Turn);
        if (isOn)
            Repeat(Turn, PageSeconds, PageSeconds);
    }

    /// <summary>Whether a banner is for the players of the chosen server.</summary>
    public static bool IsLanguageSupport(string bannerName) =>
        !servers.TryGetValue(bannerName[(bannerName.LastIndexOf('_') + 1)..], out var server) || server == DataManager.GetString(SaveTag.SERVER_CODE_MATCHING);

    protected override void OnCreate()
    {
        _managerAvatar.OnAvatarDownloadCompleted += OnImageDownloadedCompleted;
        _bannerScroller.PageChanged += ShowDot;
    }

    /// <summary>
    /// Releases the avatar manager's event, which would otherwise still call a destroyed carousel.
    /// </summary>
    protected override void OnDestroyed() => _managerAvatar.OnAvatarDownloadCompleted -= OnImageDownloadedCompleted;

    private void SetUpBanner(List<BannerEvent>? lsBanner)
    {
        // Hidden again on each setup, until a picture arrives and Reveal runs.
        _promote.SetActive(false);
        foreach (var item in _dictBannerItemView.Values)
            item.Object.Destroy();
        _dictBannerItemView.Clear();
        // Checked after the old items are gone, so switching banners off also clears those already
        // built.
        if (!Setting.isShowPromoBannerZodiacDKO || lsBanner is null)
            return;
        foreach (var banner in lsBanner)
        {
            // The word after the last underscore decides: "Sale_VIE" is kept only when the saved
            // server code is "VI", while "Sale_Summer" ends in no listed word and is kept for
            // everyone. A banner without a name is skipped.
            if (banner.Name is not { } name || !IsLanguageSupport(name))
                continue;
            // Names are the keys by which pictures find their item, so the first banner of a name
            // stays and later ones are dropped.
            if (_dictBannerItemView.ContainsKey(name))
            {
                Log.Warning(TAG, $"two banners are called {name}");
                continue;
            }

            var item = _gobannerItem.Copy(_contentBannerTf);
            item.Object.Name = name;
            item.Init(banner);
            _dictBannerItemView[name] = item;
        }

        // Three banners show the first three dots; a single banner shows none.
        for (var i = 0; i < _paginationTf.Children.Count; i++)
            _paginationTf.Children[i].SetActive(i < _dictBannerItemView.Count && _dictBannerItemView.Count > 1);
        ShowDot(0);

        // a picture of the game is there at once, so all banners have to stand before the first is asked for
        foreach (var (name, item) in _dictBannerItemView)
            _managerAvatar.DownloadAvatar(name, item.bannerEvent!.UrlBackground ?? "");
    }

    private void OnImageDownloadedCompleted(string id, string path, Sprite? sprite)
    {
        // Downloads with an id that is no banner's name are ignored here.
        if (!_dictBannerItemView.TryGetValue(id, out var item))
            return;
        // A missing or default picture leaves the icon as it is, but still counts as an answer
        // below, so a failed download doesn't keep the carousel hidden.
        if (sprite is not null && sprite.Name != Assets.DefaultSpr)
            item.icon.Show(sprite);
        // Pictures that come during the wait or after the reveal don't start another one, which
        // would throw the player back to the first page.
        if (!_promote.ActiveSelf && !IsWaiting(Reveal))
            Later(Reveal, RevealSeconds);
    }

    private void Turn()
    {
        // Wraps at the end: with 4 banners, page 3 is followed by (3 + 1) % 4 = 0. The count check
        // also keeps the remainder from dividing by zero.
        if (_dictBannerItemView.Count > 1 && _promote.ActiveSelf)
            _bannerScroller.Page = (_bannerScroller.Page + 1) % _dictBannerItemView.Count;
    }

    private void Reveal()
    {
        _promote.SetActive(true);
        _bannerScroller.Page = 0;
    }

    private void ShowDot(int page)
    {
        for (var i = 0; i < _paginationTf.Children.Count; i++)
            _paginationTf.Children[i].Box!.SetState("chosen", i == page);
    }
}

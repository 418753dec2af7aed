/*
 * Holds three small dialogs: one writes the clan's news, one takes another name, one offers the
 * badges. Only the news goes to the service from here; name and badge are handed back to the
 * caller, and the clan form sends them later with its other fields. Each gets its data or callback
 * from outside, through InitData, SetData or SetUp, and closes itself when done.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Writes the clan's news.</summary>
public sealed class ChangeClanNewsPopup : BasePopup
{
    private const int MAX_CHARACTERS = 500;

    [FromTemplate] private Field inputNews = null!;
    [FromTemplate] private Text txtTotalChar = null!;
    [FromTemplate] private Button btnOk = null!;

    private Action<string>? cbSuccess;

    /// <param name="cbSuccess">Gets the new text, once the service has it.</param>
    public void InitData(string oldNews, Action<string> cbSuccess)
    {
        this.cbSuccess = cbSuccess;
        inputNews.Value = oldNews;
        UpdateTotalChar();
        WriteIn(inputNews);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        inputNews.Changed += OnInputNews;
        btnOk.Clicked += BtnOk_OnClicked;
        UpdateTotalChar();
    }

    /// <summary>
    /// The cut comes before the count: 510 pasted characters become 500, and the counter then reads
    /// 500/500.
    /// </summary>
    private void OnInputNews(string text)
    {
        if (text.Length > MAX_CHARACTERS)
            inputNews.Value = text[..MAX_CHARACTERS];
        UpdateTotalChar();
    }

    private void UpdateTotalChar() => txtTotalChar.Value = string.Create(CultureInfo.InvariantCulture, $"{inputNews.Value.Length}/{MAX_CHARACTERS}");

    private async void BtnOk_OnClicked()
    {
        // Taken before the wait, so cbSuccess gets exactly the text that was sent, even if the
        // field changes meanwhile.
        var text = inputNews.Value;
        btnOk.Interactable = false;
        var response = await ClanScreens.Api.PostClanNews(text);
        if (!response.HasError)
        {
            Notices.Show("change_clan_news_success");
            cbSuccess?.Invoke(text);
        }

        // The callback above runs even when the popup is gone; only the steps that touch the popup
        // itself stop here.
        if (!this.Exists())
            return;
        btnOk.Interactable = true;
        if (!response.HasError)
            Hide();
    }
}

/// <summary>Another name for the clan in its papers.</summary>
public sealed class RenameClanPopup : Component
{
    [FromTemplate] private Field nameClanIp = null!;
    [FromTemplate] private Button renameClanBtn = null!;
    [FromTemplate] private Button closeBtn = null!;
    [FromTemplate] private Button tapOutCloseBtn = null!;

    private Clan? clanInfo;

    /// <summary>The papers that take the name.</summary>
    internal ClanCreateViewController? clanCreateViewController { get; set; }

    public void SetData(Clan clan) => clanInfo = clan;

    protected override void OnCreate()
    {
        renameClanBtn.Clicked += RenameClan;
        closeBtn.Clicked += ClosePopup;
        tapOutCloseBtn.Clicked += ClosePopup;
    }

    protected override void OnActivated()
    {
        // Each opening begins with the name of the clan given to SetData, not with one already
        // handed to the form but not yet sent.
        nameClanIp.Fill(clanInfo?.clanName ?? "");
        // it wakes up after this
        Later(nameClanIp.Focus, 0);
        // the papers below listen, too
        Game.Current.Keyboard.ListenForBack(closeBtn);
    }

    private void RenameClan()
    {
        // Only an empty field is refused here. Length and bad words are checked by the form's
        // Fault when everything is sent.
        if (nameClanIp.Value == "")
        {
            Notices.Show("EnterName");
            Sounds.PlaySound(AUDIOLIST.not_ready);
            return;
        }

        clanCreateViewController?.Rename(nameClanIp.Value);
        ClosePopup();
    }

    private void ClosePopup() => Object.SetActive(false);
}

/// <summary>Lets the player choose the clan's sign.</summary>
public sealed class ClanBadgePopup : BasePopup
{
    [FromTemplate] private Pattern<Button> badgeObj = null!;
    [FromTemplate] private Grid badgeTf = null!;

    private Action<string>? callback;

    /// <param name="callback">Gets the id of the chosen sign.</param>
    public void SetUp(Action<string> callback) => this.callback = callback;

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < Constant.BadgeClanCount; i++)
        {
            // Declared inside the loop, so that each button's handler keeps its own id.
            var id = string.Create(CultureInfo.InvariantCulture, $"{Constant.BadgeClan}{i}");
            var badge = badgeObj.Copy(badgeTf);
            ((Image)badge.Object.Children[0].Box!).Sprite = Assets.GetIcon(id);
            badge.Clicked += () =>
            {
                // The callback is read at the press, so SetUp may come after the badges were made.
                callback?.Invoke(id);
                Hide();
            };
        }
    }
}

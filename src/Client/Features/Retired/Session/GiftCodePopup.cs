namespace Duskhollow;

/// <summary>Takes the code of a present.</summary>
public sealed class GiftCodePopup : BasePopup
{
    [FromTemplate] private Field ip_gift_code = null!;
    [FromTemplate] private Button btn_ok = null!;

    public void OKClick() => RedeemCode(() => Tell("GIFT_CODE_FAILED"));

    /// <summary>The game service knows no codes, so none is taken.</summary>
    public void RedeemCode(Action callback_failed) => callback_failed();

    protected override void OnActivated() => WriteIn(ip_gift_code);

    protected override void OnCreate()
    {
        base.OnCreate();
        btn_ok.Clicked += OKClick;
        ip_gift_code.Submitted += _ => OKClick();
    }

    private void Tell(string key)
    {
        Notices.Show(key);
        Hide();
    }
}

/*
 * Lets a partner edit either the couple's name or its story in one popup. SetData stores the kind,
 * which decides the visible field, the texts and the price. On the button, WhyNot checks the text:
 * a reason is shown as a notice and the popup stays open, otherwise kind and text go to the
 * callback and the popup closes. Saving is left to the callback.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets a partner write another name or story for the couple.</summary>
public sealed class ChangeCoupleInfoPopup : BasePopup
{
    [FromTemplate] private Text txtTitle = null!;
    [FromTemplate] private Text txtDescription = null!;
    [FromTemplate] private SceneObject goName = null!;
    [FromTemplate] private Text txtNameTitle = null!;
    [FromTemplate] private Field inputName = null!;
    [FromTemplate] private SceneObject goStory = null!;
    [FromTemplate] private Text txtStoryTitle = null!;
    [FromTemplate] private Field inputStory = null!;
    [FromTemplate] private Button btnChange = null!;
    [FromTemplate] private Text txtPrice = null!;

    private CoupleProfileData couple = new();
    private CoupleSetting setting = new();
    private string kind = "";
    private Action<string, string>? onChangeInfoCallback;

    private bool IsName => kind == CoupleInfoType.CoupleName;

    private int Price => IsName ? setting.changeCoupleNamePrice : setting.changeCoupleStoryPrice;

    /// <param name="coupleInfoType">One of <see cref="CoupleInfoType"/>.</param>
    /// <param name="onChangeInfoCallback">Gets the type and the new text when it is good.</param>
    public void SetData(CoupleProfileData coupleData, string coupleInfoType, Action<string, string>? onChangeInfoCallback)
    {
        (couple, kind, this.onChangeInfoCallback) = (coupleData, coupleInfoType, onChangeInfoCallback);
        // The kind becomes part of the text keys. The invariant upper case keeps them the same in
        // all cultures; Turkish rules, for one, would turn i into a dotted capital.
        var key = kind.ToUpperInvariant();
        txtTitle.Value = Utilities.GetLocalize($"CHANGE_COUPLE_INFO_{key}_TITLE");
        txtDescription.Value = Utilities.GetLocalize($"CHANGE_COUPLE_INFO_{key}_DESC");
        txtNameTitle.Value = txtStoryTitle.Value = Utilities.GetLocalize($"CHANGE_COUPLE_INFO_INPUT_{key}_TITLE");
        inputName.Placeholder = inputStory.Placeholder = Utilities.GetLocalize($"CHANGE_COUPLE_INFO_{key}_PLACEHOLDER");
        goName.SetActive(IsName);
        goStory.SetActive(!IsName);
        inputName.Value = coupleData.coupleName;
        inputStory.Value = coupleData.coupleStory;
        txtPrice.Value = Price.ToString("N0", CultureInfo.CurrentCulture);
        WriteIn(IsName ? inputName : inputStory);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Price and the length limits come from here, so this has to run before SetData writes the
        // price. Without loaded settings the defaults stay.
        setting = GlobalData.Get<CoupleSetting>() ?? setting;
        btnChange.Clicked += BtnChange_OnClicked;
    }

    private void BtnChange_OnClicked()
    {
        var text = (IsName ? inputName : inputStory).Value;
        if (WhyNot(text) is { } reason)
        {
            Notices.Show(reason);
            return;
        }

        onChangeInfoCallback?.Invoke(kind, text);
        Hide();
    }

    /// <summary>
    /// Gives the key of the first rule that is broken, or null when the text is good, so the order
    /// decides which notice appears. A length equal to the limit passes: with a limit of 12, 12
    /// characters are accepted and 13 are not.
    /// </summary>
    private string? WhyNot(string text) =>
        string.IsNullOrWhiteSpace(text) ? "CANNOT_BE_EMPTY"
        : IsName && text == couple.coupleName ? "SAME_COUPLE_NAME"
        : IsName && text.Length > setting.coupleNameLengthLimit ? "COUPLE_NAME_LENGTH_INVALID"
        : IsName && BadWordFilterManager.CheckBadWords(text) ? "bad_word_alert"
        : !IsName && text.Length > setting.coupleStoryLengthLimit ? "COUPLE_STORY_LENGTH_INVALID"
        : !CurrencyManager.Instance.HasEnough(Currency.GEM, Price) ? "NOT_ENOUGH_GEM"
        : null;
}

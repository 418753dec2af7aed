/*
 * Takes a nickname of 4 to 8 small ASCII letters and digits. Each change of the field is cut down
 * by Clean, and a click checks what is left and sends it to the service. A success goes to the
 * caller's callback, which has to store the nickname, as the popup changes no record itself.
 */
namespace Duskhollow;

/// <summary>Gives the player a nickname, once.</summary>
public sealed class ChangeNicknamePopup : BasePopup
{
    private const string TAG = nameof(ChangeNicknamePopup);
    private const int LeastLetters = 4;
    private const int MostLetters = 8;

    [FromTemplate] private Text _txtOldNickname = null!;
    [FromTemplate] private Field _inputNewNickname = null!;
    [FromTemplate] private Button _btnChangeNickname = null!;

    private Action<string>? _cbSuccess;

    /// <param name="cbSuccess">Gets the new nickname.</param>
    public void InitData(string oldNickname, Action<string>? cbSuccess)
    {
        _txtOldNickname.Value = oldNickname == "" ? "" : PlayerText.AsWritten($"{Utilities.GetLocalize("old_nickname")}: {oldNickname}");
        _cbSuccess = cbSuccess;
    }

    /// <summary>What remains of a typed text: a few small letters and digits.</summary>
    public static string Clean(string input) => string.Concat(input.Where(char.IsAsciiLetterOrDigit).Take(MostLetters)).ToLowerInvariant();

    protected override void OnActivated() => WriteIn(_inputNewNickname);

    protected override void OnCreate()
    {
        base.OnCreate();
        _inputNewNickname.Changed += OnInputNickname;
        _btnChangeNickname.Clicked += BtnChangeNickname_OnClicked;
    }

    private void OnInputNickname(string input)
    {
        // Setting the value may raise Changed again, but it ends there, since a cleaned text
        // cleans to itself. "Ab-C 12" becomes "abc12".
        if (Clean(input) is var clean && clean != input)
            _inputNewNickname.Value = clean;
    }

    private async void BtnChangeNickname_OnClicked()
    {
        var nickname = _inputNewNickname.Value;
        // The first objection wins: an empty field has its own notice, and 1 to 3 letters are too
        // few.
        var refusal = nickname == "" ? "input_nickname" : nickname.Length < LeastLetters ? "require_more_text" : BadWordFilterManager.CheckBadWords(nickname) ? "bad_word_alert" : null;
        if (refusal is not null)
        {
            Notices.Show(refusal);
            return;
        }

        _btnChangeNickname.Interactable = false;
        try
        {
            var response = await Waiting.For(Playfab.ApiService.ChangeNickname(nickname));
            if (response.HasError)
            {
                Log.Error(TAG, $"Change nickname {nickname} failed with code {response.responseCode} - msg {response.error}");
                // The finally block still runs on this return, so the popup stays open with its
                // button on.
                return;
            }
        }
        finally
        {
            if (this.Exists())
                _btnChangeNickname.Interactable = true;
        }

        Notices.Show("change_nickname_success");
        // Runs before the test below, so the caller learns the nickname even if the popup was
        // closed meanwhile.
        _cbSuccess?.Invoke(nickname);
        if (this.Exists())
            Hide();
    }
}

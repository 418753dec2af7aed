/*
 * Lets the player type a name and pick a gender, and sends both to the service. The choice is kept
 * in a field that starts as male and follows the two gender buttons, while the name is read and
 * checked only when the start button is pressed. The outcome goes to OnCompleteCallback.
 */
namespace Duskhollow;

/// <summary>The older way to choose a name and a gender. The log-in screen keeps it hidden.</summary>
public sealed class InputLoginPanel : Component
{
    [FromTemplate] private Field inputName = null!;
    [FromTemplate] private Button btnMale = null!;
    [FromTemplate] private Button btnFemale = null!;
    [FromTemplate] private SceneObject imgMaleSelected = null!;
    [FromTemplate] private SceneObject imgFemaleSelected = null!;
    [FromTemplate] private Button btnStart = null!;

    private GenderPlayer gender = GenderPlayer.Male;

    /// <summary>Told whether the service has taken the profile.</summary>
    public Action<bool>? OnCompleteCallback { get; set; }

    protected override void OnCreate()
    {
        btnMale.Clicked += () => Choose(GenderPlayer.Male);
        btnFemale.Clicked += () => Choose(GenderPlayer.Female);
        btnStart.Clicked += Begin;
        // Marks the default choice, so that the pictures agree with the field before the first
        // click.
        Choose(gender);
    }

    protected override void OnActivated() => inputName.Value = Admin.playerData.displayName;

    private void Choose(GenderPlayer chosen)
    {
        gender = chosen;
        imgMaleSelected.SetActive(chosen == GenderPlayer.Male);
        imgFemaleSelected.SetActive(chosen == GenderPlayer.Female);
    }

    private async void Begin()
    {
        // Without a usable name nothing has changed yet, and the button stays ready for another
        // try.
        if (await PlayerName.Check(Popups, inputName.Value) is not { } name)
            return;
        // Locked until the service has answered, so a second click can't send the profile twice.
        btnStart.Interactable = false;
        if (GlobalData.Get<SkinCollection>() is { } skins)
            skins.gender = (GenderSkin)gender;
        var taken = await this.Still(Admin.UpdatePlayerProfile(name, gender));
        btnStart.Interactable = true;
        OnCompleteCallback?.Invoke(taken);
    }
}

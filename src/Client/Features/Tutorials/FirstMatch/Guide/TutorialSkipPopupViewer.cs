/*
 * Holds two windows of the lesson: the question whether to leave it, and the victory at its end.
 * Each has a SetupPopup that copies its texts from TutorialLocalizer into the labels, to be called
 * before the window is first shown. After that, showing and hiding only switch the object on and
 * off.
 */
namespace Duskhollow;

/// <summary>Asks whether to leave the lesson.</summary>
public sealed class TutorialSkipPopupViewer : Component
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtYes = null!;
    [FromTemplate] private Text _txtNo = null!;
    [FromTemplate] private Button _btnYes = null!;
    [FromTemplate] private Button _btnNo = null!;
    [FromTemplate] private Button _btnClose = null!;

    /// <summary>
    /// Call it once: the handlers are added to those already there, so a second call would make one
    /// click on yes leave twice.
    /// </summary>
    public void SetupPopup(Action onLeaveTutorial)
    {
        _txtTitle.Value = TutorialLocalizer.leaveTutorialTitle;
        _txtDescription.Value = TutorialLocalizer.sureToLeaveTutorial;
        _txtYes.Value = TutorialLocalizer.yes;
        _txtNo.Value = TutorialLocalizer.no;
        _btnYes.Clicked += () =>
        {
            // The window is closed before the callback runs, so it is gone by the time the lesson
            // is left.
            DisablePopup();
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            onLeaveTutorial();
        };
        _btnNo.Clicked += DisablePopup;
        _btnClose.Clicked += DisablePopup;
    }

    public void ShowPopup()
    {
        Object.SetActive(true);
        Sounds.PlaySound(AUDIOLIST.popup_show);
    }

    public void Toggle()
    {
        // Goes by the object's own state, so it stays right however the window was last opened or
        // closed.
        if (Object.ActiveSelf)
            DisablePopup();
        else
            ShowPopup();
    }

    public void DisablePopup()
    {
        Object.SetActive(false);
        Sounds.PlaySound(AUDIOLIST.btn_close);
    }
}

/// <summary>The victory at the end of the lesson.</summary>
public sealed class TutorialWinViewer : Component
{
    [FromTemplate] private Text _txtWinTitle = null!;
    [FromTemplate] private Text _txtTeamWin = null!;
    [FromTemplate] private Text _txtReasonWin = null!;

    public void SetupPopup()
    {
        _txtWinTitle.Value = TutorialLocalizer.winTitle;
        _txtTeamWin.Value = TutorialLocalizer.teamWin;
        _txtReasonWin.Value = TutorialLocalizer.reasonWin;
    }

    public void Show() => Object.SetActive(true);
}

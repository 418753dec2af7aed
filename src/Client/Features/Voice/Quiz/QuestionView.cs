/*
 * Shows one question and reports the index of the chosen answer. SetData fills the answer views
 * that OnCreate found and hides the spare ones. A click passes from the answer view to
 * OnAnswerSelected, which raises the mask and lets the chosen view draw its ring; the owner hears
 * of the choice only when the ring is complete. Views are used again for later questions, so both
 * SetData methods first undo what the last choice left behind.
 */
namespace Duskhollow;

/// <summary>One question of the quiz with its answers. Only the first choice counts.</summary>
public sealed class QuestionView : Component
{
    [FromTemplate] private Text _txtQuestion = null!;
    [FromTemplate] private SceneObject _goBlockMask = null!;

    private List<AnswerUnlockVoiceView> _lsAnswerView = [];
    private Action<int>? _cbAnswerSelected;

    public void SetData(QuestionUnlockVoiceMode question, Action<int> cbAnswerSelected)
    {
        _cbAnswerSelected = cbAnswerSelected;
        _txtQuestion.Value = Utilities.GetLocalize(question.question);
        if (question.options.Count > _lsAnswerView.Count)
            Log.Error(nameof(QuestionView), $"ShowQuestion: has more option than answer view, optionIndex={_lsAnswerView.Count} nbAnswerView={_lsAnswerView.Count}");
        // Goes over the views and not the options: with 3 options and 4 views, the last view is
        // hidden.
        for (var i = 0; i < _lsAnswerView.Count; i++)
        {
            _lsAnswerView[i].Object.SetActive(i < question.options.Count);
            if (i < question.options.Count)
                _lsAnswerView[i].SetData(i, Utilities.GetLocalize(question.options[i]), OnAnswerSelected);
        }

        // The last choice left the mask up.
        _goBlockMask.SetActive(false);
    }

    protected override void OnCreate() => _lsAnswerView = Object.FindAll<AnswerUnlockVoiceView>(inactive: true);

    private void OnAnswerSelected(int index)
    {
        // The chosen button turns off only its own touch; the mask covers the others while the
        // ring is drawn.
        _goBlockMask.SetActive(true);
        for (var i = 0; i < _lsAnswerView.Count; i++)
            _lsAnswerView[i].SetAsSelected(i == index, () => _cbAnswerSelected?.Invoke(index));
    }
}

/// <summary>One answer. A pencil draws a ring around the chosen one.</summary>
public sealed class AnswerUnlockVoiceView : Component
{
    private const string lsAnswerCode = "ABCDEFGH";

    [FromTemplate] private Text _txtAnswerCode = null!;
    [FromTemplate] private Text _txtAnswer = null!;
    [FromTemplate] private Button _btnSelect = null!;
    [FromTemplate] private Image _imgSelected = null!;
    [FromTemplate] private float _selectedAnimDuration = 0.5f;

    public void SetData(int answerIndex, string answer, Action<int> cbSelect)
    {
        // A ring still being drawn would go on filling after the reset below.
        _imgSelected.StopTweens();
        _imgSelected.Amount = 0;
        _btnSelect.Touch = true;
        // Otherwise a reused view would also answer for its former question.
        _btnSelect.ClearClicked();
        _btnSelect.Clicked += () =>
        {
            _btnSelect.Touch = false;
            cbSelect(answerIndex);
        };
        // The index must lie from 0 to 7, as there are eight letters; 0 gives A.
        _txtAnswerCode.Value = lsAnswerCode[answerIndex].ToString();
        _txtAnswer.Value = answer;
    }

    /// <param name="cbSelectAnimCompleted">Called when the ring is drawn; never for an answer that isn't chosen.</param>
    public void SetAsSelected(bool selected, Action cbSelectAnimCompleted)
    {
        if (!selected)
        {
            _imgSelected.Amount = 0;
            return;
        }

        Sounds.PlaySound("marker_circle");
        // The callback hangs on the tween, so the quiz moves on only after the full ring.
        Tweens.Value(_imgSelected, _imgSelected.Amount, 1, _selectedAnimDuration, amount => _imgSelected.Amount = amount).Then(cbSelectAnimCompleted);
    }
}

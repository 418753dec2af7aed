namespace Duskhollow;

/// <summary>What the player answers when the test store asks for money.</summary>
public enum StoreAnswer
{
    Refused,
    Paid,

    /// <summary>Pays, but the store keeps that to itself for a while.</summary>
    Silent,
}

/// <summary>The till of the test store. It says that no money moves, and can also play a store that doesn't answer.</summary>
public sealed class TestStorePopup : BasePopup
{
    [FromTemplate] private Text _txtProduct = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtBudget = null!;
    [FromTemplate] private SceneObject _goAsk = null!;
    [FromTemplate] private SceneObject _goSilent = null!;
    [FromTemplate] private SceneObject _goTest = null!;
    [FromTemplate] private Button _btnPay = null!;
    [FromTemplate] private Button _btnRefuse = null!;
    [FromTemplate] private Button _btnNoAnswer = null!;
    [FromTemplate] private Button _btnAnswerNow = null!;
    [FromTemplate] private Button _btnAnswerLater = null!;

    private readonly TaskCompletionSource<StoreAnswer> answer = new();
    private readonly TaskCompletionSource<bool> late = new();

    /// <summary>Asks the player to pay. The dialog stays for what comes then, unless the answer is no.</summary>
    public Task<StoreAnswer> Ask(ProductMetadata product, string left, string budget, bool canPay)
    {
        _txtProduct.Value = product.localizedTitle;
        _txtPrice.Value = product.localizedPriceString;
        _txtBudget.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(canPay ? "TEST_STORE_BUDGET" : "TEST_STORE_NO_MONEY"), left, budget);
        _btnPay.Interactable = _btnNoAnswer.Interactable = canPay;
        return answer.Task;
    }

    /// <summary>Plays a store that is silent. True when it answers after all, false when the player wants to go on without.</summary>
    public Task<bool> WaitForAnswer()
    {
        _goAsk.SetActive(false);
        _goSilent.SetActive(true);
        return late.Task;
    }

    public override void Hide(Action? onComplete = null)
    {
        base.Hide(onComplete);
        answer.TrySetResult(StoreAnswer.Refused);
        late.TrySetResult(false);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _goSilent.SetActive(false);
        _goTest.SetActive(Platform.Current.Deployment.DeveloperTools);
        _btnPay.Clicked += () => Choose(StoreAnswer.Paid);
        _btnNoAnswer.Clicked += () => Choose(StoreAnswer.Silent);
        _btnRefuse.Clicked += () => Hide();
        _btnAnswerNow.Clicked += () => late.TrySetResult(true);
        _btnAnswerLater.Clicked += () => Hide();
    }

    private void Choose(StoreAnswer choice)
    {
        _btnPay.Interactable = _btnNoAnswer.Interactable = _btnRefuse.Interactable = false;
        answer.TrySetResult(choice);
    }
}

/*
 * Lets the player pick a number of gems and hands them to the clan. Plus, minus and max go through
 * Show, which keeps _gemDonate between 0 and the balance and unlocks the donate button above 0.
 * Donate then waits for the service, books the gems when it agrees, and closes the popup whatever
 * the answer.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets the player give gems to the clan.</summary>
public sealed class DonateClanPopup : BasePopup
{
    private const int LargestStep = 1000;

    [FromTemplate] private Button _plus = null!;
    [FromTemplate] private Button _minus = null!;
    [FromTemplate] private Button _donateBtn = null!;
    [FromTemplate] private Button _maxBtn = null!;
    [FromTemplate] private Button _IncreaseThehold = null!;
    [FromTemplate] private Text _donateNumber = null!;
    [FromTemplate] private Text _theholdText = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private Action? _cbSuccess;
    private int _gemDonate;
    private int _thehold = 1;

    private static int Balance => Admin.playerData.gem;

    /// <param name="callback">Runs when the clan has the gems.</param>
    public void SetDonateCallback(Action callback) => _cbSuccess = callback;

    protected override void OnCreate()
    {
        base.OnCreate();
        _plus.Clicked += () => Show(_gemDonate + _thehold);
        _minus.Clicked += () => Show(_gemDonate - _thehold);
        _maxBtn.Clicked += () => Show(Balance);
        _IncreaseThehold.Clicked += OnIncreaseThehold;
        _donateBtn.Clicked += () => Donate(_gemDonate).Forget();
        Show(0);
    }

    private void Show(int gems)
    {
        // The inner Max matters because Math.Clamp throws when its upper bound is below the lower.
        // With 250 gems and a step of 1000, one tap on plus gives 250.
        _gemDonate = Math.Clamp(gems, 0, Math.Max(0, Balance));
        _donateNumber.Value = Utilities.FormatNumberWithCommas(_gemDonate);
        _donateBtn.Interactable = _gemDonate > 0;
    }

    private void OnIncreaseThehold()
    {
        // Steps run 1, 10, 100, 1000 and then start at 1 again.
        _thehold = _thehold >= LargestStep ? 1 : _thehold * 10;
        _theholdText.Value = Utilities.FormatNumberWithCommas(_thehold);
    }

    private async Task Donate(int gem)
    {
        if (gem < 1)
            return;
        // Locked until the popup closes, so a second tap can't send the same gems twice.
        foreach (var button in new[] { _plus, _minus, _maxBtn, _IncreaseThehold, _donateBtn })
            button.Interactable = false;
        _goLoading.SetActive(true);
        var done = false;
        try
        {
            done = await ClanScreens.Service.DonateToClan(gem);
        }
        finally
        {
            // If the service throws, done is still false: nothing is booked, but the popup closes.
            // Booking doesn't depend on the popup still being there, as the gems are given by
            // then.
            if (done)
                Book(gem);
            if (this.Exists())
                Hide();
        }
    }

    private void Book(int gem)
    {
        TrackingService.LogEvent("donate_success");
        CurrencyManager.Instance.Consume(Currency.GEM, gem, "donate_clan");
        _cbSuccess?.Invoke();
        Notices.Show("Success");
    }
}

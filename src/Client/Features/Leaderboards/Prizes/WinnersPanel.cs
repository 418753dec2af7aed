namespace Duskhollow;

/// <summary>Who has won boards that are over, and what they have got.</summary>
public abstract class WinnersPanel : Component
{
    private protected readonly PastWinners winners = new();

    [FromTemplate] private protected Pattern<LeaderboardRewardView> _rewardRow = null!;
    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Button _tapOutBtn = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private SceneObject _noDataTxt = null!;

    protected override void OnCreate()
    {
        _tapOutBtn.Clicked += Close;
        _closeBtn.Clicked += Close;
        Game.Current.Keyboard.ListenForBack(_closeBtn);
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
    }

    protected override void OnActivated()
    {
        _noDataTxt.SetActive(false);
        _goContent.SetActive(false);
        _goLoading.SetActive(true);
    }

    /// <summary>The boards are read: they take the place of the sign that they are on their way.</summary>
    /// <param name="title">Key of its text.</param>
    private protected void Show(string title, MixedRows rows)
    {
        _titleTxt.Value = Utilities.GetLocalize(title);
        _goLoading.SetActive(false);
        _goContent.SetActive(true);
        _scroller.Owner = rows;
    }

    /// <summary>Shows more about a winner.</summary>
    private protected virtual void Look(PlayerLb winner, PlayerLeaderboardEntry entry) => ViewInfoPlayerPopup.Open(entry.PlayFabId);

    private protected void OnChosen(PlayerLb winner)
    {
        if (winner.OriginalData is { } entry)
            Look(winner, entry);
    }

    private void Close() => Object.SetActive(false);

    private bool GoBack()
    {
        Close();
        return true;
    }
}

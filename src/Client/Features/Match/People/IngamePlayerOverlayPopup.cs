namespace Duskhollow;

/// <summary>Turns the seats of a match over: each has a card with what can be done about its player.</summary>
public sealed class IngamePlayerOverlayPopup : Component
{
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Box _rtContent = null!;
    [FromTemplate] private Pattern<IngamePlayerInfoOverlayView> cardPlayer = null!;

    /// <summary>Makes the cards, once a match.</summary>
    public void SetData(List<PlayerData> players)
    {
        players.Sort(static (one, other) => one.seatIdx.CompareTo(other.seatIdx));
        if (_rtContent.Object.Children.Count > 0)
            return;
        foreach (var player in players)
            cardPlayer.Copy(_rtContent).SetData(player);
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(_btnClose);
    }
}

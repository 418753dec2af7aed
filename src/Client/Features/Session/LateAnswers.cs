namespace Duskhollow;

/// <summary>Tells what became of a purchase, a gift or the like whose answer was lost with the line, as soon as the line is back.</summary>
public sealed class LateAnswers : Component
{
    private const float Seconds = 4;

    [Manager] private GameManager _gameManager = null!;
    [Manager] private PlayfabManager _playfabManager = null!;
    [Manager] private PopupManager _popupManager = null!;
    [Manager] private PushNotificationManager _pushes = null!;

    protected override void OnCreate() => _pushes.CameBack += Ask;

    protected override void OnDestroyed() => _pushes.CameBack -= Ask;

    private async void Ask()
    {
        foreach (var answer in await _playfabManager.ApiService.AskForLostAnswers())
            Tell(answer);
    }

    private void Tell(LateAnswer answer)
    {
        PopupManager.StopTelling(LateAnswer.Promise);
        var came = answer.Changed.Where(static thing => thing.came > 0).ToLookup(static thing => CurrencyManager.Instance.IsCurrency(thing.ItemId));
        if (came.Count > 0 && !_gameManager.IsSceneGame())
        {
            _popupManager.ShowGrantedReward(new GrantedItemsResult
            {
                lsGrantedItem = [.. came[false].Select(static thing => new GrandedItem { itemId = thing.ItemId, quantity = thing.came })],
                lsGrantedCurrency = [.. came[true].Select(static thing => new GrantedCurrency { currencyId = thing.ItemId, quantity = thing.came })],
            });
        }

        Notices.Show(answer.IsDone ? "DONE_AFTER_ALL" : "NOT_DONE_AFTER_ALL", Seconds);
    }
}

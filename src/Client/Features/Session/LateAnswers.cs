namespace Duskhollow;

/// <summary>Tells what became of a purchase, a gift or the like whose answer was lost with the line, as soon as the line is back, or at home after a new start.</summary>
public sealed class LateAnswers : Component
{
    private const float Seconds = 4;

    // a call may give up only when the line is back already, so that no moment is the right one to ask
    private const float SecondsBetween = 3;

    private bool isAsking;

    protected override void OnCreate() => Repeat(Ask, SecondsBetween, SecondsBetween);

    private async void Ask()
    {
        if (isAsking)
            return;
        isAsking = true;
        try
        {
            foreach (var answer in await Playfab.ApiService.AskForLostAnswers())
                Tell(answer);

            // what greets the player at home comes first
            if (LateRewards.HasTime && await Playfab.ApiService.AskForOpenCalls() is { } late)
                Tell(late);
        }
        finally
        {
            isAsking = false;
        }
    }

    private void Tell(LateAnswer answer)
    {
        PopupManager.StopTelling(LateAnswer.Promise);
        var came = answer.Changed.Where(static thing => thing.came > 0).ToLookup(static thing => CurrencyManager.Instance.IsCurrency(thing.ItemId));
        if (came.Count > 0 && !Screens.IsSceneGame())
        {
            Popups.ShowGrantedReward(new GrantedItemsResult
            {
                lsGrantedItem = [.. came[false].Select(static thing => new GrandedItem { itemId = thing.ItemId, quantity = thing.came })],
                lsGrantedCurrency = [.. came[true].Select(static thing => new GrantedCurrency { currencyId = thing.ItemId, quantity = thing.came })],
            });
        }

        Notices.Show(answer.IsDone ? "DONE_AFTER_ALL" : answer.IsGift ? "GIFT_NOT_SENT" : "NOT_DONE_AFTER_ALL", Seconds);
    }
}

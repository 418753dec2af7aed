namespace Duskhollow;

/// <summary>Lets the player wait for something.</summary>
internal static class Waiting
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan BetweenNotices = TimeSpan.FromSeconds(8);

    /// <summary>However the work ends, the waiting does, too. What it throws is told to the player.</summary>
    public static async Task During(string tag, Func<Task> work)
    {
        try
        {
            await For(work());
        }
        catch (Exception error) when (error is not RoutineStopped)
        {
            Log.Exception(tag, error);
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
        }
    }

    /// <summary>Shows that an answer is waited for, and keeps taps away until it is there. Of several waits, the last one ends that.</summary>
    public static async Task<T> For<T>(Task<T> answer)
    {
        UtilityUI.KeepWaiting(answer, true);
        try
        {
            return await answer;
        }
        finally
        {
            UtilityUI.KeepWaiting(answer, false);
            Game.Current.Pointer.Answer();
        }
    }

    /// <inheritdoc cref="For{T}(Task{T})"/>
    public static Task For(Task work) => For(Done(work));

    /// <summary>Says that an answer takes longer than usual, as long as it does.</summary>
    public static async Task<T> Patiently<T>(Task<T> answer)
    {
        for (var pause = Patience; await Task.WhenAny(answer, Game.Current.Main.Delay(pause)) != answer; pause = BetweenNotices)
            Notices.Show("LOADING_SLOW", 4);
        Notices.Hide("LOADING_SLOW");
        Game.Current.Pointer.Answer();
        return await answer;
    }

    private static async Task<bool> Done(Task work)
    {
        await work;
        return true;
    }
}

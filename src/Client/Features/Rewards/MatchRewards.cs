using System.Globalization;

namespace Duskhollow;

/// <summary>What the screens after a match have in common.</summary>
internal static class MatchRewards
{
    // from so many on they come in the big box
    private const int ManySkins = 3;

    /// <summary>Lets a number run up in about fifty frames; the ticks slow down on the way.</summary>
    public static async Task RunScore(Routine routine, int from, int to, Text text)
    {
        var step = (to - from) * 20 / 1000f;
        var (silent, interval) = (0f, 0.06f);
        for (float value = from; value < to; value += step)
        {
            text.Value = value.ToString("N0", CultureInfo.CurrentCulture);
            silent += Game.Current.Clock.Delta;
            if (silent >= interval)
            {
                Sounds.PlaySound("trophy_count");
                (silent, interval) = (0, interval + 0.06f);
            }

            await routine.NextFrame();
        }

        text.Value = to.ToString("N0", CultureInfo.CurrentCulture);
        Sounds.PlaySound("trophy_count");
    }

    /// <summary>What stands under their number.</summary>
    public static string TrophyWord(int count) => Content.Current.Texts.Get(count == 1 ? "Trophy" : "Trophies");

    /// <summary>
    /// The player has read a result; a newcomer's first clothes follow in a box. Whoever has chosen something for the same place is asked before it is worn.
    /// A box that the next match closes comes again after it.
    /// </summary>
    /// <param name="opened">Runs when the player has seen them.</param>
    public static void GiftNewbie(MatchResult result, Action? opened = null)
    {
        var late = GameInstaller.Instance.GetManager<LateRewards>();
        if (result.lsNewbieSkin is not { Count: > 0 } skins)
        {
            late.Seen(result);
            return;
        }

        result.isRead = true;
        late.Keep(result);
        var box = Popups.ShowPopup<OpenLotteryBoxPopup>(UtilityUI.canvasOverlayTf!);
        box.ComeUnasked();
        box.closeCb = () =>
        {
            late.Seen(result);
            opened?.Invoke();
        };
        box.Setup(skins.Count < ManySkins ? TypeLotteryBox.SmallBox : TypeLotteryBox.BigBox, new RewardDetail { SkinBundle = skins }, isRewardNewbie: true, isDailyClaim: false);
    }
}

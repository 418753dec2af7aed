/*
 * Sets off deaths, rank changes, gifts, adverts and log levels by hand, each on a trial popup of
 * its own. A method opens the popup, offers buttons and keeps its state in locals that the button
 * callbacks share, so opening the door again starts afresh. The advert callbacks and the log level
 * belong to others and outlast the locals; the callbacks are cleared when the popup closes, the
 * level stays as chosen.
 */
using static Duskhollow.GamePlayer;

namespace Duskhollow;

/// <summary>What players see for a moment, and only if something happens to them: here it happens at the press of a button.</summary>
internal static class TrialDoors
{
    [DeveloperDoor("Trials: how players die")]
    private static void Deaths()
    {
        var (trial, assets, wardrobe) = (TrialPopup.Open(), Assets, Manager<InventoryManager>());
        var seat = Place(trial);
        var figure = assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, seat, isAnimationScale: false).Get<CharacterPrefab>()!;
        figure.SetData(new SkinCharacter(wardrobe.GetSkinCharacter(wardrobe.gender)), seat);
        var causes = Enum.GetValues<DeathCause>();
        var at = 0;
        SceneObject? effect = null;
        // Adds the length less one instead of taking one away, so the remainder in Play can't be
        // negative. With five causes, going back from 0 gives 4 % 5 = 4, the last one.
        trial.Offer("Before", () => Play(at + causes.Length - 1));
        trial.Offer("Again", () => Play(at));
        trial.Offer("Next", () => Play(at + 1));
        trial.Offer("Santa", () => Show(Constant.PATH_SANTA_CLAUS_VFX));

        void Play(int next)
        {
            at = next % causes.Length;
            // Without an effect of its own the cause still gets the one handed out here; the
            // result only decides whether the line says so.
            var hasOwn = DeathEffects.TryFind(causes[at], out var death);
            trial.Tell($"{causes[at]}: {death.Effect}{(hasOwn ? "" : ", for want of its own")}");
            Show(death.Effect);
            // Must follow Show, which has just put the new effect into the variable; before it,
            // the voice would go to the old one.
            DeathEffects.GiveVoice(effect, figure.skin_character_!.gender);
        }

        void Show(string key)
        {
            // Only one effect stands on the seat at a time, so quick presses don't pile them up.
            effect?.Destroy();
            effect = assets.LoadSceneObject(key, seat, isAnimationScale: false);
        }
    }

    [DeveloperDoor("Trials: a rank rises and falls")]
    private static void Rank()
    {
        var trial = TrialPopup.Open();
        var emblem = Content.Current.Templates.Make("MatchEmblem", trial.Stage.Object)!.Get<RankGroup>()!;
        var points = 0;
        // A change by nothing draws the emblem before the first press, and tells "0 > 0".
        Change(0);
        foreach (var by in new[] { -10, -1, 1, 10 })
            trial.Offer(by.ToString("+0;-0", System.Globalization.CultureInfo.InvariantCulture), () => Change(by));

        void Change(int by)
        {
            var before = points;
            // Points stop at zero: from 5, the -10 button leads to 0 and tells "5 > 0". The emblem
            // gets both numbers, the new one first.
            points = Math.Max(0, before + by);
            trial.Tell($"{before} > {points}");
            emblem.UpdateRankUI(points, before, "", isBigIcon: false, isShowBg: true);
        }
    }

    [DeveloperDoor("Trials: somebody sends a gift")]
    private static void Gift()
    {
        var trial = TrialPopup.Open();
        var gifts = PlayerAttractiveGiftUtility.Catalogue.Keys.ToList();
        var next = 0;
        trial.Offer("Next gift", () => Send(1));
        trial.Offer("Next gift, 20 times", () => Send(20));

        void Send(int quantity)
        {
            // An empty catalogue must be turned away here, as the remainder below would divide by
            // zero. Without the controller in the scene the try ends with a message too.
            if (gifts.Count == 0 || Game.Current.Find<AttractiveGiftNotificationController>() is null)
            {
                trial.Tell("Gifts are told only at home and in matches");
                return;
            }

            // Both buttons move the same counter, and the remainder starts the round again: with
            // three gifts the order is 0, 1, 2, 0.
            var gift = gifts[next++ % gifts.Count];
            trial.Tell($"{gift} x {quantity}");
            Manager<GiftNews>().TestNotice(gift, quantity);
        }
    }

    [DeveloperDoor("Adverts: what comes after one")]
    private static void Advert()
    {
        var (trial, adverts) = (TrialPopup.Open(), Manager<AdsManager>());
        adverts.OnInterstitialAdsHide = () => trial.Tell("It is over");
        adverts.OnShowAdsError = (type, error) => trial.Tell($"{type}: {error.Message}");
        // The manager isn't made by this popup, and its callbacks hold on to the popup. Letting go
        // of them on closing keeps later adverts from reporting here.
        trial.CallbackClosePopup = () => (adverts.OnInterstitialAdsHide, adverts.OnShowAdsError) = (null, null);
        foreach (var isError in new[] { false, true })
            trial.Offer(isError ? "Failed" : "Seen", () =>
            {
                trial.Tell("It runs for three seconds");
                adverts.TestInterstitialAds(isError);
            });
    }

    [DeveloperDoor("Log: how much it tells")]
    private static void Talkative()
    {
        var trial = TrialPopup.Open();
        trial.Tell(Log.level.ToString());
        foreach (var level in Enum.GetValues<LogLevel>())
            trial.Offer(level.ToString(), () =>
            {
                Screens.OnLogLevelChanged((int)level);
                // Reads the level back instead of repeating the button's name, so the line shows
                // what is in force now.
                trial.Tell(Log.level.ToString());
            });
    }

    // as large as a seat of a match, twice over
    private static Box Place(TrialPopup trial)
    {
        var seat = new SceneObject("Seat", trial.Stage.Object).Add<Box>();
        seat.Write("size", "336 260");
        seat.Write("scale", "2");
        return seat;
    }

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();
}

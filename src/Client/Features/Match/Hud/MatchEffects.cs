/*
 * Spawns the effects of a match under one menu canvas and drives the two voice progress panels.
 * Throws pass through OnShowItemThrow, which records gifts first, then decides whether anything is
 * to be seen, and only then spawns. Spawn turns a failed load into null, and the callers carry on
 * without the effect. Both voice panels share the Progress loop, which runs frame by frame on
 * timeouts from the settings.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What flies between the seats, and how the voice is doing.</summary>
public sealed class MatchEffects : Component
{
    private const string TAG = nameof(MatchEffects);
    private const int Columns = 3;
    private const float FirstPercent = 20;
    private const float LastPercent = 99;

    /// <summary>So many things can be in the air at a time; what is thrown beyond that isn't shown.</summary>
    private const int MostInTheAir = 20;

    /// <summary>
    /// A throw holds its place in inTheAir for this long, however long its own animation takes.
    /// </summary>
    private const float SecondsInTheAir = 4;

    [FromTemplate] private Box _goUIConnectingVivox = null!;
    [FromTemplate] private Bar _imgSliderConnectVivox = null!;
    [FromTemplate] private Text _txtProgressConnectVivox = null!;
    [FromTemplate] private Box _goSwitchChannelPanel = null!;
    [FromTemplate] private Bar _imgSliderSwitchChannel = null!;
    [FromTemplate] private Text _txtSwitchChannelProgress = null!;
    [FromTemplate] private SceneObject _goJoinMicMine = null!;

    [FromTemplate] private SceneObject _goFxMeDead = null!;
    [FromTemplate] private Box _tfCanvasMenu = null!;

    private Routine? _coroutineSwitchChannelProgress;
    private int inTheAir;

    private static GameWorld World => GameWorld.Instance;

    private static InGameDataAdmin Ingame => World.inGameDataAdmin;

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    /// <summary>Something flies from one seat to another.</summary>
    public void OnShowItemThrow(int seatIdxFrom, int seatIdxTo, string idItemThrow, int quantity)
    {
        var seats = Ingame.lsPlayerController;
        // ElementAtOrDefault gives null for an index out of range, negative ones too, so an
        // unknown seat ends the call quietly.
        if (idItemThrow is not { Length: > 0 } || seats.ElementAtOrDefault(seatIdxFrom) is not { } from || seats.ElementAtOrDefault(seatIdxTo) is not { } to)
            return;
        // This stands before all the returns below, so a gift to the own seat is listed even when
        // its flight isn't shown.
        if (to.isMine && (idItemThrow is "SmallBox" or "BigBox" or "SantaClausBox" || idItemThrow.Contains("gift_", StringComparison.Ordinal)))
            Ingame.LsDeadSentGiftData.Add(new() { senderName = from.playerData.displayName ?? "", giftId = idItemThrow, quantity = quantity });
        if (World.realTimeManagerPortal.IsCatchingUp)
        {
            // Nothing flies while catching up, but Santa's gift still has to appear at the
            // receiver, so the run is skipped and its result shown directly.
            if (idItemThrow == "SantaClausBox")
                to.Counters.ShowSantaGift();
            return;
        }

        // what the dead throw only the dead see
        if (Ingame.AreSpiritsApart && !from.isMine && from.isDead && !(to.isDead && Ingame.playerControllerMine is { isDead: true }))
            return;
        // Santa branches off before the limit, so his run neither needs nor takes a place in the
        // air.
        if (idItemThrow == "SantaClausBox")
        {
            SantaClausGift(from, to);
            return;
        }

        if (inTheAir >= MostInTheAir)
            return;
        inTheAir++;
        // The place is given back by time and not by the item, so a failed spawn can't keep it.
        // With 20 throws inside four seconds the next is dropped, until the first place is free
        // again.
        Later(() => inTheAir--, SecondsInTheAir);
        if (Spawn(Constant.PATH_THROW_PREFAB + idItemThrow.ToLowerInvariant()) is not { } made || made.Get<ThrowItemPrefab>() is not { } item)
            return;
        item.SetData(from.Object.Box!, to.Object.Box!, null);
        item.SetQuantity(quantity);
    }

    /// <summary>
    /// When no star can be shown, onCompleted is called at once, so a caller waiting for it isn't
    /// left hanging. Otherwise the star is given the callback.
    /// </summary>
    public void ShowAugurStarAnimation(int seatIdFrom, int seatIdTo, Action onCompleted)
    {
        var seats = Ingame.lsPlayerController;
        if (!World.realTimeManagerPortal.IsCatchingUp && seats.ElementAtOrDefault(seatIdFrom) is { } from && seats.ElementAtOrDefault(seatIdTo) is { } to
            && Spawn(Constant.PATH_AUGUR_STAR_EARNED_PREFAB)?.Get<ThrowItemPrefab>() is { } star)
            star.SetData(from.Object.Box!, to.Object.Box!, onCompleted);
        else
            onCompleted();
    }

    public void OnShowFxJoinMicMine(bool isJoin) => _goJoinMicMine.SetActive(isJoin);

    public void OnShowFxWarningJoinMicMine()
    {
        if (_goJoinMicMine.Active)
            _goJoinMicMine.Box!.Shake(0.5f, 8, 8);
    }

    public void OnShowFxMeDead()
    {
        // who was called back may die again
        _goFxMeDead.SetActive(false);
        _goFxMeDead.SetActive(true);
    }

    public void OnSetUIConnectingVivox(bool isConnecting)
    {
        _goSwitchChannelPanel.Object.SetActive(false);
        _goUIConnectingVivox.Object.SetActive(isConnecting);
        // Must be set before Progress starts: the loop asks for this flag before its first step
        // and would end at once on false. Clearing it later also ends the loop.
        Ingame.isReconnectingVivox = isConnecting;
        TrackingService.LogEvent(isConnecting ? Constant.error_voice_reconnect_popup_show : Constant.error_voice_reconnect_success);
        if (isConnecting)
        {
            // The setting is in milliseconds and the division drops the rest: 15500 gives 15
            // seconds, and anything below 1000 gives 0, so the bar wouldn't move.
            Start(routine => Progress(
                routine, Setting.vivoxConnectAllChannelAudioTimeOut / 1000, _imgSliderConnectVivox, _txtProgressConnectVivox, () => Ingame.isReconnectingVivox));
        }
    }

    /// <param name="isFinished">Hides the panel; else it shows.</param>
    public void SetUISwitchChannel(bool isFinished)
    {
        _goSwitchChannelPanel.Object.SetActive(!isFinished);
        // Stops the earlier run first, or two loops would write to the same bar and text.
        _coroutineSwitchChannelProgress?.Stop();
        if (!isFinished)
        {
            _coroutineSwitchChannelProgress = Start(routine => Progress(
                routine, Setting.vivoxSwitchChannelAudioTimeOut / 1000, _imgSliderSwitchChannel, _txtSwitchChannelProgress, static () => true));
        }
    }

    private static async Task Progress(Routine routine, int seconds, Bar bar, Text text, Func<bool> runs)
    {
        for (var time = 0f; time < seconds && runs(); time += Game.Current.Clock.Delta)
        {
            // Goes from 20 towards 99 and is cut to a whole number: at half the time 20 + 79 * 0.5
            // = 59.5 shows as 59%. It never reaches 100, as time running out doesn't mean the
            // voice is connected.
            var percent = (int)(FirstPercent + (LastPercent - FirstPercent) * Math.Min(1, time / seconds));
            bar.Amount = percent / 100f;
            text.Value = percent.ToString(CultureInfo.InvariantCulture) + "%";
            await routine.NextFrame();
        }
    }

    // he runs away from his side of the village; from the middle towards the receiver
    private void SantaClausGift(PlayerController from, PlayerController to)
    {
        // Without the effect, or without a Box to place it by, the gift is shown at once rather
        // than lost.
        if (Spawn(Constant.PATH_SANTA_CLAUS_VFX) is not { Box: { } run } made)
        {
            to.Counters.ShowSantaGift();
            return;
        }

        run.WorldPosition = from.Object.Box!.WorldPosition;
        var column = from.playerData.seatIdx % Columns;
        // Seats lie in rows of three. Seat 5 is in column 2 and runs left, seat 3 in column 0 runs
        // right; seat 4 in the middle runs left only for a receiver in column 0.
        var left = column == 2 || (column == 1 && to.playerData.seatIdx % Columns == 0);
        run.Scale = new(left ? -1 : 1, 1);
        // The gift waits for the end of the run by way of DestroyObject's action; without that
        // component it is shown right away.
        if (made.Get<DestroyObject>() is { } end)
            end.action = to.Counters.ShowSantaGift;
        else
            to.Counters.ShowSantaGift();
    }

    private SceneObject? Spawn(string key)
    {
        try
        {
            return Assets.LoadSceneObject(key, _tfCanvasMenu, isAnimationScale: false);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{key}: {error.Message}");
            return null;
        }
    }
}

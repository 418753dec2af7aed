using SkiaSharp;

namespace Duskhollow;

/// <summary>What can fly to a counter; the names are those of the icons.</summary>
public enum CurrencyInFx
{
    gl = 0,
    gm = 1,
    fragcommon = 2,
    fragrare = 3,
    fragepic = 4,
    exp = 5,
    BattlePass = 6,
    newcomer_icon = 7,
}

/// <summary>Lets won gold, gems and the like fly to their counters. It is only to look at: the counters are changed by their owners.</summary>
public sealed class FxCurrency : Component
{
    private const string Flying = "FlyingCurrency";
    private const string FlyingWithQuantity = "FlyingCurrencyWithQuantity";

    private readonly Dictionary<CurrencyInFx, SKPoint> targets = [];
    private readonly Dictionary<CurrencyInFx, Box[]> counters = [];
    private AssetsManager _assetsManager = null!;

    /// <summary>Over what the icons fly.</summary>
    private static Box? Canvas => UtilityUI.canvasOverlayTf;

    public void Init(AssetsManager assetsManager) => _assetsManager = assetsManager;

    /// <summary>Says where the counter of a kind stands. Fragments share one.</summary>
    /// <param name="others">Those of other tabs, for when the first one isn't in the window.</param>
    public void SetTargetPosition(CurrencyInFx kind, Box counter, params Box[] others)
    {
        kind = Shared(kind);
        counters[kind] = [counter, .. others];
        targets[kind] = Middle(counter);
    }

    /// <summary>The same by name, whatever its case; an unknown one flies nowhere.</summary>
    public void ShowFxCurrency(string currency, SceneObject? goFlyFrom, int amount)
    {
        if (Enum.TryParse<CurrencyInFx>(currency, true, out var kind) && Enum.IsDefined(kind))
            ShowFxCurrency(kind, goFlyFrom, amount);
        else
            Log.Error(nameof(FxCurrency), $"{currency} can't fly");
    }

    /// <param name="goFlyFrom">Nothing lets it begin in the middle.</param>
    /// <param name="amount">How many; the template says how many of them can be seen.</param>
    public void ShowFxCurrency(CurrencyInFx kind, SceneObject? goFlyFrom, int amount)
    {
        // a newcomer's match is counted at home, where something else may open in the same moment
        var isNewcomers = kind == CurrencyInFx.newcomer_icon;
        if ((isNewcomers ? UtilityUI.canvasMainTf : Canvas) is not { } canvas || amount < 1)
            return;
        var group = _assetsManager.LoadSceneObject(isNewcomers ? FlyingWithQuantity : Flying, canvas, isAnimationScale: false);
        var from = goFlyFrom is { Box: { } source } ? Middle(source) : Middle(canvas);
        group.Box!.WorldPosition = from;
        var (to, counter) = TargetOf(kind, new SKPoint(from.X, canvas.Height));
        group.Get<FlyObj>()!.SetUp(kind, to, counter, amount);
    }

    /// <summary>Lets something that lies open vanish into the bag.</summary>
    public void MoveToBagFx(SceneObject item)
    {
        if (Canvas is not { } canvas || item.Box is not { } box)
            return;
        box.WorldTo(TargetOf(CurrencyInFx.fragcommon, new SKPoint(canvas.Width / 2, canvas.Height)).Place, 1).After(0.5f).Then(() => item.Destroy());
        box.ScaleTo(0.1f, 1).After(0.5f);
    }

    public void ShowFxGold(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.gl, goFlyFrom, amount);

    public void ShowFxGem(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.gm, goFlyFrom, amount);

    public void ShowFxFragCommon(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragcommon, goFlyFrom, amount);

    public void ShowFxFragRare(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragrare, goFlyFrom, amount);

    public void ShowFxFragEpic(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragepic, goFlyFrom, amount);

    public void ShowFxExp(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.exp, goFlyFrom, amount);

    public void ShowFxBattlePass(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.BattlePass, goFlyFrom, amount);

    public void ShowFxNewcomerEvent(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.newcomer_icon, goFlyFrom, amount);

    // a counter may have moved since it was named, have slid away with its tab, or be gone with its screen
    private (SKPoint Place, Box? Counter) TargetOf(CurrencyInFx kind, SKPoint otherwise)
    {
        var counter = counters.GetValueOrDefault(Shared(kind))?.FirstOrDefault(IsInWindow);
        return counter is not null ? (Middle(counter), counter) : (targets.GetValueOrDefault(Shared(kind), otherwise), null);
    }

    private static bool IsInWindow(Box counter) => counter.Exists() && Game.Current.Root.Box!.Contains(Box.ToWorld(Middle(counter)));

    private static CurrencyInFx Shared(CurrencyInFx kind) => kind is CurrencyInFx.fragrare or CurrencyInFx.fragepic ? CurrencyInFx.fragcommon : kind;

    private static SKPoint Middle(Box box) => Utilities.GetWorldCenter(box);
}

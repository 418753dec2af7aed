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
    private const int MostIcons = 10;
    private const float IconSize = 84;
    private const float GroupSeconds = 3;

    private readonly Dictionary<CurrencyInFx, SKPoint> targets = [];
    private readonly Dictionary<CurrencyInFx, Box> counters = [];
    private AssetsManager _assetsManager = null!;

    /// <summary>Over what the icons fly.</summary>
    private static Box? Canvas => UtilityUI.canvasOverlayTf;

    public void Init(AssetsManager assetsManager) => _assetsManager = assetsManager;

    /// <summary>Says where the counter of a kind stands. Fragments share one.</summary>
    public void SetTargetPosition(CurrencyInFx kind, Box counter)
    {
        kind = Shared(kind);
        counters[kind] = counter;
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
    /// <param name="amount">How many; there are never more than ten icons.</param>
    public void ShowFxCurrency(CurrencyInFx kind, SceneObject? goFlyFrom, int amount)
    {
        if (Canvas is not { } canvas || amount < 1)
            return;
        var group = new SceneObject("Flying", canvas.Object);
        var place = group.Add<Box>();
        place.Stretch();
        place.Touch = false;
        var from = goFlyFrom is { Box: { } source } ? Middle(source) : Middle(canvas);
        var target = counters.GetValueOrDefault(Shared(kind));
        var to = target.Exists() ? Middle(target) : targets.GetValueOrDefault(Shared(kind), new SKPoint(from.X, canvas.Height));
        for (var i = 0; i < Math.Min(amount, MostIcons); i++)
            Fly(group, kind, from, to, target);
        group.Destroy(GroupSeconds);
    }

    public void ShowFxGold(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.gl, goFlyFrom, amount);

    public void ShowFxGem(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.gm, goFlyFrom, amount);

    public void ShowFxFragCommon(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragcommon, goFlyFrom, amount);

    public void ShowFxFragRare(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragrare, goFlyFrom, amount);

    public void ShowFxFragEpic(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.fragepic, goFlyFrom, amount);

    public void ShowFxExp(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.exp, goFlyFrom, amount);

    public void ShowFxBattlePass(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.BattlePass, goFlyFrom, amount);

    public void ShowFxNewcomerEvent(SceneObject? goFlyFrom, int amount) => ShowFxCurrency(CurrencyInFx.newcomer_icon, goFlyFrom, amount);

    private void Fly(SceneObject group, CurrencyInFx kind, SKPoint from, SKPoint to, Box? counter)
    {
        var icon = new SceneObject(kind.ToString(), group).Add<Image>();
        icon.Sprite = _assetsManager.GetIcon(kind == CurrencyInFx.BattlePass ? "Icon_level" : kind.ToString());
        icon.Touch = false;
        icon.Size = new SKSize(IconSize, IconSize);

        // a small heap first, so that one sees how many there are
        icon.WorldPosition = new SKPoint(from.X + Random.Shared.Next(-90, 90), from.Y + Random.Shared.Next(-60, 60));
        icon.Scale = default;
        icon.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        icon.WorldTo(to, Between(1, 2)).After(Between(0.7f, 1)).Ease(Ease.InCubic).Then(() =>
        {
            icon.Object.SetActive(false);
            GameInstaller.Instance.GetManager<SoundManager>().PlaySound(AUDIOLIST.notification);
            if (counter.Exists())
                counter.ScaleTo(2, 0.1f).Then(() => counter.ScaleTo(1, 0.1f));
        });
    }

    private static float Between(float low, float high) => low + (high - low) * Random.Shared.NextSingle();

    private static CurrencyInFx Shared(CurrencyInFx kind) => kind is CurrencyInFx.fragrare or CurrencyInFx.fragepic ? CurrencyInFx.fragcommon : kind;

    private static SKPoint Middle(Box box) => Utilities.GetWorldCenter(box);
}

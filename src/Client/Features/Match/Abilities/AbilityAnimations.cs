namespace Duskhollow;

/// <summary>A bear's paw on the beast tamer's seat, and its answer: whether a Zazovuda sits beside them.</summary>
public sealed class BeastTamerCastAnimationController : Component
{
    private const string PawEnd = "bear_paw_end";
    private const float LongestSeconds = 10;

    [FromTemplate] private Box _rt = null!;
    [FromTemplate] private SceneObject _goResultHasAdjacentZazovuda = null!;
    [FromTemplate] private SceneObject _goResultNoAdjacentZazovuda = null!;
    [FromTemplate(Optional = true)] private int _delayBeforeShowResult = 1;
    [FromTemplate(Optional = true)] private float _delayBeforeHide = 1;

    private bool _isHasAdjacentZazovuda;
    private bool begun;
    private Action<float>? _onAnimationEnd;

    /// <param name="onAnimationEnd">Gets the seconds until the answer shows.</param>
    public void SetData(bool isHasAdjacentZazovuda, Box rtBeastTamerPlayer, Action<float>? onAnimationEnd)
    {
        _isHasAdjacentZazovuda = isHasAdjacentZazovuda;
        _onAnimationEnd = onAnimationEnd;
        _rt.WorldPosition = rtBeastTamerPlayer.WorldPosition;
    }

    protected override void OnCreate()
    {
        Object.Get<AnimationEventListener>()!.OnAnimationEnded += happened =>
        {
            if (happened == PawEnd)
                Begin();
        };

        // nobody waits for a paw that doesn't come down
        Later(Begin, LongestSeconds);
    }

    private void Begin()
    {
        if (begun)
            return;
        begun = true;
        Start(ShowResult);
    }

    private async Task ShowResult(Routine routine)
    {
        _onAnimationEnd?.Invoke(_delayBeforeShowResult);
        Sounds.PlaySound("bear_stomp");
        await routine.Seconds(_delayBeforeShowResult);
        _goResultHasAdjacentZazovuda.SetActive(_isHasAdjacentZazovuda);
        _goResultNoAdjacentZazovuda.SetActive(!_isHasAdjacentZazovuda);
        if (_isHasAdjacentZazovuda)
            Sounds.PlaySound("bear_roaring");
        await routine.Seconds((int)_delayBeforeHide);
        Object.SetActive(false);
    }
}

/// <summary>An animation that is gone when it is over.</summary>
public abstract class PassingAnimation : Component
{
    private protected SpineAnimationController Animation => Object.Get<SpineAnimationController>()!;

    protected override void OnFirstFrame() => Animation.OnAnimationComplete += _ =>
    {
        Assets.UnloadSceneObject(Object);
        OnOver();
    };

    private protected virtual void OnOver()
    {
    }
}

/// <summary>The bomber's bombs go off.</summary>
public sealed class BomberTriggerBombAnimationController : PassingAnimation;

/// <summary>An injection numbs a player.</summary>
public sealed class ZazovudaAnestheticInjectAnimationController : PassingAnimation
{
    /// <summary>Called when it is over.</summary>
    public Action? animationController { get; set; }

    public void StopAnimation() => Animation.CompleteCurrentAnimation();

    private protected override void OnOver() => animationController?.Invoke();
}

/// <summary>Marks a player who is numb. It begins anew each time it shows.</summary>
public sealed class ZazovudaAnestheticParalyzedAnimationController : Component
{
    protected override void OnActivated() => Object.Get<SpineAnimationController>()?.ResetAnimation();
}

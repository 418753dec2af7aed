namespace Duskhollow;

/// <summary>Shows one spinner, and keeps the screen from being pressed, while any of several tasks runs.</summary>
public sealed class LoadAsyncController : Component
{
    private SceneObject? _animationLoading;
    private SceneObject? _blockInteraction;

    private int _animLoadingRefCount;
    private int _blockInteractionRefCount;

    /// <summary>Takes a sign that covers the screen, with the spinner in it.</summary>
    public void Show(SceneObject sign) => (_blockInteraction, _animationLoading) = (sign, sign.Children[0]);

    /// <summary>Waits for a task behind the spinner, and gives back what it brought or threw.</summary>
    public async Task<T> StartLoading<T>(Task<T> task, bool isShowAnimLoading = true, bool isBlockInteraction = true)
    {
        Count(ref _animLoadingRefCount, isShowAnimLoading ? 1 : 0, _animationLoading);
        Count(ref _blockInteractionRefCount, isBlockInteraction ? 1 : 0, _blockInteraction);
        try
        {
            return await task;
        }
        finally
        {
            Count(ref _animLoadingRefCount, isShowAnimLoading ? -1 : 0, _animationLoading);
            Count(ref _blockInteractionRefCount, isBlockInteraction ? -1 : 0, _blockInteraction);
        }
    }

    protected override void OnFirstFrame()
    {
        _animationLoading?.SetActive(_animLoadingRefCount > 0);
        _blockInteraction?.SetActive(_blockInteractionRefCount > 0);
    }

    private static void Count(ref int count, int change, SceneObject? shown)
    {
        count = Math.Max(0, count + change);
        shown?.SetActive(count > 0);
    }
}

namespace Duskhollow;

/// <summary>Lets the player rate the game without leaving it.</summary>
public interface IStoreReview
{
    /// <summary>Asks whether the player may be asked. Gives the name of an error, or null.</summary>
    Task<string?> RequestReviewFlow();

    /// <summary>Shows the stars. Gives the name of an error, or null.</summary>
    Task<string?> LaunchReviewFlow();
}

/// <summary>A desktop has no such thing.</summary>
public sealed class NoStoreReview : IStoreReview
{
    private static readonly Task<string?> answer = Task.FromResult<string?>("NotSupported");

    public Task<string?> RequestReviewFlow() => answer;

    public Task<string?> LaunchReviewFlow() => answer;
}

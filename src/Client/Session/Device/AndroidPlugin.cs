namespace Duskhollow;

/// <summary>The machine's own bridge.</summary>
public sealed class AndroidPlugin : Component
{
    public void Initialize()
    {
    }

    public void GetAndroidSdk()
    {
    }
}

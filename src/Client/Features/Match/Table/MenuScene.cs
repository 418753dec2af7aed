namespace Duskhollow;

/// <summary>Marks the home screen, of which there is one, and none during a match.</summary>
public sealed class MenuScene : Component
{
    private static MenuScene? instance;

    public static MenuScene? Instance => instance.Exists() ? instance : null;

    protected override void OnCreate()
    {
        if (Instance is null)
        {
            instance = this;
            return;
        }

        Log.Error(nameof(MenuScene), "Menu Scene Duplicated");
        Object.Destroy();
    }
}

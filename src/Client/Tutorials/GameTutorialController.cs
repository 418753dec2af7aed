namespace Duskhollow;

/// <summary>Explains their first matches to new players.</summary>
public sealed class GameTutorialController : Component
{
    public void CheckTutorialNight()
    {
    }

    public void ShowTutorialNight()
    {
    }

    public void CheckTutorialDay()
    {
    }

    public void ShowTutorialDay()
    {
    }

    public void TutorialReset()
    {
    }
}

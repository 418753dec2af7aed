/*
 * Gives developers three doors: two load a popup by its key through Open onto the overlay canvas,
 * the third leaves the opening to AllRolesViewController.
 */
namespace Duskhollow;

/// <summary>Opens the older lessons, which nothing in the game opens.</summary>
internal static class LessonDoors
{
    [DeveloperDoor("Lessons: new here?")]
    private static void Ask() => Open(Constant.PATH_ASK_TUTORIAL_POPUP);

    [DeveloperDoor("Lessons: five slides")]
    private static void Slides() => Open("TutorialPopup");

    [DeveloperDoor("Lessons: the roles in a video")]
    private static void Video() => AllRolesViewController.ShowVideoTutorial();

    private static void Open(string key) => Assets.LoadSceneObject(key, UtilityUI.canvasOverlayTf!);
}

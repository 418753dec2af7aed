namespace Duskhollow;

/// <summary>The places on the screen that everybody uses.</summary>
public static class UtilityUI
{
    /// <summary>Over everything: dialogs and notices.</summary>
    public static Box? canvasOverlayTf { get; set; }

    /// <summary>The screens.</summary>
    public static Box? canvasMainTf { get; set; }

    /// <summary>Popups that dialogs may cover.</summary>
    public static Box? LowPopupContainerTf { get; set; }

    /// <summary>Over everything of the game: what others show, such as a store or an advert.</summary>
    public static Box? canvasOutsideTf { get; set; }

    /// <summary>Shows for players without a picture, and until theirs is there.</summary>
    public static Sprite AvatarDefaultSpr { get; } = new(Constant.DEFAULT_AVATAR_ID);

    private static readonly HashSet<object> works = [];
    private static bool isWanted;

    internal static SceneObject? _goLoadingWaiting
    {
        get;
        set
        {
            (field, isWanted, IsPlayersTurn) = (value, false, false);
            works.Clear();
        }
    }

    /// <summary>Whether the player is asked something by what lies over the game, such as the store. Until he has answered, nobody waits for the game.</summary>
    internal static bool IsPlayersTurn
    {
        get;
        set
        {
            field = value;
            ShowSign();
        }
    }

    /// <summary>Whether the player has to wait. Until that is over, keys answer nothing, and the pointer neither.</summary>
    public static bool IsWaiting => _goLoadingWaiting is { Active: true };

    /// <summary>Shows or hides the sign that something is being waited for, when the wait ends elsewhere than it began. All others use <see cref="Waiting"/>.</summary>
    public static void ShowLoadingWaiting(bool show)
    {
        isWanted = show;
        ShowSign();
    }

    /// <summary>Shows the sign as long as some work goes on, whoever else shows or hides it meanwhile.</summary>
    public static void KeepWaiting(object work, bool goesOn)
    {
        if (goesOn)
            works.Add(work);
        else
            works.Remove(work);
        ShowSign();
    }

    private static void ShowSign() => _goLoadingWaiting?.SetActive(!IsPlayersTurn && (isWanted || works.Count > 0));
}

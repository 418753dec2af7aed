namespace Duskhollow;

/// <summary>A screen whose list can be read once more.</summary>
public interface IReadsAgain
{
    /// <summary>Reads what shows now, as when it was opened.</summary>
    void ReadAgain();
}

/// <summary>Stands on the note of an empty list. When the list is empty only because nobody has answered, it says so, and has it read again as soon as somebody does.</summary>
public sealed class UnreadNote : Component
{
    private SceneObject? note;

    protected override void OnActivated()
    {
        // calls end on other threads
        var isUnread = HttpTransport.IsLost;
        if (isUnread && note is null)
        {
            note = Content.Current.Templates.Make("ListUnread", Object)!;
            note.Find<Button>(inactive: true)!.Clicked += TryAgain;
        }

        foreach (var child in Object.Children)
            child.SetActive((child == note) == isUnread);
    }

    protected override void Tick()
    {
        if (note is { ActiveSelf: true } && !HttpTransport.IsLost)
            TryAgain();
    }

    // the answer shows this note again, if there is need
    private void TryAgain()
    {
        Object.SetActive(false);
        Object.Above<IReadsAgain>()!.ReadAgain();
    }
}

namespace Duskhollow;

/// <summary>Phrases that a tap says in a match.</summary>
public sealed class QuickChatManager : Component
{
    [FromTemplate] private Pattern<QuickChatCell> _quickChatCell = null!;
    [FromTemplate] private Box _tfContentScroll = null!;

    /// <summary>Shows the phrases as they are stored now.</summary>
    public void LoadUIQuickChatCell()
    {
        Utilities.ClearChild(_tfContentScroll.Object);
        foreach (var phrase in QuickChatPhrases.Load())
            _quickChatCell.Copy(_tfContentScroll).SetData(phrase);
    }

    protected override void OnActivated() => LoadUIQuickChatCell();
}

/// <summary>One phrase to say.</summary>
public sealed class QuickChatCell : Component
{
    [FromTemplate] private Text _txtContent = null!;

    private string message = "";

    public void SetData(string content)
    {
        message = content;
        _txtContent.Value = Markup.Literal(content);
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () => GameWorld.Instance.inGameChatLogController.QuickChatCellClicked(message);
}

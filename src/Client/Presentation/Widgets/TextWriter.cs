namespace Duskhollow;

/// <summary>Shows texts as if somebody typed them.</summary>
public sealed class TextWriter : Component
{
    /// <summary>Seconds from one letter to the next.</summary>
    [FromTemplate(Optional = true)] public float timePerCharacter = 0.2f;

    /// <summary>Whether the rest is there already, only not to be seen. So the lines break where they will.</summary>
    [FromTemplate(Optional = true)] public bool isShowInvisibleCharacters = true;

    private WriterService? service;

    /// <summary>Begins with a new text, and tells when all of it shows.</summary>
    public void AddText(string text, Action? onFinished = null)
    {
        if (service is null)
            return;
        service.OnFinishRender = onFinished;
        service.AddText(text);
    }

    protected override void OnCreate()
    {
        if (Object.Get<Text>() is not { } text)
        {
            Log.Error("TextWriterTag", $"{Object} has no {nameof(Text)}");
            return;
        }

        text.Rich = true;
        service = new WriterProService(text, timePerCharacter, isShowInvisibleCharacters);
    }

    protected override void Tick() => service?.OnUpdate(Game.Current.Clock.Delta);
}

/// <summary>Reveals a text letter by letter.</summary>
public class WriterService(float timePerCharacter = 0.2f, bool isShowInvisibleCharacters = true)
{
    private string _textToWrite = "";
    private int _characterIndex;
    private float _timer;
    private bool _isFinishRender;

    public Action? OnFinishRender { get; set; }

    public virtual void AddText(string text)
    {
        _textToWrite = text;
        _characterIndex = 0;
        _isFinishRender = false;
    }

    /// <summary>Shows what can be read so far.</summary>
    public virtual void RenderText(string text)
    {
    }

    public void OnUpdate(float seconds)
    {
        if (_isFinishRender || _textToWrite.Length == 0)
            return;
        _timer -= seconds;
        while (_timer <= 0)
        {
            _characterIndex++;
            _timer += timePerCharacter;
            RenderText(_textToWrite[.._characterIndex] + (isShowInvisibleCharacters ? $"<color=#00000000>{_textToWrite[_characterIndex..]}</color>" : ""));
            if (_characterIndex < _textToWrite.Length)
                continue;
            _isFinishRender = true;
            OnFinishRender?.Invoke();
            return;
        }
    }
}

/// <summary>Writes into a text on the screen.</summary>
public sealed class WriterProService(Text text, float timePerCharacter, bool isShowInvisibleCharacters) : WriterService(timePerCharacter, isShowInvisibleCharacters)
{
    public override void RenderText(string shown) => text.Value = shown;
}

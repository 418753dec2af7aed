namespace Duskhollow;

/// <summary>How a call departs from the usual: over https to the gateway, with the player's token, in the queue, with failures shown to the player.</summary>
[Flags]
internal enum CallTraits
{
    None = 0,

    /// <summary>Takes the scheme of the gateway's setting.</summary>
    OwnScheme = 1,

    /// <summary>Doesn't wait in the queue.</summary>
    AtOnce = 2,

    /// <summary>Leaves it to the caller to tell the player about a failure; may move on to a backup host.</summary>
    Quiet = 4,

    /// <summary>Goes to the host of the party rooms.</summary>
    Rooms = 8,

    /// <summary>Goes to the host that takes pictures.</summary>
    Upload = 16,

    /// <summary>Shows a key of its own instead of the player's token.</summary>
    FunctionKey = 32,

    /// <summary>Sets something that the calls beside it can set otherwise: whoever comes back to a choice means it anew.</summary>
    Sets = 64,

    /// <summary>Is about a room or a search, which soon end: whoever asks again means a new one, and the old answer would lead nowhere.</summary>
    Fleeting = 128,

    /// <summary>Takes something, though it is a GET. All others only look.</summary>
    Takes = 256,
}

/// <summary>One call that the game service knows. Its keys stand in the query of a GET or DELETE and in the JSON body of a POST, in this order.</summary>
internal abstract class Endpoint(HttpRequest.Method verb, int code, string controller, string action, CallTraits traits, string[] keys)
{
    public HttpRequest.Method Verb => verb;

    public int Code => code;

    public string Controller => controller;

    /// <summary>The rest of the path; {0} takes an id.</summary>
    public string Action => action;

    public IReadOnlyList<string> Keys => keys;

    public bool Is(CallTraits trait) => (traits & trait) != 0;
}

/// <summary>A call that answers with <typeparamref name="T"/>; <see cref="object"/> where only success or failure counts.</summary>
internal sealed class Endpoint<T>(HttpRequest.Method verb, int code, string controller, string action, CallTraits traits, params string[] keys)
    : Endpoint(verb, code, controller, action, traits, keys)
{
    public Endpoint(HttpRequest.Method verb, int code, string controller, string action, params string[] keys)
        : this(verb, code, controller, action, CallTraits.None, keys)
    {
    }
}

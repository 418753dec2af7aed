namespace Duskhollow;

/// <summary>The only door through which the game sends a player to the web or to their mail program.</summary>
public static class OutsideLink
{
    /// <summary>Opens an http or https address; one without a scheme counts as https. Anything else opens nothing.</summary>
    public static bool Open(string? address)
    {
        var text = address?.Trim() ?? "";
        if (text.Length > 0 && !HasScheme(text))
            text = "https://" + text;
        if (Uri.TryCreate(text, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
            return Hand(uri.AbsoluteUri);
        Log.Warning(nameof(OutsideLink), "something that is no web address was not opened");
        return false;
    }

    /// <summary>Begins a mail in the player's mail program.</summary>
    public static bool Mail(string to, string subject, string body = "") =>
        Hand($"mailto:{string.Join('@', to.Split('@').Select(Uri.EscapeDataString))}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");

    // a button that does nothing looks broken
    private static bool Hand(string link)
    {
        if (Game.Current.Platform.OpenLink(link))
            return true;
        GameInstaller.Instance.PostEvent(new LinkNotOpenedSignal(new Uri(link)));
        return false;
    }

    // what follows the colon of "host:8080/page" is a port
    private static bool HasScheme(string text)
    {
        var colon = text.IndexOf(':');
        return colon > 0 && (colon + 1 == text.Length || !char.IsAsciiDigit(text[colon + 1]));
    }
}

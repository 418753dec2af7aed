/*
 * Follows one token through refresh, failure, storage and clearing by reading the Authorization
 * header that a scripted server receives, and checks separately how JwtParser reads a payload.
 */
namespace Duskhollow.Client.Tests;

/// <summary>The player's token, and what web tokens say.</summary>
public sealed class TokenTests
{
    [Fact]
    public void A_token_lasts_until_the_log_out_and_is_changed_once_at_a_time()
    {
        using var server = new ScriptedServer { Script = static _ => Answer.Data("""{"VlmToken":"second"}""") };
        using var backend = new TestBackend(server.Address).Begin();
        var token = backend.Admin.playerAccessToken = new PlayfabAccessToken("first", backend.Manager);
        var changes = 0;
        token.OnRefreshAccessToken += () => changes++;
        // Both refreshes start together but share one request, which still carries the old token,
        // and the event fires once.
        backend.Run(Task.WhenAll(token.RefreshToken(), token.RefreshToken()));
        Assert.Equal(("first", 1, 1, "second"), (Assert.Single(server.Received)["Authorization"], server.Received.Count, changes, token.Get()));

        // a failure keeps the old one, and the next try is free
        server.Script = static _ => Answer.Status(500);
        // Run would rethrow an exception, so the failed refresh has to end quietly.
        backend.Run(token.RefreshToken());
        Assert.Equal((1, "second"), (changes, token.Get()));
        server.Script = static _ => Answer.Data("""{"VlmToken":"third"}""");
        backend.Run(token.RefreshToken());
        Assert.Equal((2, "third"), (changes, token.Get()));

        // another run of the program finds it, but not in the clear
        backend.Admin.playerAccessToken = null;
        backend.Run(backend.Api.LeaveClan());
        Assert.Equal("third", server.Received.Last()["Authorization"]);
        // Without the flush the search below could pass merely because nothing had been written
        // yet.
        Platform.Current.Data.Preferences.Flush();
        Assert.DoesNotContain(Directory.EnumerateFiles(Platform.Current.Data.Path), static file => File.ReadAllText(file).Contains("third"));

        token.ClearAccessToken();
        Assert.Equal("", token.Get());
        // Clearing must reach the stored copy as well, or this call would bring the token back.
        backend.Run(backend.Api.LeaveClan());
        Assert.Equal("", server.Received.Last()["Authorization"]);
    }

    /// <summary>
    /// A payload is the middle of exactly three parts, in URL-safe Base64 without padding. Five
    /// characters, as in "abcde", can't be Base64, since one is left over after a group of four.
    /// </summary>
    [Theory]
    [InlineData("h.eyJpc19oZXJvIjp0cnVlfQ.s", """{"is_hero":true}""")]
    [InlineData("h.eyJhIjoiw7zCvj8_In0.s", """{"a":"ü¾??"}""")]
    [InlineData("h.e30.s", "{}")]
    [InlineData("h.e30", null)]
    [InlineData("a.b.c.d", null)]
    [InlineData("h.a!b=.s", null)]
    [InlineData("h.abcde.s", null)]
    [InlineData("", null)]
    public void A_web_token_tells_its_claims(string token, string? payload) => Assert.Equal(payload, JwtParser.GetPayload(token));
}

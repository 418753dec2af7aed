/*
 * Checks that misspelt or unfinished domains of large mail providers are put right, and that other
 * addresses come back unchanged.
 */
namespace Duskhollow.Client.Tests.Session;

public sealed class EmailCorrectionTests
{
    [Theory]
    [InlineData("Mira@GMAIL.com", "Mira@gmail.com")]
    [InlineData("mira@gmail", "mira@gmail.com")]
    [InlineData("mira@", "mira@gmail.com")]
    [InlineData("mira@gmial.com", "mira@gmail.com")]
    [InlineData("mira@yaho.co", "mira@yahoo.com")]
    [InlineData("mira@gmali.con", "mira@gmail.com")]
    [InlineData("mira@village.example", "mira@village.example")]
    [InlineData("a@b@gail.com", "a@b@gmail.com")]
    [InlineData("mira", "mira")]
    [InlineData("", "")]
    public void Slips_in_large_providers_names_are_found(string written, string meant) => Assert.Equal(meant, EmailCorrection.CorrectEmailIfNeeded(written));
}

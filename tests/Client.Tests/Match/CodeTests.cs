using System.Reflection;

namespace Duskhollow.Client.Tests.Match;

/// <summary>The words of a match stand in the game and in the service, so that a slip in one can't hide itself in the other. Here they meet.</summary>
public sealed class CodeTests
{
    [Theory]
    [InlineData(nameof(LocalService.RoleCode), nameof(RoleCode))]
    [InlineData(nameof(LocalService.GangCode), nameof(GangCode))]
    [InlineData(nameof(LocalService.AbilityCode), "Ability+Code")]
    [InlineData(nameof(LocalService.Stage), "TimeSystem+Stage")]
    [InlineData(nameof(LocalService.VoiceChannel), "VoiceChannel+Type")]
    [InlineData(nameof(LocalService.DeathCause), "GamePlayer+DeathCause")]
    [InlineData(nameof(LocalService.WinningStatus), nameof(WinningStatus))]
    [InlineData(nameof(LocalService.WinReason), "StageEvent+WinReason")]
    [InlineData(nameof(LocalService.DrawReason), "StageEvent+DrawReason")]
    public void What_the_service_says_means_the_same_in_the_game(string service, string game)
    {
        var understood = Words(typeof(RoleCode).Assembly, "Duskhollow." + game);
        Assert.Empty(Words(typeof(LocalService.RoleCode).Assembly, "Duskhollow.LocalService." + service).Except(understood));
    }

    private static IEnumerable<string> Words(Assembly assembly, string type) =>
        from value in Enum.GetValuesAsUnderlyingType(assembly.GetType(type, throwOnError: true)!).Cast<object>()
        select $"{Enum.GetName(assembly.GetType(type)!, value)} = {value}";
}

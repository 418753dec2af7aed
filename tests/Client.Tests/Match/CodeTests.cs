namespace Duskhollow.Client.Tests.Match;

public sealed class CodeTests
{
    /// <summary>The rooms of a match have a word each in the game and in the service. Here they meet.</summary>
    [Fact]
    public void The_rooms_of_the_service_are_those_of_the_game() =>
        Assert.All(Enum.GetValues<LocalService.VoiceChannel>(), static room => Assert.Equal(room.ToString(), ((VoiceChannel.Type)(int)room).ToString()));
}

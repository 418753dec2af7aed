using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What the players of a match write to each other.</summary>
public sealed class ChatTests
{
    [Fact]
    public void A_line_goes_out_and_comes_back_with_the_village_around_it()
    {
        using var match = new MatchBed();
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        match.Game.Shown("_inputFieldChat")!.Get<Field>()!.Focus();
        match.Bed.Type("Who slept badly?");
        match.Bed.Press(Key.Return);
        match.Bed.Until(() => Lines(match.Game).Exists(static line => line.EndsWith("Who slept badly?", StringComparison.Ordinal)), "the own line is there");
        Assert.Equal("", match.Game.Shown("_inputFieldChat")!.Get<Field>()!.Value);
        match.Bed.Tap("_btnShowHistoryChatInTextMode");
        match.Bed.Until(() => match.Game.Root.FindAll<MessageLogView>().Exists(static row => row.Object.Named("txtDisplayName") is { Active: true }), "others have spoken, too");
        Assert.Empty(match.Bed.Failures);
    }

    [Theory]
    // who reads, where it was said, by whom, and whether it stands in the log
    [InlineData(RoleCode.Seer, false, VoiceChannel.Type.Public, false, TimeSystem.Stage.Day, true)]
    [InlineData(RoleCode.Seer, false, VoiceChannel.Type.Public, true, TimeSystem.Stage.Day, false)]
    [InlineData(RoleCode.Seer, true, VoiceChannel.Type.Public, true, TimeSystem.Stage.Day, true)]
    [InlineData(RoleCode.Seer, false, VoiceChannel.Type.Zazovudas, false, TimeSystem.Stage.Night, false)]
    [InlineData(RoleCode.ZazovudaShaman, false, VoiceChannel.Type.Zazovudas, false, TimeSystem.Stage.Night, true)]
    [InlineData(RoleCode.ZazovudaShaman, false, VoiceChannel.Type.Zazovudas, false, TimeSystem.Stage.Day, false)]
    [InlineData(RoleCode.Medium, false, VoiceChannel.Type.Hell, true, TimeSystem.Stage.Night, true)]
    [InlineData(RoleCode.Seer, false, VoiceChannel.Type.None, false, TimeSystem.Stage.Night, false)]
    public void Everybody_reads_what_is_meant_for_them(RoleCode reader, bool readerDead, VoiceChannel.Type channel, bool speakerDead, TimeSystem.Stage stage, bool shows)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Match.playerControllerMine!.playerData.roleCode = reader;
        match.Match.playerControllerMine.isDead = readerDead;
        match.World.inGameChatLogController.OnReceivedChatMessage(new() { typeChatLog = InGameLogChatType.other, playerId = "p2", seatIdx = 2, message = "psst", chanel = channel, isDead = speakerDead, stage = stage });
        Assert.Equal(shows ? 1 : 0, match.World.inGameChatLogController.GetNumberOfCells(null!));
    }

    [Fact]
    public void Whoever_reads_old_lines_of_a_long_match_stays_there()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Tap("_btnShowHistoryChatInTextMode");
        match.World.PostEvent(new ChatRecoverSignal([.. Enumerable.Range(0, 2000).Select(Line)]));
        match.Bed.Run(0.5);
        Assert.Contains("line 1999", Lines(match.Bed.Game)[^1]);
        Assert.InRange(match.Bed.Game.Root.FindAll<MessageLogView>(inactive: true).Count, 5, 60);

        var list = match.Bed.Game.Shown("_enhancedScroller")!.Get<List>()!;
        list.JumpToDataIndex(700);
        match.Bed.Run(0.1);
        var (first, place) = (list.FirstVisible, list.ScrollPosition - list.StartOf(700));
        for (var i = 2000; i < 2020; i++)
        {
            match.World.inGameChatLogController.OnReceivedChatMessage(Line(i));
            match.Bed.Run(0.4);
        }

        Assert.Equal((first, place), (list.FirstVisible, list.ScrollPosition - list.StartOf(700)));
        match.Bed.Tap("_btnScrollToEnd");
        match.Bed.Run(0.1);
        Assert.Contains("line 2019", Lines(match.Bed.Game)[^1]);
    }

    private static MessageLogInGame Line(int number) => new()
    {
        typeChatLog = InGameLogChatType.other, playerId = $"p{number / 3 % 3 + 1}", seatIdx = number / 3 % 3 + 1, chanel = VoiceChannel.Type.Public, stage = TimeSystem.Stage.Day, displayName = "Mira", timestamp = long.MaxValue,
        message = $"line {number}: " + string.Join(' ', Enumerable.Repeat("the wolves are near \U0001F43A", number % 5)),
    };

    private static List<string> Lines(Game game) =>
        [.. game.Root.FindAll<LogMessageInGameRow>().Select(static row => row.Object.Named("txtMessage")!.Get<Text>()!.Value)];
}

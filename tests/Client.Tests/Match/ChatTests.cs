/*
 * Tries out the chat of a match as the player meets it: typing and Return, quick phrases, lines
 * that are refused, drafts that belong to a channel, the log, emoji and the bubbles over the
 * seats. One test plays in a MatchBed and three need only a TestBed; the others stage the moment
 * themselves, seat the player in a StagedMatch, set his role, channel or stage as far as it
 * matters, and then look at the field, the log or the notices. Where sent lines are counted, a
 * list takes the place of the controller's send handler.
 */
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What the players of a match write to each other.</summary>
public sealed class ChatTests
{
    [Fact]
    public void A_line_goes_out_and_comes_back_with_the_village_around_it()
    {
        using var match = new MatchBed(stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        match.Game.Shown("_inputFieldChat")!.Get<Field>()!.Focus();
        match.Bed.Type("Who slept badly?");
        match.Bed.Press(Key.Return);

        // what comes right after it stays in the field until it's sent again
        match.Bed.Type("I did");
        match.Bed.Press(Key.Return);
        // Waiting alone doesn't send the second line: after three seconds it still stands in the
        // field, and only the next Return takes it.
        match.Bed.Run(3);
        Assert.Equal("I did", match.Game.Shown("_inputFieldChat")!.Get<Field>()!.Value);
        match.Bed.Press(Key.Return);
        Assert.Equal("", match.Game.Shown("_inputFieldChat")!.Get<Field>()!.Value);
        // Only the ending is compared, so it doesn't matter what a row puts before the words.
        foreach (var said in new[] { "Who slept badly?", "I did" })
            match.Bed.Until(() => Lines(match.Game).Exists(line => line.EndsWith(said, StringComparison.Ordinal)), $"the own line '{said}' is there");
        match.Bed.Tap("_btnShowHistoryChatInTextMode");

        // a finger that stays on a bubble copies what was written
        LogMessageInGameRow? own = null;
        // The row is kept from inside the condition, as the touch below needs the very object that
        // was found.
        match.Bed.Until(
            () => (own = match.Game.Root.FindAll<LogMessageInGameRow>().Find(static row => row.Object.Named("txtMessage")!.Get<Text>()!.Value.EndsWith("Who slept badly?", StringComparison.Ordinal))) is not null,
            "the log has the own line");
        // The finger goes down and isn't lifted, so 1.2 s of running time make it a long press.
        // The clipboard then has the bare message, without what the row may show before it.
        match.Game.Push(new InputEvent.Pointer(PointerPhase.Down, own!.Object.Find<CopyMessageItem>()!.Box.ToScreen(new(20, 20))));
        match.Bed.Run(1.2);
        Assert.Equal("Who slept badly?", match.Game.Platform.Clipboard);
        match.Bed.Until(() => match.Game.Root.FindAll<MessageLogView>().Exists(static row => row.Object.Named("txtDisplayName") is { Active: true }), "others have spoken, too");
        Assert.Empty(match.Bed.Failures);
    }

    /// <summary>
    /// Each emoji gets its own size tag, also when two stand side by side, while a sequence held
    /// together by joiners stays whole inside one. The degree sign is ordinary text and remains as
    /// it is, and the last case is replaced by a sprite.
    /// </summary>
    [Theory]
    [InlineData("hi \U0001F600\U0001F600", "hi <size=125%>\U0001F600</size><size=125%>\U0001F600</size>")]
    [InlineData("20\u00B0 tonight", "20\u00B0 tonight")]
    [InlineData("\U0001F937\u200D\u2642\uFE0F", "<size=125%>\U0001F937\u200D\u2642\uFE0F</size>")]
    [InlineData("\U0003FFF0", "<size=125%><sprite name=\"ZAZOVUDA\"></size>")]
    public void Every_emoji_can_be_seen(string written, string shown)
    {
        using var bed = new TestBed();
        bed.StartGame();
        var emoji = GameInstaller.Instance.GetManager<ChatEmojiManager>();
        // Asked twice with the same text, because the second answer has to be the same as the
        // first.
        Assert.Equal((shown, shown), (emoji.ReplaceEmojiInMessageIfNeeded(written), emoji.ReplaceEmojiInMessageIfNeeded(written)));
    }

    /// <summary>
    /// The expected width and height are lower marks with some room above, since the exact measure
    /// depends on the font; the number of lines has to be exact. An empty text has no lines and no
    /// width, but still the least height of 80.
    /// </summary>
    [Theory]
    [InlineData("", 0, 0, 80)]
    [InlineData("psst", 1, 60, 80)]
    [InlineData("the wolves are near, and nobody sees them but me", 3, 300, 120)]
    public void A_text_is_measured_before_it_shows(string text, int lines, float width, float height)
    {
        using var bed = new TestBed();
        bed.StartGame();
        var size = GameInstaller.Instance.GetManager<CalculateTextSize>().GetTextSizeInfo(text, 300, 80, 36);
        Assert.Equal(lines, size.lsTextWidthPerLine.Count);
        // For "psst" this allows 48 to 90. For the long text it would allow 240 to 450, and the
        // next check cuts that at the 300 which the text was given.
        Assert.InRange(size.width, width * 0.8f, width * 1.5f);
        Assert.InRange(size.width, 0, 300);
        Assert.InRange(size.height, height, height * 1.3f);
    }

    /// <summary>
    /// The hint is opened again before each piece, so each one has to find its way past it. The
    /// blank is typed alone on purpose: it is a key like the others and must reach the field, too.
    /// </summary>
    [Fact]
    public void Whoever_just_writes_writes_into_the_chat_also_under_a_hint_for_newcomers()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Day);
        var chat = match.Bed.Game.Shown("_inputField")!.Get<Field>()!;
        foreach (var word in new[] { "Poor", " ", "Tansy" })
        {
            match.World.gameTutorialController.Object.Named("_tutorialPanelDay")!.SetActive(true);
            match.Bed.Run(0.1);
            match.Bed.Type(word);
        }

        Assert.Equal("Poor Tansy", chat.Value);
    }

    /// <summary>
    /// The same face arrives in two ways, once as a chat message with the prefix "emoji:" and once
    /// as an emoji event. Together they may make only one bubble.
    /// </summary>
    [Fact]
    public void A_roles_face_shows_once_over_the_seat()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Day);
        match.Send(EventName.SHOW_MESSAGE, new InGameChatMessageData { message = "emoji:EmojiRoleSeer", seatIdx = 1, stage = (int)TimeSystem.Stage.Day, chanel = (int)VoiceChannel.Type.Public });
        match.Send(EventName.SHOW_EMOJI, new EmojiData { seatIdx = 1, emoticonName = "EmojiRoleSeer" });
        Assert.Single(match.Bed.Game.Root.FindAll<IngameBubbleChat>());
    }

    [Fact]
    public void A_quick_word_is_said_once_and_its_drawer_stays_open()
    {
        using var match = new StagedMatch();
        var said = TalkByDay(match);
        match.World.Object.Named("_goQuickChat")!.SetActive(true);
        match.Bed.Run(1);
        match.Bed.Tap("_quickChatCell");
        // The second tap on the same phrase follows too soon, so it must neither say it again nor
        // close the drawer.
        match.Bed.Tap("_quickChatCell");
        Assert.Equal(["Well played!"], said);
        Assert.True(match.Bed.Game.Shows("_goQuickChat"));

        // another one that comes too soon isn't lost, and stands alone
        var field = match.Bed.Game.Shown("_inputField")!.Get<Field>()!;
        match.World.inGameChatLogController.QuickChatCellClicked("Who was it?");
        Assert.Equal("Who was it?", field.Value);

        // once it is said it goes, and what was written behind it stays
        field.Value += " I think";
        match.Bed.Run(3);
        match.World.inGameChatLogController.QuickChatCellClicked("Who was it?");
        Assert.Equal((2, "I think"), (said.Count, field.Value));
    }

    /// <summary>
    /// A draft belongs to the channel in which it was typed. The switch to the village empties the
    /// field, the way back to the pack brings the words again, and the spirits don't get to see
    /// them.
    /// </summary>
    [Fact]
    public void The_field_tells_when_only_some_can_hear_what_is_written()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda));
        match.Begin(TimeSystem.Stage.Night);
        var field = match.Bed.Game.Shown("_inputField")!.Get<Field>()!;
        match.World.inGameChatLogController.SwitchChannelOnServerRequest(VoiceChannel.Type.Zazovudas);
        Assert.Contains("Zazovudas", field.Placeholder, StringComparison.Ordinal);

        // what isn't said yet stays with them
        match.Bed.Type("Let us take number 4");
        match.Begin(TimeSystem.Stage.Day);
        match.World.inGameChatLogController.SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
        Assert.Equal(("Write a message", ""), (field.Placeholder, field.Value));
        match.World.inGameChatLogController.SwitchChannelOnServerRequest(VoiceChannel.Type.Zazovudas);
        Assert.Equal("Let us take number 4", field.Value);

        // nor is it for the spirits when he dies over it
        match.World.inGameChatLogController.SwitchChannelOnServerRequest(VoiceChannel.Type.Hell);
        Assert.Equal("", field.Value);
    }

    /// <summary>
    /// The words typed after dawn go on with the line to the cell mate, although the channel is
    /// already the village's. Return therefore sends nothing, and the whole line is found again as
    /// the draft of the jail.
    /// </summary>
    [Fact]
    public void Whoever_is_still_writing_to_a_cell_mate_at_dawn_tells_the_village_nothing_of_it()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Gunner), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.InJail));
        match.Begin(TimeSystem.Stage.Night);
        var chat = match.World.inGameChatLogController;
        var said = new List<string>();
        chat.OnSendChatMessageClicked = said.Add;
        match.Bed.Type("Momo, is that you? ");
        match.Begin(TimeSystem.Stage.Day);
        chat.SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
        foreach (var word in new[] { "You ", "know ", "I am ", "the Gunner" })
        {
            match.Bed.Type(word);
            // The four words take at least 3.2 s together, so the protection can't just run out a
            // moment after the switch: it has to last as long as he goes on typing.
            match.Bed.Run(0.8);
        }

        match.Bed.Press(Key.Return);
        // After Return and two quiet seconds, what he types belongs to the village and is sent.
        match.Bed.Run(2);
        match.Bed.Type("Good morning");
        match.Bed.Press(Key.Return);
        Assert.Equal(["Good morning"], said);
        chat.SwitchChannelOnServerRequest(VoiceChannel.Type.InJail);
        // The blanks at the end are cut before the comparison, so only the words and their order
        // are checked.
        Assert.Equal("Momo, is that you? You know I am the Gunner", match.Bed.Game.Shown("_inputField")!.Get<Field>()!.Value.TrimEnd());
    }

    /// <summary>
    /// The notice comes only to someone who was heard by the pack a moment ago: after 0.2 s he may
    /// still think that he writes to them, after 3 s no longer, and without a channel before there
    /// is nothing to mix up. The line itself goes out in all three cases.
    /// </summary>
    [Theory]
    [InlineData(VoiceChannel.Type.Zazovudas, 0.2, true)]
    [InlineData(VoiceChannel.Type.Zazovudas, 3, false)]
    [InlineData(VoiceChannel.Type.None, 0.2, false)]
    public void Whoever_begins_a_line_just_when_the_pack_falls_silent_learns_who_will_read_it(VoiceChannel.Type before, double wait, bool learns)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda), (PlayerPrivate.VoiceChannel, (int)before));
        match.Begin(TimeSystem.Stage.Night);
        var chat = match.World.inGameChatLogController;
        var said = new List<string>();
        chat.OnSendChatMessageClicked = said.Add;
        match.Begin(TimeSystem.Stage.Day);
        chat.SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
        match.Bed.Run(wait);
        match.Bed.Type("Good morning");
        match.Bed.Run(0.2);
        Assert.Equal(learns, match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("chat_read_by_village"))));
        match.Bed.Press(Key.Return);
        Assert.Equal(["Good morning"], said);
    }

    /// <summary>
    /// The hint and the button have to agree: where the hint begins with "You " nothing may be
    /// sent, and with the others the line goes out. Death outweighs a silencing, as the dead write
    /// to the spirit world, and at the end of the match the silencing no longer counts.
    /// </summary>
    [Theory]
    // when, where the player is heard, whether he has just been silenced and died, and what the empty field says
    [InlineData(TimeSystem.Stage.Night, VoiceChannel.Type.None, false, false, "You can write by day")]
    [InlineData(TimeSystem.Stage.EndNight, VoiceChannel.Type.None, false, false, "You can write by day")]
    [InlineData(TimeSystem.Stage.EndNight, VoiceChannel.Type.Zazovudas, false, false, "Only to: Zazovudas")]
    [InlineData(TimeSystem.Stage.EndNight, VoiceChannel.Type.Hell, false, true, "Only to: Spirit world")]
    [InlineData(TimeSystem.Stage.Day, VoiceChannel.Type.Public, true, false, "You can't write today")]
    [InlineData(TimeSystem.Stage.Voting, VoiceChannel.Type.Public, false, true, "Only to: Spirit world")]
    [InlineData(TimeSystem.Stage.EndVoting, VoiceChannel.Type.Public, true, true, "Only to: Spirit world")]
    [InlineData(TimeSystem.Stage.End, VoiceChannel.Type.Public, true, false, "Write a message")]
    public void The_field_invites_to_write_only_what_somebody_reads(TimeSystem.Stage stage, VoiceChannel.Type channel, bool isSilenced, bool dies, string hint)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Match.dictRoleInMatch = new() { [RoleCode.Silencer] = 1 };
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.VoiceChannel, (int)channel));
        match.Begin(stage);
        if (isSilenced)
            match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["0"] = [Ability.Code.SilencerCurse] } });
        if (dies)
            match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.VillagersHang }] });
        // Hidden fields are searched as well, so the hint can also be read in stages where the
        // field isn't on the screen.
        var field = match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat");
        Assert.Equal(hint, field.Placeholder);

        // what it says is what happens
        var said = new List<string>();
        match.World.inGameChatLogController.OnSendChatMessageClicked = said.Add;
        // The text is put in and the button's method called directly, so the refusal has to come
        // from the controller and not from a field that takes no keys.
        field.Value = "psst";
        match.World.inGameChatLogController.SendChatClick();
        Assert.Equal(hint.StartsWith("You ", StringComparison.Ordinal), said.Count == 0);
    }

    /// <summary>
    /// The full log is opened and closed before the window grows, because closing it must not leave
    /// the lines hidden in the wide layout.
    /// </summary>
    [Fact]
    public void The_talk_shows_when_the_window_is_made_wide()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        match.World.inGameChatLogController.OnReceivedChatMessage(new() { typeChatLog = InGameLogChatType.other, playerId = "p2", seatIdx = 2, message = "psst", chanel = VoiceChannel.Type.Public, stage = TimeSystem.Stage.Day });
        var log = match.Bed.Game.Root.Find<HistoryChatLogController>()!;
        log.ShowFullChatLog();
        match.Bed.Run(1);
        log.HideFullHistoryChat();
        match.Bed.Run(1);
        match.Bed.Game.Resize(1920, 1080);
        // Being active isn't enough: a log that was faded out could still be active, so its alpha
        // has to be back at 1.
        match.Bed.Until(() => match.Bed.Game.Root.Named("_chatLog") is { Active: true, Box.Alpha: 1 }, "the lines show beside the seats");
    }

    /// <summary>
    /// The line is shown with a task that stands for the server's answer. While the task is open,
    /// the row has its sign; a refusal removes the row and gives the text back to the field.
    /// </summary>
    [Theory]
    [InlineData("It was the baker", "It was the baker", "It was the baker or his wife")]
    // a face that was tapped is no text to write again
    [InlineData("emoji:EmojiRoleSeer", "<size=150%><sprite name=\"SEER\"></size>", "or his wife")]
    public void A_line_looks_as_if_on_its_way_until_the_server_has_taken_it(string said, string shown, string left)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        var taken = new TaskCompletionSource<string?>();
        match.World.inGameChatLogController.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = said }, taken.Task);
        match.Bed.Until(() => match.Bed.Game.Shows("imgOnItsWay"), "the line shows");
        Assert.EndsWith(shown, Lines(match.Bed.Game)[^1]);
        var field = match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat");
        // Written while the answer is still open, so the refused line has to join it: it goes in
        // front, with a blank between, and overwrites nothing.
        field.Value = "or his wife";
        taken.SetResult("over");
        match.Bed.Until(() => !match.Bed.Game.Shows("imgOnItsWay"), "the line goes");
        match.Bed.Run(0.5);
        Assert.Equal(left, field.Value);
        // StartsWith is true only for the line of text. For the face it is false, so there the
        // notice must be missing, since nothing has come back that could be written again.
        Assert.Equal(left.StartsWith(said, StringComparison.Ordinal), match.Bed.Game.Root.FindAll<Text>().Exists(static text => text.Value == "That came too late, so nobody heard it."));
    }

    /// <summary>
    /// Three lines are refused at the same moment. If each one were simply put in front of the
    /// field, they would stand there in reverse, with "Last night." first.
    /// </summary>
    [Fact]
    public void Lines_that_are_refused_together_come_back_in_their_order()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.Public));
        match.Begin(TimeSystem.Stage.Day);
        var (chat, answers) = (match.World.inGameChatLogController, new List<TaskCompletionSource<string?>>());
        // The log may already have lines of its own, such as the one for the new stage, so the
        // three are counted from here.
        var before = chat.GetNumberOfCells(null!);
        foreach (var said in new[] { "It's the baker.", "I saw him.", "Last night." })
        {
            answers.Add(new());
            chat.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = said }, answers[^1].Task);
        }

        match.Bed.Until(() => chat.GetNumberOfCells(null!) == before + 3, "the lines are on their way");
        answers.ForEach(static answer => answer.SetResult("over"));
        var field = match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat");
        // The wait ends as soon as the field has any text, and the next line compares all of it.
        // The three therefore have to come back together, not one by one.
        match.Bed.Until(() => field.Value != "", "they come back");
        Assert.Equal("It's the baker. I saw him. Last night.", field.Value);
    }

    /// <summary>
    /// A refused line goes back to the channel it was written for. By day it is kept out of the
    /// field, and it shows again when the pack can talk.
    /// </summary>
    [Fact]
    public void What_was_meant_for_the_pack_isnt_offered_to_the_village()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda));
        match.Begin(TimeSystem.Stage.Night);
        // Set before the line is shown and changed before the refusal comes, so the channel has to
        // be remembered with the line and can't be looked up afterwards.
        match.Match.channelChatJoined = VoiceChannel.Type.Zazovudas;
        var taken = new TaskCompletionSource<string?>();
        match.World.inGameChatLogController.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = "We bite the baker" }, taken.Task);
        match.Bed.Run(1);
        match.Match.channelChatJoined = VoiceChannel.Type.Public;
        taken.SetResult("over");
        match.Bed.Run(1);
        var field = match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat");
        Assert.Equal("", field.Value);

        // the next night it is there again
        match.World.inGameChatLogController.SwitchChannelOnServerRequest(VoiceChannel.Type.Zazovudas);
        Assert.Equal("We bite the baker", field.Value);
    }

    /// <summary>The answer comes before the match has told that it is day.</summary>
    [Fact]
    public void A_line_to_the_pack_that_a_break_has_held_up_until_the_day_is_refused_with_one_notice()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda), (PlayerPrivate.GangNow, (int)GangCode.Zazovuda), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.Zazovudas));
        match.Begin(TimeSystem.Stage.Night);
        var taken = new TaskCompletionSource<string?>();
        match.World.inGameChatLogController.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = "We bite the baker" }, taken.Task);
        match.Bed.Run(1);
        match.Portal.OnRealtimeReconnected();
        // The refusal comes after the line is back but before the missed packets are handed over,
        // so at this moment the client still takes it for night and the pack's channel for open.
        taken.SetResult("over");
        match.Bed.Run(0.2);
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                new() { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Day, stageDuration = 90000, nightCount = 1 } } },
                new() { packetId = 91, targetChannel = EventName.UPDATE_PRIVATE_DATA, packet = new PrivateData { playerData = new() { [PlayerPrivate.VoiceChannel] = (int)VoiceChannel.Type.Public } } },
            },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.3);
        string[] keys = ["chat_came_too_late", "chat_put_aside"];
        // Filters the two possible notices down to those on the screen. The first has to be there
        // and the second not, as one refusal must not be explained twice.
        Assert.Equal(["chat_came_too_late"], keys.Where(key => match.Bed.Game.Root.FindAll<NoticePopup>().Exists(notice => notice.Says(Utilities.GetLocalize(key)))));
        Assert.Equal("", match.Bed.Game.Shown("_inputField")!.Get<Field>()!.Value);
    }

    /// <summary>
    /// The second line comes 0.3 s after the first from the same seat. It has to take the place of
    /// the first bubble, so that one is left and not two on top of each other.
    /// </summary>
    [Fact]
    public void Two_lines_dont_hide_a_small_face()
    {
        using var match = new StagedMatch(15);
        match.Seat();
        match.Begin(TimeSystem.Stage.Day);
        foreach (var line in new[] { "It wasn't me.", "Ask 4!" })
        {
            match.Match.GetSeat(7)!.Gestures.ShowChatMessagePopup(line);
            match.Bed.Run(0.3);
        }

        Assert.Single(match.Bed.Game.Root.FindAll<IngameBubbleChat>());
    }

    /// <summary>The dead are among themselves by day, too.</summary>
    [Fact]
    public void What_a_dead_player_writes_at_dawn_isnt_lost()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Night);
        match.Match.playerControllerMine!.isDead = true;
        match.Match.channelChatJoined = VoiceChannel.Type.Hell;
        var taken = new TaskCompletionSource<string?>();
        match.World.inGameChatLogController.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = "It was the baker" }, taken.Task);
        match.Bed.Run(1);
        // The same change of channel keeps a line of the pack out of the field. Here the writer is
        // dead, so his line is still meant for the same readers and comes back at once.
        match.Match.channelChatJoined = VoiceChannel.Type.Public;
        taken.SetResult("over");
        match.Bed.Run(1);
        Assert.Equal("It was the baker", match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat").Value);
    }

    /// <summary>Whoever presses Return while the match catches up doesn't know yet what has come of the night.</summary>
    [Theory]
    [InlineData(TimeSystem.Stage.Day, VoiceChannel.Type.Public, "I was at the mill", "")]
    [InlineData(TimeSystem.Stage.Night, VoiceChannel.Type.None, "", "I was at the mill")]
    public void A_line_waits_until_the_match_has_caught_up(TimeSystem.Stage missed, VoiceChannel.Type channel, string said, string left)
    {
        // The two cases differ in what the missed packets bring. If it is day and he is heard, the
        // held line goes out and the field is empty; if it is still night without a channel, the
        // line stays in the field and a notice says why.
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.None));
        match.Begin(TimeSystem.Stage.Night);
        var lines = new List<string>();
        match.World.inGameChatLogController.OnSendChatMessageClicked = lines.Add;
        match.Bed.Type("I was at the mill");
        // From here until the packets are worked through the match is catching up, and Return
        // falls into that time. The line must be neither sent nor refused by the old state, which
        // has no channel.
        match.Portal.OnRealtimeReconnected();
        match.Bed.Press(Key.Return);
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                new() { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = missed, stageDuration = 90000, nightCount = 1 } } },
                new() { packetId = 91, targetChannel = EventName.UPDATE_PRIVATE_DATA, packet = new PrivateData { playerData = new() { [PlayerPrivate.VoiceChannel] = (int)channel } } },
            },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.3);
        Assert.Equal((said, left), (string.Concat(lines), match.Bed.Game.Shown("_inputField")!.Get<Field>()!.Value));
        // The notice belongs only to the case in which the line was left in the field.
        Assert.Equal(left != "", match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("cant_chat_right_now"))));
    }

    /// <summary>
    /// The button is locked after a face has been sent, but only for a while: one second later it
    /// can't be used, and after five it can again, still in the same night.
    /// </summary>
    [Fact]
    public void Spirits_send_more_than_one_emoji_a_night()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.VillagersHang }] });
        match.Begin(TimeSystem.Stage.Night, night: 2);
        GameInstaller.Instance.PostEvent(new SendEmojiSignal("Faces", "EmojiSmile"));
        match.Bed.Run(1);
        Assert.False(match.Bed.Game.Shown("_btnEmoji")!.Box!.Usable);
        match.Bed.Run(4);
        Assert.True(match.Bed.Game.Shown("_btnEmoji")!.Box!.Usable);
    }

    /// <summary>
    /// Both stages are played in the same match, night first, so the day also has to give back what
    /// the night has locked.
    /// </summary>
    [Fact]
    public void By_night_the_living_have_neither_emoji_nor_throws()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        foreach (var (stage, usable) in new[] { (TimeSystem.Stage.Night, false), (TimeSystem.Stage.Day, true) })
        {
            match.Begin(stage);
            Assert.Equal((usable, usable), (match.Bed.Game.Shown("_btnEmoji")!.Box!.Usable, match.Bed.Game.Shown("btnThrow")!.Box!.Usable));
        }
    }

    /// <summary>
    /// During the catch-up old messages come in again, and these make no bubbles. The player's own
    /// are the exception: a line that is still on its way and a face that he has just sent show
    /// over his figure when they return.
    /// </summary>
    [Fact]
    public void What_the_player_says_during_a_break_stands_over_his_figure_after_it()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        match.Portal.SendEmoticon(0, "EmojiRoleSeer", 0);
        // The task is never completed, so the line stays on its way for the whole test. Its blank
        // at the end is missing from the message that comes back, and still the two have to be
        // recognised as the same.
        match.World.inGameChatLogController.ShowUntilTaken(new() { typeChatLog = InGameLogChatType.me, message = "Wait for me " }, new TaskCompletionSource<string?>().Task);
        match.Bed.Until(() => match.World.inGameChatLogController.LastOnItsWay is not null, "the line is on its way");
        match.Portal.OnRealtimeReconnected();
        foreach (var (line, shown) in new[] { ("An hour ago", 0), ("Wait for me", 1) })
        {
            match.Portal.ResponseChatMessage(new() { seatIdx = 0, message = line, stage = (int)TimeSystem.Stage.Day, chanel = (int)VoiceChannel.Type.Public });
            Assert.Equal(shown, Bubbles());
        }

        // Lets the bubble of the line disappear, so that the next count sees only what the emoji
        // brings.
        match.Bed.Run(8);
        // One face was sent, so only its first return is shown. The second finds nothing that
        // waits for it and counts as an old one.
        foreach (var shown in new[] { 1, 0 })
        {
            match.Portal.ResponseEmoji(new() { seatIdx = 0, emoticonName = "EmojiRoleSeer" });
            Assert.Equal(shown, Bubbles());
            match.Bed.Run(8);
        }

        // Makes sure that the counts above were taken during the catch-up, as after it the rules
        // for bubbles are others.
        Assert.True(match.Portal.IsCatchingUp);

        int Bubbles()
        {
            // A bubble is made while the window runs, so a short step is needed before counting.
            match.Bed.Run(0.1);
            return match.World.Object.FindAll<IngameBubbleChat>().Count;
        }
    }

    /// <summary>
    /// The line is typed while the card covers the screen. Return has to send it whether the card
    /// is still there or has gone meanwhile, and must not be taken by the card.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_line_that_the_end_of_the_match_interrupts_goes_out_with_Return(bool underTheCard)
    {
        using var match = new StagedMatch();
        var said = TalkByDay(match);
        match.Match.gameStage = TimeSystem.Stage.End;
        var card = match.World.Object.Named("_goEndgameBlockMask")!;
        card.SetActive(true);
        match.Bed.Type("Thank you all");
        card.SetActive(underTheCard);
        match.Bed.Press(Key.Return);
        match.Bed.Run(0.3);
        Assert.Equal(["Thank you all"], said);
    }

    /// <summary>
    /// After the end Return has several uses: it gives the keyboard to the field, sends what stands
    /// there, or with nothing written opens the result, and in the result it goes on. The test
    /// walks through them in one match, because each step starts from what the last one left
    /// behind.
    /// </summary>
    [Fact]
    public void After_the_match_Return_begins_a_line_as_before_and_goes_on_from_the_result()
    {
        using var match = new StagedMatch();
        var said = TalkByDay(match);

        // a blank that was meant for the microphone is no line, and what was begun in the match isn't begun after it
        match.Bed.Press(Key.Return);
        match.Bed.Type(" ");
        match.Begin(TimeSystem.Stage.End);
        match.Bed.Until(() => match.Bed.Game.Shows("_btnViewGameOverBtnNoVoiceMode"), "the way to the result shows");
        foreach (var line in (string[])["gg all", "bye"])
        {
            // The first Return begins the line and the second sends it. The three seconds after it
            // end the wait between two lines, without which the next one would stay in the field.
            match.Bed.Press(Key.Return);
            match.Bed.Type(line);
            match.Bed.Press(Key.Return);
            match.Bed.Run(3);
        }

        // the button leaves the keyboard with the field
        match.Bed.Type("see you");
        match.Bed.Tap("_btnChat");
        match.Bed.Run(3);
        match.Bed.Press(Key.Return);
        match.Bed.Type("soon");
        match.Bed.Press(Key.Return);
        match.Bed.Run(3);

        // a quick word takes the place of the line that was begun
        match.Bed.Press(Key.Return);
        match.World.inGameChatLogController.QuickChatCellClicked("Well played!");
        Assert.Equal(["gg all", "bye", "see you", "soon", "Well played!"], said);

        // an empty line leads to the result, also one with a blank that was left
        match.Bed.Type(" ");
        // Two Returns follow with nothing but the blank in the field. No line may come of it, as
        // the count of five at the end shows, and the result has to open.
        match.Bed.Press(Key.Escape);
        match.Bed.Press(Key.Return);
        match.Bed.Press(Key.Return);
        Assert.True(match.World.gameOverController.IsResultOpen);
        match.Bed.Tap("_btnReviewGameWhenRecordDisabled");

        // what he leaves unfinished isn't sent from there
        match.Bed.Type("and");
        match.Bed.Tap("_btnViewGameOverBtnNoVoiceMode");
        match.Bed.Run(0.5);
        // Here Return belongs to the result, although "and" still waits in the field: the result
        // closes, and the number of lines stays at five.
        match.Bed.Press(Key.Return);
        Assert.Equal((5, false), (said.Count, match.World.gameOverController.IsResultOpen));
    }

    /// <summary>
    /// The speech has 6 times 21 characters and 18 more, 144 in all. The button has to leave it
    /// whole in the field, so that the player can shorten it himself and the end with the name
    /// isn't lost.
    /// </summary>
    [Fact]
    public void A_long_line_is_refused_whole_and_not_cut()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Match.channelChatJoined = VoiceChannel.Type.Public;
        var field = match.Bed.Game.Root.FindAll<Field>(inactive: true).First(static field => field.Object.Name == "_inputFieldChat");
        var speech = string.Concat(Enumerable.Repeat("I counted the geese. ", 6)) + "Vote for Sir Percy";
        // A limit of 0 means none. If the field itself cut the text, the button would never see
        // the long line and the test would prove nothing.
        Assert.True(field.Limit == 0 || field.Limit > speech.Length, "the field takes what the button refuses");
        field.Value = speech;
        field.Object.Named("_btnChat")!.Get<Button>()!.Click();
        Assert.Equal(speech, field.Value);
    }

    /// <summary>
    /// The living don't read what the dead say in public, but the dead do. The pack's lines reach
    /// only its members, and only by night, while the medium hears the spirits although she lives.
    /// What was said in no channel shows to nobody.
    /// </summary>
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
        // No stage is begun in this test, so the log has no line of its own and the count is that
        // of the message alone.
        Assert.Equal(shows ? 1 : 0, match.World.inGameChatLogController.GetNumberOfCells(null!));
    }

    /// <summary>
    /// Both lines have the same words, channel and stage, and only the second hides its seat. It
    /// needs a heading of its own, since a row without one would seem to come from the speaker
    /// above it.
    /// </summary>
    [Fact]
    public void Whoever_speaks_in_secret_is_not_given_away_by_the_line_before()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Night);
        foreach (var hidden in (bool[])[false, true])
            match.Portal.ResponseChatMessage(new() { seatIdx = hidden ? -1 : 2, message = "psst", chanel = (int)VoiceChannel.Type.InJail, stage = (int)TimeSystem.Stage.Night, isHideSeat = hidden ? 1 : 0 });
        match.Bed.Run(0.5);
        // Only rows that show a seat are kept, so a second line joined to the first would be
        // missing here. Seat index 2 is shown as 3, and the hidden one as a question mark.
        var rows = match.Bed.Game.Root.FindAll<MessageLogView>().FindAll(static row => row.Object.Named("txtSeatId") is { Active: true });
        Assert.Equal(["3", "?"], rows.Select(static row => row.Object.Named("txtSeatId")!.Get<Text>()!.Value));
        Assert.Contains(Utilities.GetLocalize("incognito"), rows[1].Object.Named("txtDisplayName")!.Get<Text>()!.Value);
    }

    /// <summary>A line that has hung brings the day and its vote at once, while the welcome to the village still waits.</summary>
    [Fact]
    public void A_day_is_announced_once()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        var chat = match.World.inGameChatLogController;
        chat.SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
        chat.OnChangeStage(TimeSystem.Stage.Day);
        // The vote follows the day without any time between, so the welcome hasn't been written
        // yet. The two stages may leave only one line, and that has to stand before the welcome.
        chat.OnChangeStage(TimeSystem.Stage.Voting);
        match.Bed.Run(1);
        Assert.Equal([InGameLogChatType.stage, InGameLogChatType.welcomeChanel], chat.Lines.TakeLast(2).Select(static line => line.typeChatLog));
        Assert.Single(chat.Lines, static line => line.typeChatLog == InGameLogChatType.stage);
    }

    /// <summary>
    /// The log is filled with 2000 lines at once and opens at its end. After a jump back, new lines
    /// must not move the view, until the button takes the reader to the end again.
    /// </summary>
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
        // Inactive rows are counted as well. So few for 2000 lines means that a row object is made
        // only for the lines around the view and not for each one.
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

    /// <summary>
    /// New phrases go to the front of the list, and each change is stored at once under the key for
    /// the chosen server. The text is kept with "|" between the phrases, so that sign can't stay
    /// inside one and becomes "/".
    /// </summary>
    [Fact]
    public void Own_phrases_are_kept_up_to_fourteen_and_without_any_the_games_own_come_back()
    {
        using var bed = new TestBed();
        bed.StartGame();
        var list = Content.Current.Templates.Make("PlayPhrases", bed.Game.Root)!.Get<QuickChatController>()!;
        var field = list.Object.Find<Field>()!;
        var key = SaveTag.QuickChat + DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "VI");
        // The game's own six are there at the start, so number 7 makes the seventh phrase and
        // number 14 the fourteenth. Number 15 is one too many.
        for (var i = 7; i <= 15; i++)
        {
            field.Value = $"yes|no {i}";
            list.AddNewRowClicked();
        }

        // the last one found no room and is still there to be changed
        Assert.Equal("yes|no 15", field.Value);
        var stored = DataManager.GetString(key).Split('|');
        Assert.Equal((14, "yes/no 14"), (stored.Length, stored[0]));
        // Moves the second phrase above the first, so 13 now stands before 14.
        list.MoveUpQuickChat(1);
        Assert.Equal("yes/no 13", DataManager.GetString(key).Split('|')[0]);
        // Index 0 is removed fourteen times, as the rest moves up each time. With the last one
        // gone the six of the game show again.
        for (var i = 0; i < 14; i++)
            list.RemoveQuickChat(0);
        bed.Run(0.1);
        Assert.Equal(6, list.Object.FindAll<QuickChatRow>().Count);
    }

    /// <summary>
    /// Three lines in a row come from the same player: 0 to 2 from p1, 3 to 5 from p2, 6 to 8 from
    /// p3, and 9 from p1 again. The words are repeated 0 to 4 times, so the rows differ in height,
    /// which scrolling has to cope with.
    /// </summary>
    private static MessageLogInGame Line(int number) => new()
    {
        typeChatLog = InGameLogChatType.other, playerId = $"p{number / 3 % 3 + 1}", seatIdx = number / 3 % 3 + 1, chanel = VoiceChannel.Type.Public, stage = TimeSystem.Stage.Day, displayName = "Mira", timestamp = long.MaxValue,
        message = $"line {number}: " + string.Join(' ', Enumerable.Repeat("the wolves are near \U0001F43A", number % 5)),
    };

    /// <summary>
    /// Reads the rows that are in the scene at the moment. In a long log these are only the ones
    /// around the view, so the last entry is the newest line only when the list stands at its end.
    /// </summary>
    private static List<string> Lines(Game game) =>
        [.. game.Root.FindAll<LogMessageInGameRow>().Select(static row => row.Object.Named("txtMessage")!.Get<Text>()!.Value)];

    /// <summary>Begins a day for a villager, and returns what he says.</summary>
    private static List<string> TalkByDay(StagedMatch match)
    {
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.Public));
        match.Begin(TimeSystem.Stage.Day);
        var said = new List<string>();
        // The list takes the place of the handler that sends, and it is still empty when it is
        // returned. It fills while the test goes on, so the caller can look at it again after each
        // step.
        match.World.inGameChatLogController.OnSendChatMessageClicked = said.Add;
        return said;
    }
}

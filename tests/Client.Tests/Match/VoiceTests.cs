/*
 * Checks the voices of a match: who hears whom, when the microphone opens, what the banner tells
 * the player and how a lost voice connection ends. MatchBed enters a match and waits for its
 * stages, while StagedMatch has each stage and each change of player data sent by the test. Game
 * time passes in Bed.Run and Bed.Until, so a test acts, lets time pass and only then asserts. The
 * tests near the end need no match and call the channel tap, the channel names, the microphone's
 * place and the volume scale directly.
 */
using Concentus;
using Concentus.Enums;
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

public sealed class VoiceTests
{
    [Fact]
    public void In_a_match_with_voices_the_player_hears_the_village_by_day_and_sees_who_speaks()
    {
        using var match = new MatchBed(RoleCode.Villager, stage: 3);
        match.Enter(BattleType.Normal);
        var (voice, service) = (GameWorld.Instance.gameVoiceController, GameInstaller.Instance.GetManager<VoiceServiceManager>());
        match.UntilStage(TimeSystem.Stage.Day);
        match.Bed.Until(() => voice.GetTransmittingChannel() == "Public", "the player is in the village's channel");
        // The question refers to the channel the player transmits in, so it makes sense only after
        // the wait above. A seat in the list may be null, and then the id passed is null too.
        match.Bed.Until(() => match.Match.lsPlayerController.Any(seat => voice.IsPlayerSpeakingInMyTransmittingChannel(seat?.playerData.id)), "somebody speaks");

        // while the line to the voices is down, nobody would hear the player
        match.Match.isReconnectingVivox = true;
        // The tap must do nothing while the flag is set. The short run gives a wrongly opened
        // microphone time to show, as an assertion right after the tap could pass too early. The
        // same tap with the flag cleared then has to work, which proves that the flag made the
        // difference.
        match.Bed.Tap("_btnJoin");
        match.Bed.Run(0.2);
        Assert.False(match.Game.Shows("_btnStopBeingInMic"));
        match.Match.isReconnectingVivox = false;
        match.Bed.Tap("_btnJoin");
        match.Bed.Until(() => match.Game.Shows("_btnStopBeingInMic"), "the microphone is open");
        // Voting lies between day and night, so the player may be dead by now and either outcome
        // is accepted. A dead player must have left the public channel, while a living one must
        // have no open microphone and no channel.
        match.UntilStage(TimeSystem.Stage.Night);
        // whom the village has voted out talks to the dead by then
        match.Bed.Until(
            () => match.Match.playerControllerMine!.isDead ? match.Match.channelVoiceJoined != VoiceChannel.Type.Public : !match.Game.Shows("_btnStopBeingInMic") && match.Match.channelVoiceJoined == VoiceChannel.Type.None,
            "at night nobody hears a villager");

        // a new channel opens no microphone at dawn, when all are closed
        bool? isOpen = null;
        // Answers given in other channels count as null and leave the variable empty, and the
        // first answer in the wanted channel stays. For example, true in Public keeps null, a
        // following false in Zazovudas is stored, and a later true is ignored.
        InGameEventManager.Instance.ChangeMicStageReady += ready => isOpen ??= match.Match.channelVoiceJoined == VoiceChannel.Type.Zazovudas ? ready : null;
        match.Match.gameStage = TimeSystem.Stage.EndNight;
        // The stage is set before the packet arrives, so the channel is entered under the rules of
        // EndNight.
        voice.OnReceivedSwitchChannelPacket((int)VoiceChannel.Type.Zazovudas);
        match.Bed.Until(() => isOpen is not null, "the player is in the channel");
        Assert.False(isOpen);
        Assert.Equal(LoginStatus.LoggedIn, service.GetServiceStatus());
        Assert.Empty(match.Bed.Failures);
    }

    [Fact]
    public void Voices_that_come_back_at_dawn_come_back_to_the_village()
    {
        using var match = AtNight(out var voice);
        InGameEventManager.Instance.ReconnectVivox();
        // The packet has to arrive while the service is logged out. Without this wait the old
        // login could carry out the switch, and nothing would be shown about voices that come
        // back.
        match.Bed.Until(() => GameInstaller.Instance.GetManager<VoiceServiceManager>().GetServiceStatus() == LoginStatus.LoggedOut, "the voices are gone");
        voice.OnReceivedSwitchChannelPacket((int)VoiceChannel.Type.Public);
        match.Bed.Until(() => voice.GetTransmittingChannel() == "Public", "the player is in the village's channel");
    }

    [Fact]
    public void Whoever_was_away_until_the_next_night_can_speak_again_but_only_by_night()
    {
        using var match = AtNight(out var voice);
        bool? isReady = null;
        // Here the last answer counts, unlike a variable that keeps its first one, so each round
        // has to clear it before it waits.
        InGameEventManager.Instance.ChangeMicStageReady += ready => isReady = ready;
        foreach (var stage in new[] { TimeSystem.Stage.EndNight, TimeSystem.Stage.Night })
        {
            // all of it is told at once, so the day's channel is never entered
            InGameEventManager.Instance.OnChangeStage(TimeSystem.Stage.EndVoting, 5);
            InGameEventManager.Instance.OnChangeStage(stage, 60);
            // Cleared after the stage changes, so that an answer they caused isn't taken for the
            // answer to the channel packets below.
            isReady = null;
            voice.OnReceivedSwitchChannelPacket((int)VoiceChannel.Type.Public);
            // The player was in this channel already. Both packets come without any game time
            // between them, so the way to Public and back ends where it began, and readiness must
            // still be announced anew.
            voice.OnReceivedSwitchChannelPacket((int)VoiceChannel.Type.Zazovudas);
            match.Bed.Until(() => isReady is not null, "the player is in the channel");
            // The first round, EndNight, expects false and the second, Night, expects true. Both
            // run in the same match, so a microphone refused at dawn must not stay refused.
            Assert.Equal(stage == TimeSystem.Stage.Night, isReady);
        }
    }

    /// <summary>
    /// Hands over a match in which the pack's channel is already open. The caller owns it and has
    /// to dispose it.
    /// </summary>
    private static MatchBed AtNight(out GameVoiceController voice)
    {
        var match = new MatchBed(RoleCode.Zazovuda, stage: 60);
        match.Enter(BattleType.Normal);
        // A lambda can't capture an out parameter, so the wait below uses this local copy.
        var own = voice = GameWorld.Instance.gameVoiceController;
        match.Bed.Until(() => own.GetTransmittingChannel() == "Zazovudas", "the pack is among itself");
        return match;
    }

    [Fact]
    public void A_space_meant_for_the_waiting_room_leaves_the_voices_alone()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        // The flag must be down before the key is pressed, or the last assertion couldn't tell a
        // mending begun by the key from an earlier one.
        match.Bed.Until(() => !match.Match.isReconnectingVivox, "nothing is being mended");
        match.Bed.Press(Key.Space);
        match.Bed.Run(0.2);
        Assert.False(match.Match.isReconnectingVivox);
    }

    [Theory]
    [InlineData(RoleCode.Seer, "Sleep until morning")]
    [InlineData(RoleCode.ZazovudaShaman, "Choose the prey: tap to choose")]
    public void Whoever_was_robbed_still_speaks_by_day(RoleCode role, string night)
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)role));
        match.Begin(TimeSystem.Stage.Night);
        // The ability is taken during the first night, and the effect is read on the following day
        // and on the night after. By day both roles talk as usual; at night the seer is sent to
        // sleep while the shaman still chooses the prey.
        match.Send(EventName.UPDATE_PRIVATE_DATA, new PrivateData { lsInfected = [Ability.Code.PermanentDisableAbility] });
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Run(3);
        Assert.Equal((false, "Talk with the village"), (match.Bed.Game.Shows("chanelsNoMic"), match.Bed.TextOf("_txtStageInfo")));
        match.Begin(TimeSystem.Stage.Night, night: 2);
        match.Bed.Run(3);
        Assert.Equal(night, match.Bed.TextOf("_txtStageInfo"));
    }

    [Fact]
    public void Whoever_has_used_up_an_ability_sleeps()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Cupid), (PlayerPrivate.AbilityNight, (int)Ability.Code.CupidLoveCharm));
        match.Begin(TimeSystem.Stage.Night);
        // The banner gets time to settle while the ability is still there. The ability is then
        // withdrawn in the middle of the night, so the text has to change without a new stage.
        match.Bed.Run(3);
        match.Tell((PlayerPrivate.AbilityNight, (int)Ability.Code.None));
        match.Bed.Run(1);
        Assert.Equal("Sleep until morning", match.Bed.TextOf("_txtStageInfo"));
    }

    [Fact]
    public void Who_is_shot_by_day_reads_at_once_who_still_hears_him()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Until(() => match.Bed.Game.Shows("_txtStageInfo"), "the banner of the day is gone");
        Assert.Equal("Talk with the village", match.Bed.TextOf("_txtStageInfo"));
        // Only seat 0 is reported, as dead by hanging, and the stage stays Day. The banner must
        // therefore follow the player's data and not wait for the next stage.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.VillagersHang }],
        });
        match.Bed.Until(() => match.Bed.TextOf("_txtStageInfo").StartsWith("You are dead", StringComparison.Ordinal), "the player is told");
        Assert.True(match.Bed.Game.Shows("chanelsNoMic"));

        // the result takes the place of the closed microphone
        match.Begin(TimeSystem.Stage.End);
        match.Bed.Until(() => match.Bed.Game.Shows("_goReviewMatch"), "the match is over");
        Assert.False(match.Bed.Game.Shows("chanelsNoMic"));
    }

    [Theory]
    [InlineData(15)]
    [InlineData(8)]
    public void Figures_grow_and_shrink_with_their_seats(int players)
    {
        using var match = new StagedMatch(players, BattleType.Normal);
        match.Seat();
        // One match goes through a tall, a wide and a shorter upright screen, so figures sized for
        // one screen have to be fitted again for the next.
        foreach (var (width, height) in new[] { (1080, 2800), (1920, 1080), (1080, 1920) })
        {
            match.Bed.Game.Resize(width, height);
            match.Bed.Run(0.5);
            Assert.All(match.Match.Seats(), static seat =>
            {
                // Both are sizes on the screen, so figures and places can be compared even if
                // their boxes are scaled differently.
                var (place, figure) = (OnScreen(seat.Box), OnScreen(seat.Figure!.Box));
                // as high as its place allows, or as wide
                Assert.Equal(1, Math.Max(figure.Y / place.Y / 1.35f, figure.X / place.X / 1.06f), 0.05f);
            });
        }

        // Subtracting the origin from the far corner removes the position and leaves width and
        // height.
        static SkiaSharp.SKPoint OnScreen(Box box) => box.ToScreen(new(box.Width, box.Height)) - box.ToScreen(default);
    }

    [Fact]
    public void The_mark_of_a_long_sound_beats_and_doesnt_grow()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Begin(TimeSystem.Stage.Day);
        var mark = match.World.Object.FindAll<PlayerTalkingIndicatorViewController>()[1].Object.Named("_rtIndicator")!.Box!;
        var sizes = new List<float>();
        for (var time = 0f; time < 10; time += 0.1f)
        {
            // The signal is repeated at every step, so the sound lasts for the whole ten seconds.
            // The channel's name needs the match's ending, as in Public-m1.
            match.World.PostEvent(new AudioEnergyUpdatedSignal("p1", match.World.gameVoiceController.GetTransmittingChannel() + "-m1", 0.5f));
            match.Bed.Run(0.1);
            sizes.Add(mark.Scale.Y);
        }

        Assert.True(mark.Object.Active);
        // The two ranges belong together: the smallest size must stay near 1, and the largest must
        // reach 1.2 but not pass 1.4. A mark that stands still fails the second range, and one
        // that keeps growing leaves it.
        Assert.InRange(sizes.Min(), 0.9f, 1.1f);
        Assert.InRange(sizes.Max(), 1.2f, 1.4f);
    }

    [Theory]
    [InlineData(Key.Escape, false)]
    [InlineData(Key.Return, true)]
    public void The_question_whether_to_silence_somebody_hears_the_keys_before_the_list_below(Key key, bool answers)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Day);
        match.World.gameMiscController.CheckOnlineClicked();
        // The question opens above the list, so both are there when the key comes. The key may
        // close only the question, and the list must still show afterwards.
        match.World.muteMicController.ShowPopupMute("p1", "Player 1", null, null);
        match.Bed.Run(1);
        match.Bed.Press(key);
        match.Bed.Run(0.5);
        Assert.Equal((false, true), (match.Bed.Game.Shows("_popupMute"), match.Bed.Game.Shows("inGamePlayerPopup")));
        // Return has to answer the question, which is seen by the notice that muting failed.
        // Escape closes it without that notice.
        Assert.Equal(answers, match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("mute_fail"))));
    }

    [Fact]
    public void Who_cant_be_silenced_without_voices_isnt_left_as_he_was_without_a_word()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Day);
        GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.isAllowMuteOtherPlayer = true;
        match.World.gameMiscController.BtnShowPlayerInfo_OnClicked();
        match.Bed.Run(0.5);
        match.Bed.Game.Shown("_btnMuteMic")!.Get<Button>()!.Click();
        match.Bed.Until(() => match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says("We couldn't mute this player.")), "the player is told");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_is_asked_to_mend_the_voices_of_a_match_that_cant_go_on(bool isToldFirst)
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        if (isToldFirst)
            match.World.matchExit.ShowPopupErrorConfirmAndCloseConnection("It's over.", "", false);
        InGameEventManager.Instance.ReconnectVivox();
        match.Bed.Until(() => !match.Match.isReconnectingVivox, "there are no voices");
        // NotEqual turns the flag around: if the end of the match was told first, the question
        // about the voices must not appear, otherwise it must. Telling the end afterwards has to
        // remove it, so the last assertion holds in both cases.
        Assert.NotEqual(isToldFirst, PopupManager.IsTelling("The voice chat isn't connected. Tap OK to try again."));
        match.World.matchExit.ShowPopupErrorConfirmAndCloseConnection("It's over.", "", false);
        Assert.False(PopupManager.IsTelling("The voice chat isn't connected. Tap OK to try again."));
    }

    [Fact]
    public void Whoever_leaves_while_the_voices_come_back_needs_them_no_more()
    {
        using var match = new MatchBed(RoleCode.Villager, stage: 3);
        match.Enter(BattleType.Normal);
        var service = GameInstaller.Instance.GetManager<VoiceServiceManager>();
        match.UntilStage(TimeSystem.Stage.Night);
        // The voices must be there first, or being logged out at the end might only mean that they
        // had never come.
        match.Bed.Until(() => service.GetServiceStatus() == LoginStatus.LoggedIn && !match.Match.isReconnectingVivox, "the voices are there");
        InGameEventManager.Instance.ReconnectVivox();
        // A short run lets the reconnecting begin, so that leaving falls into the middle of it.
        match.Bed.Run(0.3);
        GameWorld.Instance.matchExit.End(false);
        match.Bed.Until(() => !match.Match.isReconnectingVivox, "nobody waits for the voices");
        Assert.Equal(LoginStatus.LoggedOut, service.GetServiceStatus());
    }

    [Fact]
    public void Whoever_leaves_while_the_channels_open_hears_of_no_failure()
    {
        using var match = new MatchBed(RoleCode.Villager, stage: 3);
        match.Enter(BattleType.Normal);
        var service = GameInstaller.Instance.GetManager<VoiceServiceManager>();
        match.Bed.Until(() => service.GetServiceStatus() == LoginStatus.LoggedIn, "the voices are there");
        GameWorld.Instance.matchExit.End(false);
        // A failure may be reported late, so time passes after leaving before the popups are
        // searched.
        match.Bed.Run(12);
        Assert.Empty(UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>());
    }

    [Fact]
    public void A_broken_packet_harms_only_its_sender()
    {
        var tap = new ChannelTap("Public-m1");
        using var encoder = OpusCodecFactory.CreateEncoder(Mixer.Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        var (tone, packet, heard) = (new float[960], new byte[1275], new float[4800]);
        for (var i = 0; i < tone.Length; i++)
            tone[i] = MathF.Sin(i * 0.1f) / 2;
        for (var i = 0; i < 10; i++)
        {
            // The broken packets alternate with good ones from another sender. The good ones must
            // be decoded each time, so a failure must not spoil what is kept for others.
            Assert.Null(tap.Hear("rude", [0xFF, 0xFF, 0xFF, 1, 2, 3]));
            // Encode returns the number of bytes written, and only that part of the buffer is a
            // packet.
            Assert.NotNull(tap.Hear("polite", packet.AsSpan(0, encoder.Encode(tone, tone.Length, packet, packet.Length))));
        }

        tap.Read(heard);
        // The tone swings up to 0.5, so a peak between 0.2 and 1 shows that it came through
        // without being cut off.
        Assert.InRange(heard.Max(), 0.2f, 1);
        tap.Mute(["polite"]);
        // The same array is filled again, so Read has to overwrite the earlier tone with silence
        // when the only good sender is muted.
        tap.Read(heard);
        Assert.Equal(0, heard.Max());
    }

    /// <summary>
    /// The word may stand before or after the dash, and a name without a known word gives None.
    /// </summary>
    [Theory]
    [InlineData("Public-m1", VoiceChannel.Type.Public)]
    [InlineData("Hell-m1", VoiceChannel.Type.Hell)]
    [InlineData("pwf-Public", VoiceChannel.Type.pwf)]
    [InlineData("garden-m1", VoiceChannel.Type.None)]
    public void Channels_are_known_by_a_word_in_their_name(string name, VoiceChannel.Type type) => Assert.Equal(type, GameVoiceController.TypeOf(name));

    /// <summary>
    /// A null isNamed means that there is no place to speak, and hasMark is then ignored. Otherwise
    /// the pair of isNamed and hasMark is expected. In Hell, for example, a living Medium gets a
    /// place and a living Seer gets none.
    /// </summary>
    [Theory]
    [InlineData(VoiceChannel.Type.Public, RoleCode.Villager, false, true, true)]
    [InlineData(VoiceChannel.Type.Public, RoleCode.Villager, true, null, false)]
    [InlineData(VoiceChannel.Type.InJail, RoleCode.Jailer, false, false, true)]
    [InlineData(VoiceChannel.Type.Hell, RoleCode.Medium, false, false, true)]
    [InlineData(VoiceChannel.Type.Hell, RoleCode.Seer, false, null, false)]
    [InlineData(VoiceChannel.Type.None, RoleCode.Villager, false, null, false)]
    public void One_speaks_only_where_one_is_heard(VoiceChannel.Type channel, RoleCode role, bool isDead, bool? isNamed, bool hasMark) =>
        Assert.Equal(isNamed is { } named ? (named, hasMark) : ((bool, bool)?)null, MicroViewController.PlaceIn(channel, role, isDead));

    /// <summary>
    /// The scale isn't a straight line: the volume rises by 30 up to a gain of 0.1, by 13 up to 0.5
    /// and by 32 up to 1. A gain of 0 still has a finite volume.
    /// </summary>
    [Theory]
    [InlineData(0, -50)]
    [InlineData(0.1f, -20)]
    [InlineData(0.5f, -7)]
    [InlineData(1, 25)]
    public void A_gain_has_its_volume(float gain, int volume) => Assert.Equal(volume, VoiceVolume.ToVolume(gain));
}

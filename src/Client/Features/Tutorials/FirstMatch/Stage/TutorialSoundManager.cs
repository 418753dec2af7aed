namespace Duskhollow;

/// <summary>The two who argue in the practice match. They speak no language, only its tune, so everybody understands them.</summary>
public sealed class TutorialSoundManager : Component
{
    private const float Volume = 0.6f;

    /// <summary>The lines in the order in which they are spoken.</summary>
    private static readonly string[] lines = ["ally_calls_to_kill", "seer_reveals_ally", "ally_insists", "ally_calls_to_vote", "seer_last_word"];

    public float PlayZazovudaCallToKillVoice() => PlayVoiceByIndex(0);

    public float PlayRealSeerRevealWolfVoice() => PlayVoiceByIndex(1);

    public float PlayZazovudaInsistHeIsTheRealSeerVoice() => PlayVoiceByIndex(2);

    public float PlayZazovudaCallEveryoneToVoteRealSeerVoice() => PlayVoiceByIndex(3);

    public float PlayRealSeerInsistHeIsTheRealSeerVoice() => PlayVoiceByIndex(4);

    /// <summary>Plays a line and returns its seconds, also when sounds are off.</summary>
    private static float PlayVoiceByIndex(int index)
    {
        Sounds.PlaySound(lines[index], overrideVolume: Volume);
        return Sounds.LengthOf(lines[index]);
    }
}

/// <summary>What is told of the way through the lesson.</summary>
public static class TutorialTrackingEvent
{
    public const string ASK_QUESTION_EVENT = "e_tutorial_question";
    public const string NOT_YET_PLAYED_EVENT = "e_tutorial_clicked_notyet";
    public const string ALREADY_PLAYED_EVENT = "e_tutorial_clicked_alreadyplayed";
    public const string START_TUTORIAL_EVENT = "e_tutorial_start";
    public const string SHOW_ROLE_EVENT = "e_tutorial_showrole";
    public const string GAME_NIGHT_EVENT = "e_tutorial_night";
    public const string VIEW_INFO_EVENT = "e_tutorial_clicked_info";
    public const string CLOSE_INFO_EVENT = "e_tutorial_clicked_x";
    public const string SHOW_VOICE_BTN_1_EVENT = "e_tutorial_voicebtn_1";
    public const string CLICKED_VOICE_BTN_1_EVENT = "e_tutorial_clicked_voicebtn_1";
    public const string VOTE_NIGHT_EVENT = "e_tutorial_votenight";
    public const string VOTE_NIGHT_CLICKED_EVENT = "e_tutorial_clicked_nightkill";
    public const string GAME_DAY_EVENT = "e_tutorial_day";
    public const string SHOW_VOICE_BTN_2_EVENT = "e_tutorial_voicebtn_2";
    public const string CLICKED_VOICE_BTN_2_EVENT = "e_tutorial_clicked_voicebtn_2";
    public const string VOTE_DAY_EVENT = "e_tutorial_voteday";
    public const string VOTE_DAY_CLICKED_EVENT = "e_tutorial_clicked_daykill";
}

namespace Duskhollow;

/// <summary>The switches for experiments.</summary>
public static class RemoteConfigName
{
    /// <summary>The button for an advert after a match moves.</summary>
    public const string ENABLE_SCALE_BTN_ADS = "config_btn_ads_anim_enable";

    public const string ENABLE_LOCAL_PUSH_NOTIFICATION = "config_notification_enable";

    public const string ENABLE_LUCKY_CHARM_FEATURE = "config_amulet_enable";

    /// <summary>Features open up one after the other.</summary>
    public const string ENABLE_UNLOCK_FEATURE = "config_minimal_ui";

    /// <summary>A text: the kind of match that newcomers are offered first.</summary>
    public const string TEST_TUTORIAL_MODE = "nru_play_mode";

    /// <summary>Voice matches open after a quiz.</summary>
    public const string ENABLE_UNLOCK_VOICE_QUIZ = "config_unlock_voice_question";

    /// <summary>The first match speaks.</summary>
    public const string ENABLE_TUTORIAL_VOICE = "config_tutorial_voice_enable";
}

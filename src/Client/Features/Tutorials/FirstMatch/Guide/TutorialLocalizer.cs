/*
 * Gives the texts of the first lesson, one property for each, by passing a fixed key through
 * GetLocalize to Utilities. Nothing is stored here: a property looks its text up again whenever it
 * is read, so a change of language shows at the next read, while a label that was filled earlier
 * keeps its old string. Property names and keys often differ, so search for the key, not the name,
 * when a text has to be changed.
 */
namespace Duskhollow;

/// <summary>Every line of the first lesson, in the language of the moment.</summary>
public static class TutorialLocalizer
{
    public static string greatingDialog => GetLocalize("GREATING_DIALOG");
    /// <summary>
    /// The key says DKV where the property says Zazovuda; the lines on the team and the role
    /// further down do the same.
    /// </summary>
    public static string askPlayerUsedToPlayZazovudaDialog => GetLocalize("USED_PLAY_DKV_DIALOG");
    public static string introduceBasicTeamInZazovudaDialog => GetLocalize("INTRO_TEAM_IN_DKV_DIALOG");
    public static string letGetToTutorialDialog => GetLocalize("LET_START_TUTORIAL");
    public static string introduceRoleInZazovudaDialog => GetLocalize("INTRO_ROLE_IN_DKV_DIALOG");
    public static string startTutorialDialog => GetLocalize("START_TUTORIAL_DIALOG");
    public static string explainRandomRoleInGameDialog => GetLocalize("EXPLAIN_RANDOM_ROLE_DIALOG");
    /// <summary>
    /// Here the key has WW in place of Zazovuda, as in many of the lines below.
    /// </summary>
    public static string congratulateZazovudaRoleDialog => GetLocalize("CONGRATULATE_WW_ROLE_DIALOG");
    public static string introduceGameplaySceneDialog => GetLocalize("INTRODUCE_GAMEPLAY_SCENCE_DIALOG");
    public static string introduceZazovudaAllyDialog => GetLocalize("INTRODUCE_WW_ALLY_DIALOG");
    public static string tutorialIntroduceOtherRoleDialog => GetLocalize("INTRODUCE_OTHER_ROLE_DIALOG");
    public static string introduceMicroDialog => GetLocalize("INTRODUCE_MICRO_DIALOG");
    public static string introduceZazovudaCanUseMicroAtNightDialog => GetLocalize("INTRODUCE_WW_USE_MICRO_DIALOG");
    public static string tutorialIntroduceToUseMicroDialog => GetLocalize("INTRODUCE_TO_USE_MICRO_DIALOG");
    public static string tutorialUseAvailableMicroDialog => GetLocalize("TUTORIAL_USE_AVAILABLE_MICRO_DIALOG");
    public static string tutorialGuessingRoleDialog => GetLocalize("TUTORIAL_GUESSING_ROLE_DIALOG");
    /// <summary>
    /// The seat numbers 6 and 4 stand only in the property's name; the key just numbers the
    /// friend's line.
    /// </summary>
    public static string zazovudaNumber6CallKillNumber4Dialog => GetLocalize("ZAZOVUDA_FRIEND_DIALOG_1");
    public static string zazovudaKillDialog => GetLocalize("WW_KILL_VILLANGER_DIALOG");
    public static string morningDialog => GetLocalize("MORNING_DIALOG");
    public static string usingMicroInMorningDialog => GetLocalize("USING_MICRO_IN_MORNING_DIALOG");
    public static string listenToNumber1SayingDialog => GetLocalize("LISTEN_TO_WW_FRIEND_DIALOG");
    /// <summary>
    /// Easily mixed up with realSeerRevealNumber6ZazovudaDialog, whose key lacks REAL and ROLE;
    /// they are two separate texts.
    /// </summary>
    public static string realSeerRevealZazovudaRoleDialog => GetLocalize("REAL_SEER_REVEAL_WW_ROLE_DIALOG");
    public static string zazovudaFakingSeerRoleDialog => GetLocalize("WW_FAKING_SEER_ROLE_DIALOG");
    public static string tutorialProtectAllyDialog => GetLocalize("TUTORIAL_PROTECT_ALLY_DIALOG");
    public static string realSeerRevealNumber6ZazovudaDialog => GetLocalize("SEER_REVEAL_WW_DIALOG");
    public static string zazovudaInsistHeIsTheRealSeerDialog => GetLocalize("WW_INSIST_REAL_SEER_DIALOG");
    public static string tutorialVoteDialog => GetLocalize("TUTORIAL_VOTE_DIALOG");
    public static string zazovudaCallEveryoneToVote => GetLocalize("WW_CALL_TO_VOTE_DIALOG");
    public static string tutorialDebateSuccessDialog => GetLocalize("TUTORIAL_DEBATE_SUCCESS_DIALOG");
    public static string canNotWaitToVoteSeerDialog => GetLocalize("VOTE_SEER_DIALOG");
    public static string realSeerInsistHeIsTheRealSeerDialog => GetLocalize("REAL_SEER_LAST_WORD_DIALOG");
    public static string congratulateOnKillSeerDialog => GetLocalize("CONGRAT_ON_KILL_SEER_DIALOG");
    /// <summary>
    /// Not the same text as introduceRoleInZazovudaDialog, which has the key
    /// INTRO_ROLE_IN_DKV_DIALOG.
    /// </summary>
    public static string tutorialIntroduceZazovudaRoleDialog => GetLocalize("INTRODUCE_WW_ROLE_DIALOG");
    public static string tutorialToWinAsZazovudaDialog => GetLocalize("TO_WIN_AS_WW_DIALOG");
    public static string tutorialWinDialog => GetLocalize("TUTORIAL_WIN_DIALOG");
    public static string testPlayerDialog => GetLocalize("TEST_PLAYER_IN_REAL_MATCH_DIALOG");
    public static string winDialog => GetLocalize("WIN_DIALOG");
    /// <summary>
    /// This title and the two texts after it are read together by TutorialWinViewer.SetupPopup, and
    /// stay in its labels as they were at that moment.
    /// </summary>
    public static string winTitle => GetLocalize("VICTORY");
    public static string teamWin => GetLocalize("ZAZOVUDA_TARGET");
    public static string reasonWin => GetLocalize("REASON_END_GAME_1");
    public static string endTutorialButtonText => GetLocalize("END_TUTORIAL_BUTTON");
    /// <summary>
    /// From here to no, the four texts fill the labels of TutorialSkipPopupViewer.
    /// </summary>
    public static string leaveTutorialTitle => GetLocalize("LEAVE_TUTORIAL");
    public static string sureToLeaveTutorial => GetLocalize("SURE_TO_LEAVE");
    public static string yes => GetLocalize("YES");
    public static string no => GetLocalize("NO");
    public static string itIsTimeToRollRole => GetLocalize("IT_TIME_TO_ROLL_ROLE");

    /// <summary>
    /// The one way from the properties to the lookup; the key is handed on unchanged, so its
    /// spelling above must match the entry exactly.
    /// </summary>
    private static string GetLocalize(string key) => Utilities.GetLocalize(key);
}

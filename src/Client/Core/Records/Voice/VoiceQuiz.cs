/*
 * Shapes the quiz for voice chat: the questions, the counts that set its size and pass mark, the
 * player's answers and the result. An answer refers to its question by questionId and to the
 * choice by position.
 */
namespace Duskhollow;

/// <summary>The questions that open the voice chat to a new player.</summary>
public sealed class GetListQuestionUnlockVoice
{
    public List<QuestionUnlockVoiceMode> lsQuestion { get; set; } = [];
}

public sealed class QuestionUnlockVoiceMode
{
    public string questionId { get; set; } = "";
    public string question { get; set; } = "";
    public List<string> options { get; set; } = [];
    /// <summary>
    /// A position in options. It is 0 when the data lacks it, which looks the same as a real 0.
    /// </summary>
    public int correctIndex { get; set; }
}

public sealed class GetQuestionUnlockVoiceSetting
{
    public int nbQuestionEachChallenge { get; set; }
    public int nbCorrectAnswerToPass { get; set; }
}

public sealed class RequestAnswerUnlockVoiceMode
{
    public List<AnswerUnlockVoiceMode> lsAnswer { get; set; } = [];
}

public sealed class AnswerUnlockVoiceMode
{
    public string questionId { get; set; } = "";
    public int optionIndex { get; set; }
}

public sealed class PostListAnswerUnlockVoice
{
    public int nbCorrectAnswer { get; set; }
    public int nbQuestion { get; set; }
    public bool isPassed { get; set; }
}

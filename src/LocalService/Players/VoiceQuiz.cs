/*
 * Serves the quiz's settings, draws its questions at random and judges the answers, all from the
 * same loaded data. A pass is kept on the player.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The questions about good manners that open the games with voices.</summary>
internal sealed class VoiceQuiz(Players players, GameData data, Chance chance) : ICalls
{
    private readonly JsonNode source = data.Call("voice-quiz");

    public void Register(CallTable table)
    {
        table.Get("v1/api/question/get_setting", [], _ => source["setting"]!.DeepClone());
        // A JSON node can have only one parent, so the drawn questions are cloned; adding them to
        // the new array as they are would throw.
        table.Get("v1/api/question/get_list_question_unlock_voice", [], _ => new JsonObject
        {
            ["lsQuestion"] = new JsonArray([.. chance.Draw(Questions, Rule("nbQuestionEachChallenge")).Select(question => question.DeepClone())]),
        });
        table.Post("v1/api/question/post_answer_unlock_voice", ["lsAnswer"], Judge);
    }

    private IReadOnlyList<JsonObject> Questions => [.. source["lsQuestion"]!.AsArray().OfType<JsonObject>()];

    private int Rule(string name) => source["setting"]![name]!.GetValue<int>();

    private Reply Judge(Call call)
    {
        // Of several answers to one question only the first counts, so repeating a right one gains
        // nothing.
        var right = call.Objects("lsAnswer").DistinctBy(answer => answer.Text("questionId"))
            .Count(answer => Questions.FirstOrDefault(question => question.Text("questionId") == answer.Text("questionId"))?.Number("correctIndex") == answer.Number("optionIndex"));
        var (asked, isPassed) = (Rule("nbQuestionEachChallenge"), right >= Rule("nbCorrectAnswerToPass"));
        // Or-ing keeps the voice of a player who passed before and fails now.
        players.Get(call.PlayerId)!.HasVoice |= isPassed;
        return new JsonObject { ["nbCorrectAnswer"] = Math.Min(right, asked), ["nbQuestion"] = asked, ["isPassed"] = isPassed };
    }
}

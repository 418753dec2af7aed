namespace Duskhollow.LocalService;

/// <summary>From where somebody speaks: among the living or the dead, or after the end, and of whom. What can't be said there is put otherwise.</summary>
internal sealed class Standpoint(Situation my)
{
    /// <summary>What fits somebody who would say this to <paramref name="asker"/>, or to nobody in particular (-1).</summary>
    public (Occasion Occasion, Remark About) Suit(Occasion occasion, Remark about, int asker)
    {
        var fitting = my.Stage == Stage.End ? AfterTheEnd(occasion) : my.IsAlive ? AmongTheLiving(occasion) : AmongTheDead(occasion, asker >= 0 && !my.Mind.Alive[asker]);
        fitting = about.Seat < 0 ? fitting : about.Seat == my.Seat.Index ? OfHimself(fitting) : about.Seat == asker ? OfTheAsker(fitting) : fitting;

        fitting = fitting switch
        {
            // whom he has bitten himself he can't have overlooked
            Occasion.NeverSuspected when my.Pack.Contains(my.Seat.Index) && my.FateOf(asker) == DeathCause.ZazovudasBite => Occasion.MakesPeace,

            // several cards of a kind lie in the graveyard, more than two claim the same one, or the Seer has only wanted somebody gone
            Occasion.ReasonRoleGone when my.Deck.Count(card => card == about.Role) > 1 => Occasion.ReasonRolesGone,
            Occasion.ReasonContested when my.Mind.Claims.Count(claim => claim.Value == about.Role && my.Mind.Alive[claim.Key]) > 2 => Occasion.ReasonCrowded,
            Occasion.ReasonSeer when !my.Mind.Reports.Any(report => report.Speaker == about.Other && report.Seat == about.Seat) => Occasion.ReasonSeerMeant,
            _ => fitting,
        };

        // when his card lies open, nobody is what he has pretended to be
        var isOwn = fitting == Occasion.AnswersRoleOpenly && (fitting != occasion || ((!my.IsAlive || my.Stage == Stage.End) && about.Role != my.Seat.FirstRole));
        return (fitting, isOwn ? new Remark(Topic.SmallTalk, Role: my.Role) : about);
    }

    private Occasion AmongTheLiving(Occasion occasion) => occasion switch
    {
        // by day nobody has voted yet, and by night there is nothing to vote about
        Occasion.CallsForVote when my.Stage == Stage.Day => Occasion.Urges,
        Occasion.CallsForVote or Occasion.Urges when my.Stage == Stage.Night => Occasion.Answers,

        // who lies open as a killer has nothing left to deny
        Occasion.Accused when my.Mind.IsUnmasked(my.Seat.Index) => Occasion.AnswersRoleOpenly,

        // the pack sees the village with other eyes
        Occasion.AnswersAlive when my.IsAmongPack => Occasion.SmellsAlive,
        Occasion.TellsSleep or Occasion.AnswersSeen when my.IsAmongPack => Occasion.HasNotSlept,
        Occasion.AnswersNoVictim or Occasion.CreditsGuard when my is { IsAmongPack: true, Night: > 1 } => Occasion.HasMissed,
        Occasion.CheersForVillage when my.IsAmongPack => Occasion.CheersForPack,
        Occasion.AnswersClaimed when my.IsAmongPack => Occasion.TellsClaim,
        Occasion.AnswersPower when my.Stage == Stage.Night => Occasion.AnswersRoleShyly,
        Occasion.TellsDoing when my.Stage == Stage.Night => Occasion.TellsWhispering,
        Occasion.AnswersNoVerdict when my.Stage == Stage.Day && my.Night <= 1 => Occasion.HadNoVote,
        _ => occasion,
    };

    private static Occasion AmongTheDead(Occasion occasion, bool isAmongThemselves) => occasion switch
    {
        Occasion.TrustsAsker when isAmongThemselves => Occasion.NeverSuspected,
        Occasion.DoubtsAsker or Occasion.DistrustsAsker or Occasion.AnswersWhy when isAmongThemselves => Occasion.AdmitsSuspicion,

        // the dead have nothing to deny any more, to fear or to do
        Occasion.Accused or Occasion.AnswersRoleShyly or Occasion.AnswersPower => Occasion.AnswersRoleOpenly,
        Occasion.AnswersAlive => Occasion.SeesAlive,
        Occasion.AnswersWho or Occasion.AnswersSeen => Occasion.HasNoAnswer,
        Occasion.ServesTea => Occasion.FeedsGhosts,
        Occasion.JoinsVote or Occasion.BelievesAccuser => Occasion.WouldVote,
        Occasion.WantsGuard or Occasion.AdmitsFear or Occasion.Threatened => Occasion.FearsNothing,
        Occasion.TellsDoing or Occasion.TellsDay or Occasion.Advises => Occasion.ExplainsDeath,
        _ => occasion,
    };

    private static Occasion AfterTheEnd(Occasion occasion) => occasion switch
    {
        Occasion.AnswersAlive => Occasion.TellsSurvival,
        Occasion.Accused or Occasion.Threatened => Occasion.MakesPeace,
        Occasion.WantsGuard or Occasion.Advises => Occasion.ExplainsLeaving,
        Occasion.AnswersWho => Occasion.HasNoAnswer,
        _ => occasion,
    };

    /// <summary>Nobody speaks of himself by his name.</summary>
    private static Occasion OfHimself(Occasion occasion) => occasion switch
    {
        Occasion.AnswersHanged => Occasion.TellsVerdict,
        Occasion.NamesWard => Occasion.WouldBeWard,
        Occasion.AnswersBitten => Occasion.TellsBite,
        Occasion.AnswersDead or Occasion.AnswersVictim or Occasion.AnswersLeft => Occasion.TellsOwnDeath,
        Occasion.AnswersGrave or Occasion.AnswersCard => Occasion.AnswersRoleOpenly,
        Occasion.AnswersCleared => Occasion.WasCleared,
        Occasion.TellsBallot or Occasion.TellsAskersBallot => Occasion.TellsBallotAgainstHim,
        _ => occasion,
    };

    /// <summary>Nor does he tell somebody about himself as of another one.</summary>
    private static Occasion OfTheAsker(Occasion occasion) => occasion switch
    {
        Occasion.AnswersHanged => Occasion.TellsAskersVerdict,
        Occasion.AnswersBitten => Occasion.TellsAskersBite,
        Occasion.AnswersDead or Occasion.AnswersVictim or Occasion.AnswersLeft => Occasion.TellsAskersDeath,
        Occasion.AnswersGrave or Occasion.AnswersCard => Occasion.TellsAskersCard,
        Occasion.AnswersCleared => Occasion.TellsAskerCleared,
        Occasion.FoundFriend or Occasion.FoundCard => Occasion.FoundAsker,
        Occasion.AnswersBallot or Occasion.DeniesBallot => Occasion.AdmitsBallot,
        Occasion.NeverAccused => Occasion.NeverAccusedAsker,
        Occasion.Reconsiders => Occasion.ReconsidersAsker,
        Occasion.JoinsVote => Occasion.BelievesAccuser,
        Occasion.ReasonContested => Occasion.ContestsAsker,
        Occasion.ReasonRival => Occasion.RivalsAsker,
        Occasion.ReasonSilent => Occasion.BlamesAskersSilence,
        Occasion.ReasonVoted => Occasion.BlamesAskersVote,
        Occasion.ReasonDefended => Occasion.BlamesAskersDefence,
        Occasion.ReasonAccused => Occasion.BlamesAskersCharge,
        Occasion.ReasonSlander => Occasion.BlamesAskersSlander,
        Occasion.ReasonChanged => Occasion.BlamesAskersChange,
        Occasion.TellsRescue => Occasion.TellsAskersRescue,
        Occasion.GrantsWish => Occasion.GrantsAskersWish,
        Occasion.RefusesWish => Occasion.RefusesAskersWish,
        _ => occasion,
    };
}

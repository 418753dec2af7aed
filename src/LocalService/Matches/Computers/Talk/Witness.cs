/*
 * Picks an answer to a question by running it through one long switch in Tell, where the first
 * case whose kind, flags and match state fit wins, so narrow cases stand before broad ones and
 * moving a case changes answers. The facts come from my, the player's own view of the match, and
 * the words go out through tongue; a case mostly chooses an Occasion and passes it to Say or to
 * one of the Tell helpers. Some cases fill in a missing seat or change the kind of question and
 * call Tell again, so the answer comes from another case. A null result means that no case took
 * the question, while true or false is what tongue returned. The code shown reads my throughout
 * and writes only Plea, when a dead player asks a living Medium to bring him back.
 */
namespace Duskhollow.LocalService;

/// <summary>What a computer player answers to questions about what everybody at the table could know.</summary>
internal sealed class Witness(Situation my, Tongue tongue)
{
    private bool IsOver => my.Stage == Stage.End;

    /// <summary>Answers a question of this kind; null when it is about somebody's opinion or himself.</summary>
    public bool? Tell(int asker, Remark question)
    {
        // Both are copies that get rewritten below, while question keeps its original seat and
        // role. A recursive call that passes question on therefore goes through the same rewriting
        // again.
        var (seat, role) = (question.Seat, question.Role);

        // "Bram, is the Seer dead?" isn't about Bram
        if ((question.Question == Question.Card && seat == my.Seat.Index && role != RoleCode.Unknown) || question.Question == Question.WhoHasRole)
            seat = -1;

        // "who killed the Seer?"
        if (question is { Question: Question.Killers, Seat: < 0 } && role != RoleCode.Unknown && RoleRule.Of(role).Gang == GangCode.Villager && my.Deck.Contains(role))
        {
            // From here on the role is replaced by the seat of its holder, so the cases for a
            // named victim can answer. If no grave is known for the card, its holder counts as
            // alive only when every dead player's card is open; with a hidden card among the dead
            // nobody can tell.
            seat = my.Mind.GraveOf(role);
            if (seat < 0)
                return Say(AreGravesOpen ? Occasion.AnswersAlive : Occasion.HasNoAnswer);
        }

        // Guards lean on what earlier cases have already taken. A case placed higher without
        // regard to this can hide a later one, or let a value through that the later one takes for
        // granted.
        switch (question.Question)
        {
            case Question.WantsVotes:
                // A dead player, or anybody after the end, has no vote to keep secret, so the
                // question stays unanswered with null.
                return my.IsAlive && !IsOver ? Say(Occasion.KeepsVote) : null;
            // "how did I die?", and who has fallen neither by the vote nor by the pack
            case Question.OwnDeath when question.IsAboutAsker && asker >= 0:
                // TellDeath goes first because it can name the role or the love behind a death,
                // and only its null moves on to the general wording of FateBy. A false from it is
                // a result too and stops the search. Without any known fate there is nothing to
                // tell.
                return TellDeath(my.FateOf(asker)) ?? Say(my.FateOf(asker) is { } fate ? FateBy(fate) : Occasion.HasNoAnswer, asker);
            // "who was the Killer? Did you see the face?" knows already whose hand it was
            case Question.OwnDeath when SlayerOf(my.FateOf(my.Seat.Index)) == RoleCode.Killer && question.Also.Any(static also => also is { Question: Question.Killers, Role: RoleCode.Killer }):
                return Say(Occasion.TellsBite);
            case Question.OwnDeath when TellDeath(my.FateOf(my.Seat.Index)) is { } end:
                return end;
            // A question for the killers gets in only if it is about the victim, while WhoDied and
            // Why need no such flag. Questions about somebody's words or trust are kept out, and
            // so is Why about the seat in my.Struck. As no later case handles Why, such a question
            // ends in null.
            case Question.Killers or Question.WhoDied or Question.Why when (question.IsAboutVictim || question.Question != Question.Killers) && !question.IsAboutWord && !question.IsAboutTrust && !(question.Question == Question.Why && my.Struck >= 0 && my.Struck == (question.IsAboutAsker ? asker : seat)) && TellDeath(CauseOf(question.IsAboutAsker ? asker : seat)) is { } end:
                return end;
            // whoever was brought back still knows what befell him
            case Question.OwnDeath when my.Lost.All(death => death.Seat != my.Seat.Index):
                return Say(my.IsAlive ? Occasion.AnswersAlive : Occasion.HasNoAnswer, my.Seat.Index);
            case Question.OwnDeath:
                // The exclamation mark relies on the case above, which has taken every player
                // without an entry of his own in my.Lost. Whoever is left must have a cause in
                // FateOf.
                return Say(FateBy(my.FateOf(my.Seat.Index)!.Value), my.Seat.Index);
            // The pattern takes four outcomes: no cause because the player lives, a hanging,
            // Suicidal and Root. With any other cause the question ends in null, since no further
            // case handles WhyNotSaved.
            case Question.WhyNotSaved when (question.IsAboutAsker ? asker : seat) is >= 0 and var lostOne && CauseOf(lostOne) is null or DeathCause.VillagersHang or DeathCause.Suicidal or DeathCause.Root:
                return Say(CauseOf(lostOne) is { } unguarded ? FateBy(unguarded) : Occasion.AnswersAlive, lostOne);
            // Being in my.Lost isn't enough, because somebody brought back stays in that list, so
            // he must be dead now as well. The last entry counts, as the same seat may occur more
            // than once.
            case Question.WhoDied when seat >= 0 && my.Lost.Any(death => death.Seat == seat) && !my.Mind.Alive[seat]:
                return Say(FateBy(my.Lost.Last(death => death.Seat == seat).Cause), seat);
            // "did you hear something in the spirit world?"
            case Question.Beyond when !IsOver:
                // The order separates three states: dead now, alive again after a death of his
                // own, and never dead. Testing my.Lost first would treat a dead player as one who
                // has returned.
                return !my.IsAlive ? Say(Occasion.FeelsDead) : my.Lost.Any(death => death.Seat == my.Seat.Index) ? Say(Occasion.TellsBeyond) : Say(Occasion.ExplainsAfterlife);
            case Question.Outcome or Question.Ending when !IsOver:
                return Say(question.Question == Question.Ending ? Occasion.ExplainsEnd : Occasion.AnswersSoFar);
            case Question.Ending when my.Match.Referee.Verdict?.Winner is GangCode.Villager or GangCode.Zazovuda:
                return Say(my.Match.Referee.Verdict?.Winner == GangCode.Villager ? Occasion.ExplainsVictory : Occasion.ExplainsDefeat);
            case Question.WhoDied when seat >= 0 && IsOver:
                return Say(Occasion.AnswersAlive, seat);
            // After the end, Outcome comes here whoever has won. Ending comes here only if the
            // verdict names neither the village nor the pack, or if there is none.
            case Question.Outcome or Question.Ending:
                return TellTurn(asker);

            case Question.WhoDied when IsOver && my.Lost.Where(death => !question.IsAboutVictim || death.Cause == DeathCause.ZazovudasBite).ToArray() is { Length: > 0 } lost:
                // Number 1 asks for the first death and any other value gets the last one. When
                // the question is about a victim, lost holds only bites. With a hanging, a bite
                // and another bite, the first is then the second entry of my.Lost.
                var fallen = question.Number == 1 ? lost[0] : lost[^1];
                return Say(FateBy(fallen.Cause), fallen.Seat);
            case Question.Best when IsOver:
                return TellBest(asker);
            // "who killed me?"
            case Question.Killers when question.IsAboutAsker && asker >= 0 && CauseOf(asker) == DeathCause.VillagersHang:
                return Say(Occasion.TellsAskersVerdict);
            case Question.Suspected:
                // AccusedBy gives a negative seat when he has accused nobody, and that has to be
                // ruled out before the comparison with the asker, who may be negative too.
                var once = my.Mind.AccusedBy(my.Seat.Index);
                return Say(once < 0 ? Occasion.HadSuspectedNobody : once == asker ? Occasion.AdmitsSuspicion : Occasion.HadSuspected, once);
            // "who killed Bram?", also when Bram himself is asked
            case Question.Killers when question is { IsAboutVictim: true, IsAboutAsker: false } && seat == my.Seat.Index && CauseOf(seat) == DeathCause.VillagersHang:
                return Say(Occasion.TellsVerdict);
            case Question.Killers when seat >= 0 && seat != my.Seat.Index && CauseOf(seat) == DeathCause.VillagersHang:
                return Say(Occasion.AnswersHanged, seat);
            // "who was the Vampire?"
            case Question.Killers when IsOver && role is not (RoleCode.Unknown or RoleCode.Zazovuda or RoleCode.Killer):
                // Only the first seat with this card is named, even if it was dealt more than
                // once. If no seat holds it, the answer is that it wasn't dealt.
                return my.Match.Seats.FirstOrDefault(other => other.Role == role) is { } single ? TellCard(single.Index, asker, role) : Say(Occasion.AnswersNotDealt, role: role);
            // The asker is left out, since he knows his own card. If the pack was asked for, or
            // this player is a killer himself, only the pack's cards count; otherwise any gang
            // that kills does. At least two must be found, and a single one is left to the cases
            // below.
            case Question.Killers or Question.OtherSuspect when IsOver && my.Match.Seats.Where(other => other.Index != asker && (role == RoleCode.Zazovuda || my.IsKiller ? IsOfPack(other.Role) : RoleRule.Kills(RoleRule.Of(other.Role).Gang))).ToArray() is { Length: > 1 } killers:
                int[] named = [.. killers.Select(static killer => killer.Index).Where(killer => killer != my.Seat.Index)];
                var isOneOfThem = named.Length < killers.Length;
                // At least two killers were found and only the own seat can drop out, so named[0]
                // exists. With killers on seats 2, 5 and 7 and this player on 5, named is 2 and 7:
                // the remark is about 2, carries 7 in Also and has no Other. Were he on seat 1,
                // Other would be 7 and Also would hold 5 and 7.
                return tongue.Speak(isOneOfThem ? Occasion.NamesUs : Occasion.RecallsKillers, new Remark(Topic.SmallTalk, named[0])
                {
                    Other = isOneOfThem ? -1 : named[^1],
                    Also = [.. named.Skip(1).Select(killer => new Remark(Topic.Reveals, killer, my.Match.Seats[killer].Role))],
                }, urgent: true);
            case Question.Killers or Question.OtherSuspect when IsOver && asker >= 0 && !question.IsAboutVictim && my.Pack.Contains(asker) && my.Pack.Contains(my.Seat.Index):
                return Say(Occasion.NamesAsker);
            // Fewer than two other killers were found above, so this player is himself an answer
            // to the question and tells his own card.
            case Question.Killers or Question.OtherSuspect when IsOver && RoleRule.Kills(RoleRule.Of(my.Role).Gang):
                return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: my.Role), urgent: true);
            case Question.Killers or Question.OtherSuspect when IsOver:
                // The asker isn't named to himself. If no other seat kills, he is the only one
                // left, and tongue.Part speaks instead.
                return my.Match.Seats.FirstOrDefault(other => other.Index != asker && RoleRule.Kills(RoleRule.Of(other.Role).Gang)) is { } killer ? Say(Occasion.AnswersCard, killer.Index, killer.Role) : tongue.Part(urgent: true);
            // "did you suspect Bram?"
            case Question.Opinion when IsOver && question.IsAboutWord && seat >= 0 && seat != asker && seat != my.Seat.Index && my.Mind.WasAgainst(seat):
                return Say(Occasion.HadSuspected, seat);
            case Question.Opinion or Question.Agreement or Question.Guilt when IsOver && seat >= 0 && seat != asker && seat != my.Seat.Index:
                return Say(Occasion.AnswersCard, seat, my.Match.Seats[seat].Role);
            case Question.Time when IsOver:
                return Say(Occasion.ExplainsLeaving);
            case Question.Finding when IsOver:
                // A Seer who has looked at somebody does have something to tell, but it concerns
                // himself, so the caller gets null. Everybody else has no finding.
                return my.Role == RoleCode.Seer && my.Mind.LookedAt.Count > 0 ? null : Say(Occasion.HasNoAnswer);
            case Question.Time when my.Stage is not (Stage.Waiting or Stage.RolePick):
                return Say(Occasion.ExplainsTime);
            case Question.Players:
                return tongue.Speak(Occasion.AnswersPlayers, new Remark(Topic.SmallTalk) { Number = my.Mind.Alive.Count(static lives => lives) }, urgent: true);
            case Question.Fallen when role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(role).Gang):
                // Shown is read by index on the next line, which fails for a seat without an open
                // card. The test that every dead player's card is shown therefore has to come
                // first, and it also keeps a hidden card from making the number wrong. With seats
                // 1, 4 and 6 dead and only 4 of the pack, the number is 1.
                int[] gone = [.. Enumerable.Range(0, my.Mind.Alive.Length).Where(other => !my.Mind.Alive[other])];
                return !gone.All(my.Mind.Shown.ContainsKey) ? Say(Occasion.ExplainsCount) : tongue.Speak(Occasion.TellsFallenPack, new Remark(Topic.SmallTalk) { Number = gone.Count(other => IsOfPack(my.Mind.Shown[other])) }, urgent: true);
            case Question.Fallen:
                return my.Mind.Alive.All(static lives => lives) ? Say(Occasion.AnswersNoVictim) : tongue.Speak(Occasion.TellsFallen, new Remark(Topic.SmallTalk) { Number = my.Mind.Alive.Count(static lives => !lives) }, urgent: true);
            case Question.WhoDied when question.Number == 1 && my.Lost.FindIndex(death => !question.IsAboutVictim || death.Cause == DeathCause.ZazovudasBite) is >= 0 and var earliestDeath && my.Lost[earliestDeath].Seat != my.Seat.Index:
                // The first death is turned into a question about its seat, so the cases above can
                // tell the cause. The new remark carries only the seat, without the wish for the
                // first death. If that death was this player's own, the guard fails and the later
                // cases answer.
                return Tell(asker, new Remark(Topic.Asks, my.Lost[earliestDeath].Seat) { Question = Question.WhoDied });
            case Question.Number when seat >= 0:
                // Seats are counted from 0 but spoken of from 1, so seat 0 is number 1.
                return tongue.Speak(Occasion.TellsNumber, new Remark(Topic.SmallTalk, seat) { Number = seat + 1 }, urgent: true);
            case Question.Number when asker >= 0:
                return tongue.Speak(Occasion.TellsAskersNumber, new Remark(Topic.SmallTalk) { Number = asker + 1 }, urgent: true);
            case Question.Count:
                return CountPack();
            case Question.Voting when !my.IsAlive && !IsOver:
                return Say(Occasion.ExplainsAfterlife);
            case Question.Voting or Question.Majority:
                return Say(Occasion.ExplainsVote);
            case Question.Faction when role != RoleCode.Unknown:
                return Say(RoleRule.Of(role).Gang switch
                {
                    GangCode.Villager => Occasion.ExplainsFriend,
                    GangCode.Zazovuda => Occasion.ExplainsFoe,
                    _ => Occasion.ExplainsLoner,
                }, role: role);
            // The real card is read from the match here, so the guard lets it out only when the
            // match is over or the asker is dead with his card open. In other cases Self is
            // answered below with an explanation of the role.
            case Question.Self when asker >= 0 && (IsOver || (!my.Mind.Alive[asker] && my.Mind.Shown.ContainsKey(asker))):
                return Say(Occasion.TellsAskersCard, asker, my.Match.Seats[asker].Role);
            case Question.Meaning or Question.Self or Question.Faction:
                return tongue.Speak(role == RoleCode.Unknown ? Occasion.ExplainsRole : Occasion.ExplainsRoleByCard, new Remark(Topic.SmallTalk, Role: role) { Mentions = question.Mentions, Words = question.Words }, urgent: true);
            case Question.Itself or Question.Repeats:
                // "I'm the Protector, can I protect myself?"
                role = role == RoleCode.Unknown ? my.Mind.Claims.GetValueOrDefault(asker, role) : role;
                // PoliteAnswer is read from a copy that carries the role found just above. The
                // question itself may lack it when the role came from the asker's claim.
                return role == RoleCode.Unknown ? Say(Occasion.ExplainsRole) : Say((question with { Role = role }).PoliteAnswer, role: role);
            case Question.Dealt when question.Number > 1 && my.Deck.Contains(role):
                var copies = my.Deck.Count(card => card == role);
                return tongue.Speak(copies > 1 ? Occasion.AnswersCopies : Occasion.AnswersOnlyOne, new Remark(Topic.SmallTalk, Role: role) { Number = copies }, urgent: true);
            // "do we still have a Seer?"
            case Question.Dealt when my.Deck.Count(card => card == role) == 1 && my.Mind.GraveOf(role) is >= 0 and var buried && buried != my.Seat.Index:
                // One grave settles the question only because the card was dealt exactly once;
                // with two copies another holder could still live. If the grave is this player's
                // own, the next case answers merely that the card was dealt.
                return Say(Occasion.AnswersGrave, buried, role);
            case Question.Dealt:
                return Say(my.Deck.Contains(role) ? Occasion.AnswersDealt : Occasion.AnswersNotDealt, role: role);
            // "who has claimed what?"
            case Question.WhoHasRole when role == RoleCode.Unknown:
                // The cast to a nullable pair matters: without it an empty result would be a pair
                // with key 0, which is a real seat. Claims to be a plain Villager are passed over.
                // If nobody else has claimed a role, he repeats his own claim while he lives and
                // the match runs, and otherwise says that there is none.
                return my.Mind.Claims.Where(claim => claim.Value != RoleCode.Villager && my.Mind.Alive[claim.Key] && claim.Key != asker && claim.Key != my.Seat.Index).Select(static claim => (KeyValuePair<int, RoleCode>?)claim).LastOrDefault() is { } last
                    ? Say(Occasion.TellsClaim, last.Key, last.Value) : tongue.Claimed != RoleCode.Unknown && my.IsAlive && !IsOver ? tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: tongue.Claimed), urgent: true) : Say(Occasion.AnswersNoClaim);
            // False sorts before true, so a holder who is neither this player nor the asker comes
            // first. One of these two is named only if nobody else holds the card.
            case Question.WhoHasRole when IsOver && my.Match.Seats.Where(other => other.Role == role).OrderBy(other => other.Index == my.Seat.Index || other.Index == asker).FirstOrDefault() is { } holder:
                return Say(Occasion.AnswersCard, holder.Index, role);
            case Question.WhoHasRole or Question.Card when seat < 0 && my.Mind.GraveOf(role) == my.Seat.Index:
                return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.SmallTalk, Role: role), urgent: true);
            case Question.WhoHasRole or Question.Card when asker >= 0 && seat < 0 && my.Mind.GraveOf(role) == asker:
                return Say(Occasion.TellsAskersCard, asker, role);
            // The own grave and the asker's have been handled above for WhoHasRole and Card, as
            // they need the first or second person. Power has no such cases, so the own grave is
            // excluded here once more.
            case Question.WhoHasRole or Question.Card or Question.Power when seat < 0 && !question.IsAboutVerdict && my.Mind.GraveOf(role) is >= 0 and var grave && grave != my.Seat.Index:
                return Say(question.Question == Question.Power ? Occasion.AnswersCard : Occasion.AnswersGrave, grave, role);
            // "who is the Mayor?", who has shown himself
            case Question.WhoHasRole or Question.Card when seat < 0 && my.Mind.Shown.FirstOrDefault(card => card.Value == role && my.Mind.Alive[card.Key] && card.Key != my.Seat.Index, new(-1, default)) is { Key: >= 0 } open:
                // The fallback key of -1 marks that no living player shows this card. A default
                // pair would have key 0 and point at the first seat.
                return open.Key == asker ? Say(Occasion.TellsAskersCard, asker, role) : Say(Occasion.AnswersOpenCard, open.Key, role);
            // "does anybody else say so?" to one who does
            case Question.WhoHasRole when question.Other >= 0 && tongue.Claimed == role && my.IsAlive:
                // Somebody has been named already and this player claims the role too, so the last
                // living claimant besides himself is a rival and gets suspected. That may be the
                // asker. Without one he says that only he claims it.
                return my.Mind.Claims.Where(claim => claim.Value == role && my.Mind.Alive[claim.Key] && claim.Key != my.Seat.Index).Select(static claim => claim.Key).LastOrDefault(-1) is >= 0 and var rival
                    ? tongue.Speak(Occasion.ReasonRival, new Remark(Topic.Suspects, rival, role) { Why = Occasion.ReasonRival }, urgent: true) : Say(Occasion.AnswersOnlyMe);
            case Question.WhoHasRole when tongue.Claimed == role && my.IsAlive:
                return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: role), urgent: true);
            // "does anybody else say so?"
            case Question.WhoHasRole when question.Other >= 0 && my.Mind.Claims.All(claim => claim.Value != role || !my.Mind.Alive[claim.Key] || claim.Key == question.Other || claim.Key == asker):
                return Say(Occasion.AnswersNoOther, question.Other);
            // Sorting by equality with question.Other moves the person already named to the end,
            // so somebody new is mentioned first. The asker's own claim is no news to him and is
            // dropped.
            case Question.WhoHasRole when my.Mind.Claims.Where(claim => claim.Value == role && my.Mind.Alive[claim.Key] && claim.Key != asker).Select(static claim => claim.Key).OrderBy(claimant => claimant == question.Other).ToArray() is { Length: > 0 } claimants:
                // Two claims contradict each other only if the card was dealt once. With seats 3
                // and 6 both claiming a single Seer, the answer names 3 with 6 as Other. If two
                // were dealt, only seat 3 is mentioned as a claimant. A third claimant goes
                // unmentioned.
                return claimants is [var one, var other, ..] && my.Deck.Count(card => card == role) == 1 ? tongue.Speak(Occasion.ReasonContested, new Remark(Topic.SmallTalk, one, role) { Other = other }, urgent: true) : Say(Occasion.AnswersClaimed, claimants[0], role);

            // one of the pack may have looked at him
            case Question.WhoHasRole when my is { Stage: Stage.Night, IsAlive: true } && my.Pack.Contains(my.Seat.Index) && my.Mind.Others.FirstOrDefault(other => my.Mind.Known(other) == role, -1) is >= 0 and var exposed:
                // What he knows about another card is told only at night and by a member of the
                // pack. By day the question passes to the cases below, and none of them consults
                // Known.
                return Say(Occasion.TellsSight, exposed, role);

            // "I'm the Witch. Is anybody else?"
            case Question.WhoHasRole when my.Mind.Claims.TryGetValue(asker, out var mine) && mine == role && my.Deck.Contains(role):
                // No living player besides the asker claims this role at this point, as the case
                // for claimants would have taken it.
                return Say(Occasion.AnswersNoRival);

            // among themselves the pack don't protect the Seer
            case Question.WhoHasRole when my is { Stage: Stage.Night, IsAlive: true } && my.Pack.Contains(my.Seat.Index) && my.Deck.Contains(role):
                return Say(Occasion.HasNoAnswer);
            case Question.WhoHasRole when !my.IsAlive && !IsOver && my.Deck.Contains(role):
                return Say(Occasion.HasNoAnswer);
            // The question is about what was said, not about who holds the card, so claims of the
            // dead count as well. They come after the living ones, which were handled above.
            case Question.WhoHasRole when question.IsAboutWord && my.Mind.Claims.Where(claim => claim.Value == role && !my.Mind.Alive[claim.Key] && claim.Key != asker).Select(static claim => claim.Key).LastOrDefault(-1) is >= 0 and var late:
                return Say(Occasion.TellsLateClaim, late, role);
            case Question.WhoHasRole when question.IsAboutWord && my.Deck.Contains(role):
                return Say(Occasion.AnswersNoClaim);
            case Question.WhoHasRole:
                return Say(my.Deck.Contains(role) ? Occasion.AnswersWho : Occasion.AnswersNotDealt, role: role);
            // "Witch, if you're here, tell us!"
            case Question.Finding when seat < 0 && role is not (RoleCode.Unknown or RoleCode.Seer):
                // A call for another role to come forward is really a question about who has it.
                // This can't loop, as no WhoHasRole case calls Tell again.
                return Tell(asker, question with { Question = Question.WhoHasRole });
            case Question.Finding when seat < 0 && tongue.Found is not null:
                return tongue.Insist(urgent: true);
            // Without a seat, a report counts if its subject lives and its speaker isn't known to
            // be anything but the Seer; a speaker whose card is hidden gets the benefit of the
            // doubt through the default. If a seat is given, only that player's own reports count,
            // whoever they are about. In both cases the last matching report wins.
            case Question.Finding when my.Mind.Reports.Where(report => seat < 0 ? my.Mind.Alive[report.Seat] && my.Mind.Shown.GetValueOrDefault(report.Speaker, RoleCode.Seer) == RoleCode.Seer : report.Speaker == seat).ToArray() is [.., var report]:
                // whoever is asked for somebody's words, or speaks of the known Seer, leaves no doubt who has said it
                return !report.Killer ? Say(Occasion.AnswersCleared, report.Seat, report.Role)
                    : report.Seat == my.Seat.Index ? Say(Occasion.Accused)
                    : seat >= 0 || my.Mind.Known(report.Speaker) == RoleCode.Seer ? TellSuspicion(report.Seat, report.Speaker, asker)
                    : Say(Occasion.AnswersFinding, report.Seat);

            // "what did Midge say?"
            case Question.Finding when seat >= 0 && my.Mind.AccusedBy(seat) is >= 0 and var suspect:
                // He has given no report, but he has accused somebody, and that accusation serves
                // as his finding.
                return suspect == my.Seat.Index ? Say(Occasion.Accused) : TellSuspicion(suspect, seat, asker);
            case Question.Finding when seat >= 0:
                return Say(my.Mind.Alive[seat] ? Occasion.AnswersNoFinding : Occasion.HasNoAnswer);
            case Question.Finding when my.Mind.Claims.Where(claim => claim.Value == RoleCode.Seer && my.Mind.Alive[claim.Key]).Select(static claim => claim.Key).ToArray() is [var claimant, ..]:
                return Say(Occasion.AnswersClaimed, claimant, RoleCode.Seer);
            case Question.Finding when my.Mind.GraveOf(RoleCode.Seer) is >= 0 and var seer:
                // A dead Seer is described differently depending on whether he ever gave a report,
                // since a grave alone doesn't show that anything was learnt from him.
                return Say(my.Mind.Reports.Any(told => told.Speaker == seer) ? Occasion.AnswersGrave : Occasion.NeverTold, seer, RoleCode.Seer);
            case Question.Finding:
                return Say(my.Deck.Contains(RoleCode.Seer) ? Occasion.AwaitsSeer : Occasion.AnswersNoFinding);
            // "who protected me?" is no secret any more
            case Question.Protected when (question.IsAboutAsker ? asker : seat) is >= 0 and var ward && (IsOver || !my.IsAlive) && my.Role is RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Witch && my.Choices.Count > 0:
                // The last choice of this seat counts. Night above 0 also turns away the default
                // that FindLast returns when he never chose it, so he doesn't admit a deed he
                // hasn't done.
                return my.Choices.FindLast(choice => choice.Seat == ward) is { Night: > 0 } then ? tongue.Speak(Occasion.AdmitsDeed, new Remark(Topic.SmallTalk) { Number = then.Night }, urgent: true) : Say(Occasion.HasNoAnswer);
            case Question.Protected when question.IsAboutAsker || (seat >= 0 && my.Mind.Alive[seat]):
                return Say(Occasion.HasNoAnswer);
            // "should I protect the Seer?"
            case Question.Guard when role != RoleCode.Unknown && !IsOver:
                return Say(my.Mind.GraveOf(role) >= 0 ? Occasion.AnswersGrave : Occasion.AdvisesGuard, my.Mind.GraveOf(role), role);
            // "was it the Bodyguard?" asks for whoever has died, if anybody has
            case Question.Protected when question.IsAboutVictim && my.Lost.Skip(my.LostByNightfall).Select(static death => death.Seat).LastOrDefault(-1) is >= 0 and var lost && lost != my.Seat.Index:
                // Skipping LostByNightfall entries leaves the deaths since nightfall: with 5
                // deaths and a count of 3, the last two remain. The latest of them is then asked
                // about as a Card question. His own death isn't taken here.
                return Tell(asker, new Remark(Topic.Asks, lost) { Question = Question.Card });
            case Question.Protected when role != RoleCode.Unknown && my.Mind.GraveOf(role) >= 0:
                return Tell(asker, question with { Question = Question.Card });
            // "who protected you?", when somebody has said so this morning
            case Question.Protected when question.IsAboutWord && my.Mind.WasQuiet && my.Mind.SaviourOf(my.Seat.Index) is >= 0 and var saviour:
                return Say(saviour == asker ? Occasion.ThanksForRescue : Occasion.CreditsGuard, saviour);
            case Question.Protected when question.IsAboutWord:
                return Say(Occasion.SawNoGuard);
            // "who died?", when the night has taken several
            case Question.WhoDied when !IsOver && my.Stage != Stage.Night && my.Lost.Skip(my.LostByNightfall).ToArray() is [var earliest, .., var final] victims
                && Array.TrueForAll(victims, death => FateBy(death.Cause) is Occasion.AnswersBitten or Occasion.AnswersVictim && death.Seat != asker && death.Seat != my.Seat.Index && !my.Mind.Alive[death.Seat]):
                return tongue.Speak(Occasion.AnswersVictims, new Remark(Topic.SmallTalk, earliest.Seat) { Other = final.Seat, Also = [.. victims[1..^1].Select(static death => new Remark(Topic.Reveals, death.Seat))] }, urgent: true);
            // Several victims end up here as well if one of them is the asker or this player,
            // lives again, or was hanged or left. Then only the last one is named.
            case Question.WhoDied or Question.Protected:
                // by night all speak of the day before
                var latest = my.Lost.Skip(my.Stage == Stage.Night ? 0 : my.LostByNightfall).ToArray();
                // With nobody dead, the credit goes to the guard in my.Mind.Guard, or to the asker
                // if that is he. After the end, or with no guard known, the answer is only that
                // there was no victim.
                return latest is [.., var victim] ? Say(victim.Cause == DeathCause.ZazovudasBite ? Occasion.AnswersVictim : FateBy(victim.Cause), victim.Seat)
                    : Say(IsOver || my.Mind.Guard is not (>= 0 and var guard) ? Occasion.AnswersNoVictim : guard == asker ? Occasion.CreditsAsker : Occasion.CreditsGuard, my.Mind.Guard);
            case Question.Ballot:
                // before a vote, yesterday's is the last one
                var elector = question.IsAboutAsker && asker >= 0 ? asker : seat >= 0 ? seat : my.Seat.Index;
                // DayOf subtracts 2 from the night, which gives 0 on the second night, and 0 means
                // the last vote. Without this check he would name a ballot of the wrong day.
                if (question.Number == -2 && my.Night < 3)
                    return Say(Occasion.HadNoVote);
                // A Number of -2 means two days before the current night, and 0 or more is taken
                // as it is. Any other negative number means the previous day while a vote is on,
                // and the last vote otherwise. In night 5, -2 gives day 3, and -1 during the vote
                // gives day 4.
                var ballot = my.Mind.BallotOf(elector, DayOf(question));
                if (elector == asker)
                    return Say(ballot >= 0 ? Occasion.TellsAskersBallot : Occasion.HasNoAnswer, ballot);
                if (elector != my.Seat.Index)
                    return ballot >= 0 ? tongue.Speak(Occasion.TellsBallot, new Remark(Topic.SmallTalk, ballot) { Other = elector }, urgent: true) : Say(Occasion.HasNoAnswer);
                return Say(ballot >= 0 ? Occasion.AnswersBallot : NoBallot, ballot);
            // "why did you vote with Momo?"
            case Question.VoteAlike when seat >= 0 && seat != my.Seat.Index:
                var own = my.Mind.BallotOf(my.Seat.Index);
                // Two players who haven't voted both have a negative ballot and would look as if
                // they had voted alike, so a missing own ballot is checked first.
                return own < 0 || own != my.Mind.BallotOf(seat) ? DenyBallot()
                    : tongue.Speak(seat == asker ? Occasion.VotedAsAsker : Occasion.VotedAlike, new Remark(Topic.SmallTalk, own) { Other = seat }, urgent: true);
            // "who voted the villager out?"
            case Question.Voters when seat < 0 && my.Stage == Stage.Day:
                // Testing the cause again rejects the empty result of LastOrDefault. The repeated
                // call has its seat filled in, so it can't come back to this case.
                return my.Lost.LastOrDefault(static death => death.Cause == DeathCause.VillagersHang) is { Cause: DeathCause.VillagersHang, Seat: var hanged } ? Tell(asker, question with { Seat = hanged }) : Say(Occasion.AnswersNoVerdict);
            // "who voted with Bram?"
            case Question.Voters when seat >= 0 && question.IsAboutVerdict:
                return my.Mind.BallotOf(seat) is >= 0 and var shared ? TellVoters([.. my.Mind.VotersOf(shared).Where(voter => voter != asker && voter != seat)]) : Say(Occasion.AnswersNoVoters);
            // "did you vote for me?"
            case Question.Voters when seat >= 0 && question.IsAboutWord && !my.Mind.VotersOf(seat).Contains(my.Seat.Index):
                return DenyBallot();
            // "how many votes did I get?"
            case Question.Voters when seat >= 0 && question.Number > 0 && my.Mind.VotersOf(seat).Count() is > 0 and var votes:
                // The number includes the asker's own vote, unlike the list in the next case. With
                // no votes at all the guard fails, and the next case says that there were none.
                return tongue.Speak(Occasion.TellsVotes, new Remark(Topic.SmallTalk) { Number = votes }, urgent: true);
            case Question.Voters when seat >= 0:
                int[] voters = [.. my.Mind.VotersOf(seat).Where(voter => voter != asker)];
                // If the question also names one of the voters, the answer is about him alone.
                // When he isn't among them, the whole list is told.
                return TellVoters(voters.Contains(question.Other) ? [question.Other] : voters);
            case Question.Checked when seat >= 0 && !IsOver:
                // The last report about this seat decides. A good result is told first. For a bad
                // one, tongue repeats what this player has already said himself, then comes the
                // case that he is the accused, and only then is another speaker quoted.
                return my.Mind.Reports.Where(report => report.Seat == seat).ToArray() is not [.., var look] ? Say(Occasion.AnswersNoFinding)
                    : !look.Killer ? Say(Occasion.AnswersCleared, seat, look.Role)
                    : tongue.HasTold(seat) ? tongue.Remind(seat, urgent: true)
                    : seat == my.Seat.Index ? Say(Occasion.Accused)
                    : TellSuspicion(seat, look.Speaker, asker);
            // whoever seems harmless is in danger
            case Question.NextPrey:
                // The choice comes from the end of the order by doubt, without the asker and the
                // pack's members this player knows of. If nobody remains, -1 leads to the answer
                // that he can't tell.
                return IsOver ? null : my.Mind.ByDoubt().LastOrDefault(other => other != asker && !my.Pack.Contains(other), -1) is >= 0 and var prey ? Say(Occasion.GuessesPrey, prey) : Say(Occasion.HasNoAnswer);
            // "who accused you?"
            case Question.Accusers when seat == my.Seat.Index:
                int[] accusers = [.. Enumerable.Range(0, my.Match.Seats.Count).Where(other => other != asker && my.Mind.HasAccused(seat, other))];
                // The asker was left out of the list, so an empty one has two meanings: either he
                // is the only accuser, or there is none at all.
                return accusers.Length > 0 ? TellVoters(accusers) : Say(my.Mind.HasAccused(seat, asker) ? Occasion.AnswersNoRival : Occasion.AnswersNoAccuser);
            case Question.Accusers when seat >= 0:
                // A question about words ends with NeverAccused before the accusations of others
                // are searched. Otherwise the first accuser who is neither the asker nor the
                // accused is quoted, and after that the asker's own accusation is told apart from
                // none.
                return my.Mind.HasAccused(seat) ? seat == asker ? tongue.Speak(Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker), urgent: true) : Say(Occasion.HasAccusedHim, seat)
                    : question.IsAboutWord ? Say(Occasion.NeverAccused, seat)
                    : Enumerable.Range(0, my.Match.Seats.Count).FirstOrDefault(other => other != asker && other != seat && my.Mind.HasAccused(seat, other), -1) is >= 0 and var accuser ? TellSuspicion(seat, accuser, asker)
                    : Say(my.Mind.HasAccused(seat, asker) ? Occasion.AnswersNoRival : Occasion.AnswersNoAccuser);
            // There is no other case for Quietest, so with nobody to name, or after the end, the
            // question ends in null.
            case Question.Quietest when !IsOver && my.Mind.ByWords().FirstOrDefault(other => other != asker, -1) is >= 0 and var quiet:
                return Say(Occasion.ReasonSilent, quiet);
            case Question.Defenders when seat >= 0:
                int[] friends = [.. Enumerable.Range(0, my.Match.Seats.Count).Where(other => other != asker && my.Mind.HasSpokenUp(other, seat))];
                return friends.Length > 0 ? TellVoters(friends) : Say(Occasion.AnswersNoAccuser);
            case Question.Tally:
                return TellTally();
            case Question.Acquittal:
                return TellAcquittal(seat, asker);
            case Question.Turncoats:
                return TellVoters([.. my.Mind.Turncoats.Keys.Where(other => other != asker)]);
            // "who didn't vote for Bram?"
            case Question.Undecided when seat >= 0:
                int[] against = [.. my.Mind.VotersOf(seat)];
                int[] spared = [.. my.Mind.Others.Where(other => other != asker && other != seat && !against.Contains(other))];
                // If nobody voted against this seat, the list would hold everybody, so the tally
                // is told instead. The list is used for two or more names, or if he voted against
                // the seat himself. Otherwise he speaks of his own ballot, or of having none.
                return against.Length == 0 ? TellTally() : spared.Length > 1 || against.Contains(my.Seat.Index) ? TellVoters(spared) : my.Mind.BallotOf(my.Seat.Index) is >= 0 and var instead ? Say(Occasion.VotedOtherwise, instead) : Say(NoBallot);
            // "who didn't vote yesterday?"
            case Question.Undecided when (question.Number != 0 || (question.IsAboutVerdict && my.Stage != Stage.Voting)) && my.Mind.Tally.Any():
                int[] idlers = [.. Enumerable.Range(0, my.Mind.Alive.Length).Where(other => other != asker && my.Mind.Alive[other] && my.Mind.BallotOf(other, DayOf(question)) < 0)];
                // His own seat has to leave the list, because TellVoters takes it as a sign that
                // he cast such a vote. If he is the only one without a ballot, he says so himself.
                return idlers is [var holdout] && holdout == my.Seat.Index ? Say(Occasion.Abstained) : TellVoters([.. idlers.Where(other => other != my.Seat.Index)]);
            case Question.Undecided when my.Stage == Stage.Voting:
                var (state, idle) = tongue.Undecided(asker);
                return Say(state, idle);
            case Question.Undecided:
                return Say(Occasion.ExplainsVote);
            case Question.Revival when !IsOver:
                return TellRevival(seat, asker, question.IsAboutAsker);
            case Question.Living when seat >= 0:
                return TellLife(seat);
            case Question.Living:
                return Say(Occasion.AnswersLiving);
            // "did we get a wolf?"
            case Question.Card when seat < 0 && IsOfPack(role) && my.Lost.Select(static death => death.Seat).LastOrDefault(other => my.Mind.IsUnmasked(other) && !my.Mind.Alive[other], -1) is >= 0 and var caught:
                // Shown is read by index, which relies on IsUnmasked holding only for seats whose
                // card is open.
                return TellCard(caught, asker, my.Mind.Shown[caught]);
            case Question.Card when seat < 0 && IsOfPack(role) && !question.IsAboutVerdict:
                return CountPack();
            case Question.Card when seat < 0 && role != RoleCode.Unknown && !question.IsAboutVerdict:
                // Known graves of this role have been handled above. So when all dead players'
                // cards are open, the holder isn't among them, and with a hidden card nobody can
                // tell.
                return Say(AreGravesOpen ? Occasion.AnswersAlive : Occasion.HasNoAnswer);
            case Question.Card when seat >= 0 && my.Mind.Alive[seat]:
                // A living player's card is told only if it lies open. Otherwise the answer is
                // just that he lives, which gives nothing away.
                return my.Mind.Shown.TryGetValue(seat, out var shown) ? Say(seat == my.Seat.Index ? Occasion.AnswersRoleOpenly : Occasion.ReasonShown, seat, shown) : TellLife(seat);
            // LastOrDefault picks the latest death, and reversing the list makes it pick the
            // first: from seats 4, 2, 7 it takes 7, and from 7, 2, 4 it takes 4. AsEnumerable
            // selects the Reverse of LINQ, which leaves my.Lost as it is, where a list's own
            // method could turn it round in place.
            case Question.Card when (seat >= 0 ? seat : (question.Number == 1 ? my.Lost.AsEnumerable().Reverse() : my.Lost).Where(death => !question.IsAboutVerdict || death.Cause == DeathCause.VillagersHang).Select(static death => death.Seat).LastOrDefault(-1)) is >= 0 and var dead:
                // A hidden card of another player is spoken of with the role Unknown, so no real
                // card slips out. His own card he knows even if it isn't shown.
                return my.Mind.Shown.TryGetValue(dead, out var card) ? TellCard(dead, asker, card) : Say(dead == my.Seat.Index ? Occasion.AnswersRoleOpenly : Occasion.AnswersBuriedCard, dead, dead == my.Seat.Index ? my.Role : RoleCode.Unknown);
            case Question.Card when question.IsAboutVerdict:
                return Say(Occasion.AnswersNoVerdict);
            case Question.Card when seat < 0:
                return Say(Occasion.AnswersNoVictim);
            default:
                // This covers the kinds without a case and those whose guards have all failed.
                return null;
        }
    }

    /// <summary>"No, it was the Witch who poisoned me": agrees, or tells who it was.</summary>
    public bool TellSlayer(int dead, RoleCode blamed) => my.FateOf(dead) is var cause && SlayerOf(cause) == blamed ? Say(Occasion.AgreesOnDeath, role: blamed) : TellDeath(cause) ?? Say(FateBy(cause!.Value), dead);

    /// <summary>
    /// A seat of -1 and the role Unknown stand for nobody and no card. What Speak returns is handed
    /// on, so it reaches the caller of Tell as an answer and never as null.
    /// </summary>
    private bool Say(Occasion occasion, int seat = -1, RoleCode role = RoleCode.Unknown) => tongue.Speak(occasion, new Remark(Topic.SmallTalk, seat, role), urgent: true);

    /// <summary>
    /// The asker is tested first and this player second, because each needs a wording in another
    /// person; a third player gets the neutral one.
    /// </summary>
    private bool TellCard(int seat, int asker, RoleCode card) => Say(seat == asker ? Occasion.TellsAskersCard : seat == my.Seat.Index ? Occasion.AnswersRoleOpenly : Occasion.AnswersCard, seat, card);

    /// <summary>Says for whom he has voted instead.</summary>
    public bool DenyBallot() => my.Mind.BallotOf(my.Seat.Index) is var ballot && Say(ballot >= 0 ? Occasion.DeniesBallot : NoBallot, ballot);

    /// <summary>The day of whose vote somebody speaks; 0 for the last one.</summary>
    private int DayOf(Remark question) => question.Number == -2 ? my.Night - 2 : question.Number >= 0 ? question.Number : my.Stage is Stage.Voting or Stage.EndVoting ? my.Night - 1 : 0;

    /// <summary>Whoever was bitten in the first night has never voted, and others have only held back.</summary>
    private Occasion NoBallot => my.Votes == 0 && !my.IsAlive ? Occasion.NeverVoted : my.Votes == 0 || (my.IsAlive && my.Stage == Stage.Voting) ? Occasion.AnswersNoBallot : Occasion.Abstained;

    /// <summary>Whether the cards of all dead players lie open.</summary>
    private bool AreGravesOpen => Enumerable.Range(0, my.Mind.Alive.Length).All(seat => my.Mind.Alive[seat] || my.Mind.Shown.ContainsKey(seat));

    private bool TellLife(int seat) => Say(my.Mind.Alive[seat] ? Occasion.AnswersAlive : Occasion.AnswersDead, seat);

    private bool TellSuspicion(int accused, int by, int asker) => tongue.Speak(accused == asker ? Occasion.TellsAskersAccuser : Occasion.TellsSuspicion, new Remark(Topic.SmallTalk, accused) { Other = by }, urgent: true);

    /// <summary>Whether somebody has died in the same way as this player.</summary>
    public bool SharesFate(int other) => CauseOf(other) is { } cause && cause == CauseOf(my.Seat.Index);

    /// <summary>
    /// This gives only the broad kind of death, and killings by a role's power fall under the
    /// general victim. Callers that want the slayer named try TellDeath first.
    /// </summary>
    private static Occasion FateBy(DeathCause cause) => cause switch
    {
        DeathCause.VillagersHang => Occasion.AnswersHanged,
        DeathCause.ZazovudasBite => Occasion.AnswersBitten,
        DeathCause.Suicidal or DeathCause.Root => Occasion.AnswersLeft,
        _ => Occasion.AnswersVictim,
    };

    /// <summary>Who has killed somebody when it was neither the village nor the pack; null when it was, or nobody can tell.</summary>
    private bool? TellDeath(DeathCause? cause) =>
        SlayerOf(cause) is not RoleCode.Unknown and var slayer ? Say(Occasion.BlamesRole, role: slayer)
        : cause is DeathCause.DieForLover or DeathCause.DieForCouple ? Say(Occasion.BlamesLove)
        : null;

    /// <summary>Whose power kills like this; unknown for the village, the pack and what nobody has done.</summary>
    private static RoleCode SlayerOf(DeathCause? cause) => cause switch
    {
        DeathCause.KillerStabs or DeathCause.KillerFrenzy => RoleCode.Killer,
        DeathCause.HunterShoot => RoleCode.Hunter,
        DeathCause.JailerShoot => RoleCode.Jailer,
        DeathCause.PriestThrowHolyWater => RoleCode.Priest,
        DeathCause.ZazovudaRevenge => RoleCode.ZazovudaRevenge,
        DeathCause.WitchKill => RoleCode.Witch,
        DeathCause.GunnerKill => RoleCode.Gunner,
        DeathCause.ZazovudaAssassinWinGamble => RoleCode.ZazovudaAssassin,
        DeathCause.BomberTriggerBomb => RoleCode.Bomber,
        DeathCause.BlasterBombExploded => RoleCode.Blaster,
        DeathCause.InspectorKill => RoleCode.Inspector,
        DeathCause.AngelKill => RoleCode.Angel,
        _ => RoleCode.Unknown,
    };

    /// <summary>How somebody has died; null for the living.</summary>
    private DeathCause? CauseOf(int seat) => seat < 0 || my.Mind.Alive[seat] ? null : my.FateOf(seat);

    /// <summary>Whom a Medium should bring back. The Seer comes first, and who is dead wouldn't mind himself.</summary>
    private bool TellRevival(int seat, int asker, bool forAsker)
    {
        if (my is { IsAlive: true, Role: RoleCode.Medium } && asker >= 0 && !my.Mind.Alive[asker])
        {
            // An empty list of choices means that his power hasn't been used yet, so the asker is
            // noted in Plea along with the promise. Once it has been used, Plea is cleared to -1
            // and he says that he has already revived somebody.
            my.Plea = my.Choices.Count == 0 ? asker : -1;
            return Say(my.Choices.Count == 0 ? Occasion.PromisesRevival : Occasion.HasRevived);
        }

        // Whoever is dead, or asks about himself, wants to know whether it is possible at all.
        // That depends on a Medium having been dealt and not being gone.
        if (asker >= 0 && (forAsker || !my.Mind.Alive[asker]))
            return my.Deck.Contains(RoleCode.Medium) ? Say(my.Mind.IsGone(RoleCode.Medium) ? Occasion.ExplainsAfterlife : Occasion.ExplainsMedium) : Say(Occasion.AnswersNotDealt, role: RoleCode.Medium);
        // Only open cards of the village count, since a hidden one might belong to an enemy. His
        // own grave is left out and weighed separately below.
        var graves = my.Mind.Shown.Where(shown => !my.Mind.Alive[shown.Key] && shown.Key != my.Seat.Index && RoleRule.Of(shown.Value).Gang == GangCode.Villager).ToArray();
        // The Seer comes first, plain Villagers last and other cards between. With equal rank the
        // first in Shown is taken, and a key of -1 means that there is no suitable grave.
        var best = graves.OrderBy(static grave => grave.Value switch { RoleCode.Seer => 0, RoleCode.Villager => 2, _ => 1 }).FirstOrDefault(new KeyValuePair<int, RoleCode>(-1, default));
        // A dead player recommends somebody else only if he wasn't asked about himself, has a
        // village card, and the other is the Seer or he himself is a plain Villager. A dead
        // Villager thus names a dead Witch, while a dead Bodyguard would rather return himself but
        // still gives way to the Seer.
        return !my.IsAlive && (seat == my.Seat.Index || best.Key < 0 || (best.Value != RoleCode.Seer && my.Role != RoleCode.Villager) || !my.HasVillageCard) ? Say(Occasion.WantsBack)
            : best.Key >= 0 ? Say(Occasion.RecommendsBack, best.Key, best.Value)
            : Say(Occasion.HasNoAnswer);
    }

    /// <summary>The pack's cards that were dealt, without those that lie in graves.</summary>
    private bool CountPack()
    {
        // After the end the whole pack that was dealt is counted, including those in graves, so
        // the open graves don't matter.
        if (IsOver)
            return tongue.Speak(Occasion.AnswersCount, new Remark(Topic.SmallTalk) { Number = my.Deck.Count(IsOfPack) }, urgent: true);
        // Unburied is asked once for each kind of card. Without Distinct, a kind dealt twice would
        // be added twice.
        var left = my.Deck.Distinct().Where(IsOfPack).Sum(my.Mind.Unburied);

        // a Cursed may have joined them, and without other killers somebody must have
        left += left <= 0 && !my.Deck.Any(static card => !IsOfPack(card) && RoleRule.Kills(RoleRule.Of(card).Gang)) ? 1 : 0;
        // The number is told only if all dead players' cards are open, because a hidden card could
        // be one of the pack and would make it too high.
        return !AreGravesOpen ? Say(Occasion.ExplainsCount) : tongue.Speak(Occasion.AnswersCount, new Remark(Topic.SmallTalk) { Number = left }, urgent: true);
    }

    /// <summary>
    /// Unknown is ruled out before its rule is looked up, so a missing role never counts as one of
    /// the pack.
    /// </summary>
    private static bool IsOfPack(RoleCode card) => card != RoleCode.Unknown && RoleRule.Of(card).Gang == GangCode.Zazovuda;

    /// <summary>Who has the most votes, now or in the last vote.</summary>
    private bool TellTally()
    {
        // On a tie another player is put before himself: with 3 votes each for him and for seat 2,
        // seat 2 is named. An empty tally gives 0 votes, which the next step takes as nobody
        // having voted.
        var (seat, votes) = my.Mind.Tally.OrderByDescending(static tally => tally.Votes).ThenBy(tally => tally.Seat == my.Seat.Index).FirstOrDefault((-1, 0));
        return votes == 0 ? Say(Occasion.AnswersNoVoters)
            : seat == my.Seat.Index ? Say(CauseOf(seat) == DeathCause.VillagersHang ? Occasion.TellsVerdict : Occasion.LeadsTally)
            : tongue.Speak(Occasion.TellsTally, new Remark(Topic.SmallTalk, seat) { Number = votes }, urgent: true);
    }

    /// <summary>Why the last vote has taken nobody, or not this player.</summary>
    private bool TellAcquittal(int seat, int asker)
    {
        var tally = my.Mind.Tally.OrderByDescending(static tally => tally.Votes).ToArray();
        // While the vote is still running there is no result to explain, and without any ballots
        // there is no leader, so tally[0] below needs this exit.
        if (my.Stage == Stage.Voting || tally.Length == 0)
            return TellTally();
        // The leader was hanged, so the question starts from a wrong belief and is answered with
        // his fate instead.
        if (tally[0].Seat is var leader && my.Lost.Any(death => death.Seat == leader && death.Cause == DeathCause.VillagersHang))
            return leader == my.Seat.Index ? Say(Occasion.TellsVerdict) : Say(leader == asker ? Occasion.TellsAskersVerdict : Occasion.AnswersHanged, leader);
        // This looks for somebody who turned away from the seat asked about, or from the leader if
        // none is given. The cast to a nullable seat turns an empty result into -1 rather than
        // seat 0.
        var turncoat = my.Mind.Turncoats.Where(other => other.Value == (seat >= 0 ? seat : leader) && other.Key != asker && other.Key != my.Seat.Index).Select(static other => (int?)other.Key).LastOrDefault() ?? -1;

        // his vote would have been the last one that was needed
        turncoat = (tally[0].Votes + 1) * 2 >= my.Mind.Alive.Count(static lives => lives) ? turncoat : -1;
        // A turncoat is blamed only if one more vote would have reached half of the living: with 8
        // alive, 3 votes suffice because 4 times 2 is 8, but 2 votes don't. Failing that, equal
        // votes at the top count as a tie, and anything else as too few.
        return tongue.Speak(turncoat >= 0 ? Occasion.TellsTurncoat : tally.Length > 1 && tally[1].Votes == tally[0].Votes ? Occasion.TellsTie : Occasion.TellsTooFew, new Remark(Topic.SmallTalk, turncoat) { Number = tally[0].Votes }, urgent: true);
    }

    /// <summary>
    /// His own seat is looked for before any name is given, so he speaks of his own vote instead of
    /// listing others. No more than two names are told, even if the list is longer.
    /// </summary>
    private bool TellVoters(int[] voters) => voters switch
    {
        [] => Say(Occasion.AnswersNoVoters),
        _ when voters.Contains(my.Seat.Index) => Say(Occasion.AnswersOwnVote),
        [var one] => Say(Occasion.AnswersVoter, one),
        [var one, var other, ..] => tongue.Speak(Occasion.AnswersVoters, new Remark(Topic.SmallTalk, one) { Other = other }, urgent: true),
    };

    /// <summary>Who has played best: somebody of the winners, rather one with a difficult card who has lived.</summary>
    private bool TellBest(int asker)
    {
        // False sorts before true, so living winners come first, and among them those with
        // something other than a plain Villager card. He never names himself.
        var best = my.Match.Seats.Where(seat => seat.Result == WinningStatus.Winner && seat.Index != my.Seat.Index).OrderBy(seat => !my.Mind.Alive[seat.Index]).ThenBy(static seat => seat.Role == RoleCode.Villager).FirstOrDefault();
        return best is null ? tongue.Part(urgent: true) : Say(best.Index == asker ? Occasion.PraisesAsker : Occasion.NamesBest, best.Index, best.Role);
    }

    /// <summary>What has decided the match: the end of a killer if the village has won, else of somebody whom it needed, and most of all of whom it has voted out itself.</summary>
    private bool TellTurn(int asker)
    {
        var seats = my.Match.Seats;
        var hasVillageWon = seats.Any(static seat => seat.Result == WinningStatus.Winner && RoleRule.Of(seat.Role).Gang == GangCode.Villager);
        // If the village has won, only dead killers qualify, otherwise only dead players who don't
        // kill. The best choice is sorted to the end: a vote outweighs the card, a special card a
        // plain one, and with equal rank the later death wins. After a defeat with a hanged
        // Villager, a bitten Seer and a hanged Bodyguard, it is the Bodyguard; without him it
        // would be the Villager.
        var turn = my.Lost.Select(static death => (death.Seat, IsVote: death.Cause == DeathCause.VillagersHang))
            .Where(death => death.Seat != asker && death.Seat != my.Seat.Index && !seats[death.Seat].Alive && RoleRule.Kills(RoleRule.Of(seats[death.Seat].Role).Gang) == hasVillageWon)
            .OrderBy(static death => death.IsVote).ThenBy(death => seats[death.Seat].Role != RoleCode.Villager)
            .Select(static death => death.Seat).LastOrDefault(-1);
        // A draw has no turning point, and sometimes no death fits, so tongue.Part speaks instead.
        // The check for a negative seat must also come before it is used as an index.
        return turn < 0 || my.Seat.Result == WinningStatus.Draw ? tongue.Part(urgent: true) : Say(Occasion.AnswersOutcome, turn, seats[turn].Role);
    }
}

/*
 * Turns a question, already sorted roughly into a kind, into a Remark that tells who shall answer
 * (To), whom it is about (Seat, Other) and which card, day or shade is meant. Understand tries its
 * rules in order and returns at the first that settles it: special sentences, Between for a choice
 * of two, Refine for the kind, then who is called, and at last a general Remark built from many
 * single checks. AboutStory is a second way in that needs no kind and gives null when nothing
 * fits. Seats count from 0, so -1 stands for nobody. Patterns without IgnoreCase are in small
 * letters and need such a text.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Understands what a question is about, and for whom it is.</summary>
internal sealed partial class Questions(Gist gist)
{
    /// <summary>What a thought asks that sounds like a kind of <paramref name="question"/>.</summary>
    public Remark Understand(Question question, Clause clause)
    {
        // text stays as it is, but seats is changed below: whoever is called at the end moves to
        // the front with At set to 0, and a question about a lie drops the names after the first.
        // clause.Seats keeps the order of the text, and the cut that is made for answer reads that
        // one.
        var (text, seats) = (clause.Text, clause.Seats);

        // "Isolde, are you the Witch, or is Petra?" is for Isolde, and about her card
        if (clause.Role != default && clause.Has("You") && clause.Has("Or") && seats is [{ At: 0, Seat: var asked }, _])
            return new Remark(Topic.Asks, asked) { Question = Question.OwnRole, To = asked };
        // "Petra, why didn't you use your poison?"
        if (WhyUnused().IsMatch(text))
            return new Remark(Topic.Asks) { Question = Question.Power, To = seats is [{ At: 0, Seat: var witch }, ..] ? witch : -1, Wish = RoleCode.Witch, IsAboutRest = true, IsAboutWord = true };

        // "do you mean Bram or me?" lets nobody choose
        if (question == Question.Meant && clause.Choice() is not null)
            return new Remark(Topic.Asks) { Question = question, To = clause.Seats is [{ At: 0, Seat: var speaker }, ..] ? speaker : -1 };
        // This has to come before Refine, which turns WhichToTrust into Trust and WhichToDoubt
        // into Suspect, so that Between could no longer tell by the kind that two are to choose
        // from. It also has to come after the rule for Meant, or "do you mean Bram or me?" would
        // become a choice of whom to trust.
        if (Between(question, clause) is { } choice)
            return choice;
        // From here on the kind is the refined one, while the rules above saw it as it came in.
        // WhyUnused in particular is asked earlier, because "why didn't you use your poison?" also
        // fits WhyStruck, by which Refine makes a plain Why of a Power question.
        question = Refine(question, clause);

        // "why did you look at Bram?", but "why did you cough?" asks for nothing that he has against anybody
        if (question is Question.None or Question.Why && WhyYou().IsMatch(text))
            question = IsOfMatch(clause) || clause.Has("Me") || seats.Length > 1 || WhyThat().IsMatch(text) ? Question.Why : Question.Meant;

        // "Nell, do you trust Hob?" is for Nell, and about Hob; "Nell, do you trust me?" is about the asker, and "do you agree with Nell?" is about her
        if (CallsLast(clause))
        {
            // "what now, Nell?" isn't about her
            if (seats is [var nell] && question is Question.Opinion or Question.None && gist.Of(clause.Without(nell)).Kind is { Topic: Topic.Asks, Question: not Question.None } plain)
                question = plain.Question == Question.Opinion && !clause.Has("Me") && !clause.Has("Pronoun") ? Question.Suspect : plain.Question;

            // "why did you vote for Hob, Nell?" calls her as "Nell, why did you vote for Hob?" does
            seats = [seats[^1] with { At = 0 }, .. seats[..^1]];
        }

        // so does "hey Hob, why me?", but "Hob says he's the Seer, do you believe him?" doesn't
        var isCalled = seats is [var first, ..] && clause.BeginsWith(first) && !(clause.Has("Pronoun") && clause.Words.Begins(text[first.End..].TrimStart(), "Says"));
        // For now this is the first name, even if he is just called. In "Nell, do you trust Hob?"
        // it is Nell until the steps near the end put her into to and take Hob from seats[1].
        // Without a name it is -1, since 0 is a real seat.
        var seat = seats is [{ Seat: var named }, ..] ? named : -1;

        // "can you vouch for Bram?", but not "who do you trust Bram"
        if (question == Question.Trust && seats.Length > (isCalled ? 1 : 0) && !(clause.Has("Who") && clause.Has("You")))
            question = Question.Opinion;

        // "Bram, why did Ada vote for you?" and "Bram, do you know why Ada is so quiet?" only she could tell
        if (isCalled && seats is [_, { At: > 0 } third, ..] && AsksFor(text[..third.At], text[third.End..]))
            return new Remark(Topic.Asks, third.Seat) { Question = Question.Motive, To = seat };

        // and "why did Ada vote for me?", too
        if (!isCalled && question is Question.Why or Question.Opinion && seats is [{ At: > 0 } doer, ..] && (seats.Length > 1 || clause.Has("Me")) && !text[..doer.At].EndsWith("would ", StringComparison.Ordinal) && AsksFor(text[..doer.At], text[doer.End..]))
            return new Remark(Topic.Asks, doer.Seat) { Question = Question.Motive, Other = seats.Length > 1 ? seats[1].Seat : clause.Speaker, IsAboutVerdict = clause.Has("Voted") };

        // "Bram, are you taller than Ada?" only he could tell
        if (question == Question.None && isCalled && seats.Length > 1 && WhatYou().IsMatch(text) && !clause.Has("Looked"))
            return new Remark(Topic.Asks, seat) { To = seat };

        // "who's with me voting Bram?" asks for votes, not for a name
        if (question is Question.Vote or Question.Voters && !isCalled && seats.Length == 1 && clause.Has("WithMe") && !text.Contains("voted", StringComparison.Ordinal))
            return new Remark(Topic.CallsForVote, seat);

        // "who voted together with Bram?"
        if (WhoVotedWith().Match(text) is { Success: true } alike && seats.FirstOrDefault(named => named.At == alike.Index + alike.Length, new Named(-1, 0, 0)) is { Seat: >= 0 } model)
            return new Remark(Topic.Asks, model.Seat) { Question = Question.Voters, To = isCalled && seat != model.Seat ? seat : -1, IsAboutVerdict = true };

        // "Bram, why do they suspect you?" is more than who it was
        if (isCalled && seats.Length == 1 && WhyAgainstYou().IsMatch(text))
            return new Remark(Topic.Asks, seat) { Question = Question.Guilt, To = seat };

        // "Bram, who voted for you?", "Bram, who accused you?", "Bram, do you know who voted for me?"
        if (Against().Match(text) is { Success: true } deed)
        {
            // "me" and "us" point back at whoever asks, so the remark is about clause.Speaker;
            // "you" points at whoever is called. The pattern takes "me" in its wordings about
            // votes alone, so "who accused me?" doesn't come here and is left to isAboutAsker
            // below.
            var isAsker = deed.Groups["whom"].Value is "me" or "us";
            // "Bram, who voted for me?" gives the asker as Seat and Bram as To. "Bram, who voted
            // for you?" gives Bram as both. "Who voted for you?" names nobody, so both are -1, and
            // OfYou is set to say that the "you" is still open. The group "vote" decides between
            // Voters and Accusers.
            return new Remark(Topic.Asks, isAsker ? clause.Speaker : isCalled ? seat : -1) { Question = deed.Groups["vote"].Success ? Question.Voters : Question.Accusers, To = isCalled ? seat : -1, OfYou = isAsker || isCalled ? null : Topic.Asks, Other = seats.Length > 1 ? seats[1].Seat : -1 };
        }

        // AboutVote tells a ballot of one player from the list of those who voted for him, by
        // where the names stand around the verb. When it gives null, as for "who voted for Bram?",
        // the kind stays Voters, and Bram stays Seat down to the last return.
        if (question == Question.Voters && AboutVote(clause, seats, isCalled) is { } ballot)
            return ballot;

        // "Bram, why did the Witch vote for you?" is up to the Witch
        if (question == Question.Why && isCalled && clause.Words.Find(text, "Voted") is { } vote && text[..vote.At] is var before && !clause.Words.Has(before, "You") && (clause.Words.RoleIn(before) != default || seats.Skip(1).Any(other => other.At > 0 && other.End <= vote.At)))
            return new Remark(Topic.Asks, seats.Length > 1 ? seats[1].Seat : seat) { Question = seats.Length > 1 ? Question.Motive : Question.None, To = seat };

        // Somebody is asked about another one only when two are named, and the first is either
        // called or parted from the second by a comma. With a single name this stays -1 even if he
        // is called; the chain of conditions before the last return then moves him from seat to to
        // for the kinds that need it.
        var to = seats.Length > 1 && (isCalled || text[..seats[1].At].Contains(',')) ? seat : -1;
        // The finer kinds of Why are worked out this late because the rules for Motive above look
        // for a plain Why. WhoAndWhy is tried before RefineWhy, which knows nothing of the wish
        // for a name as well. The case of Guilt needs to, and so has to follow the line that sets
        // it.
        question = question == Question.Why && WhoAndWhy().IsMatch(text) ? Question.SuspectAndWhy : question == Question.Why ? RefineWhy(clause)

            // "Bram, did Ada tell the truth?"
            : question == Question.Guilt && to >= 0 && !clause.Has("You") ? Question.Opinion
            : question;

        // "Percy, why did you say that Ulf was lying?" is about Ulf
        if (question == Question.WhyLied && isCalled && seats.Length > 1)
            question = Question.Why;

        // "Ulf, why did you lie about being the Witch?" names no second player
        if (question == Question.WhyLied)
            seats = seats[..Math.Min(1, seats.Length)];

        // "Vera, did you see anyone at Nell's house?" asks for nothing that Nell could tell
        if (isCalled && seats.Length > 1 && question == Question.Seen && clause.Has("You") && !clause.Has("Looked"))
            return new Remark(Topic.Asks, seat) { Question = Question.Seen, To = seat };

        // "Percy, did Midge say anything to you?"
        if (isCalled && seats.Length > 1 && question == Question.Silence && HasSaid().IsMatch(text))
            question = Question.Finding;

        // "Percy, what did Midge say?", but "Percy, have you looked at Midge?"
        if (isCalled && seats.Length > 1 && (question is Question.Meant or Question.Seen or Question.Finding || (question != Question.Why && clause.Has("Looked") && HasDone().IsMatch(text))))
            question = question != Question.Meant && (clause.Has("You") || clause.IsThai) && clause.Has("Looked") ? Question.Checked : Question.Finding;

        // "whom did Bram look at?" he can tell best
        if (question == Question.Finding && !isCalled && seats is [{ At: > 0 } looker] && clause.Words.Find(text[looker.End..], "Looked") is { } look && (clause.Words.Ends(text[..looker.At].TrimEnd(), "Did") || clause.Words.Has(text[(looker.End + look.End)..], "Who")))
            question = Question.Seen;
        // "Where do you live?" comes in as Life, as a question about his trade does. Once it is
        // House, the next step looks for no yes or no, since that is left to None, Life and Taste.
        if (question == Question.Life && OfHouse().IsMatch(text))
            question = Question.House;
        // A yes or no is looked for when the kind is None, Life or Taste and no further player, no
        // card and no talk of evil, doubt, votes or looks is in it. The called name is cut out
        // first, because AboutHimself is tied to the beginning of the text: "Bram, do you like
        // cake?" becomes "do you like cake?", whose group Likes gives Occasion.Likes.
        var answer = question is not (Question.None or Question.Life or Question.Taste) || seats.Length > (isCalled ? 1 : 0) || clause.Role != default || new[] { "Evil", "Doubt", "Vote", "Looked" }.Any(clause.Has) ? null : YesOrNo(AboutHimself(), isCalled ? clause.Without(clause.Seats.First(named => named.Seat == seat)).Text.Trim(' ', ',') : text);
        var isAboutAsker = ((clause.Has("Me") && !(question == Question.Power && clause.Has("Who"))) || (question == Question.Opinion && MyCard().IsMatch(text)) || (question == Question.Accusers && IAm().IsMatch(text)) || (question == Question.Ballot && DidIVote().IsMatch(text)) || (question is Question.OwnDeath or Question.Why && OfOwnDeath().IsMatch(text))) && (seats.Length == 0 || (isCalled && seats.Length == 1));
        // "Witch, do you still have poison?" asks what is left and not for a deed. It changes how
        // Wish is found below: a word for poison gives the Witch, and without one Wish stays at
        // its default, while WishIn isn't asked at all.
        var isAboutRest = question == Question.Power && IsLeft().IsMatch(text);
        // One name that is called, together with a pronoun, means that the pronoun stands for
        // somebody else. The name then goes to to and seat becomes -1, which leaves open who "him"
        // is. The asker has to be ruled out first, as he would be the subject himself.
        var isAboutHim = question == Question.Opinion && isCalled && seats.Length == 1 && !isAboutAsker && clause.Has("Pronoun");
        // A single called name in an opinion can mean that he is judged, or that he is asked
        // something. YouThink makes it a question for his suspect, and a comma after the name one
        // about his guilt. WhatAbout is tried before the comma, or "Bram, what about the cake?"
        // would ask whether Bram is guilty. Without any of these signs it stays an opinion about
        // him.
        if (question == Question.Opinion && isCalled && seats is [var caught] && !isAboutAsker && !isAboutHim)
        {
            // "Bram, you've been quiet, what do you think?", "Bram, is that true?", "Isolde, nice teeth... should we worry?"
            question = clause.Has("YouThink") ? Question.Suspect

                // "Bram what about the cake?"
                : WhatAbout().IsMatch(text[caught.Length..]) ? Question.None
                : caught.Length < text.Length && text[caught.Length] == ',' ? Question.Guilt
                : question;
        }

        // "Bram, do you believe him?" is about whoever was named before, and "Bram do you believe the Seer" isn't about Bram, either
        if (isAboutHim || (question == Question.Opinion && isCalled && seats.Length == 1 && !isAboutAsker && clause.Role != default && DoYou().IsMatch(text[seats[0].End..])))
            (to, seat) = (seat, -1);
        else if (isAboutAsker && question is Question.Opinion or Question.Voters or Question.Accusers or Question.Defenders or Question.Living)
            (to, seat) = (seat, clause.Speaker);
        else if (seats is [var only] && (question == Question.Agreement ? isCalled || !(text[only.End..].Any(char.IsLetter) || AgreesOn().IsMatch(text[..only.At])) : isCalled && question is Question.Why or Question.Proof or Question.WhyLied or Question.WhyClaimed or Question.WhyNot or Question.WhyNotSaved or Question.WhoHasRole or Question.OtherSuspect or Question.WhoDied or Question.Protected or Question.Finding or Question.Acquittal or Question.Undecided))
            (to, seat) = (seat, question == Question.Why ? seat : -1);
        else if (to >= 0 && seats.Length > 1 && (question != Question.Ballot || clause.Has("Who")))
            seat = seats[1].Seat;
        // The card depends on the kind: a finding takes it from Teller, a reason for looking
        // belongs to the Seer, and the listed kinds take that of the clause, or for Power the one
        // from FirstCard. Number changes its meaning as well. "Who did you vote for on day 2?"
        // gives 2 and "yesterday" gives -1, but for Voters 1 stands for "how many votes", and for
        // Dealt 2 comes from Several. Its conditions are tried in order, so a day that is named
        // wins over "first".
        return new Remark(Topic.Asks, seat, question == Question.Finding ? Teller(clause) : question == Question.Why && WhyLooked().IsMatch(text) ? RoleCode.Seer : question is Question.WhoHasRole or Question.OwnRole or Question.Dealt or Question.Card or Question.Power or Question.Guard or Question.Fallen or Question.Killers or Question.Faction or Question.Itself or Question.Repeats or Question.Meaning && clause.Role != default ? question == Question.Power ? FirstCard(clause) : clause.Role : question == Question.Fallen && clause.Has("Many") ? RoleCode.Zazovuda : RoleCode.Unknown)
        {
            Question = question,
            To = to,
            Other = question == Question.Checked && isCalled && seats.Length > 2 ? seats[2].Seat : -1,
            Words = question == Question.Meaning ? text : "",
            Mentions = question == Question.Meaning ? clause.Words.FindRoles(text).Select(static card => card.Role).FirstOrDefault(card => card != clause.Role, RoleCode.Unknown) : RoleCode.Unknown,
            Number = question is Question.Ballot or Question.Undecided or Question.Power or Question.Seen or Question.Finding && DayIn(text) is not 0 and var day ? day : question == Question.Voters && text.Contains("how many votes", StringComparison.Ordinal) ? 1 : question == Question.Dealt && clause.Has("Several") ? 2 : question == Question.Prey && LastNight().IsMatch(text) ? -1 : question is Question.WhoDied or Question.Card or Question.Power or Question.Seen or Question.Finding or Question.Prey && First().IsMatch(text) ? 1 : 0,
            IsAboutAsker = isAboutAsker,
            IsAboutVictim = question == Question.Killers ? Slain().IsMatch(text) : question == Question.WhoDied && Eaten().IsMatch(text),
            IsAdvice = ShouldI().IsMatch(text),
            Wish = isAboutRest ? OfPoison().IsMatch(text) ? RoleCode.Witch : default : question == Question.Power && (isAboutAsker || seat != to) && !clause.Has("Who") && !HasDone().IsMatch(text) ? WishIn(text) : question == Question.Trust && ShouldI().IsMatch(text) && OfGuard().IsMatch(text) ? RoleCode.Bodyguard : default,
            IsAboutRest = isAboutRest,
            IsForAnother = question is Question.Seen or Question.Finding && (clause.Has("Else") || AnotherOne().IsMatch(text)),
            Answer = answer,
            IsPersonal = question == Question.None && WhatYou().IsMatch(text) && !IsOfMatch(clause),

            // "Percy, why do you believe Midge?"
            // and "do you believe her, or do you suspect her?" wants no reason
            IsAboutTrust = (question == Question.Opinion && !isAboutAsker && EitherWay().IsMatch(text)) || (question == Question.Guilt && TrustsYou().IsMatch(text)) || (question == Question.Proof && (TrustsYou().IsMatch(text) || OfYourself().IsMatch(text) || clause.NamesVillager)) || (question == Question.Why && ((clause.Has("Defends") && clause.Has("You")) || (clause.Has("Trust") && !clause.Has("Not") && !clause.Has("Doubt")))),
            IsAboutWord = (question == Question.Taste && OfCards().IsMatch(text)) || (question == Question.Opinion && HasNoticed().IsMatch(text)) || (question == Question.Checked && clause.Has("You") && seats.Length > 1) || (question == Question.Power && (IsRetold(clause) || HasDone().IsMatch(text))) || (question == Question.Protected && clause.Has("You")) || (question == Question.Health && OfSleep().IsMatch(text)) || (question == Question.Life && OfTrade().IsMatch(text)) || (question == Question.Why && WhyStruck().IsMatch(text)) || (question is Question.Why or Question.Voters or Question.Accusers && clause.Has("You") && (question == Question.Why || !clause.Has("Who"))) || (question == Question.WhoHasRole && clause.Has("Claimed")),
            IsAboutVerdict = (question == Question.Undecided && HeldBack().IsMatch(text)) || (question == Question.Card && (seat < 0 || (isCalled && seats.Length == 1 && clause.Has("Who"))) && (clause.Has("Vote") || clause.Has("Voted"))) || (question is Question.Why or Question.SuspectAndWhy && YourVote().IsMatch(text)),
        };
    }

    /// <summary>
    /// Together with ShouldI it turns a question of trust into one for somebody worth protecting,
    /// and sets Wish to Bodyguard. As in the patterns below, the Thai words stand outside the \b
    /// marks: Thai is written without blanks between words, so there is often no word border to
    /// find.
    /// </summary>
    [GeneratedRegex(@"\b(?:protect|guard|save|heal|rescue|watch over|bảo vệ|cứu|canh|bao ve|cuu)\b|ปกป้อง|คุ้ม|ช่วย|กันใคร", RegexOptions.CultureInvariant)]
    private static partial Regex OfGuard();

    /// <summary>
    /// Decides isAboutRest. "Left" may be missing: "do you have any poison?" matches as well as
    /// "any bullets left?", and so does a bare "still have", whatever follows it. Understand asks
    /// for this in Power questions alone, so "do you still have doubts?" does no harm under another
    /// kind.
    /// </summary>
    [GeneratedRegex(@"\b(?:still (?:have|got)|(?:have|got) .*\bleft|any (?:more )?(?:potions?|poison|bullets?|shots?)(?: left)?|còn)\b|ยังมี|เหลือ", RegexOptions.CultureInvariant)]
    private static partial Regex IsLeft();

    /// <summary>
    /// Needs a "why" with a "not" and then either a verb of using with the potion, as in "use your
    /// poison", or poisoning with "any" or "some", as in "why haven't you poisoned anyone?". One
    /// word may stand between "you" and the verb. A named victim doesn't fit, so "why didn't you
    /// poison Ada?" goes on to the later rules.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:(?:didn'?t|haven'?t|don'?t) (?:you|u)|(?:did|have|do) (?:you|u) (?:not|never))(?: \w+)? (?:(?:use[d]?|throw|thrown|spen[dt]) (?:\w+ )?(?:poison|potion)|poison(?:ed)? (?:any|some))|\bsao (?:bạn |cậu )?(?:không|chưa) (?:dùng|xài|ném) (?:thuốc|bình)|ทำไม(?:เธอ|คุณ)?(?:ถึง)?(?:ยัง)?ไม่(?:ได้)?ใช้ยา", RegexOptions.CultureInvariant)]
    private static partial Regex WhyUnused();

    /// <summary>
    /// English has no closing \b, so that "poisons" and "poisoned" fit too. It is asked when
    /// something is left: with poison the Witch becomes Wish, while "any potions left?" alone names
    /// no card.
    /// </summary>
    [GeneratedRegex(@"\bpoison|\bđộc\b|พิษ", RegexOptions.CultureInvariant)]
    private static partial Regex OfPoison();

    /// <summary>
    /// Turns a call to the Seer into a question for his finding. The words don't tell who shall
    /// help whom, so Refine also asks FirstCard whether the Seer is the one spoken to, which keeps
    /// a plea to save him out.
    /// </summary>
    [GeneratedRegex(@"\b(?:help|save|giúp|cứu)\b|ช่วย", RegexOptions.CultureInvariant)]
    private static partial Regex Helps();

    /// <summary>
    /// Marks a question of taste as one about the cards of the match by setting IsAboutWord, so
    /// that "what's your favourite role?" differs from one about food or colours.
    /// </summary>
    [GeneratedRegex(@"\b(?:role|card|character|vai)s?\b|บท", RegexOptions.CultureInvariant)]
    private static partial Regex OfCards();

    /// <summary>Whether somebody's own reasons are asked for who is named between two texts: "why did" him "vote for me?", but not "why" him "though?"</summary>
    private static bool AsksFor(string before, string after) => WhyHe().Match(before) is { Success: true } why && !OfHim().IsMatch(after) && (why.Groups["does"].Success || Acts().IsMatch(after));

    /// <summary>"Bodyguard, stay with the Seer" is for the Bodyguard.</summary>
    private static RoleCode FirstCard(Clause clause)
    {
        // Of two hits that begin at the same place the longer one wins: if both start at 0 and end
        // at 4 and 10, the one that ends at 10 is taken. First would throw if the text named no
        // card, so callers have to make sure that clause.Role is set before they call, as the
        // three of them do.
        var (role, name) = clause.Words.FindRoles(clause.Text).OrderBy(static card => card.Name.At).ThenByDescending(static card => card.Name.End).First();

        // "please save the Seer" is for whoever can
        return clause.Words.Has(clause.Text[..name.At], "Leave") ? RoleCode.Unknown : role;
    }

    /// <summary>Which card of the village has something to tell: "did the Seer find the wolf?"</summary>
    private static RoleCode Teller(Clause clause) => clause.Role != default && FirstCard(clause) is var card && Clause.IsOfVillage(card) && card != RoleCode.Villager ? card : RoleCode.Unknown;

    /// <summary>Whether it asks what whoever has a card has done, without speaking to him.</summary>
    private static bool IsRetold(Clause clause) => clause.Role != default && clause.Seats.Length == 0 && !clause.Has("You") && !clause.Has("Me") && !clause.Words.NamesCard(clause.Text, 1);

    /// <summary>Whose power "will you poison Ada tonight?" and "can you protect me?" ask for; the default for nobody's.</summary>
    private static RoleCode WishIn(string text) => Wished().Match(text) is not { Success: true } wish ? default
        : wish.Groups["harm"].Success ? RoleCode.Witch : wish.Groups["shot"].Success ? RoleCode.Gunner : wish.Groups["look"].Success ? RoleCode.Seer : RoleCode.Bodyguard;

    /// <summary>
    /// Whoever is asked for follows from the group that matched, and none of them means protection,
    /// which WishIn gives to the Bodyguard. "Will you poison Ada tonight?" fills harm, "can you
    /// protect me?" fills nothing. The verb has to follow a request such as "can you", or begin the
    /// text or a part after a comma, so "did you poison Ada?" is no wish.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?:will|would|can|could|please|pls) (?:you |u )?(?:please |pls |maybe |also )?|(?:^|, ))(?:(?<harm>poison)|(?<shot>shoot)|(?<look>look at|check|investigate)|protect|guard|save|heal)\b|(?<shot>\bbắn\b|ยิง)", RegexOptions.CultureInvariant)]
    private static partial Regex Wished();

    /// <summary>The day that a question names, as in "who did you vote for on day 1?"; -1 for yesterday, and 0 for none.</summary>
    private static int DayIn(string text) => Day().Match(text) is not { Success: true } day ? 0
        : day.Groups["number"].Success ? int.Parse(day.Groups["number"].Value, CultureInfo.InvariantCulture)
        : day.Groups["second"].Success ? 2
        : day.Groups["third"].Success ? 3
        : day.Groups["before"].Success ? -1 : 1;

    /// <summary>"Who do you believe, me or Hilda?"; null when nobody is to choose.</summary>
    private static Remark? Between(Question question, Clause clause)
    {
        // "did you look at Bram or Ada?" lets nobody choose
        if (clause.Has("Looked") && HasDone().IsMatch(clause.Text))
            return null;

        // "Bram, why did you vote for Ada or Ned?" wants the reason for the one for whom he did
        if (clause.Text.Contains("why", StringComparison.Ordinal) && YourVote().IsMatch(clause.Text) && clause.Choice() is var (one, two) && one != clause.Speaker && two != clause.Speaker)
            return new Remark(Topic.Asks, one) { Other = two, Question = Question.Why, To = clause.Seats is [{ At: 0 } asked, ..] && asked.Seat != one ? asked.Seat : -1, IsAboutWord = true, IsAboutVerdict = true };
        // For these two kinds it is already known that somebody shall choose. Choice is told so,
        // and two names are then enough even if it finds no "or" between them.
        var isBetween = question is Question.WhichToTrust or Question.WhichToDoubt;
        // Choice goes first because it can also give the asker as one of the two, as in "me or
        // Hilda?", where just one name stands in the text. The fallback takes exactly two names in
        // their order. With neither there is nothing to choose, and Understand goes on with its
        // other rules.
        if ((clause.Choice(isBetween) ?? (isBetween && clause.Seats is [var former, var latter] ? (former.Seat, latter.Seat) : null)) is not var (first, second))
            return null;
        // Tells whether the choice is for the worse or the better one. Talk of voting counts as
        // doubt unless a "not" goes with it, so "shall we vote for Ada or Ned?" asks whom to
        // doubt. Where no sign of doubt is found, it is taken as a question of trust.
        var doubts = question is Question.WhichToDoubt or Question.Suspect or Question.Vote or Question.Guilt || (clause.Has("Vote") && !clause.Has("Not"));
        // A name at the very start is the one asked if he is not among the two. In "Bram, is it
        // you or Ada?" he is, and then YouOr has to confirm that he is spoken to. In "Bram or
        // Ada?" To stays -1, since Bram is just one of the answers.
        return new Remark(Topic.Asks, first)
        {
            Other = second,
            Question = doubts ? Question.WhichToDoubt : Question.WhichToTrust,
            To = clause.Seats is [{ At: 0, Seat: var called }, ..] && ((called != first && called != second) || YouOr().IsMatch(clause.Text)) ? called : -1,
        };
    }

    /// <summary>Single words tell apart what sounds alike.</summary>
    private static Question Refine(Question question, Clause clause)
    {
        // These are the names as they stand in the text, before Understand moves a called one to
        // the front. role is the default when the clause names no card, so rules that look up
        // RoleRule check for that, or stand behind a rule that has already caught it.
        var (text, seats, role) = (clause.Text, clause.Seats, clause.Role);
        // Whether a card is asked about in general, as in "can the Seer see wolves?". With a
        // player in the sentence, the same words are about him, so several rules below apply only
        // without a name.
        var isNameless = seats.Length == 0;
        // The first arm that fits wins, and its result isn't refined again: an OwnRole that comes
        // from Guilt doesn't go on to become WhoHasRole. Order matters for arms that share a kind.
        // WhoHasRole without a card has to be settled before its later arms look at role, and the
        // bare arms for WhichToTrust and WhichToDoubt stand last, because an arm with a condition
        // on the same kind would otherwise be out of reach.
        return question switch
        {
            // "why did you poison me?" asks for more than who it was
            Question.Power when WhyStruck().IsMatch(text) => Question.Why,

            // "how long does a match take?" asks for no rules
            Question.Goal when HowLong().IsMatch(text) => Question.Length,

            // "Seer, please help!" needs what he knows
            Question.Power when role == RoleCode.Seer && isNameless && Helps().IsMatch(text) && FirstCard(clause) == RoleCode.Seer => Question.Finding,

            // "whom do you suspect besides Bram?"
            Question.Suspect or Question.Killers or Question.Vote when !isNameless && Besides().IsMatch(text) => Question.OtherSuspect,

            // "are you the Witch?", "are you a killer?", "who is the killer?", "Seer, what did you see?"
            Question.Guilt when clause.NamesVillager => Question.OwnRole,
            Question.OwnRole when role != default && !clause.NamesVillager => Question.Guilt,
            Question.Killers when role != default && !RoleRule.Kills(RoleRule.Of(role).Gang) && !Slain().IsMatch(text) => role == RoleCode.Villager ? Question.Trust : Question.WhoHasRole,
            Question.None or Question.Voters or Question.Vote or Question.Suspect or Question.WhoDied or Question.Card when clause.Has("YourVote") || MyVote().IsMatch(text) => Question.Ballot,
            Question.Vote when DayIn(text) != 0 => Question.Ballot,
            Question.Vote or Question.None when HasVoted().IsMatch(text) => Question.Ballot,
            Question.None or Question.Opinion or Question.Agreement when clause.Has("Sure") => Question.Why,
            Question.OwnRole or Question.Help or Question.None or Question.Opinion when clause.Has("MyRole") => Question.Advice,
            Question.None or Question.Opinion or Question.Voters or Question.WhoDied or Question.Guilt when clause.Has("BitMe") => Question.Killers,
            Question.Help or Question.Voting or Question.None or Question.Time when clause.Has("Dead") => Question.Afterlife,
            // "I'm the Witch, what do I do?"
            Question.Help when clause.NamesVillager && role != RoleCode.Villager => Question.Meaning,
            Question.Meant when seats is [{ At: > 0 } quoted] && !clause.IsThai && text[quoted.End..].Any(char.IsLetter) => Question.None,
            Question.Trust or Question.WhichToTrust when role != RoleCode.Villager && clause.NamesVillager && isNameless && !clause.Has("Trust") => Question.WhoHasRole,
            Question.OwnRole when role != default && role != RoleCode.Villager && clause.NamesVillager && isNameless && !clause.Has("You") => Question.WhoHasRole,
            Question.WhoHasRole when role == default => clause.Has("Claimed") ? question : Question.OwnRole,
            Question.WhoHasRole when role == RoleCode.Villager => Question.Trust,
            Question.Dealt when role == default => Question.Meaning,

            // "can the Seer see wolves?"
            Question.None when role != default && isNameless && OfCard().IsMatch(text) => Question.Meaning,
            Question.WhoHasRole when !clause.NamesVillager && RoleRule.Kills(RoleRule.Of(role).Gang) => Question.Killers,
            Question.Count when clause.NamesVillager => role == RoleCode.Villager ? Question.Players : Question.Dealt,
            Question.Living when !isNameless && clause.Has("You") => Question.Silence,
            Question.Living when role != default && role != RoleCode.Villager && isNameless => Question.Card,
            Question.WhoHasRole when !isNameless && clause.Has("You") && !clause.Has("YouThink") => Question.OwnRole,
            Question.Seen when role != default && isNameless => Question.Finding,
            Question.Trust when clause.Has("Not") && clause.Has("Trust") && !clause.Has("Doubt") => Question.Suspect,
            Question.WhichToTrust => Question.Trust,
            Question.WhichToDoubt => Question.Suspect,
            _ => question,
        };
    }

    /// <summary>What exactly somebody shall give a reason for: "why didn't you vote for Wen?", "why did you lie about being the Witch?", "why didn't you save Cornelius?"</summary>
    private static Question RefineWhy(Clause clause) => clause.Has("WhyNot") ? Question.WhyNot
        : TrustsYou().IsMatch(clause.Text) ? Question.Proof
        : clause.Has("Lied") && clause.Has("You") ? Question.WhyLied
        : clause.Has("NotSaved") ? Question.WhyNotSaved
        : clause.Has("Claimed") && clause.Has("You") && !OwnClaim().IsMatch(clause.Text) ? Question.WhyClaimed
        : Question.Why;

    /// <summary>Whether a question ends in the name of whoever it is for.</summary>
    private static bool CallsLast(Clause clause)
    {
        // Understand calls this before it moves anybody, so At and End are true places in the text
        // here and can be used to cut it.
        var (text, seats) = (clause.Text, clause.Seats);
        // The last name has to end the text, with no letter or digit behind it. It is no call if
        // the first of two names is already called by a comma or by words such as "do you", or if
        // the words before it make it the subject, as in "is it Bram?". What is left needs
        // EndsInCall, or two names with nothing but blanks between them: in "why did you vote for
        // Hob Nell?" Hob is voted for and Nell is called.
        return seats.Length > 0 && !(seats is [{ At: 0 } called, _] && (text[called.End..].StartsWith(',') || AsksHim().IsMatch(text[called.End..]))) && !IsIt().IsMatch(text[..seats[^1].At]) && !AllAgainst().IsMatch(text[..seats[^1].At]) && !text[seats[^1].End..].Any(char.IsLetterOrDigit)
            && (clause.EndsInCall(seats[^1]) || (seats is [{ At: > 0 } about, var caller] && text[about.End..caller.At].Trim().Length == 0));
    }

    /// <summary>"Bram, who did you want to look at next?", "has anybody looked at Bram?", "Bram, did you really dance with a goose?"; null when it is none of them.</summary>
    public static Remark? AboutStory(Clause clause)
    {
        // A name at the beginning counts before one at the end, and -1 means that nobody is
        // called. The rules below use it as To, and skip this seat when they look for the player
        // whom the question is about.
        var called = clause.Seats is [var first, ..] && clause.BeginsWith(first) ? first.Seat : clause.Seats is [.., var last] && clause.EndsInCall(last) ? last.Seat : -1;
        if (Contracted().IsMatch(clause.Text))
            return new Remark(Topic.Asks, Role: clause.Role == RoleCode.HeadHunter ? clause.Role : RoleCode.Unknown) { Question = Question.Contract, To = called };

        // "who didn't vote for Bram?"
        if (clause.Seats.FirstOrDefault(named => HasSpared().IsMatch(clause.Text[..named.At]), new Named(-1, 0, 0)) is { Seat: >= 0 } spared)
            return new Remark(Topic.Asks, spared.Seat) { Question = Question.Undecided, To = called };

        // "Bram, which card did I claim?"
        if (OwnWord().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.Self, To = called, IsAboutWord = true };

        // "what's your favourite colour?", "which language do we speak here?", "why did you send me a rose?"
        if (Trifle().Match(clause.Text) is { Success: true } trifle)
            return new Remark(Topic.Asks) { Question = trifle.Groups["colour"].Success ? Question.Colour : trifle.Groups["language"].Success ? Question.Language : Question.GiftReason, To = called };

        // "do we get tea?", "I don't bite", "what's your secret?"
        var plain = clause.Seats.FirstOrDefault(named => named.Seat == called, new Named(-1, 0, 0)) is { Seat: >= 0 } hearer ? clause.Text.Remove(hearer.At, hearer.Length).Trim(' ', ',') : clause.Text;
        // The name of the matching group is the name of the Question, so a new group in Banter
        // with a capital needs a member of the same name, or Enum.Parse throws. Groups in small
        // letters and the numbered group 0 are passed over. If nobody was found to be called, a
        // name that ends the text, apart from blanks and marks, is taken for him: "who wants tea
        // Bram?" goes to Bram.
        if (Banter().Match(plain) is { Success: true } banter)
            return new Remark(Topic.Asks) { Question = Enum.Parse<Question>(Banter().GetGroupNames().First(name => char.IsUpper(name[0]) && banter.Groups[name].Success)), To = called < 0 && clause.Seats is [.., var ending] && ending.End == clause.Text.TrimEnd(' ', '!', '?', '.').Length ? ending.Seat : called };

        // "does your donkey bite?"
        if (clause.Seats.Length <= (called < 0 ? 0 : 1) && clause.Role == default && IsAboutHisThing().IsMatch(plain))
            return new Remark(Topic.Asks) { To = called, Answer = Occasion.IsSo };

        // "bạn thích hoa không?", "can you teach me to whistle?"
        if (clause.Seats.Length <= (called < 0 ? 0 : 1) && clause.Role == default && YesOrNo(AsksHimself(), plain) is { } answer)
            return new Remark(Topic.Asks) { To = called, Answer = answer };

        // "Bram, lion or king?"
        if (EitherThing().Match(plain) is { Success: true } things && !IsOfMatch(clause) && clause.Seats.Length <= (called < 0 ? 0 : 1))
            return new Remark(Topic.Asks) { Question = Question.Taste, To = called, Words = $"{things.Groups["one"].Value}/{things.Groups["other"].Value}" };

        // "is that umbrella against the rain or against the wolves?"
        if (clause.Seats.Length <= (called < 0 ? 0 : 1) && EitherPurpose().Match(plain) is { Success: true } purpose)
            return new Remark(Topic.Asks) { Question = Question.Taste, To = called, Words = $"{purpose.Groups["one"].Value}/{purpose.Groups["other"].Value}".Replace("zazovuda", "Zazovuda") };

        // "why didn't you protect yourself?"
        if (WhyNotYourself().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.WhyNotSaved, To = called, IsAboutWord = true };

        // "did you find your boot?"
        if (HasFoundThing().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.Belongings, To = called, IsAboutWord = true };
        // The dead are meant as a whole, so no Seat is given, even if the sentence names somebody.
        // Whoever is called still comes along as To.
        if (SpiritsSee().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.SpiritsView, To = called };

        // "is Zebulon here?", whoever that is
        if (clause.Seats.Length == 0 && IsGuestHere().Match(clause.Text) is { Success: true } guest && (clause.Role == default || guest.Groups["surname"].Success))
            return new Remark(Topic.Asks) { Question = Question.Living };
        // The pattern wants "me" or "us" as the one who was left alive, so the asker is understood
        // by the kind itself and isn't put into Seat.
        if (Spared().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.WhySpared, To = called };
        // The ally is the asker for "me", and otherwise the first named player who isn't called:
        // "Bram, did you vote with Ada?" gives Ada, and Bram as To. The spare Named makes it -1
        // when there is none, which is accepted for a pronoun alone, as in "did you vote with
        // him?". Without either the later rules go on.
        if (VotedWith().IsMatch(clause.Text) && (clause.Has("Me") ? clause.Speaker : clause.Seats.FirstOrDefault(found => found.Seat != called, new Named(-1, 0, 0)).Seat) is var ally && (ally >= 0 || clause.Has("Pronoun")))
            return new Remark(Topic.Asks, ally) { Question = Question.VoteAlike, To = called };
        // The same question seen from the other side: in "Bram, Ada voted with you" Ada is the
        // follower and Bram has to explain. Both are needed here, because "you" means nobody in
        // particular unless somebody is called.
        if (WithHim().IsMatch(clause.Text) && clause.Seats.FirstOrDefault(found => found.Seat != called, new Named(-1, 0, 0)).Seat is >= 0 and var follower && called >= 0)
            return new Remark(Topic.Asks, follower) { Question = Question.VoteAlike, To = called };
        // Asks for what he had in mind, not for what he did. "Who did you want to look at next?"
        // ends here, while "did you look at her?" doesn't fit and reaches LookedAt.
        if (Planned().IsMatch(clause.Text))
            return new Remark(Topic.Asks) { Question = Question.Plan, To = called };
        // "Bram, when did you look at Ada?" needs Ada as Seat, so a player besides the called one
        // has to be named. With a pronoun alone it isn't settled here and may still count as a
        // look below, which drops the question of when.
        if (WhenLooked().IsMatch(clause.Text) && clause.Seats.FirstOrDefault(found => found.Seat != called, new Named(-1, 0, 0)) is { Seat: >= 0 } seen)
            return new Remark(Topic.Asks, seen.Seat) { Question = Question.WhenChecked, To = called };
        // The pattern knows "me", "him" and the like, but no names. For "me" the asker is the
        // Seat; for the others it is -1, as the sentence doesn't tell who is meant. IsAboutWord is
        // set here and not for Looked below, which asks what others did.
        if (LookedAt().Match(clause.Text) is { Success: true } glance)
            return new Remark(Topic.Asks, glance.Groups["me"].Success ? clause.Speaker : -1) { Question = Question.Checked, To = called, IsAboutWord = true };
        // Asks whether anybody has looked at a player, so whoever is called may be the one looked
        // at as well as the one to answer. It has to return within this block, or such a question
        // could still be taken for a tale below.
        if (Looked().IsMatch(clause.Text))
        {
            // "Bram, has anybody looked at you?", "has anybody looked at Ada, Bram?"
            var seat = clause.Has("Me") ? clause.Speaker : clause.Seats.FirstOrDefault(found => found.Seat != called, new Named(called, 0, 0)).Seat;
            // The spare Named carries the called seat, so that with no other name the one who is
            // called is also the one looked at. If nobody is called either, as in "has anybody
            // looked at you?", both are -1, and OfYou says that "you" is still to be resolved.
            return new Remark(Topic.Asks, seat) { Question = Question.Checked, To = called, OfYou = seat < 0 ? Topic.Asks : null };
        }

        // The loosest pattern comes last and is fenced in: no name besides the called one, no card
        // or other word of the match, and no "me". "Did you really dance with a goose?" passes,
        // and "did you really vote for Ada?" doesn't. null tells the caller that no rule here has
        // taken the question.
        return Told().IsMatch(clause.Text) && clause.Seats.Length <= (called < 0 ? 0 : 1) && !IsOfMatch(clause) && !clause.Has("Me")
            ? new Remark(Topic.Asks) { Question = Question.Tale, To = called } : null;
    }

    /// <summary>How somebody says yes or no who is asked about himself; null when it's no such question, or sounds like one about his guilt.</summary>
    private static Occasion? YesOrNo(Regex asked, string text) => !SoundsGuilty().IsMatch(text) && asked.Match(text) is { Success: true } match
        ? Enum.Parse<Occasion>(asked.GetGroupNames().First(name => char.IsUpper(name[0]) && match.Groups[name].Success)) : null;

    /// <summary>Whether it asks what something of his does, or can do.</summary>
    [GeneratedRegex(YouAsk + @"(?:do|does|did|can|could|has|have|will) (?:your|ur) (?!(?:\w+ )?(?:roles?|cards?|clan|sides?|teams?|votes?|claims?|story|stories|power|ability|potions?|friends?|partners?|pack|neighbou?rs?|looks?|words?|feelings?|suspicions?|guts?|instincts?)\b)\w+ \w", RegexOptions.CultureInvariant)]
    private static partial Regex IsAboutHisThing();

    /// <summary>Where "yes, does it show?" would be a confession.</summary>
    [GeneratedRegex(@"\b(?:l(?:ie|ies|ied|ying)|liar|wol(?:f|ves)|werewol\w+|zazovudas?|killers?|monsters?|beasts?|ghosts?|spirits?|bit(?:e|es|ten|ing)?|kill\w*|murder\w*|hunt\w*|howl\w*|moon|(?:to)?night|blood\w*|evil|guilty|bad|dangerous|innocent|suspicious|partners?|team|pack|lovers?|in love|couple|together|side|hid(?:e|ing|den)|pretend\w*|fak(?:e|ing)|fangs?|fur|claws?|tail|people|somebody|someone|humans?|meat|dead|die|alive|secretly|cắn|giết|ăn (?:thịt|người)|máu|sói|nói dối|đêm|yêu nhau|xấu|ác|phe|giả vờ|nguy hiểm)\b|กัด|ฆ่า|กินคน|เลือด|หมาป่า|โกหก|คืน|รักกัน|ร้าย|ฝ่าย|พวก|แกล้ง|อันตราย", RegexOptions.CultureInvariant)]
    private static partial Regex SoundsGuilty();

    /// <summary>
    /// Ties a question to the start of the text but lets small words pass first, so that "so, hey,
    /// do you like cake?" still begins with "do you". Without the tie "what do you like?" would fit
    /// too, and would get a yes or a no. It ends in no blank, as each filler takes the marks and
    /// blanks behind it.
    /// </summary>
    private const string YouAsk = @"^\W*(?:(?:so|hey|and|but|ok|oh|wait|well|hi|haha|lol|wow|nice|by the way|btw|tell me|then|now|everybody|everyone|guys|all)\W+)*";

    /// <summary>What somebody is asked about himself that a yes or a no answers, by the occasion.</summary>
    [GeneratedRegex($@"{YouAsk}(?:(?<Likes>(?:do|don'?t) (?:you|u) (?:(?:also|even|really|actually|still|all) )*(?:like|love|enjoy|hate)\b(?! (?:me|my|him|her|them|us|to (?:play|join|vote))\b))"
        + @"|(?<IsAble>(?:can|could) (?:you|u) (?:(?:also|even|really|actually|still) )*(?:sing|dance|cook|bake|swim|whistle|juggle|knit|sew|fish|ride|ski|skate|paint|draw|fly|climb|row|yodel|count|read|write|play (?:an?|the|any)|speak \w+|do (?:magic|tricks|an?|the|your)|keep a)\b(?! me\b)|are (?:you|u) (?:(?:also|even|really|actually|any|an?|very) )*good (?:at (?!lying|this|the game)|\w+(?:er|ist|cook)\b))"
        + @"|(?<HasEver>have (?:you|u) (?:ever (?!voted|lost|won|played|cheated|stolen)|been (?:to|on|in) )\w)"
        + @"|(?<DoesSo>do (?:you|u) (?:(?:also|even|really|actually|still|always|often|ever|sometimes|usually) )*(?:snore|sing|dance|cook|bake|read|write|paint|draw|sew|knit|fish|garden|travel|work|cry|laugh|dream|smoke|drink|swim|sleep (?:well|much|late|long)|get (?:bored|lonely|tired|wet|cold|dizzy|nervous|hungry|homesick|lost)|talk to (?:yourself|your)|speak \w+|play (?:an?|the|chess|cards|music|piano|guitar)|eat \w+|wear|walk|go|collect|practi[sc]e|exercise|whistle|miss)\b)"
        + @"|(?<DidSo>did (?:you|u) (?:(?:also|even|really|actually|finally|ever) )*(?:sit|cry|laugh|sing|dance|bake|cook|drink|sell|buy|finish|build|learn|dream|fall|slip|trip|paint|write|read|knit|sew|swim|practi[sc]e|fix|mend|wash|grow|invent|make (?:it|that|this|them|your \w+)(?! up))\b)"
        + @"|(?<IsSo>(?:are|were) (?:you|u) (?:(?:also|even|really|actually|still|always|very|so|an?) )*(?!(?:the|sure|ok|okay|there|here|ready|serious|kidding|joking|with|against|for|on|in|with|to|voting|going|saying|telling|my|one|it|new|good|able|that|not|asking|talking|accusing|claiming|trying|playing|real|bot|robot|ai|human|person)\b)\w+(?: (?:enough|today|yesterday|now|yet|too|person|or what))?\W*$|(?:is|are) (?:your|ur) (?!(?:role|card|claim|vote|name|turn|partner|target|story|plan)s?\b)\w+ (?:(?:also|even|really|still|always|very|so) )*\w+\W*$))", RegexOptions.CultureInvariant)]
    private static partial Regex AboutHimself();

    /// <summary>The same in Vietnamese and Thai, and whoever wants to learn something from him.</summary>
    [GeneratedRegex(@"(?<Teaches>\b(?:teach (?:me|us)(?: how)?|show (?:me|us) how) to (?!(?:play|vote|use|win|be|lie|find|talk|write|know|tell|spot|survive|do)\b)\w|(?:dạy|chỉ) (?:cho )?(?:mình|tớ|em|tui) (?!chơi|cách chơi|với|cách vote)\w+[^?]*(?:không|ko|đi|nha|nhé|với)\W*$|สอน(?:เรา|ฉัน|ผม|หนู)?(?!เล่น(?:เกม)?(?:หน่อย|ที|ได้|\W*$))[ก-๙]+(?:หน่อย|บ้าง|ได้ไหม|ได้มั้ย|ด้วย))"
        + @"|(?<Owns>\b(?:do (?:you|u) (?:(?:also|even|really|actually|still) )*(?:have|own|keep)|have (?:you|u) got) (?:(?:any|an?|some|your own|lots of|many) )*(?:pets?|dogs?|cats?|goats?|hens?|chickens?|horses?|cows?|ducks?|geese|goose|bees|sheep|donkeys?|fish|parrots?|birds?|children|kids|sons?|daughters?|brothers?|sisters?|siblings|family|wife|husband|girlfriend|boyfriend|garden|house|boat|cart|hobby|hobbies|nickname|twin|beard|piano|guitar|violin|fiddle|flute|accordion)\b)"
        + @"|(?<AnswersTaste>\bwhat do (?:you|u) (?:(?:really|also) )*(?:like|love|enjoy) (?:most|best|doing|about (?:this|the|our|living)|to do)\b)"
        + @"|(?<TellsAge>\bhow (?:old are (?:you|u)|long have (?:you|u) (?:(?:been|lived) (?:here|in (?:this|the|our) village)|been an? \w+))\b|\b(?:bạn|cậu) (?:bao nhiêu|mấy) tuổi\b|\bsống ở (?:đây|làng này) (?:bao lâu|lâu chưa)|(?:เธอ|คุณ)?อายุเท่า(?:ไหร่|ไร)|อยู่(?:ที่นี่|หมู่บ้านนี้)(?:มา)?นาน(?:แค่ไหน|หรือยัง|ไหม))"
        + @"|(?<TellsKin>\bwho(?:'?s| is| are) (?:your|ur) (?:mum|mom|mother|father|dad|wife|husband|sister|brother|neighbour|neighbor|grandmother|grandma|grandpa|grandfather|aunt|uncle|cousin|son|daughter)\b)|(?<IsSo>\b(?:can|does|is|has) (?:your|ur) (?:mum|mom|mother|father|dad|wife|husband|sister|brother|neighbour|neighbor|grandmother|grandma|grandpa|grandfather|aunt|uncle|cousin|son|daughter)\b[^?]*\?)"
        + @"|(?<IsSo>\bare we (?:\w+ )?(?:sisters|brothers|twins|related|cousins)\b|\b(?:is|are) (?:that|this|those|these) (?:your|ur) (?:cat|dog|goat|house|soup|boat|umbrella|lantern|boots?|geese|hens|horse)\b)"
        + @"|(?<JoinsIn>\bdo (?:you|u) want an? (?:hug|dance|high five|cuddle)\b)"
        + @"|(?<ExplainsMissiles>\b(?:threw|throw(?:s|ing|n)?|tossed) (?:(?:an?|the|that|this|your|rotten|some|his|her|at|me|another) )*(?:tomato(?:es)?|eggs?|slippers?|fish|pillows?|things|stuff|food|that|shoes?)\b|\bhit me with an? (?:tomato|egg|slipper|fish|pillow)\b|\b(?:ném|chọi|quăng|liệng)\b[^?]*\b(?:cà chua|trứng|dép|cá|gối|đồ)\b|(?:ปา|ขว้าง|เขวี้ยง)[ก-๙ ]*(?:มะเขือเทศ|ไข่|รองเท้า|ปลา|หมอน|ของ))"
        + @"|(?<TakesTreat>^(?:(?:(?:do|would) (?:you|u) )?(?:want|fancy|care for)|would (?:you|u) like) (?:(?:some|an?|more|cup|piece|slice|bowl|bit|of|hot|warm|fresh|my) )*(?:cookies?|cakes?|tea|coffee|cocoa|bread|pizza|soup|cheese|sweets|cand(?:y|ies)|apples?|pies?|biscuits?|sandwich(?:es)?|chocolate|drinks?|snacks?)\b(?! or\b))"
        + @"|(?<CheersNewcomer>\b(?:new|first (?:time|match|game|round|day))\b[^?]*\b(?:be (?:nice|kind|gentle|patient)|go easy|don'?t (?:laugh|judge)|(?:nervous|excited))\b|\b(?:mới chơi|lần đầu|trận đầu|ván đầu)\b[^?]*\b(?:nhẹ tay|nương tay|thông cảm|đừng cười|hồi hộp)\b|(?:เพิ่งเล่น|ครั้งแรก|ตาแรก|มือใหม่)[^?]*(?:ใจดี|เบาๆ|อย่าว่า|อย่าดุ|ฝากตัว|ตื่นเต้น))"
        + @"|(?<IsOfOneMind>\b(?:don'?t|do not|never|nobody|no one|let'?s not)(?: (?:should|please|ever|anybody|everybody))* (?:say|tell|claim|reveal|share)(?: (?:us|anybody|anyone|them|everybody))*(?: (?:(?:your|ur|our|his|the|any|their) (?:roles?|cards?)|roles|who (?:you|u) are|anything))?(?: (?:yet|now|today|guys|please|on day (?:1|one)|so early|too early))*\W*$|\bkeep (?:(?:your|our|the|all) )*(?:roles?|cards?) (?:secret|hidden|to yourselves)\b|\b(?:đừng|khoan|chưa nên) (?:lộ|khai|nói|tiết lộ)(?: (?:vai|thân phận|ra|bài|mình là ai))*(?: (?:nha|nhé|vội|mọi người|nghe))*\W*$|อย่า(?:เพิ่ง)?(?:เปิดตัว|เผยตัว|บอกบท|เคลม|บอกใคร))"
        + @"|(?<IsSo>\b(?:is|are) (?:any(?:one|body)(?: else)?|(?:you|u) (?:all|guys)) (?:cold|hungry|tired|bored|sleepy|thirsty)\b)"
        + @"|(?<IsAble>\bare (?:you|u) (?:any |very )?good (?:with|at) (?!this|the|it|all|being)\w+)"
        + @"|(?<HasEver>\bwere (?:you|u) (?:ever |once |really )*an? (?!good|real|nice|better|part|suspect)\w+(?: (?:once|before|as a child))?\W*$)"
        + @"|(?<TellsOrigin>\bwhy (?:did|do|are|have) (?:you|u) (?:become|became|learn(?:ed)?|move(?:d)? (?:here|to)|live|called|collect|build|built|grow|grew|named)\b)"
        + @"|(?<JoinsIn>\b(?:would|could|can|will) (?:you|u) (?:please )?help me (?:to |with the )?(?:carry|lift|fix|mend|build|bake|cook|move|paint|push|clean|dishes|garden|laundry)\b)"
        + @"|(?<Dreams>\bwhat would (?:you|u) do (?:on|in) an? (?:\w+ )?(?:day|evening|year|village)\b|\bwhat would (?:you|u) (?:do|buy) with (?:(?:an?|the|all|so|that|some|much|many|lots of|million|thousand|hundred|\d+) )*(?:gold|money|coins|gems|wish|holiday|day off|free day)\b|\bwhat do (?:you|u) (?:dream of|dream about|wish for)\b|\bwhat(?:'?s| is) (?:your|ur) (?:\w+ )?(?:dream|wish)\b|\b(?:bạn|cậu) (?:mơ ước|ước mơ|ước) (?:điều )?gì\b|(?:เธอ|คุณ)?(?:ฝันอยาก|ความฝันของเธอ|อยากได้พร)[ก-๙]*อะไร)"
        + @"|(?<TellsTeacher>\bwhere did (?:you|u) learn\b|\bwho taught (?:you|u)\b|\bhọc (?:ở đâu|của ai|ai) (?:mà|vậy|thế)|(?:ไป)?เรียน(?:มา)?จาก(?:ไหน|ใคร)|ใครสอน(?:เธอ|มา|ให้))"
        + @"|(?<Sings>\bsing (?:something|(?:for )?(?:me|us)|(?:me |us )?an? (?:\w+ )?song|it|along)\b|\b(?:favou?rite|fav) song\b|\bdo (?:you|u) know (?:any|an?|some|many) (?:\w+ )?songs?\b|\bhát (?:đi|một bài|nghe|cho)\b|ร้องเพลง(?:ให้|หน่อย|สิ))"
        + @"|(?<TellsDish>\bwhat (?:are|did|do|will|have) (?:you|u) (?:\w+ )?(?:cook|bak|brew|boil|fry)(?:e|ing|ed)?\b|\bwhat(?:'?s| is) (?:cooking|in (?:the|your|that) (?:pot|pan|soup|pie|oven))\b|\b(?:nấu|nướng) (?:món )?gì\b|(?:(?:ทำ|อบ)(?:กับข้าว|อาหาร|ขนม)|หุง|ต้ม)อะไร(?:กิน|อยู่)?\W*$)"
        + @"|(?<Lends>\blend (?:me|us) (?:an?|the|your|some) (?!(?:gems?|gold|coins?|money|vote|hand|ears?|power)\b)\w+|\b(?:can|could|may) (?:i|we) (?:(?:please|also|maybe) )*(?:have|take|keep|eat|taste|try|drink) (?:some|(?:an?|one|the|your) (?:\w+ )?(?:cups?|bites?|pieces?|slices?|sips?|spoons?|bowls?|eggs?|buns?|cakes?|pies?|apples?|carrots?|cheese|soup|bread|tea|honey|flowers?|umbrellas?|lanterns?|chairs?|cushions?|blankets?))(?= please|\W*$)|\b(?:can|could|may) (?:i|we) (?:(?:please|also|maybe) )*(?:borrow|try(?: on)?|wear|hold|pet|ride|stroke) (?:your|ur) (?!(?:role|card|vote|power|ability|potions?|poison|gun|tongue|horses)\b)\w+|\bcho (?:mình|tớ|tui|em) (?:mượn|đội thử|mặc thử|thử) (?!vai)\w+|ขอ(?:ยืม|ลองใส่|ลูบ)(?!บท)[ก-๙]+)"
        + @"|(?<TellsPlace>\bwhere(?:'?s| is| are) (?:your|ur) (?:ship|boat|horse|crew|parrot|kitchen|bakery|shop|sword|crown|castle|ladder|garden|cat|dog|goat|geese|hens|cow|sheep)s?\b\W*$|\b(?:thuyền|tàu|ngựa|mèo|chó|dê|ngỗng|bò|cừu|vườn|kiếm|thang)(?: của)? (?:bạn|cậu) (?:ở |đang ở )?(?:đâu|chỗ nào)\b|(?:เรือ|ม้า|แมว|หมา|แพะ|ห่าน|ไก่|วัว|แกะ|สวน|ดาบ)(?:ของ)?(?:เธอ|คุณ)?(?:อยู่|ไป)(?:ที่)?ไหน)"
        + @"|(?<Jokes>\b(?:diễn|biểu diễn|làm trò)\b[^?]*\b(?:coi|xem)\b|โชว์(?:ให้ดู|ให้เราดู)?(?:หน่อย|สิ))"
        + @"|(?<AdmitsFear>กลัว(?:ผี|มืด|ความมืด|แมงมุม|งู)[ก-๙]*(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|เหรอ))"
        + @"|(?<IsSo>\b(?:mẹ|ba|bố|bà|ông|vợ|chồng)(?: của)? (?:bạn|cậu)\b[^?]*\b(?:không|ko)\W*$|\b(?:bạn|cậu) có (?:giàu|hạnh phúc|cô đơn|chán|bận|nhát|nổi tiếng|khéo tay|già)\b[^?]*\b(?:không|ko)\W*$|^(?:เธอ|คุณ|วันนี้|ตอนนี้)*(?:มีความสุข|เหนื่อย|เหงา|เบื่อ|รวย|โสด|แต่งงานแล้ว|ขี้อาย)(?:มาก)?(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|เหรอ|หรอ|หรือยัง)\W*$)"
        + @"|(?<Vouches>\b(?:is|was) (?:it|that|this) (?:(?:really|all|even) )*true (?:what|that thing) (?:you|u) (?:said|told)[^?]* about (?:your|ur|the)\b|\bdid that really happen\b|^(?:เธอ|คุณ)*(?!เชื่อ|คิด|โหวต|สงสัย|เห็น|ส่อง|แน่ใจ|ตาย|พูด|เป็น|ไม่)[ก-๙]{4,}?(?:ได้)?จริงๆ?(?:เหรอ|หรอ|ป่ะ|ปะ)\W*$)"
        + @"|(?<Likes>\b(?:thích|mê)\b(?! (?:gì|ai|vai|cái nào|nhất|mình|nó|trận|ván|game|trò|quà|món quà|chơi)\b)(?![^?]*\b(?:gì|nào|hay là|ai)\b)[^?]*\b(?:không|ko|hông|hong|khum|hả|à|hôn)\W*(?:vậy|thế|nhỉ)?\W*$)"
        + @"|(?<IsAble>\b(?:biết|có thể) (?:hát|nhảy|múa|nấu|bơi|huýt sáo|vẽ|đàn|chơi đàn|may|đan|làm bánh|câu cá|cưỡi|nói tiếng)\b[^?]*\b(?:không|ko|hông|hong|hả|à)\W*$)"
        + @"|(?<Owns>\bcó (?:nuôi|con|anh|chị|em|vợ|chồng|gia đình|người yêu|bạn gái|bạn trai|chó|mèo|thú cưng|vườn|xe|nhà riêng)\b(?! (?:gì|nào))[^?]*\b(?:không|ko|hông|hong|chưa)\W*$)"
        + @"|(?<HasEver>\b(?:(?:đã )?bao giờ|từng)\b[^?]*\b(?:chưa|không|ko)\W*$)"
        + @"|(?<DoesSo>\b(?:có )?(?:hay|thường|thường xuyên) (?!là|quá|ghê|lắm)\w+[^?]*\b(?:không|ko|hông)\W*$)"
        + @"|(?<Likes>^(?:เธอ|คุณ|แล้ว|นาย)*(?:ชอบ|รัก)(?!อะไร|ใคร|ไหน|บท|เรา|ฉัน|ผม|สี|เกม|ตานี้|รอบ|ของขวัญ|เล่น)(?:(?!อะไร|ไหน|ใคร)[ก-๙ ])+(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|รึเปล่า|ป่าว|เหรอ|หรอ|ไม)(?:อะ|คะ|ครับ|จ๊ะ)?\W*$)"
        + @"|(?<HasEver>^(?:เธอ|คุณ|แล้ว|นาย)*เคย[ก-๙ ]+(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|รึเปล่า|หรือยัง|รึยัง)\W*$)"
        + @"|(?<IsAble>^(?:เธอ|คุณ|แล้ว|นาย)*(?:ร้องเพลง|เต้น|ทำอาหาร|ทำกับข้าว|ทำขนม|ว่ายน้ำ|ผิวปาก|วาดรูป|ตกปลา|เย็บผ้า|เล่นดนตรี|เล่นกีตาร์|ขี่ม้า|พูดภาษา[ก-๙]+?)(?:เป็น|ได้|เก่ง)(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|รึเปล่า|เหรอ|หรอ)\W*$)"
        + @"|(?<Owns>^(?:เธอ|คุณ|แล้ว|นาย)*(?:มี|เลี้ยง)(?:หมา|แมว|สัตว์|ลูก|แฟน|พี่|น้อง|ครอบครัว|สวน|บ้าน|แพะ|ไก่|ม้า)[ก-๙ ]*?(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|รึเปล่า|หรือยัง|รึยัง)\W*$)", RegexOptions.CultureInvariant)]
    private static partial Regex AsksHimself();

    /// <summary>
    /// Keeps small talk apart from the match: a card, or a word from one of these groups, is enough
    /// to count as the match. Names don't matter here, so callers that care for them check Seats on
    /// their own.
    /// </summary>
    private static bool IsOfMatch(Clause clause) => clause.Role != default || new[] { "Evil", "Trust", "Doubt", "Vote", "Looked" }.Any(clause.Has);

    /// <summary>Who has voted for whom, where two are named or somebody asks about himself; null for "who voted for Bram?".</summary>
    private static Remark? AboutVote(Clause clause, Named[] seats, bool isCalled)
    {
        // words is asked about pieces of the text that are cut at the names, since what counts is
        // whether "voted", "who" or "me" stands before, between or behind them.
        var (text, words) = (clause.Text, clause.Words);
        // Goes into the remarks about a ballot, where "who did Bram vote for on day 1?" needs the
        // 1. The arms that give Voters leave it out. 0 stands for no day.
        var day = DayIn(text);
        // "Did Bram vote for Ada?" has the verb between the names, which gives Voters with Ada as
        // Seat and Bram as Other. "Who did Bram vote for?" has it behind the name, which gives his
        // Ballot with Bram as Seat and To. In "who voted for Bram?" it stands before the name, so
        // no arm fits, and neither does one for three names or more. The arm for two names and
        // "you" comes after those that look at the place of the verb.
        return seats switch
        {
            // "did Bram vote for me?", "did Bram vote for Ada?"
            [{ At: > 0 } voter] when words.Has(text[voter.End..], "Me") => new Remark(Topic.Asks, clause.Speaker) { Question = Question.Voters, Other = voter.Seat },
            [var hand, var target] when !isCalled && words.Has(text[hand.End..target.At], "Voted") => new Remark(Topic.Asks, target.Seat) { Question = Question.Voters, Other = hand.Seat },

            // "who did Ada and Bram vote for?"
            [var first, var second] when !isCalled && words.Has(text[..first.At], "Who") && words.Has(text[second.End..], "Voted") => new Remark(Topic.Asks, first.Seat) { Question = Question.Ballot, To = first.Seat, Number = day },

            // "Bram, who did Ada vote for?"
            [var listener, var other] when isCalled && !clause.Has("You") && words.Has(text[other.End..], "Voted") => new Remark(Topic.Asks, other.Seat) { Question = Question.Ballot, To = listener.Seat, Number = day },

            // "Bram, did you vote for Ada?", and "who did Bram vote for?" is for Bram, too
            [var asked, _] when isCalled && clause.Has("You") => new Remark(Topic.Asks, asked.Seat) { Question = Question.Ballot, To = asked.Seat, Number = day },
            [var elector] when words.Has(text[elector.End..], "Voted") && !(isCalled && clause.Has("Me") && !clause.Has("You")) => new Remark(Topic.Asks, elector.Seat) { Question = Question.Ballot, To = elector.Seat, Number = day },
            _ => null,
        };
    }

    /// <summary>
    /// Asked when one player is called and nobody else is named, since "you" has to be that player.
    /// It makes the question one about his guilt. The lazy gap before "you" lets one word or "it's"
    /// pass, so "why do they think it's you?" fits like "why do they suspect you?".
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:do|does|did|is|are|would) (?:they|every\w+|any\w+|some\w+|people|all|the (?:others|village))(?: all)? (?:suspect|accus|blam|point|vot|think|after|against|target)\w*(?: \w+| it's)?? (?:you|u)\b|\bwhy are (?:you|u) (?:being )?(?:suspected|accused|blamed)\b|\bsao (?:họ|mọi người|ai cũng|tụi nó|cả làng) (?:lại |cứ |đều )?(?:nghi|vote|tố)(?: ngờ| cho| cáo)? (?:bạn|ông|bà|cậu)\b|ทำไม(?:พวก)?(?:เขา|ทุกคน|คนอื่น)(?:ถึง)?(?:สงสัย|โหวต|กล่าวหา)(?:เธอ|นาย|คุณ|แก)", RegexOptions.CultureInvariant)]
    private static partial Regex WhyAgainstYou();

    /// <summary>
    /// The group vote tells ballots from accusations, and whom tells at whom they are aimed;
    /// Understand reads both, so each alternative has to fill whom. "Why" before "did" is shut out,
    /// because "why did Ada vote for you?" asks for a motive. "How many votes" is kept from the
    /// first alternative and has its own at the end, where "votes" fills the group.
    /// </summary>
    [GeneratedRegex(@"\b(?:who|which \w+|how many(?! votes)(?: \w+)?|any(?:one|body)|some(?:one|body))(?: all| else| exactly)?(?: has| had| have| was| were| is| are)? ?\b(?:(?<vote>vot(?:ed|es|e|ing)|hanged|lynched|kicked)(?: for| against| on| out)? (?<whom>me|us|you|u)|(?:accus(?:ed|es|ing)|suspect(?:ed|s|ing)?|blam(?:ed|es|ing)|named|after|against|pointed at) (?<whom>us|you|u))\b|(?<!\bwhy )\bdid (?!you\b|u\b)\w+(?: \w+)? (?<vote>vote)(?: for| against)? (?<whom>you|u)\b|\bhas (?:he|she) (?:\w+ )?(?<vote>voted)(?: for| against) (?<whom>me|you|u)\b|\b(?:did|does|do) (?:they|any(?:one|body)|some(?:one|body)|the (?:others|village)) (?:suspect|accuse|name|blame) (?<whom>us|you|u)\b|\bhow many (?<vote>votes) (?:do|did|have) (?<whom>you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Against();

    /// <summary>
    /// Runs on the text before a name and ends in a blank and $, so it fits when the name comes
    /// straight after: for "who didn't vote for Bram?" it sees "who didn't vote for ". The optional
    /// "number" before the end lets players be named by their seat.
    /// </summary>
    [GeneratedRegex(@"\b(?:who|which of (?:you|us|them)|any(?:one|body)|some(?:one|body))(?: else| here| all| exactly| of (?:you|us|them))*(?: who| that)? (?:(?:did|has|have|was) ?(?:n'?t|not|never)|never|refused to) (?:vot(?:e|ed|ing))(?: for| against| on| out)? (?:number )?$|\b(?:ai|người nào|đứa nào)(?: (?:đã|là|mà|hôm qua))* (?:không|chưa)(?: (?:có|hề|chịu))* (?:vote|bỏ phiếu|treo)(?: cho)?(?: số)? $|ใคร(?:บ้าง)?(?:ที่)?(?:ยัง)?ไม่(?:ได้|ยอม)?(?:โหวต|ลง)(?:ให้)?(?:เบอร์)? ?$", RegexOptions.CultureInvariant)]
    private static partial Regex HasSpared();

    /// <summary>
    /// Takes one or two words between "is" and "here" for somebody's name, and shuts out words such
    /// as "it", "there" or "anybody". The group surname matters for names that contain a card: the
    /// caller lets such a name pass when a second word follows, and otherwise takes the card as
    /// meant.
    /// </summary>
    [GeneratedRegex(@"\bis (?!(?:it|he|she|that|this|there|any\w*|some\w*|every\w*|no\w*|who|the|a|my|your|something|wifi)\b)\w+(?<surname> \w+)? here\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex IsGuestHere();

    /// <summary>
    /// Ends in a blank, so that the end of the match is the place where the name has to begin. In
    /// "who voted together with Bram?" it covers 24 characters from 0, and Bram is accepted because
    /// his At is 24. A name elsewhere in the sentence isn't taken for the model.
    /// </summary>
    [GeneratedRegex(@"\bwho(?: all| else| also)? (?:has )?vot(?:ed|es) (?:(?:together|along) )?(?:with|like|(?:the )?same as) ", RegexOptions.CultureInvariant)]
    private static partial Regex WhoVotedWith();

    /// <summary>"Do you agree with Bram?" and "who agrees on Bram?" don't call him.</summary>
    [GeneratedRegex(@"\b(?:with|and|on|about|against|for|that|agrees) $", RegexOptions.CultureInvariant)]
    private static partial Regex AgreesOn();

    /// <summary>Asks for somebody else's reasons.</summary>
    [GeneratedRegex(@"\b(?:why|(?<does>what makes|what made)) (?:(?<does>does|did|is|was|has|do|are|would|doesn't|doesnt|didn't|didnt|isn't|isnt|hasn't|hasnt) )?$", RegexOptions.CultureInvariant)]
    private static partial Regex WhyHe();

    /// <summary>
    /// What follows the name has to begin with something that he does, so the pattern starts with ^
    /// and a blank. It is needed after a bare "why", as in "why Ada is so quiet"; where "did" or
    /// "does" stands before the name, AsksFor doesn't ask for it. The stems take endings, so "vot"
    /// covers "vote", "voted" and "voting".
    /// </summary>
    [GeneratedRegex(@"^ (?:(?:is|was|has|just|only|never|always|suddenly|keeps|kept)\b|(?:vot|accus|suspect|think|thought|want|hat|lik|trust|say|said|lie|lying|kill|nam|cho|defend|look|talk|star|ask|chang)\w*\b)", RegexOptions.CultureInvariant)]
    private static partial Regex Acts();

    /// <summary>What anybody can judge of somebody.</summary>
    [GeneratedRegex(@"^(?: (?:so|really|acting|being|looking|always|still|such a|the|a|our|your|my|no|not))* (?:suspicious|sus|guilty|bad|evil|good|innocent|dead|gone|wolf|killer|zazovuda|liar|lying|lie|weird|strange|odd|seem|look|sound|and|or|die|suspicion|target|main|prime|alive|here)\b|^ (?:(?:on|in) )?(?:your|the|our) (?:\w+ )?(?:list|mind|sights?|radar|suspect|choice|pick|guess|favou?rite|candidate|one)\b|^ (?:of all|in particular|and not|rather than|instead|again|today|now)\b|^\W*$|^,", RegexOptions.CultureInvariant)]
    private static partial Regex OfHim();

    /// <summary>
    /// "Why should we trust you?" wants proof, so RefineWhy turns it into Proof. It needs somebody
    /// such as "I", "we" or "anybody" in front, which keeps "why do you trust her?" out. Later it
    /// also sets IsAboutTrust for Guilt and Proof.
    /// </summary>
    [GeneratedRegex(@"\b(?:i|we|anybody|anyone|everybody|everyone) (?:should |would |can |could |must |have to )?(?:trust|believe) (?:you|u)\b|\btin (?:bạn|cậu)\b|(?:เชื่อ|ไว้ใจ)(?:เธอ|คุณ|ได้)", RegexOptions.CultureInvariant)]
    private static partial Regex TrustsYou();

    /// <summary>What he is himself, of which he shall convince somebody.</summary>
    [GeneratedRegex(@"\b(?:you|u)(?:'?re| are|r)? (?:not |really |the |a |an |one of )*(?:lying|liar|honest|good|innocent|village\w*|wolf|killer|zazovuda|telling)\b|\bto (?:trust|believe) (?:you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex OfYourself();

    /// <summary>
    /// "Who" or "whom" right before "did" is shut out, since "whom did the Seer check?" asks for a
    /// name and not whether it happened. The look ahead wants something to follow the verb, as
    /// nobody would be looked at otherwise. In Vietnamese three words after the verb are excluded
    /// that name no player.
    /// </summary>
    [GeneratedRegex(@"(?<!\bwhom? )\b(?:did|has|have) (?:any(?:one|body)|some(?:one|body)|the seer|a seer) (?:\w+ )?(?:check|look|investigate|scan)(?:ed|d|ned)?\b(?= (?:at )?\w)|\b(?:was|were|has) \w+(?: \w+)? (?:been |ever )?(?:checked|investigated|scanned|looked at)\b|\bai (?:đã )?soi (?!gì\b|được\b|ra\b)\S.* chưa\b|ใคร(?:ได้)?ส่อง ?\S.*(?:ยัง|ไหม|มั้ย)", RegexOptions.CultureInvariant)]
    private static partial Regex Looked();

    /// <summary>
    /// Speaks of a target in the past: "who was your target?" fits, and "who is your target?"
    /// doesn't. It is tried first in AboutStory. The remark carries the HeadHunter if he is named,
    /// and no other card.
    /// </summary>
    [GeneratedRegex(@"\b(?:who|whom|whose|what|which)\b.*\b(?:(?:was|were|had|got|carried) (?:\w+ )?your (?:target|mark|contract|prey to hang)|(?:were|was) (?:you|u) (?:after|hunting|sent after|hired for|paid for)|(?:did|had) (?:you|u) (?:have|need) to get (?:voted out|hanged|lynched))\b", RegexOptions.CultureInvariant)]
    private static partial Regex Contracted();

    /// <summary>
    /// The looks ahead for "with me" shut out "do you vote with me?" and "are you voting Ada with
    /// me?", which ask for help now, while "did you vote with me?" asks about the past and fits. At
    /// the end "us", "you", "the" and words such as "nobody" are refused, as no single ally could
    /// be found for them.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?:did|do(?!(?: \w+){2,3} with me\b)|have|are(?!(?: \w+){2,3} with me\b)|were) (?:you|u)(?: \w+)? vot(?:e|ed|ing)|(?:you|u) (?:(?:always|both|all|also|just|only) )?(?:voted|keep voting|kept voting)) (?:with|like|as|alongside|together with|(?:exactly )?the same (?:as|way as|like))\b(?! (?:us|you|the|your|no\w*|any\w*|every\w*)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex VotedWith();

    /// <summary>"Bram, Ada voted with you."</summary>
    [GeneratedRegex(@"\bvot(?:ed|es|ing) (?:with|like|as|(?:exactly )?the same as) (?:you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex WithHim();

    /// <summary>
    /// Two groups name their kinds, and a match that fills neither is about a gift. That is why the
    /// last part is strict: "why did you give me a look?" and "why did you send me away?" are shut
    /// out, and "it" or "that" has to end the text, but for "to me".
    /// </summary>
    [GeneratedRegex(@"(?<colour>\b(?:favou?rite|fav) colou?r\b|\b(?:what|which) colou?r (?:do|would) (?:you|u) (?:like|love|prefer|choose|pick)\b(?!.*\bon me\b)|\bthích (?:nhất )?màu (?:gì|nào)\b|\bmàu (?:bạn |cậu )?(?:yêu )?thích\b|ชอบ\s*สี\s*(?:อะไร|ไหน|ไร)|สี\s*ที่\s*ชอบ)|(?<language>\b(?:what|which) language (?:(?:do|does|are|is|should|shall|can) )?(?:we|you all|you guys|everybody|everyone|people|they|i|spoken|this)\b|\b(?:do|does|can|should|is|are) (?:we|i|you all|you guys|everybody|everyone|anybody|anyone|people|they) (?:\w+ )?(?:speak|talk|write|chat)(?:ing|s)? (?:in )?(?:english|vietnamese|thai)\b|\b(?:nói|chat|dùng) (?:bằng )?tiếng (?:gì|nào)\b|(?:คุย|พูด|ใช้)(?:กัน)?(?:เป็น)?ภาษา(?:อะไร|ไหน))|\bwhy (?:did|have|do) (?:you|u) (?:\w+ )?(?:send|sent|give|given|gave|buy|bought) (?:me\b(?! (?:away|to|up|out|back|a (?:look|vote|reason|hint|name)))|(?:it|this|that)(?=(?: to me)?\W*$)|(?:the|that|this) (?:rose|gift|present|flower|cake|heart|ring)s?\b)|\bsao (?:bạn |cậu )?(?:lại )?(?:tặng|gửi) (?:quà|hoa|mình|tui|tôi)\b|ทำไม(?:เธอ|คุณ)?(?:ถึง)?(?:ส่ง|ให้)(?:ของขวัญ|ดอก|กุหลาบ)", RegexOptions.CultureInvariant)]
    private static partial Regex Trifle();

    /// <summary>
    /// Put into several groups of Banter, and therefore wrapped in a group of its own, so that its
    /// "or" signs don't split the pattern around it. It may hold no named group, since the caller
    /// looks for the kind by name. Patterns that take it in are interpolated, so their own braces
    /// have to be doubled.
    /// </summary>
    private const string Food = @"(?:tea|coffee|cocoa|cakes?|cookies?|biscuits?|snacks?|soup|buns?|pies?|cheese|chocolate|sandwich(?:es)?|breakfast|lunch|dinner|supper|food|(?:some|any)thing to (?:eat|drink))";

    /// <summary>What has little to do with the match, by the question that it is.</summary>
    [GeneratedRegex($@"(?<GhostFood>\b(?:do|can|will|are|does|did) (?:the |a )?(?:ghosts?|spirits?|dead(?: people| ones| players)?) (?:\w+ )?(?:(?:get|have|need|like|want|enjoy|eat|drink) (?:\w+ ){{0,2}}{Food}|eat|drink|hungry|thirsty)\b|\bma (?:có |cũng |được )*(?:ăn|uống|đói|khát)\b|ผี(?:ได้|จะ|ก็)*(?:กิน|หิว|ดื่ม))"
        + $@"|(?<Tea>\b(?:do|can|will|could|may|when do) (?:we|i|the villagers) (?:(?:also|all|still|please|even|ever) )*(?:get|have) (?:(?:some|any|a|an|more|our|free|the|hot|cup|piece|slice|of) )*{Food}\b|\b(?:is|are) there (?:(?:some|any|still|more|also) )*{Food}\b|\b(?:do you have|have you got|have you) (?:(?:some|any|a|an|still|more|cup|piece|slice|of) )*{Food}\b(?! with )|\bwho(?:'s| is| has)? (?:(?:going to|gonna|will) )?(?:bring|bringing|brings|brought|make|makes|making|made|bake|bakes|baking|baked) (?:(?:the|some|us|any) )*{Food}\b|\b(?:can|could|will|would) (?:some|any)(?:one|body) (?:please )?(?:bring|make|get|fetch|cook|bake|pass|pour)(?: me| us)? (?:(?:some|a|an|the|more|cup|piece|slice|of) )*{Food}\b|\bwhat(?:'?s| is) (?:there )?for (?:breakfast|lunch|dinner|supper)\b|\b(?:serves?|offers?) {Food}\b|\b(?:có|còn) (?:trà|bánh|đồ ăn|cà phê|cháo|súp|gì ăn)(?: \w+)? (?:không|ko|hông)\b|(?:มี|ได้(?:กิน|ดื่ม)?)(?:ชา|ขนม|เค้ก|กาแฟ|ของกิน|ซุป)(?:ด้วย|ให้|กิน|บ้าง)*(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า))"
        + @"|(?<Dare>\b(?:wolves|wolf|zazovudas?|killers?|monsters?)\b[^?]*\b(?:come (?:and |& )?(?:get|bite|eat|catch|find) me|(?:bite|eat|take|try) me|i(?:'m| am|m) (?:ready|waiting|right here|not (?:afraid|scared)))\b[^?]*$|\b(?:come (?:and |& )?(?:get|bite|eat|catch) me|bite me if (?:you|u) (?:dare|can)|dare (?:you|u|them) (?:all )?to (?:bite|eat|get|kill) me)\b[^?]*$|\bi(?:'m| am|m) not (?:afraid|scared) of (?:(?:you|the|any|some|those)[, ]+)*(?:wolves|wolf|zazovudas?|killers?|monsters?)\b|^\W*checkmate\b|\bgame over,? (?:wolves|zazovudas)\b|\b(?:you|u) can run\b.*\bhide\b|\b(?:we|i)(?:'ll| will| are going to|'m going to) (?:find|get|catch|hunt) (?:you|u)(?: all)?(?: down)?,? (?:wolves|zazovudas)\b|\b(?:sói|zazovudas?)\b[^?]*(?:tới|đến|lại|ra|vô) (?:đây )?(?:mà )?(?:bắt|cắn|ăn) (?:mình|tui|tôi|tao)\b|(?:หมาป่า|หมา|zazovuda)[^?]*มา(?:กัด|กิน|จับ|เอา)(?:เรา|ฉัน|ผม|กู)(?:สิ|ซิ|เลย|ได้เลย))"
        + @"|(?<Teeth>\bi (?:don'?t|do not|won'?t|will not|never|can'?t|promise not to|hardly ever) (?:even |ever |really )?bite(?: (?:you|u|people|anybody|anyone|friends|neighbours|at all|much|hard|often|i promise|really|lol|haha|today))*\W*$|^\W*(?:mình|tui|tôi|em) (?:(?:không|đâu có|đâu|hông|ko) )+cắn(?: ai| người| bạn| đâu| mà)*\W*$|^(?:เรา|ฉัน|ผม)ไม่กัด(?:ใคร|คน|เธอ|หรอก|นะ|จ้า)*\W*$)"
        + @"|(?<Pretence>\bif (?:you|u) (?:were|was) (?!me\b|in my\b)[^.!?]*\b(?:what|how) would (?:you|u) (?:\w+ )?(?:say|tell|answer|do|act|behave|play|talk|look|lie)\b|\b(?:what|how) would (?:you|u) (?:\w+ )?(?:say|tell|answer|do|act|behave|play|talk|look|lie)\b[^.!?]*\bif (?:you|u) (?:were|was) (?!me\b|in my\b)|\bwhat (?:would (?:an?|the|any)|does an?) \w+(?: \w+)? (?:say|tell us)\W*$|\bnếu (?:bạn|cậu) là (?!mình\b|tui\b|tôi\b)[^?]*(?:(?:nói|làm) (?:gì|sao)|có (?:nói|khai|nhận|thú nhận|thừa nhận)(?: ra| thật)? (?:không|ko))\b|ถ้า(?:เธอ|คุณ|แก)เป็น(?!เรา|ฉัน|ผม)[^?]*จะ(?:พูด|บอก|ทำ|ตอบ|ยอมรับ)(?:อะไร|ว่าอะไร|ว่าไง|ยังไง|(?:ความจริง|เรา)?(?:ไหม|มั้ย)))"
        + @"|(?<Secret>\bwhat(?:'?s| is| are) (?:your|ur) (?:(?:big|little|dark|dirty|deepest|darkest|biggest) )*secrets?\W*$|\b(?:do (?:you|u) have|have (?:you|u) got) (?:a|any) secrets?\b|\btell (?:me|us) (?:(?:your|a|one) )+secret\b(?! (?:role|card))|\bbí mật của (?:bạn|cậu) là gì\b|\bkể (?:cho )?(?:(?:mình|tui|em|tớ) )?(?:nghe )?(?:một |1 )?bí mật\b|(?:เล่า|บอก)ความลับ|\b(?:bạn|cậu) có bí mật (?:gì )?(?:không|ko)\b|ความลับ(?:ของ)?(?:เธอ|คุณ)คืออะไร|(?:เธอ|คุณ)มีความลับ(?:อะไร)?(?:ไหม|มั้ย))"
        + @"|(?<Meal>\b(?:have|did|had) (?:you|u)(?: guys| all| two)? (?:(?:already|just|even) )*(?:(?:eat|eaten)(?: (?:your |any |some )?(?:breakfast|lunch|dinner|supper|anything|something|well))?|(?:have|had|get) (?:your |any |some )?(?:breakfast|lunch|dinner|supper))(?: (?:yet|already|today))*\W*$|^\W*(?:(?:bạn|cậu|ban|cau|mọi người|mn|mấy bạn|cả nhà|đã|da) )*(?:ăn|an) (?:(?:cơm|com|gì|gi|sáng|sang|trưa|trua|tối|toi|uống) )*(?:chưa|chua)(?: \w+)?\W*$|^(?:แล้ว|เธอ|คุณ|ทุกคน)*(?:กิน|ทาน)(?:ข้าว|อะไร|ไร|เช้า|เที่ยง|เย็น)*(?:กัน|แล้ว)*(?:หรือ|รึ)?ยัง(?:อะ|จ๊ะ|คะ|ครับ)?\W*$)"
        + @"|(?<Luck>\bwish (?:me|us) (?:(?:good|some|a lot of|lots of) )?luck\b|\b(?:cross your fingers|fingers crossed) for (?:me|us|my)\b|\bkeep your fingers crossed\b|\bi(?:'ve| have|ve)? (?:got |have )?(?:(?:an?|my|the|some) )?(?:\w+ )?(?:exams?|tests?|interview|presentation)\b[^?]*\b(?:tomorrow|today|tonight|next|soon|later|now|in)\b|\bchúc mình may mắn (?:đi|nha|nhé|với)\b|\bmai (?:là )?(?:mình|tui|tôi|em|tớ)? ?(?:phải |đi |có )*(?:thi|phỏng vấn|bài kiểm tra)\b|(?:อวยพร|เอาใจช่วย)(?:ให้)?(?:เรา|ฉัน|ผม)?หน่อย|(?:พรุ่งนี้|วันนี้)(?:เรา|ฉัน|ผม)?(?:มี|ต้อง|จะ|ไป)*(?:สอบ|สัมภาษณ์))"
        + @"|(?<Permission>\b(?:may|can|could|might) i (?:(?:please|just|quickly|also) )?ask (?:(?:you|u|y'?all|everybody|everyone) )?(?:something|sth|(?:a|one|another) (?:\w+ )?(?:question|thing))(?: please)?\W*$|\b(?:mind if i|let me|i(?:'d like| would like| want| wanted| need| have)? to) (?:(?:just|quickly|also) )?ask (?:(?:you|u|y'?all|everybody|everyone) )?(?:something|sth|(?:a|one|another) (?:\w+ )?(?:question|thing))(?: please)?\W*$|^\W*(?:(?:hey|ok|so|wait|hi)\W+)*(?:i(?:'ve got| have|'ve| got) )?(?:(?:a|one|just|another|quick|small|little|last) )+question(?: for (?:you|u))?(?: please)?\W*$|\b(?:cho )?mình hỏi (?:bạn )?(?:cái này|chút|một chút|một câu|xíu)(?: được (?:không|hông|ko))?\W*$|^(?:เรา)?(?:ขอ)?ถาม(?:อะไร|อะไรหน่อย|หน่อย|นิดนึง|สักข้อ)(?:ได้)?(?:ไหม|มั้ย|ปะ)\W*$)"
        + @"|(?<Presence>^\W*(?:(?:hello+|hey|hi|yo|psst|and|but|so|wait|oi)\W+)*(?:(?:are|r) )?(?:you|u)(?: guys| all)? (?:(?:still|even|really|also|already) )*(?:there|here|awake|up|around|listening|reading (?:this|that|the chat|along)|online|afk|asleep|sleeping)(?: (?:or not|today|now|at all))?\W*$|^\W*(?:(?:bạn|cậu|alo) )*(?:có|còn) (?:(?:ở|đang) )?(?:đó|đây|thức|online|đọc(?: \w+)?) (?:không|ko|k|hông)\W*$|^(?:เธอ|คุณ)?(?:ยัง)?(?:อยู่|ตื่น|อ่าน|ฟัง)(?:อยู่)?(?:ไหม|มั้ย|ปะ|ป่ะ|หรือเปล่า|รึเปล่า|ป่าว)\W*$)"
        + @"|(?<Noise>\b(?:did|do|can) (?:you|u|any\w+|every\w+)(?: (?:all|just|also|guys))* hear (?:(?:that|this|it|the|something)(?: (?:noise|sound|howl|howling|scream))?|(?:the|that|those|a) (?:\w+ )?(?:bells?|clock|thunder|knock\w*|footsteps|wolves|music|scream\w*|howl\w*))(?: (?:last night|tonight|just now|too))?\W*$|\bwhat(?:'?s| is| was) (?:that|this) (?:noise|sound|howl|howling|smell|scream|scratching)\b|\blook (?:behind (?:you|u)|out)\W*$|\b(?:some(?:one|body|thing)|there)(?:'?s| is) (?:(?:some(?:one|body|thing)|a wolf) )?(?:at|behind|outside) (?:the|your|ur|my) (?:door|window|house|back|tree)\b|\bnghe (?:thấy )?(?:gì|tiếng (?:gì|đó)) (?:không|ko)\b|\btiếng gì (?:vậy|thế|đó)\b|\bsau lưng (?:bạn|cậu) kìa\b|ได้ยินเสียง(?:นั้น|นั่น|อะไร)(?:ไหม|มั้ย)|เสียงอะไร|ข้างหลังเธอ)"
        + @"|(?<Inspection>\b(?:show|let) (?:me|us) (?:see )?(?:your|ur) (?:(?:left|right|two|white|big|sharp) )*(?:teeth|hands?|paws?|claws|nails|tongue|tail|feet|eyes|ears|fangs)\b|\bshow (?:your|ur) (?:hands|teeth|paws)\b|\blook (?:at )?(?:me|us) in the eyes?\b|^\W*(?:please )?smile(?: please| for (?:me|us|the picture))?\W*$|\bsay (?:cheese|a+h+)\b|^\W*(?:every\w+ )?hands up\W*$|\bblink (?:once|twice)\b|\bopen (?:your|ur) mouth\b|\b(?:nhe răng|há miệng|giơ tay lên|đưa tay|cười (?:một )?cái)(?: (?:ra|cho|coi|xem|đi|mình))*\W*$|(?:อ้าปาก|ยิงฟัน|ยิ้ม|ชูมือ|ยกมือขึ้น|แบมือ)(?:ให้ดู|หน่อย|สิ|ซิ)+)"
        + @"|(?<Stain>\b(?:there(?:'?s| is)|(?:you|u)(?:'ve| have)?(?: got)?|is that|is there) (?:(?:some|a|an|still|any|fresh) )*(?:blood|fur|hair|mud|dirt|feathers?|something|jam|wool|scratch(?:es)?) (?:\w+ )?(?:on|in|under|between|all over) (?:your|ur)\b|\b(?:is|are) (?:that|those|this|these) (?:(?:your|real|fresh) )*(?:blood|fur|feathers?|claws|fangs|paw ?prints?|scratches|bite ?marks?)\b|\b(?:your|ur) (?:shoes|boots|hands|sleeves?|nails|clothes|shirt|mouth) (?:is|are|look|looks) (?:(?:so|all|a bit|very) )*(?:muddy|dirty|bloody|wet|red|torn)\b|\b(?:máu|lông|bùn)(?: \w+)? (?:trên|dính) (?:áo|tay|miệng|giày|răng)\b|\b(?:áo|tay|miệng|giày|răng)(?: (?:bạn|cậu))? (?:có|dính|toàn) (?:máu|lông|bùn)\b|(?:มี|เปื้อน)(?:รอย)?(?:เลือด|ขน|โคลน)(?:ที่|บน|ติด|เปื้อน)|(?:เสื้อ|มือ|ปาก|รองเท้า)(?:เธอ)?(?:เปื้อน|มี)(?:เลือด|ขน|โคลน))"
        + @"|(?<Shelter>\block (?:(?:your|ur|the|all|my|our) )+(?:doors?|windows?|house)\b|\b(?:hide|stay|sleep|meet|hang out|spend the night) (?:\w+ )?(?:in|at|over at) (?:my|your|ur|the) (?:house|place|home|barn|cellar|church|inn)\b|\b(?:nobody|no one|noone) (?:should )?(?:goes?|walks?|sleeps?) (?:home )?alone\b|\b(?:let'?s|we should|let us) (?:all )?(?:hide|split up|stick together|stay together|stay inside|barricade)\b|\b(?:khóa|khoá|đóng) (?:kỹ |chặt )?cửa\b|\b(?:ngủ|trốn|ở) nhà (?:mình|bạn|cậu|tui)(?: đêm nay| tối nay)(?: nha| đi| được không)*\W*$|(?:ล็อก|ล็อค|ปิด)ประตู(?:บ้าน)?(?:ด้วย|ดีๆ|ให้ดี|กัน)|(?:นอน|ซ่อน|หลบ)(?:ที่)?บ้าน(?:เรา|เธอ)(?:คืนนี้|ไหม|ได้ไหม|กัน))"
        + @"|(?<Contradiction>\bhow does that fit together\b|\bsao lại mâu thuẫn\b|ทำไมพูดขัดกันเอง)"
        + @"|(?<PartyGame>\bwould (?:you|u) rather\b|\btruth or dare\b|\bnever have i ever\b|\b(?:two|2) truths\b|\bheads or tails\b|\brock,? paper\b|\bnói thật hay (?:thử thách|mạo hiểm)\b|\boẳn tù tì\b|เป่ายิ้งฉุบ|ความจริงหรือ(?:ความ)?(?:กล้า|ท้า))"
        + $@"|(?<Treat>\b(?:who|(?<!does )any(?:one|body)) (?:(?:here|else) )?(?:wants?|would like|fancies|needs) (?:(?:some|a|an|any|more|piece|cup|slice|of|my) )*{Food}\b|\bi(?:'ve)? (?:just )?(?:made|brought|baked|cooked|prepared) (?:(?:some|a|an|you|us|every\w+|fresh|warm|hot|more|pot|of|the) )*{Food}\b|^\W*(?:here,? )?(?:take|have|try) (?:(?:some|a|an|my|one|another|piece|cup|slice|of) )+{Food}\b)", RegexOptions.CultureInvariant)]
    private static partial Regex Banter();

    /// <summary>What is no thing to choose: "yes or no?", "guilty or innocent?", "you or me?"</summary>
    private const string NoThing = @"(?!(?:yes|no|not|none|nothing|something|anything|any\w*|else|what|who|how|why|when|where|is|are|was|were|did|do|does|can|will|i|me|you|u|him|her|he|she|it|they|them|we|us|this|that|now|never|later|today|tonight|tomorrow|dead|alive|good|bad|evil|guilty|innocent|clean|village|town|true|truth|false|fake|real|right|wrong|honest|lying|lies|liar|friend|foe|enemy|human|person|player|bot|robot|ai|man|woman|boy|girl|male|female|old|young|kill|save|skip|wait|stay|leave|trust|claim|serious|joking|sure|maybe|both|either|neither|trick|dare|day|night|on|in|at|by|for|with|so|because|\d+|không|khong|ko|chưa|chua|gì|sao|ai|thật|giả|đúng|sai|nói|sói|dân|tốt|xấu|sống|chết|người|máy|trai|gái|nam|nữ|mình|bạn|tui|tôi|có|là|đã|sẽ|đang|ngày|đêm)\b)";

    /// <summary>What a thing of his is for, when somebody lets him choose.</summary>
    [GeneratedRegex(@"^\W*(?:(?:so|hey|and|but|ok|tell me|wait)\W+)*(?:(?:is|are) (?:that|this|those|these|the|your|ur) \w+|(?:do|did) (?:you|u) (?:carry|wear|bring|have|keep|need|use|take) (?:that|this|those|these|the|your|an?|all) \w+)[^?]*? (?<one>(?<for>for|against|from) (?:\w+ ){0,2}?\w+),? or (?:is it |maybe |rather )*(?<other>\k<for> (?:\w+ ){0,2}?\w+)\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex EitherPurpose();

    /// <summary>
    /// Each word of the two things is checked against NoThing, so "guilty or innocent?" isn't a
    /// matter of taste. The condition on asks decides about the ending: after "do you like" the
    /// question mark may be missing, but bare words need it, so "lion or king?" fits and the plain
    /// "lion or king" doesn't. The first gives "lion" and "king" for Words. Thai has its own branch
    /// with the same two names.
    /// </summary>
    [GeneratedRegex($@"^\W*(?:(?:ok|so|hey|hi|quick|guys|everyone|and|now|question|important|tell me|honestly)[,:! ]+)*(?:(?<asks>(?:do|would) (?:you|u) (?:like|prefer|love|want)|(?:what|which)(?: one)? do (?:you|u) (?:like|prefer)(?: more| better)?|(?:bạn |cậu )?thích)(?: more)?[,:]? )?(?<one>(?:(?:an?|the) )?{NoThing}\p{{L}}+(?: {NoThing}\p{{L}}+)?),? (?:or|hay) (?<other>(?:(?:an?|the) )?{NoThing}\p{{L}}+(?: {NoThing}\p{{L}}+)?)(?(asks)(?: (?:more|better|hơn|vậy|thế))?\W*|(?: (?:vậy|thế))?\W*\?\W*)$|^(?:เธอ|คุณ)?(?:ชอบ|เอา)(?<one>[ก-๙]{{2,14}})หรือ(?!เปล่า|ป่าว|ยัง|ไม่)(?<other>[ก-๙]{{2,14}}?)(?:มากกว่า|กัน|ดี|ล่ะ|อะ|คะ|ครับ)*\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex EitherThing();

    /// <summary>
    /// Needs "yourself" or "your own" as the one to be saved, which the caller marks with
    /// IsAboutWord. "Why didn't you save Cornelius?" doesn't fit, and becomes WhyNotSaved by way of
    /// RefineWhy, without that mark.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:(?:didn'?t|did not|don'?t|haven'?t|wouldn'?t|couldn'?t) (?:you|u)|(?:did|do|have|could) (?:you|u) (?:not|never))(?: \w+)? (?:protect|guard|save|heal|defend|watch|rescue|help)(?:ed|d)? (?:over )?(?:yourself|urself|your own)\b|\bsao (?:bạn |cậu )?(?:lại )?không (?:tự )?(?:bảo vệ|cứu|canh) (?:chính )?(?:mình|bản thân)\b|ทำไม(?:เธอ|คุณ)?(?:ถึง)?ไม่(?:ช่วย|กัน|คุ้มกัน|ปกป้อง|เฝ้า)ตัวเอง", RegexOptions.CultureInvariant)]
    private static partial Regex WhyNotYourself();

    /// <summary>"Bram, is it you or Ada?" is for him, though he is one of the two.</summary>
    [GeneratedRegex(@"\b(?:you|u),? or\b|\bor (?:you|u)\b(?! \w)|\b(?:bạn|cậu) hay\b|\bhay (?:là )?(?:bạn|cậu)\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex YouOr();

    /// <summary>What somebody may have lost that is no part of the match.</summary>
    private const string Thing = @"(?:your|ur) (?:(?:other|left|right|old|lost|little) )*(?!wol|zazo|kill|vot|partner|target|prey|victim|role|card|suspect|mate|team|match|friend|voice|neighbour|claim|plan|power|poison|potion|head|mind|face|reason|proof|answer)\w+";

    /// <summary>
    /// Thing refuses words that belong to the match, so "did you find your boot?" fits but "did you
    /// find your partner?" doesn't. Up to three words may follow, as in "did you find your boot
    /// yet?". The alternatives for what was taken or borrowed don't use Thing but list the objects,
    /// because "who has your vote?" would be too close.
    /// </summary>
    [GeneratedRegex($@"\b(?:did|have) (?:you|u) (?:ever |finally |already |really )*f(?:ou|i)nd {Thing}(?:,? \w+){{0,3}}\W*$|\bhave (?:you|u) got {Thing} back\b|\b(?:did|has) any(?:body|one) f(?:ou|i)nd {Thing}|\b(?:is|are) {Thing} (?:back|home|found)\b|\bany (?:news|sign|trace) (?:of|about|from) {Thing}|\b(?:did|has) {Thing} (?:come?|came|turn(?:ed)?|show(?:ed|n)?) (?:home|back|up)\b|\b(?:what happened to|who (?:has|took|stole|borrowed|ate)) (?:your|ur) (?:\w+ )?(?:boots?|shoes?|hat|scarf|lantern|keys?|goat|cat|dog|ladle|umbrella|gloves?|socks?|marrow|soup|pie)\W*$|\btìm (?:thấy|được|ra) (?:chiếc |cái |đôi |con )?(?:giày|ủng|dép|mũ|nón|đèn|chìa khóa|mèo|dê|đồ)\b[^?]* chưa\W*$|หา(?:รองเท้า|หมวก|ตะเกียง|กุญแจ|แมว|แพะ|ของ)[^?]*เจอ(?:หรือ)?(?:ยัง|ไหม|มั้ย)", RegexOptions.CultureInvariant)]
    private static partial Regex HasFoundThing();

    /// <summary>
    /// Wants something hidden as the object, such as roles or who somebody is: "can the ghosts see
    /// who the wolves are?" fits, while a plain "can ghosts see?" doesn't. Questions about what the
    /// dead eat are caught earlier by GhostFood.
    /// </summary>
    [GeneratedRegex(@"\b(?:do|can|will|does) (?:the )?(?:spirits?|ghosts?|dead(?: people| players| ones)?) (?:\w+ )?(?:see|know|learn|find out) (?:who|which|what|all|everything|everybody's|everyone's|everyones|our|the|his|her|their) ?(?:\w+ )*(?:is|are|was|were|wolves|wolf|killers?|roles?|cards?|everything|zazovudas?)\b", RegexOptions.CultureInvariant)]
    private static partial Regex SpiritsSee();

    /// <summary>
    /// Covers both "why didn't you bite me?" and "why did you let me live?". "Me" or "us" has to
    /// follow the verb, so the same question about a named player is left to other rules.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:(?:didn't|didnt|did not) (?:you|u)|(?:did|have) (?:you|u) (?:not|never)|(?:you|u) (?:didn't|didnt|never))(?: \w+)? (?:bite|bitten|bit|attack(?:ed)?|kill(?:ed)?|eat|eaten|hunt(?:ed)?|target(?:ed)?) (?:me|us)\b|\bwhy (?:did|have) (?:you|u) (?:let me live|spared? me)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Spared();

    /// <summary>
    /// Used for Prey, where it sets Number to -1, the same value that DayIn gives for yesterday. It
    /// is wider than the pattern for days: "last night" and a bare "before" count here, but not
    /// there.
    /// </summary>
    [GeneratedRegex(@"\b(?:last night|yesterday|last time|before)\b|\b(?:hôm|hom|đêm|dem) qua\b|เมื่อคืน|เมื่อวาน", RegexOptions.CultureInvariant)]
    private static partial Regex LastNight();

    /// <summary>
    /// Sets Number to 1 for questions such as "who died first?". It is asked after DayIn, so where
    /// both apply, as in a finding on day 2, the day is kept.
    /// </summary>
    [GeneratedRegex(@"\bfirst\b|\bđầu tiên\b|คนแรก", RegexOptions.CultureInvariant)]
    private static partial Regex First();

    [GeneratedRegex(@"\b(?:who|whom|which one|anyone|anybody|someone|somebody)\b.*\b(?:should|shall|do|can|could|must) i\b|\b(?:should|shall|do|can|could) i\b.*\b(?:someone|somebody|anyone|anybody)\b", RegexOptions.CultureInvariant)]
    private static partial Regex ShouldI();

    /// <summary>
    /// Looks for two opposite judgements around "or", in either order. "Do you believe her, or do
    /// you suspect her?" fits, and then IsAboutTrust is set for an opinion, unless it is about the
    /// asker. "Do you trust Ada or Ned?" holds one judgement and doesn't fit.
    /// </summary>
    [GeneratedRegex(@"\b(?:trust|believe|like|for|good|innocent|yes)\b.* or .*\b(?:suspect|distrust|doubt|against|bad|evil|guilty|not|no)\b|\b(?:suspect|against|bad|evil|guilty)\b.* or .*\b(?:trust|believe|for|good|innocent)\b", RegexOptions.CultureInvariant)]
    private static partial Regex EitherWay();

    /// <summary>"Witch, did you save somebody?" asks for a deed, and "Witch, save me" for help.</summary>
    [GeneratedRegex(@"\b(?:did|have) (?:you|u)\b|\bwas (?:it|that) (?:you|u)\b|\bcó (?:cứu|bảo vệ|dùng|soi)\b|\bsoi\b.*\b(?:chưa|không)\b|(?:ช่วย|กัน|ใช้|ส่อง).*(?:ไหม|มั้ย|ยัง|ปะ)", RegexOptions.CultureInvariant)]
    private static partial Regex HasDone();

    /// <summary>
    /// Tells the length of a match from its rules: both can come in as Goal, and Refine makes it
    /// Length when a span of time is asked for.
    /// </summary>
    [GeneratedRegex(@"\bhow (?:long|many (?:minutes|hours))\b|\b(?:bao lâu|mấy phút|bao nhiêu phút)\b|นาน(?:แค่ไหน|เท่าไหร่|ไหม|มั้ย)|กี่นาที", RegexOptions.CultureInvariant)]
    private static partial Regex HowLong();

    /// <summary>
    /// Sets IsForAnother for Seen and Finding, beside the word group Else, when more than the first
    /// result is wanted: "did you find a second wolf?" or "and the other night?".
    /// </summary>
    [GeneratedRegex(@"\b(?:else|another one|second (?:wolf|one|look|check)|the other (?:one|night)|other people|others)\b", RegexOptions.CultureInvariant)]
    private static partial Regex AnotherOne();

    /// <summary>
    /// The word for the time has to stand right before "did you", so "when did you check Ada?" fits
    /// and "did you check Ada when she was quiet?" doesn't. The player who was looked at isn't part
    /// of it; the caller finds him among the names.
    /// </summary>
    [GeneratedRegex(@"\b(?:when|(?:in )?(?:which|what) night) did (?:you|u) (?:check|look at|investigate|scan|see|find)\b", RegexOptions.CultureInvariant)]
    private static partial Regex WhenLooked();

    /// <summary>
    /// Between "did" and the verb there is room for a name of one or two words, so titled names fit
    /// too. "Percy, did Midge say anything to you?" can come in as Silence, and becomes a question
    /// for what Percy found out.
    /// </summary>
    [GeneratedRegex(@"\b(?:did|has) \w+(?: \w+)? (?:say|tell|said|told|talk|speak|spoken|talked)\b", RegexOptions.CultureInvariant)]
    private static partial Regex HasSaid();

    /// <summary>"Did you know it was me?"</summary>
    [GeneratedRegex(@"\b(?:did|have) (?:you|u) (?:\w+ )?(?:know|known|suspect(?:ed)?|notice[d]?|guess(?:ed)?|reali[sz]ed?|figured?|see through|seen through|buy|bought)\b", RegexOptions.CultureInvariant)]
    private static partial Regex HasNoticed();

    /// <summary>
    /// The group me tells the caller to take the asker; his own card counts as himself. "Him",
    /// "her" and "them" are refused before a word in "-ing", as "did you see her leaving?" is no
    /// look at a card. In Vietnamese and Thai a closing word for "yet" or "not" has to follow, for
    /// without it the same words could be a statement.
    /// </summary>
    [GeneratedRegex(@"\b(?:did|have) (?:you|u) (?:\w+ )?(?:check(?:ed)?|(?:look|peek)(?:ed)? at|investigated?|scan(?:ned)?|see|seen|(?:have|had|take|taken|got) (?:a|another) (?:\w+ )?(?:look|peek) at) (?:(?<me>me|my (?:card|role))\b|(?:his|her|their) (?:card|role)\b|(?:him|her|them)\b(?! \w+ing\b))|\bsoi (?:nó|hắn|ổng|bả|(?:anh|cô|bạn) (?:ấy|ta|đó)|người (?:đó|này|kia))\b(?=.*(?:chưa|không)\b)|ส่อง(?:เขา|เค้า|มัน|คนนั้น|คนนี้)(?=.*(?:ยัง|ไหม|มั้ย|ปะ))", RegexOptions.CultureInvariant)]
    private static partial Regex LookedAt();

    /// <summary>
    /// Has two uses. In Refine it keeps "who killed the Seer?" as Killers, which would otherwise
    /// become a search for whoever has the Seer's card. In the last return it sets IsAboutVictim,
    /// which says that the card belongs to the one who died.
    /// </summary>
    [GeneratedRegex(@"\b(?:who|what) (?:killed|bit|ate|murdered|got|shot|poisoned|voted out|hanged)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Slain();

    /// <summary>
    /// The asker wants to be told his own vote, which Refine turns into Ballot. It ignores case,
    /// unlike its neighbours. The Vietnamese part uses (?&lt;!\w) and (?!\w) for the same purpose
    /// as \b.
    /// </summary>
    [GeneratedRegex(@"\bwhom? did i vote\b|(?<!\w)mình (?:đã )?vote (?:cho )?ai (?:vậy|hôm qua|đêm qua|nhỉ|rồi)(?!\w)|เรา(?:ได้)?โหวตใครไป", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex MyVote();

    /// <summary>
    /// Tells "who was eaten?" from "who died?": both are WhoDied, but the first sets IsAboutVictim.
    /// Killing or shooting doesn't count here, as the words are those for eating and biting.
    /// </summary>
    [GeneratedRegex(@"\b(?:eat|eats|ate|eaten|bite|bites|bit|bitten)\b|(?<!\w)(?:cắn|ăn thịt|an thit)(?!\w)|กัด|กิน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Eaten();

    /// <summary>
    /// The end of the text has to follow, apart from "yet" or "already", so "have you voted yet?"
    /// asks for his ballot here, while "did you vote for Ada?" goes on and is sorted by its names.
    /// </summary>
    [GeneratedRegex(@"\b(?:did|have) (?:you|u) (?:already |all )?voted?(?: yet| already)?\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex HasVoted();

    /// <summary>
    /// "Can the Seer see wolves?" asks for the rules of a card, which Refine makes Meaning. The
    /// article is needed and has to come right after the opening, so a question that speaks to the
    /// Seer himself doesn't fit. It checks no card name; the caller does that by role.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:so|ok|and|but|wait|hey|guys)\W+)*(?:can|does|do|will|what if|what happens (?:if|when)|how (?:often|many times) (?:can|does)) (?:the|a|an) ", RegexOptions.CultureInvariant)]
    private static partial Regex OfCard();

    /// <summary>
    /// Turns a question for a suspect into one for another suspect, where the named player is the
    /// one to leave out. "Besides me" and "besides you" are refused, since they don't set the named
    /// player aside.
    /// </summary>
    [GeneratedRegex(@"\b(?:besides|except(?: for)?|apart from|aside from|other than)\b(?! me\b| you\b)", RegexOptions.CultureInvariant)]
    private static partial Regex Besides();

    /// <summary>
    /// Gets the text behind the called name, so it begins at ^ and lets a comma or blank pass. An
    /// article or a word like "your" has to follow, as a thing is asked about. The kind is then
    /// None instead of an opinion about the player.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:and |but |so )?(?:what|how) about (?:the|your|that|those|these|this|a|an) ", RegexOptions.CultureInvariant)]
    private static partial Regex WhatAbout();

    [GeneratedRegex(@"\b(?:did i|have i|i) (?:\w+ )?voted?\b", RegexOptions.CultureInvariant)]
    private static partial Regex DidIVote();

    [GeneratedRegex(@"\b(?:i'?m|i am)\b", RegexOptions.CultureInvariant)]
    private static partial Regex IAm();

    /// <summary>"Why did you look at Bram?" asks for a Seer's choice.</summary>
    [GeneratedRegex(@"\bwhy (?:did|have|would) (?:you|u) (?:\w+ )?(?:check|look at|looked at|investigate|scan)|\bsao (?:(?:bạn|ban|cậu|cau) )?(?:(?:lại|lai|chọn|chon) )?soi\b|ทำไม(?:เธอ|คุณ)?(?:ถึง)?(?:ส่อง|ตรวจ|เช็ค)", RegexOptions.CultureInvariant)]
    private static partial Regex WhyLooked();

    /// <summary>"Who didn't vote?" asks for more than "why is nobody voting?"</summary>
    [GeneratedRegex(@"\b(?:did|didn'?t|forgot|abstained|skipped|held back)\b|\bkhông (?:vote|bỏ phiếu)|ไม่ได้(?:โหวต|ลง)", RegexOptions.CultureInvariant)]
    private static partial Regex HeldBack();

    /// <summary>
    /// An opinion on "my card" is about whoever asks, so isAboutAsker becomes true without a "me",
    /// and Seat is set to him.
    /// </summary>
    [GeneratedRegex(@"\bmy (?:role|card)\b", RegexOptions.CultureInvariant)]
    private static partial Regex MyCard();

    /// <summary>"Why did you think I claimed Seer?" is about the asker's words.</summary>
    [GeneratedRegex(@"\b(?:i|i've|i have) (?:ever )?(?:claimed|claim|said|told|was|am)\b", RegexOptions.CultureInvariant)]
    private static partial Regex OwnClaim();

    /// <summary>"Is it Bram?" doesn't call him.</summary>
    [GeneratedRegex(@"^\W*(?:(?:so|ok|but|and|or|then|well)\W+)*(?:is|was|isn't|isnt|wasn't|wasnt) it $", RegexOptions.CultureInvariant)]
    private static partial Regex IsIt();

    /// <summary>"Why is everybody voting Bram" doesn't, either.</summary>
    [GeneratedRegex(@"\bwhy (?:is|are|does|do|did|has|have) (?:every\w+|all|they|people|we|the (?:others|village))\b.*\b(?:vot|accus|suspect|blam|attack|hat|push|kill|hang)\w*(?: for| against| on)? $", RegexOptions.CultureInvariant)]
    private static partial Regex AllAgainst();

    /// <summary>After a name at the beginning: what is asked of him.</summary>
    [GeneratedRegex(@"^ (?:is it|was it|do you|did you|are you|should we|can we) ", RegexOptions.CultureInvariant)]
    private static partial Regex AsksHim();

    /// <summary>
    /// Gets the text behind the first name. In "Bram do you believe the Seer" it shows that Bram is
    /// asked and not judged, so he moves to to and seat becomes -1, while the card stays in the
    /// clause. The comma may be missing.
    /// </summary>
    [GeneratedRegex(@"^,? (?:do|did|would|can) (?:you|u) (?:trust|believe|like|follow)\b", RegexOptions.CultureInvariant)]
    private static partial Regex DoYou();

    [GeneratedRegex(@"\b(?:did|do|am) i (?:have to )?(?:die|dead)\b|\bi(?:'m| am| was)? (?:dead|died|killed)\b", RegexOptions.CultureInvariant)]
    private static partial Regex OfOwnDeath();

    /// <summary>
    /// The first sign that a reason is wanted from the one spoken to. It says nothing about the
    /// subject, so Understand goes on to ask for a word of the match, a "me", a second name or
    /// WhyThat before it keeps the kind as Why, and otherwise falls back to Meant.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:did|do|are|were|have|would) (?:you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex WhyYou();

    /// <summary>
    /// Lists what people do in a match by talking, choosing and defending. "Why did you change your
    /// mind?" fits and stays Why, but "why did you cough?" doesn't. One word may come between, as
    /// in "why did you suddenly switch?".
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:did|do|are|were|have|would) (?:you|u)(?: \w+)?? (?:do|doing|done|say|saying|said|think|thinking|sure|certain|choose|pick|picked|name|point|change|changed|switch|switched|flip|flipped|decide|want|defend|defending|protect|protecting|save|saving|go|agree|follow|know|care|lie|lying|lied)\b", RegexOptions.CultureInvariant)]
    private static partial Regex WhyThat();

    /// <summary>
    /// Recognizes a question about the person: "are you taller than Ada?" or "what's in your pot?".
    /// Up to two words may stand before "your", but "what's wrong with your plan?" is refused. It
    /// is a wide net, so its callers use it just for kind None, and check for the match as well.
    /// </summary>
    [GeneratedRegex(@"\b(?:did|do|are|were|have|would|can|could|will) (?:you|u)\b|\b(?:what|where|who|how|why)(?:'?s| is| are|'?re) (?:(?!wrong)\w+ ){0,2}(?:your|ur)\b|\bis it true (?:that )?(?:you|u)", RegexOptions.CultureInvariant)]
    private static partial Regex WhatYou();

    /// <summary>
    /// "Who did you vote for and why?" comes in as Why because of its last word, but wants a name
    /// too. It therefore becomes SuspectAndWhy before RefineWhy is asked.
    /// </summary>
    [GeneratedRegex(@"\b(?:who|whom) did (?:you|u) vote\b.*\b(?:and|&) why\b", RegexOptions.CultureInvariant)]
    private static partial Regex WhoAndWhy();

    [GeneratedRegex(@"\b(?:what|which|whose|who)\b.*\b(?:did|have) i (?:ever )?(?:claim|say (?:that )?(?:i am|i'm|im|i was)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex OwnWord();

    /// <summary>
    /// In Refine it turns Power into Why, as a reason is asked for and not the power. Later it sets
    /// IsAboutWord for such a Why. Vietnamese and Thai can put "why" before or behind the deed, so
    /// both orders are given.
    /// </summary>
    [GeneratedRegex(@"\bwhy\b.*\b(?:poison|shoot|shot)|\bsao\b.*(?:đầu độc|bắn)|(?:đầu độc|bắn).*\bsao\b|ทำไม.*(?:วางยา|ยิง)|(?:วางยา|ยิง).*ทำไม", RegexOptions.CultureInvariant)]
    private static partial Regex WhyStruck();

    /// <summary>
    /// Picks questions about sleep out of those about Health and marks them with IsAboutWord, so
    /// "did you sleep well?" can be told from "how are you?".
    /// </summary>
    [GeneratedRegex(@"\b(?:sleep|slept|asleep|awake)\b|ngủ|นอน|หลับ", RegexOptions.CultureInvariant)]
    private static partial Regex OfSleep();

    /// <summary>
    /// Separates the place from the trade: "where do you live?" and "where's your house?" fit,
    /// while "what do you do for a living?" has no "where" and stays Life.
    /// </summary>
    [GeneratedRegex(@"\bwhere(?:'?s| exactly)? (?:do|is|does|your)\b.*\b(?:live|house|home)\b|\bnhà\b.*\b(?:đâu|chỗ nào)\b|\bsống ở (?:đâu|chỗ nào)\b|บ้าน.*ไหน", RegexOptions.CultureInvariant)]
    private static partial Regex OfHouse();

    /// <summary>
    /// Marks a question about Life as one about his work. "What do you do" has to end the text,
    /// because with more behind it, as in "what do you do at night?", it isn't about a job. Some
    /// Vietnamese is also given without its marks, as people type it.
    /// </summary>
    [GeneratedRegex(@"\b(?:job|work|profession|for a living|what do (?:you|u) do\W*$)|nghề|nghe gi|công việc|ทำงาน|อาชีพ", RegexOptions.CultureInvariant)]
    private static partial Regex OfTrade();

    /// <summary>
    /// Says that a vote was cast and not just a suspicion held. It sets IsAboutVerdict for reasons,
    /// and in Between it shows that "why did you vote for Ada or Ned?" wants a reason and not a
    /// choice.
    /// </summary>
    [GeneratedRegex(@"\bdid (?:you|u) (?:just |all )?vote\b|\b(?:you|u) (?:just )?voted\b|\byour vote\b", RegexOptions.CultureInvariant)]
    private static partial Regex YourVote();

    /// <summary>
    /// Looking and protecting fit as soon as an intention stands before them, as in "did you want
    /// to check Ada?". Biting, killing or picking also need "next" or "first" later on, so "who did
    /// you want to kill next?" fits and "did you want to kill Ada?" doesn't.
    /// </summary>
    [GeneratedRegex(@"\b(?:did (?:you|u) (?:want|mean|plan) to|were (?:you|u) (?:gonna|(?:going|planning|about) to)|would (?:you|u) have|(?:you|u) (?:wanted|planned|meant|were going|were about) to|(?:you|u) would have) (?:(?:look|check|investigate|protect|save|guard|heal|poison)(?:ed|d)?\b|(?:bite|bitten|eat|eaten|kill|killed|pick|picked|choose|chosen|take|taken)\b.*\b(?:next|first)\b)|\bnext on your list\b|\b(?:was|were) your next (?:victim|prey|target|dinner|meal)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Planned();

    /// <summary>
    /// Looks for disbelief in a story: "did you really", "is it true you". The words refused behind
    /// it are those of doubt about the match or about him as a player, so "do you really think so?"
    /// and "are you really human?" are no tales. The last \w makes sure that something follows.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?:did|do|are|were|have|can|could) (?:you|u) (?:really|actually|seriously)|is it true(?: that)? (?:you|u)) (?!(?:think|believe|mean|want|need|say|said|know|sure|do (?:it|that|this)|done|going|leaving|kill|bite|bit|eat|die|dead|alive|lie|lying|lied|a? ?(?:bot|human|person|robot|ai|computer|machine|real|player)|real|human|protect|save|serious|ok|okay|fine|in)\b)\w", RegexOptions.CultureInvariant)]
    private static partial Regex Told();

    /// <summary>
    /// DayIn reads the groups: "on day 3" fills number, "second night" gives 2, and "yesterday"
    /// gives -1. The last alternatives for a first day have no group, and a match without one
    /// counts as 1. Just a single digit is taken, so "day 12" isn't read as 1. "It's day 2" is
    /// refused by the look behind, as it tells the time and doesn't ask about that day.
    /// </summary>
    [GeneratedRegex(@"(?:(?<!\b(?:its|it's|it is|only|just|still) )\bday|\bnight|\bngày|\bngay|\bđêm|\bdem|วันที่|วัน|คืนที่|คืน)\s*(?<number>\d)(?!\d)|(?<second>\b(?:second|2nd) (?:day|night)\b|\b(?:ngày|ngay|đêm|dem) (?:thứ|thu) hai\b)|(?<third>\b(?:third|3rd) (?:day|night)\b|\b(?:ngày|ngay|đêm|dem) (?:thứ|thu) ba\b)|(?<before>\byesterday\b|\b(?:hôm|hom|đêm|dem) qua\b|เมื่อวาน)|\b(?:first|1st) (?:day|night)\b|\b(?:ngày|ngay|hôm|hom|đêm|dem) (?:đầu|dau)\b|วันแรก|คืนแรก", RegexOptions.CultureInvariant)]
    private static partial Regex Day();
}

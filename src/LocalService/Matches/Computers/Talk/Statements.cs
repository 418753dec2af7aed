using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Understands what a thought says, and of whom.</summary>
internal sealed partial class Statements(Gist gist, Questions questions)
{
    /// <summary>What may stand between "not" and the role, such as "really the".</summary>
    private const int LongestArticle = 10;

    /// <summary>What a thought means; "he" is the <paramref name="latest"/> who was named, at whom the speaker may have <paramref name="hasLooked">just looked</paramref>.</summary>
    public Remark Understand(Clause clause, int latest, bool hasLooked)
    {
        var (text, words, seats, role) = (clause.Text, clause.Words, clause.Seats, clause.Role);
        var seat = seats is [var named, ..] ? named.Seat : -1;

        // "Nell?" asks her for her opinion
        if (seats is [var alone] && !text.Remove(alone.At, alone.Length).Any(char.IsLetter))
            return text.Contains('?') ? new Remark(Topic.Asks, alone.Seat) { Question = Question.Suspect } : new Remark(Topic.SmallTalk, alone.Seat);
        if (hasLooked && latest != clause.Speaker && Verdict(clause) is { } verdict)
            return new Remark(Topic.Found, latest, verdict);

        // "I found a wolf: Bram"
        if (seats is [var found] && text[..found.At].TrimEnd() is [.., ':'] && !text[found.End..].Any(char.IsLetter) && ((clause.Has("Evil") && !clause.IsDenied("Evil")) || FoundOne().IsMatch(text)))
            return new Remark(clause.Has("Looked") ? Topic.Found : Topic.Suspects, found.Seat, RoleCode.Zazovuda);

        // "Bram, vote!" doesn't mean him
        if (seats is [{ At: 0 } idle] && OnlyVote().IsMatch(text[idle.End..]))
            return new Remark(Topic.Asks, seat) { Question = Question.Vote, To = seat };

        // "Bram, vote with me!" asks for his vote
        if (seats is [var voting] ? VoteWithMe().IsMatch(text.Remove(voting.At, voting.Length)) : seats.Length == 0 && clause.Has("Vote") && VoteWithMe().IsMatch(text))
            return new Remark(Topic.CallsForVote) { To = seat };

        // "Bram and Ada both claim Seer" wonders which of them it is
        if (seats is [var boaster, var rival] && role != default && Wording.BothClaim().IsMatch(text[rival.End..]))
            return new Remark(Topic.Asks, boaster.Seat) { Question = Question.WhichToTrust, Other = rival.Seat };

        // "I compared Bram and Ada, same side" is a Detective's word
        if (seats is [var first, var second] && Compared().Match(text) is { Success: true } look && !text.Contains('?'))
            return new Remark(look.Groups["other"].Success ? Topic.OtherSides : Topic.SameSide, first.Seat) { Other = second.Seat, Also = [new Remark(Topic.Claims, Role: RoleCode.Detective)] };
        if (Questions.AboutStory(clause) is { } story)
            return AboutHim(story, clause, latest);
        var (heard, share) = gist.Of(clause);

        // "Bram, you are a judge" is nothing against him
        if (share < 1 && heard.Topic == Topic.Suspects && role == default && !clause.Has("Doubt") && YouAre().IsMatch(text))
            return new Remark(Topic.SmallTalk, seat);
        if (seat < 0 && RescuedYou().IsMatch(text))
            return new Remark(Topic.SmallTalk) { OfYou = Topic.Trusts, IsRescue = true };

        // "Bram is the Witch, don't vote him"
        if (heard.Topic == Topic.Pleads && seat < 0 && latest >= 0 && latest != clause.Speaker && clause.Has("Pronoun") && !clause.Has("Me"))
            return new Remark(Topic.Trusts, latest);
        if (heard.Topic == Topic.Pleads && (seat < 0 || share > Gist.Sure))
            return new Remark(Topic.Asks, clause.Speaker) { Question = Question.Opinion, IsAboutAsker = true, IsAboutTrust = true, To = (seats is [var begged, ..] && text[..begged.At].Trim(' ', ',') is "" or "please" or "pls" or "no" or "oh") || (seats is [var hearer] && !text[hearer.End..].Any(char.IsLetter) && !words.Begins(text, "Begins")) ? seat : -1 };

        if (Recalled(clause, heard.Topic) is { } recalled)
            return recalled;

        // "you said Villager, Bram"
        if (seats is [var pretender] && clause.NamesVillager && !text[pretender.End..].Any(char.IsLetter) && words.Opening(text, "You") is > 0 and var saying && words.Begins(text[saying..].TrimStart(), "Says"))
            return new Remark(Topic.Asks, pretender.Seat, role) { Question = Question.OwnRole, To = pretender.Seat };

        // "Bram voted for Ada, and she was good" is held against him
        if (seats is [var voter, var voted, ..] && heard.Topic != Topic.Asks && !clause.Has("You") && text[voter.End..voted.At] is var link && words.Begins(link.TrimStart(), "Voted") && words.Find(text[voted.End..], "Trust") is { } virtue && !clause.IsDenied(voted.End + virtue.At))
            return new Remark(Topic.Suspects, voter.Seat) { Why = Occasion.ReasonVoted, Other = voted.Seat };

        // "Bram claims a card that isn't in the deck"
        if (seats is [var impostor] && !text.Contains('?') && NotDealt().IsMatch(text))
            return new Remark(Topic.Suspects, impostor.Seat) { Why = Occasion.ReasonNotDealt };

        // "Bram, you are wrong about Ada" speaks for her
        if (heard.Topic == Topic.Trusts && seats is [var mistaken, var wronged] && clause.BeginsWith(mistaken) && words.Ends(text[..wronged.At].TrimEnd(), "Hardly"))
            return new Remark(Topic.Trusts, wronged.Seat) { To = mistaken.Seat };

        // "Bram, you helped us against Ada, so it must be Tib" accuses the last one
        if (seats is [_, .., var left] && !text.Contains('?') && words.Ends(text[..left.At].TrimEnd(), "SoItIs") && !words.Has(text[left.End..], "Trust"))
            return new Remark(Topic.Suspects, left.Seat) { Also = [.. seats[..^1].Where(other => other.At > 0 && clause.IsDenied(other.At)).Select(static other => new Remark(Topic.Trusts, other.Seat))] };

        // "Bram, vote with me and Ada" isn't against her
        if (seats is [.., var ally] && text[..ally.At].TrimEnd() is var before && words.Ends(before, "And") && words.Has(before, "WithMe"))
            return new Remark(Topic.SmallTalk, ally.Seat);

        // "Bram, Ada says you are the wolf" wants to hear what he says to it
        if (seats is [var accused, var teller] && clause.BeginsWith(accused) && words.Opening(text[teller.End..].TrimStart(), "Says") is > 0 and var verb && text[teller.End..].TrimStart()[verb..] is var said && words.Has(said, "You") && (words.Has(said, "Doubt") || words.Has(said, "ItIsYou") || words.Has(said, "Looked") || (role != default && !clause.NamesVillager)))
            return new Remark(Topic.Asks, accused.Seat) { Question = Question.Guilt, To = accused.Seat, Other = teller.Seat };

        // and so does "Bram, Ada suspects you"
        if (seats is [var charged, ..] && clause.BeginsWith(charged) && !text.Contains('?') && AccusesYou().IsMatch(text[charged.End..]))
            return new Remark(Topic.Asks, charged.Seat) { Question = Question.Guilt, To = charged.Seat, Other = seats.Length > 1 ? seats[1].Seat : -1 };

        // "Bram, I never said I'm the Seer" is nothing against him
        if (words.Find(text, "IAm") is { } unsaid && words.Ends(text[..unsaid.At].TrimEnd(), "Unreal") && seats is [{ At: 0 }])
            return new Remark(heard.Topic == Topic.Corrects ? heard.Topic : Topic.SmallTalk, seat);

        // "I'm not the wolf, Bram" speaks for oneself
        if (words.Find(text, "IAm") is { } self && text[self.End..].TrimStart() is var denial && words.Opening(denial, "Not") is > 0 and var not && denial[not..] is var rest && !text.Contains('?')
            && (words.FindRoles(rest).Any(static card => card.Name.At < LongestArticle) || words.Find(rest, "Evil") is { At: < LongestArticle }) && words.Find(text[..self.At], "If") is null)
            return seats is [.., var other] && other.At > self.At && OnlyIs().IsMatch(text[other.End..]) ? new Remark(Topic.Suspects, other.Seat) : new Remark(Topic.Asks, clause.Speaker) { Question = Question.Opinion, IsAboutAsker = true, To = seat };

        // "so Bram claims Seer" asks nothing, unless a question follows
        if (share < 1 && heard is { Topic: Topic.Asks, Question: not Question.Silence } && seats is [var claimant, ..] && !text.Contains('?') && !text.Split(", ").Skip(1).Any(part => words.Begins(part, "Begins")) && words.Begins(text[claimant.End..].TrimStart(), "Says") && words.HasOnly(text[..claimant.At], "Lead"))
            return new Remark(Topic.SmallTalk, seat);

        // "Bram or Ada is the wolf" asks nothing
        if (heard.Question == Question.WhichToDoubt && !text.Contains('?') && clause.Has("Evil") && !clause.Has("Who") && clause.Choice() is var (former, latter))
            return new Remark(Topic.Suspects, former) { Also = [new Remark(Topic.Suspects, latter)] };

        // "Bram is right, Ada is too quiet" asks neither of them
        if (heard.Question == Question.Silence && seats is [_, .., var silent] && !text.Contains('?') && !clause.Has("You") && IsQuiet().IsMatch(text[silent.End..]))
            return new Remark(Topic.Suspects, silent.Seat);
        if (heard.Topic == Topic.Asks || (clause.Choice() is var (one, two) && (one == clause.Speaker || two == clause.Speaker)))
            return AboutHim(questions.Understand(heard.Question, clause), clause, latest);

        // "me Witch" claims it, too, but "our Witch is dead" doesn't
        if (heard.Topic == Topic.Claims && role != default && seat < 0 && !clause.Has("Not") && !clause.Has("If") && (clause.Has("Me") || !clause.Has("Perished")) && !clause.Has("IAm") && !IsSomebody().IsMatch(text))

            // and "Seer, Augur?" calls for them
            return text.Contains('?') && !clause.Has("Me") ? new Remark(Topic.Asks, Role: role) { Question = Question.WhoHasRole } : new Remark(Topic.Claims, Role: role);
        if (seats.Length == 2 && clause.Choice() is not null && !clause.Has("Trust"))
            return new Remark(Topic.Suspects, seat) { Also = [new Remark(Topic.Suspects, seats[1].Seat)] };
        if (seats.Length > 1 && (clause.Has("SameSide") || clause.Has("OtherSides")))
            return new Remark(clause.Has("SameSide") && !clause.IsDenied("SameSide") ? Topic.SameSide : Topic.OtherSides, seat) { Other = seats[1].Seat };

        (seat, seats) = Subject(clause, latest);

        // "you were right about Bram" praises somebody else
        if (heard.Topic is Topic.Praises or Topic.Apologises && seats is [var occasion, ..] && PraisesYou().IsMatch(text[..occasion.At]))
            return new Remark(heard.Topic) { To = clause.Seats is [var praised, _, ..] && clause.BeginsWith(praised) ? praised.Seat : seats.Length > 1 ? seats[^1].Seat : -1 };

        // "thank you, Witch" is for the Witch, whoever that is
        if (heard.Topic is Topic.Thanks or Topic.Praises && seat < 0 && clause.NamesVillager && role != RoleCode.Villager && !clause.Has("IAm"))
            return WereGood().IsMatch(text) ? new Remark(Topic.Praises) : new Remark(heard.Topic, Role: role);

        // "whoever bites me will regret it" threatens nobody who is there
        if (heard.Topic == Topic.Threatens && seat < 0 && Whoever().IsMatch(text))
            return new Remark(Topic.SmallTalk);
        if (heard.Topic == Topic.Threatens && (seat >= 0 || (clause.Has("Pronoun") && latest != clause.Speaker)))
            return new Remark(Topic.Threatens, seat >= 0 ? seat : latest);

        // in "does the Witch still have her potion" she is the Witch, and in "I checked Bram, clean" it is he who is clean
        if (seat < 0 && latest != clause.Speaker && (clause.Has("Pronoun") || (hasLooked && heard.Topic is Topic.Trusts or Topic.Suspects or Topic.Found))
            && (role == default || (words.Find(text, "Pronoun")?.At ?? 0) < words.FindRole(text, role)!.Value.At))
            seat = latest;
        if (seat < 0 || heard.Topic is Topic.Soothes or Topic.Scolds or Topic.Corrects or Topic.Offers or Topic.Greets or Topic.Thanks or Topic.Apologises or Topic.Praises or Topic.Wishes or Topic.Moans or Topic.Leaves or Topic.Insults or Topic.Announces)
        {
            return new Remark(heard.Topic is Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.Found or Topic.Claims or Topic.SameSide or Topic.OtherSides ? Topic.SmallTalk : heard.Topic, seat)
            {
                // "we should kill the Witch"
                Role = heard.Topic is Topic.SmallTalk or Topic.CallsForVote && clause.NamesVillager && clause.Has("Vote") ? role : RoleCode.Unknown,
                Mentions = heard.Topic is Topic.SmallTalk or Topic.Moans or Topic.Boasts && clause.NamesVillager && !clause.Has("IAm") ? role : RoleCode.Unknown,
                OfYou = seat < 0 && heard.Topic is Topic.Suspects or Topic.CallsForVote && clause.Has("You") ? heard.Topic : null,
            };
        }

        // "hey Bram, Ada said it was you" tells him something about her
        var judged = Judge(clause, seat, seats, heard.Topic, share);
        if (judged.Topic is Topic.Trusts or Topic.SmallTalk && judged.Seat >= 0 && !text.Contains('?') && !clause.Has("Not") && Guards().IsMatch(text))
            judged = judged with { Topic = Topic.Trusts, IsGuard = true };
        if (judged.Topic == Topic.Trusts && Rescued().IsMatch(text))
            judged = judged with { IsRescue = true };
        if (judged.Topic == Topic.Trusts && WasRight().IsMatch(text))
            judged = judged with { IsAboutWord = true };
        return judged.To < 0 && clause.Seats is [var called, ..] && called.Seat != judged.Seat && clause.BeginsWith(called) ? judged with { To = called.Seat } : judged;
    }

    /// <summary>"Bram, you said Ada is bad", "yesterday you wanted to hang Ada, Bram" and "you trusted Ada" want to hear why; null when nobody is told what he has said or done.</summary>
    private static Remark? Recalled(Clause clause, Topic heard)
    {
        var (text, words) = (clause.Text, clause.Words);
        var (hearer, about) = clause.Seats switch
        {
            [var first, var second] when clause.BeginsWith(first) => (first, second),
            [var first, var second] when clause.EndsInCall(second) || text[first.End..second.At].Trim() == "" && !text[second.End..].Any(char.IsLetter) => (second, first),
            [var only] when !clause.BeginsWith(only) => (default, only),
            _ => default((Named, Named)),
        };
        if (about == default)
            return null;
        var said = text[(hearer.At < about.At ? hearer.End : 0)..about.At].TrimStart(' ', ',');
        var told = Earlier().Replace(said, "");

        // "you accused Ada, and she was innocent" is held against him
        if (words.Begins(told, "Blamed") && (hearer == default ? !text.Contains('?') : heard != Topic.Asks))
            return hearer == default ? new Remark(Topic.Asks, about.Seat) { Question = Question.Why, IsAboutWord = true } : new Remark(Topic.Suspects, hearer.Seat) { Why = Occasion.ReasonAccused, Other = about.Seat };
        var deed = told[words.Opening(told, "You")..].TrimStart();
        if (deed == told || (hearer == default && words.Has(deed, "You")))
            return null;

        // "you never said a word about Ada"
        if (HeldBack().IsMatch(deed))
            return new Remark(Topic.Asks, about.Seat) { Question = Question.WhyNot, To = hearer == default ? -1 : hearer.Seat };
        var trusts = Trusted().IsMatch(YouSaidThatYou().Replace(deed, "")) && (told != said || !text.Contains('?'));

        // "you said Ada was good"
        trusts |= words.Begins(deed, "Says") && words.Has(text[about.End..], "Trust") && !clause.Has("Not");
        return trusts || words.Begins(deed, "Says") || Wanted().IsMatch(deed) ? new Remark(Topic.Asks, about.Seat) { Question = Question.Why, To = hearer == default ? -1 : hearer.Seat, IsAboutWord = true, IsAboutTrust = trusts } : null;
    }

    /// <summary>What a look has shown, when that is all that is said: "I checked Bram", and then "wolf".</summary>
    private static RoleCode? Verdict(Clause clause)
    {
        var (words, isDenied) = (clause.Words, clause.Has("Not"));
        if (clause.Seats.Length > 0 || clause.Text.Contains('?') || (clause.Role == default && !clause.Has("Evil") && !clause.Has("Trust")) || !words.HasOnly(words.WithoutRoles(clause.Text), "Trust", "Evil", "Not", "Pronoun", "Filler"))
            return null;
        return clause.Role != default && !isDenied ? clause.Role : isDenied != (clause.Has("Evil") || clause.Role == RoleCode.Zazovuda) ? RoleCode.Zazovuda : RoleCode.Villager;
    }

    /// <summary>"Is he lying?", "who voted for him?" and "what was he?" are about whoever was named last.</summary>
    private static Remark AboutHim(Remark question, Clause clause, int latest)
    {
        // "did you look at her?" asks what a look has shown, when nobody else was named
        if (question is { Question: Question.Checked, Seat: < 0, OfYou: null })
            return latest >= 0 && latest != clause.Speaker && latest != question.To ? question with { Seat = latest } : question with { Question = Question.Seen, Seat = question.To, IsAboutWord = false };
        var isAboutHim = question is { Seat: < 0, IsAboutAsker: false, Question: Question.Opinion or Question.Guilt or Question.OwnRole or Question.Voters or Question.VoteAlike or Question.Defenders or Question.Living or Question.Card or Question.Finding } && latest >= 0 && latest != clause.Speaker && clause.Has("Pronoun");
        return !isAboutHim ? question : question with
        {
            Seat = latest,
            Question = question.Question switch
            {
                Question.Guilt => Question.Opinion,
                Question.OwnRole => Question.Card,
                var known => known,
            },
        };
    }

    /// <summary>Of whom a thought speaks, and who is named in it apart from whoever is only spoken to.</summary>
    private static (int Seat, Named[] Seats) Subject(Clause clause, int latest)
    {
        var (text, words, seats) = (clause.Text, clause.Words, clause.Seats);

        // "Agatha, I told you, Ravi is the wolf" tells her about him, and so do "Agatha, it's Ravi!", "Agatha its not Ravi", "Agatha I trust Ravi" and "hey Agatha Ravi is good"
        if (seats is [var called, var told, ..] && clause.BeginsWith(called) && text[called.End..told.At] is var between
            && (words.Has(between, "ItIsNot") || words.Ends(between.TrimEnd(), "ItIs") || words.Begins(between.TrimStart(), "Me") || words.Begins(between.TrimStart(), "Forbids")
                || (text[told.End..].Any(char.IsLetter) && (between.StartsWith(',') || between.Trim() == "" || words.Has(between, "Tells") || words.Begins(between.TrimStart(), "Leave")))))
            return (told.Seat, seats[1..]);

        // "Vera he was so quiet all day" tells her about somebody else; in Thai, it speaks of Vera
        if (seats is [{ At: 0 } listener] && latest >= 0 && latest != listener.Seat && latest != clause.Speaker && !clause.IsThai && words.Begins(text[listener.Length..].TrimStart(' ', ','), "Pronoun"))
            return (latest, []);
        return (seats is [var named, ..] ? named.Seat : -1, seats);
    }

    /// <summary>Whether a thought speaks for or against somebody, and what it says he is.</summary>
    private static Remark Judge(Clause clause, int seat, Named[] seats, Topic heard, float share)
    {
        var (text, words, role, isSure) = (clause.Text, clause.Words, clause.Role, share > Gist.Sure);

        // "Bram is surely good" and "I don't think Bram is bad" leave no doubt, whatever else is sure
        if (seats is [var plain] && Plainly().Match(text[plain.End..]) is { Success: true } said && text[..plain.At] is var opening && words.HasOnly(Hedge().Replace(Unbelieved().Replace(opening, ""), ""), "Lead", "Filler"))
            return said.Groups["good"].Success == (said.Groups["not"].Success == Unbelieved().IsMatch(opening)) ? new Remark(Topic.Trusts, seat) : new Remark(Topic.Suspects, seat, role == default || clause.NamesVillager ? RoleCode.Unknown : role);

        // "last chance everybody, it's Bram" accuses him, whatever comes before
        if (share < 1 && heard == Topic.SmallTalk && seats is [{ At: > 0 } last] && !text[last.End..].Any(char.IsLetter) && words.Ends(text[..last.At].TrimEnd(), "ItIs") && !clause.Has("Not") && !clause.Has("If"))
            return new Remark(Topic.Suspects, seat);

        // "I'll vote with you, Bram" is nothing against him
        if (seats is [var friend] && !clause.Has("Not") && !(heard == Topic.Suspects && isSure) && words.FindAll(text, "WithYou").Any(with => friend.At == 0 || text[..friend.At].TrimEnd(' ', ',').Length == with.End))
            return new Remark(Topic.Trusts, seat);

        // "I'll begin: I trust Bram"
        if (seats is [{ At: > 0 } trusted] && ITrust().IsMatch(text[..trusted.At]) && !clause.Has("Not") && !clause.Has("Reverses"))
            return new Remark(Topic.Trusts, seat);

        // "Bram, vote Ada with me and I'll trust you"
        if (seats is [.., var prey] && words.Find(text, "Vote") is { } call && call.End < prey.At && words.Begins(text[prey.End..].TrimStart(), "WithMe") && !clause.IsDenied(call.At))
            return new Remark(Topic.CallsForVote, prey.Seat);

        // "Bram I think we can win this" is said to Bram, and not of him
        if (share < 1 && heard is Topic.Suspects or Topic.CallsForVote && seats is [{ At: 0 } spoken] && Myself().IsMatch(text[spoken.Length..]) && !clause.Has("You") && !clause.Has("Doubt") && !clause.Has("Vote") && !clause.Has("Pronoun"))
            return new Remark(Topic.SmallTalk, seat);

        // "if we don't vote for Bram, we lose", and "if we vote for Bram, we lose"
        if (clause.Has("If") && clause.Has("Vote") && seats.Length < 2 && (clause.Has("Not") || Fears().IsMatch(text)))
            return new Remark(clause.Has("Not") ? Topic.CallsForVote : Topic.Trusts, seat);

        // "Bram says he's the Seer" takes no side, and neither does "Bram said Ada was good", of whom that speaks all the same
        var subject = seats is [var told, ..] ? told.End : words.Find(text, "Pronoun")?.End ?? text.Length;
        if (words.Begins(text[subject..].TrimStart(), "Says") && (seats.Length > 1 || (!(heard == Topic.Suspects && isSure) && (clause.NamesVillager || clause.Has("Pronoun")))))
            return new Remark(Topic.SmallTalk, seat) { Other = seats is [_, var spokenOf, ..] ? spokenOf.Seat : -1 };

        // "it's not me and not Bram, so it's Ada"
        if (seats is [var cleared, var left] && clause.IsDenied(cleared.At) && text[cleared.End..left.At] is var then && then.Any(char.IsLetter) && !words.Has(then, "Not") && words.HasOnly(then, "Filler"))
            return new Remark(Topic.Suspects, left.Seat) { Also = [new Remark(Topic.Trusts, cleared.Seat)] };

        // "I think Bram is the Vampire" is against him, though "I think Bram is the Witch" isn't
        if (heard == Topic.Trusts && role != default && RoleRule.Kills(RoleRule.Of(role).Gang) && seats is [var killer] && !clause.Has("Not") && !clause.Has("Hardly") && !clause.Has("If") && !text.Contains("doubt", StringComparison.Ordinal)
            && words.FindRole(text[killer.End..], role) is { } card && IsACard().IsMatch(text.Substring(killer.End, card.At)))
            return new Remark(Topic.Suspects, seat, role);

        // "Momo must be the wolf" and "Momo isn't the killer" are clear, whatever examples come near them
        if ((share < 1 || role is not (default(RoleCode) or RoleCode.Zazovuda)) && seats.Length < 2 && heard is Topic.Suspects or Topic.Trusts && clause.Has("Evil") && !clause.NamesVillager && !clause.Has("Hardly") && (clause.IsDenied("Evil") || !clause.Has("Not")))
            return new Remark(clause.IsDenied("Evil") ? Topic.Trusts : Topic.Suspects, seat, clause.IsDenied("Evil") ? RoleCode.Unknown : role == default ? RoleCode.Unknown : role);

        // "Bram, a villager wouldn't say that"
        if (share >= 1 && seats.Length < 2 && heard == Topic.Suspects && role == RoleCode.Villager && clause.Has("Not"))
            return new Remark(heard, seat);
        if (isSure && seats.Length < 2 && heard is Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.SmallTalk
            && (role == default || heard == Topic.SmallTalk || ((heard == Topic.Trusts || (heard == Topic.Suspects && clause.Has("Not"))) && !clause.NamesVillager))
            && (heard == Topic.Trusts || !clause.Has("Not") || share >= 1 || clause.IsThai))
            return new Remark(heard, seat, heard == Topic.Suspects && role != default ? role : RoleCode.Unknown);
        if (heard == Topic.Found && isSure && role is default(RoleCode) or RoleCode.Villager && seats.Length == 1 && Glance(clause) is { } seen)
            return new Remark(Topic.Found, seat, seen);

        // "I checked Bram, he's a wolf, vote him" is news before all
        if (clause.Has("Vote") && seats.Length == 1 && clause.Has("IHave") && Glance(clause) == RoleCode.Zazovuda)
            return new Remark(Topic.Found, seat, RoleCode.Zazovuda);

        // whom to vote for, and who lies, matters more than the card that is named along with it
        if (clause.Has("Vote") && (heard != Topic.Suspects || (seats is [{ At: 0 } asked, _, ..] && text[asked.Length..].StartsWith(','))))
            return Vote(clause, seat, seats);
        if (clause.Has("Doubt") && (role == default || clause.NamesVillager))
            return new Remark(clause.IsDenied("Doubt") ? Topic.Trusts : Topic.Suspects, seat);
        if (role != default)
            return Card(clause, seat, seats, heard, share);

        // "Bram accused Ada only to look innocent", "I trust Bram less than Ada"
        if (clause.Has("Trust") && !clause.IsDenied("Trust"))
            return clause.Has("Reverses") ? new Remark(Topic.Suspects, seat) : Cleared(seat, heard, isSure);
        return new Remark(clause.Has("Trust") ? Topic.Suspects
            : seats is [var denied, ..] && clause.IsDenied(denied.At) ? Topic.Trusts
            : heard is Topic.Suspects or Topic.Trusts or Topic.CallsForVote ? heard : Topic.SmallTalk, seat);
    }

    /// <summary>What somebody has seen at a look, as in "I checked Bram, clean": without its marks, the Vietnamese word for looking is the one for a wolf.</summary>
    private static RoleCode? Glance(Clause clause)
    {
        if (clause.Words.Find(clause.Text, "Looked") is not { } glance)
            return null;
        int[] evils = [.. clause.Words.FindAll(clause.Text, "Evil").Select(static word => word.At).Where(at => at != glance.At)];
        return evils.Any(at => !clause.IsDenied(at)) ? RoleCode.Zazovuda : evils.Length > 0 || clause.Role != default || clause.Has("Trust") ? RoleCode.Villager : null;
    }

    private static Remark Vote(Clause clause, int seat, Named[] seats)
    {
        // "don't vote Bram vote Ada"
        var votes = clause.Words.FindAll(clause.Text, "Vote");
        if (seats is [var former, var latter] && votes is [var no, var yes] && clause.IsDenied(no.At) && !clause.IsDenied(yes.At) && yes.At > former.At)
            return new Remark(Topic.CallsForVote, latter.Seat) { Also = [new Remark(Topic.Trusts, former.Seat)] };

        // "Bram, vote for Ada", "I follow Bram, vote Ada"
        var target = seats.Length > 1 && votes is [var vote, ..] && seats.FirstOrDefault(found => found.At > vote.At || clause.Text.IndexOf(clause.Text.Substring(found.At, found.Length), vote.End, StringComparison.Ordinal) >= 0) is { At: > 0 } meant ? meant.Seat : seat;
        return new Remark(clause.IsDenied("Vote") ? Topic.Trusts : Topic.CallsForVote, target);
    }

    /// <summary>What is said of somebody along with a card: that he has it, mostly.</summary>
    private static Remark Card(Clause clause, int seat, Named[] seats, Topic heard, float share)
    {
        var (text, words, isSure) = (clause.Text, clause.Words, share > Gist.Sure);
        var card = words.FindRole(text, clause.Role)!.Value;

        // "the Seer said that Bram is a Zazovuda" isn't the Seer's own word
        if (seats is [var told] && words.FindRoles(text).MinBy(static role => role.Name.At) is { Role: not RoleCode.Unknown, Name: var teller } && words.HasOnly(Late().Replace(text[..teller.At], ""), "Filler") && told.At > teller.End && words.Has(text[teller.End..told.At], "Reports"))
            return clause.Has("Evil") && !clause.IsDenied("Evil") ? new Remark(Topic.Suspects, seat, RoleCode.Zazovuda) : new Remark(heard == Topic.Suspects && !clause.Has("Not") ? Topic.Suspects : text[told.End..].Any(char.IsLetter) || !words.Ends(text[..told.At].TrimEnd(), "Looked") ? Topic.Trusts : Topic.SmallTalk, seat);

        // "Bram is the Witch" says who he is; "Bram voted for the Seer" and "Witch, poison Bram" speak against him
        var isEnglish = words.HasMarks && text.All(char.IsAscii);
        var holder = seats.Length == 0 ? words.Find(text, "Pronoun") : seats is [var named] ? new Word(text.Substring(named.At, named.Length), named.At) : null;
        var link = holder is not { } owner ? null : card.At >= owner.End ? text[owner.End..card.At] : card.End <= owner.At ? text[card.End..owner.At] : null;
        var isJoined = link is not null && (isEnglish ? Links().IsMatch(link) : words.HasOnly(link, "Filler"));
        var isCalled = isJoined && card.At > holder!.Value.End;
        if (clause.NamesVillager && !isCalled && ((heard == Topic.Suspects && clause.Has("Voted")) || (heard is Topic.Suspects or Topic.CallsForVote && isSure)))
            return new Remark(Topic.Suspects, seat);

        // "the Bodyguard will protect Bram" doesn't say who Bram is
        if (clause.NamesVillager && !isCalled && heard == Topic.Trusts && Protects().IsMatch(text))
            return new Remark(Topic.Trusts, seat);

        // "Seer, check Bram tonight" calls the Seer
        if (card.At == 0 && heard == Topic.SmallTalk && share > 0)
            return new Remark(Topic.SmallTalk, seat);
        if (clause.IsDenied(card.At))
            return clause.NamesVillager ? new Remark(Topic.Suspects, seat) : Cleared(seat, heard, isSure);

        // "Bram only pretends to be the Seer"
        if (clause.NamesVillager && clause.Has("Reverses"))
            return new Remark(Topic.Suspects, seat);

        // "Bram wants the Seer out" doesn't say that he is the Seer
        if (clause.NamesVillager && isEnglish && link is not null && !isJoined)
            return new Remark(clause.Has("Vote") || clause.Has("Voted") ? Topic.Suspects : clause.Has("Trust") && !clause.Has("Not") ? Topic.Trusts : heard is Topic.Trusts or Topic.Suspects ? heard : Topic.SmallTalk, seat);

        // "2 is a Zazovuda" and "Bram is Seer" are opinions, unless one has looked
        var isOpinion = isEnglish && isCalled && !text.Contains('?') && holder!.Value.At == 0 && !text[card.End..].Any(char.IsLetter);
        var hasLooked = (heard == Topic.Found && isSure && clause.Role != RoleCode.Villager && !isOpinion) || words.FindAll(text, "Looked").Any(look => (look.At < card.At || look.At >= card.End) && !clause.IsDenied(look.At));

        // "maybe Bram is the Fool" is neither praise nor blame
        return new Remark(hasLooked ? Topic.Found : RoleRule.Of(clause.Role).Gang == GangCode.Fool ? Topic.SmallTalk : RoleRule.Kills(RoleRule.Of(clause.Role).Gang) ? Topic.Suspects : Topic.Trusts, seat, clause.Role);
    }

    /// <summary>"Checked Bram, clean" tells what a look has shown.</summary>
    private static Remark Cleared(int seat, Topic heard, bool isSure) => heard == Topic.Found && isSure ? new Remark(Topic.Found, seat, RoleCode.Villager) : new Remark(Topic.Trusts, seat);

    [GeneratedRegex(@"^\W*(?:(?:hey|ok|so|please|pls|everyone|everybody|all|guys|come on|can you|can u|will you|would you|you should|let's|lets)\W+)*(?:vote (?:together )?with me|join (?:me|my vote)|vote (?:the same )?as i do|follow my vote|(?:vote|bỏ phiếu) (?:cùng|với|theo) (?:mình|tui|tôi))(?:\W+(?:please|pls|today|now|ok|again|guys|everyone|everybody|all|nha|nhé|đi))*\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex VoteWithMe();

    [GeneratedRegex(@"\b(?:you|u|your)\b.*\b(?:about|against|with|on|for|of|to|catching|finding|seeing|spotting|exposing|hanging|saving) $", RegexOptions.CultureInvariant)]
    private static partial Regex PraisesYou();

    /// <summary>What stands between somebody and his card.</summary>
    [GeneratedRegex(@"(?:^|\b(?:is|was|are|were|be|been|being|as|like|isn't|isnt|wasn't|wasnt|'s)\b)(?:[ ,:=]+(?:the|an?|our|my|your|real|true|not|one|other|last|only|obviously|probably|definitely|really|maybe|perhaps|surely|clearly|actually|still|totally|just|also))*[ ,:=]*$", RegexOptions.CultureInvariant)]
    private static partial Regex Links();

    [GeneratedRegex(@"^ (?:(?:is|was|seems|looks|sounds)(?<not>(?: (?:def|definitely|really|just|obviously|surely))? not|n'?t)?|(?<not>ain'?t|can'?t be|cannot be|(?:doesn'?t|does not) (?:seem|look|sound))) (?:(?:(?!hardly|barely)\w+ly|very|quite|so|pretty|such|that|kinda|super|mega|def|\d+ ?%) )*(?:(?<good>good|nice|innocent|clean|clear|cleared|safe|fine|harmless|trustworthy|honest|legit|town|village|genuine)|bad|evil|guilty|lying|suspicious|sus|weird|fishy|shady|sketchy|scum|scummy|fake|dangerous)(?:,? (?:to me|today|tbh|imo|i think|too|also|as well|though|then|for sure|i guess))*\W*$"
        + @"|^(?<not> (?:không|đâu)(?: phải| có)?)?(?: (?:là|hơi|rất|khá|chắc))* (?:(?<good>tốt|vô tội|thật thà|trong sạch|sạch|dân|ổn|đáng tin|người tốt)|sói|nói dối|đáng nghi|khả nghi|ác|kẻ xấu)(?: (?:mà|đó|lắm|nha|thôi|đâu))*\W*$"
        + @"|^ ?(?<not>ไม่(?:ใช่)?)? ?(?:เป็น|คือ)? ?(?:(?<good>คนดี|บริสุทธิ์|ชาวบ้าน|ซื่อสัตย์|คลีน)|หมาป่า|โกหก|น่าสงสัย|ตัวร้าย)(?:แน่ๆ|แน่|หรอก|นะ|มาก|เลย| )*$", RegexOptions.CultureInvariant)]
    private static partial Regex Plainly();

    /// <summary>What may stand before a verdict without changing it, and what turns it round.</summary>
    [GeneratedRegex(@"\b(?:maybe|perhaps|probably|tbh|ngl|honestly|lowkey|i'?m (?:pretty )?sure|(?:(?:mình|tôi|tui) (?:nghĩ|thấy|tin|đoán)|chắc)(?: là)?)\b|(?:เรา|ฉัน|ผม)(?:ว่า|คิดว่า)|น่าจะ", RegexOptions.CultureInvariant)]
    private static partial Regex Hedge();

    [GeneratedRegex(@"\b(?:i (?:don'?t|do not) (?:really )?(?:think|believe)|no way|(?:mình|tôi|tui) (?:không|đâu có) (?:nghĩ|tin)(?: là)?)\b|(?:เรา|ฉัน|ผม)?ไม่(?:คิดว่า|เชื่อว่า)", RegexOptions.CultureInvariant)]
    private static partial Regex Unbelieved();

    /// <summary>"Gus was the Seer", whoever that is, is said of somebody else.</summary>
    [GeneratedRegex(@"^\W*(?:(?:so|and|but|because|well|ok)\W+)*(?!(?:me|it|its|that|this|truth|role|card)\b)\w+ (?:is|was) (?:the|our|an?) ", RegexOptions.CultureInvariant)]
    private static partial Regex IsSomebody();

    [GeneratedRegex(@"\b(?:found|caught) (?:one|him|her|them)(?: of them)?:", RegexOptions.CultureInvariant)]
    private static partial Regex FoundOne();

    [GeneratedRegex(@"\bi (?:(?:do|really|still|only|fully) )?(?:trust|believe) $", RegexOptions.CultureInvariant)]
    private static partial Regex ITrust();

    [GeneratedRegex(@"\b(?:protect|guard|sav|heal|watch)(?:s|e|ed|es|ing)?\b", RegexOptions.CultureInvariant)]
    private static partial Regex Protects();

    [GeneratedRegex(@"\b(?:dead|late|real|true|only|first)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Late();

    [GeneratedRegex(@"\b(?:lose|lost|sad|sorry|regret|mistake|wrong|angry|mad|(?:wolves|zazovudas|they|monsters) win)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Fears();

    [GeneratedRegex(@"^,? (?:please |pls |just |now |come on,? |c'?mon,? |also |(?:don'?t|do not) forget to |remember to |(?:you|u) (?:should|must|have to|need to|can) |(?:can|could|will|would|won'?t) (?:you|u) )*vote(?: now| please| pls| already| finally| too| also| as well| today| yet|,? or .*)*\W*$|^,? (?:(?:bạn|cậu|hãy|cũng|mau|nhớ) )+(?:vote|bỏ phiếu)(?: (?:đi|luôn|nha|nhé|nào))*\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex OnlyVote();

    [GeneratedRegex(@"^(?!(?:can|could|should|must|may|might|will|would|don|shouldn|never)(?:'?t)?\b)(?:\w+ )?(?:trust|trusted|believe|believed|defend|defended|protect|protected|liked|vouched for|spoke up for|spoke for|sided with|covered for) $|(?<!không |chẳng |chả )\b(?:tin|tin tưởng|bênh) $|(?<!ไม่)(?:เชื่อ|ไว้ใจ|ปกป้อง) ?$", RegexOptions.CultureInvariant)]
    private static partial Regex Trusted();

    [GeneratedRegex(@"^(?:\w+ )?(?:said|say|told (?:me|us|everybody|everyone)|claimed|swore) (?:that )?(?:you|u) ", RegexOptions.CultureInvariant)]
    private static partial Regex YouSaidThatYou();

    [GeneratedRegex(@"^(?:\w+ )?(?:(?:wanted|tried|told us|asked us|promised|agreed) (?:me |us |all )?to (?:hang|vote|kill|lynch|get|see)|were (?:\w+ )?(?:against|after|sure (?:it was|about))|suspected|pushed|called|went after|thought|say)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Wanted();

    [GeneratedRegex(@"^(?:(?:did|have) ?(?:n'?t|not|never)|never)(?: \w+)?? (?:say|said|speak|spoke|spoken|talk|talked|accused?|suspect(?:ed)?|voted?|mention(?:ed)?|named?|blamed?|attack(?:ed)?|doubt(?:ed)?)\b", RegexOptions.CultureInvariant)]
    private static partial Regex HeldBack();

    /// <summary>What stands before "you said": when it was, and little words.</summary>
    [GeneratedRegex(@"^\W*(?:(?:that'?s (?:a lie|not true|wrong|false)|you lie|liar|no|yesterday|earlier|before|first|just now|last night|a minute ago|so|but|and|wait|hey|ok|i thought|i remember|remember|didn't|didnt)\W+)*", RegexOptions.CultureInvariant)]
    private static partial Regex Earlier();

    /// <summary>Whom a guard keeps alive, tonight or always.</summary>
    [GeneratedRegex(@"\bi(?:'?m|'?ll| am| will| can| also| just| always| gonna| going to)* (?:guard|protect|watch over|guarding|protecting|watching over|save|heal|rescue|look after|take care of (?:you|u)|keep (?:you|u|@|\w+) (?:safe|alive))\b|\bi(?:'?ve| have) (?:got )?(?:your|ur) back\b|\b(?:mình|tôi|tui|em|tao) (?:(?:sẽ|luôn|đang|cũng) )*(?:cứu|bảo vệ|canh|gác)\b|(?:เรา|ฉัน|ผม|หนู|กู)(?:จะ|ก็|กำลัง)*(?:ช่วย|คุ้ม|ปกป้อง|เฝ้า)", RegexOptions.CultureInvariant)]
    private static partial Regex Guards();

    [GeneratedRegex(@"\bi (?:always )?(?:guard|protect|watch over)\b.* (?:every|each|all) nights?\b|\b(?:i |i was the one who |me who |^(?:ok |yes |and |so |haha |phew |again )*)(?:also |just |have |was )?(?:saved|protecting|guarding|protected|guarded|healed|rescued)\b|\b(?:mình|tôi|tui|em|tao) (?:đã |vừa |mới )?(?:cứu|bảo vệ)\b|(?:เรา|ฉัน|ผม|หนู|กู)(?:ได้)?(?:ช่วย|คุ้ม|ปกป้อง)", RegexOptions.CultureInvariant)]
    private static partial Regex Rescued();

    /// <summary>What is said of somebody's words, and not of himself.</summary>
    [GeneratedRegex(@"\b(?:was|is|has been) (?:\w+ )?right\b|\b(?:nói|đoán|nghĩ) (?:đã )?(?:đúng|trúng)\b|(?:พูด|เดา|ทาย|คิด)ถูก", RegexOptions.CultureInvariant)]
    private static partial Regex WasRight();

    [GeneratedRegex(@"\b(?:whoever|(?:any|every)(?:one|body) who)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Whoever();

    [GeneratedRegex(@"\b(?:you|u)(?:'?re| are) (?:an?|the|our) \w+\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex YouAre();

    /// <summary>What stands between a player and the card that he has.</summary>
    [GeneratedRegex(@"^(?:'s| (?:is|was|(?:must|might|may|could|has to|will) be))(?: (?:the|an?|our|really|surely|probably|definitely|actually))* $| là (?:một |con )?$|^ ?(?:เป็น|คือ)$", RegexOptions.CultureInvariant)]
    private static partial Regex IsACard();

    /// <summary>"I'm not the wolf, Ada is".</summary>
    [GeneratedRegex(@"^ is\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex OnlyIs();

    [GeneratedRegex(@"^\W*(?:(?:and|but|ok|so|remember)\W+)*i (?:also |just |have |was )?(?:saved|protecting|guarding|protected|guarded|healed|rescued) (?:you|u|ya)\b(?!.*\b(?:now|so|save|protect)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex RescuedYou();

    [GeneratedRegex(@"^,? (?:(?!(?:i|we|if|when|why|who|you|u|because|did|does|has|never|not)\b)\w+ ){1,4}?(?:(?:also|now|still|already|just|really|both|all) )*(?:calls|called|suspects?|suspected|accuses?|accused|blames?|blamed|doubts?|distrusts?|(?:does ?n'?t|do ?n'?t|does not|do not|can ?n?'?t) (?:trust|believe)|(?:thinks?|says?|said|believes?) (?:that )?(?:it'?s|it is|it was)|vote[sd]? (?:for|against)|voted|(?:is|are) (?:after|against|voting (?:for )?|looking at)|points? (?:at|to)|named?|wants? to (?:hang|vote(?: for)?|kill|lynch)) (?:you|u)\b|^,? (?:nobody|no one|noone) (?:trusts|believes) (?:you|u)\b|^,? (?:(?!(?:mình|tôi|tui|tao|em|ai|sao|nếu)\b)\w+ ){1,3}?(?:đang |đã |cũng )?(?:nghi(?: ngờ)?|tố(?: cáo)?|không tin|đổ tội cho|vote) (?:bạn|mày|cậu|ông|bà)\b|^,? ?(?!เรา|ฉัน|ผม|ใคร|ทำไม)\S+ ?(?:สงสัย|ไม่เชื่อ|กล่าวหา|โหวต)(?:เธอ|แก|นาย|คุณ|มึง)", RegexOptions.CultureInvariant)]
    private static partial Regex AccusesYou();

    [GeneratedRegex(@"\bi (?:have |just )?compared\b.*\b(?:(?<other>different|differ|opposite|not the same|not on the same|aren't|arent)|same|together|both)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Compared();

    [GeneratedRegex(@"\b(?:nobody|no one) (?:was|got|has been) (?:ever )?dealt\b|\b(?:card|role)\b.*\b(?:nobody|no one) (?:was dealt|got|has)\b|\b(?:isn't|isnt|is not|not|wasn't|was not|never) (?:even )?(?:in (?:the|this|our) deck|dealt)\b|\bno (?:such )?[\w ]{3,25} in (?:the|this|our) deck\b", RegexOptions.CultureInvariant)]
    private static partial Regex NotDealt();

    /// <summary>"You were a great Witch" is said to somebody, and not to whoever the Witch is.</summary>
    [GeneratedRegex(@"\b(?:you|u) (?:(?:were|are|was|make|made|played) (?:an?|the|such|one|really)|(?:played|did) (?:very |so |really )?(?:well|good|great|nicely))\b", RegexOptions.CultureInvariant)]
    private static partial Regex WereGood();

    [GeneratedRegex(@"^ (?:is|was|has been|seems|stays|keeps|looks|says) ", RegexOptions.CultureInvariant)]
    private static partial Regex IsQuiet();

    /// <summary>Where somebody goes on with himself, or with all.</summary>
    [GeneratedRegex(@"^,?\s+(?:i|im|i'm|ill|i'll|we|lets|let's|my)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Myself();
}

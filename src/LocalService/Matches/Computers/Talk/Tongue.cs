namespace Duskhollow.LocalService;

/// <summary>How a computer player says something: in his turn, in his words, and only while it still fits. It remembers what he has said.</summary>
internal sealed class Tongue(Situation my, Voter voter)
{
    // with few players everybody talks more, or the days get long
    private const int FewPlayers = 5;

    /// <summary>After so many seconds somebody says something.</summary>
    private const double LongestSilence = 4;

    /// <summary>So many seconds lie between two lines.</summary>
    private const double Pause = 3;

    /// <summary>Small talk that would have to wait longer for its turn is left out, so that answers stand near their questions.</summary>
    private const double LongestWait = 6;

    /// <summary>So many pauses news waits for an answer that is due.</summary>
    private const int MostPauses = 4;

    /// <summary>So many letters cost time; what is longer was ready on the tongue.</summary>
    private const int LongestEffort = 60;

    /// <summary>How often somebody who names a name in the last moments of the day speaks of the late hour.</summary>
    private const double Haste = 0.3;

    private int linesToday;

    /// <summary>Whether somebody has asked this player, and he is about to answer.</summary>
    private bool owesAnswer;

    /// <summary>The night in which a medium has asked this player, who is dead.</summary>
    private int seance;

    /// <summary>Until when nobody needs to hear again that he is innocent.</summary>
    private TimeSpan defended = TimeSpan.MinValue;

    /// <summary>Until when the news of a killer is talked about.</summary>
    private TimeSpan startled = TimeSpan.MinValue;

    /// <summary>Until when it still counts that this player has said who he is.</summary>
    private TimeSpan claimed = TimeSpan.MinValue;

    /// <summary>Until when this player is about to say who he is, or has just done so.</summary>
    private TimeSpan claiming = TimeSpan.MinValue;

    /// <summary>When this player spoke last.</summary>
    private TimeSpan spoke = TimeSpan.MinValue;

    /// <summary>Whom his last words answered; -1 for nobody.</summary>
    private int spokenTo = -1;

    /// <summary>Whom he has just called good or bad, and until when he sticks to it. Feelings change, but not between two questions.</summary>
    private readonly Dictionary<int, (bool Trusts, TimeSpan Until)> stances = [];

    /// <summary>Who this player says he is.</summary>
    public RoleCode Claimed { get; set; } = RoleCode.Unknown;

    /// <summary>Whether this player has told of a look that gives his role away.</summary>
    public bool HasReported { get; set; }

    /// <summary>The last killer whom this player has found, or says so.</summary>
    public Remark? Found { get; private set; }

    /// <summary>Of whom he has said that a look has shown them harmless.</summary>
    private readonly HashSet<int> cleared = [];

    /// <summary>The killers whom the others have heard of from this player.</summary>
    private readonly Dictionary<int, Remark> told = [];


    /// <summary>What he has said last against each player, other than that he has a feeling.</summary>
    private readonly Dictionary<int, Remark> charges = [];

    /// <summary>What he has said last against somebody, as long as it still holds; null for nothing.</summary>
    public Remark? ChargeAgainst(int seat) => charges.TryGetValue(seat, out var charge) && my.Mind.IsFair(charge) ? charge : null;

    /// <summary>What this player has told last about a look at somebody.</summary>
    public Remark? News { get; private set; }

    /// <summary>For whom the others should vote, as this player has said today; -1 for nobody.</summary>
    public int CalledFor { get; private set; } = -1;

    public bool HasCalled => CalledFor >= 0;

    /// <summary>Whether the village has heard this player today.</summary>
    public bool HasSpokenToday { get; private set; }

    /// <summary>Against whom he has sided with a person today, or said that he would vote; -1 for nobody.</summary>
    public int Promised { get; private set; } = -1;

    /// <summary>To whom he has promised it.</summary>
    private int ally = -1;

    /// <summary>For whom the others expect him to vote, by his own words; -1 for nobody.</summary>
    public int Announced => HasCalled ? CalledFor : Promised;

    /// <summary>Whom this player has accused today.</summary>
    public HashSet<int> AccusedToday { get; } = [];

    /// <summary>Whom he has asked today for a proof of what they say.</summary>
    public HashSet<int> ChallengedToday { get; } = [];

    /// <summary>Whether the village has come to the point today: somebody was accused, or has said who he is. Nobody opens the day after that.</summary>
    public bool IsUnderWay { get; set; }

    /// <summary>Whose opinion nobody needs to ask for today: somebody has, or he has named a name by himself.</summary>
    public HashSet<int> AskedToday { get; } = [];

    /// <summary>The person who is being answered; -1 for nobody.</summary>
    public int Asker { get; set; } = -1;

    /// <summary>Whose words, a person's or not, he is hearing; -1 for nobody's.</summary>
    public int Speaker { get; set; } = -1;

    /// <summary>Whom he has just accused; -1 for nobody.</summary>
    public int JustAccused => stances.Where(stance => !stance.Value.Trusts && my.Match.Agenda.Now < stance.Value.Until && my.Mind.Alive[stance.Key] && !my.Absolves(stance.Key)).OrderByDescending(static stance => stance.Value.Until).Select(static stance => stance.Key).FirstOrDefault(-1);

    /// <summary>Whether he has just spoken up for somebody (true), or is against him (false), as he is against whoever calls him a killer or claims his card; null for neither.</summary>
    public bool? StanceOn(int seat) => seat < 0 ? null
        : my.Absolves(seat) ? (stances.TryGetValue(seat, out var word) && word.Trusts && my.Match.Agenda.Now < word.Until ? true : null)
        : my.Mind.IsRival(seat) ? false
        : stances.TryGetValue(seat, out var stance) && my.Match.Agenda.Now < stance.Until ? stance.Trusts
        : my.Mind.Votes[my.Seat.Index] == seat || my.Mind.HasCalledMeKiller(seat) ? false : null;

    /// <summary>Whether he has spoken up for somebody today, or believed him. Nobody would take it for true that he has found a killer in him since.</summary>
    public bool HasTrusted(int seat) => voter.Spared.Contains(seat) || my.Mind.HasDefended(seat);

    /// <summary>Whether he would agree with somebody, thank or believe him whom he is against at the moment.</summary>
    private bool IsTooKind(Occasion occasion, int asker) =>
        (Believes(occasion) || Reconciles(occasion) || occasion is Occasion.Agrees or Occasion.PromisesVote or Occasion.Praised or Occasion.IsTrusted or Occasion.Thanked) && my.IsAlive && my.Stage is Stage.Day or Stage.Voting && StanceOn(asker) == false;

    /// <summary>Whether somebody is told to his face that he is believed.</summary>
    private static bool Believes(Occasion occasion) => occasion is Occasion.TrustsAsker or Occasion.HearsClaim;

    /// <summary>Whether somebody is told that nothing is held against him. Nobody accuses him in the next breath.</summary>
    private static bool Reconciles(Occasion occasion) => occasion is Occasion.Forgives or Occasion.HasNoGrudge;

    /// <summary>Since when nobody has spoken, or means to.</summary>
    public TimeSpan QuietSince => my.Match.Conversation.QuietSince(CurrentTalk);

    public bool IsQuiet => my.Match.Agenda.Now - QuietSince > TimeSpan.FromSeconds(LongestSilence * my.Match.Tempo.Thinking);

    /// <summary>Whether this player's last words still hang in the air.</summary>
    public bool HasJustSpoken => my.Match.Agenda.Now < spoke + TimeSpan.FromSeconds(2 * LongestWait * my.Match.Tempo.Thinking);

    /// <summary>Whether this player may talk about the weather: somebody else has spoken last, and not against him.</summary>
    public bool MayChat => !HasJustSpoken && my.Match.Agenda.Now >= startled && my.Match.Conversation.LastSpeaker(my.IsAlive) != my.Seat.Index && !IsAccused;

    /// <summary>Whether the last words were against this player.</summary>
    private bool IsAccused => my.Match.Conversation.IsAbout(my.Seat.Index, strictly: true);

    /// <summary>Whether this player has just said that he is innocent, or is about to.</summary>
    public bool HasDefended => my.Match.Agenda.Now < defended;

    public bool IsClaiming => my.Match.Agenda.Now < claiming;

    /// <summary>Whether others will speak first. "You" would then be somebody else.</summary>
    private bool MustWait => Wait > Pause + 0.1;

    private double Wait => (QuietSince - my.Match.Agenda.Now).TotalSeconds / my.Match.Tempo.Thinking;

    private int MostLines => (my.Character.Mood == Mood.Shy ? 2 : 3) + (my.Mind.Others.Count() < FewPlayers ? 1 : 0);

    public void BeginDay()
    {
        linesToday = 0;
        CalledFor = Promised = -1;
        AccusedToday.Clear();
        AskedToday.Clear();
        ChallengedToday.Clear();
        owesAnswer = HasSpokenToday = IsUnderWay = false;

        // a look into the night counts more than what he has said before
        foreach (var seen in my.Mind.LookedAt)
            stances.Remove(seen);
        if (my.Role != RoleCode.Seer)
            voter.Swear(told.Keys.LastOrDefault(seat => my.Mind.Alive[seat], -1));
    }

    /// <summary>What belongs together: a word that was begun by day may still be said while the village votes, and the dead have all the time in the world.</summary>
    private (Stage, int) CurrentTalk => my.IsAlive || my.Stage == Stage.End ? (my.Stage == Stage.Voting ? Stage.Day : my.Stage, IsBehindDoors ? -my.Night : my.Night) : (Stage.Waiting, 0);

    /// <summary>Whether this player is in a cell or has company by night. There, nobody waits until the pack has talked.</summary>
    private bool IsBehindDoors => my.Stage == Stage.Night && my.Seat is { Prisoner: >= 0 } or { JailedBy: >= 0 } or { Guest: >= 0 } or { VisitedBy: >= 0 };

    /// <summary>
    /// Says something fitting after a moment of thought and the time it takes to type it; false when he has no words.
    /// What is <paramref name="urgent"/> is an answer: it doesn't queue, and doesn't count. The last word before a vote doesn't, either. News is told, and questions are answered, however much was said.
    /// What <paramref name="answers"/> another computer player comes before anything else. What is <paramref name="named"/> says whom it is about.
    /// </summary>
    public bool Speak(Occasion occasion, Remark? meaning = null, bool urgent = false, bool isLast = false, bool named = false, bool answers = false)
    {
        var about = meaning ?? new Remark(Topic.SmallTalk);
        urgent |= about.Topic == Topic.Claims;

        // who has called himself the Seer, who lies in another one's grave by now, is left with a feeling
        if (urgent && my.IsAlive && about is { Topic: Topic.Found, IsAlarming: true } && my.Mind.IsGone(RoleCode.Seer))
            return Speak(about.Seat == Asker ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, about.Seat), urgent: true);

        // whoever asks what he has against somebody whom he knows to be harmless hears that, but nobody explains his vote with it
        var isPublic = my.Stage is Stage.Day or Stage.Voting;
        if (isPublic && my.IsAlive && about.IsAccusation && my.Absolves(about.Seat))
            return urgent && Asker >= 0 && (my.Role == RoleCode.Seer && Claimed == my.Role && my.Mind.LookedAt.Contains(about.Seat) ? Tell(new Remark(Topic.Found, about.Seat, my.Mind.Known(about.Seat)), urgent: true)
                : Speak(about.Seat == Asker ? Occasion.TrustsAsker : Occasion.Trusts, new Remark(Topic.Trusts, about.Seat), urgent: true));
        (occasion, about) = Suit(occasion, about, Asker);

        // who is certain doesn't hesitate
        if (occasion is Occasion.Urges or Occasion.CallsForVote && about.Seat >= 0 && (HasTold(about.Seat) || my.Mind.Suspicion(about.Seat) >= Mind.Proof))
            occasion = Occasion.CallsFirmly;
        else if (occasion == Occasion.Answers && urgent && isPublic && my is { IsAlive: true, HidesKiller: false } && my.Mind.Suspicion(about.Seat) >= Mind.Proof)
            (occasion, about) = (Occasion.CallsFirmly, about with { Topic = Topic.CallsForVote });

        // whoever wants somebody gone neither nods to him nor thanks him
        if (urgent && IsTooKind(occasion, Asker))
            (occasion, about) = (Occasion.StaysFirm, new Remark(Topic.Suspects, Asker));
        Found = occasion == Occasion.FoundKiller ? about : Found;
        News = about.Topic == Topic.Found && occasion != Occasion.Reminds ? about : News;
        answers |= occasion is Occasion.Answers or Occasion.DoubtsAsker or Occasion.Replies;
        if (isPublic && ((my.IsAlive && my.Muted.Contains(my.Seat.Index)) || (linesToday >= MostLines && !urgent && !isLast && !answers && about.Topic != Topic.Found)))
            return false;
        // everybody sees who has no voice today, and whose connection is lost
        if (isPublic && !urgent && (about.IsQuestion || about.Why == Occasion.ReasonSilent) && (my.Muted.Contains(about.Seat) || my.Match.Seats.ElementAtOrDefault(about.Seat) is { Online: false }))
            return false;

        // the last two needn't tell each other whom they suspect
        if (isPublic && my.IsAlive && !urgent && about.Topic != Topic.SmallTalk && my.Mind.Others.Count() == 1)
            return false;
        if (isPublic && !urgent && !answers && (about.Topic == Topic.SmallTalk || about.IsQuestion) && Wait > LongestWait)
            return false;

        // nobody speaks for and against the same player in a day, unless he is asked
        var defends = about.Topic is Topic.Doubts or Topic.Trusts;
        if (!urgent && about.Topic != Topic.Found && ((about.IsAccusation && voter.Spared.Contains(about.Seat)) || (defends && AccusedToday.Contains(about.Seat))))
            return false;
        var talk = CurrentTalk;
        var pace = my.Match.Tempo.Thinking;

        // "I think so too" is only understood by whoever still has the other words in his ear
        named |= occasion is Occasion.Agrees or Occasion.Doubts or Occasion.Excuses or Occasion.AsksProof or Occasion.DoubtsAsker && !urgent && MustWait;

        // only at the end of the day it's getting late
        var words = occasion == Occasion.Urges && isLast && my.Happens(Haste) ? Occasion.Hastens : occasion;
        var asker = urgent && about.Topic is not (Topic.Claims or Topic.Found) ? Asker : -1;
        var language = my.Match.Conversation.SpokenBy(urgent ? Asker : -1);
        if (my.Match.Conversation.Find(words, my.Character, about.Role == RoleCode.Unknown ? about with { Role = my.Role } : about, must: urgent || about.Topic == Topic.Found, language, named) is not { } line)
            return false;
        linesToday += urgent || isLast || answers ? 0 : 1;
        answers |= urgent;
        owesAnswer |= answers;
        var accuses = about.IsAccusation;
        if (accuses && about.Seat != voter.Sacrificed)
            my.Mind.Hunch = about.Seat;
        if (accuses)
            AccusedToday.Add(about.Seat);

        // who is about to be voted out doesn't choose his words, nor does who isn't convinced by them, nor does a guest in a short night, and a vote is explained before it is over
        var explains = my.Stage == Stage.Voting && accuses && urgent && Asker < 0 && about.Topic != Topic.Found;
        var hurries = my.Stage == Stage.Voting ? about.Topic is Topic.Claims or Topic.Found or Topic.AsksProof || explains || (urgent && Asker >= 0)
            : my.Stage is Stage.Waiting or Stage.RolePick or Stage.EndVoting || (my.Stage == Stage.Night && !urgent && occasion is Occasion.Medium or Occasion.Answers or Occasion.Jails or Occasion.Jailed or Occasion.Visits or Occasion.Visited);

        // an answer has to come before the vote is over, or the cell is opened
        hurries |= urgent && (IsBehindDoors || my.Match.TimeLeft < TimeSpan.FromSeconds(my.Match.Tempo.LongestAnswer));
        var ready = my.Match.Agenda.Now + TimeSpan.FromSeconds((hurries ? 0.5 : 1 + (my.Chance.NextDouble() * 3)) * pace);
        var effort = TimeSpan.FromSeconds((hurries ? 0.03 : 0.08) * Math.Min(line.Length, LongestEffort) * pace);
        var time = my.Match.Conversation.TakeTurn(my.Match.Tempo.Text ? ready + effort : ready, Pause * pace, urgent, talk);
        var accuser = occasion == Occasion.Accused ? Speaker : -1;
        var addressee = occasion == Occasion.Contradicts ? about.Seat : accuser;
        var heard = about.IsQuestion || about.Topic is Topic.Claims or Topic.Found ? -1 : Speaker;
        var (isCharged, patience) = (my.Match.Conversation.LastAccused(accuser) == my.Seat.Index, MostPauses);
        var voted = Asker >= 0 ? my.Mind.Votes[my.Seat.Index] : -1;
        var hunted = my.Seat.PackVote;
        var (isOld, wasAlive) = (IsOldNews(about), about.Seat >= 0 && my.Mind.Alive[about.Seat]);
        var known = Found is not null && HasTold(Found.Seat) ? Found.Seat : -1;
        var turns = occasion is Occasion.ChangesVote or Occasion.FollowsVote or Occasion.ReleasesClaimant;
        var decides = about.Topic == Topic.CallsForVote || turns;
        var isPromise = Asker >= 0 && occasion is Occasion.Agrees or Occasion.PromisesVote or Occasion.VotesAlready or Occasion.Urges or Occasion.CallsForVote or Occasion.CallsFirmly or Occasion.ChangesVote;
        my.Match.Agenda.In(time - my.Match.Agenda.Now, Say);
        if (about.Topic == Topic.Claims)
        {
            claiming = time + TimeSpan.FromSeconds(Pause * pace);
            my.Match.Conversation.Coming.Add(about.Role);
        }

        if (occasion is Occasion.Accused or Occasion.AnswersSilence or Occasion.Regrets || about.Topic == Topic.Claims)
            defended = time + TimeSpan.FromSeconds(LongestWait * pace);
        return true;

        void Say()
        {
            // an answer may have come in between
            if (my.Match.Agenda.Now < spoke + TimeSpan.FromSeconds(Pause * 0.8 * pace))
            {
                my.Match.Agenda.In(Pause * pace, Say);
                return;
            }

            // whoever waits for an answer gets it before the news
            if (owesAnswer && !answers && about.Topic == Topic.Found && patience-- > 0)
            {
                my.Match.Agenda.In(Pause * pace, Say);
                return;
            }

            // whoever called himself a killer has taken it back meanwhile
            if (occasion is Occasion.Confession or Occasion.SmellsFool && about.Seat >= 0 && !my.Mind.HasTold(about.Seat))
                return;

            if (occasion is Occasion.ClaimsRole or Occasion.Introduces && about.Role != my.Role && my.Mind.Unclaimed(about.Role) <= 0)
            {
                // another liar was quicker
                Claimed = RoleCode.Unknown;
                return;
            }

            if (occasion is Occasion.ClaimsRole or Occasion.Introduces && about.Role == my.Role && my.HasVillageCard && my.Mind.OtherClaimant(my.Role) is >= 0)
            {
                // a liar was quicker
                Speak(Occasion.Contradicts, new Remark(Topic.Claims, Role: my.Role));
                return;
            }

            if (occasion == Occasion.FoundKiller && my.Role != RoleCode.Seer && !HasTold(about.Seat) && (HasTrusted(about.Seat) || my.Mind.Claims.Any(claim => claim.Value == RoleCode.Seer && my.Mind.IsCompanion(claim.Key) && my.Mind.Alive[claim.Key])))
            {
                // a pack with two seers convinces nobody, nor does whoever has just believed his victim
                Claimed = RoleCode.Unknown;
                Found = null;
                return;
            }

            if (about.Topic == Topic.ProposesPrey && !urgent && about.Seat == my.Proposed && CurrentTalk == talk)
            {
                // another one of the pack was quicker
                Speak(Occasion.PackAgrees, new Remark(Topic.SmallTalk, about.Seat));
                return;
            }

            if (about.Topic == Topic.ProposesPrey && my.Seat.PackVote is >= 0 and var prey && prey != hunted && prey != about.Seat)
            {
                // he has chosen somebody else while he was thinking
                about = about with { Seat = prey };
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (occasion == Occasion.VotesAlready && my.Mind.Votes[my.Seat.Index] is >= 0 and var choice && choice != about.Seat)
            {
                // he has turned to somebody else while he was thinking
                (occasion, about, isPromise) = (Occasion.KeepsToVote, new Remark(Topic.Suspects, choice), false);
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (voted >= 0 && urgent && isPublic && about.Seat == voted && (accuses || occasion == Occasion.AnswersWhy) && about.Topic != Topic.Found && my.Mind.Votes[my.Seat.Index] is >= 0 and var other && other != voted && my.Mind.Suspicion(voted) < Mind.Proof)
            {
                // whoever was asked for whom he votes, or why, doesn't any more
                (occasion, about, accuses, isPromise) = about.Seat == asker ? (Occasion.ReconsidersAsker, new Remark(Topic.Trusts, asker), false, false)
                    : about.Why is null && occasion != Occasion.Guesses ? (Occasion.KeepsToVote, new Remark(Topic.Suspects, other), true, false) : (Occasion.Reconsiders, new Remark(Topic.Trusts, voted), false, false);
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (asker >= 0 && voted < 0 && urgent && isPublic && occasion is Occasion.Answers or Occasion.CallsForVote or Occasion.DoubtsAsker && my.Mind.Votes[my.Seat.Index] is >= 0 and var decision && decision != about.Seat && decision != asker)
            {
                // he has voted for somebody else while he was thinking
                (occasion, about, isPromise) = (Occasion.KeepsToVote, new Remark(Topic.Suspects, decision), false);
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (IsTooKind(occasion, asker))
            {
                // he has spoken against him while he was thinking
                (occasion, about) = (Occasion.StaysFirm, new Remark(Topic.Suspects, asker));
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (answers && accuses && !explains && about.Topic != Topic.Found && Found is { } news && news.Seat != about.Seat && news.Seat != known && HasTold(news.Seat) && my.Mind.Alive[news.Seat] && !my.Mind.IsGone(RoleCode.Seer) && my.IsAlive && isPublic)
            {
                // he has found a killer while he was thinking, or says so
                (occasion, about) = (Occasion.Reminds, news);
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (occasion == Occasion.Replies && urgent && isPublic && my.IsAlive && !HasDefended && my.Match.Conversation.IsAbout(my.Seat.Index) && !my.Mind.IsShownKiller(my.Seat.Index))
            {
                // whoever stands accused doesn't nod, but a person still waits for his answer, if he doesn't hear one anyway
                occasion = Occasion.Accused;
                asker = my.Match.Conversation.AccuserOf(my.Seat.Index) is >= 0 and var by ? by : asker;
                line = my.Match.Conversation.Find(occasion, my.Character, about, must: true, language) ?? line;
            }

            if (occasion == Occasion.Urges && my.Stage == Stage.Voting)
            {
                // the vote was quicker
                Speak(Occasion.CallsForVote, about, urgent, isLast);
                return;
            }

            // a person of the pack has named somebody else meanwhile
            var isOverruled = about.Topic == Topic.ProposesPrey && !urgent && my.Proposed >= 0 && my.Proposed != about.Seat;

            // whoever has gone back to his first choice has changed nothing
            var hasChangedBack = explains && my.Mind.Votes[my.Seat.Index] != about.Seat;

            // the card may have been shown while he was thinking, and it was his own when he is dead
            var isFalse = my.IsAlive && about.Topic is Topic.Claims or Topic.Found && my.Mind.IsGone(about.Topic == Topic.Found ? RoleCode.Seer : about.Role);
            var hasChanged = accuses && !urgent && about.Topic != Topic.Found && (voter.Favourite() != about.Seat || (my.Mind.Votes[my.Seat.Index] is >= 0 and var vote && vote != about.Seat));
            hasChanged |= about.Topic == Topic.Doubts && my.Mind.Votes[my.Seat.Index] == about.Seat;
            var isMoot = hasChangedBack || isOverruled || (about.IsQuestion && !urgent && !AskedToday.Add(about.Seat));
            isMoot |= occasion is Occasion.AsksSilent or Occasion.ReasonSilent && !urgent && my.Mind.HasSpoken(about.Seat);
            isMoot |= occasion is Occasion.Agrees or Occasion.Doubts or Occasion.Excuses && !urgent && (!my.Match.Conversation.IsAbout(about.Seat, strictly: occasion == Occasion.Agrees) || my.Match.Conversation.LastSpeaker() == about.Seat);
            isMoot |= occasion == Occasion.AnswersSilence && !urgent && HasJustSpoken;
            isMoot |= about.Topic == Topic.ProposesPrey && my.Spared.Contains(about.Seat);
            isMoot |= occasion is Occasion.AllAlive or Occasion.QuietNight or Occasion.FewLeft or Occasion.DeathAtNight && !urgent && my.Lost.Count > my.LostByMorning;
            isMoot |= occasion == Occasion.FirstDay && my.Mind.Reports.Count > 0;
            isMoot |= occasion == Occasion.Agrees && !urgent && my.Match.Conversation.LastSpeaker() == my.Seat.Index;
            isMoot |= accuses && ((!urgent && about.Topic != Topic.Found && voter.Spared.Contains(about.Seat)) || (isPublic && my.IsAlive && my.Absolves(about.Seat)));

            // whoever has accused him is after somebody else by now
            isMoot |= isCharged && isPublic && my.Match.Conversation.LastAccused(accuser) != my.Seat.Index;

            // he may have been asked about the same one meanwhile, and have said the opposite
            isMoot |= !urgent && about.Topic != Topic.Found && (accuses || defends) && StanceOn(about.Seat) == accuses;

            // "I've said nothing against Bram" was true when he was asked
            isMoot |= occasion == Occasion.NeverAccused && my.Mind.HasAccused(about.Seat);

            // who is about to tell what he has seen doesn't hint at it
            isMoot |= accuses && !urgent && !answers && about.Topic != Topic.Found && Found?.Seat == about.Seat && !HasTold(about.Seat);
            isMoot |= about.Why is not null && (!urgent || explains) && my.Mind.IsWornOut(about);

            // nor has a villager a mere feeling to add when the Seer has spoken
            isMoot |= accuses && !urgent && !answers && about.Why is null && about.Topic != Topic.Found && my.IsVillage && my.Mind.IsOverruled(about.Seat);

            // he may have been asked for it meanwhile; but whoever only reminds of it says it once more
            isMoot |= !isOld && occasion != Occasion.Reminds && IsOldNews(about);
            isMoot |= about is { Topic: Topic.Found, IsAlarming: false } && !urgent && HasCleared(about.Seat);

            // whose card lies open needs nobody's word
            isMoot |= about.Topic == Topic.Found && !urgent && my.Mind.Shown.ContainsKey(about.Seat);

            // he may have taken it back meanwhile
            isMoot |= about.Why is Occasion.ReasonContested or Occasion.ReasonRival or Occasion.ReasonRoleGone or Occasion.ReasonBelated or Occasion.ReasonNotDealt && about.Topic != Topic.Claims && my.Mind.Claims.GetValueOrDefault(about.Seat) != about.Role;

            // a feeling is no answer to somebody who has seen more in the meantime
            isMoot |= occasion is Occasion.Doubts or Occasion.Excuses && !urgent && my.Mind.Reports.Any(report => report.Seat == about.Seat && report.Killer);

            // the Seer may have spoken up himself, or be about to
            isMoot |= occasion == Occasion.AwaitsSeer && (my.Mind.Seers().Count > 0 || my.Match.Conversation.Coming.Contains(RoleCode.Seer));

            // who believes it by now or has heard the opposite asks for no proof, and a killer who has just been found is answer enough
            isMoot |= occasion == Occasion.AsksProof && !urgent && (my.Mind.Doubt(about.Seat) <= Mind.Believable || !my.Mind.IsCredible(about.Seat));

            // who says that he has that card himself knows better
            isMoot |= occasion == Occasion.AsksProof && asker < 0 && (my.Mind.IsRival(about.Seat) || HasTold(about.Seat));
            isMoot |= occasion is Occasion.Answers or Occasion.DoubtsAsker && !urgent && HasTold(about.Seat);

            // nobody is left who could be won over
            isMoot |= about.Topic == Topic.CallsForVote && asker < 0 && my.Stage == Stage.Voting && my.Mind.Others.All(other => other == about.Seat || my.Mind.Votes[other] == about.Seat);

            // somebody has just said who he is, and that wants to be thought over first
            isMoot |= accuses && !urgent && about.Topic != Topic.Found && voter.Weighs == about.Seat;

            // while a medium waits for an answer, nobody chats; at dawn he is gone
            isMoot |= occasion == Occasion.Dead && !urgent && (seance == my.Night || my.Match.Referee.Verdict is not null);
            isMoot |= occasion == Occasion.Answers && !urgent && !my.IsAlive && my.Stage != Stage.Night;

            // who has just named somebody doesn't answer with the same name
            isMoot |= occasion == Occasion.Answers && !urgent && my.Match.Conversation.LastSpeaker(my.IsAlive) == my.Seat.Index && my.Match.Conversation.IsAbout(about.Seat);
            isMoot |= about.Topic == Topic.Found && (urgent || occasion == Occasion.Reminds) && HasJustSpoken && my.Match.Conversation.LastSpeaker() == my.Seat.Index && my.Match.Conversation.IsAbout(about.Seat);

            // whoever is meant has died while he was thinking
            isMoot |= isPublic && my.IsAlive && ((asker >= 0 && !my.Mind.Alive[asker]) || (about.Seat >= 0 && wasAlive && !my.Mind.Alive[about.Seat]));

            // who has been asked answers before he says anything else
            isMoot |= owesAnswer && !answers && about.Topic is not (Topic.Found or Topic.Claims);
            // whoever has been accused meanwhile nods to nothing
            isMoot |= occasion == Occasion.Replies && isPublic && my.IsAlive && my.Match.Conversation.IsAbout(my.Seat.Index);
            isMoot |= occasion == Occasion.Banter && !urgent && (my.Stage == Stage.Voting || (isLast ? IsAccused : !MayChat));
            isMoot |= occasion is Occasion.Slips or Occasion.Stumbles or Occasion.Dead or Occasion.FirstDay or Occasion.QuietNight or Occasion.AllAlive or Occasion.FewLeft && !urgent && !isLast && (HasJustSpoken || my.Match.Conversation.LastSpeaker(my.IsAlive) == my.Seat.Index);
            isMoot |= occasion is Occasion.Banter or Occasion.Slips or Occasion.Stumbles or Occasion.Dead or Occasion.CheersNewcomer or Occasion.FirstDay or Occasion.QuietNight or Occasion.AllAlive or Occasion.FewLeft or Occasion.DeathAtNight or Occasion.Revived or Occasion.IsBack
                && !urgent && my.Match.Conversation.OwesAnswer(my.IsAlive);
            isMoot |= occasion is Occasion.CheersNewcomer or Occasion.FirstDay or Occasion.AllAlive or Occasion.QuietNight && !urgent && IsUnderWay;
            isMoot |= occasion is Occasion.Slips or Occasion.Stumbles && my.Mind.Reports.Any(report => report.Seat == my.Seat.Index && report.Killer);
            isMoot |= occasion is Occasion.Jailed or Occasion.Visited && HasJustSpoken;
            isMoot |= occasion == Occasion.Accused && !urgent && ((HasJustSpoken && my.Match.Agenda.Now < claimed) || my.Match.Conversation.IsCleared(my.Seat.Index));
            owesAnswer &= !answers;
            if (answers && !urgent && about.Topic == Topic.Suspects && (hasChanged || isMoot) && !my.IsGone && my.IsAlive && CurrentTalk == talk && !HasTold(about.Seat)
                && voter.Suspect() is >= 0 and var next && (next != about.Seat || about.Why is not null))
            {
                // the question still stands, though he would say something else by now
                Speak(Occasion.Answers, new Remark(Topic.Suspects, next));
                return;
            }

            if (!my.IsGone && CurrentTalk == talk && !isFalse && !hasChanged && !isMoot)
            {
                // With voices, the line is there to read and the mark of the speaker glows while it is spoken.
                spoke = my.Match.Agenda.Now;
                HasSpokenToday |= isPublic && my.IsAlive;
                Hold(true);

                // who calls for a vote or turns to somebody else says why, unless all have heard it; a mere feeling turns nobody
                if (decides && my.IsAlive && isPublic && !my.Mind.IsCharged(about.Seat) && ReasonFor(about.Seat) is var (why, reason) && !(turns && why == Occasion.Guesses)
                    && my.Match.Conversation.Find(Suit(why, reason, asker: -1).Occasion, my.Character, reason, language: language) is { } because)
                    (line, about) = ($"{line} {because}", reason with { Topic = about.Topic });
                if (about is { Topic: Topic.Found, IsAlarming: false })
                    cleared.Add(about.Seat);
                my.Mind.Say(about);
                if (accuses && about.Why is not (null or Occasion.Guesses))
                    charges[about.Seat] = about;
                var trusted = Believes(occasion) ? asker : defends || about is { Topic: Topic.Found, IsAlarming: false } ? about.Seat : -1;
                if (trusted >= 0)
                    voter.Trust(trusted);
                if (trusted >= 0 || (accuses && about.Seat >= 0))
                    stances[trusted >= 0 ? trusted : about.Seat] = (trusted >= 0, my.Match.Agenda.Now + TimeSpan.FromSeconds(12 * LongestWait * pace));
                else if (Reconciles(occasion) && asker >= 0)
                    stances[asker] = (true, my.Match.Agenda.Now + TimeSpan.FromSeconds(12 * LongestWait * pace));

                if (occasion == Occasion.FoundKiller)
                    told[about.Seat] = about;
                if (occasion == Occasion.FoundKiller && my.Role != RoleCode.Seer)
                    voter.Swear(about.Seat);
                if (occasion == Occasion.AsksProof)
                    ChallengedToday.Add(about.Seat);
                if (about.Topic == Topic.Claims)
                    claimed = my.Match.Agenda.Now + TimeSpan.FromSeconds(2 * LongestWait * pace);
                CalledFor = decides ? about.Seat : CalledFor;

                // who has named somebody first, or only says for whom he votes, follows nobody
                var follows = occasion is Occasion.Agrees or Occasion.PromisesVote && !my.Mind.HasAccused(about.Seat);
                (Promised, ally) = isPromise ? (about.Seat, about.Seat == Promised ? ally : follows ? asker : -1) : (Promised, ally);
                if ((decides || isPromise || (occasion == Occasion.FoundKiller && my.Role != RoleCode.Seer)) && my.Stage == Stage.Voting)
                    voter.Call(about.Seat);
                else if (isPromise && my.Stage == Stage.Day)
                    voter.Promise(about.Seat);

                // after somebody else's words, it has to be said who is meant by "you"; a person would also take any denial for his answer
                var before = my.IsAlive && my.Stage == Stage.Night ? my.Match.Conversation.LastWhisperer : my.Match.Conversation.LastSpeaker(my.IsAlive);
                var hearer = asker >= 0 ? asker : my.Match.Conversation.SaysYou(line) ? heard : before >= 0 && (!my.Match.Players[before].IsComputer || my.Match.Conversation.IsAwaited) ? addressee : -1;
                my.Match.Say(my.Seat, hearer < 0 || before == hearer || (before == my.Seat.Index && spokenTo == hearer) ? line : my.Match.Conversation.Address(hearer, line, language), about);
                spokenTo = hearer;
                my.Match.Agenda.In(effort, () => Hold(false));
            }
        }

        void Hold(bool takes)
        {
            for (var slot = 0; slot < Match.Microphones && !my.IsGone && !my.Match.Tempo.Text && CurrentTalk == talk; slot++)
                if ((takes ? my.Match.TakeMicrophone(my.Seat, slot) : my.Match.LeaveMicrophone(my.Seat, slot)) is null)
                    return;
        }
    }

    /// <summary>What fits whoever would say this to <paramref name="asker"/>, or to nobody in particular (-1): among the living or the dead, by day or night, of himself or others.</summary>
    public (Occasion Occasion, Remark About) Suit(Occasion occasion, Remark about, int asker)
    {
        var isOver = my.Stage == Stage.End;
        var isAmongDead = !my.IsAlive && !isOver;
        var fitting = occasion switch
        {
            // by day nobody has voted yet, and by night there is nothing to vote about
            Occasion.CallsForVote when my.IsAlive && my.Stage == Stage.Day => Occasion.Urges,
            Occasion.CallsForVote or Occasion.Urges when my.IsAlive && my.Stage == Stage.Night => Occasion.Answers,

            // the dead have nothing to deny any more, nor has anybody after the end, or who lies open as a killer
            Occasion.Accused when isOver || !my.IsAlive || my.Mind.IsShownKiller(my.Seat.Index) => Occasion.AnswersRoleOpenly,
            Occasion.AnswersPower when my.IsAlive && my.Stage == Stage.Night => Occasion.AnswersRoleShyly,
            Occasion.AnswersRoleShyly or Occasion.AnswersPower when isAmongDead => Occasion.AnswersRoleOpenly,
            Occasion.AnswersWho or Occasion.AnswersSeen when isOver || !my.IsAlive => Occasion.HasNoAnswer,
            Occasion.TrustsAsker when isAmongDead && asker >= 0 && !my.Mind.Alive[asker] => Occasion.NeverSuspected,
            Occasion.DoubtsAsker or Occasion.AnswersWhy when isAmongDead && asker >= 0 && !my.Mind.Alive[asker] => Occasion.AdmitsSuspicion,
            _ => occasion,
        };
        fitting = about.Seat >= 0 && about.Seat == my.Seat.Index ? OfHimself(fitting) : about.Seat >= 0 && about.Seat == asker ? OfTheAsker(fitting) : fitting;
        fitting = fitting switch
        {
            // several cards of a kind lie in the graveyard, more than two claim the same one, or the Seer has only wanted somebody gone
            Occasion.ReasonRoleGone when my.Deck.Count(card => card == about.Role) > 1 => Occasion.ReasonRolesGone,
            Occasion.ReasonContested when my.Mind.Claims.Count(claim => claim.Value == about.Role && my.Mind.Alive[claim.Key]) > 2 => Occasion.ReasonCrowded,
            Occasion.ReasonSeer when !my.Mind.Reports.Any(report => report.Speaker == about.Other && report.Seat == about.Seat) => Occasion.ReasonSeerMeant,
            _ => fitting,
        };

        // when his card lies open, nobody is what he has pretended to be
        var isOwn = fitting == Occasion.AnswersRoleOpenly && (fitting != occasion || ((!my.IsAlive || isOver) && about.Role != my.Seat.FirstRole));
        return (fitting, isOwn ? new Remark(Topic.SmallTalk, Role: my.Role) : about);
    }

    /// <summary>Nobody speaks of himself by his name.</summary>
    private static Occasion OfHimself(Occasion occasion) => occasion switch
    {
        Occasion.AnswersVictim => Occasion.TellsOwnDeath,
        Occasion.AnswersGrave or Occasion.AnswersCard => Occasion.AnswersRoleOpenly,
        _ => occasion,
    };

    /// <summary>Nor does he tell somebody about himself as of another one.</summary>
    private static Occasion OfTheAsker(Occasion occasion) => occasion switch
    {
        Occasion.FoundFriend or Occasion.FoundCard => Occasion.FoundAsker,
        Occasion.Reconsiders => Occasion.ReconsidersAsker,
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

    /// <summary>The last word of a match. It calls nobody by name: a loser doesn't want to hear how glad others are, nor does one winner tell another that he nearly had him.</summary>
    public bool Part(bool urgent = false)
    {
        Asker = -1;
        return Speak(my.Seat.Result switch
        {
            WinningStatus.Winner => my.Match.Seats.Count(seat => seat.Result == WinningStatus.Winner) == 1 ? Occasion.WonAlone : Occasion.Won,
            WinningStatus.Draw => Occasion.Drawn,
            _ => Occasion.Lost,
        }, urgent: urgent);
    }

    /// <summary>Whether the others have heard from this player that a look has shown somebody to be harmless.</summary>
    public bool HasCleared(int seat) => cleared.Contains(seat);

    /// <summary>Whether the others have heard from this player what he says now.</summary>
    private bool IsOldNews(Remark finding) => finding.Topic == Topic.Found && (finding.IsAlarming ? HasTold(finding.Seat) : HasCleared(finding.Seat));

    /// <summary>Whether the others have heard from this player that somebody is a killer.</summary>
    public bool HasTold(int killer) => told.ContainsKey(killer);

    /// <summary>A medium has come, and would like to hear a name.</summary>
    public void AnswerMedium(int medium, int suspect)
    {
        seance = my.Night;
        if (suspect >= 0 && my.Happens(2.0 / my.Mind.Alive.Count(lives => !lives)))
            Speak(suspect == medium ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, suspect));
    }

    /// <summary>Names a killer of whom the others have heard from this player already.</summary>
    public bool Remind(int killer, bool urgent = false) => Speak(Occasion.Reminds, told[killer], urgent);

    /// <summary>Names the killer whom he has found, or says so, in other words if the others know it already.</summary>
    public bool Insist(bool urgent = false) => Found is not null && Speak(HasTold(Found.Seat) ? Occasion.Reminds : Occasion.FoundKiller, Found, urgent);

    /// <summary>Names somebody, with the best that can be said against him. When all know it already, only the vote is left to call for.</summary>
    public void Accuse(int suspect)
    {
        // a Seer who keeps his secret doesn't hint at it
        if (my.Role == RoleCode.Seer && Claimed != RoleCode.Seer && my.Findings.Any(kept => kept.Seat == suspect && kept.IsAlarming))
            return;
        var reason = my.Mind.Against(suspect, my.Match.IsNewcomer(suspect));
        if (Found?.Seat == suspect && Claimed == RoleCode.Seer)
            Insist();
        else if (HasTold(suspect))
            Remind(suspect);
        else if (Claimed == RoleCode.Seer && my.Findings.FirstOrDefault(finding => finding.Seat == suspect && finding.IsAlarming) is { } finding && my.Findings.Remove(finding))
            Tell(finding);
        else if (reason is { Why: { } why } && !my.Mind.IsWornOut(reason))
            Speak(why, reason);
        else if (my.IsVillage && my.Mind.IsOverruled(suspect))
            Question(my.Mind.Found);
        else if (!my.Mind.HasWeightyReason(suspect))
            Speak(Occasion.Suspects, new Remark(Topic.Suspects, suspect));
        else if (!HasCalled)
            Speak(Occasion.Urges, new Remark(Topic.CallsForVote, suspect));
    }

    /// <summary>Says what speaks against somebody for whom he votes.</summary>
    public bool Justify(int suspect) => ReasonFor(suspect) is var (why, reason) && Speak(why, reason, urgent: true, named: true);

    /// <summary>The best that can be said against somebody, and be it only a feeling; null when he can't or won't say it.</summary>
    private (Occasion Why, Remark Reason)? ReasonFor(int suspect) =>
        HasTold(suspect) ? null
        : my.Mind.Against(suspect, my.Match.IsNewcomer(suspect)) is { Why: { } why } reason && !my.Mind.IsWornOut(reason) && (Mind.IsTelling(why) || my.Mind.Suspicion(suspect) < Mind.Proof) ? (why, reason)

        // who votes as somebody has asked him to has more than a feeling
        : Promised == suspect && ally >= 0 && my.Mind.Alive[ally] && new Remark(Topic.Suspects, suspect) { Other = ally, Why = Occasion.JoinsVote } is var joined && !my.Mind.IsWornOut(joined) ? (Occasion.JoinsVote, joined)
        : new Remark(Topic.Suspects, suspect) { Why = Occasion.Guesses } is var feeling && my.Mind.Suspicion(suspect) < Mind.Proof && !my.Mind.IsWornOut(feeling) ? (Occasion.Guesses, feeling) : null;

    /// <summary>The village wants to hear somebody, if nobody has asked him yet.</summary>
    private void Question(int seat)
    {
        if (seat >= 0 && !AskedToday.Contains(seat))
            Speak(Occasion.AsksAccused, new Remark(Topic.AsksSuspect, seat));
    }

    /// <summary>Somebody says that he has found a killer. Then nobody talks about the weather for a while, and all think anew about that one.</summary>
    public void HearNews(int killer)
    {
        startled = my.Match.Agenda.Now + TimeSpan.FromSeconds(3 * LongestWait * my.Match.Tempo.Thinking);
        stances.Remove(killer);
    }

    /// <summary>What somebody was accused of he has never said.</summary>
    public void Pardon(int accused)
    {
        stances.Remove(accused);
        AccusedToday.Remove(accused);
    }

    /// <summary>Tells what a Detective, an Aura Seer or a Beast Tamer has noticed.</summary>
    public bool Report(Remark finding, bool urgent = false)
    {
        // of two whom he has compared, whoever is alive comes first
        if (finding.Other >= 0 && !my.Mind.Alive[finding.Seat])
            finding = finding with { Seat = finding.Other, Other = finding.Seat };
        if (my.IsAlive && finding.Seat >= 0 && !my.Mind.Alive[finding.Seat])
            return false;
        HasReported |= my.IsAlive && finding.Topic is not (Topic.Suspects or Topic.Trusts);
        return Speak(
            finding.Topic switch
            {
                Topic.SmellsPack => Occasion.SmellsPack,
                Topic.SmellsNothing => Occasion.SmellsNothing,
                Topic.SameSide => my.Mind.Alive[finding.Other] ? Occasion.SameSide : Occasion.SameSideAsDead,
                Topic.OtherSides => my.Mind.Alive[finding.Other] ? Occasion.OtherSides : Occasion.OtherSideThanDead,
                Topic.Trusts => Occasion.Trusts,
                _ => Occasion.Suspects,
            }, finding, urgent);
    }

    /// <summary>Tells what a look has shown, or is said to have shown.</summary>
    public bool Tell(Remark finding, bool urgent = false) => urgent && finding.IsAlarming && HasTold(finding.Seat) ? Remind(finding.Seat, urgent) : Speak(
        finding.IsAlarming ? Occasion.FoundKiller
        : RoleRule.Of(finding.Role).Gang != GangCode.Villager ? Occasion.FoundLoner
        : urgent && HasCleared(finding.Seat) ? Occasion.RemindsOfFriend

        // the pack would like to know who has a better card
        : finding.Role == RoleCode.Villager || my.Mind.Claims.GetValueOrDefault(finding.Seat) == finding.Role ? Occasion.FoundCard
        : Occasion.FoundFriend, finding, urgent);
}

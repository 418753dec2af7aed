namespace Duskhollow.LocalService;

/// <summary>What lines of talk are about.</summary>
internal enum Topic
{
    /// <summary>Anything that tells nobody anything.</summary>
    SmallTalk,
    Suspects,
    Trusts,
    Claims,

    /// <summary>The speaker takes back what he has said about himself.</summary>
    Recants,

    /// <summary>A look has shown who somebody is, as the speaker says.</summary>
    Found,
    CallsForVote,
    Doubts,
    Asks,

    /// <summary>A beast tamer smells a Zazovuda next door.</summary>
    SmellsPack,

    /// <summary>A beast tamer smells nothing.</summary>
    SmellsNothing,
    ProposesPrey,

    /// <summary>Two players belong to the same side, as a detective says.</summary>
    SameSide,

    /// <summary>They don't.</summary>
    OtherSides,

    /// <summary>A slip of the tongue. Killers have more of them, but not only they.</summary>
    Slips,
    Greets,
    Thanks,
    Apologises,

    /// <summary>Something nice about the other one.</summary>
    Praises,
    Insults,

    /// <summary>"Good luck", "merry Christmas".</summary>
    Wishes,

    /// <summary>Somebody is sad, afraid, tired or bored.</summary>
    Moans,

    /// <summary>Somebody is glad about a victory, a new level or a new hat.</summary>
    Boasts,

    /// <summary>Somebody likes the match, or the company.</summary>
    Enjoys,
    Leaves,

    /// <summary>Somebody has news, but hasn't told it yet.</summary>
    Announces,

    /// <summary>Somebody asks to be believed, or spared.</summary>
    Pleads,

    /// <summary>Somebody wants to know what stands behind a claim.</summary>
    AsksProof,

    /// <summary>A dead player tells the others who somebody is: among them, that is no secret.</summary>
    Reveals,

    /// <summary>"I'll poison Bram if you vote for me."</summary>
    Threatens,

    /// <summary>"If you don't vote for me, I won't vote for you."</summary>
    Offers,

    /// <summary>"Calm down, Bram."</summary>
    Soothes,

    /// <summary>"Stop joking, this is serious."</summary>
    Scolds,

    /// <summary>"That's not what I said."</summary>
    Corrects,

    /// <summary>"2", after a "3" that sounded like a vote for somebody, and was none.</summary>
    CountsDown,
}

/// <summary>What somebody wants to know.</summary>
internal enum Question
{
    None,

    /// <summary>The role of whoever is asked.</summary>
    OwnRole,

    /// <summary>Who has a role of the village.</summary>
    WhoHasRole,

    /// <summary>Why he is suspected, or why somebody else is.</summary>
    Why,

    /// <summary>Why one should believe him, or what he has just said.</summary>
    Proof,

    /// <summary>Why somebody should keep quiet about his role.</summary>
    Secrecy,

    /// <summary>Whether the asker should tell the others his role.</summary>
    Advice,

    /// <summary>Whether the village should vote nobody out today.</summary>
    Skip,

    /// <summary>Why somebody else has voted as he did.</summary>
    Motive,

    /// <summary>Why he has lied about himself.</summary>
    WhyLied,

    /// <summary>Why he has said who he is, and why not earlier.</summary>
    WhyClaimed,

    /// <summary>Why he hasn't voted for somebody.</summary>
    WhyNot,

    /// <summary>Why he has voted so late, so early, or changed his vote.</summary>
    WhyLate,
    WhySoon,
    WhyTurned,

    /// <summary>Why he has let somebody die.</summary>
    WhyNotSaved,

    /// <summary>Why he has let the asker live, when he was one of the pack.</summary>
    WhySpared,

    /// <summary>Whether the dead know who the living are.</summary>
    SpiritsView,

    /// <summary>What he has heard and seen among the dead.</summary>
    Beyond,

    /// <summary>Whom a Head Hunter was after.</summary>
    Contract,

    /// <summary>What the night has shown.</summary>
    Seen,

    /// <summary>Whom the other one suspects.</summary>
    Suspect,

    /// <summary>Whom the other one trusts.</summary>
    Trust,

    /// <summary>What to think of one player.</summary>
    Opinion,
    Vote,

    /// <summary>Whom the other one suspects, and for what reason.</summary>
    SuspectAndWhy,

    /// <summary>Which of two to believe.</summary>
    WhichToTrust,

    /// <summary>Which of two to suspect, or to vote for.</summary>
    WhichToDoubt,
    WhoDied,

    /// <summary>Whether a role is in the deck.</summary>
    Dealt,

    /// <summary>Whether the other one is a Zazovuda or another killer.</summary>
    Guilt,

    /// <summary>Why the other one says so little.</summary>
    Silence,

    /// <summary>How the other one is.</summary>
    Health,

    /// <summary>What he is doing just now.</summary>
    Doing,

    /// <summary>Whether the other one is a person at all.</summary>
    Nature,

    /// <summary>How the game is played.</summary>
    Help,

    /// <summary>What becomes of the dead, and what they can still do.</summary>
    Afterlife,

    /// <summary>Whom a Medium shall bring back, and whether one can for the asker.</summary>
    Revival,

    /// <summary>Whether one needs a microphone, and how it works.</summary>
    Microphone,

    /// <summary>Where to tap during a match, and what the buttons do.</summary>
    Buttons,

    /// <summary>What a role is.</summary>
    Meaning,

    /// <summary>On whose side a role is.</summary>
    Faction,

    /// <summary>Whether a role can use its power on itself.</summary>
    Itself,

    /// <summary>Whether a role can choose the same player two nights in a row.</summary>
    Repeats,

    /// <summary>How the pack finds its prey, and how many it bites.</summary>
    Bite,

    /// <summary>Whether those who protect others know whom the pack wants, and whether it has helped.</summary>
    Guards,

    /// <summary>Whether one can vote for oneself.</summary>
    OwnVote,

    /// <summary>Who sees for whom one votes.</summary>
    OpenVotes,
    Electors,

    /// <summary>Who sees whose card.</summary>
    Cards,

    /// <summary>Whether one can choose one's card.</summary>
    Deal,

    /// <summary>What happens by night, and who can talk then.</summary>
    Night,

    /// <summary>What a word means that only players use.</summary>
    Jargon,

    /// <summary>What the others would like to know from the asker.</summary>
    Invites,

    /// <summary>Whether one may lie in this game.</summary>
    Lying,

    /// <summary>Whether one has to say something in this game.</summary>
    Talking,

    /// <summary>How many killers are left.</summary>
    Count,

    /// <summary>How many players are left.</summary>
    Players,

    /// <summary>Who or how many have died so far, of all or of the pack.</summary>
    Fallen,

    /// <summary>Which number somebody has, who has a number, or what the numbers are for.</summary>
    Number,

    /// <summary>Who has played best.</summary>
    Best,

    /// <summary>Why a match was won or lost, or how it stands.</summary>
    Outcome,

    /// <summary>Why the match is over.</summary>
    Ending,

    /// <summary>How a match is won.</summary>
    Goal,

    /// <summary>How long a match lasts.</summary>
    Length,

    /// <summary>How the other one has died, or by whose hand.</summary>
    OwnDeath,

    /// <summary>Whether others would vote for the asker himself. Fools like to ask for that.</summary>
    WantsVotes,

    /// <summary>Who the killers were.</summary>
    Killers,

    /// <summary>Who else is suspected, apart from whom all talk about.</summary>
    OtherSuspect,

    /// <summary>Whom the Seer has found.</summary>
    Finding,

    /// <summary>What the other one has done, or will do, with his power.</summary>
    Power,

    /// <summary>Whom the other one has bitten.</summary>
    Prey,

    /// <summary>Whether the other one would like to be protected.</summary>
    Guard,

    /// <summary>Whether somebody was protected last night.</summary>
    Protected,

    /// <summary>For whom the other one has voted.</summary>
    Ballot,

    /// <summary>Whether he has voted as somebody else did, and why.</summary>
    VoteAlike,

    /// <summary>Who has voted for somebody.</summary>
    Voters,

    /// <summary>Who has accused somebody.</summary>
    Accusers,

    /// <summary>Who has spoken up for somebody.</summary>
    Defenders,

    /// <summary>Who has said least.</summary>
    Quietest,

    /// <summary>Who has the most votes.</summary>
    Tally,

    /// <summary>Who hasn't voted yet, or has held back in an earlier vote.</summary>
    Undecided,

    /// <summary>Who has changed his vote.</summary>
    Turncoats,

    /// <summary>Who is alive.</summary>
    Living,

    /// <summary>Who a dead player was.</summary>
    Card,

    /// <summary>How much time is left.</summary>
    Time,

    /// <summary>How one votes.</summary>
    Voting,

    /// <summary>How many votes it takes, and what a tie means.</summary>
    Majority,

    /// <summary>Why the last vote has taken nobody, or not somebody who was close to it.</summary>
    Acquittal,

    /// <summary>Who the asker is himself.</summary>
    Self,

    /// <summary>What the other one meant.</summary>
    Meant,

    /// <summary>What he has asked before, as he has got no answer, or none to the point.</summary>
    Again,

    /// <summary>Whether the other one thinks so, too.</summary>
    Agreement,
    Name,

    /// <summary>Whether he has fun.</summary>
    Delight,

    /// <summary>What he carries about, or keeps at home.</summary>
    Belongings,

    /// <summary>Who of the village is the funniest, the oldest or the best dressed.</summary>
    Favourite,

    /// <summary>How old the other one is, where he lives, and what else has nothing to do with the match.</summary>
    Life,

    /// <summary>Where his house stands.</summary>
    House,
    Looks,

    /// <summary>Whether he is what he has dressed up as.</summary>
    Costume,

    /// <summary>What becomes of the reward of whoever dies or leaves.</summary>
    Reward,

    /// <summary>Whether a Seer has looked at somebody.</summary>
    Checked,

    /// <summary>In which night he has looked at somebody.</summary>
    WhenChecked,

    /// <summary>Whom the next night will take.</summary>
    NextPrey,

    /// <summary>Whom he has suspected, when all is over.</summary>
    Suspected,

    /// <summary>How he has found out, when all is over.</summary>
    Insight,

    /// <summary>Whether he is angry with the asker.</summary>
    Grudge,

    /// <summary>Whether he is afraid.</summary>
    Mood,

    /// <summary>Why he looks as he does: angry, worried or merry.</summary>
    Face,

    /// <summary>How his matches have gone lately.</summary>
    Record,

    /// <summary>His level, his victories and what else stands in his profile.</summary>
    Rank,

    /// <summary>Whether he is in a clan, or would like to be.</summary>
    Clan,

    /// <summary>How one comes into a clan.</summary>
    Clans,

    /// <summary>What opens with which level.</summary>
    Levels,

    /// <summary>Who shall win, if it were for him.</summary>
    Side,

    Weather,

    /// <summary>What he has done all day.</summary>
    Day,

    /// <summary>Whether he has eaten.</summary>
    Meal,

    /// <summary>How often the other one plays, and since when.</summary>
    Habit,

    /// <summary>Whether a tale that he has told about himself is true.</summary>
    Tale,

    /// <summary>What else there is to a thing that he has mentioned.</summary>
    More,

    /// <summary>Whom he wanted to choose next, while he still could.</summary>
    Plan,

    /// <summary>Whether he likes what the asker wears.</summary>
    Outfit,
    Joke,
    Friendship,

    /// <summary>Whether he has got a friend request, and accepts it.</summary>
    Request,

    /// <summary>Whether a gift has arrived, and pleases.</summary>
    Gift,

    /// <summary>Clothes, names, clans and friends: what is found outside of matches.</summary>
    Home,

    /// <summary>How one comes by gold and gems, and what they are for.</summary>
    Riches,

    /// <summary>Whether the other one has a gift for him.</summary>
    Begs,

    /// <summary>Whether he wishes him luck.</summary>
    Luck,

    /// <summary>Whether somebody still knows who he has played with.</summary>
    Memory,

    /// <summary>Who sat in the asker's last match.</summary>
    Mates,

    /// <summary>What somebody was or did in an earlier match, while another one goes on.</summary>
    Past,

    /// <summary>What somebody likes, or likes best.</summary>
    Taste,

    /// <summary>Whether the other one plays along.</summary>
    Play,

    /// <summary>Whether he joins in something that has nothing to do with the match: a dance, or a game of cards.</summary>
    Fun,

    /// <summary>Whether he would like some cake, or whatever else there is.</summary>
    Treat,

    /// <summary>Which colour he likes best.</summary>
    Colour,

    /// <summary>In which language the others talk.</summary>
    Language,

    /// <summary>Why he has sent a gift.</summary>
    GiftReason,

    /// <summary>Whether there is tea or cake for all.</summary>
    Tea,

    /// <summary>Whether ghosts get any.</summary>
    GhostFood,

    /// <summary>"Wolves, come and get me!"</summary>
    Dare,

    /// <summary>"I don't bite."</summary>
    Teeth,

    /// <summary>What he would say if he were somebody else.</summary>
    Pretence,

    /// <summary>What his secret is.</summary>
    Secret,

    /// <summary>Whether he takes a question.</summary>
    Permission,

    /// <summary>Which it is, after he has said "either ... or".</summary>
    Which,

    /// <summary>Why somebody sits in a cell, asked by himself.</summary>
    Cell,

    /// <summary>"Did you hear that?"</summary>
    Noise,

    /// <summary>"Are you there?"</summary>
    Presence,

    /// <summary>"Show me your teeth!"</summary>
    Inspection,

    /// <summary>"There's blood on your sleeve."</summary>
    Stain,

    /// <summary>"Lock your doors tonight!"</summary>
    Shelter,

    /// <summary>How one thing that he has said goes with another.</summary>
    Contradiction,

    /// <summary>"Would you rather be eaten or hanged?"</summary>
    PartyGame,
}

/// <summary>What somebody means by a line: what it is about, whom, and which role.</summary>
internal sealed record Remark(Topic Topic, int Seat = -1, RoleCode Role = RoleCode.Unknown)
{
    /// <summary>A second player whom it is about; -1 for none.</summary>
    public int Other { get; init; } = -1;

    /// <summary>The reason for a suspicion, as the occasion whose lines tell it.</summary>
    public Occasion? Why { get; init; }

    public Question Question { get; init; }

    /// <summary>How many there are of what it tells about, or the day for which it asks; -1 for yesterday, and -2 for the one before.</summary>
    public int Number { get; init; }

    /// <summary>Asks for another one than he has told about already.</summary>
    public bool IsForAnother { get; init; }

    /// <summary>The question is about the one who asks it, as in "why me?".</summary>
    public bool IsAboutAsker { get; init; }

    /// <summary>Whoever doesn't answer is voted out, as in "tell us your role, or you hang".</summary>
    public bool IsThreat { get; init; }

    /// <summary>Asks why he trusts somebody, not why he suspects him, or asks for trust, or whether he deserves it.</summary>
    public bool IsAboutTrust { get; init; }

    /// <summary>The role of which somebody speaks who names nobody, as in "oh no, the Seer!", or the second one that he wants explained.</summary>
    public RoleCode Mentions { get; init; } = RoleCode.Unknown;

    /// <summary>The words in which somebody asks what a card says, those with which a villager goes on with his tale, or two things between which he shall choose.</summary>
    public string Words { get; init; } = "";

    /// <summary>Asks for what the other one has said or done himself, and not for what befell somebody; or doubts the card that he claims.</summary>
    public bool IsAboutWord { get; init; }

    /// <summary>Asks who has killed somebody, and not who the killers are, or only for those of the dead whom the pack has bitten.</summary>
    public bool IsAboutVictim { get; init; }

    /// <summary>Asks whom he should choose himself, which is nobody but another one.</summary>
    public bool IsAdvice { get; init; }

    /// <summary>Asks for something about the other one that has nothing to do with the match, whatever it is.</summary>
    public bool IsPersonal { get; init; }

    /// <summary>Whose power he shall use on somebody tonight, as the asker would like it; the default for none.</summary>
    public RoleCode Wish { get; init; }

    /// <summary>Asks whether his power is still there to be used: the poison, when that is the wish.</summary>
    public bool IsAboutRest { get; init; }

    /// <summary>Asks who joins in a vote, and not whoever it is against, or wants to hear everybody's card.</summary>
    public bool IsForAll { get; init; }

    /// <summary>It is about what comes by day, and not about tonight's prey.</summary>
    public bool IsAboutDay { get; init; }

    /// <summary>It is about a vote: whom the village has voted out, and not whom the night has taken, why he himself has voted so, who has voted with somebody, or who hasn't voted at all.</summary>
    public bool IsAboutVerdict { get; init; }

    /// <summary>He takes back what he has never said in so many words: the others have only misunderstood him.</summary>
    public bool IsMisheard { get; init; }

    /// <summary>The speaker says that he means to keep this player alive.</summary>
    public bool IsGuard { get; init; }

    /// <summary>The speaker says that he has kept this player alive.</summary>
    public bool IsRescue { get; init; }

    /// <summary>An Aura Seer has looked: he knows whether somebody is good, and not who it is.</summary>
    public bool IsAura { get; init; }

    /// <summary>How many killers the speaker has found among some players; null for none.</summary>
    public (int Killers, int[] Seats)? Group { get; init; }

    /// <summary>The seat from which an answer is expected; -1 when nobody in particular is asked.</summary>
    public int To { get; init; } = -1;

    /// <summary>Other seats that are asked the same, as in "Bram, Ada, are you two villagers?"</summary>
    public IReadOnlyList<int> AlsoTo { get; init; } = [];

    /// <summary>What the same line says to somebody else, as in "Bram, are you the Seer? Ada, whom do you suspect?", or asks of the same one besides.</summary>
    public Remark? Next { get; init; }

    /// <summary>What is said of whoever is spoken to, when nobody is named, as in "I vote for you".</summary>
    public Topic? OfYou { get; init; }

    /// <summary>What answers it where the kind of question doesn't tell that, such as a yes or no about himself; null mostly.</summary>
    public Occasion? Answer { get; init; }

    /// <summary>What else was said in the same line.</summary>
    public IReadOnlyList<Remark> Also { get; init; } = [];

    /// <summary>The language of a person's line; null when it could be any.</summary>
    public string? Language { get; init; }

    /// <summary>A person said it, who deserves an answer.</summary>
    public bool ByPerson { get; init; }

    /// <summary>Whoever is named is talked about, not to.</summary>
    public bool IsAboutSeat => Question is Question.Opinion or Question.WhichToTrust or Question.WhichToDoubt or Question.OtherSuspect or Question.Agreement or Question.WhyNot or Question.WhyNotSaved
        or Question.Voters or Question.VoteAlike or Question.Accusers or Question.Defenders or Question.Living or Question.Card or Question.WhoDied or Question.Protected or Question.Finding or Question.Checked or Question.WhenChecked or Question.Motive or Question.Number or Question.Acquittal or Question.Undecided;

    /// <summary>It asks for something that has nothing to do with the match, which can wait.</summary>
    public bool IsChatter => Question is Question.Health or Question.Taste or Question.Life or Question.House or Question.Looks or Question.Doing or Question.Outfit or Question.Name or Question.Friendship or Question.Request or Question.Joke
        or Question.Weather or Question.Day or Question.Meal or Question.Luck or Question.Habit or Question.Mood or Question.Face or Question.Clan or Question.Rank or Question.Record or Question.Begs or Question.Gift or Question.Memory or Question.Play or Question.Fun or Question.Costume or Question.Treat or Question.Delight or Question.Belongings or Question.Favourite or Question.Colour or Question.Language or Question.GiftReason
        or Question.Tea or Question.GhostFood or Question.Dare or Question.Teeth or Question.Secret or Question.Permission or Question.Noise or Question.Presence or Question.Inspection or Question.Stain or Question.Shelter or Question.PartyGame;

    /// <summary>It says nothing about a match, and may come back to something that somebody has mentioned in passing.</summary>
    public bool IsIdle => Also.Prepend(this).All(static said => said.SaysNothing);

    private bool SaysNothing => this is { Topic: Topic.Asks or Topic.SmallTalk, Role: RoleCode.Unknown, Question: Question.None or Question.Why or Question.Meant or Question.Guilt or Question.Seen
        or Question.Life or Question.House or Question.Looks or Question.Doing or Question.Day or Question.Taste or Question.Joke or Question.Tale or Question.Health or Question.Memory or Question.Proof or Question.Mood or Question.Again or Question.Treat or Question.Tea } or { Question: Question.Belongings, IsAboutWord: true };

    /// <summary>It only makes sense along with what was said before, if at all.</summary>
    public bool IsVague => Also.Prepend(this).All(static said => said is { Topic: Topic.Asks or Topic.SmallTalk, Role: RoleCode.Unknown, Question: Question.None or Question.Fun or Question.Play or Question.Meant or Question.Silence or Question.Tea });

    /// <summary>It is about what has happened in a match.</summary>
    public bool IsAboutMatch => Also.Prepend(this).Any(static said => said.Question switch
    {
        Question.Why => said.Seat >= 0 || said.IsAboutAsker || said.IsAboutWord,
        Question.Opinion => said.Seat >= 0 || said.IsAboutAsker,
        Question.None => said.Topic is not (Topic.Announces or Topic.Asks) && (said.Topic != Topic.CallsForVote || said.OfYou is not null),
        Question.Finding => said.Seat < 0,
        _ => said.Question is Question.OwnRole or Question.WhoHasRole or Question.Motive or Question.WhyLied or Question.WhyClaimed or Question.WhyNot or Question.WhyNotSaved or Question.WhySpared or Question.Contract
            or Question.WhoDied or Question.Guilt or Question.Best or Question.Outcome or Question.Ending or Question.OwnDeath or Question.Killers or Question.OtherSuspect or Question.Power or Question.Count
            or Question.Prey or Question.Protected or Question.Ballot or Question.Voters or Question.Turncoats or Question.VoteAlike or Question.Accusers or Question.Defenders or Question.Card or Question.Acquittal or Question.Self or Question.Checked or Question.Suspected or Question.Insight or Question.Plan or Question.Mates,
    });

    /// <summary>It names the role of a killer.</summary>
    public bool IsAlarming => Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(Role).Gang);

    /// <summary>It speaks against somebody.</summary>
    public bool IsAccusation => Seat >= 0 && (Topic is Topic.Suspects or Topic.CallsForVote || (Topic == Topic.Found && IsAlarming));

    /// <summary>The same between matches, where all that somebody asks for can be tapped, and among friends.</summary>
    public Occasion FriendlyAnswer => Question switch
    {
        Question.Home or Question.Buttons => Occasion.ChatsHome,
        Question.Riches => Occasion.ChatsRiches,
        Question.Friendship => Occasion.ChatsFriendship,
        Question.OwnRole => Occasion.AnswersName,
        Question.Gift => Occasion.ThanksForGift,
        Question.Guilt => Occasion.ExplainsPast,
        Question.Why when IsAboutAsker || IsAboutWord => Occasion.ExplainsPast,
        Question.Why => Occasion.AnswersMeant,
        Question.None when OfYou is Topic.Suspects => Occasion.ExplainsPast,
        Question.Seen => Occasion.TellsDay,
        Question.Opinion when IsAboutAsker => Occasion.TrustsAsker,
        Question.Agreement => Occasion.ChatsBack,
        _ when Topic == Topic.Announces => Occasion.ChatsBack,
        _ => PoliteAnswer,
    };

    /// <summary>The kind of small talk that answers small talk.</summary>
    public Occasion PoliteAnswer => Answer ?? (Topic, Question) switch
    {
        (Topic.Greets, _) => Occasion.Greets,
        (Topic.Thanks, _) => Occasion.Thanked,
        (Topic.Apologises, _) => Occasion.Forgives,
        (Topic.Praises, _) => Occasion.Praised,
        (Topic.Insults, _) => Occasion.Insulted,
        (Topic.Wishes, _) => Occasion.WishesBack,
        (Topic.Moans, _) => Occasion.Comforts,
        (Topic.Boasts, _) => Occasion.Congratulates,
        (Topic.Enjoys, _) => Occasion.SharesJoy,
        (Topic.Leaves, _) => Occasion.SaysGoodbye,
        (Topic.Announces, _) => Occasion.IsCurious,
        (Topic.Threatens, _) => Occasion.Threatened,
        (Topic.Soothes, _) => Occasion.IsCalm,
        (Topic.Scolds, _) => Occasion.GetsSerious,
        (Topic.Corrects, _) => Occasion.Misheard,
        (Topic.Slips, _) => Occasion.CatchesSlip,
        (_, Question.Health) => IsAboutWord ? Occasion.TellsSleep : Occasion.AnswersHealth,
        (_, Question.Doing) => Occasion.TellsDoing,
        (_, Question.Delight) => Occasion.HasFun,
        (_, Question.Belongings) => IsAboutWord ? Occasion.StillSeeks : Occasion.TellsBelongings,
        (_, Question.Nature) => Occasion.AnswersNature,
        (_, Question.Name) => Occasion.AnswersName,
        (_, Question.House) => Occasion.TellsHouse,
        (_, Question.Life) => IsAboutWord ? Occasion.TellsTrade : Occasion.AnswersLife,
        (_, Question.Reward) => Occasion.ExplainsReward,
        (_, Question.Insight) => Occasion.TellsInsight,
        (_, Question.Grudge) => Occasion.HasNoGrudge,
        (_, Question.Mood) => Occasion.AdmitsFear,
        (_, Question.Face) => Occasion.ExplainsFace,
        (_, Question.Guard) => Occasion.WantsGuard,
        (_, Question.Record) => Occasion.TellsRecord,
        (_, Question.Rank) => Occasion.RefersToProfile,
        (_, Question.Clan) => Occasion.AnswersClan,
        (_, Question.Side) => Occasion.CheersForVillage,
        (_, Question.Weather) => Occasion.TellsWeather,
        (_, Question.Day) => Occasion.TellsDay,
        (_, Question.Meal) => Occasion.TellsMeal,
        (_, Question.Luck) => Occasion.WishesLuck,
        (_, Question.Habit) => Occasion.TellsHabit,
        (_, Question.Tale) => Occasion.Vouches,
        (_, Question.More) => Occasion.TellsMore,
        (_, Question.Looks) => Occasion.AnswersLooks,
        (_, Question.Costume) => Occasion.JokesAboutCostume,
        (_, Question.Outfit) => Occasion.AdmiresOutfit,
        (_, Question.Joke) => Occasion.Jokes,
        (_, Question.Play) => Occasion.AnswersPlay,
        (_, Question.Fun) => Occasion.JoinsIn,
        (_, Question.Treat) => Occasion.TakesTreat,
        (_, Question.Colour) => Occasion.NamesColour,
        (_, Question.Language) => Occasion.TellsLanguage,
        (_, Question.GiftReason) => Occasion.ExplainsGift,
        (_, Question.Tea) => Occasion.ServesTea,
        (_, Question.GhostFood) => Occasion.FeedsGhosts,
        (_, Question.Dare) => Occasion.WarnsDaring,
        (_, Question.Teeth) => Occasion.DoubtsTeeth,
        (_, Question.Pretence) => Occasion.Pretends,
        (_, Question.Secret) => Occasion.KeepsSecret,
        (_, Question.Permission) => Occasion.TakesQuestion,
        (_, Question.Which) => Occasion.LeavesItOpen,
        (_, Question.Cell) => Occasion.ExplainsCell,
        (_, Question.Noise) => Occasion.HearsNoise,
        (_, Question.Presence) => Occasion.IsHere,
        (_, Question.Inspection) => Occasion.ShowsHimself,
        (_, Question.Stain) => Occasion.ExplainsStain,
        (_, Question.Shelter) => Occasion.TakesShelter,
        (_, Question.Contradiction) => Occasion.ExplainsContradiction,
        (_, Question.PartyGame) => Occasion.DodgesGame,
        (_, Question.Friendship) => Occasion.AnswersFriendship,
        (_, Question.Request) => Occasion.AcceptsRequest,
        (_, Question.Home or Question.Riches) => Occasion.ExplainsHome,
        (_, Question.Begs) => Occasion.HasNoGift,
        (_, Question.Gift) => Occasion.ThanksForGift,
        (_, Question.Memory) => Occasion.Remembers,
        (_, Question.Mates) => Occasion.ForgetsMatch,
        (_, Question.Taste) => Words.Length > 0 ? Occasion.Prefers : IsAboutWord ? Occasion.LikesRole : Occasion.AnswersTaste,
        (_, Question.Meant) => Occasion.AnswersMeant,
        (_, Question.Silence or Question.Again) => Occasion.AnswersSilence,
        (_, Question.Help) => Occasion.Explains,
        (_, Question.Secrecy) => Occasion.ExplainsSecrecy,
        (_, Question.Advice) => Occasion.Advises,
        (_, Question.Meaning) when Role != RoleCode.Unknown => Occasion.ExplainsRoleByCard,
        (_, Question.Voting or Question.Majority) => Occasion.ExplainsVote,
        (_, Question.Afterlife) => Occasion.ExplainsAfterlife,
        (_, Question.Microphone) => Occasion.ExplainsMicrophone,
        (_, Question.Buttons) => Occasion.ExplainsButtons,
        (_, Question.Night) => Occasion.ExplainsNight,
        (_, Question.Jargon) => Occasion.ExplainsJargon,
        (_, Question.Lying) => Occasion.ExplainsLying,
        (_, Question.Talking) => Occasion.ExplainsTalking,
        (_, Question.Cards) => Occasion.ExplainsCards,
        (_, Question.Deal) => Occasion.ExplainsDeal,
        (_, Question.Itself or Question.Repeats) => AbilityRule.Allows(Role, again: Question == Question.Repeats) switch { true => Occasion.Permits, false => Occasion.Forbids, _ => Occasion.ExplainsRoleByCard },
        (_, Question.Goal) => Occasion.ExplainsEnd,
        (_, Question.Length) => Occasion.TellsLength,
        (_, Question.Bite) => Occasion.ExplainsBite,
        (_, Question.Guards) => Occasion.ExplainsGuards,
        (_, Question.OwnVote) => Occasion.ForbidsOwnVote,
        (_, Question.Electors) => Occasion.ExplainsElectors,
        (_, Question.OpenVotes) => Occasion.ExplainsOpenVotes,
        (_, Question.Clans) => Occasion.ExplainsClans,
        (_, Question.Levels) => Occasion.ExplainsLevels,
        (_, Question.SpiritsView or Question.Beyond) => Occasion.ExplainsSpiritsView,
        (_, Question.Agreement) => Occasion.Replies,
        (Topic.Asks, _) => IsPersonal ? Occasion.AnswersLife : Occasion.HasNoAnswer,
        _ => Occasion.Replies,
    };
}

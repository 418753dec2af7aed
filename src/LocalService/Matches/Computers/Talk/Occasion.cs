namespace Duskhollow.LocalService;

/// <summary>
/// The moments in which computer players find words, as far as the code names them: each is a section of the <see cref="Phrasebook"/>.
/// What is said to the one whom it is about stands in a section with "You" behind that name, if there is one.
/// </summary>
internal enum Occasion
{
    /// <summary>Small talk that a person has begun: <see cref="Remark.Chat"/> names the section.</summary>
    Chats,
    FirstDay,
    QuietNight,

    /// <summary>The same, while nobody has died at all.</summary>
    AllAlive,

    /// <summary>Somebody is back among the living.</summary>
    Revived,

    /// <summary>The same, and it's the speaker.</summary>
    IsBack,
    DeathAtNight,

    /// <summary>Somebody falls by day, in front of all.</summary>
    DeathByDay,
    Suspects,
    Accused,

    /// <summary>The same in the vote, to whoever argues with him: he reminds of what he has said he is, or names somebody else.</summary>
    AppealsToClaim,
    ClaimsRole,

    /// <summary>The same while nobody accuses the speaker.</summary>
    Introduces,
    Contradicts,

    /// <summary>The same, when the other one has said it some time ago.</summary>
    Unmasks,

    /// <summary>A slip of the tongue that no villager would make.</summary>
    Slips,

    /// <summary>What sounds suspicious of a villager who is only clumsy.</summary>
    Stumbles,

    /// <summary>To whoever has just made a slip of the tongue.</summary>
    CatchesSlip,
    FoundKiller,

    /// <summary>The same once more, for those who haven't listened.</summary>
    Reminds,
    FoundFriend,

    /// <summary>The same with the card that he has seen, when naming it helps no killer.</summary>
    FoundCard,

    /// <summary>The same once more, for whoever asks again.</summary>
    RemindsOfFriend,

    /// <summary>A look has shown somebody who plays neither with the village nor with killers.</summary>
    FoundLoner,
    Trusts,
    Agrees,
    Doubts,

    /// <summary>Doubts a suspicion for which somebody has given a reason.</summary>
    Excuses,
    AsksSilent,

    /// <summary>The same to somebody who has talked today, but named nobody.</summary>
    AsksOpinion,

    /// <summary>The same to somebody in whom a seer has found a killer.</summary>
    AsksAccused,
    CallsForVote,

    /// <summary>The same before the vote, and in the last moments of the day.</summary>
    Urges,
    Hastens,

    /// <summary>The same by day and in the vote, when there is no doubt about it.</summary>
    CallsFirmly,
    SmellsPack,
    SmellsNothing,
    FriendVotedOut,
    KillerVotedOut,
    NobodyVotedOut,
    Answers,
    Thanked,
    Replies,
    Banter,
    PackProposes,
    PackAgrees,
    Dead,
    Medium,
    Jails,
    Jailed,
    Visits,
    Visited,

    /// <summary>A fellow of the pack asks to leave somebody alone by night.</summary>
    SparesPrey,

    /// <summary>Asked after the match what he has thought of somebody.</summary>
    AdmitsSuspicion,
    NeverSuspected,
    Won,

    /// <summary>The same, by the only winner.</summary>
    WonAlone,
    Lost,

    /// <summary>Nobody has won.</summary>
    Drawn,

    /// <summary>Votes otherwise than he has called for.</summary>
    ChangesVote,

    /// <summary>The same, because others want somebody else gone.</summary>
    FollowsVote,

    /// <summary>The same, because he believes the one whom he has named.</summary>
    ReleasesClaimant,

    /// <summary>Leaves one whom he has voted for, and votes for a person instead.</summary>
    TurnsVote,

    /// <summary>Votes as somebody else has called for.</summary>
    JoinsVote,

    /// <summary>Voted against somebody who turned out harmless.</summary>
    ReasonVoted,

    /// <summary>Spoke up for somebody who turned out a killer.</summary>
    ReasonDefended,
    ReasonSilent,

    /// <summary>Only joins the others' votes, late.</summary>
    ReasonFollowed,

    /// <summary>Called somebody harmless a killer.</summary>
    ReasonLied,

    /// <summary>Accused somebody who turned out harmless.</summary>
    ReasonAccused,

    /// <summary>Is a killer, as everybody has seen.</summary>
    ReasonShown,

    /// <summary>Was named by the Seer, whose card is shown by now.</summary>
    ReasonSeer,

    /// <summary>The same when the Seer has only wanted him gone, and never said what he had seen.</summary>
    ReasonSeerMeant,

    /// <summary>Claims a role whose only card lies in the graveyard, or all of them.</summary>
    ReasonRoleGone,
    ReasonRolesGone,

    /// <summary>Claims the only card of a kind, after somebody else who has claimed it was bitten, and lies in his grave unseen.</summary>
    ReasonBelated,
    ReasonContested,

    /// <summary>The same when more than two claim it.</summary>
    ReasonCrowded,

    /// <summary>Claims the speaker's own role.</summary>
    ReasonRival,

    /// <summary>Has called the speaker a killer.</summary>
    ReasonSlander,

    /// <summary>Claims the card that everybody has seen on somebody else.</summary>
    ReasonImpostor,

    /// <summary>Has claimed another role before.</summary>
    ReasonChanged,

    /// <summary>Claims a role that isn't in the deck.</summary>
    ReasonNotDealt,

    /// <summary>Has reproached somebody with a claim that can be true, as the deck shows.</summary>
    ReasonMadeUp,

    AsksProof,

    /// <summary>Somebody has called himself a killer.</summary>
    Confession,

    /// <summary>The same, taken for a trick of the Fool.</summary>
    SmellsFool,

    /// <summary>A detective's news.</summary>
    SameSide,
    OtherSides,

    /// <summary>The same about a living player and one who has died since.</summary>
    SameSideAsDead,
    OtherSideThanDead,

    /// <summary>To somebody who wants to know whether he is believed, or who is suspected.</summary>
    TrustsAsker,
    DoubtsAsker,

    /// <summary>Whoever he is against at the moment is nice to him, or wants him on his side.</summary>
    StaysFirm,
    AnswersRoleOpenly,
    AnswersRoleShyly,
    AnswersWho,
    AnswersWhy,

    /// <summary>Asked why he suspects somebody else, when it's only a feeling.</summary>
    Guesses,

    /// <summary>Asked why he has voted for somebody whom he trusts by now.</summary>
    Reconsiders,

    /// <summary>Asked about somebody harmless whom he has helped to his grave, and about any other dead player.</summary>
    Regrets,
    AnswersNotDealt,
    AnswersSeen,

    /// <summary>The same after a night in a cell, or as somebody's guest.</summary>
    WasJailed,
    WasVisited,

    /// <summary>Asked who has claimed what: the last claim.</summary>
    TellsClaim,

    /// <summary>Asked for a card that was shown on somebody dead.</summary>
    AnswersGrave,

    /// <summary>Asked why he is so quiet.</summary>
    AnswersSilence,

    /// <summary>Back among the living, he is asked how it was among the dead.</summary>
    TellsBeyond,

    /// <summary>Asked what he has done or will do with his power: that's nobody's business.</summary>
    AnswersPower,

    /// <summary>A guard of the village says whom he has kept alive.</summary>
    TellsRescue,

    /// <summary>A person would like him to use his power on somebody, or on the asker himself: he will, or he won't, or can't any more.</summary>
    GrantsWish,
    RefusesWish,

    /// <summary>Asked whether he knew who the asker was: he claimed the only card of his kind, has called him a killer, or hunted with him.</summary>
    KnewRival,
    KnewSlander,

    /// <summary>Somebody else has the power that was asked for.</summary>
    PassesWish,

    /// <summary>He has used it on nobody, or on himself.</summary>
    HasChosenNobody,

    /// <summary>Asked whether to vote nobody out, with a suspect or without one.</summary>
    PrefersVote,
    AgreesToWait,

    /// <summary>Called harmless, without any praise.</summary>
    IsTrusted,

    /// <summary>Asked at whom else he has looked.</summary>
    HasSeenNobodyElse,

    /// <summary>Who somebody is at whom he has looked.</summary>
    TellsSight,

    /// <summary>Asked to vote for somebody: he will, or he won't.</summary>
    PromisesVote,
    RefusesVote,

    /// <summary>Asked for a vote that he has given already.</summary>
    VotesAlready,

    /// <summary>The same when he has given it to somebody else.</summary>
    KeepsToVote,

    /// <summary>Asked who has died, or whether somebody was protected.</summary>
    AnswersVictim,
    AnswersVictims,
    AnswersNoVictim,

    /// <summary>The Seer is asked to speak up, and hasn't done so.</summary>
    AwaitsSeer,

    /// <summary>Asked whom he suspects, without suspecting anybody.</summary>
    AnswersNobody,

    /// <summary>Asked who has voted for somebody: another one, two others and perhaps more, the speaker himself, or nobody.</summary>
    AnswersVoter,
    AnswersVoters,
    AnswersOwnVote,
    AnswersNoVoters,
    AnswersCard,

    /// <summary>The same when nobody has seen the dead player's card.</summary>
    AnswersBuriedCard,

    /// <summary>Asked what to do now that it's over.</summary>
    ExplainsLeaving,

    /// <summary>Reproached by somebody whom he hasn't believed, and who has told the truth.</summary>
    AdmitsDoubt,
    Praised,

    /// <summary>Somebody says who he is, and it may well be true.</summary>
    HearsClaim,

    /// <summary>Asked what has nothing to do with the match, or what he doesn't understand.</summary>
    HasNoAnswer,

    /// <summary>Somebody is sorry.</summary>
    Forgives,

    /// <summary>Asked whether he is angry.</summary>
    HasNoGrudge,

    /// <summary>Asked how the game is played.</summary>
    Explains,

    /// <summary>The same, among the dead.</summary>
    ExplainsDeath,

    /// <summary>Asked what a role is: which one, or which there are.</summary>
    ExplainsRoleByCard,

    /// <summary>Asked how many Zazovudas are left, and how many players.</summary>
    AnswersCount,
    FewLeft,
    CheersNewcomer,

    /// <summary>To somebody who has just died, and to whoever complains of it.</summary>
    WelcomesDead,
    ConsolesDead,
}

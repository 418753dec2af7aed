namespace Duskhollow.LocalService;

/// <summary>The moments in which computer players find words.</summary>
internal enum Occasion
{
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
    PointsElsewhere,

    /// <summary>Told that he can't be what he says he is.</summary>
    StandsByCard,

    /// <summary>Told something about himself that he makes nothing of: whoever nods at it might nod at a charge.</summary>
    Wonders,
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

    /// <summary>To whoever knows whom the pack was after, though nobody has died.</summary>
    AsksSource,
    FoundKiller,

    /// <summary>The same once more, for those who haven't listened.</summary>
    Reminds,
    FoundFriend,

    /// <summary>The same with the card that he has seen, when naming it helps no killer.</summary>
    FoundCard,

    /// <summary>The same, said to that one himself.</summary>
    FoundAsker,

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
    Greets,
    Thanked,
    Replies,
    Banter,
    PackProposes,
    PackAgrees,

    /// <summary>Asked by his own why he was against them by day.</summary>
    ExcusesBetrayal,

    /// <summary>The pack should bite whoever has a card, and nobody knows who that is.</summary>
    SeeksRole,
    Dead,
    Medium,
    Jails,
    Jailed,
    Visits,
    Visited,

    /// <summary>Asked by his own whether somebody is still alive, how he has slept, and who has died when nobody has.</summary>
    SmellsAlive,
    HasNotSlept,
    HasMissed,

    /// <summary>What the pack does by day.</summary>
    PackPlans,

    /// <summary>A fellow of the pack asks that nobody of it speaks or votes against him by day.</summary>
    SparesFellow,

    /// <summary>A fellow of the pack asks to leave somebody alone by night.</summary>
    SparesPrey,

    /// <summary>Whom the pack shall vote for by day, as one of them has proposed.</summary>
    AgreesOnTomorrow,

    /// <summary>Asked by his own who to be by day.</summary>
    AdvisesCover,

    /// <summary>Asked by his own whether somebody is one of them, or who else is: nobody but the two.</summary>
    NamesPackmate,
    NamesPrey,
    CountsPack,

    /// <summary>Somebody has announced news.</summary>
    IsCurious,

    /// <summary>Asked whether one should tell one's role.</summary>
    Advises,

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

    /// <summary>The same, said to whoever is accused.</summary>
    BelievesAccuser,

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

    /// <summary>The same reasons, told to whom they are about.</summary>
    ContestsAsker,
    RivalsAsker,
    BlamesAskersSilence,
    BlamesAskersVote,
    BlamesAskersDefence,
    BlamesAskersCharge,
    BlamesAskersSlander,
    BlamesAskersChange,
    AsksProof,

    /// <summary>Somebody has called himself a killer.</summary>
    Confession,

    /// <summary>The same, taken for a trick of the Fool.</summary>
    SmellsFool,

    /// <summary>The same from somebody whose harmless card he has seen.</summary>
    LaughsOffConfession,

    /// <summary>A detective's news.</summary>
    SameSide,
    OtherSides,

    /// <summary>The same about a living player and one who has died since.</summary>
    SameSideAsDead,
    OtherSideThanDead,

    /// <summary>To somebody who wants to know whether he is believed, or who is suspected.</summary>
    TrustsAsker,
    DoubtsAsker,

    /// <summary>Asked by somebody whether he believes him.</summary>
    DistrustsAsker,

    /// <summary>Whoever he is against at the moment is nice to him, or wants him on his side.</summary>
    StaysFirm,
    AnswersRoleOpenly,
    AnswersRoleShyly,
    AnswersWho,
    AnswersWhy,

    /// <summary>Asked why he suspects somebody else, when it's only a feeling.</summary>
    Guesses,

    /// <summary>Somebody is asked why he trusts another one, and has only a feeling.</summary>
    GuessesFriend,

    /// <summary>His lie about himself has come out.</summary>
    ExcusesLie,

    /// <summary>He trusts somebody for what that one says he is.</summary>
    TrustsClaim,

    /// <summary>Asked why he has voted for somebody whom he trusts by now.</summary>
    Reconsiders,

    /// <summary>The same, said to whom he has suspected.</summary>
    ReconsidersAsker,

    /// <summary>Asked why he has said who he is, if he has.</summary>
    ExplainsClaim,

    /// <summary>The same when he has said before that he had seen nothing.</summary>
    ExplainsSilence,
    HasNotClaimed,

    /// <summary>Asked why he hasn't voted for somebody.</summary>
    Hesitated,

    /// <summary>Asked why he hasn't saved somebody, whether he could have or not.</summary>
    FailedToSave,

    /// <summary>Asked about somebody harmless whom he has helped to his grave, and about any other dead player.</summary>
    Regrets,
    MissesDead,
    AnswersDead,

    /// <summary>Asked whether a role is in the deck.</summary>
    AnswersDealt,

    /// <summary>Asked whether several can have a role of which there is one card, or so many.</summary>
    AnswersOnlyOne,
    AnswersCopies,
    AnswersNotDealt,
    AnswersSeen,

    /// <summary>The same when he has just said that he lay awake.</summary>
    OnlyHeard,

    /// <summary>Asked how one thing that he has said goes with another.</summary>
    ExplainsContradiction,

    /// <summary>The same after a night in a cell, or as somebody's guest.</summary>
    WasJailed,
    WasVisited,

    /// <summary>Asked for a card that somebody claims already.</summary>
    AnswersClaimed,

    /// <summary>Asked for a card that somebody has laid open, who is alive.</summary>
    AnswersOpenCard,

    /// <summary>Asked who has claimed what: the last claim.</summary>
    TellsClaim,

    /// <summary>The same when whoever has said so is dead.</summary>
    TellsLateClaim,

    /// <summary>Asked who has said to have a role, when nobody has.</summary>
    AnswersNoClaim,

    /// <summary>The same when only the asker has.</summary>
    AnswersNoRival,

    /// <summary>Asked whether anybody else claims a role than the one who is known to do so.</summary>
    AnswersNoOther,

    /// <summary>The same when it is he himself.</summary>
    AnswersOnlyMe,

    /// <summary>Asked what only somebody else can tell.</summary>
    RefersTo,

    /// <summary>Asked for a card that was shown on somebody dead.</summary>
    AnswersGrave,

    /// <summary>Asked why the match has ended like this: whose end has decided it.</summary>
    AnswersOutcome,

    /// <summary>Asked why he is so quiet.</summary>
    AnswersSilence,

    /// <summary>Somebody else was asked who has no voice today.</summary>
    TellsMute,

    /// <summary>Asked who the asker has said he is, and whether he has said anything.</summary>
    TellsAskersClaim,
    HasHeardNoClaim,

    /// <summary>Asked how he is.</summary>
    AnswersHealth,

    /// <summary>The same about his sleep.</summary>
    TellsSleep,

    /// <summary>The same among the dead.</summary>
    FeelsDead,

    /// <summary>Back among the living, he is asked how it was among the dead.</summary>
    TellsBeyond,

    /// <summary>Asked why he has defended somebody who was a killer, or who wasn't.</summary>
    WasFooled,
    HadTrusted,

    /// <summary>Asked what he is doing, by day or in the middle of the night.</summary>
    TellsDoing,
    TellsWhispering,

    /// <summary>Asked by a friend which card he had in their last match, and which one the friend had.</summary>
    RecallsRole,
    RecallsAskersRole,

    /// <summary>Asked after the match who the killers were, when there were two others.</summary>
    RecallsKillers,

    /// <summary>After the match, one of two killers names both.</summary>
    NamesUs,

    /// <summary>Asked between matches why he has done something.</summary>
    ExplainsPast,

    /// <summary>Asked between matches about one that he has forgotten, or hasn't played.</summary>
    ForgetsMatch,

    /// <summary>Asked who was in a match, by somebody who sat there, too.</summary>
    WasThere,

    /// <summary>Asked whether he is a person. That is no secret, and no lie.</summary>
    AnswersNature,

    /// <summary>Asked what he has done or will do with his power: that's nobody's business.</summary>
    AnswersPower,

    /// <summary>The same when it's no secret any more: on whom he has used it last.</summary>
    AnswersDeed,

    /// <summary>The same when something has stopped his last shot, which may have been for the asker.</summary>
    TellsStoppedShot,
    TellsAskerStoppedShot,

    /// <summary>A guard of the village says whom he has kept alive.</summary>
    TellsRescue,
    TellsAskersRescue,

    /// <summary>A person would like him to use his power on somebody, or on the asker himself: he will, or he won't, or can't any more.</summary>
    GrantsWish,
    GrantsAskersWish,
    RefusesWish,
    RefusesAskersWish,
    HasSpentPower,

    /// <summary>The same, when it was a bullet.</summary>
    HasSpentBullets,

    /// <summary>Asked whether his potion is still there, when all know that he is the Witch.</summary>
    KeepsPotion,

    /// <summary>Asked why he hasn't used it yet.</summary>
    SavesPotion,

    /// <summary>Whom a dead player would have chosen next.</summary>
    TellsPlan,

    /// <summary>The same when it was the one who asks.</summary>
    AnswersDeedForAsker,

    /// <summary>Asked whether he has protected somebody: in which night.</summary>
    AdmitsDeed,

    /// <summary>The same about his poison or his shot: on which day.</summary>
    AdmitsDeedByDay,

    /// <summary>Asked for the reason by whoever has died of it, and was harmless, or a killer.</summary>
    ExplainsStrike,
    ExplainsGoodStrike,

    /// <summary>Asked in which night he has looked at somebody.</summary>
    TellsNight,

    /// <summary>Asked whether he knew who the asker was: he claimed the only card of his kind, has called him a killer, or hunted with him.</summary>
    KnewRival,
    KnewSlander,
    KnewPackmate,

    /// <summary>For whom the Witch's poison was, and for whom the healing potion.</summary>
    AnswersPotions,

    /// <summary>Reproached after the match: it was only a match.</summary>
    MakesPeace,

    /// <summary>The Seer has died without a word about what he had seen.</summary>
    NeverTold,

    /// <summary>Somebody else has the power that was asked for.</summary>
    PassesWish,
    KeepsPowerSecret,

    /// <summary>Asked who has accused somebody: himself, or nobody.</summary>
    HasAccusedHim,
    AnswersNoAccuser,

    /// <summary>Asked who has the most votes, who may be himself, and who hasn't voted yet.</summary>
    TellsTally,
    TellsVotes,
    LeadsTally,
    TellsUndecided,
    TellsAllVoted,

    /// <summary>Asked why the last vote has taken nobody: somebody has changed sides, there were too few, or as many for another one.</summary>
    TellsTurncoat,
    TellsTooFew,
    TellsTie,

    /// <summary>He has used it on nobody, or on himself.</summary>
    HasChosenNobody,
    HasChosenHimself,

    /// <summary>Asked why somebody should keep his role to himself.</summary>
    ExplainsSecrecy,

    /// <summary>Asked whether he can be trusted, and for a proof of it.</summary>
    OffersTrust,
    HasNoProof,

    /// <summary>Asked in the middle of a match whether he plays along.</summary>
    IsReady,

    /// <summary>Somebody offers him a deal.</summary>
    AcceptsDeal,
    RefusesDeal,

    /// <summary>Told to calm down.</summary>
    IsCalm,

    /// <summary>Told to stop joking.</summary>
    GetsSerious,

    /// <summary>Told that he has got somebody wrong.</summary>
    Misheard,

    /// <summary>Somebody has threatened him.</summary>
    Threatened,

    /// <summary>The same when he is dead, or somebody is worried about him.</summary>
    FearsNothing,

    /// <summary>Asked whether to vote nobody out, with a suspect or without one.</summary>
    PrefersVote,
    AgreesToWait,

    /// <summary>Asked what he thinks of somebody whom he doesn't trust.</summary>
    Distrusts,

    /// <summary>On whom he has used it the last two times.</summary>
    AnswersDeeds,

    /// <summary>On whom he has used it in one night.</summary>
    AnswersDeedThen,

    /// <summary>The last two at whom he has looked.</summary>
    AnswersSights,

    /// <summary>A Seer is asked by somebody which card he has.</summary>
    TellsAskersCard,
    HasNotLooked,
    HasNotLookedAt,
    HasLookedAtNeither,

    /// <summary>Called harmless, without any praise.</summary>
    IsTrusted,

    /// <summary>Somebody has said which card he has: it's true, he won't tell, or it's wrong.</summary>
    ConfirmsCard,
    LeavesCardOpen,
    DeniesCard,

    /// <summary>Asked whom else he suspects, when he has just named somebody.</summary>
    AddsSuspect,

    /// <summary>Told that all but one of three are killers, and he is one of the three.</summary>
    LeavesOthers,

    /// <summary>Asked why he has looked at somebody.</summary>
    ChoseByFeeling,

    /// <summary>Asked at whom else he has looked.</summary>
    HasSeenNobodyElse,

    /// <summary>Who somebody is at whom he has looked.</summary>
    TellsSight,

    /// <summary>Whom his healing potion was for.</summary>
    AnswersHealed,

    /// <summary>Whom he has poisoned.</summary>
    AnswersPoisoned,

    /// <summary>For whom the poison was that the village has voted out first.</summary>
    PoisonedTooLate,

    /// <summary>A dead killer is asked for the others of his pack.</summary>
    Betrays,
    BetraysSeveral,

    /// <summary>The same when nobody is left but the one whom the asker has named.</summary>
    BetraysLast,

    /// <summary>Asked for one more when he has named them all.</summary>
    BetraysAll,

    /// <summary>The same about somebody who wasn't one of them.</summary>
    Absolves,

    /// <summary>The same while a Medium may hear it.</summary>
    KeepsQuiet,

    /// <summary>One of the dead has told what he must know.</summary>
    TakesWord,

    /// <summary>Asked by the pack why it should be this one.</summary>
    AnswersPrey,

    /// <summary>The same when it's done, and no secret any more.</summary>
    ExplainsPrey,

    /// <summary>The same when he was dead himself by then.</summary>
    WasDeadByThen,

    /// <summary>One of the pack is asked why he has let somebody live.</summary>
    ExplainsSparing,

    /// <summary>Whom a Head Hunter had to bring before the village.</summary>
    TellsContract,

    /// <summary>A Witch is asked why she hasn't saved somebody, after she had saved another one.</summary>
    HasSpentPotion,

    /// <summary>Asked to vote for somebody: he will, or he won't.</summary>
    PromisesVote,
    RefusesVote,

    /// <summary>Asked for a vote that he has given already.</summary>
    VotesAlready,

    /// <summary>The same when he has given it to somebody else.</summary>
    KeepsToVote,

    /// <summary>Asked for a vote when all votes have been counted.</summary>
    VoteIsOver,

    /// <summary>Asked why he suspects somebody against whom he has said nothing.</summary>
    NeverAccused,
    NeverAccusedAsker,

    /// <summary>Asked whether the dead know who is who.</summary>
    ExplainsSpiritsView,

    /// <summary>Asked why somebody had to die in the night, or why nobody has saved him.</summary>
    AnswersWhyDead,

    /// <summary>The same, when the asker was the one.</summary>
    TellsAskerWhy,

    /// <summary>Somebody would like to be voted out.</summary>
    KeepsVote,

    /// <summary>A dead player is asked how he died: by the village's vote, or otherwise.</summary>
    TellsVerdict,
    TellsBite,

    /// <summary>Asked whether he would like to be protected.</summary>
    WantsGuard,

    /// <summary>Asked whether somebody with a card should be.</summary>
    AdvisesGuard,

    /// <summary>Asked whom a guard should stand by: somebody else, or him.</summary>
    NamesWard,
    WouldBeWard,

    /// <summary>The same about the asker.</summary>
    TellsAskersVerdict,
    TellsAskersBite,

    /// <summary>Asked who has died, or whether somebody is alive: it's he himself who is dead, or the asker.</summary>
    TellsOwnDeath,
    TellsAskersDeath,

    /// <summary>Told who has killed the other one, and it's true.</summary>
    AgreesOnDeath,

    /// <summary>Asked how somebody has died who fell to neither of them: to whoever has a card, or of a broken heart.</summary>
    BlamesRole,
    BlamesLove,

    /// <summary>Asked who has died, or whether somebody was protected.</summary>
    AnswersVictim,
    AnswersVictims,

    /// <summary>Asked what has become of somebody whom the pack has bitten, or who has gone home.</summary>
    AnswersBitten,
    AnswersLeft,
    SawNoGuard,
    AnswersHanged,
    AnswersNoVictim,

    /// <summary>The same when somebody has said that he guards others.</summary>
    CreditsGuard,

    /// <summary>The same when it was the one who asks.</summary>
    CreditsAsker,

    /// <summary>Asked whom the village has voted out, when it was nobody.</summary>
    AnswersNoVerdict,

    /// <summary>Asked whom the Seer has looked at: whom somebody has named who says he is the Seer, or nobody yet.</summary>
    AnswersFinding,
    AnswersNoFinding,

    /// <summary>The Seer is asked to speak up, and hasn't done so.</summary>
    AwaitsSeer,

    /// <summary>The same when it was good news: about somebody, himself or the asker.</summary>
    AnswersCleared,
    WasCleared,
    TellsAskerCleared,

    /// <summary>Asked whom he suspects, without suspecting anybody.</summary>
    AnswersNobody,

    /// <summary>Asked who has voted for somebody: another one, two others and perhaps more, the speaker himself, or nobody.</summary>
    AnswersVoter,
    AnswersVoters,
    AnswersOwnVote,
    AnswersNoVoters,

    /// <summary>Asked who hasn't voted for somebody: he hasn't himself, but for another one.</summary>
    VotedOtherwise,

    /// <summary>Asked for whom he has voted himself.</summary>
    AnswersBallot,

    /// <summary>Asked about a vote before the first one.</summary>
    HadNoVote,

    /// <summary>Asked by somebody for whom he has voted himself.</summary>
    TellsAskersBallot,

    /// <summary>Told for whom somebody has voted.</summary>
    HearsBallot,

    /// <summary>Asked about a vote that he never gave.</summary>
    DeniesBallot,

    /// <summary>The same when it was for whoever asks.</summary>
    AdmitsBallot,

    /// <summary>Asked why he has voted with somebody, who may be the asker.</summary>
    VotedAlike,
    VotedAsAsker,
    AnswersNoBallot,

    /// <summary>The same when he has died before the first vote.</summary>
    NeverVoted,

    /// <summary>Asked why he has voted for nobody, or so late.</summary>
    Abstained,

    /// <summary>Asked for whom another one has voted.</summary>
    TellsBallot,

    /// <summary>The same when the vote was for the one who is asked.</summary>
    TellsBallotAgainstHim,

    /// <summary>Asked for what another one has said: whom he has accused.</summary>
    TellsSuspicion,

    /// <summary>The same when it was the asker.</summary>
    TellsAskersAccuser,

    /// <summary>Asked whether somebody is still alive, who is, and who a dead player was.</summary>
    AnswersAlive,

    /// <summary>The same by one of the dead.</summary>
    SeesAlive,

    /// <summary>The same after the match, about whoever has lived to see its end.</summary>
    TellsSurvival,
    AnswersLiving,
    AnswersCard,

    /// <summary>The same when nobody has seen the dead player's card.</summary>
    AnswersBuriedCard,

    /// <summary>Asked who is winning.</summary>
    AnswersSoFar,

    /// <summary>Asked who has played best: somebody, or the asker himself.</summary>
    NamesBest,
    PraisesAsker,

    /// <summary>Asked what to do now that it's over.</summary>
    ExplainsLeaving,

    /// <summary>Asked before the first night how it begins.</summary>
    ExplainsStart,

    /// <summary>Asked with whom he has hunted, by that one.</summary>
    NamesAsker,

    /// <summary>Asked why the match is over: no killer is left, or as many as all others.</summary>
    ExplainsVictory,
    ExplainsDefeat,
    ExplainsEnd,

    /// <summary>Asked how long a match takes.</summary>
    TellsLength,

    /// <summary>Asked what he means.</summary>
    AnswersMeant,

    /// <summary>Asked who shall win: the village, or the pack.</summary>
    CheersForVillage,
    CheersForPack,

    /// <summary>Asked what becomes of the reward, and who is in danger tonight.</summary>
    ExplainsReward,
    GuessesPrey,

    /// <summary>Asked whom he suspected while he was alive: somebody, or nobody.</summary>
    HadSuspected,
    HadSuspectedNobody,

    /// <summary>Reproached by somebody whom he hasn't believed, and who has told the truth.</summary>
    AdmitsDoubt,

    /// <summary>Asked after the match how he has found out.</summary>
    TellsInsight,

    /// <summary>Asked whether he is afraid, how his matches go, which level he has, and about clans.</summary>
    AdmitsFear,
    TellsRecord,
    RefersToProfile,
    AnswersClan,
    TellsClan,
    TellsOurClan,
    RefersToClanQuests,

    /// <summary>Asked who leads the clan, or hosts the party: somebody else, he himself, or whoever asks.</summary>
    NamesLeader,
    Leads,
    NamesAskerLeader,

    TellsWeather,

    /// <summary>Asked why he looks so angry, or so merry.</summary>
    ExplainsFace,

    /// <summary>Asked what he has done all day.</summary>
    TellsDay,

    /// <summary>Asked whether he has eaten, which is a greeting in Vietnam and Thailand.</summary>
    TellsMeal,

    /// <summary>Asked how often he plays, and since when.</summary>
    TellsHabit,

    /// <summary>Asked whether his tales are true.</summary>
    Vouches,

    /// <summary>Asked about something that he has mentioned, whatever it was.</summary>
    TellsMore,

    /// <summary>Asked for his name, his life, his clothes, a joke, his friendship and another match.</summary>
    AnswersName,
    AnswersLife,

    /// <summary>Asked whether he likes something, can do it, has one, has ever done it, has done it just now, does it often, or is so.</summary>
    Likes,
    IsAble,
    Owns,
    HasEver,
    DidSo,
    DoesSo,
    IsSo,

    /// <summary>Asked to teach somebody something.</summary>
    Teaches,

    /// <summary>Somebody has thrown something at the asker.</summary>
    ExplainsMissiles,

    /// <summary>Asked how old he is, about his family, why he has become what he is, and who has taught him.</summary>
    TellsAge,
    TellsKin,
    TellsOrigin,
    TellsTeacher,

    /// <summary>Asked what he wishes for, and for a song.</summary>
    Dreams,
    Sings,

    /// <summary>One of the dead agrees with somebody's vote.</summary>
    WouldVote,

    /// <summary>Among the dead: one of them hopes to be called back, asks what it's like there, or complains of the living.</summary>
    EnviesReturn,
    KnowsPlace,
    SharesSigh,

    /// <summary>Somebody speaks of a killer whom they are rid of.</summary>
    GladOfDeath,

    /// <summary>Somebody feels as he does.</summary>
    IsOfOneMind,

    /// <summary>Asked what he cooks, where something of his is, and for the loan of it.</summary>
    TellsDish,
    TellsPlace,
    Lends,

    /// <summary>A Hunter is asked whom he would take with him.</summary>
    TakesAlong,

    /// <summary>Asked what he lives on.</summary>
    TellsTrade,

    /// <summary>Asked where he lives.</summary>
    TellsHouse,
    AnswersLooks,
    HasFun,
    TellsBelongings,
    NamesFavourite,

    /// <summary>Asked whether something has turned up again that he has lost.</summary>
    StillSeeks,

    /// <summary>Told between matches where that is.</summary>
    GetsBack,

    /// <summary>Asked whether he is what he has dressed up as.</summary>
    JokesAboutCostume,

    /// <summary>Asked whether the other one looks good.</summary>
    AdmiresOutfit,
    Jokes,
    AnswersFriendship,

    /// <summary>The same by somebody whose friend he is.</summary>
    IsFriendAlready,

    /// <summary>Told of a friend request.</summary>
    AcceptsRequest,
    AnswersTaste,

    /// <summary>Chooses between two things, as in "lion or king?"</summary>
    Prefers,

    /// <summary>The same about colours.</summary>
    NamesColour,

    /// <summary>Asked in which language the others talk. He says it in that of whoever asks.</summary>
    TellsLanguage,

    /// <summary>Asked why he has sent a gift.</summary>
    ExplainsGift,

    /// <summary>Somebody would like tea or cake, or wonders whether ghosts get any.</summary>
    ServesTea,
    FeedsGhosts,

    /// <summary>Somebody dares the Zazovudas to come.</summary>
    WarnsDaring,

    /// <summary>Somebody says that he doesn't bite.</summary>
    DoubtsTeeth,

    /// <summary>Asked what he would say if he were somebody else.</summary>
    Pretends,

    /// <summary>Asked for his secret.</summary>
    KeepsSecret,

    /// <summary>Somebody has announced a question.</summary>
    TakesQuestion,

    /// <summary>Has said "either ... or", and is asked which it is.</summary>
    LeavesItOpen,

    /// <summary>Asked why he has said something only now.</summary>
    ExplainsDelay,

    /// <summary>Asked why he has voted so early, and why he has changed his vote.</summary>
    ExplainsHaste,
    ExplainsTurn,

    /// <summary>A guard is asked why he hasn't looked after himself.</summary>
    GuardedOthers,

    /// <summary>Thanked for a gift that somebody else has sent, or asked why he has.</summary>
    NeverGave,

    /// <summary>A jailer is asked by his prisoner where he is, and why.</summary>
    ExplainsCell,

    /// <summary>Somebody has heard something.</summary>
    HearsNoise,

    /// <summary>Told to show his teeth, or to smile.</summary>
    ShowsHimself,

    /// <summary>Asked for the blood on his sleeve.</summary>
    ExplainsStain,

    /// <summary>Somebody thinks of locks and company for the night.</summary>
    TakesShelter,

    /// <summary>Somebody wants to play truth or dare.</summary>
    DodgesGame,

    /// <summary>The same about the cards.</summary>
    LikesRole,
    WishesBack,

    /// <summary>Somebody has an exam, or asks for good wishes.</summary>
    WishesLuck,
    Comforts,
    AnswersPlay,

    /// <summary>Somebody would like to dance with him, or to haunt a house.</summary>
    JoinsIn,

    /// <summary>Somebody offers him something to eat or to drink.</summary>
    TakesTreat,
    Praised,

    /// <summary>Somebody says who he is, and it may well be true.</summary>
    HearsClaim,

    /// <summary>Somebody says that he has kept him alive.</summary>
    ThanksForRescue,
    Insulted,
    SaysGoodbye,

    /// <summary>Asked how much time is left, and how one votes.</summary>
    ExplainsTime,
    ExplainsVote,

    /// <summary>Asked what has nothing to do with the match, or what he doesn't understand.</summary>
    HasNoAnswer,

    /// <summary>Somebody is sorry.</summary>
    Forgives,

    /// <summary>Somebody is sorry that he has voted for him, and never has.</summary>
    NothingToForgive,

    /// <summary>Asked whether he is angry.</summary>
    HasNoGrudge,

    /// <summary>The same, or somebody is sorry, when the other one's lies have cost somebody's life, or have put his own in danger.</summary>
    ResentsDeath,
    ResentsSlander,

    /// <summary>Somebody admits that he has lied about himself.</summary>
    WondersAtLie,

    /// <summary>Asked how the game is played.</summary>
    Explains,

    /// <summary>The same, among the pack at night.</summary>
    ExplainsHunt,

    /// <summary>Who hears what the pack says by night.</summary>
    ExplainsWhisper,

    /// <summary>The same, among the dead.</summary>
    ExplainsDeath,

    /// <summary>Asked what becomes of the dead, and whether the living hear them.</summary>
    ExplainsAfterlife,

    /// <summary>Asked whom a Medium should bring back: himself, or somebody with a better card.</summary>
    WantsBack,
    RecommendsBack,

    /// <summary>A Medium is asked for it by one of the dead, and still can, or has done it already.</summary>
    PromisesRevival,
    HasRevived,

    /// <summary>The same by one of the dead, who can only wait for one.</summary>
    ExplainsMedium,

    /// <summary>Asked whether one needs a microphone. It fits matches of text, too.</summary>
    ExplainsMicrophone,

    /// <summary>Asked where to tap to leave, to mute somebody, to use a power or to throw something.</summary>
    ExplainsButtons,

    /// <summary>Asked what happens by night and who can talk then, for a word that only players use, and whether one may lie or has to talk.</summary>
    ExplainsNight,
    ExplainsJargon,
    ExplainsLying,
    ExplainsTalking,

    /// <summary>Asked who sees whose card.</summary>
    ExplainsCards,

    /// <summary>Asked whether one can choose one's card.</summary>
    ExplainsDeal,

    /// <summary>Asked whether a role can do something that its card leaves open, which it can or can't.</summary>
    Permits,
    Forbids,

    /// <summary>Asked how the pack finds its prey, whether those who protect others know about it, whether one can vote for oneself, and who sees the votes.</summary>
    ExplainsBite,
    ExplainsGuards,
    ForbidsOwnVote,
    ExplainsOpenVotes,

    /// <summary>Asked who has a vote.</summary>
    ExplainsElectors,

    /// <summary>Asked how one comes into a clan, and what else opens with which level.</summary>
    ExplainsClans,
    ExplainsLevels,
    ExplainsHome,

    /// <summary>Asked why somebody was voted out.</summary>
    ExplainsVerdict,

    /// <summary>The same about his own vote.</summary>
    ExplainsBallot,

    /// <summary>The same about somebody whose card has shown that it was right.</summary>
    ExplainsCatch,

    /// <summary>The same when he had claimed a card that wasn't his.</summary>
    ExplainsExposure,

    /// <summary>Asked what a role is: which one, or which there are.</summary>
    ExplainsRoleByCard,
    ExplainsRole,

    /// <summary>Asked how many have died so far, and how many of them were of the pack.</summary>
    TellsFallen,
    TellsFallenPack,

    /// <summary>Asked who has a number, or which number somebody has.</summary>
    TellsNumber,

    /// <summary>Asked for the own number, or what the numbers are for.</summary>
    TellsAskersNumber,

    /// <summary>Asked on whose side a role is: the village's, the pack's or its own.</summary>
    ExplainsFriend,
    ExplainsFoe,
    ExplainsLoner,

    /// <summary>Asked how many Zazovudas are left, and how many players.</summary>
    AnswersCount,
    AnswersPlayers,

    /// <summary>The same, while not all cards of the dead are known: the list tells how many there were.</summary>
    ExplainsCount,
    FewLeft,
    CheersNewcomer,

    /// <summary>To somebody who has just died, and to whoever complains of it.</summary>
    WelcomesDead,
    ConsolesDead,

    /// <summary>The same to somebody who has died in the same way.</summary>
    SharesFate,

    /// <summary>While the players of a match gather.</summary>
    Waits,

    /// <summary>Asked there how long it takes.</summary>
    ExplainsWait,

    /// <summary>In a room with friends, before a match.</summary>
    Gathers,

    /// <summary>Asked there whether somebody has come: it's himself, another one, or nobody whom he sees.</summary>
    IsHere,
    SeesGuest,
    MissesGuest,

    /// <summary>Between matches, among friends and in the clan.</summary>
    Chats,

    /// <summary>The same, when somebody has told something.</summary>
    ChatsBack,

    /// <summary>The same, when he doesn't see what it is about.</summary>
    ChatsPuzzled,

    /// <summary>Asked by a friend whether he plays along. Whoever is invited comes.</summary>
    ChatsPlay,

    /// <summary>Asked by a friend for his friendship.</summary>
    ChatsFriendship,

    /// <summary>To a friend who has sent a gift.</summary>
    ThanksForGift,

    /// <summary>Asked whether he likes a gift that has never come.</summary>
    MissesGift,

    /// <summary>Asked for his hand in words only, or after he has declined it, by his partner, or by somebody else.</summary>
    AwaitsRing,
    TakesTime,
    TellsPartner,
    IsTaken,

    /// <summary>To his partner, who speaks of love or happiness.</summary>
    LovesPartner,

    /// <summary>What clans are good for.</summary>
    PraisesClans,

    /// <summary>How many play in which kind of match.</summary>
    TellsModes,

    /// <summary>To whoever asks for a moment.</summary>
    HasTime,

    /// <summary>To whoever welcomes him in a clan, or anywhere else.</summary>
    IsWelcomed,

    /// <summary>Asked into a clan while he is in another one.</summary>
    KeepsClan,

    /// <summary>Asked between matches for what is found there.</summary>
    ChatsHome,

    /// <summary>Where gold and gems come from.</summary>
    ChatsRiches,

    /// <summary>Somebody is glad about what he has won.</summary>
    Congratulates,

    /// <summary>Somebody likes the match, by day or when it is over.</summary>
    SharesJoy,

    /// <summary>Asked for a gift.</summary>
    HasNoGift,

    /// <summary>Asked whether one remembers a match, or somebody from it.</summary>
    Remembers,

    /// <summary>Asked between matches about somebody else of the village.</summary>
    SpeaksOfNeighbour,

    /// <summary>To everybody on a server.</summary>
    Shouts,

    /// <summary>At the betting table, when the dice were kind, and when they weren't.</summary>
    WinsBet,
    LosesBet,

    /// <summary>How a player is named by his seat.</summary>
    Number,
}

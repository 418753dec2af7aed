namespace Duskhollow;

/// <summary>The queues of the match search.</summary>
public enum MatchMakingCode
{
    None = 0,
    QuickMatch = 1,
    RankMatch = 2,
    ClanMatch = 3,
    TextMatch = 4,
    FriendPrivateMatch = 5,
}

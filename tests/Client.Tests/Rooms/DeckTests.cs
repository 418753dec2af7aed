/*
 * Checks the rules by which a RoleDeck takes cards and seats, without any client or screen. Decks
 * are written as text such as "Seer 1, Villager 9", which Read turns into the same kind of table
 * that ToTable gives, so the two can be compared as a whole. The theories pin down single edits,
 * refusals and their reasons, while two long runs with fixed seeds edit or draw thousands of decks
 * and pass each one to Check, which holds what must be true of all of them.
 */
using static Duskhollow.RoleCode;

namespace Duskhollow.Client.Tests.Rooms;

public sealed class DeckTests
{
    /// <summary>
    /// Roles that may not be in a deck here: adding one is refused, and Check makes sure that none
    /// turns up by chance.
    /// </summary>
    private static readonly RoleCode[] hidden = [Inspector];

    /// <summary>A deck, a card that goes in or out, and the deck after it; none when that is refused.</summary>
    [Theory]
    [InlineData("Zazovuda 2, Jailer 1, Villager 7", "+MoonLady", "Zazovuda 2, MoonLady 1, Villager 7")]
    [InlineData("Zazovuda 2, Cursed 2, Villager 6", "+Vampire", "Zazovuda 2, Vampire 1, Villager 7")]
    [InlineData("Zazovuda 2, BlackReaper 1, WhiteReaper 1, Villager 6", "+Killer", "Zazovuda 2, Killer 1, Villager 7")]
    [InlineData("Zazovuda 2, BlackReaper 1, Villager 7", "+Killer", "Zazovuda 2, Killer 1, Villager 7")]
    [InlineData("Zazovuda 4, Villager 6", "+ZazovudaSeer", null)]
    [InlineData("Zazovuda 4, Villager 6", "-Zazovuda", "Zazovuda 3, Villager 7")]
    [InlineData("Zazovuda 2, Seer 1, Villager 7", "+Seer", null)]
    [InlineData("Zazovuda 2, Cursed 1, Villager 7", "+Cursed", "Zazovuda 2, Cursed 2, Villager 6")]
    [InlineData("Zazovuda 2, Killer 1, HeadHunter 1, Augur 1, Vampire 1, Villager 4", "+Bomber", "Zazovuda 2, HeadHunter 1, Augur 1, Vampire 1, Bomber 1, Villager 4")]
    [InlineData("Zazovuda 2, Killer 1, HeadHunter 1, Augur 1, Vampire 1, Clone 1, Villager 3", "+Seer", "Zazovuda 2, Seer 1, Killer 1, HeadHunter 1, Augur 1, Vampire 1, Clone 1, Villager 2")]
    [InlineData("Zazovuda 2, Killer 1, HeadHunter 1, Augur 1, Vampire 1, Cupid 1, Villager 3", "+Fool", null)]
    [InlineData("Zazovuda 1, Villager 9", "-Zazovuda", "Villager 10")]
    [InlineData("Villager 10", "+Seer", null)]
    [InlineData("Villager 10", "+Zazovuda", "Zazovuda 1, Villager 9")]
    [InlineData("Zazovuda 2, Villager 8", "+Villager", null)]
    [InlineData("Zazovuda 2, Villager 8", "-Seer", null)]
    [InlineData("Zazovuda 2, Villager 8", "+Inspector", null)]
    public void A_card_comes_or_goes(string before, string change, string? after)
    {
        // The first character of a change is its direction and the rest is the role's name:
        // "+Seer" puts a Seer in, "-Seer" takes one out.
        var deck = new RoleDeck(10, hidden, Read(before));
        Assert.Equal(after is not null, deck.Change(Enum.Parse<RoleCode>(change[1..]), change[0] == '+' ? 1 : -1));
        // A refused change must leave the deck as it was, hence before when there is no after. The
        // number of cards stays 10 either way, with Villagers making up the difference: a Vampire
        // drives out both Cursed, so Villagers go from 6 to 7.
        Assert.Equivalent(Read(after ?? before), deck.ToTable(), strict: true);
    }

    [Theory]
    [InlineData("Zazovuda 2, Seer 1, Villager 7", "+Seer", "DECK_ROLE_ONCE")]
    [InlineData("Fool 1, Villager 9", "-Fool", "DECK_WITHOUT_PACK")]
    [InlineData("Zazovuda 4, Villager 6", "+ZazovudaSeer", "DECK_PACK_FULL")]
    [InlineData("Zazovuda 2, Killer 1, HeadHunter 1, Augur 1, Vampire 1, Cupid 1, Villager 3", "+Fool", "DECK_BALANCE")]
    public void A_refused_card_says_why(string cards, string change, string why)
    {
        var (deck, role, by) = (new RoleDeck(10, hidden, Read(cards)), Enum.Parse<RoleCode>(change[1..]), change[0] == '+' ? 1 : -1);
        Assert.False(deck.Change(role, by));
        // WhyNot is asked after the refusal. As a refused change alters nothing, the answer still
        // concerns the deck that was read.
        Assert.Equal(why, deck.WhyNot(role, by));
    }

    [Theory]
    [InlineData(10, "Zazovuda 3, Seer 1, Villager 6", -1, "Zazovuda 3, Villager 6")]
    [InlineData(10, "ZazovudaShaman 1, ZazovudaRevenge 1, ZazovudaLeader 1, ZazovudaMist 1, Blaster 1, Villager 5", -1, "ZazovudaShaman 1, ZazovudaRevenge 1, ZazovudaLeader 1, Villager 6")]
    [InlineData(10, "Zazovuda 1, Villager 9", -1, "Zazovuda 1, Villager 8")]
    [InlineData(10, "Zazovuda 2, Villager 8", 1, "Zazovuda 2, Villager 9")]
    [InlineData(8, "Zazovuda 2, Villager 6", -1, "Zazovuda 2, Villager 6")]
    [InlineData(15, "Zazovuda 2, Villager 13", 1, "Zazovuda 2, Villager 13")]
    public void A_seat_comes_or_goes(int seats, string before, int change, string after)
    {
        var deck = new RoleDeck(seats, hidden, Read(before));
        // The number of seats stays within 8 and 15, and a change beyond that does nothing.
        // Otherwise the cards must add up to the new number, which can take more than one swap: in
        // the second case two special roles leave and one Villager joins, so 10 cards become 9.
        deck.ChangeSeats(change);
        Assert.Equivalent(Read(after), deck.ToTable(), strict: true);
    }

    /// <summary>A deck, and what its host is told who wants to save it.</summary>
    [Theory]
    [InlineData("Fool 1, Seer 1, Bodyguard 1, Villager 7", "DECK_WITHOUT_THREAT")]
    [InlineData("Villager 10", "DECK_WITHOUT_THREAT")]
    [InlineData("Killer 1, Villager 9", null)]
    [InlineData("ZazovudaSeer 1, Villager 9", null)]
    [InlineData("Zazovuda 1, BlackReaper 1, Villager 8", "CUSTOM_MODE_REAPER_HAVE_TO_BE_TOGETHER")]
    public void A_deck_that_nobody_can_play_says_so(string cards, string? lack) => Assert.Equal(lack, new RoleDeck(10, hidden, Read(cards)).Lack);

    [Fact]
    public void Ten_thousand_edits_keep_a_deck_that_can_be_played()
    {
        // The fixed seed repeats the same edits in each run, so a failure can be found again by
        // the number of the edit in its message.
        var chance = new Random(11);
        var deck = new RoleDeck(8, hidden);
        var roles = Enum.GetValues<RoleCode>();
        for (var edit = 0; edit < 10000; edit++)
        {
            var (before, seats) = (deck.ToTable(), deck.Seats);
            // About one edit in twenty changes the seats. The others pick from all roles, hidden
            // ones included, and add twice as often as they take out, so the deck gets crowded
            // enough to meet the refusals.
            if (chance.Next(20) == 0)
                deck.ChangeSeats(chance.Next(2) == 0 ? 1 : -1);
            else if (!deck.Change(roles[chance.Next(roles.Length)], chance.Next(3) == 0 ? -1 : 1))
                Assert.Equivalent(before, deck.ToTable(), strict: true);
            // Runs after refused edits too. Lack isn't asked here, because a single edit may
            // rightly leave a deck without a threat, as when the last Zazovuda is taken out.
            Check(deck, $"edit {edit}: {string.Join(", ", before)} of {seats}");
        }
    }

    /// <summary>Drawn decks keep fewer roles apart than those that are made by hand.</summary>
    [Fact]
    public void Drawn_decks_can_be_played()
    {
        (RoleCode, RoleCode)[] strangers = [(Jailer, MoonLady), (Cupid, Vampire), (Killer, Bomber), (ZazovudaIllusion, ZazovudaAssassin), (Clone, BlackReaper), (Detective, BeastTamer)];
        (RoleCode, RoleCode)[] friends = [(Witch, Angel), (Angel, IdentityRobber), (Vampire, IdentityRobber)];
        var (chance, met) = (new Random(12), new HashSet<(RoleCode, RoleCode)>());
        for (var draw = 0; draw < 10000; draw++)
        {
            // Goes through 8 to 15 seats in turn, so each size is drawn 1250 times.
            var drawn = RoleDeck.Draw(8 + (draw % 8), hidden, chance);
            var text = string.Join(", ", drawn.ToTable());
            Check(drawn, text);
            Assert.True(drawn.Lack is null && drawn.Roles.Any(role => DeckRules.IsOfPack(role) && drawn[role] > 0), text);
            // Notes each listed pair whose two roles are in this deck together, strangers as well
            // as friends.
            met.UnionWith(strangers.Concat(friends).Where(pair => drawn[pair.Item1] > 0 && drawn[pair.Item2] > 0));
        }

        // Says two things at once: each pair of friends was drawn together at least once, and no
        // pair of strangers ever was. Because of the first, far fewer draws or another seed could
        // make the test fail.
        Assert.Equivalent(friends, met, strict: true);
    }

    private static void Check(RoleDeck deck, string what)
    {
        var table = deck.ToTable();
        Assert.True(table.Values.Sum() == deck.Seats, $"{what}: {table.Values.Sum()} cards for {deck.Seats}");
        // The limit depends on the seats, so it is worked out anew for each deck; taking a seat
        // away can force a card of the pack out.
        Assert.True(deck.Roles.Where(DeckRules.IsOfPack).Sum(role => deck[role]) <= DeckRules.MostOfPack(deck.Seats), what + ": too large a pack");
        // Two Cursed or many Villagers are fine, but a role that may not repeat must be there once
        // or not at all.
        Assert.True(deck.Roles.All(role => deck[role] is 0 or 1 || DeckRules.MayRepeat(role)), what + ": a role comes twice");
        Assert.DoesNotContain(nameof(Inspector), table.Keys);
    }

    /// <summary>
    /// "Seer 1, Villager 9" becomes Seer = 1 and Villager = 9. Cards must be parted by a comma and
    /// one space; a role named twice or a card without a number throws, so a slip in the test data
    /// shows at once.
    /// </summary>
    private static Dictionary<string, int> Read(string text) => text.Split(", ").Select(static card => card.Split(' ')).ToDictionary(static card => card[0], static card => int.Parse(card[1], System.Globalization.CultureInfo.InvariantCulture));
}

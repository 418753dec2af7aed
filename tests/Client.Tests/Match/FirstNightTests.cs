/*
 * Plays a match at stage 5 until night, taps two seats that aren't the player's, and takes as the
 * answer the seats where the object named by the mark is active.
 */
namespace Duskhollow.Client.Tests.Match;

/// <summary>Abilities from the tap to the answer of the real service.</summary>
public sealed class FirstNightTests
{
    [Theory]
    [InlineData(RoleCode.Cupid, "lovingObj")]
    [InlineData(RoleCode.Detective, "_goDetectiveChoose")]
    public void Two_taps_bring_an_answer_to_both_seats(RoleCode role, string mark)
    {
        using var match = new MatchBed(role, stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Night);
        match.Bed.Until(() => !match.Game.Shows("_txtRoleMine"), "the cards are gone");
        var chosen = match.Match.Seats().Where(static seat => !seat.isMine).Take(2).ToList();
        foreach (var seat in chosen)
            match.Bed.Tap(seat.Box.ToScreen(new(seat.Box.Width / 2, seat.Box.Height / 2)));
        match.Bed.Until(() => Marked().Any(), "the service has answered");
        // The wait ends at the first mark, so both must be there by then; Marked queries the seats
        // anew each time and yields them in the order in which they were chosen.
        Assert.Equal(chosen.Select(static seat => seat.SeatIndex), Marked());
        Assert.Empty(match.Refused);
        Assert.Empty(match.Bed.Failures);

        IEnumerable<int> Marked() => match.Match.Seats().Where(seat => seat.Object.Named(mark)!.Active).Select(static seat => seat.SeatIndex);
    }
}

namespace Duskhollow.LocalService;

/// <summary>Heroes: players who come into a running match and take over a computer player's seat.</summary>
internal sealed partial class Match
{
    /// <summary>Whether a hero could still come in: before the second night, while a computer player lives.</summary>
    public bool HasRoomForHero => Referee.Verdict is null && Referee.Night == 1 && Stage is Stage.RolePick or Stage.Night or Stage.EndNight or Stage.Day
        && Referee.Living.Any(seat => players[seat.Index].IsComputer);

    /// <summary>Gives the hero a seat. He finds there all that its former player was told.</summary>
    public Seat? TakeSeat(PlayerCard hero)
    {
        if (!HasRoomForHero || SeatOf(hero.PlayerId) is not null)
            return null;
        var seat = Referee.Living.Where(seat => players[seat.Index].IsComputer).OrderBy(_ => Referee.Chance.Next()).First();
        computers[seat.PlayerId].Retire();
        computers.Remove(seat.PlayerId);
        players[seat.Index] = new Participant(hero);
        (seat.PlayerId, seat.Name) = (hero.PlayerId, hero.DisplayName);
        seat.Deeds.Clear();
        lastPing[seat.Index] = Agenda.Now;
        lastDeed[seat.Index] = Referee.Night;

        Conversation.Expect(seat.Index, Phrasebook.LanguageOn(hero.Server));
        var joining = new HeroJoiningData(
            hero.PlayerId, seat.PeerId, seat.Index, hero.DisplayName, hero.Level, FoundMatch.AvatarOf(hero), hero.Vip, FoundMatch.SkinOf(hero));
        Herald.TellAll(joining);
        WatchPresence();
        return seat;
    }
}

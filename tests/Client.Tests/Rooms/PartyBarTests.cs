/*
 * Puts the party bar over a staged match and checks where it lies, what it leaves free and what it
 * tells about the members. The tests make the bar from its template on the overlay canvas, mostly
 * hand it a room update in place of the server, and run the bed so that the layout can follow
 * before anything is measured. Places are compared after dragging, resizing, opening the result
 * and showing notices. The last tests look at the badge of absent members, a match announced twice
 * and a room update after the world is gone.
 */
using Duskhollow.Client.Tests.Match;
using SkiaSharp;

namespace Duskhollow.Client.Tests.Rooms;

/// <summary>The party beside the match that it watches.</summary>
public sealed class PartyBarTests
{
    [Fact]
    public void However_far_it_is_dragged_all_of_it_stays_on_the_screen()
    {
        using var match = new StagedMatch();
        var bar = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!;
        bar.Get<PlayWithFriendInGame>()!.HandleRoomUpdateMessage(new()
        {
            members = Enumerable.Range(0, 4).ToDictionary(static i => $"p{i}", static i => new NewRoomDataMember { player_id = $"p{i}", is_online = true, is_in_match = true, profile = new() { displayName = $"Player {i}" } }),
        });
        match.Bed.Run(0.3);

        // it doesn't lie over the card with the role
        Assert.False(match.Bed.Game.Shows("_moveGroup"));
        // The bar keeps out of sight at first, so the stage has to move on to Night before there
        // is anything to drag.
        GameWorld.Instance.inGameDataAdmin.gameStage = TimeSystem.Stage.Night;
        match.Bed.Run(0.3);
        var (group, handle) = (bar.Named("_moveGroup")!.Box!, bar.Named("_dragBtn")!.Box!);
        var canvas = match.Bed.Game.Canvas;
        // The four corners, one unit inside the canvas: a bar that simply followed the pointer
        // would hang over the edge at each of them.
        foreach (var to in (SKPoint[])[new(1, 1), new(canvas.Width - 1, 1), new(canvas.Width - 1, canvas.Height - 1), new(1, canvas.Height - 1)])
        {
            Drag(to);
            var (from, end) = Place();
            // The middle of the bar must be in the same half as the pointer. Without this, a bar
            // that didn't move at all would pass as well.
            Assert.Equal(to.X > canvas.Width / 2, (from.X + end.X) / 2 > canvas.Width / 2);
        }

        // nor is it lost when the window gets narrow
        match.Bed.Game.Resize(2560, 1080);
        match.Bed.Run(0.1);
        // Dragged while the window is 2560 wide and then measured at 1080, so the bar has to be
        // fitted in again without another drag.
        Drag(new(1, 600));
        match.Bed.Game.Resize(1080, 1920);
        match.Bed.Run(0.1);
        Place();

        // or when the result moves it aside
        Drag(new(1079, 600));
        match.World.gameOverController.Object.Named("_goGameOver")!.SetActive(true);
        match.Bed.Run(0.1);
        Place();

        void Drag(SKPoint to)
        {
            // Takes hold at the middle of the handle, wherever the last drag left it. The short
            // runs let press, move and release each be handled in a frame of its own.
            match.Bed.Game.Push(new InputEvent.Pointer(PointerPhase.Down, handle.ToScreen(new(handle.Width / 2, handle.Height / 2))));
            match.Bed.Run(0.05);
            match.Bed.Game.Push(new InputEvent.Pointer(PointerPhase.Move, to));
            match.Bed.Run(0.05);
            match.Bed.Game.Push(new InputEvent.Pointer(PointerPhase.Up, to));
            match.Bed.Run(0.05);
        }

        (SKPoint, SKPoint) Place()
        {
            // The canvas is read anew on each call, since the window has been resized since the
            // one above was taken.
            var (from, end, window) = (group.ToScreen(default), group.ToScreen(new(group.Width, group.Height)), match.Bed.Game.Canvas);
            Assert.True(from.X >= 0 && from.Y >= 0 && end.X <= window.Width && end.Y <= window.Height, $"it reaches from {from} to {end}");
            return (from, end);
        }
    }

    [Fact]
    public void It_leaves_the_picture_of_the_result_free()
    {
        using var match = new StagedMatch();
        var bar = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!.Named("_moveGroup")!.Box!;
        match.Match.gameStage = TimeSystem.Stage.End;
        var (middle, result) = (match.Bed.Game.Canvas.Width / 2, match.World.gameOverController.Object.Named("_goGameOver")!);
        // Closed, open and closed again, so the bar must also come back once the result is gone.
        foreach (var open in (bool[])[false, true, false])
        {
            result.SetActive(open);
            match.Bed.Run(0.5);
            var (left, right) = (bar.ToScreen(default).X, bar.ToScreen(new(bar.Width, 0)).X);
            // Only while the result is open may the bar begin beyond 70 percent of the width: on a
            // canvas 1920 wide the middle is 960 and the bound 1344. With the result closed it has
            // to begin at or before that.
            Assert.Equal(open, left > middle * 1.4f);
            Assert.InRange(right, middle, match.Bed.Game.Canvas.Width);
        }
    }

    /// <summary>The last window is wide, but has no room beside the bar.</summary>
    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1366, 768)]
    [InlineData(1024, 768)]
    public void Notices_leave_it_in_sight(int width, int height)
    {
        using var match = new StagedMatch();
        match.Bed.Game.Resize(width, height);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        var party = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!;
        party.Get<PlayWithFriendInGame>()!.HandleRoomUpdateMessage(new()
        {
            members = Enumerable.Range(0, 8).ToDictionary(static i => $"p{i}", static i => new NewRoomDataMember { player_id = $"p{i}", is_online = true, is_in_match = true, profile = new() { displayName = $"Player {i}" } }),
        });
        match.Bed.Run(0.5);
        // One long notice that needs room and one short one, both on show at the same time as the
        // bar.
        match.World.gameMiscController.ShowNotice("Six votes are needed to hang somebody today, so take your time, listen to the others and choose well");
        match.World.gameMiscController.ShowNotice("The microphone isn't ready yet");
        match.Bed.Run(1);
        SKRect[] places = [party.Named("_moveGroup")!.Box!.Frame, .. match.Bed.Game.Root.FindAll<NoticePopup>().Select(static notice => notice.Box.Frame)];
        // Makes sure that both notices were found; otherwise the checks below would pass with
        // nothing to compare.
        Assert.Equal(3, places.Length);
        // Each rectangle intersects itself, so a count of 1 means that it touches none of the
        // others.
        Assert.All(places, place => Assert.True(match.Bed.Game.Root.Box!.Frame.Contains(place) && places.Count(other => other.IntersectsWith(place)) == 1, string.Join(' ', places)));
        Assert.All(places.Skip(1), static notice => Assert.InRange(notice.Bottom, 0, 600));
    }

    [Theory]
    [InlineData(BattleType.Normal)]
    [InlineData(BattleType.Text)]
    public void However_the_window_changes_it_covers_no_seat(BattleType battleType)
    {
        using var match = new StagedMatch(15, battleType, static _ =>
        {
            var party = GameInstaller.Instance.GetManager<PWFManager>();
            // Set by reflection. A new name for the property is caught when compiling, but without
            // a setter this fails only when the test runs.
            typeof(PWFManager).GetProperty(nameof(PWFManager.IsPWF))!.SetValue(party, true);
            party.SetTypeMatch(TypePWF.Spectator);
        });
        match.Seat();
        match.Match.gameStage = TimeSystem.Stage.Day;
        var bar = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!;
        bar.Get<PlayWithFriendInGame>()!.HandleRoomUpdateMessage(new()
        {
            members = Enumerable.Range(0, 8).ToDictionary(static i => $"p{i}", static i => new NewRoomDataMember { player_id = $"p{i}", is_online = true, is_in_match = true, profile = new() { displayName = $"Player {i}" } }),
        });
        // Ends at the size it began with, so the way back from a wide window to a narrow one is
        // checked too.
        foreach (var (width, height) in new[] { (1080, 1920), (1920, 1080), (1024, 768), (1080, 1920) })
        {
            match.Bed.Game.Resize(width, height);
            match.Bed.Run(0.5);
            var place = OnScreen(bar.Named("_moveGroup")!.Box!);
            Assert.All(match.Match.Seats(), seat => Assert.False(OnScreen(seat.Box).IntersectsWith(place), $"{width} x {height}: {OnScreen(seat.Box)} {place}"));
        }

        // Turns two opposite corners into screen coordinates, so that a seat and the bar can be
        // compared although they hang under different parents.
        static SKRect OnScreen(Box box) => new(box.ToScreen(default).X, box.ToScreen(default).Y, box.ToScreen(new(box.Width, box.Height)).X, box.ToScreen(new(box.Width, box.Height)).Y);
    }

    [Fact]
    public void Nobody_is_out_of_a_match_because_it_is_over()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        var bar = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!;
        // The member is online, but is_in_match is left out, which is what brings up the badge. No
        // later update changes that, so only the stage End can take it away again.
        bar.Get<PlayWithFriendInGame>()!.HandleRoomUpdateMessage(new() { members = { ["p1"] = new() { player_id = "p1", is_online = true, profile = new() { displayName = "Player 1" } } } });
        match.Bed.Run(0.3);
        var badge = bar.Find<PlayerSlotPWFInGame>(inactive: true)!.Object.Named("_offlineObj")!;
        Assert.True(badge.ActiveSelf);
        match.Begin(TimeSystem.Stage.End);
        match.Bed.Run(0.3);
        Assert.False(badge.ActiveSelf);
    }

    [Fact]
    public void A_match_that_is_announced_twice_is_played_once()
    {
        var party = (PWFManager?)null;
        // The callback gives the manager the match that was found once more. It also keeps the
        // manager for the check below, which would fail on null if the callback had not run.
        using var match = new StagedMatch(meanwhile: found => (party = GameInstaller.Instance.GetManager<PWFManager>()).Found(found));
        // A second announcement that had been kept would be waiting here and would start the same
        // match again.
        Assert.Null(party!.TakeWaitingMatch());
    }

    [Fact]
    public void The_room_is_still_heard_on_the_way_home()
    {
        using var match = new StagedMatch();
        var bar = Content.Current.Templates.Make("PlayWithFriendInGame", UtilityUI.canvasOverlayTf!.Object)!;
        // The bar hangs on the overlay canvas and not in the world, so it outlives the match and
        // must handle the update without it.
        match.World.Object.DestroyNow();
        bar.Get<PlayWithFriendInGame>()!.HandleRoomUpdateMessage(new() { members = { ["p0"] = new() { player_id = "p0", is_online = true, profile = new() { displayName = "Player 0" } } } });
        match.Bed.Run(0.3);
        // The name can only come from the update that was sent after the world had gone.
        Assert.Equal("Player 0", match.Bed.TextOf("_txtPlayerName"));
    }
}

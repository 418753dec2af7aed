namespace Duskhollow.LocalService;

/// <summary>A feature that ties players to each other, and has to let go of one whose account is deleted for good.</summary>
internal interface IFarewell
{
    void Forget(Player player);
}

/// <summary>Deletes accounts for good when their time to come back has passed.</summary>
internal sealed class Farewells(Store store, Players players, Calendar calendar, IEnumerable<IFarewell> farewells)
{
    private int lastDay;

    /// <summary>Once a day, looks whose time has come. It has to be over on two days, so that a clock that ran ahead once deletes nobody.</summary>
    public void Look()
    {
        var today = calendar.Today;
        if (Interlocked.Exchange(ref lastDay, today) == today)
            return;
        store.Run(() => LookAt(today));
    }

    public void Part(Player player)
    {
        foreach (var farewell in farewells)
            farewell.Forget(player);
        players.Remove(player);
    }

    private void LookAt(int today)
    {
        foreach (var id in players.People.Where(player => player.Deletion <= calendar.Now).Select(player => player.Id).ToList())
        {
            var player = players.Get(id)!;
            if (player.DeletionDay == 0 || player.DeletionDay > today)
                player.DeletionDay = today;
            else if (player.DeletionDay < today)
                Part(player);
        }
    }
}

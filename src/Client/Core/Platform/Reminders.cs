namespace Duskhollow;

/// <summary>A message that the system shows later, while the game is away.</summary>
public sealed record Reminder(string Title, string Body, DateTime DeliverAt);

/// <summary>The system's list of such messages.</summary>
public interface IReminders
{
    void Schedule(Reminder reminder);

    void CancelAll();
}

/// <summary>Keeps the list, and shows nothing: a program that is closed can't.</summary>
public sealed class ReminderList : IReminders
{
    private readonly List<Reminder> pending = [];

    public IReadOnlyList<Reminder> Pending => pending;

    public void Schedule(Reminder reminder) => pending.Add(reminder);

    public void CancelAll() => pending.Clear();
}

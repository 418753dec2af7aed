/*
 * Gathers the static methods of this assembly that carry a DeveloperDoor attribute and lists them
 * by name, one row each. A press on the toggle flips the window and fills the list anew; a press
 * on a row closes the window and then runs the method behind it.
 */
using System.Reflection;

namespace Duskhollow;

/// <summary>A menu of all screens with a <see cref="DeveloperDoorAttribute"/>.</summary>
public sealed class DeveloperMenu : Component
{
    [FromTemplate] private Button btnToggle = null!;
    [FromTemplate] private SceneObject window = null!;
    [FromTemplate] private List list = null!;

    protected override void OnCreate() => btnToggle.Clicked += () =>
    {
        window.SetActive(!window.ActiveSelf);
        list.Show<DeveloperMenuRow, (string Name, Action Open)>(Doors(), (row, door) => row.SetData(door.Name, () =>
        {
            window.SetActive(false);
            door.Open();
        }));
    };

    /// <summary>
    /// A door must take nothing and return nothing: CreateDelegate throws for another shape, and
    /// the whole list fails with it. Ordinal order keeps names with the same beginning together, so
    /// "Rewards: ..." stands before "Rooms: ...".
    /// </summary>
    private static List<(string Name, Action Open)> Doors() =>
    [
        .. typeof(DeveloperMenu).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Select(static method => (method.GetCustomAttribute<DeveloperDoorAttribute>()?.Name, method))
            .Where(static door => door.Name is not null)
            .OrderBy(static door => door.Name, StringComparer.Ordinal)
            .Select(static door => (door.Name!, door.method.CreateDelegate<Action>())),
    ];
}

/// <summary>One screen of the menu.</summary>
public sealed class DeveloperMenuRow : CellView
{
    [FromTemplate] private Button btnOpen = null!;
    [FromTemplate] private Text txtName = null!;

    private Action? open;

    public void SetData(string name, Action open)
    {
        txtName.Value = name;
        this.open = open;
    }

    /// <summary>
    /// Hooked up once, and the field is read only at the press. SetData can therefore give the row
    /// another door without a second handler piling up.
    /// </summary>
    protected override void OnCreate() => btnOpen.Clicked += () => open?.Invoke();
}

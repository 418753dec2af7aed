namespace Duskhollow;

/// <summary>The managers whom everybody asks. All code of the client knows them by these names; a component gets any other by a field marked <see cref="ManagerAttribute"/>.</summary>
internal static partial class Managers
{
    public static AssetsManager Assets => GameInstaller.Instance.GetManager<AssetsManager>();

    public static DataAdmin Admin => GameInstaller.Instance.GetManager<DataAdmin>();

    public static GameManager Screens => GameInstaller.Instance.GetManager<GameManager>();
}

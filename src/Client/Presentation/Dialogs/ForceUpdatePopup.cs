namespace Duskhollow;

/// <summary>Sends the player to the store: this game is too old for the service.</summary>
public sealed class ForceUpdatePopup : BasePopup
{
    [FromTemplate] private Button _btnOpenStore = null!;

    private string _linkToStore = "";

    public override bool Holds => true;

    public void SetData(string linkToStore) => _linkToStore = linkToStore;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnOpenStore.Clicked += () => OutsideLink.Open(_linkToStore);
    }
}

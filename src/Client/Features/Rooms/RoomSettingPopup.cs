/*
 * Lets the host of a room edit its name, password, seats, roles and whether death reveals a role,
 * and sends it all in one request on saving. OnCreate wires the buttons, and Init fills the
 * controls and builds the RoleDeck, which has to exist before a handler or ShowDeck runs. Changes
 * of seats and roles go to the deck first, which can refuse a role change, and ShowDeck then
 * redraws from it. Until the save, the pending state lives in the deck, the toggles and the two
 * fields.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Where a host sets the rules of a room. Nothing counts before it is saved.</summary>
public sealed class RoomSettingPopup : BasePopup
{
    [FromTemplate] private Text _txtRoomId = null!;
    [FromTemplate] private Button _btnCopyId = null!;
    [FromTemplate] private Field _ifRoomName = null!;
    [FromTemplate] private Field _ifPassword = null!;
    [FromTemplate] private Button _btnSubtractPlayer = null!;
    [FromTemplate] private Text _txtMaxPlayerNumber = null!;
    [FromTemplate] private Button _btnAddPlayer = null!;
    [FromTemplate] private Toggle _tgUseRandomDeckRole = null!;
    [FromTemplate] private Toggle _tgShowRoleWhenDead = null!;
    [FromTemplate] private PlayCustomWithFriendRoleCell _villagerRoleCell = null!;
    [FromTemplate] private Pattern<PlayCustomWithFriendRoleCell> _roleCell = null!;
    [FromTemplate] private Box _tfRoleConfigHolder = null!;
    [FromTemplate] private Button _btnSaveNClose = null!;
    [FromTemplate] private Button _btnLearnRole = null!;

    /// <summary>
    /// Holds the cells copied in Init, one for each role of the deck. The villager cell isn't among
    /// them, so ShowDeck appends it.
    /// </summary>
    private readonly List<PlayCustomWithFriendRoleCell> _lsRoleCell = [];
    private PWFCustomModeFullData _createRoomInfo = new();
    private RoleDeck deck = null!;
    /// <summary>
    /// The seats can't be lowered beneath this number.
    /// </summary>
    private int present;
    private bool saving;

    private List<RoleCode> Hidden => Admin.clientSettingSystemData.setting.lsRoleCodeHideInCustomMode;

    /// <param name="players">How many are in the room already and keep their places.</param>
    public void Init(PWFCustomModeFullData room, int players)
    {
        (_createRoomInfo, present) = (room, players);
        deck = new RoleDeck(room.setting_max_player, Hidden, room.dict_role);
        // A missing role table and an empty one both mean random roles; a single entry is enough
        // to turn the toggle off.
        _tgUseRandomDeckRole.Choose(room.dict_role is not { Count: > 0 });
        _tgShowRoleWhenDead.Choose(room.should_reveal_role_on_death);
        _txtRoomId.Value = "Id: " + room.room_number;
        _ifRoomName.Fill(room.room_name);
        _ifPassword.Fill(room.room_password);
        // Villagers get no callback, so the host can't change their number from this cell.
        _villagerRoleCell.SetupData(RoleCode.Villager, null);
        foreach (var role in deck.Roles)
        {
            var cell = _roleCell.Copy(_tfRoleConfigHolder);
            cell.SetupData(role, OnRoleQuantityChanged);
            _lsRoleCell.Add(cell);
        }

        ShowDeck();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnCopyId.Clicked += () => CreateRoomPopup.Copy(_createRoomInfo.room_number);
        _btnSubtractPlayer.Clicked += () => ChangeNumberOfMaximumPlayer(-1);
        _btnAddPlayer.Clicked += () => ChangeNumberOfMaximumPlayer(1);
        _btnLearnRole.Clicked += Popups.ShowViewRolePopup;
        _btnSaveNClose.Clicked += HandleSaveRoomSettingAction;
        // Switching to random roles leaves the deck as it is, so the host's own numbers are back
        // when the toggle is turned off again.
        _tgUseRandomDeckRole.Changed += _ =>
        {
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            ShowDeck();
        };
        _tgShowRoleWhenDead.Changed += _ =>
        {
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            TellOfSecretGraves();
        };
    }

    // the Grave Digger has nothing to do where every role is shown
    private void TellOfSecretGraves()
    {
        if (_tgShowRoleWhenDead.Chosen && !_tgUseRandomDeckRole.Chosen && deck[RoleCode.GraveDigger] > 0)
            Notices.Show("DECK_SECRET_GRAVES", 4);
    }

    private void ChangeNumberOfMaximumPlayer(int changeValue)
    {
        // With 8 players present and 9 seats, one seat may go (8 < 8 is false), but the next step
        // would give 7 < 8 and is refused. The outer limits aren't checked here: ShowDeck hides
        // the button that would cross them.
        if (deck.Seats + changeValue < present)
        {
            Notices.Show("CANT_SUBTRACT_NUMBER_OF_PLAYER");
            return;
        }

        deck.ChangeSeats(changeValue);
        ShowDeck();
    }

    private void OnRoleQuantityChanged(RoleQuantityChangedArgs args)
    {
        var role = args.cell.Role;
        // Taken before the change, because the deck may lower other roles to make room for this
        // one. If A stood at 1 and adding B brings it to 0, then 0 < 1 puts A among the names told
        // to the host.
        var before = deck.Roles.ToDictionary(static other => other, other => deck[other]);
        if (!deck.Change(role, args.changedValue))
        {
            Sounds.PlaySound(AUDIOLIST.not_ready);
            Notices.Show(deck.WhyNot(role, args.changedValue));
            return;
        }

        ShowDeck();

        // some roles don't go together, and the other one may stand out of sight
        string[] gone = [.. before.Where(other => other.Key != role && deck[other.Key] < other.Value).Select(static other => Utilities.GetLocalize(other.Key.Key()))];
        if (gone.Length > 0)
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("DECK_MADE_WAY"), Utilities.InWords(gone), Utilities.GetLocalize(role.Key())), 4);
        // Asked only when this role itself was changed, so that other changes don't repeat the
        // warning.
        if (role == RoleCode.GraveDigger)
            TellOfSecretGraves();
    }

    private void ShowDeck()
    {
        _txtMaxPlayerNumber.Value = deck.Seats.ToString(CultureInfo.InvariantCulture);
        _btnSubtractPlayer.Object.SetActive(deck.Seats > RoleDeck.LeastSeats);
        _btnAddPlayer.Object.SetActive(deck.Seats < RoleDeck.MostSeats);
        // In random mode the cells get null in place of a number, since the roles are drawn only
        // on saving.
        foreach (var cell in _lsRoleCell.Append(_villagerRoleCell))
            cell.Show(_tgUseRandomDeckRole.Chosen ? null : deck[cell.Role]);
    }

    private async void HandleSaveRoomSettingAction()
    {
        var isRandom = _tgUseRandomDeckRole.Chosen;
        if (saving)
            return;
        // Lack is null for a complete deck and otherwise the notice to show. It doesn't matter for
        // random roles, where the host's deck isn't sent.
        if (!isRandom && deck.Lack is { } lack)
        {
            Notices.Show(lack);
            return;
        }

        // A name of nothing but spaces counts as empty. The password is trimmed too, but may be
        // empty.
        if (_ifRoomName.Value.Trim() is not { Length: > 0 } name)
        {
            Notices.Show("ROOM_NAME_EMPTY");
            return;
        }

        // Set only after the checks have passed, so a refused save doesn't block the next click.
        // The finally clears it after an error or exception as well.
        saving = true;
        try
        {
            var party = _gameInstaller.GetManager<PWFManager>();
            // The request carries a full role table in both modes: a random deck is drawn here,
            // for the seats chosen.
            var response = await this.Still(Waiting.For(Playfab.ApiService.UpdatePWFCustomRoom(party.GetOwnerId(), new()
            {
                room_name = name,
                room_password = _ifPassword.Value.Trim(),
                room_localization = DataAdmin.ServerCode,
                setting_max_player = deck.Seats,
                dict_role = (isRandom ? RoleDeck.Draw(deck.Seats, Hidden, Random.Shared) : deck).ToTable(),
                should_reveal_role_on_death = _tgShowRoleWhenDead.Chosen,
            })));
            // The popup stays open with the host's entries, who can then try again.
            if (response.HasError)
                return;
        }
        finally
        {
            saving = false;
        }

        Notices.Show("SAVE_ROOM_SETTING_SUCCESSFULLY");
        Hide();
    }
}

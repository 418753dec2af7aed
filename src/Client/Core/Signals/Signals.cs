namespace Duskhollow;

/// <summary>The game went to the background.</summary>
public sealed record AppPauseSignal;

/// <summary>The game came back from the background.</summary>
public sealed record AppUnpauseSignal(float pauseTimeInSecond);

/// <summary>The network went away or came back.</summary>
public sealed record UpdateInternetSignal(bool IsConnected);

/// <summary>No program on this machine takes a link: there is no browser, or no mail program.</summary>
public sealed record LinkNotOpenedSignal(Uri link);

/// <summary>The player has logged in.</summary>
public sealed record OnLoginCompletedSignal(string playerId, string email);

/// <summary>A voice channel of the match is connected.</summary>
public sealed record OnChannelJoinedSignal(string channelFullName);

/// <summary>The game speaks another language from now on.</summary>
public sealed record OnChangeLanguageSignal(string languageCode);

/// <summary>The monthly cards were read anew.</summary>
public sealed record MonthlyCardUpdatedSignal;

/// <summary>Asks the home screen to open one of its views.</summary>
public sealed record GoToSignal(PopupHomeType popupHomeType);

/// <summary>Asks the home screen to look for a match.</summary>
public sealed record SearchMatchSignal(BattleType battleType, bool seniorMode);

/// <summary>Shows or hides the player's figure on the home screen.</summary>
public sealed record SetActiveHomeCharacterPrefabHomeSignal(bool IsActive);

/// <summary>The home screen is gone.</summary>
public sealed record OnHomeDestroySignal;

/// <summary>The player goes back to the menu.</summary>
public sealed record BackToMenuSignal(BackToMenuSceneReason reason);

/// <summary>The store has opened: there are prices now.</summary>
public sealed record StoreOpenSignal;

/// <summary>What was paid for earlier has come, at the start before the service can tell what that has changed.</summary>
public sealed record PurchaseArrivedSignal;

/// <summary>The player has more VIP points.</summary>
public sealed record UpdateVipPointSignal;

/// <summary>Calls go to a backup host from now on: the one at this place of the host list.</summary>
public sealed record SwitchToProxySignal(int proxyIndex);

/// <summary>The saved gems were bought.</summary>
public sealed record PiggyBankBuySuccessSignal;

/// <summary>Something has changed about the player's couple.</summary>
public sealed record CoupleDataUpdateSignal;

/// <summary>The player's couple has parted.</summary>
public sealed record CoupleDivorceFinalizedSignal(string coupleId = "");

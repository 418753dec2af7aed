// what the service calls them
global using AbilityCode = Duskhollow.LocalService.Ability.Code;
global using DeathCause = Duskhollow.LocalService.GamePlayer.DeathCause;
global using Stage = Duskhollow.LocalService.TimeSystem.Stage;

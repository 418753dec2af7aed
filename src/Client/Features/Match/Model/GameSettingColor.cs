using SkiaSharp;

namespace Duskhollow;

/// <summary>The colours that the template of the match brings along. What is drawn takes those of <see cref="ChatInGameColorSetting"/>, which the service can change.</summary>
public sealed class GameSettingColor : SingletonMono<GameSettingColor>
{
    [FromTemplate(Optional = true)] public SKColor clBodyGuard, clKiller, clSeer, clAuraSeer, clDetective, clCupid, clHunter, clJailer, clMoonLady, clMedium;
    [FromTemplate(Optional = true)] public SKColor clOnline, clOffline, clMine;
    [FromTemplate(Optional = true)] public SKColor clMic1, clMic2, clMic3;
    [FromTemplate(Optional = true)] public SKColor clBoardZazovuda, clBoardPublic, clBoardInJail, clBoardInBed, clBoardHell;
}

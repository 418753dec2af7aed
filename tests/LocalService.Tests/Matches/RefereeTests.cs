/*
 * Plays scripted matches against the Referee directly, without connections or waiting. Rule takes
 * a row of Cases, fills its deck up to eight seats, builds a Game from it and hands over the
 * script step by step. Do turns a step into calls on the Referee or into a check, with Act for the
 * players' deeds and Is for the state of a seat. Game keeps the Referee and, for each seat, the
 * last telling thing its stream has brought. Steps build on each other, so their order is that of
 * a real match: night, dawn, day, vote, dusk.
 */
using System.Globalization;

namespace Duskhollow.LocalService.Tests;

/// <summary>
/// Small scripted nights and days for the rules that are easy to get wrong. Seats count from 0, and the seats that a
/// deck doesn't name are Villagers. A script says what players do; "=>" says who dies of it, wave by wave, and "is"
/// what is true then.
/// </summary>
public sealed class RefereeTests
{
    /// <summary>
    /// A row holds the rule's name, the roles from seat 0 on, and the steps. In the first one seat
    /// 0 is the Zazovuda, 1 the Bodyguard and 2 to 7 are Villagers; 0 bites 4, 1 guards 4, and dawn
    /// must kill nobody. Deaths are compared only where "=&gt;" stands, so a step without it lets
    /// them pass unnoticed. "refuse" expects a no, while a deed without it must be accepted. "vote"
    /// alone opens the voting, "0,1,2 vote 5" casts three votes, and "4 votes 5" a single one that
    /// may also be refused.
    /// </summary>
    public static TheoryData<string, string, string> Cases => new()
    {
        { "a guarded player survives the bite", "Zazovuda Bodyguard", "night; 0 bites 4; 1 BodyguardProtect 4; dawn => nobody" },
        { "a wolf who takes his vote back bites nobody", "Zazovuda Villager", "night; 0 bites 1; 0 bites -1; dawn => nobody" },
        { "a guard who dies still guards that night", "Zazovuda Bodyguard Killer", "night; 0 bites 1; 2 KillerStab 4; 1 BodyguardProtect 4; dawn => 1 ZazovudasBite" },
        { "the witch keeps her potion when a guard was first", "Zazovuda Bodyguard Witch", "night; 0 bites 4; 1 BodyguardProtect 4; 2 WitchRevival 4; dawn => nobody; 2 is able WitchRevival" },
        { "the potion saves once", "Zazovuda Witch", "night; 0 bites 4; 1 WitchRevival 4; dawn => nobody; 1 is able None" },
        { "an unneeded potion is kept", "Zazovuda Witch", "night; 0 bites 5; 1 WitchRevival 4; dawn => 5 ZazovudasBite; 1 is able WitchRevival" },
        { "the angel dies once in place of the charge", "Zazovuda Angel Killer", "night; 0 bites 4; 2 KillerStab 4; 1 AngelProtect 4; dawn => 1 AngelProtectionDie" },
        { "the armour takes two attacks in one night", "Zazovuda ArmorMan Killer", "night; 0 bites 1; 2 KillerStab 1; dawn => nobody; winner ArmorMan" },
        { "a bullet comes back from the armour", "Zazovuda ArmorMan Gunner", "night; dawn; day; vote; 2 GunnerShoot 1 => 2 GunnerShootArmorMan; 1 is scarred 1" },
        { "a cursed player turns", "Zazovuda Cursed", "night; 0 bites 1; dawn => nobody; 1 is Zazovuda; 1 is of Zazovuda; told; 1 sees curse" },
        { "a cursed player who is stabbed as well dies of the stab", "Zazovuda Cursed Killer", "night; 0 bites 1; 2 KillerStab 1; dawn => 1 KillerStabs" },
        { "a guarded cursed player stays as he is", "Zazovuda Cursed Bodyguard", "night; 0 bites 1; 2 BodyguardProtect 1; dawn => nobody; 1 is Cursed" },
        { "hearts break one wave later, and the hunter's shot flies along", "Zazovuda Hunter Cupid", "night; 2 CupidLoveCharm 1 7; dawn; day; 1 HunterChooseTarget 5; vote; dusk; night; 0 bites 1; dawn => 1 ZazovudasBite, then 7 DieForLover 5 HunterShoot; 2 is of Villager" },
        { "whom a dead talker gives away is told", "Zazovuda Talker Hunter", "night; dawn; day; 1 TalkerChooseTarget 5; vote; dusk; night; 0 bites 1; dawn => 1 ZazovudasBite; history HISTORY_DEATH HISTORY_ABILITY_TARGET" },
        { "a guard stops a dead hunter's shot at dawn", "Zazovuda Hunter Bodyguard", "night; dawn; day; 1 HunterChooseTarget 5; vote; dusk; night; 0 bites 1; 2 BodyguardProtect 5; dawn => 1 ZazovudasBite" },
        { "lovers from two sides win against everybody, as killers", "Zazovuda Seer Cupid", "night; 2 CupidLoveCharm 0 1; 0 is of Cupid; dawn; day; vote; 0,1,2,4,5,6,7 vote 3; dusk => 3 VillagersHang; night; 0 bites 4; dawn => 4 ZazovudasBite, then 5 DieForCouple 6 DieForCouple 7 DieForCouple; winner Cupid" },
        { "two villagers in love win when the last Zazovuda is voted out", "Zazovuda Cupid", "night; 1 CupidLoveCharm 3 4; dawn; day; vote; 1,2,3,4 vote 0; dusk => 0 VillagersHang; winner Cupid" },
        { "dead lovers are of two sides again, and are told so", "Zazovuda Zazovuda Cupid", "night; 2 CupidLoveCharm 0 3; dawn; day; vote; 1,2,4,5,6 vote 3; dusk => 3 VillagersHang, then 0 DieForLover; told; 0 sees parting; 3 sees parting; 0 is of Zazovuda; 3 is of Villager; 2 is of Villager" },
        { "a lover left behind by a quitter lives on with the village", "Zazovuda Cupid", "night; 1 CupidLoveCharm 3 4; 3 leaves => 3 Suicidal; 4 is of Villager; 1 is of Villager; told; 4 sees farewell" },
        { "a Cupid left by his own love has no team to go back to", "Zazovuda Cupid", "night; 1 CupidLoveCharm 1 4; 4 leaves => 4 Suicidal; 1 is of Villager; told; 1 sees 4+1" },
        { "pack and vampire on one neck: the bite kills, the vampire keeps his", "Zazovuda Vampire", "night; 0 bites 4; 1 VampireConvert 4; dawn => 4 ZazovudasBite; 1 is used VampireConvert 0" },
        { "a potion keeps the vampire away and isn't used up", "Vampire Witch Zazovuda", "night; 0 VampireConvert 4; 1 WitchRevival 4; dawn => nobody; 4 is of Villager; 1 is able WitchRevival; told; 0 sees hunger" },
        { "the turned die one wave after the vampire", "Zazovuda Vampire", "night; 1 VampireConvert 4; dawn; 4 is of Vampire; day; 4 sees fangs; vote; 0,2,3,5 vote 1; dusk => 1 VillagersHang, then 4 DieWithVampire" },
        { "guarded bombs don't go off there, and all are gone", "Bomber Bodyguard Zazovuda", "night; 0 BomberPlaceBomb 4 5; dawn; day; vote; dusk; night; 0 BomberTriggerBomb; 1 BodyguardProtect 5; dawn => 4 BomberTriggerBomb; 5 is free" },
        { "a lonely reaper strikes every night", "BlackReaper WhiteReaper Zazovuda", "night; 1 is able None; 0 ReaperKill 4; dawn => 4 ReaperKill; day; vote; 1,2,3,5,6 vote 0; dusk => 0 VillagersHang; night; 1 is able ReaperKill; dawn; day; vote; dusk; night; 1 is able ReaperKill" },
        { "a reaper's death is news while the other one lives", "BlackReaper WhiteReaper Zazovuda Seer", "night; 3 SeerTrueSign 2; 2 bites 0; dawn; told; 3 sees loneliness; day; vote; dusk; night; 3 SeerTrueSign 2; 2 bites 1; dawn; told; 3 sees Zazovuda" },
        { "nobody else hears of a dead reaper whose role is buried", "BlackReaper WhiteReaper Zazovuda Seer GraveDigger", "night; 3 SeerTrueSign 2; 2 bites 0; dawn; told; 1 sees loneliness; 3 sees Zazovuda" },
        { "only the jailer reaches his prisoner", "Zazovuda Jailer Killer", "night; dawn; day; 1 JailerJail 4; vote; dusk; night; 0 bites 4; 2 KillerStab 4; dawn => nobody; day; 1 JailerJail 5; vote; dusk; night; 1 JailerShoot 5; dawn => 5 JailerShoot" },
        { "a prisoner can do nothing, and a jailed pack bites nobody", "Zazovuda Jailer Seer", "night; dawn; day; 1 JailerJail 0; vote; dusk; night; refuse 0 bites 4; dawn => nobody; day; 1 JailerJail 2; vote; dusk; night; refuse 2 SeerTrueSign 0" },
        { "a jailer who dies by day jails nobody", "Zazovuda Jailer", "night; dawn; day; 1 JailerJail 4; vote; 0,2,3,4 vote 1; dusk => 1 VillagersHang; night; 0 bites 4; dawn => 4 ZazovudasBite" },
        { "the guest is not at home, and dies with the moon lady", "Zazovuda MoonLady Killer", "night; dawn; day; 1 MoonLadyInvite 4; vote; dusk; night; 0 bites 4; 2 KillerStab 1; dawn => 1 KillerStabs, then 4 DieForMoonLady" },
        { "a visit to a prisoner is off", "Zazovuda MoonLady Jailer Seer", "night; dawn; day; 1 MoonLadyInvite 3; 2 JailerJail 3; vote; dusk; night; told; 1 sees cell; 1 is free; refuse 3 SeerTrueSign 0" },
        { "the history tells what the end of a vote brings apart from what came before it", "Zazovuda Gunner", "night; dawn; day; vote; 1 GunnerShoot 4; 0,1,2,3 vote 5; dusk => 5 VillagersHang; history HISTORY_DEATH" },
        { "who is voted out on the day of the poison dies of the vote", "Zazovuda Witch", "night; dawn; day; refuse 1 WitchKill 5; vote; 1 WitchKill 5; 0,1,2,3 vote 5; dusk => 5 VillagersHang; 1 is used WitchKill 1; history HISTORY_POISON_LATE" },
        { "the witch's poison works though she goes with it", "Zazovuda Witch", "night; dawn; day; vote; 1 WitchKill 5; 0,2,3,4 vote 1; dusk => 1 VillagersHang, then 5 WitchKill" },
        { "a tie saves everybody, and they are told why", "Zazovuda", "night; dawn; day; vote; 0,1,2,3 vote 5; 4,5,6,7 vote 3; dusk => nobody; 0 sees tie" },
        { "too few votes are no tie", "Zazovuda", "night; dawn; day; vote; 0,1,2 vote 5; 4,5,6 vote 3; dusk => nobody; 0 sees quarrel" },
        { "too few votes save everybody", "Zazovuda", "night; dawn; day; vote; 0,1,2 vote 5; dusk => nobody" },
        { "a mayor counts twice once he has shown himself", "Zazovuda Mayor", "night; dawn; day; vote; 1,2,3 vote 5; 1 MayorAppear 1; dusk => 5 VillagersHang" },
        { "the lawyer saves the village's own", "Zazovuda Lawyer", "night; dawn; day; 1 LawyerDefend 5; vote; 0,2,3,4 vote 5; dusk => nobody; 1 is used LawyerDefend 1; history SERVER_MESSAGE_LAWYER_SAVED" },
        { "the history tells nothing of what the dead had chosen", "Zazovuda Lawyer Gunner Jailer", "night; dawn; day; 1 LawyerDefend 5; 3 JailerJail 4; vote; 2 GunnerShoot 1; dusk => nobody; history HISTORY_ABILITY_TARGET" },
        { "the history tells whom the shaman has cursed", "ZazovudaShaman", "night; dawn; day; 0 ZazovudaShamanCurse 3; vote; dusk; history HISTORY_ABILITY_TARGET" },
        { "the history tells of no prisoner and no guest who has died by day", "Zazovuda Jailer MoonLady Lawyer", "night; dawn; day; 3 LawyerDefend 4; 1 JailerJail 5; 2 MoonLadyInvite 5; vote; 0,1,2,3 vote 5; dusk => 5 VillagersHang; history HISTORY_ABILITY_TARGET; night; dawn; day; 1 JailerJail 4; 2 MoonLadyInvite 6; vote; dusk; history HISTORY_ABILITY_TARGET HISTORY_ABILITY_TARGET" },
        { "the lawyer falls with a guilty client", "Zazovuda Lawyer Killer", "night; dawn; day; 1 LawyerDefend 0; vote; 2,3,4,5 vote 0; dusk => 0 VillagersHang, then 1 LawyerDefendFailed" },
        { "the fool wins in spite of a lawyer", "Zazovuda Lawyer Fool", "night; dawn; day; 1 LawyerDefend 2; vote; 0,3,4,5 vote 2; dusk => 2 VillagersHang; winner Fool" },
        { "a head hunter wins by the vote", "HeadHunter Seer Zazovuda Killer Fool Augur ArmorMan Bomber", "night; dawn; day; vote; 0,2,3,4 vote 1; dusk => 1 VillagersHang; winner HeadHunter" },
        { "a head hunter whose target dies otherwise joins the village", "HeadHunter Seer Zazovuda Killer Fool Augur ArmorMan Bomber", "night; 3 KillerStab 1; dawn => 1 KillerStabs; 0 is of Villager; history HISTORY_DEATH HISTORY_NEW_GANG" },
        { "a head hunter left by his love when his target is dead, too, is told only where he belongs now", "HeadHunter Seer Zazovuda Killer Cupid Augur ArmorMan Bomber", "night; 4 CupidLoveCharm 0 5; 3 KillerStab 1; dawn => 1 KillerStabs; told; 0 is of Cupid; 5 leaves => 5 Suicidal; told; 0 is of Villager; 0 sees 5+0" },
        { "a robber can make the pack strong enough to win", "IdentityRobber Zazovuda Zazovuda Zazovuda Fool Augur ArmorMan HeadHunter", "night; 0 IdentityRobberChooseDay; dawn; day; vote; dusk; night; dawn; day; winner Zazovuda" },
        { "a robber takes the role, and its owner can do nothing more", "IdentityRobber Seer Killer Fool Augur ArmorMan Bomber Vampire", "night; 0 IdentityRobberChooseDay; dawn; day; vote; dusk; night; dawn; 0 is IdentityRobber; day; history HISTORY_ROBBERY HISTORY_NEW_ROLE; vote; dusk; night; 0 is Seer; 1 sees theft; refuse 1 SeerTrueSign 2; 0 SeerTrueSign 2; 0 sees Killer" },
        { "a seer looks once a night", "Zazovuda Seer Killer", "night; 1 SeerTrueSign 0; 1 sees Zazovuda; refuse 1 SeerTrueSign 2" },
        { "an aura seer finds only open roles good", "Zazovuda AuraSeer Witch", "night; 1 AuraSeerTrueSense 4; 1 sees good; dawn; day; vote; dusk; night; 1 AuraSeerTrueSense 2; 1 sees unclear" },
        { "a detective compares teams as they are now", "Zazovuda Detective Cupid", "night; 2 CupidLoveCharm 0 4; 1 DetectiveCheckSameSide 0 4; 1 sees same" },
        { "a shaman's curse shows only fire, to both", "ZazovudaShaman Seer", "night; dawn; day; refuse 0 ZazovudaShamanCurse 0; 0 ZazovudaShamanCurse 4; vote; dusk; night; 1 SeerTrueSign 4; 1 sees fire; 0 sees fire; refuse 1 SeerTrueSign 5; dawn; day; vote; dusk; night; 1 SeerTrueSign 4; 1 sees Villager" },
        { "a beast tamer smells who sits next to him", "BeastTamer Villager Villager Zazovuda Villager", "night; dawn; day; 0 BeastTamerCast; 0 sees pack" },
        { "a wrong priest dies himself", "Zazovuda Priest", "night; dawn; day; refuse 1 PriestThrowHolyWater 4; vote; 1 PriestThrowHolyWater 4 => 1 StupidPriest" },
        { "holy water doesn't mind armour or guards", "Zazovuda Priest Killer", "night; dawn; day; vote; 1 PriestThrowHolyWater 0 => 0 PriestThrowHolyWater" },
        { "an assassin who guesses wrong dies", "ZazovudaAssassin Seer Killer", "night; dawn; day; 0 guesses 1 Witch => 0 ZazovudaAssassinLoseGamble" },
        { "an assassin who guesses right strikes", "ZazovudaAssassin Seer Killer", "night; dawn; day; 0 guesses 1 Seer => 1 ZazovudaAssassinWinGamble" },
        { "the first visitor catches the infection, and a guard helps", "ZazovudaInfected Seer Bodyguard Protector Killer", "night; 1 SeerTrueSign 0; 2 BodyguardProtect 0; dawn => 1 ZazovudaInfectedInfected" },
        { "a guarded visitor stays healthy", "ZazovudaInfected Seer Bodyguard Killer", "night; 1 SeerTrueSign 0; 2 BodyguardProtect 1; dawn => nobody; day; vote; dusk; night; 1 SeerTrueSign 0; dawn => nobody" },
        { "the inspector's pair dies when it belongs together", "Inspector Zazovuda", "night; refuse 0 InspectorCheckSameSide 4 5; dawn; day; vote; dusk; night; 0 InspectorCheckSameSide 4 5; dawn => 4 InspectorKill 5 InspectorKill" },
        { "an inspector in love spares himself", "Inspector Cupid Zazovuda", "night; 1 CupidLoveCharm 0 4; dawn; day; vote; dusk; night; 0 InspectorCheckSameSide 0 4; dawn => nobody" },
        { "a clone takes over whoever dies", "Zazovuda Clone Seer", "night; 1 CloneRole 2; 0 bites 2; dawn => 2 ZazovudasBite; 1 is Seer; 1 is able SeerTrueSign" },
        { "a clone who becomes Cupid learns who is in love", "Zazovuda Clone Cupid", "night; 2 CupidLoveCharm 3 4; 1 CloneRole 2; 0 bites 2; dawn => 2 ZazovudasBite; 1 is of Cupid; told; 1 sees 3+4" },
        { "a clone takes over a head hunter's target", "HeadHunter Clone Seer Zazovuda Killer", "night; 1 CloneRole 0; 4 KillerStab 0; dawn => 0 KillerStabs; 1 is of HeadHunter; 1 is bound" },
        { "a clone of a head hunter who has joined the village hunts nobody", "HeadHunter Seer Clone Zazovuda Killer Fool Augur ArmorMan", "night; 2 CloneRole 0; 4 KillerStab 1; dawn => 1 KillerStabs; 0 is of Villager; day; vote; dusk; night; 4 KillerStab 0; dawn => 0 KillerStabs; 2 is HeadHunter; 2 is of Villager; 2 is unbound" },
        { "a clone who dies along takes over nothing", "Zazovuda Clone Seer Killer", "night; 1 CloneRole 2; 0 bites 2; 3 KillerStab 1; dawn => 2 ZazovudasBite 1 KillerStabs; 1 is Clone" },
        { "a medium brings back the dead, with what they had left", "Zazovuda Medium Witch", "night; 0 bites 2; dawn => 2 ZazovudasBite; told; day; vote; dusk; night; 1 MediumRevival 2; dawn => nobody; 2 is alive; 2 is able WitchRevival; 1 is able None" },
        { "whoever is called back into the end of the match isn't among the living", "Zazovuda Seer Cupid Medium", "night; 2 CupidLoveCharm 0 1; 0 bites 5; dawn => 5 ZazovudasBite; told; day; vote; 0,1,2,3,4,7 vote 6; dusk => 6 VillagersHang; told; night; 0 bites 7; 3 MediumRevival 5; dawn => 7 ZazovudasBite, then 3 DieForCouple 4 DieForCouple 5 DieForCouple; winner Cupid; told; 5 is mourned" },
        { "nobody calls back a spirit who has gone home, and the medium keeps the power", "Zazovuda Medium", "night; 0 bites 2; dawn => 2 ZazovudasBite; told; day; vote; dusk; night; 1 MediumRevival 2; 2 leaves; dawn => nobody; 1 is able MediumRevival; day; vote; dusk; night; refuse 1 MediumRevival 2" },
        { "two stars win", "Augur Zazovuda", "night; 0 AugurPredict 4; 1 bites 4; dawn => 4 ZazovudasBite; day; vote; dusk; night; 0 AugurPredict 5; dawn; day; vote; 0,1,2,3 vote 5; dusk => 5 VillagersHang; winner Augur" },
        { "a prediction ends with the day", "Augur Zazovuda", "night; 0 AugurPredict 4; dawn; day; vote; dusk; night; 1 bites 4; dawn => 4 ZazovudasBite; 0 is starred 0" },
        { "a silenced player can't vote but counts", "Silencer Zazovuda", "night; refuse 0 SilencerCurse 4; dawn; day; vote; dusk; night; 0 SilencerCurse 4; dawn; day; vote; refuse 4 votes 5; 0,1,2 vote 5; dusk => nobody; night; refuse 0 SilencerCurse 4; 0 SilencerCurse 5" },
        { "an injection lasts until the morning after", "ZazovudaAnesthetic Seer Killer", "night; 0 ZazovudaAnestheticInject 1; dawn; day; vote; refuse 1 votes 2; dusk; night; refuse 1 SeerTrueSign 0; refuse 0 ZazovudaAnestheticInject 3; dawn; day; vote; dusk; night; 1 SeerTrueSign 0" },
        { "the protector may stay at home, not two nights running", "Protector Zazovuda", "night; 0 ProtectorProtect 0; 1 bites 0; dawn => nobody; day; vote; dusk; night; refuse 0 ProtectorProtect 0; 0 ProtectorProtect 4" },
        { "the blaster's bomb goes off in the last hands", "Blaster Zazovuda", "night; 0 BlasterPlantBomb 4; dawn; day; 4 passes 5; vote; 5 passes 6; dusk => 6 BlasterBombExploded" },
        { "the fifth hand holds it too long", "Blaster Zazovuda", "night; 0 BlasterPlantBomb 4; dawn; day; 4 passes 5; 5 passes 6; 6 passes 5; 5 passes 4; 4 passes 3 => 3 BlasterBombExploded" },
        { "a bomb whose holder dies is gone", "Blaster Zazovuda Gunner", "night; 0 BlasterPlantBomb 4; dawn; day; vote; 2 GunnerShoot 4 => 4 GunnerKill; dusk => nobody" },
        { "a revenge is kept, and hits", "ZazovudaRevenge Zazovuda", "night; dawn; day; 0 ZazovudaRevengeChooseTarget 4; vote; dusk; night; dawn; day; vote; 1,2,3,5 vote 0; dusk => 0 VillagersHang, then 4 ZazovudaRevenge" },
        { "a match that ends with the vote leaves no time for the last shot", "Hunter HeadHunter Zazovuda Zazovuda Zazovuda Killer Vampire Fool", "night; dawn; day; 0 HunterChooseTarget 2; vote; 1,2,3,4,5 vote 0; dusk => 0 VillagersHang; winner HeadHunter; told; 0 sees late" },
        { "a hunter who dies in jail learns why nobody is shot", "Zazovuda Jailer Hunter", "night; dawn; day; 2 HunterChooseTarget 0; 1 JailerJail 2; vote; dusk; night; 1 JailerShoot 2; dawn => 2 JailerShoot; told; 2 sees hold" },
        { "a lonely leader bites two", "ZazovudaLeader Zazovuda", "night; refuse 0 ZazovudaLeaderKill 3 4; dawn; day; vote; 2,3,4,5 vote 1; dusk => 1 VillagersHang; night; 0 ZazovudaLeaderKill 3 4; dawn => 3 ZazovudasBite 4 ZazovudasBite" },
        { "a killer who holds half of the rest finishes it", "Killer", "night; 0 KillerStab 1; dawn => 1 KillerStabs; day; vote; 2,3,4,5 vote 6; dusk => 6 VillagersHang; night; 0 KillerStab 2; dawn => 2 KillerStabs; day; vote; 3,4,5 vote 7; dusk => 7 VillagersHang; night; 0 KillerStab 3; dawn => 3 KillerStabs; day; vote; 0,4 vote 5; dusk => 5 VillagersHang, then 4 KillerFrenzy; winner Killer" },
        { "three quiet rounds end it without a winner", "Zazovuda", "night; dawn; day; vote; dusk; night; dawn; day; vote; dusk; night; dawn; day; vote; dusk => nobody; winner None" },
        { "the village has won when the last killer is gone", "Zazovuda Seer", "night; dawn; day; vote; 1,2,3,4 vote 0; dusk => 0 VillagersHang; winner Villager" },
        { "good looks, good shots and good votes count, others don't", "Zazovuda Seer Gunner Hunter Jailer Zazovuda Zazovuda Zazovuda Villager Villager Villager Villager Villager Villager", "night; 1 SeerTrueSign 0; dawn; 1 did SeerFind 1; day; 4 JailerJail 5; 3 HunterChooseTarget 7; vote; 0,1,2,4,5,6,8,9 vote 3; 2 GunnerShoot 6; dusk; 2 did ShotHit 1; 3 did ShotHit 1; 0 did GoodVote 1; 1 did GoodVote 0; night; 1 SeerTrueSign 8; 4 JailerShoot 5; dawn; 4 did ShotHit 1; 1 did SeerFind 1; day; vote; 2 GunnerShoot 8; 1,2,4,9,10,11 vote 0; dusk; 2 did ShotHit 1; 1 did GoodVote 1; winner Villager" },
        { "another's ability, a dead hand, a dead target", "Zazovuda Seer Killer", "night; refuse 3 SeerTrueSign 0; refuse 1 KillerStab 0; 1 SeerTrueSign 0; refuse 1 SeerTrueSign 2; 0 bites 1; dawn => 1 ZazovudasBite; day; vote; refuse 1 votes 0; refuse 3 votes 1; refuse 3 votes 3; dusk; night; refuse 1 SeerTrueSign 0; refuse 0 bites 1; refuse 0 bites 0" },
    };

    /// <summary>
    /// Runs once for each row of Cases. The name plays no part in the match and only serves to
    /// recognise the rule when it fails.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void Rule(string what, string deck, string script)
    {
        // The names must match RoleCode to the letter, else parsing throws before the match
        // begins.
        RoleCode[] roles = [.. deck.Split(' ').Select(Enum.Parse<RoleCode>)];
        // Two named roles are followed by six Villagers. One deck names 14, and 8 - 14 would be
        // negative, which Repeat doesn't accept; hence the lower bound of 0.
        var game = new Game([.. roles, .. Enumerable.Repeat(RoleCode.Villager, Math.Max(0, 8 - roles.Length))]);
        foreach (var step in script.Split(';', StringSplitOptions.TrimEntries))
        {
            // "dawn => 5 ZazovudasBite" becomes the step "dawn" and the expected deaths. Without
            // an arrow there is one part and nothing to compare.
            var parts = step.Split("=>", StringSplitOptions.TrimEntries);
            game.Do(parts[0]);
            // The rule and the step stand on both sides, so they can't cause a difference, but a
            // failure shows at once where it happened. The arrow also works after a single deed,
            // as in "2 GunnerShoot 4 => 4 GunnerKill", since Deaths reports what has gathered up
            // to then.
            if (parts.Length > 1)
                Assert.Equal($"{what}: {parts[0]} => {parts[1]}", $"{what}: {parts[0]} => {game.Deaths()}");
        }
    }

    /// <summary>
    /// One match together with the small language of the scripts. It is built anew for each row, so
    /// nothing carries over from one rule to another.
    /// </summary>
    private sealed class Game
    {
        private readonly Referee referee;
        /// <summary>
        /// Seat index to one short word for the last telling packet. A seat whose stream has sent
        /// nothing has no entry, and "sees" then throws instead of comparing.
        /// </summary>
        private readonly Dictionary<int, string> seen = [];

        public Game(RoleCode[] roles)
        {
            // A seat's index is its place in the deck, and its id and name are made from it. The
            // fixed seed makes chance fall the same way in each run.
            referee = new Referee([.. roles.Select((role, index) => new Seat(index, "P" + index, "P" + index, role))], new Random(1));
            foreach (var seat in referee.Seats)
            {
                // Only packets a script asks about become a word; the last arm keeps the old word,
                // so that other traffic doesn't wipe it. "sees" may therefore find something
                // older, which some rules use: the seer looks at the Zazovuda again, and if the
                // second reaper's death were news as well, "loneliness" would have replaced it.
                // For Cupid's packet the rows that have a key 3 give their value under key 1,
                // joined in their order, as in "4+1".
                referee.Herald.StreamOf(seat).Sent += packet => seen[seat.Index] = packet.Packet switch
                {
                    SeerTrueSignData look => look.TargetRole.ToString(),
                    SeerTrueSenseData look => look.TargetSense == 0 ? "good" : "unclear",
                    DetectiveInvestigateData look => look.IsSameSide ? "same" : "different",
                    BeastTamerCastData sniff => sniff.IsAdjacentToZazovuda ? "pack" : "nothing",
                    ShamanTarget => "fire",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_BLACK_REAPER_DEATH" or "SERVER_MESSAGE_WHITE_REAPER_DEATH" } => "loneliness",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_NOBODY_VOTED_OUT" } => "quarrel",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_VOTE_TIED" } => "tie",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_LOVE_GONE" } => "farewell",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_LOVE_OVER" } => "parting",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_GUEST_JAILED" } => "cell",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_TURNED" } => "fangs",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_LAST_SHOT_LATE" } => "late",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_LAST_DEED_HELD" } => "hold",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_ROBBED" } => "theft",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_CURSED_BITTEN" } => "curse",
                    StageEvent { LocalizeKey: "SERVER_MESSAGE_BITE_KEPT" } => "hunger",
                    CupidData love => string.Join('+', love.LsPlayerData.Where(static row => row.ContainsKey(3)).Select(static row => row[1])),
                    _ => seen.GetValueOrDefault(seat.Index, ""),
                };
            }

            // Comes after the streams are subscribed, so nothing sent from here on is missed.
            // Scripts can then begin with "night".
            referee.BeginRolePick();
        }

        /// <summary>
        /// Puts the deaths into the form the scripts use, with the order kept both between waves
        /// and inside one.
        /// </summary>
        public string Deaths()
        {
            // Taking the waves also empties them, so the same death is not reported again by a
            // later step.
            var waves = referee.TakeWaves();
            // A first wave with seat 1 and a second with seats 7 and 5 give "1 ZazovudasBite, then
            // 7 DieForLover 5 HunterShoot".
            return waves.Count == 0 ? "nobody" : string.Join(", then ", waves.Select(wave => string.Join(' ', wave.Select(seat => $"{seat.Index} {seat.Cause}"))));
        }

        /// <summary>
        /// Carries out one step or checks one statement, and fails the test if it doesn't hold. The
        /// first word decides if it is a stage or a command; otherwise the first word is a seat and
        /// the second one decides.
        /// </summary>
        public void Do(string step)
        {
            var words = step.Split(' ');
            switch (words[0])
            {
                case "night":
                    // What the dusk has brought is told before the night begins, so a script needs
                    // "told" only when it checks the news between two stages.
                    Tell();
                    referee.BeginNight();
                    break;
                case "dawn":
                    // Throws away waves that no arrow has asked for, so that the deaths after
                    // "dawn" are those of this dawn alone.
                    referee.TakeWaves();
                    referee.Dawn();
                    break;
                case "day":
                    // The dead of the dawn are announced first. Until "told" or "day" they are
                    // dead but not yet told.
                    Tell();
                    referee.BeginDay();
                    // Follows the beginning of the day, and from then on a script can hand the
                    // blaster's bomb on with "4 passes 5".
                    referee.RevealBomb();
                    break;
                // Only "vote" as the first word comes here. In "1,2,3 vote 5" the voters come
                // first, and that step ends up in Act.
                case "vote":
                    referee.BeginVoting();
                    break;
                case "dusk":
                    // A shot during the vote has its own wave. In the rule about what the dead had
                    // chosen, seat 2 shoots seat 1 and "dusk => nobody" follows; without this line
                    // the shot would be listed as a death of the dusk.
                    referee.TakeWaves();
                    referee.Dusk();
                    // Belongs to the same step, so that "0 sees tie" or "0 sees quarrel" can stand
                    // right after "dusk".
                    referee.TellVote();
                    break;
                case "told":
                    Tell();
                    break;
                case "history":
                    // Looks at the newest chapter only and passes over keys that the step doesn't
                    // name. The named ones must match in order and number: with
                    // HISTORY_ABILITY_TARGET written twice there must be two such lines, and a
                    // single HISTORY_DEATH fails if two have been written.
                    Assert.Equal(words[1..], referee.Story.Chapters[^1].LsStageEvent.Select(static line => line.LocalizeKey).Where(words.Contains));
                    break;
                case "winner":
                    // "None" means that the match is over without a winner. While it still runs
                    // there is no verdict, the right side is null, and even "winner None" fails.
                    Assert.Equal(words[1], referee.Verdict?.Winner.ToString());
                    break;
                case "refuse":
                    // Act gives back a reason when the Referee says no, and any reason will do. A
                    // refused ballot must be written with "votes", because the "vote" of several
                    // insists on being accepted.
                    Assert.NotNull(Act(words[1..]));
                    break;
                case var _ when words.Length > 1 && words[1] == "sees":
                    // Compares a single word, since the step has been split at its spaces; that is
                    // why the words kept in seen have no spaces.
                    Assert.Equal(words[2], seen[Number(words[0])]);
                    break;
                case var _ when words.Length > 1 && words[1] == "did":
                    // A deed never done counts as 0, so "1 did GoodVote 0" holds without an entry.
                    Assert.Equal(Number(words[3]), referee.Seats[Number(words[0])].Deeds.GetValueOrDefault(words[2]));
                    break;
                default:
                    // After "is" the statement must be true; any other deed must come back without
                    // a reason. The step goes along as the message, since a bare true or false
                    // would not tell which one failed.
                    Assert.True(words[1] == "is" ? Is(referee.Seats[Number(words[0])], words[2..]) : Act(words) is null, step);
                    break;
            }
        }

        /// <summary>
        /// Marks the dead as told and lets the Referee give out the news that has gathered. It runs
        /// at "night", "day" and "told", but not at "dawn" or "dusk", so a script can look at the
        /// moment between a death and its announcement.
        /// </summary>
        private void Tell()
        {
            // The marks are set before the news goes out, so TellNews finds the deaths already
            // announced. "is mourned" reads the same mark.
            foreach (var seat in referee.Seats.Where(seat => !seat.Alive))
                seat.DeathTold = true;
            referee.TellNews();
        }

        /// <summary>
        /// Lets a seat do something and gives back null if that was accepted, otherwise the reason
        /// for the refusal.
        /// </summary>
        private string? Act(string[] words)
        {
            if (words[1] is "vote")
            {
                // "0,2,3,4 vote 1" casts four ballots in this order. Each must be accepted on the
                // spot, so the null returned afterwards says nothing new.
                foreach (var voter in words[0].Split(','))
                    Assert.Null(referee.Vote(referee.Seats[Number(voter)], Number(words[2])));
                return null;
            }

            var seat = referee.Seats[Number(words[0])];
            // Deeds without a target, such as "0 BomberTriggerBomb", pass -1. A script can also
            // write it out: "0 bites -1" takes a bite back.
            var target = words.Length > 2 ? Number(words[2]) : -1;
            switch (words[1])
            {
                case "bites":
                    return referee.PackVote(seat, target);
                case "votes":
                    return referee.Vote(seat, target);
                case "passes":
                    return referee.PassBomb(seat, target);
                // Stands apart from the other abilities because it takes a day and no target. The
                // day is always 2, so the robbery shows in the history only after the script's
                // second "day".
                case "IdentityRobberChooseDay":
                    return referee.Cast(seat, new Cast(AbilityCode.IdentityRobberChooseDay, Day: 2));
                case "leaves":
                    // Set before the removal, so the Referee already knows that this player is
                    // gone for good and not just dead. A spirit can leave as well: a medium who
                    // has called him that night then brings back nobody and keeps the power.
                    seat.WentHome = true;
                    referee.Remove(seat, DeathCause.Suicidal);
                    return null;
                case "guesses":
                    // "0 guesses 1 Seer" aims at seat 1, and the fourth word is the role guessed,
                    // handed over as its number.
                    return referee.Cast(seat, new Cast(AbilityCode.ZazovudaAssassinGambleKill, target, Role: (int)Enum.Parse<RoleCode>(words[3])));
                default:
                    // Any other word must be the exact name of an ability, or parsing throws. A
                    // fourth word is the second target, as in "2 CupidLoveCharm 1 7"; without one
                    // it is -1.
                    return referee.Cast(seat, new Cast(Enum.Parse<AbilityCode>(words[1]), target, words.Length > 3 ? Number(words[3]) : -1));
            }
        }

        /// <summary>
        /// Checks one statement about a seat. The first word picks the question, and a word that is
        /// none of the known ones is taken for a role, so "1 is Seer" compares roles while "1 is of
        /// Villager" compares teams. "able None" means that the seat has no ability for the night,
        /// "free" that it carries no bomb and isn't blocked, and "bound" that BoundTo holds a seat
        /// index from 0 up. A mistyped word simply fails as a wrong role.
        /// </summary>
        private bool Is(Seat seat, string[] what) => what[0] switch
        {
            "able" => referee.NightAbility(seat).ToString() == what[1],
            "of" => seat.Gang.ToString() == what[1],
            "used" => seat.TimesUsed(Enum.Parse<AbilityCode>(what[1])) == Number(what[2]),
            "scarred" => seat.Scars == Number(what[1]),
            "starred" => seat.Stars == Number(what[1]),
            "alive" => seat.Alive,
            "mourned" => seat.DeathTold,
            "bound" => seat.BoundTo >= 0,
            "unbound" => seat.BoundTo < 0,
            "free" => !seat.Bombed && !seat.IsBlocked,
            _ => seat.Role.ToString() == what[0],
        };

        /// <summary>
        /// The culture is fixed because scripts contain -1, and the minus sign a machine expects
        /// can depend on its settings.
        /// </summary>
        private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }
}

using System.Text.RegularExpressions;

namespace Duskhollow.LocalService.Tests;

/// <summary>Who hears whom, and what computer players make of it.</summary>
public sealed class TalkTests
{
    private static readonly ServiceOptions Options = new();
    private static readonly Ear Ear = Ear.Of(Options.DataFolder);

    [Theory]
    [InlineData("i think 4 is sus", "Suspects 4")]
    [InlineData("can we talk to her?", "Asks")]
    [InlineData("I don't think it's Bram, he's way too loud to be a wolf", "Trusts 2")]
    [InlineData("Bram, Ada voted against Tib. She is probably good", "Trusts 3")]
    [InlineData("Bram, \"such big eyes\" is not a reason to hang somebody", "SmallTalk 2")]
    [InlineData("vote Mira!!", "CallsForVote 5")]
    [InlineData("I'm a Villager. And you, Bram?", "Asks 2, Claims Villager")]
    [InlineData("Bram you are only alive because of me", "Trusts 2")]
    [InlineData("did you vote for Bram yesterday, and why?", "Asks 2")]
    [InlineData("Bram, it's my birthday!", "Boasts")]
    [InlineData("I vote 5. The moon is never wrong", "CallsForVote 5")]
    [InlineData("Let us vote Ada today, tomorrow Tib or Mira", "CallsForVote 3")]
    [InlineData("it's not 5", "Trusts 5")]
    [InlineData("Bram wanted Ada yesterday. I suspect Ada too", "Suspects 3")]
    [InlineData("hello all! A Killer is in the deck today.", "Greets")]
    [InlineData("I'm back, sorry", "Greets")]
    [InlineData("my connection was lost", "Apologises")]
    [InlineData("great, thank you", "Thanks")]
    [InlineData("Bram, I saw you at Ada's door last night", "Suspects 2")]
    [InlineData("I'd like to vote for Bram, but I have no reason", "Suspects 2")]
    [InlineData("Ada said it was Bram. I believe Ada", "Suspects 2")]
    [InlineData("I looked at Bram last night: the Witch", "Found 2 Witch")]
    [InlineData("Bram is after Ada, me too", "Suspects 3")]
    [InlineData("Tib is a Villager, I looked. Ada is good, too.", "Found 4 Villager, Trusts 3")]
    [InlineData("5 isn't bad at all", "Trusts 5")]
    [InlineData("Everybody vote Tib (4)! Bodyguard, please watch Ada tonight.", "CallsForVote 4, Asks 3 Bodyguard")]
    [InlineData("yes, 5. Ada, Tib, please join us", "CallsForVote 5")]
    [InlineData("Mira, Ada did vote for Tib yesterday!", "Suspects 3")]
    [InlineData("Bram voted against Ada and Tib, so it's probably not them. I suspect Mira (5).", "Suspects 5, Trusts 3, Trusts 4")]
    [InlineData("I suspect Ada (3).", "Suspects 3")]
    [InlineData("I trust Old Odo", "Trusts 6")]
    [InlineData("let's bite odo", "CallsForVote 6")]
    [InlineData("Ada, do you trust Tib?", "Asks 4")]
    [InlineData("Ada, I suspect Tib. What do you think?", "Asks 4, Suspects 4")]
    [InlineData("Ada, I suspect Tib, what do you think?", "Asks 4, Suspects 4")]
    [InlineData("it's Tib, trust me, I'm the Witch", "Suspects 4, Claims Witch")]
    [InlineData("thank you Bram! Ada, not Tib", "CallsForVote 3, Trusts 4")]
    [InlineData("Ada? why her?", "Asks 3")]
    [InlineData("Im the aura seer", "Claims AuraSeer")]
    [InlineData("im the doctor", "Claims Bodyguard")]
    [InlineData("our bodyguard is gone", "SmallTalk")]
    [InlineData("last game i was the seer", "SmallTalk")]
    [InlineData("im sure the seer is dead", "SmallTalk")]
    [InlineData("imagine im the fool lol", "SmallTalk")]
    [InlineData("lol what if i'm the seer", "SmallTalk")]
    [InlineData("I looked, 2 is zazovuda", "Found 2 Zazovuda")]
    [InlineData("Ada was the real Seer and she saw that Bram is a Zazovuda", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("3 was the Seer and saw that 2 is a wolf", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("2 is a wolf, Ada saw it as the Seer", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("Ada says he looked at you. But Bram is the Seer.", "Trusts 2 Seer")]
    [InlineData("the Seer was Ada, and she told us Bram is a wolf", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("Ada là tiên tri thật và đã soi ra Bram là sói", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("Ada เป็นเซียร์ตัวจริง และเห็นว่า Bram เป็นหมาป่า", "Suspects 2 Zazovuda, Trusts 3 Seer")]
    [InlineData("Bram, I never said that I'm the Seer", "Corrects 2")]
    [InlineData("the Seer, Ada, looked at Bram and he's a wolf", "Suspects 2 Zazovuda")]
    [InlineData("Bram said: I'm the Seer", "SmallTalk 2")]
    [InlineData("mọi người tưởng mình là tiên tri", "SmallTalk")]
    [InlineData("I said that Ada suspects you, Bram, not the other way round", "Asks 2")]
    [InlineData("Bram came very late with that. I believe Ada", "Suspects 2, Trusts 3")]
    [InlineData("Bram, you are a judge. What is your verdict on Ada?", "Asks 3")]
    [InlineData("I am the Seer. Bram was the Witch, I saw it last night.", "Found 2 Witch, Claims Seer")]
    [InlineData("2 is a zazovuda!", "Suspects 2 Zazovuda")]
    [InlineData("wait Bram is bodyguard?! stop", "Asks 2")]
    [InlineData("I'm the Witch. I trust Ada, but Tib is suspicious!", "Suspects 4, Claims Witch, Trusts 3")]
    [InlineData("I never said seer, I am the witch", "Claims Witch")]
    [InlineData("Trust your Seer: number 1!", "Claims Seer")]
    [InlineData("số 1 là tiên tri", "Claims Seer")]
    [InlineData("เซียร์คือเบอร์ 1", "Claims Seer")]
    [InlineData("Bram, the vote is over", "SmallTalk 2")]
    [InlineData("I bit somebody last night. yummy", "Claims Zazovuda")]
    [InlineData("Ada! Who did you look at?", "Asks 3")]
    [InlineData("2 are you the witch?", "Asks 2 Witch")]
    [InlineData("number 1 winked", "SmallTalk")]
    [InlineData("hello", "Greets")]
    [InlineData("hello Bram! this is Minh, my friend", "Greets 2")]
    [InlineData("hello! what is a frog called in french?", "Greets, Asks")]
    [InlineData("thx bram", "Thanks 2")]
    [InlineData("good game! thank you Bram", "Thanks 2")]
    [InlineData("Thanks Bram, I believe you. Then I suspect Mira, number 5", "Suspects 5, Trusts 2")]
    [InlineData("sorry Bram, I don't believe you", "Suspects 2")]
    [InlineData("I think it was Bram, look at that sword", "Suspects 2")]
    [InlineData("I believe it's Bram", "Suspects 2")]
    [InlineData("I think Bram is honest", "Trusts 2")]
    [InlineData("Bram, you accused Mira, and she was innocent. Why?", "Asks 5")]
    [InlineData("Bram shot a Zazovuda! Well done", "Trusts 2")]
    [InlineData("Ada said nothing so far. Ada, who are you?", "Asks 3")]
    [InlineData("i have 2 wolves: Bram and Ada", "Suspects 2 Zazovuda, Suspects 3 Zazovuda")]
    [InlineData("good: Bram, Ada. bad: Tib", "Suspects 4, Trusts 2, Trusts 3")]
    [InlineData("I trust Bram, Ada, Tib", "Trusts 2, Trusts 3, Trusts 4")]
    [InlineData("ok Bram Ada Tib are my sus", "Suspects 2, Suspects 3, Suspects 4")]
    [InlineData("last chance guys its Bram", "Suspects 2")]
    [InlineData("ok so i peeked Bram n1 and they wolf", "Found 2 Zazovuda")]
    [InlineData("Bram anyone but Ada", "Trusts 3")]
    [InlineData("what a fool I am", "Moans")]
    [InlineData("i ate some cake", "SmallTalk")]
    [InlineData("I confess: I ate the last cookie", "SmallTalk")]
    [InlineData("Bram, your silence speaks volumes", "Asks 2")]
    [InlineData("I'll eat my hat if it's Bram", "Trusts 2")]
    [InlineData("Bram is it just me or is Ada avoiding questions", "Suspects 3")]
    [InlineData("stop voting Bram", "Trusts 2")]
    [InlineData("changed my mind, Bram not Ada", "CallsForVote 2, Trusts 3")]
    [InlineData("if im wrong about Bram you can hang me tomorrow", "Suspects 2 Zazovuda")]
    [InlineData("Not Bram! The Zazovudas tried to bite Bram last night, and I saved him. I am the Witch.", "Trusts 2, Trusts 2, Claims Witch")]
    [InlineData("id vote for Bram but its Ada", "Suspects 3")]
    [InlineData("i dont want to kill Bram", "Trusts 2")]
    [InlineData("nobody trusts Bram anymore", "Suspects 2")]
    [InlineData("Ada asked me who i suspect, what do i say", "Asks")]
    [InlineData("haha this is so much fun", "Enjoys")]
    [InlineData("i bet 5 gold on Bram", "Suspects 2")]
    [InlineData("good evening from berlin", "Greets")]
    [InlineData("cheers Bram, have a drink with me", "Wishes 2")]
    [InlineData("I have 12345 gold and 99 problems", "SmallTalk")]
    [InlineData("số 3 đáng ngờ quá", "Suspects 3")]
    [InlineData("mình là tiên tri", "Claims Seer")]
    [InlineData("minh la tien tri", "Claims Seer")]
    [InlineData("เบอร์ 3 น่าสงสัย", "Suspects 3")]
    [InlineData("เบอร์ ๓ น่าสงสัย", "Suspects 3")]
    [InlineData("เราว่าBramหมา", "Suspects 2 Zazovuda")]
    [InlineData("โหวตBramเลย", "CallsForVote 2")]

    // a doubt or a vote weighs more than the card that is named along with it
    [InlineData("Bram lies, the only Villager is Ada", "Suspects 2, Trusts 3 Villager")]
    [InlineData("vote Bram, there is only one Witch", "CallsForVote 2")]
    [InlineData("Bram is lying, he is not the Witch", "Suspects 2")]
    [InlineData("I checked Bram. He is a Zazovuda", "Found 2 Zazovuda")]
    [InlineData("I checked Bram, he is a wolf", "Found 2 Zazovuda")]
    [InlineData("Bram nói dối, phù thủy chết rồi", "Suspects 2")]
    [InlineData("โหวต Bram มีแม่มดแค่คนเดียว", "CallsForVote 2")]

    // a "not" counts where it stands
    [InlineData("don't vote for Bram", "Trusts 2")]
    [InlineData("I don't think Bram is a Zazovuda", "Trusts 2")]
    [InlineData("vote Bram, not Ada", "CallsForVote 2, Trusts 3")]
    [InlineData("Tib protects Mira. Ada, Bram: all on 5 now", "CallsForVote 5")]
    [InlineData("not Bram, not Ada", "Trusts 2, Trusts 3")]
    [InlineData("please dont kill Bram or Ada", "Trusts 2, Trusts 3")]
    [InlineData("I don't trust Bram", "Suspects 2")]
    [InlineData("I have poisoned Bram", "Suspects 2")]
    [InlineData("Bram and Ada voted together, did you notice?", "SameSide 2")]
    [InlineData("mình đầu độc Bram rồi", "Suspects 2")]
    [InlineData("ฉันวางยา Bram แล้ว", "Suspects 2")]
    [InlineData("Bram isn't the Seer", "Suspects 2")]
    [InlineData("Bram không phải sói", "Trusts 2")]
    [InlineData("mình không tin Bram", "Suspects 2")]
    [InlineData("อย่าโหวต Bram", "Trusts 2")]
    [InlineData("Bram ไม่ใช่หมาป่า", "Trusts 2")]
    [InlineData("Bram and Ada are on the same side", "SameSide 2")]

    [InlineData("i start: i trust Bram", "Trusts 2")]
    [InlineData("you can trust Bram", "Trusts 2")]
    [InlineData("Bram would have bitten me if he was the wolf", "Trusts 2")]
    [InlineData("so if Bram is good then Ada is bad", "Suspects 3")]
    [InlineData("i was going to vote Bram but its Ada", "Suspects 3")]
    [InlineData("Bram voted for the wolf yesterday", "Trusts 2")]
    [InlineData("Bram voted against the seer", "Suspects 2")]
    [InlineData("Bram wants the witch out", "Suspects 2")]
    [InlineData("everybody, i think Bram only pretends to be the seer", "Suspects 2")]
    [InlineData("nah fr tho its Bram", "Suspects 2")]
    [InlineData("i trust everyone except Bram", "Suspects 2")]

    // who only lives his life isn't accused of it
    [InlineData("Bram pays the bill", "SmallTalk 2")]
    [InlineData("Bram met my mother", "SmallTalk 2")]
    [InlineData("Bram bán cá", "SmallTalk 2")]
    [InlineData("Bram ซ่อมบ้าน", "SmallTalk 2")]
    [InlineData("Bram is protecting Ada. suspicious duo!!", "Suspects 2")]
    [InlineData("Bram always votes with Ada", "SameSide 2")]
    [InlineData("2 với 3 khác phe", "OtherSides 2")]
    [InlineData("I'm the Detective. Bram and Ada are on the same side", "SameSide 2, Claims Detective")]
    [InlineData("I trust Bram but not Ada", "Suspects 3, Trusts 2")]
    [InlineData("I changed my mind. I believe Bram, Ada lies", "Suspects 3, Trusts 2")]
    [InlineData("not Bram. Ada.", "Suspects 3, Trusts 2")]
    [InlineData("tui nghĩ không phải Bram đâu", "Trusts 2")]
    [InlineData("ไม่ใช่เรา โหวต Bram", "CallsForVote 2")]

    [InlineData("friends, its Bram. i looked at him", "Found 2 Zazovuda")]
    [InlineData("thx Ada <3 vote Bram", "CallsForVote 2")]
    [InlineData("think! the dead Seer saw Bram. vote Bram", "CallsForVote 2")]
    [InlineData("Bram, I never said I was the Seer", "Corrects 2")]
    [InlineData("Bram, which one of us do you believe?", "Asks 1")]
    [InlineData("if we vote Bram and he is good, we lose", "Trusts 2")]
    [InlineData("Bram? nah", "Trusts 2")]

    // that the wolves are among several accuses none of them alone
    [InlineData("I am the Seer! 3 and 4 are Villagers. So among 1, 5 and 6 are two Zazovudas and the Witch.", "Claims Seer, Trusts 3 Villager, Trusts 4 Villager")]
    [InlineData("two of Bram, Ada and Tib are wolves", "SmallTalk")]
    [InlineData("trong số 3, 4, 5 có 2 con sói", "SmallTalk")]

    // who only speaks of a card doesn't claim it
    [InlineData("I never said I'm the witch", "Corrects")]
    [InlineData("I wish I was the seer", "SmallTalk")]
    [InlineData("I hope I'm a Zazovuda this time!", "SmallTalk")]
    [InlineData("Bram says I'm the witch", "SmallTalk 2")]

    // a threat is no vote
    [InlineData("I'll shoot Bram if you hang me", "Threatens 2")]
    [InlineData("I'm the Witch. I will poison Bram tonight", "Threatens 2, Claims Witch")]
    [InlineData("my poison takes Bram, so vote for Ada", "CallsForVote 3, Threatens 2")]
    [InlineData("if Bram is innocent, hang me tomorrow", "Suspects 2 Zazovuda")]
    [InlineData("Bram, vote Ada with me and I'll trust you", "CallsForVote 3")]

    // several names in one line
    [InlineData("Bram, vote Ada please", "CallsForVote 3")]
    [InlineData("its either Bram or Ada", "Suspects 2, Suspects 3")]
    [InlineData("ไม่ Bram ก็ Ada นี่แหละ", "Suspects 2, Suspects 3")]
    [InlineData("Bram is sus, did you see how he smiled?", "Asks 2, Suspects 2")]
    [InlineData("me or Bram?", "Asks 1")]
    [InlineData("why did you vote for Bram, Ada?", "Asks 2")]
    [InlineData("why are you protecting Bram Ada", "Asks 2")]
    [InlineData("do you trust me Bram?", "Asks 1")]
    [InlineData("Bram, do you believe us?", "Asks 1")]
    [InlineData("Bram, you are wrong about Ada", "Trusts 3")]
    [InlineData("Bram says he is the Seer. Ada, do you believe him?", "Asks 2")]
    [InlineData("I protected Bram tonight. Nobody died!", "Trusts 2, Asks")]
    [InlineData("sao bạn nghi Bram vậy Ada", "Asks 2")]
    [InlineData("who do you believe, me or Bram?", "Asks 1")]

    // fingers slip
    [InlineData("im the bodygaurd btw", "Claims Bodyguard")]
    [InlineData("vote tbi", "CallsForVote 4")]
    [InlineData("I am the guard. I protected Bram", "Claims Bodyguard, Trusts 2")]
    [InlineData("I was hunted, watch out", "SmallTalk")]
    [InlineData("do you believe that I'm the Seer?", "Asks 1")]

    // "anyone" isn't always a question about suspects
    [InlineData("Bram, who do you trust?", "Asks 2")]
    [InlineData("whom can I trust?", "Asks")]
    [InlineData("who believes me?", "Asks 1")]
    [InlineData("ai tin minh khong?", "Asks 1")]
    [InlineData("hello anyone awake?", "Greets")]
    [InlineData("hello, can anybody hear me?", "Greets")]
    [InlineData("hello? can you all hear me?", "Greets")]
    [InlineData("what do I have to do now?", "Asks")]
    [InlineData("Bram is the last one", "Suspects 2")]

    // what is written short, and what only looks like something else
    [InlineData("mình là pt, đêm qua mình cứu Bram đó", "Claims Witch, Trusts 2")]
    [InlineData("tui la tt, soi 4 ra zazo", "Found 4 Zazovuda, Claims Seer")]
    [InlineData("t tien tri ne, soi 4 r no la soi", "Found 4 Zazovuda, Claims Seer")]
    [InlineData("k phải Bram đâu", "Trusts 2")]
    [InlineData("Bram m vai gi, t la dan nha", "Asks 2, Claims Villager")]
    [InlineData("treo 2,3 di", "CallsForVote 2")]
    [InlineData("t soi Bram r, dan nha", "Found 2 Villager")]
    [InlineData("t soi Bram r, soi do", "Found 2 Zazovuda")]
    [InlineData("t la tien tri, dem 1 soi Ada dan, dem 2 soi Tib soi", "Found 3 Villager, Claims Seer, Found 4 Zazovuda")]
    [InlineData("m tin t la tien tri ko", "Asks 1")]
    [InlineData("Ada has 3 votes", "SmallTalk 3")]
    [InlineData("so 2 wolves left?", "Asks")]
    [InlineData("có 2 tiên tri, 1 đứa xạo", "SmallTalk")]
    [InlineData("believe me", "Asks 1")]
    [InlineData("Bram giải thích đi", "Asks 2")]

    // a name at the end only calls somebody, and one in the middle may belong to what was said
    [InlineData("how do you know that Bram", "Asks 2")]
    [InlineData("ok i'll vote with you Ada", "Trusts 3")]
    [InlineData("Bram, vote with me for Ada", "CallsForVote 3")]
    [InlineData("who's with me voting Bram?", "CallsForVote 2")]
    [InlineData("เราโหวตตาม Bram นะ", "Trusts 2")]
    [InlineData("then I poison Bram now. bye Bram!", "Suspects 2")]
    [InlineData("Bram is the seer and Ada is the witch", "Trusts 2 Seer, Trusts 3 Witch")]
    [InlineData("as the seer I can tell you Bram is a zazovuda", "Suspects 2 Zazovuda, Claims Seer")]
    [InlineData("is it just me or is Bram nervous?", "Asks 2")]
    [InlineData("no, Bram is wrong", "SmallTalk 2")]
    [InlineData("Bram said he is the seer", "SmallTalk 2")]
    [InlineData("Bram said Ada was good", "SmallTalk 2")]
    [InlineData("Bram no worries", "SmallTalk 2")]
    [InlineData("Bram i think we could win this together", "SmallTalk 2")]
    [InlineData("Bram doesnt sound like a wolf to me", "Trusts 2")]
    [InlineData("dont let Bram fool you", "Suspects 2")]
    [InlineData("Bram is good Ada is bad", "Suspects 3, Trusts 2")]
    [InlineData("dont vote Bram vote Ada", "CallsForVote 3, Trusts 2")]
    [InlineData("Bram and Ada are wolves", "Suspects 2 Zazovuda, Suspects 3 Zazovuda")]
    [InlineData("i checked Bram and Ada, both good", "Found 2 Villager, Found 3 Villager")]
    [InlineData("its my 3rd cup of tea", "SmallTalk")]
    [InlineData("so its day 2 and nobody knows anything", "SmallTalk")]
    [InlineData("its not me and its not Bram so its Ada", "Suspects 3, Trusts 2")]
    [InlineData("is it just me or is Bram acting odd?", "Asks 2")]
    [InlineData("no no Bram is a good one", "Trusts 2")]
    [InlineData("Bram, I told you: Ada is the wolf", "Suspects 3 Zazovuda")]
    [InlineData("t soi Bram r, phe lang nha", "Found 2 Villager")]
    [InlineData("why would i kill Bram, i liked him", "Asks 1")]
    [InlineData("Bram is clean, i checked him", "Found 2 Villager")]
    [InlineData("I'm the seer. I checked Bram last night. He's good.", "Found 2 Villager, Claims Seer")]
    [InlineData("mình soi Bram tối qua, là zazovuda đó", "Found 2 Zazovuda")]
    [InlineData("xin lỗi Bram nha, hôm qua mình vote bạn", "Apologises 2")]
    [InlineData("Bram không đáng nghi lắm", "Trusts 2")]

    // what the Seer is said to have seen isn't what the speaker has seen
    [InlineData("the seer said Bram is a wolf", "Suspects 2 Zazovuda")]
    [InlineData("the seer cleared Bram", "Trusts 2")]
    [InlineData("Ada checked Bram, he is innocent", "Trusts 2")]
    [InlineData("I'm the seer and I found one: Bram", "Found 2 Zazovuda, Claims Seer")]
    [InlineData("Bram and Ada both claim witch, one of them lies", "Asks 2")]
    [InlineData("Bram and Ada killed our seer", "Suspects 2, Suspects 3")]
    [InlineData("I never accused Bram", "Trusts 2")]
    [InlineData("Ada looked at Bram, so he's good", "Trusts 2")]
    [InlineData("the seer should look at Bram, he's a wolf", "Suspects 2 Zazovuda")]
    [InlineData("Bram is clear, Ada is seer", "Trusts 2, Trusts 3 Seer")]
    [InlineData("I was saved by the bodyguard", "SmallTalk")]
    [InlineData("I am so happy the seer is alive", "SmallTalk")]
    [InlineData("I'm on the seer's side", "SmallTalk")]
    [InlineData("Gus was the seer", "SmallTalk")]

    // whoever is only spoken to isn't meant
    [InlineData("Bram its not Ada, shes nice", "Trusts 3")]
    [InlineData("hey Bram Ada is good, i saw her role", "Found 3 Villager")]
    [InlineData("Bram i trust Ada", "Trusts 3")]
    [InlineData("Bram dont listen to Ada", "Suspects 3")]
    [InlineData("Bram ơi Ada là sói", "Suspects 3 Zazovuda")]
    [InlineData("Bram อย่าเชื่อ Ada", "Suspects 3")]
    [InlineData("Bram said she is the witch, but Ada was the witch!", "Suspects 2, Trusts 3 Witch")]
    [InlineData("I am the seer. Bram is the witch", "Claims Seer, Trusts 2 Witch")]
    [InlineData("I'm the Witch, please don't vote for me", "Asks 1, Claims Witch")]
    [InlineData("Bram you accused Ada and she was innocent", "Suspects 2")]
    [InlineData("Bram, you helped us, so it must be Ada", "Suspects 3")]
    [InlineData("Bram, vote with me and Ada, please", "CallsForVote")]
    [InlineData("Bram, Ada, vote for Mira with me and Tib!", "CallsForVote 5")]
    [InlineData("Bram oi Ada vua noi Tib la soi", "SmallTalk 3")]

    // Thai often denies at the end, leaves "am" out, and sets no question mark
    [InlineData("เชื่อ Bram ไม่ได้อ่ะ", "Suspects 2")]
    [InlineData("Bram ไม่ได้โกหก", "Trusts 2")]
    [InlineData("ผมบอดี้การ์ดครับ กัน Bram เมื่อคืน", "Claims Bodyguard, Trusts 2")]
    [InlineData("ถ้าเราเป็นหมา เราจะกัด Bram ก่อนเลย", "SmallTalk 2")]
    [InlineData("ว้ายยย", "SmallTalk")]
    [InlineData("แล้วเราเป็นหมาป่าว", "Asks")]
    [InlineData("เราเป็นคนชี้หมานะ", "SmallTalk")]
    [InlineData("ไม่ต้องส่องก็รู้ Bram หมา", "Suspects 2 Zazovuda")]
    [InlineData("ส่อง Bram แล้วคลีน", "Found 2 Villager")]
    [InlineData("แม่มดครับ", "Claims Witch")]
    [InlineData("หนึ่งในพวกเราคือหมา", "SmallTalk")]
    [InlineData("3, 2, 1, vote Bram!", "CallsForVote 2")]
    [InlineData("hunter take Bram with you", "Suspects 2")]
    [InlineData("seer here Bram is red", "Suspects 2 Zazovuda, Claims Seer")]
    [InlineData("im seer n1 Bram good n2 Ada wolf", "Suspects 3 Zazovuda, Claims Seer, Trusts 2")]
    [InlineData("everyone except Bram is good", "Suspects 2")]
    [InlineData("its Bram, the seer told me", "Suspects 2")]
    [InlineData("Bram join me, vote Ada", "CallsForVote 3")]
    [InlineData("i think its Bram because he voted Ada and she was good", "Suspects 2")]
    [InlineData("Bram bc hes quiet", "Suspects 2")]
    [InlineData("i have no clue but Bram is my best guess", "Suspects 2")]
    [InlineData("my reads: Bram good Ada bad", "Suspects 3, Trusts 2")]
    [InlineData("Bram, you said you were a villager. you lied!", "Suspects 2, Asks 2 Villager")]
    [InlineData("Bram, I saw you in my ball: you're the Witch", "Found 2 Witch")]
    [InlineData("no Bram i didnt! scroll up. im voting Ada", "CallsForVote 3, Trusts 2")]
    [InlineData("oh come on Bram, Ada is obviously innocent", "Trusts 3")]
    [InlineData("I'd bet my boots on Bram", "Suspects 2")]
    [InlineData("I confess: I'm a Zazovuda. I bit Bram", "Claims Zazovuda")]
    [InlineData("I am the Hunter, by the way. Whoever bites me will regret it.", "Claims Hunter")]
    [InlineData("It is me, Bram! How is the weather up here?", "Asks")]
    [InlineData("I am a Zazovuda. Really.", "Claims Zazovuda")]
    [InlineData("ok ok, i admit it, i'm one of them", "Claims Zazovuda")]
    [InlineData("I'm a wolf in sheep's clothing, haha", "Asks")]
    [InlineData("from what i saw, Bram is bad", "Suspects 2")]
    [InlineData("I bit my tongue", "Moans")]
    [InlineData("Bram what? i never said im seer. i said villager", "Corrects 2, Asks 2")]
    [InlineData("Bram, that's not what I said!", "Corrects 2")]
    [InlineData("Bram, mình đâu có nói vậy", "Corrects 2")]
    [InlineData("Bram เราไม่ได้พูดแบบนั้น", "Corrects 2")]
    [InlineData("โหวต 4 4 4", "CallsForVote 4")]
    [InlineData("Bram ไปลง Ada กับเราป่ะ", "CallsForVote 3")]
    [InlineData("ส่อง Bram แล้ว ไม่ใช่หมา", "Found 2 Villager")]
    [InlineData("Bram seems ok, Ada is weird", "Suspects 3, Trusts 2")]
    [InlineData("no. i believe Bram more than Ada", "Trusts 2")]
    [InlineData("wait, not Bram! he's good, vote Ada", "CallsForVote 3, Trusts 2, Trusts 2")]
    [InlineData("Bram? no, Ada", "Suspects 3, Trusts 2")]
    [InlineData("Bram is bad, he voted Ada for no reason", "Suspects 2")]
    [InlineData("Bram, you led the vote on Ada and she was innocent!", "Suspects 2")]
    [InlineData("vote Bram, he wanted Ada dead", "CallsForVote 2")]
    [InlineData("me too Bram", "SmallTalk 2")]
    [InlineData("i am the bodyguard and i was with Bram last night", "Claims Bodyguard, Trusts 2")]
    [InlineData("i have to vote Bram. he lied about Ada", "CallsForVote 2")]
    [InlineData("you know what? its Bram", "Suspects 2")]
    [InlineData("Bram, did you sleep well? i think Ada is the wolf", "Suspects 3 Zazovuda, Asks 2")]
    [InlineData("Bram is bad but Ada is surely good", "Suspects 2, Trusts 3")]
    [InlineData("Bram you're right about Ada. vote him together?", "CallsForVote 3")]
    [InlineData("so it's between me and Bram. i'm a villager, vote Bram", "CallsForVote 2, Asks 1, Claims Villager")]
    [InlineData("Bram what's up? you look guilty lol. i vote you", "CallsForVote 2, Asks 2, Suspects 2")]
    [InlineData("ok so not Bram. not Ada. that leaves Tib", "Suspects 4, Trusts 2, Trusts 3")]
    [InlineData("Bram is funny. lol. ok vote Ada", "CallsForVote 3")]
    [InlineData("i was gonna vote Bram but ok let's do Ada", "CallsForVote 3")]
    [InlineData("i was wrong yesterday, sorry all. today i say Bram", "Suspects 2")]
    [InlineData("Bram is funny haha. anyway vote Ada", "CallsForVote 3")]
    [InlineData("i like you Bram, but you have to go", "CallsForVote 2")]
    [InlineData("Bram is good, Ada is bad, final answer", "Suspects 3, Trusts 2")]
    [InlineData("it can't be Bram, he's too nice. vote Ada", "CallsForVote 3, Trusts 2")]
    [InlineData("Bram is good because he saved Ada. so vote Tib", "CallsForVote 4, Trusts 2")]
    [InlineData("ok, Bram suspects Ada who found a wolf. Vote for Bram!", "CallsForVote 2, Suspects 2")]
    [InlineData("Witch, if you are here, tell us now", "Asks Witch")]
    [InlineData("nobody died tonight. Bodyguard, good job!", "Praises Bodyguard")]
    [InlineData("if i die tonight, check Bram", "Suspects 2")]
    [InlineData("all say a name on three. 1 2 3", "Asks")]
    [InlineData("let's look at the facts. Bram was innocent", "Trusts 2")]
    [InlineData("Bram is sure, so I vote Ada.", "CallsForVote 3")]
    [InlineData("Bram, you are the Witch. Vote for 3!", "CallsForVote 3, Asks 2 Witch")]
    [InlineData("I'm the Seer. I'm so sorry, Ada, but you are a Zazovuda.", "Suspects 3 Zazovuda, Claims Seer")]
    [InlineData("Bram says it's Ada, so let's vote Ada", "CallsForVote 3")]
    [InlineData("I follow Bram: Ada", "CallsForVote 3")]
    [InlineData("Bram seems to know something. Ada it is", "CallsForVote 3")]
    [InlineData("all together on Bram please, number 2", "CallsForVote 2")]
    [InlineData("I am the Seer, so listen, Bram: Ada is a Zazovuda.", "Suspects 3 Zazovuda, Claims Seer")]
    [InlineData("if Bram were a wolf, he would have voted for Ada", "Trusts 2")]
    [InlineData("2 is the Witch, 3 Bodyguard and I'm a Villager. So it is 5 Mira! 2, poison 5", "Suspects 5, Trusts 2 Witch, Trusts 3 Bodyguard, Claims Villager")]
    [InlineData("2 เป็นแม่มด 3 เป็นบอดี้การ์ด เราเป็นชาวบ้าน งั้นก็ต้องเป็น 4", "Suspects 4 Zazovuda, Trusts 2 Witch, Trusts 3 Bodyguard, Claims Villager")]
    [InlineData("Bram, that's a lie, I'm a villager. So Ada is the real Seer and you are the wolf!", "Suspects 2 Zazovuda, Claims Villager, Trusts 3 Seer")]
    [InlineData("Bram, nói dối! Ada mới là tiên tri thật, còn bạn là sói!", "Suspects 2, Trusts 3 Seer, Suspects 2 Zazovuda")]
    [InlineData("Bram โกหก! Ada คือเซียร์ตัวจริง ส่วนเธอเป็นหมาป่า", "Suspects 2, Trusts 3 Seer, Suspects 2 Zazovuda")]
    [InlineData("Bram, I trust Ada. Tib, you are the wolf!", "Suspects 4 Zazovuda, Trusts 3")]
    [InlineData("I believe Ada: Bram is a Zazovuda, too!", "Suspects 2 Zazovuda, Trusts 3")]
    [InlineData("Bram, if you ask me, the cards are clear: Ada is a wolf, my friend", "Suspects 3 Zazovuda")]
    [InlineData("I think Ada is the Vampire, he never looked surprised", "Suspects 3 Vampire")]
    [InlineData("I think Ada isn't the Vampire", "Trusts 3")]
    [InlineData("I don't believe that it is Ada. I trust nobody here but Bram", "Trusts 3, Trusts 2")]
    [InlineData("Has anybody seen something at night? Seer, Augur?", "Asks Seer, Asks")]
    [InlineData("Bram, you said that I'm a wolf. That's not true, I'm the Bodyguard!", "Asks 2, Claims Bodyguard")]
    [InlineData("Bram saw Ada near my house last night", "Suspects 3")]
    [InlineData("Ada is accused by Bram, and I think Bram is right", "Suspects 3")]
    [InlineData("Mira เราเชื่อเธอ Ada เป็นหมาป่า", "Suspects 3 Zazovuda, Trusts 5")]
    [InlineData("Ada has been named twice by now", "Suspects 3")]
    [InlineData("Bram, believe me, not Ada", "Asks 1")]
    [InlineData("I've voted for Bram. Come on, Ada!", "CallsForVote 2")]
    [InlineData("Sleep well tonight, Ada", "Wishes 3")]
    [InlineData("I'm sure it's Bram. Trust me on this!", "Suspects 2, Asks 1")]
    [InlineData("We voted out a villager. Ada, that was your idea!", "Asks 3, Asks Villager")]
    [InlineData("I trust Bram, Ada and Tib", "Trusts 2, Trusts 3, Trusts 4")]
    [InlineData("Ada, you said you were a villager. That can't be true", "Suspects 3")]
    [InlineData("So who is the fortune teller?", "Asks Seer")]
    [InlineData("Hello. Who is the werewolf?", "Asks")]
    [InlineData("btw, Bram would be my choice haha", "CallsForVote 2")]
    [InlineData("Hey everyone, Everybody trusts Ada. That worries me", "Suspects 3")]
    [InlineData("Ada, use your poison!", "Asks 3")]
    [InlineData("Good idea, Ada it is", "CallsForVote 3")]
    [InlineData("So Bram, have you seen a wolf?", "Asks 2")]
    [InlineData("So Odo, I think it's you", "Suspects 6")]
    public void People_are_understood(string line, string meaning)
    {
        var heard = Ear.Understand(line, ["Me", "Bram", "Ada", "Tib", "Mira", "Old Odo"], speaker: 0);
        Assert.Equal(meaning, string.Join(", ", heard.Also.Prepend(heard).Select(Short)));

        static string Short(Remark remark) => $"{remark.Topic}{(remark.Seat < 0 ? "" : " " + (remark.Seat + 1))}{(remark.Role == RoleCode.Unknown ? "" : " " + remark.Role)}";
    }

    /// <summary>Of two kinds that are taught by the same line, one would never be heard.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void No_line_is_taught_as_two_kinds(string language) =>
        Assert.Empty(TableFile.Read(Path.Combine(Options.DataFolder, "talk", $"asked.{language}.tsv"))
            .GroupBy(static row => Regex.Replace(Regex.Replace(row[1].ToLowerInvariant(), @"\{[abn]}", "@"), @"['\s,.!]+", ""), static row => row[0]).Where(static line => line.Distinct().Count() > 1).Select(static line => $"{line.Key}: {string.Join(", ", line)}"));

    /// <summary>Whoever is called first isn't spoken of, in whatever words.</summary>
    [Theory]
    [InlineData("i suspect Ada", "-3")]
    [InlineData("i trust Ada", "+3")]
    [InlineData("it's Ada", "-3")]
    [InlineData("Ada isn't the killer", "+3")]
    [InlineData("Ada must be the wolf", "-3")]
    [InlineData("don't vote for Ada", "+3")]
    [InlineData("neither Ada nor Tib is a wolf", "+3 +4")]
    [InlineData("i suspect Ada and Tib", "-3 -4")]
    [InlineData("vote Ada, not Tib", "-3 +4")]
    [InlineData("mình nghi Ada", "-3")]
    [InlineData("mình không nghi Ada", "+3")]
    [InlineData("อย่าโหวต Ada", "+3")]
    [InlineData("Ada is not good", "-3")]
    [InlineData("Ada isnt shady", "+3")]
    [InlineData("i dont think Ada is dangerous", "+3")]
    [InlineData("maybe Ada is honest", "+3")]
    [InlineData("mình nghĩ Ada vô tội", "+3")]
    [InlineData("เราว่า Ada ไม่ใช่ตัวร้าย", "+3")]
    public void What_is_said_of_others_is_the_same_for_whomever_it_is_said_to(string line, string verdicts)
    {
        foreach (var call in new[] { "", "Bram, ", "hey Bram, ", "Bram! ", "ok ", "Bram, listen, " })
        {
            var heard = Ear.Understand(call + line, ["Me", "Bram", "Ada", "Tib"], speaker: 0);
            Assert.Equal(verdicts, string.Join(' ', heard.Also.Prepend(heard).Where(static said => said.Seat >= 0).OrderBy(static said => said.Seat).Select(static said => $"{(said.IsAccusation ? '-' : '+')}{said.Seat + 1}")));
        }
    }

    [Theory]
    [InlineData("Ada, before we vote, {0}?")]
    [InlineData("Ada, quick question: {0}?")]
    [InlineData("Ada, now that Tib is dead, {0}?")]
    [InlineData("Ada, my old friend, {0}?")]
    [InlineData("tell me, Ada, {0}?")]
    [InlineData("Ada, may I ask you something? {0}?")]
    [InlineData("There are two wolves left. Ada, {0}?")]
    [InlineData("It's so quiet here. {0}?")]
    [InlineData("Ada, {0}? Be honest!")]
    [InlineData("{0}, Old Odo?")]
    public void A_question_asks_the_same_whatever_stands_around_it(string line)
    {
        foreach (var (question, kind) in new[] { ("are you afraid", Question.Mood), ("do you drink coffee", Question.Taste), ("who died last night", Question.WhoDied), ("what is your role", Question.OwnRole) })
            Assert.Equal((question, kind), (question, Ear.Understand(string.Format(line, question), ["Me", "Bram", "Ada", "Tib", "Mira", "Old Odo"], speaker: 0).Question));
    }

    [Theory]
    [InlineData("how long does the night last?")]
    [InlineData("what does an Augur do?")]
    [InlineData("ha ha, what a night")]
    [InlineData("I know all names")]
    public void A_word_that_sounds_like_a_name_calls_nobody(string line) =>
        Assert.Equal((-1, -1), Ear.Understand(line, ["Me", "Hoài An", "Hoàng Long", "Thu Hà", "Bảo Nam"], speaker: 0) is var heard ? (heard.Seat, heard.To) : default);

    [Fact]
    public void Whatever_is_said_in_one_breath_is_heard()
    {
        string[] names = ["Me", "Bram", "Ada", "Tib"];
        string[] lines = [.. new[] { "en", "vi", "th" }.SelectMany(language => TableFile.Read(Path.Combine(Options.DataFolder, "talk", $"asked.{language}.tsv"))).Where(static (_, at) => at % 25 == 0)
            .Select(static row => row[1].Replace("{a}", "Bram").Replace("{b}", "Ada").Replace("{n}", "3").Replace("{role}", "Witch"))];
        foreach (var line in lines)
            foreach (var together in new[] { $"{line}. I'm the Seer", $"{line}? or me", $"hey Ada, {line}, he is bad" })
                Assert.Null(Record.Exception(() => Ear.Understand(together, names, speaker: 0, latest: 2)));
    }

    [Theory]
    [InlineData("is he lying?", nameof(Question.Opinion))]
    [InlineData("who voted for him?", nameof(Question.Voters))]
    [InlineData("is she still alive?", nameof(Question.Living))]
    [InlineData("ai vote nó vậy?", nameof(Question.Voters))]
    [InlineData("มันหมาป่ะ", nameof(Question.Opinion))]
    [InlineData("ใครลงมันอ่ะ", nameof(Question.Voters))]
    [InlineData("เค้าเป็นบทไร", nameof(Question.Card))]
    public void A_question_about_him_is_about_whom_all_talk_about(string line, string question)
    {
        var heard = Ear.Understand(line, ["Me", "Bram", "Ada", "Tib"], speaker: 0, latest: 2);
        Assert.Equal((question, 2), (heard.Question.ToString(), heard.Seat));
    }

    [Theory]
    [InlineData("Bram, who voted for you?", Question.Voters, 1, 1)]
    [InlineData("Bram, do you know who voted for me?", Question.Voters, 0, 1)]
    [InlineData("Bram, Ada, are you two villagers?", Question.OwnRole, 1, 1, 2)]
    [InlineData("Bram and Ada, why did you vote for me?", Question.Why, 1, 1, 2)]
    [InlineData("why are you two so quiet, Bram and Ada?", Question.Silence, 1, 1, 2)]
    [InlineData("Tib accused Ada yesterday, and now Tib is dead. Ada?", Question.Guilt, 2, 2)]
    [InlineData("Bram, who accused you?", Question.Accusers, 1, 1)]
    [InlineData("Bram, Ada is dead because somebody lied. Who are you?", Question.OwnRole, 1, 1)]
    [InlineData("nothing special, or is it? Bram, do you trust Ada?", Question.Opinion, 2, 1)]
    [InlineData("and you, Bram? What are you?", Question.OwnRole, 1, -1)]
    [InlineData("Bram why Ada tho? u got any proof", Question.Why, 2, 1)]
    [InlineData("Bram kept voting Ada even after he said bodyguard. explain pls", Question.Why, 2, 1)]
    [InlineData("Bram, why Ada of all people?", Question.Why, 2, 1)]
    [InlineData("Bram, what speaks against Ada?", Question.Why, 2, 1)]
    [InlineData("Me, Bram? Why? I only slept", Question.Why, 1, 1)]
    [InlineData("oh no Ada was the witch, sorry!! Bram why did you vote me yesterday?", Question.Why, 1, 1)]
    [InlineData("Bram you voted number 1, why?", Question.Why, 1, 1)]
    [InlineData("Bram, that's a lie. When did you look at Ada?", Question.WhenChecked, 2, 1)]
    [InlineData("im not making it up Bram! ask me anything. why dont you trust me?", Question.Why, -1, 1)]
    [InlineData("Bram and Ada, votes please!", Question.Vote, 1, 1, 2)]
    [InlineData("good luck Ada. Bram who is it", Question.Suspect, 1, -1)]
    [InlineData("welcome to the spirits, Bram! Who do you think bit Ada?", Question.Suspect, 2, 1)]
    [InlineData("Bram, welcome back! What did you see, Seer?", Question.Seen, 1, 1)]
    [InlineData("Bram? Am I right that you're the Witch?", Question.OwnRole, 1, -1)]
    [InlineData("hm, Bram... you voted for Ada. Why?", Question.Why, 2, 1)]
    [InlineData("ha! if there's a Seer, please tell us what you saw. We can't lose another day", Question.Finding, -1, -1)]
    [InlineData("can someone explain why we're voting Bram", Question.Why, 1, -1)]
    [InlineData("Bram, whom do you suspect besides Ada?", Question.OtherSuspect, 2, 1)]
    [InlineData("Bram or Ada, what are your roles?", Question.OwnRole, 1, 1, 2)]
    [InlineData("Bram, vote Tib with me? Ada, what is your role?", Question.OwnRole, 2, -1)]
    [InlineData("Ada, Tib: one of you lies. Bram, who do you believe?", Question.WhichToTrust, 2, 1)]
    [InlineData("Bram, has anyone checked you?", Question.Checked, 1, 1)]
    [InlineData("you said Ada was good, Bram", Question.Why, 2, 1)]
    [InlineData("Ada is hiding something. What do you say, Ada?", Question.Guilt, 2, 2)]
    [InlineData("Ada is good. What do you say, Bram?", Question.Opinion, 2, 1)]
    [InlineData("welcome Bram, well done! you were right about Ada", Question.None, -1, 1)]
    [InlineData("Bram, you defended Ada yesterday. Why?", Question.Why, 2, 1)]
    [InlineData("I thought you trusted Ada, Bram?", Question.Why, 2, 1)]
    [InlineData("why did you change your vote Bram", Question.Why, 1, 1)]
    [InlineData("Bram, Ada says you are a Zazovuda!", Question.Guilt, 1, 1)]
    [InlineData("Bram, what kind of wolf are you?", Question.Guilt, 1, -1)]
    [InlineData("Bram, Ada suspects you. What do you say?", Question.Guilt, 1, 1)]
    [InlineData("Bram, Ada says you make him nervous. anything to say?", Question.Guilt, 1, 1)]
    [InlineData("Bram, Ada says you snore. anything to say?", Question.Opinion, 2, 1)]
    [InlineData("Bram, Ada บอกว่าเธอน่ากลัว มีอะไรจะพูดไหม", Question.Guilt, 1, 1)]
    [InlineData("Bram, I found Ada! She was a wolf. Would a wolf do that to his friend?", Question.Opinion, 0, 1)]
    [InlineData("Bram, mình tìm ra Ada, nó là sói. Sói có làm vậy với bạn mình không?", Question.Opinion, 0, 1)]
    [InlineData("let us all vote for number 4. Bram, are you with me?", Question.None, 3, 1)]
    [InlineData("Bram, first you said Ada, now you say Tib. Which is it?", Question.Why, 2, 1)]
    [InlineData("Bram, what did you say about Ada?", Question.Opinion, 2, 1)]
    [InlineData("Bram, why does Ada suspect you?", Question.Motive, 2, 1)]
    [InlineData("why did you vote with Ada, Bram?", Question.VoteAlike, 2, 1)]
    [InlineData("Bram, so it's Ada?", Question.Opinion, 2, 1)]
    [InlineData("if Bram is good, who do you think is bad?", Question.OtherSuspect, 1, -1)]
    [InlineData("Bram do wolves know each other", Question.Night, -1, 1)]
    [InlineData("Bram is the Seer?", Question.OwnRole, 1, 1)]
    [InlineData("Bram says he's good but Ada says that too, who do we believe", Question.WhichToTrust, 1, -1)]
    [InlineData("why did Ada vote for me?", Question.Motive, 2, -1)]
    [InlineData("Bram you said Ada yesterday, now you say Tib??", Question.Why, 2, 1)]
    [InlineData("Bram, you said you lean towards Ada, but then you voted for Tib. Why?", Question.Why, 3, 1)]
    [InlineData("Bram, do you know why Ada is so quiet?", Question.Motive, 2, 1)]
    [InlineData("Bram: Ada thinks you are a wolf. What do you say?", Question.Guilt, 1, 1)]
    [InlineData("who agrees Ada is sus?", Question.Agreement, 2, -1)]
    [InlineData("I agree with Ada, let's vote for Tib. Bram, are you in?", Question.None, 3, 1)]
    [InlineData("let's vote for Tib. Bram, Ada, are you in?", Question.None, 3, 1, 2)]
    [InlineData("Bram you look grumpy, bad sleep? who do you suspect", Question.Suspect, 1, -1)]
    [InlineData("good job yesterday Bram! who is next?", Question.OtherSuspect, 1, 1)]
    [InlineData("Bram thanks for the help. do you trust Ada?", Question.Opinion, 2, 1)]
    [InlineData("Bram i don't believe you. Ada, what did you see last night?", Question.Seen, 2, -1)]
    [InlineData("i trust Bram. Ada, you?", Question.Opinion, 1, 2)]
    [InlineData("Bram is bad. thoughts?", Question.Opinion, 1, -1)]
    [InlineData("my vote is between Bram and Ada. Tib, help me decide", Question.WhichToDoubt, 1, 3)]
    [InlineData("Bram, yes or no: is Ada a wolf?", Question.Opinion, 2, 1)]
    [InlineData("hi Bram. i think Ada is the wolf, what do you say?", Question.Opinion, 2, 1)]
    [InlineData("Bram do you have a reason or do you just hate Ada?", Question.Why, 2, 1)]
    [InlineData("Bram is acting weird today, isn't he? what do you think Ada?", Question.Opinion, 1, 2)]
    [InlineData("we lost because of Bram. why did he vote Ada?", Question.Motive, 1, -1)]
    [InlineData("i'd vote Bram if Ada does too. Ada?", Question.Opinion, 1, 2)]
    [InlineData("no Bram i'm not mad. just tell me why you voted Ada", Question.Why, 2, 1)]
    [InlineData("Bram or Ada. who would you pick?", Question.WhichToDoubt, 1, -1)]
    [InlineData("Bram and Ada both voted for Tib! Ada, why?", Question.Why, 3, 2)]
    [InlineData("is the Seer here? Did you find anything?", Question.Finding, -1, -1)]
    [InlineData("Bram, Ada voted with you yesterday. coincidence?", Question.VoteAlike, 2, 1)]
    [InlineData("Bram, Ada says he checked you. true?", Question.Guilt, 1, 1)]
    [InlineData("Bram, you were so sure about Ada. what happened?", Question.Why, 2, 1)]
    [InlineData("Bram, did you check Ada?", Question.Checked, 2, 1)]
    [InlineData("I was at home all night. And you, Bram?", Question.Seen, 1, 1)]
    [InlineData("I slept well, and you, Bram?", Question.Health, 1, 1)]
    [InlineData("I voted for Ada. And you, Bram?", Question.Ballot, 1, 1)]
    [InlineData("I suspect Ada. And you, Bram?", Question.Opinion, 2, 1)]
    [InlineData("I have no idea. And you, Bram?", Question.Suspect, 1, -1)]
    [InlineData("what did Bram say about me?", Question.Opinion, 0, 1)]
    [InlineData("Bram, did Ada say something about Tib?", Question.Finding, 2, 1)]
    [InlineData("Bram, did you already check Ada or Tib?", Question.Checked, 2, 1)]
    [InlineData("Ada thinks i am a wolf. Bram, help me", Question.Opinion, 0, 1)]
    [InlineData("why is everybody voting Bram", Question.Why, 1, -1)]
    [InlineData("who else voted for Bram?", Question.Voters, 1, -1)]
    [InlineData("who thinks im the wolf?", Question.Accusers, 0, -1)]
    [InlineData("who did i vote for on day 1", Question.Ballot, -1, -1)]
    [InlineData("Bram, which card did i claim?", Question.Self, -1, 1)]
    [InlineData("Bram, why did you vote for Ada or Tib?", Question.Why, 2, 1)]
    [InlineData("Bram, is the Witch still alive?", Question.Card, -1, 1)]
    [InlineData("Bram, why is number 3 on your list?", Question.Why, 2, 1)]
    [InlineData("Three votes for Bram yesterday. Who were they?", Question.Voters, 1, -1)]
    [InlineData("Bram, sorry. Who bit whom?", Question.Killers, -1, 1)]
    [InlineData("I got 2 votes. Who was that?", Question.Voters, 0, -1)]
    [InlineData("Who voted for Bram? Hands up!", Question.Voters, 1, -1)]
    [InlineData("Bram, who did we vote out?", Question.Card, -1, 1)]
    [InlineData("Bram, Ada, join us: number 4!", Question.None, 3, 1, 2)]
    [InlineData("Bram is right, Ada is too quiet. Vote Ada!", Question.None, 2, -1)]
    [InlineData("Bram, use the poison on Ada, number 3, now!", Question.Power, 2, 1)]
    [InlineData("Bram you look like a wolf to me, just kidding", Question.Joke, 1, -1)]
    [InlineData("one more round? Bram? Ada?", Question.Play, 2, 2)]
    [InlineData("is it true that the Witch is dead?", Question.Card, -1, -1)]
    [InlineData("vote Bram or I scream", Question.None, 1, -1)]
    [InlineData("Bram, who is the funniest here?", Question.Favourite, 1, -1)]
    [InlineData("Bram, Ada is afraid of you. What is in your bottles?", Question.Belongings, 2, 1)]
    [InlineData("What is in the shed, Bram? A bicycle?", Question.Belongings, 1, -1)]
    [InlineData("Bram, thank you for playing with me. Are you having fun?", Question.Delight, 1, 1)]
    [InlineData("I think it's Bram. Look at how he defended Tib. Do you agree, Ada?", Question.Opinion, 1, 2)]
    [InlineData("I think it's Bram. Tib accused him, and then he died. Do you agree, Ada?", Question.Opinion, 1, 2)]
    [InlineData("I think it's Bram. I trust Tib. Do you agree, Ada?", Question.Opinion, 1, 2)]
    [InlineData("I think Tib is good. Bram is the wolf. Do you agree, Ada?", Question.Opinion, 1, 2)]
    [InlineData("Ada, who is it? Did you look at Bram or Tib?", Question.Checked, 1, 2)]
    [InlineData("Bram, why do they suspect you?", Question.Guilt, 1, 1)]
    [InlineData("Bram and Ada, you are so quiet. Who do you believe?", Question.Trust, 1, 1, 2)]
    [InlineData("I am the Witch. Seer, tell me a wolf and I'll poison them!", Question.Finding, -1, -1)]
    [InlineData("who didn't vote yesterday?", Question.Undecided, -1, -1)]
    [InlineData("who changed their vote?", Question.Turncoats, -1, -1)]
    [InlineData("no way it's Bram, Ada", Question.None, 1, 2)]
    [InlineData("Bram, you and Ada both voted for Tib. why?", Question.Why, 3, 1)]
    [InlineData("what is your role Bram and Ada?", Question.OwnRole, 1, 1, 2)]
    [InlineData("morning all, so who we killing", Question.Vote, -1, -1)]
    [InlineData("Bram, bạn là ai? Bạn có soi Ada hay Tib không?", Question.Checked, 2, 1)]
    [InlineData("Bram เธอเป็นใคร แล้วส่อง Ada หรือ Tib ไหม", Question.Checked, 2, 1)]
    [InlineData("Who is the medium? Ada or Tib?", Question.OwnRole, 2, 2, 3)]
    [InlineData("Good idea, Bram. Who is the Seer, what do you think?", Question.WhoHasRole, 1, 1)]
    [InlineData("Bram, tell them you're the Seer if someone asks you", Question.OwnRole, 1, -1)]
    [InlineData("Tib is the last one. Bram, did you look at him?", Question.Checked, 3, 1)]
    [InlineData("Bram ส่องเขาหรือยัง", Question.Checked, 3, 1)]
    [InlineData("Bram, Ada, you said Tib, why do you vote me?", Question.Why, 1, 1, 2)]
    [InlineData("Bram, bạn nói Ada mà, sao lại vote mình?", Question.Why, 1, 1)]
    [InlineData("Bram, give me one good reason why it should be me", Question.Why, 1, 1)]
    [InlineData("one of Bram, Tib and Ada is the Seer. Ada, is it you?", Question.OwnRole, 2, -1)]
    [InlineData("Ada, Bram says you are a wolf. Tib, what do you think?", Question.Opinion, 2, 3)]
    [InlineData("either Ada or Bram is lying, Tib help me decide", Question.WhichToDoubt, 2, 3)]
    [InlineData("Ada, you and Bram always vote together, why?", Question.VoteAlike, 1, 2)]
    [InlineData("Bram, Ada and me vote Tib. you too?", Question.None, 3, 1)]
    [InlineData("Ada, Bram is a wolf", Question.None, 1, 2)]
    [InlineData("Ada, Bram nói bạn là sói. Tib, bạn nghĩ sao?", Question.Opinion, 2, 3)]
    [InlineData("Ada กับ Bram เงียบไป Tib พูดอะไรหน่อย", Question.Silence, 3, -1)]
    [InlineData("หนึ่งใน Bram Tib และ Ada เป็นเซียร์ Ada ใช่เธอไหม", Question.OwnRole, 2, -1)]
    [InlineData("4 today! Bram, who is the other one?", Question.OtherSuspect, 3, 1)]
    [InlineData("4 today, the Seer said it. Who is against?", Question.Opinion, 3, -1)]
    [InlineData("Seer, we need you. Bram and Ada, you are so quiet", Question.Finding, -1, -1)]
    [InlineData("Seer please help!", Question.Finding, -1, -1)]
    [InlineData("is it you, Bram, or is it Ada?", Question.WhichToDoubt, 1, 1)]
    [InlineData("what do you think, Bram, is it Ada?", Question.Opinion, 2, 1)]
    [InlineData("Ada and Tib want to hang Bram without any reason. Strange!", Question.Why, 1, 2)]
    [InlineData("please save the Seer", Question.Power, -1, -1)]
    [InlineData("Bram and Tib voted for Ada, and she was a villager. Seer, what did you see?", Question.Finding, -1, -1)]
    [InlineData("poor Bram! Did anybody see anything last night?", Question.Seen, -1, -1)]
    [InlineData("who of 2, 3 and 4 is the hunter?", Question.WhoHasRole, -1, -1)]
    [InlineData("I see. What's your opinion about Ada?", Question.Opinion, 2, -1)]
    [InlineData("I can protect one of you tonight. Who wants it?", Question.Guard, -1, -1)]
    [InlineData("Poor Tib. Medium, please bring somebody back", Question.Power, -1, -1)]
    public void Whoever_is_asked_is_told_from_whom_it_is_about(string line, object question, int seat, int to, params int[] alsoTo)
    {
        var heard = Ear.Understand(line, ["Me", "Bram", "Ada", "Tib"], speaker: 0, latest: 3);
        Assert.Equal((question, seat, to), (heard.Question, heard.Seat, heard.To));
        Assert.Equal(alsoTo, heard.AlsoTo);
    }

    [Theory]
    [InlineData("what happens when i die?", Question.Afterlife)]
    [InlineData("Bram why did you cough", Question.Meant)]
    [InlineData("Bram whats your sheep called", Question.Life)]
    [InlineData("Bram how do u forge a hat?", Question.Home)]
    [InlineData("can the dead vote", Question.Afterlife)]
    [InlineData("can we still win when we are dead", Question.Afterlife)]
    [InlineData("who did you want to look at next", Question.Plan)]
    [InlineData("Bram who were you gonna bite first", Question.Plan)]
    [InlineData("did you really dance with a goose", Question.Tale)]
    [InlineData("do you play here every day", Question.Habit)]
    [InlineData("chết rồi có nói được không", Question.Afterlife)]
    [InlineData("who was the witch", Question.WhoHasRole)]
    [InlineData("who was the fool", Question.WhoHasRole)]
    [InlineData("will they vote Bram out today", Question.Outcome)]
    [InlineData("wheres the sser", Question.WhoHasRole)]
    [InlineData("and who dont you trust", Question.Suspect)]
    [InlineData("Ada, if you had to trust one person here, who would it be?", Question.Trust)]
    [InlineData("if you had to blame one of us, who would you choose?", Question.Suspect)]
    [InlineData("ai là phù thủy", Question.WhoHasRole)]
    [InlineData("does the witch still have her potion", Question.Power)]
    [InlineData("Witch, poison one", Question.Power)]
    [InlineData("who else is a Zazovuda?", Question.OtherSuspect)]
    [InlineData("which card?", Question.OwnRole)]
    [InlineData("who bit me?", Question.Killers)]
    [InlineData("Bram, who protected you?", Question.Protected)]
    [InlineData("who did you vote for, Bram?", Question.Ballot)]
    [InlineData("Bram who did you vote for yesterday?", Question.Ballot)]
    [InlineData("who didn't vote for Bram yesterday?", Question.Undecided)]
    [InlineData("Bram vote ai hôm qua", Question.Ballot)]
    [InlineData("who voted for Bram?", Question.Voters)]
    [InlineData("did Bram vote for me?", Question.Voters)]
    [InlineData("Bram did u vote for Ada", Question.Ballot)]
    [InlineData("Bram who voted for me yesterday?", Question.Voters)]
    [InlineData("Bram hqua vote Ada dung ko", Question.Ballot)]
    [InlineData("Bram, who did Ada vote for?", Question.Ballot)]
    [InlineData("still two wolves. Bram, who is it?", Question.Suspect)]
    [InlineData("Bram, how did you die?", Question.OwnDeath)]
    [InlineData("Bram, why did Ada vote for you?", Question.Motive)]
    [InlineData("Bram, please vote for me", Question.WantsVotes)]
    [InlineData("Bram did Ada tell the truth", Question.Opinion)]
    [InlineData("Bram, Ada says you are the wolf, what do you say", Question.Guilt)]
    [InlineData("i am not the wolf Bram, i am a villager", Question.Opinion)]
    [InlineData("Bram should we trust Ada", Question.Opinion)]
    [InlineData("are you sure Bram?", Question.Why)]
    [InlineData("wait who died last night", Question.WhoDied)]
    [InlineData("should i tell you my role?", Question.Advice)]
    [InlineData("why did we lose, Bram?", Question.Outcome)]
    [InlineData("Bram, you are my friend, are you a villager?", Question.OwnRole)]
    [InlineData("do you think i am the wolf", Question.Opinion)]
    [InlineData("hi Bram! why are you staring at me?", Question.Why)]
    [InlineData("Bram why would i trust Ada", Question.Why)]
    [InlineData("why Ada, Bram? any reason?", Question.Why)]
    [InlineData("Bram pls dont", Question.Opinion)]
    [InlineData("Bram, why do you look so worried?", Question.Face)]
    [InlineData("Bram sao nhìn giận vậy", Question.Face)]
    [InlineData("Bram, why do you wink?", Question.Face)]
    [InlineData("you cheeky wolf. whose idea was the fake seer?", Question.WhyLied)]
    [InlineData("Bram you voted for the real seer! explain", Question.Why)]
    [InlineData("what now Bram?", Question.Help)]
    [InlineData("Bram you've been quiet, what do you think?", Question.Suspect)]
    [InlineData("Bram, you accused me yesterday. why?", Question.Why)]
    [InlineData("Bram prove it", Question.Proof)]
    [InlineData("please change your vote, Bram", Question.Vote)]
    [InlineData("who did Ada suspect before he died?", Question.Finding)]
    [InlineData("Bram, why did you lie about being the witch?", Question.WhyLied)]
    [InlineData("Bram, you are quiet. who do you suspect?", Question.Suspect)]
    [InlineData("did you buy that hat at the market?", Question.None)]
    [InlineData("ask Bram where he was last night", Question.Seen)]
    [InlineData("who should i tell that i am the seer", Question.Advice)]
    [InlineData("can the wolves talk at night", Question.Night)]
    [InlineData("Bram do you trust Ada", Question.Opinion)]
    [InlineData("tell me if you are the wolf Bram", Question.Guilt)]
    [InlineData("can you tell me who is the seer", Question.WhoHasRole)]
    [InlineData("so the seer is good right", Question.Faction)]
    [InlineData("how many wolves are dead", Question.Fallen)]
    [InlineData("Bram you never attacked me. why not?", Question.WhySpared)]
    [InlineData("Bram who was your target?", Question.Contract)]
    [InlineData("how can i mute Bram", Question.Buttons)]
    [InlineData("whats this button for", Question.Buttons)]
    [InlineData("bấm nút nào để thoát trận", Question.Buttons)]
    [InlineData("what do these numbers mean", Question.Number)]
    [InlineData("does anybody know how to leave", Question.Buttons)]
    [InlineData("im a villager what can i do", Question.Help)]
    [InlineData("i am the witch, what should i do now", Question.Meaning)]
    [InlineData("Bram do you know who the witch is", Question.WhoHasRole)]
    [InlineData("does anybody want some cookies", Question.Taste)]
    [InlineData("Bram why did you keep so quiet", Question.Silence)]
    [InlineData("Bram why are you always making jokes", Question.Meant)]

    // little words and calls around a question don't change it
    [InlineData("i mean is the witch still alive", Question.Card)]
    [InlineData("nobody says anything lol", Question.Silence)]
    [InlineData("whaaat 3 votes and she lives? how", Question.Acquittal)]
    [InlineData("Bram do i get a sunflower for that", Question.Begs)]
    [InlineData("Bram wanna haunt someone", Question.Fun)]
    [InlineData("Bram who is the seer, do you know?", Question.WhoHasRole)]
    [InlineData("Bram chơi bài không", Question.Fun)]
    [InlineData("Bram why did u think i claimed seer?", Question.Why)]
    [InlineData("Bram we should haunt Ada together, what do you say?", Question.Fun)]
    [InlineData("Bram, is there still a witch", Question.Dealt)]
    [InlineData("do you have an idea", Question.Suspect)]
    [InlineData("Bram are you mad at me now", Question.Grudge)]
    [InlineData("Bram did you kill me", Question.Killers)]
    [InlineData("hôm nay đừng treo ai", Question.Skip)]
    [InlineData("ai đang nhiều phiếu nhất vậy", Question.Tally)]
    [InlineData("ใครเงียบที่สุดวันนี้", Question.Quietest)]
    [InlineData("ใครทำเค้กเป็นบ้าง", Question.None)]
    [InlineData("hom qua ban vote cho ai", Question.Ballot)]
    [InlineData("sao moi nguoi deu nghi Bram", Question.Accusers)]
    [InlineData("เมื่อวานเธอโหวตให้ใคร", Question.Ballot)]
    [InlineData("Bram explain yourself", Question.Guilt)]
    [InlineData("who has checked Bram", Question.Checked)]
    [InlineData("Bram who did I vote for yesterday", Question.Ballot)]
    public void Questions_are_told_apart_also_without_their_mark(string line, object question) =>
        Assert.Equal((Topic.Asks, question), (Ear.Understand(line, ["Me", "Bram", "Ada"], speaker: 0, latest: 2) is var heard ? heard.Topic : default, heard.Question));

    [Theory]
    [InlineData("what does the fool do", "You have no special power. Act so strangely that the village votes you out. Only the village's vote counts.")]
    [InlineData("does the fool win if he dies at night?", "Only the village's vote counts. If you die in any other way, you lose.")]
    public void Of_a_card_is_told_what_was_asked_for(string line, string answer)
    {
        var heard = Ear.Understand(line, [], speaker: -1);
        Assert.Equal(answer, new Phrasebook(Options.DataFolder, "en").Fill("{deed}", heard.Role, asked: heard.Words));
    }

    [Theory]
    [InlineData("lion or king?", "lion/king")]
    [InlineData("Bram, do you prefer a cat or a dog", "a cat/a dog")]
    [InlineData("trà hay cà phê?", "trà/cà phê")]
    [InlineData("ชอบชาหรือกาแฟ", "ชา/กาแฟ")]
    [InlineData("Bram, guilty or innocent?", "")]
    [InlineData("Bram or Ada?", "")]
    [InlineData("Seer or Witch?", "")]
    [InlineData("ชอบเราหรือเปล่า", "")]
    public void Of_two_things_a_villager_can_choose_one(string line, string things) =>
        Assert.Equal(things, Ear.Understand(line, ["Me", "Bram", "Ada"], speaker: 0) is { Question: Question.Taste } heard ? heard.Words : "");

    [Theory]
    [InlineData("what does the aura seer do", nameof(RoleCode.AuraSeer), nameof(RoleCode.Unknown))]
    [InlineData("whats the difference between the seer and the aura seer?", nameof(RoleCode.Seer), nameof(RoleCode.AuraSeer))]
    [InlineData("aura seer or seer, which one is better", nameof(RoleCode.Seer), nameof(RoleCode.AuraSeer))]
    public void Each_card_is_explained_that_somebody_asks_for(string line, string role, string second)
    {
        var heard = Ear.Understand(line, [], speaker: -1);
        Assert.Equal((Question.Meaning, role, second), (heard.Question, $"{heard.Role}", $"{heard.Mentions}"));
        var answer = new Phrasebook(Options.DataFolder, "en").Fill("{role}: \"{deed}\"", heard.Role, heard.Mentions);
        Assert.Equal(heard.Mentions == RoleCode.Unknown ? 1 : 2, answer.Split("Every night").Length - 1);
    }

    [Theory]
    [InlineData("you killed me last time!", Occasion.ExplainsPast)]
    [InlineData("why did you vote for me yesterday", Occasion.ExplainsPast)]
    [InlineData("why?", Occasion.AnswersMeant)]
    [InlineData("how did you know it was me?", Occasion.ForgetsMatch)]
    [InlineData("who was the seer last match?", Occasion.ForgetsMatch)]
    [InlineData("Tib, trận vừa rồi bạn là vai gì vậy?", Occasion.ForgetsMatch)]
    [InlineData("gtg", Occasion.SaysGoodbye)]
    [InlineData("that was fun, you were the Witch! I must go shopping now, see you", Occasion.SaysGoodbye)]
    [InlineData("hello everybody, I'm new and won my first match today!", Occasion.Congratulates)]
    [InlineData("you were the wolf last time right? i knew it!", Occasion.ExplainsPast)]
    [InlineData("how do i add a friend", Occasion.ChatsHome)]
    [InlineData("how do i join a clan?", Occasion.ExplainsClans)]
    [InlineData("i missed you so much", Occasion.ChatsFriendship)]
    [InlineData("lol", Occasion.Chats)]
    [InlineData("never mind", Occasion.Chats)]
    [InlineData("any news?", Occasion.TellsDay)]
    [InlineData("whats the capital of norway", Occasion.HasNoAnswer)]
    [InlineData("why a goose?", Occasion.TellsMore)]
    [InlineData("what tea do you have?", Occasion.TellsMore)]
    [InlineData("and the Fool?", Occasion.ExplainsRoleByCard)]
    [InlineData("do you like cheese?", Occasion.Likes)]
    [InlineData("can you sing?", Occasion.IsAble)]
    [InlineData("do you have a cat?", Occasion.Owns)]
    [InlineData("are you married?", Occasion.IsSo)]
    [InlineData("can you teach me to whistle?", Occasion.Teaches)]
    [InlineData("can I borrow your umbrella?", Occasion.Lends)]
    [InlineData("มีแมวไหม", Occasion.Owns)]
    [InlineData("did you see how the match ended after i died?", Occasion.ForgetsMatch)]
    [InlineData("who leads our clan?", Occasion.AnswersClan)]
    [InlineData("What did you do with that shovel of yours?", Occasion.TellsMore)]
    [InlineData("hi Ned, good hunt with you!", Occasion.SharesJoy)]
    [InlineData("did you find your other boot, Pim?", Occasion.StillSeeks)]
    [InlineData("Thank you for the rose! I only found it now. Why did you send it?", Occasion.ExplainsGift)]
    [InlineData("what is your favourite colour?", Occasion.NamesColour)]
    [InlineData("I can keep a secret. What is yours?", Occasion.AnswersLife)]
    [InlineData("Let's try the Bodyguard... who joins us?", Occasion.ChatsPlay)]
    [InlineData("may I ask you something?", Occasion.TakesQuestion)]
    [InlineData("we were a great pack today, how did you like our match?", Occasion.HasFun)]
    [InlineData("were you the Fool last time? Well played!", Occasion.ForgetsMatch)]
    [InlineData("have you eaten yet?", Occasion.TellsMeal)]
    [InlineData("ăn cơm chưa?", Occasion.TellsMeal)]
    [InlineData("กินข้าวหรือยัง", Occasion.TellsMeal)]
    [InlineData("I have an exam tomorrow", Occasion.WishesLuck)]
    [InlineData("mai mình thi", Occasion.WishesLuck)]
    [InlineData("come to my party!", Occasion.ChatsPlay)]
    [InlineData("ok in ten minutes?", Occasion.ChatsPlay)]
    [InlineData("tối nay chơi nhé?", Occasion.ChatsPlay)]
    [InlineData("ตอนนี้ไม่ว่าง ไว้ทีหลังนะ", Occasion.SaysGoodbye)]
    [InlineData("what's your best role?", Occasion.LikesRole)]
    [InlineData("someone called me a noob", Occasion.Comforts)]
    [InlineData("2+2?", Occasion.ChatsPuzzled)]
    [InlineData("toi nay choi nhe", Occasion.ChatsPlay)]
    [InlineData("bạn có thích phở không?", Occasion.Likes)]
    [InlineData("โดนแฟนทิ้ง", Occasion.Comforts)]
    [InlineData("can you help me?", Occasion.TakesQuestion)]
    [InlineData("có chuyện gì vậy?", Occasion.TellsDay)]
    [InlineData("I hope I get the Seer", Occasion.ExplainsDeal)]
    [InlineData("Hi everybody!", Occasion.Greets)]
    [InlineData("I have to go, sorry", Occasion.SaysGoodbye)]
    [InlineData("How do I get gold?", Occasion.ChatsRiches)]
    [InlineData("How do I win as the Fool?", Occasion.ExplainsRoleByCard)]
    [InlineData("Thanks for adding me!", Occasion.Thanked)]
    [InlineData("What can you bake best, Bram?", Occasion.TellsDish)]
    [InlineData("Welcome to the clan, Theo and Matilde!", Occasion.IsWelcomed)]
    [InlineData("What is a clan good for?", Occasion.PraisesClans)]
    [InlineData("How many players are in a match?", Occasion.TellsModes)]
    [InlineData("One moment please, I'm inviting a friend", Occasion.HasTime)]
    [InlineData("I'm fine, thanks. And you?", Occasion.AnswersHealth)]
    public void Friends_are_answered_between_matches(string line, object answer) =>
        Assert.Equal(answer, ChatNamespace.AnswerTo(ChatNamespace.Hear(Ear, line, new Phrasebook(Options.DataFolder, "en"), ["I chased a goose! Then the goose chased me!", "Anybody up for a match? I have tea."]), line, isFriend: true, Ear.IsNoise(line)));

    [Theory]
    [InlineData("Welcome to the clan, Theo and Matilde!", "welcome to the clan")]
    [InlineData("Theo, Matilde and Nell, shall we play?", "shall we play?")]
    [InlineData("Theo, is Matilde nice?", "is matilde nice?")]
    public void Whoever_is_called_with_others_hears_what_is_said_to_all(string line, string said) =>
        Assert.Equal((0, true, said), Ear.Named(line, ["Judge Theo", "Matilde", "Nell Harbour"]));

    [Fact]
    public void Villagers_stand_by_what_they_have_offered()
    {
        var (book, buns) = (new Phrasebook(Options.DataFolder, "en"), "Honey buns! They're gone before they're cold!");
        Assert.Equal(Question.Play, ChatNamespace.Hear(Ear, "When?", book, ["Good to hear from you. Shall we play a round later?"]).Question);
        Assert.Equal(book.SequelTo(buns), ChatNamespace.GoOn(ChatNamespace.Hear(Ear, "Can I have one?", book, [buns]), "Can I have one?", book, [buns]));
    }

    [Fact]
    public void A_baker_speaks_of_his_own_oven()
    {
        var (book, regulars) = (new Phrasebook(Options.DataFolder, "en"), new Regulars(Options));
        var baker = regulars.Cards.Select(card => regulars.Get(card.PlayerId)!).First(static regular => regular.Key == "bram");
        string[] own = [.. book.For(Occasion.TellsDish, baker)];
        Assert.True(own.Length > 1);
        Assert.DoesNotContain(book.Fresh(Occasion.TellsDish, baker, own), book.For(Occasion.TellsDish, baker with { Key = "nobody" }));
    }

    [Theory]
    [InlineData("I sent you a gift!", "did it arrive?", Question.Gift)]
    [InlineData("Shall we play a match together?", "great! now?", Question.Play)]
    [InlineData("Which clan are you in?", "can I join?", Question.Clans)]
    [InlineData("I've fed the hens", "did it arrive?", Question.None)]
    public void Friends_know_what_a_short_question_goes_on_about(string before, string line, object question) =>
        Assert.Equal(question, ChatNamespace.Hear(Ear, line, new Phrasebook(Options.DataFolder, "en"), [], before).Question);

    [Theory]
    [InlineData("Who took my lantern? I'm asking all of you.", "I saw a lantern next to the well this morning", Occasion.GetsBack)]
    [InlineData("ใครเอาตะเกียงเราไป ถามทุกคนเลยนะ", "เราเห็นตะเกียงอยู่ข้างบ่อน้ำ", Occasion.GetsBack)]
    [InlineData("New hat, same terrible alibis.", "I saw a lantern next to the well this morning", Occasion.ChatsBack)]
    public void Whoever_misses_something_hears_gladly_where_it_is(string told, string line, object answer) =>
        Assert.Equal(answer, new Phrasebook(Options.DataFolder, told.Any(ThaiWords.IsThai) ? "th" : "en") is var words ? ChatNamespace.AnswerTo(ChatNamespace.Hear(Ear, line, words, [told]), line, isFriend: true, isNoise: false) : default);

    [Fact]
    public void Nobody_repeats_himself_as_long_as_there_are_other_words()
    {
        var (book, speaker, said) = (new Phrasebook(Options.DataFolder, "en"), new Regulars(Options).Invite(1, new Random(1))[0], new List<string>());
        var all = book.ForAnybody(Occasion.NamesFavourite).Union(book.For(Occasion.NamesFavourite, speaker)).Count();
        for (var line = 0; line < all; line++)
            said.Add(book.Fill(book.Fresh(Occasion.NamesFavourite, speaker, said), "Ada", RoleCode.Unknown));
        Assert.Equal(all, said.Distinct().Count());
        Assert.Equal(said.First(line => book.For(Occasion.NamesFavourite, speaker).Any(own => book.Fill(own, "Ada", RoleCode.Unknown) == line)), book.Fill(book.Fresh(Occasion.NamesFavourite, speaker, said), "Ada", RoleCode.Unknown));
    }

    [Theory]
    [InlineData("มีใครเล่นสักตาไหม เราชงชาไว้แล้ว", "เล่นๆ")]
    [InlineData("ถ้าเห็นแพะใส่ผ้าพันคอสีฟ้า นั่นแพะเราเอง ผ้าก็ของเรา", "แพะชื่ออะไร")]
    [InlineData("ใครเห็นรองเท้าอีกข้างของเราบ้าง เมื่อกี้ยังวางอยู่ข้างกันเลย", "รองเท้าสีอะไร")]
    public void Thai_friends_hear_how_a_tale_goes_on(string tale, string line)
    {
        var book = new Phrasebook(Options.DataFolder, "th");
        Assert.Equal(book.SequelTo(tale), ChatNamespace.GoOn(ChatNamespace.Hear(Ear, line, book, [tale]), line, book, [tale]));
    }

    [Theory]
    [InlineData("the Bodyguard is a good role for a beginner.", true)]
    [InlineData("I'd say the Villager", true)]
    [InlineData("you were a great Seer!", false)]
    public void Whoever_has_asked_for_a_role_takes_advice(string line, bool isAdvice)
    {
        var (book, question) = (new Phrasebook(Options.DataFolder, "en"), "What's the best role for a beginner? I like being useful.");
        Assert.Equal(isAdvice ? book.SequelTo(question) : null, ChatNamespace.GoOn(ChatNamespace.Hear(Ear, line, book, [question]), line, book, [question]));
    }

    [Theory]
    [InlineData("what cookies?", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("what do you mean?", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("Are they any good?", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("yes!", "Whenever you like. My boots are by the door.")]
    [InlineData("definitely, i won three times today", "Whenever you like. My boots are by the door.")]
    [InlineData("I like the morning best. I saved the Seer!", "Whenever you like. My boots are by the door.")]
    [InlineData("i got a new hat", null)]
    [InlineData("Hello! What kind of cookies does your grandmother bring?", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("What was that with your grandmother again?", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("I met your grandmother, she had cookies!", "Almond ones, with a face on each. Nobody dares to ask whose.")]
    [InlineData("The Jailer locks somebody up for the night. Does that help?", "So he locks somebody up, and that's a compliment? I need to lie down.")]
    public void Friends_hear_how_a_tale_goes_on(string line, string? sequel)
    {
        var book = new Phrasebook(Options.DataFolder, "en");
        string[] told = ["Good to hear from you. Shall we play a round later?", "My grandmother beat us all as the Zazovuda. She still brings cookies."];
        told = sequel?.StartsWith("Whenever", StringComparison.Ordinal) == true || line.EndsWith("again?", StringComparison.Ordinal) ? [.. told.Reverse()] : line.Contains("Jailer") ? [.. told, "Somebody explain the Jailer to me, please. Slowly."] : told;
        Assert.Equal(sequel, ChatNamespace.GoOn(ChatNamespace.Hear(Ear, line, book, told), line, book, told));
    }

    [Theory]
    [InlineData("can so 3 nhe", "vi")]
    [InlineData("treo so 4 di", "vi")]
    [InlineData("minh nghi Bram do", "vi")]
    [InlineData("can so 3", null)]
    [InlineData("Bram 3", null)]
    [InlineData("im so sorry", "en")]
    [InlineData("can we ban him", "en")]
    [InlineData("im the seer", "en")]
    [InlineData("so do it", "en")]
    [InlineData("vote Bram", null)]
    [InlineData("so basically its Bram vs Me", null)]
    [InlineData("Bram sang so beautifully", null)]
    [InlineData("i vote Bram", "en")]
    [InlineData("don’t worry", "en")]
    [InlineData("this isn't funny", "en")]
    public void Vietnamese_without_its_marks_is_not_taken_for_English(string line, string? language) =>
        Assert.Equal(language, Ear.LanguageOf(line, ["Me", "Bram"]));

    [Theory]
    [InlineData("en", "Đc Anh voted against Poppy, so it's Tansy or Hong Long. Tansy, what are you?", "en")]
    [InlineData("en", "Đức Anh voted against Poppy, so it's Tansy or Hoàng Long. Tansy, what are you?", "en")]
    [InlineData("en", "vote Đưc Anh", "en")]
    [InlineData("en", "Hoàng Long, Đức?", "en")]
    [InlineData("en", "hoàng long!", "en")]
    [InlineData("en", "who did yoư look at?", "en")]
    [InlineData("en", "I think it ๆ is Tansy", "en")]
    [InlineData("en", "đi", "en")]
    [InlineData("en", "mình nghi Poppy", "vi")]
    [InlineData("en", "Đức Anh là sói đó", "vi")]
    [InlineData("en", "minh nghi Hoang Long do", "vi")]
    [InlineData("en", "ใครเป็นหมาป่า", "th")]
    [InlineData("en", "Hoàng Long เป็น wolf", "th")]
    [InlineData("vi", "Poppy?", "vi")]
    [InlineData("vi", "why Poppy", "vi")]
    [InlineData("vi", "English please!", "en")]
    [InlineData("vi", "who is the wolf?", "en")]
    [InlineData("vi", "Đức Anh is the wolf", "en")]
    [InlineData("vi", "Tansy nói dối, vote Tansy đi", "vi")]
    [InlineData("th", "vote Hoàng Long", "th")]
    [InlineData("th", "Đức Anh โกหก", "th")]
    [InlineData("th", "is it Đc Anh?", "en")]
    [InlineData("th", "ai là sói vậy", "vi")]
    public void A_talk_changes_its_language_only_for_a_line_in_another_one(string before, string line, string after)
    {
        Seat[] seats = [.. new[] { "Hanna", "Đức Anh", "Hoàng Long", "Tansy", "Poppy" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, before), seats, new Random(1), new HashSet<string>());
        talk.SpeaksTo(0, before);
        Assert.Equal(after, talk.Understand(line, 0, Ear, [1, 2, 3, 4]).Language);
    }

    /// <summary>Thai has no comma behind whom one speaks to, unless another player's name follows.</summary>
    [Theory]
    [InlineData("en", "It isn't me.", "Bram, it isn't me.")]
    [InlineData("en", "Beast Tamer? Not today!", "Bram, Beast Tamer? Not today!")]
    [InlineData("th", "ไม่ใช่เรา", "Bram ไม่ใช่เรา")]
    [InlineData("th", "เบอร์ 3 เงียบไป", "Bram, เบอร์ 3 เงียบไป")]
    public void An_answer_calls_whom_it_is_for(string language, string line, string said)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        Assert.Equal(said, new Conversation(new Phrasebook(Options.DataFolder, language), seats, new Random(1), new HashSet<string>()).Address(1, line, null));
    }

    [Theory]
    [InlineData("đi", "vi")]
    [InlineData("vote ai", "vi")]
    [InlineData("vote Tansy", "en")]
    public void The_first_words_tell_what_somebody_speaks(string line, string language)
    {
        Seat[] seats = [.. new[] { "Hanna", "Tansy" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Expect(0, "en");
        Assert.Equal(language, talk.Understand(line, 0, Ear, [1]).Language);
    }

    [Theory]
    [InlineData("so it was a mistake?")]
    [InlineData("Bram, were we wrong?")]
    [InlineData("Bram, do you regret it?")]
    [InlineData("Bram, you all hanged an innocent!")]
    [InlineData("Bram, hôm qua treo nhầm hả?")]
    [InlineData("Bram เมื่อวานโหวตผิดเหรอ")]
    public void A_mistake_is_whom_the_village_has_voted_out(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        foreach (var (dead, cause) in new[] { (3, DeathCause.VillagersHang), (2, DeathCause.ZazovudasBite) })
        {
            (seats[dead].Alive, seats[dead].Cause) = (false, cause);
            talk.HearOfDeath(dead);
        }

        Assert.Equal((Topic.SmallTalk, 3, 1), (talk.Understand(line, 0, Ear, [1]) is var remark ? remark.Topic : default, remark.Seat, remark.To));
        talk.Note(0, remark, isOpen: true);
        Assert.Equal((Question.Why, 3, 1), (talk.Understand("and now Tib is dead. explain", 0, Ear, [1]) is var demand ? demand.Question : default, demand.Seat, demand.To));
    }

    [Theory]
    [InlineData("ines, who do you suspect?", "Asks", 1)]
    [InlineData("bong la soi", "Suspects", 2)]
    [InlineData("what do you think?", "Asks", -1)]
    [InlineData("Jonas is lying", "Suspects", 5)]
    [InlineData("brother jonas is lying", "Suspects", 4)]
    [InlineData("nghe theo Jonas đi", "Trusts", 5)]
    [InlineData("Theo đáng nghi quá", "Suspects", 6)]
    [InlineData("Thien, who do you suspect?", "Asks", 7)]
    [InlineData("Trung is lying", "Suspects", 8)]
    [InlineData("Max2, who do you suspect?", "Asks", 9)]
    [InlineData("ask Max2 about Jonas", "Asks", 5)]
    public void A_name_is_heard_without_its_marks_unless_it_is_a_word(string line, string topic, int seat)
    {
        var heard = Ear.Understand(line, ["Me", "Inês", "Bống", "Đô", "Brother Jonas", "Jonas", "Judge Theo", "Thiên Phúc", "Trung Kiên", "Max2"], speaker: 0);
        Assert.Equal((topic, seat), ($"{heard.Topic}", heard.Seat));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Everybody_has_words_for_every_occasion(string language)
    {
        var phrases = new Phrasebook(Options.DataFolder, language);
        var chance = new Random(1);
        foreach (var regular in new Regulars(Options).Invite(99, chance))
        {
            Assert.All(Enum.GetValues<Occasion>(), occasion =>
            {
                Assert.NotEmpty(phrases.For(occasion, regular));
                Assert.All(phrases.For(occasion, regular), line => Assert.DoesNotContain(occasion == Occasion.Number ? "\t" : "{", phrases.Fill(line, "Bram", RoleCode.Seer, asked: "tea/cake")));
            });
        }
    }

    [Theory]
    [InlineData("เราเป็น {role} นะ", "เราเป็นแม่มดนะ", "เราเป็น Zazovuda นะ")]
    [InlineData("การ์ดเราคือ{role}จ้า", "การ์ดเราคือแม่มดจ้า", "การ์ดเราคือ Zazovuda จ้า")]
    [InlineData("เราสงสัย {seat} แล้วล่ะ", "เราสงสัยเบอร์ 7 แล้วล่ะ", "เราสงสัยเบอร์ 7 แล้วล่ะ")]
    public void Thai_joins_its_own_words_and_sets_foreign_ones_apart(string line, string own, string foreign)
    {
        var phrases = new Phrasebook(Options.DataFolder, "th");
        Assert.Equal((own, foreign), (phrases.Fill(line, phrases.Number(6), RoleCode.Witch), phrases.Fill(line, phrases.Number(6), RoleCode.Zazovuda)));
    }

    [Theory]
    [InlineData("I vote for Minh", 1)]
    [InlineData("Minh khoi is lying", 1)]
    [InlineData("Minh la dan lang", -1)]
    [InlineData("hi Bram. Minh Khoi is harmless. Why do you suspect him?", 1)]
    [InlineData("minh khoi là sói", 1)]
    public void Half_a_Vietnamese_name_is_enough_in_English(string line, int seat)
    {
        Seat[] seats = [new(0, "P0", "Hanna", RoleCode.Villager), new(1, "P1", "Minh Khôi", RoleCode.Villager), new(2, "P2", "Bram", RoleCode.Villager)];
        Assert.Equal(seat, new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>()).Understand(line, 0, Ear, []).Seat);
    }

    [Fact]
    public void Who_speaks_English_of_a_Vietnamese_is_answered_and_asked_in_English()
    {
        Seat[] seats = [new(0, "P0", "Hanna", RoleCode.Villager), new(1, "P1", "Tâm Như", RoleCode.Villager), new(2, "P2", "Quang", RoleCode.Villager)];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "vi"), seats, new Random(1), new HashSet<string>());
        Assert.Equal("en", talk.Understand("Tâm Như said she's the Medium. I am!", 0, Ear, []).Language);
        Assert.Equal("en", talk.Understand("2", 0, Ear, []).Language);
        var asker = new Regulars(Options).Invite(1, new Random(1))[0];
        talk.SpeaksTo(2, "vi");
        talk.Follow("en");
        Assert.Equal(("en", "vi", "vi"), (Asked(0), Asked(1), Asked(2)));

        // what is for another person isn't for whoever else hears it
        Assert.Equal(2, talk.Understand("Quang! why me?", 0, Ear, [1]).To);

        // once his friend does so, too, nobody is left who needs Vietnamese; a single line may be a joke
        Say("I think she is lying, who else?");
        Say("???");
        Assert.Equal("vi", Asked(1));
        Say("Who do you think is the wolf?");
        Assert.Equal("en", Asked(1));

        void Say(string line)
        {
            var meaning = talk.Understand(line, 2, Ear, []);
            talk.Note(2, meaning, isOpen: true, line);
            talk.Follow(meaning.Language!);
        }

        string? Asked(int seat) => Ear.LanguageOf(talk.Find(Occasion.AsksOpinion, asker, new Remark(Topic.Asks, seat))!, ["Hanna", "Tâm Như", "Quang"]);
    }

    [Fact]
    public void People_go_on_with_what_they_were_saying()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira", "Ulf" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal(1, Say("Bram, did you sleep well?").To);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        Assert.Equal(1, Say("me neither").To);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        Assert.Equal(1, Say("i had bad dreams").To);
        Assert.Equal((Topic.CallsForVote, 1), (Say("ok then i vote for you") is var threat ? threat.Topic : default, threat.Seat));

        // what somebody has seen comes after whom he has looked at, and whom he has found after what he is
        Assert.Equal((Topic.Announces, 2), (Say("i checked Ada") is var looked ? looked.Topic : default, looked.Seat));
        Assert.Equal(new Remark(Topic.Found, 2, RoleCode.Zazovuda), Core(Say("wolf")));
        Assert.Equal((Topic.Announces, 3), (Say("and Tib") is var another ? another.Topic : default, another.Seat));
        Assert.Equal(new Remark(Topic.Found, 3, RoleCode.Villager), Core(Say("good")));
        Assert.Equal(Topic.Announces, Say("i have a wolf").Topic);
        Assert.Equal(new Remark(Topic.Found, 4, RoleCode.Zazovuda), Core(Say("it's Mira")));
        Say("i saved someone last night");
        Assert.Equal((Topic.Trusts, 5, true), (Say("it was Ulf") is var saved ? saved.Topic : default, saved.Seat, saved.IsRescue));
        Say("do you want to know who I looked at this time?");
        Assert.Equal(new Remark(Topic.Found, 5, RoleCode.Zazovuda), Core(Say("Ulf is the other one")));

        // a Witch may change her mind
        Say("I will poison Bram tonight");
        Assert.Equal((Topic.Threatens, 2, RoleCode.Witch), (Say("sorry Bram! I believe you, I take Ada instead") is var change ? change.Topic : default, change.Seat, change.Role));

        static Remark Core(Remark told) => new(told.Topic, told.Seat, told.Role);

        Remark Say(string line)
        {
            var remark = talk.Understand(line, 0, Ear, [1, 2, 3, 4, 5]);
            talk.Note(0, remark, isOpen: true);
            return remark;
        }
    }

    [Theory]
    [InlineData("Bram, tell us your role and who you trust", Question.Trust, Question.OwnRole)]
    [InlineData("Bram, who do you suspect? and who are you?", Question.OwnRole, Question.Suspect)]
    [InlineData("Bram nói vai và bạn tin ai đi", Question.Trust, Question.OwnRole)]
    [InlineData("Bram บอกบทเธอกับคนที่เธอเชื่อหน่อย", Question.Trust, Question.OwnRole)]
    [InlineData("Bram, who is it? what did you see?", Question.Seen, null)]
    [InlineData("Bram where were you last night and who do you suspect?", Question.Seen, Question.Suspect)]
    [InlineData("Bram đêm qua bạn làm gì và nghi ai?", Question.Seen, Question.Suspect)]
    [InlineData("Bram เมื่อคืนทำอะไร แล้วสงสัยใคร", Question.Seen, Question.Suspect)]
    [InlineData("Bram, what do you think about Ada and Tib?", Question.Opinion, Question.Opinion)]
    [InlineData("Bram who do you trust and who not?", Question.Trust, Question.Suspect)]
    [InlineData("Bram, I trust Ada. What do you think?", Question.Opinion, null)]
    public void Who_asks_two_things_at_once_hears_of_both(string line, object question, object? besides)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var heard = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>()).Understand(line, 0, Ear, [1, 2, 3]);
        Assert.Equal((question, besides, 1, besides is null ? -1 : 1), (heard.Question, heard.Next?.Question, heard.To, heard.Next?.To ?? -1));
    }

    [Theory]
    [InlineData("Bram, what do you think about Ada and Tib?", "i don't trust her", 2)]
    [InlineData("Bram, what do you think about Tib and Ada?", "i don't trust him", 3)]
    [InlineData("Bram, what do you think about Ada and Tib?", "why her and not Tib?", 2)]
    [InlineData("i like Ada", "he is a wolf", 2)]
    [InlineData("Ada, why did you look at Tib?", "Bram, do you believe her?", 2)]
    [InlineData("hello Bram", "Ada fought with Tib and I vote for her", 2)]
    [InlineData("hello Bram", "Tib says it's Ada, Bram do you believe him?", 3)]
    [InlineData("hello Bram", "Tib nói Ada là sói, Bram có tin không?", 3)]
    [InlineData("hello Bram", "Tib บอกว่า Ada เป็นหมาป่า Bram เชื่อไหม", 3)]
    [InlineData("Bram, i like Ada and Tib", "which of them do you trust more?", 2, 3)]
    [InlineData("Bram, mình thích Ada và Tib", "ai trong hai người đó đáng nghi hơn?", 2, 3)]
    [InlineData("Ada and Tib voted together", "Bram, do you trust them?", 2, 3)]
    [InlineData("Tib is a wolf", "Bram Ada then we vote that one, ok?", 3)]
    [InlineData("Tib looks weird", "Bram, let's vote for him", 3)]
    [InlineData("Tib เป็นหมาป่า", "Bram โหวตคนนั้นกัน", 3)]
    [InlineData("Tib là sói", "Bram, Ada, vote người đó đi", 3)]
    public void He_is_a_man_and_she_a_woman_of_whom_the_talk_was(string line, string next, int seat, int other = -1)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Gender = seat % 2 == 0 ? "Female" : "Male" })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(0, talk.Understand(line, 0, Ear, [1, 2, 3]), isOpen: true, line);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        var heard = talk.Understand(next, 0, Ear, [1, 2, 3]);
        int[] expected = other < 0 ? [seat] : [seat, other];
        Assert.Equal(expected, new[] { heard.Seat, heard.Other, heard.Next?.Seat ?? -1 }.Where(static named => named >= 0).Order());
    }

    [Fact]
    public void Who_says_he_is_the_Seer_is_asked_whom_he_has_looked_at()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(2, new Remark(Topic.Claims, Role: RoleCode.Seer), isOpen: true);
        talk.Note(0, talk.Understand("Bram, how are you?", 0, Ear, [1, 2, 3]), isOpen: true);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        Assert.Equal(2, talk.Understand("who did you check last night?", 0, Ear, [1, 2, 3]).To);
        Assert.Equal((RoleCode.Seer, 3, 2), (talk.Understand("Ada, why Tib first?", 0, Ear, [1, 2, 3]) is var choice ? choice.Role : default, choice.Seat, choice.To));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Nobody_repeats_a_joke_while_there_is_something_else_to_say(string language)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, language);
        var (talk, village) = (new Conversation(book, seats, new Random(1), new HashSet<string>()), new Regulars(Options).Invite(12, new Random(1)));
        var all = book.ForAnybody(Occasion.Guesses).Count();
        string[] said = [.. Enumerable.Range(0, 2 * all).Select(at => talk.Find(Occasion.Guesses, village[at % village.Count], new Remark(Topic.Suspects, 1), must: true, language)!.Replace(book.Number(1), "Bram"))];
        Assert.Equal(all, said.Take(all).Distinct().Count());

        // and then not what still hangs in the air
        Assert.All(said.Skip(all).Index(), line => Assert.DoesNotContain(line.Item, said.Skip(all + line.Index - 5).Take(5)));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    [InlineData("th")]
    public void Nobody_speaks_of_voices_where_all_write(string language)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, language);
        var village = new Regulars(Options).Invite(12, new Random(1));
        Assert.Equal([false, true], new[] { false, true }.Select(isAloud =>
        {
            var talk = new Conversation(book, seats, new Random(1), new HashSet<string>(), isAloud);
            return Enumerable.Range(0, 40).Select(at => talk.Find(Occasion.AnswersSilence, village[at % village.Count], new Remark(Topic.SmallTalk), must: true)!).Except(book.ForAnybody(Occasion.AnswersSilence)).Any();
        }));
    }

    [Theory]
    [InlineData("Bram, are you the wolf?", "that's not an answer", Question.Guilt, 1)]
    [InlineData("Bram, who are you?", "i asked Ada, not you", Question.OwnRole, 2)]
    [InlineData("Tib and Ada both claim Seer", "whom do you believe, Bram?", Question.WhichToTrust, 1)]
    [InlineData("Bram is the wolf", "why?", Question.Guilt, 1)]
    [InlineData("Bram is the wolf", "yes I do, Bram", Question.None, 1)]
    [InlineData("Bram is the wolf", "yes Bram, why should i not?", Question.None, 1)]
    [InlineData("Bram is the wolf", "he voted for Ada", Question.None, 1)]
    [InlineData("Bram, are you the Seer?", "who is it then?", Question.WhoHasRole, 1)]
    [InlineData("Bram, should i claim?", "why not?", Question.Secrecy, 1)]
    [InlineData("Bram, did you vote?", "Bram, why not?", Question.WhyNot, 1)]
    [InlineData("Bram, i'm a villager", "and you?", Question.OwnRole, 1)]
    [InlineData("Bram, what's your role?", "Ada, what's yours?", Question.OwnRole, 2)]
    [InlineData("Bram, vai của bạn là gì?", "Ada, còn của bạn?", Question.OwnRole, 2)]
    [InlineData("Bram เธอเป็นใคร", "Ada ของเธอล่ะ", Question.OwnRole, 2)]
    [InlineData("Bram, is Ada a wolf?", "and Tib", Question.Opinion, 1)]
    [InlineData("Ada, who is it?", "why did Bram vote for me?", Question.Why, 1)]
    [InlineData("Tib says Bram is a wolf", "Bram is that true?", Question.Guilt, 1)]
    [InlineData("who suspects me?", "Ada do you", Question.Opinion, 2)]
    [InlineData("Bram, tell me a joke", "haha another one", Question.Joke, 1)]
    [InlineData("Bram, how are you?", "but Tib says you're a wolf", Question.Guilt, 1)]
    [InlineData("Bram, how are you?", "Tib says it's you though", Question.Guilt, 1)]
    [InlineData("hello", "Ada đáng nghi quá, Bram nghĩ sao?", Question.Opinion, 1)]
    [InlineData("hello", "Ada น่าสงสัย Bram คิดว่าไง", Question.Opinion, 1)]
    [InlineData("Bram, how are you?", "did you look at me?", Question.Checked, 1)]
    [InlineData("Bram, last word?", "I mean who is the wolf?", Question.Suspect, 1)]
    [InlineData("Bram, do you trust Tib?", "Ada, do you?", Question.Opinion, 2)]
    [InlineData("Bram, do you trust me?", "you still think so?", Question.Opinion, 1)]
    [InlineData("Bram, who are you?", "come on, just a hint", Question.OwnRole, 1)]
    [InlineData("Bram เธอเป็นใคร", "งั้นบอกใบ้หน่อย", Question.OwnRole, 1)]
    [InlineData("Bram, who did you vote for yesterday?", "ok and today?", Question.Vote, 1)]
    [InlineData("Bram, who did you vote for yesterday?", "and the day before?", Question.Ballot, 1)]
    [InlineData("Bram, do you believe me?", "Ada and you?", Question.Opinion, 2)]
    [InlineData("Bram, who do you suspect?", "ok Ada next", Question.Suspect, 2)]
    [InlineData("Bram, is Ada the Seer?", "and the Witch?", Question.WhoHasRole, 1)]
    [InlineData("Bram, who are you?", "why did you not say so when i asked?", Question.WhyClaimed, 1)]
    [InlineData("Bram, what's your role?", "Ada, Tib, and you two?", Question.OwnRole, 2)]
    [InlineData("Bram, did you look at Tib?", "Bram, and Ada?", Question.Checked, 1)]
    [InlineData("Bram, who do you suspect?", "what about Tib", Question.Opinion, 1)]
    [InlineData("Bram, bạn nghi ai?", "còn Tib thì sao?", Question.Opinion, 1)]
    [InlineData("Bram สงสัยใคร", "แล้ว Tib ล่ะ", Question.Opinion, 1)]
    [InlineData("Bram, who do you trust?", "and on me?", Question.Opinion, 1)]
    [InlineData("Bram, is Ada a wolf?", "ok but who then", Question.Suspect, 1)]
    [InlineData("hello", "Bram, are you with us?", Question.Play, 1)]
    [InlineData("Bram, do you trust Ada?", "Ada says it's Tib. What do you say?", Question.Opinion, 1)]
    [InlineData("hello", "Ada says she's the Seer. Bram, do you believe that?", Question.Opinion, 1)]
    [InlineData("ok Ada", "and you, Bram, do you trust Tib?", Question.Opinion, 1)]
    [InlineData("Bram, why did you vote for Tib yesterday?", "and you, Ada?", Question.Why, 2)]
    [InlineData("Bram, who are you?", "u sure?", Question.Proof, 1)]
    [InlineData("Bram, who do you suspect?", "Ada pls", Question.Suspect, 2)]
    [InlineData("I'm a Villager", "what about yours, Ada?", Question.OwnRole, 2)]
    [InlineData("everybody, what are your roles?", "thank you! Ada, what about you?", Question.OwnRole, 2)]
    [InlineData("Bram, Tib, who do you vote for?", "Ada, its your turn", Question.Vote, 2)]
    [InlineData("Bram told me that Ada is the wolf", "is that true?", Question.Opinion, 1)]
    [InlineData("Bram is the Witch", "Witch, please don't poison me", Question.Power, 1)]
    [InlineData("Bram said Ada is bad", "how do you know?", Question.Why, 1)]
    [InlineData("what does the Witch do?", "can she kill?", Question.Meaning, 1)]
    [InlineData("what does the Witch do?", "and is she good?", Question.Faction, 1)]
    [InlineData("Bram, are you a wolf?", "that makes no sense", Question.Guilt, 1)]
    [InlineData("Bram, do you trust me?", "and now?", Question.Opinion, 1)]
    [InlineData("Bram, is your pipe made of cheese?", "why do you dodge my question?", Question.Silence, 1)]
    [InlineData("thank you Bram", "did you?", Question.Tale, 1)]
    [InlineData("hello Bram", "ok you guess first", Question.Suspect, 1)]
    [InlineData("who protected somebody last night?", "Bram, was it you?", Question.OwnRole, 1)]
    [InlineData("hello Bram", "haha deal. who?", Question.Suspect, 1)]
    [InlineData("Bram, who are you?", "I say Tib. Ada?", Question.Opinion, 2)]
    [InlineData("Tib is a wolf", "Bram, do you believe that?", Question.Opinion, 1)]
    [InlineData("Bram, who are you?", "because I want to find the wolves. Seer or Witch?", Question.OwnRole, 1)]
    [InlineData("Bram, who are you?", "Seer?", Question.OwnRole, 1)]
    [InlineData("Bram, why should I trust you?", "that's not a reason", Question.Proof, 1)]
    [InlineData("Bram, where were you last night?", "can anybody confirm that?", Question.Proof, 1)]
    [InlineData("Bram, who do you suspect?", "thank you. Ada, you next", Question.Suspect, 2)]
    [InlineData("Bram, what does the Witch do?", "and who is she?", Question.WhoHasRole, 1)]
    [InlineData("Bram, how do I vote?", "and if I don't?", Question.Voting, 1)]
    [InlineData("Bram, I have no idea", "you?", Question.Suspect, 1)]
    [InlineData("Bram, I was asleep all night", "and you?", Question.Seen, 1)]
    [InlineData("Tib is a wolf", "come on, Bram!", Question.None, 1)]
    [InlineData("hello", "Bram, whom of Ada and Tib do you believe?", Question.WhichToTrust, 1)]
    [InlineData("Bram, bạn là ai?", "tiên tri hay phù thủy?", Question.OwnRole, 1)]
    [InlineData("Bram เธอเป็นใคร", "เซียร์หรือแม่มด", Question.OwnRole, 1)]
    [InlineData("please vote for Tib!", "Bram, why not?", Question.WhyNot, 1)]
    [InlineData("please vote for Tib!", "Bram, you too please", Question.None, 1)]
    [InlineData("Bram is the wolf", "Bram, anything to say?", Question.Guilt, 1)]
    [InlineData("Bram, did you see anything?", "no, I was asleep", Question.None, 1)]
    [InlineData("I looked at Bram, he is good", "so who is left?", Question.Suspect, 1)]
    [InlineData("Bram, whom will you look at tonight?", "please look at Ada", Question.Power, 1)]
    public void Who_is_not_content_with_an_answer_gets_another(string line, string next, object question, int to)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(0, talk.Understand(line, 0, Ear, [1, 2, 3]), isOpen: true);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        Assert.Equal((question, to), (talk.Understand(next, 0, Ear, [1, 2, 3]) is var remark ? remark.Question : default, remark.To));
    }

    [Fact]
    public void Who_asks_whether_somebody_is_with_them_means_whom_his_friend_accuses()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Newt" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.Asks, -1, 1), Ask());
        talk.Note(3, talk.Understand("it's Ada!", 3, Ear, [1, 2]), isOpen: true, "it's Ada!");
        Assert.Equal((Topic.CallsForVote, 2, 1), Ask());
        Assert.Equal((Topic.Suspects, 2), talk.Understand("yes, Ada", 0, Ear, [1, 2]) is var nod ? (nod.Topic, nod.Seat) : default);

        (Topic, int, int) Ask() => talk.Understand("Bram, are you with us today?", 0, Ear, [1, 2]) is var heard ? (heard.Topic, heard.Seat, heard.To) : default;
    }

    [Theory]
    [InlineData("Bram, do you believe the Seer?")]
    [InlineData("Bram, bạn tin tiên tri không?")]
    public void The_Seer_is_whoever_says_so(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Question.WhoHasRole, -1, 1), Ask());
        talk.Note(2, new Remark(Topic.Claims, Role: RoleCode.Seer), isOpen: true);
        Assert.Equal((Question.Opinion, 2, 1), Ask());
        talk.Note(3, new Remark(Topic.Claims, Role: RoleCode.Seer), isOpen: true);
        Assert.Equal((Question.WhichToTrust, 2, 1), Ask());

        (Question, int, int) Ask() => talk.Understand(line, 0, Ear, [1, 2, 3]) is var heard ? (heard.Question, heard.Seat, heard.To) : default;
    }

    [Theory]
    [InlineData("You, Bram! You wear a mask.")]
    [InlineData("Bram? You, of course!")]
    [InlineData("Bram, I would choose you! You wear a mask.")]
    public void Whoever_asks_for_a_name_may_hear_his_own(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(1, new Remark(Topic.Asks, 0), isOpen: true, "Hanna, whom would you choose?");
        Assert.Equal((Topic.Suspects, 1), talk.Understand(line, 0, Ear, [1, 2]) is var remark ? (remark.Topic, remark.Seat) : default);
    }

    /// <summary>Tib, the Seer, was bitten.</summary>
    [Theory]
    [InlineData("why did you wait so long to vote, Bram?", Question.WhyLate, -1, 1)]
    [InlineData("Bram, sao vote chậm vậy?", Question.WhyLate, -1, 1)]
    [InlineData("Bram, why did you vote so fast?", Question.WhySoon, -1, 1)]
    [InlineData("Bram, why did you vote twice?", Question.WhyTurned, -1, 1)]
    [InlineData("Bram you switched from Ada to Mira, why?", Question.WhyTurned, -1, 1)]
    [InlineData("Bram เปลี่ยนโหวตทำไม", Question.WhyTurned, -1, 1)]
    [InlineData("Bram, who would bite the Seer in the very first night?", Question.Why, 3, 1)]
    [InlineData("Bram, how did they find the Seer so fast?", Question.Why, 3, 1)]
    [InlineData("Bram 3?", Question.Opinion, 2, 1)]
    [InlineData("Bram trusts Ada? Interesting, Bram!", Question.Why, 2, 1)]
    [InlineData("Bram, first you lay awake, now you were asleep. Which is true?", Question.Contradiction, -1, 1)]
    [InlineData("I am ashamed. I believed Ada, and she was a Zazovuda. Bram, I'm sorry!", Topic.Apologises, 1, 1)]
    [InlineData("good job protecting Ada, whoever you are", Topic.Slips, 2, 2)]
    [InlineData("the bodyguard saved 3 from the wolves", Topic.Slips, 2, 2)]
    [InlineData("I stood guard last night, and the wolves wanted to bite Ada!", Topic.Trusts, 2, 2)]
    public void What_is_said_of_a_vote_or_a_night_is_taken_up_as_such(string line, object kind, int seat, int to)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira" }.Select((name, seat) => new Seat(seat, "P" + seat, name, seat == 3 ? RoleCode.Seer : RoleCode.Villager))];
        (seats[3].Alive, seats[3].Cause) = (false, DeathCause.ZazovudasBite);
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        var remark = talk.Understand(line, 0, Ear, [1, 2, 4]);
        Assert.Equal((kind, seat, to), (remark.Topic == Topic.Asks ? remark.Question : remark.Topic, remark.Seat, remark.To));

        // whoever was kept alive by somebody's own word is no secret any more
        talk.Note(4, new Remark(Topic.Trusts, 2) { IsRescue = true }, isOpen: true);
        Assert.NotEqual(Topic.Slips, talk.Understand(line, 0, Ear, [1, 2, 4]).Topic);
    }

    [Theory]
    [InlineData("I have poisoned Tib, sorry. Let's all vote for Bram now.", Topic.CallsForVote, 1, Topic.Threatens, 3)]
    [InlineData("Bram, I knew it was you! Well played. Tib, forgive me for the poison?", Topic.Suspects, 1, Topic.Apologises, 3)]
    [InlineData("Bram, thanks for the tip! Tib, sorry about yesterday", Topic.Thanks, 1, Topic.Apologises, 3)]
    [InlineData("Bram, are you the Seer? I believe you. Tib, what do you say?", Question.OwnRole, 1, Question.Opinion, 3)]
    [InlineData("Vote for Bram now! Tib, do you like cheese?", Topic.CallsForVote, 1, Question.Taste, 3)]
    public void What_a_line_says_to_two_both_of_them_hear(string line, object topic, int to, object next, int other)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        var remark = talk.Understand(line, 0, Ear, [1, 2, 3]);
        Assert.Equal($"{topic} to {to}, {next} to {other}", $"{Kind(remark)} to {remark.To}, {Kind(remark.Next!)} to {remark.Next!.To}");

        static object Kind(Remark said) => said.Topic == Topic.Asks ? said.Question : said.Topic;
    }

    [Theory]
    [InlineData("7 and 2 are good. Two of 1, 3, 6 are Zazovudas.", 2, "0 2 5")]
    [InlineData("I am the Seer! 3 and 4 are Villagers. So among 1, 5 and 6 are two Zazovudas and the Witch.", 2, "0 4 5")]
    [InlineData("I think one of 2 and 3 is a wolf", 0, "")]
    [InlineData("one of us should talk to 2 and 3", 0, "")]
    public void Whoever_has_found_killers_among_several_is_taken_at_his_word(string line, int killers, string seats)
    {
        var group = Ear.GroupIn(line, ["Hanna", "Bram", "Ada", "Tib", "Mira", "Odo", "Vera"], speaker: 6);
        Assert.Equal((killers, seats), (group?.Killers ?? 0, string.Join(' ', group?.Seats ?? [])));
    }

    [Theory]
    [InlineData("nobody yet", Topic.Asks, -1, 2)]
    [InlineData("not you, don't worry", Topic.Trusts, 2, 2)]
    [InlineData("you tbh", Topic.Suspects, 2, 2)]
    [InlineData("Bram or Tib", Topic.Suspects, 1, 1)]
    [InlineData("lol no", Topic.Asks, 0, 2, true)]
    [InlineData("no u", Topic.Suspects, 2, 2, true)]
    [InlineData("vote him", Topic.CallsForVote, 2, 2, true)]
    [InlineData("good point", Topic.Praises, -1, 1, true)]
    [InlineData("no, Bram, i voted for Tib", Topic.SmallTalk, 3, 1, true)]
    [InlineData("Bram, you did say we! Who is we?", Topic.Suspects, 1, 1)]
    [InlineData("yesterday Ada said it's me, today it's Bram. She's making it up!", Topic.Suspects, 2, 2)]
    [InlineData("Tib has a good aura, i looked", Topic.Trusts, 3, 3)]
    [InlineData("Ada, will you vote with us?", Topic.CallsForVote, -1, 2)]
    [InlineData("Ada, i dont believe you are the seer", Topic.Suspects, 2, 2)]
    [InlineData("it's Tib. Ada, will you vote with us?", Topic.CallsForVote, 3, 2)]
    [InlineData("Ada vote cùng mình nha", Topic.CallsForVote, -1, 2)]
    [InlineData("the dead one was right about Tib", Topic.Suspects, 3, 3)]
    [InlineData("Bram đã đúng về Tib", Topic.Suspects, 3, 3)]
    public void Whoever_asks_for_a_name_or_accuses_somebody_hears_the_answer(string line, object topic, int seat, int to, bool accuses = false)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira", "Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(2, new Remark(accuses ? Topic.Suspects : Topic.Asks, 0), isOpen: true);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true);
        Assert.Equal((topic, seat, to), (talk.Understand(line, 0, Ear, [1, 2, 3, 4, 5]) is var remark ? remark.Topic : default, remark.Seat, remark.To));
    }

    /// <summary>Bram, Ada and Tib say that they are Villagers, Mira the Seer, Odo the Hunter, and the speaker the Witch.</summary>
    [Theory]
    [InlineData("Four of you say Villager, but there are only three: one of you lies", "Suspects 1 2 3")]
    [InlineData("Bốn người nhận là dân làng, mà chỉ có ba thôi", "Suspects 1 2 3")]
    [InlineData("Ada, Tib, Odo: one of you three", "Suspects 2 3 5")]
    [InlineData("one of Ada, Tib and Odo is a real Villager", "SmallTalk")]
    [InlineData("I was wrong about Bram, I'm so sorry! I only wanted to look important.", "SmallTalk Recants")]
    [InlineData("Mira, did you protect anybody last night?", "OwnRole 4")]
    [InlineData("Odo, whom would you take with you?", "Power 5 TakesAlong")]
    [InlineData("Bram, me too!", "SmallTalk IsOfOneMind")]
    [InlineData("Ada ทำไม Tib ถึงสงสัยคุณ", "Motive 3")]
    [InlineData("Bram, big eyes are no proof. Do you have a better reason?", "Why 1")]
    public void What_players_claim_is_counted_and_kept_in_mind(string line, string meaning)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira", "Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        foreach (var (seat, card) in new[] { (1, RoleCode.Villager), (2, RoleCode.Villager), (3, RoleCode.Villager), (4, RoleCode.Seer), (5, RoleCode.Hunter) })
            talk.Note(seat, new Remark(Topic.Claims, Role: card), isOpen: true);
        talk.Note(0, talk.Understand("I'm the Witch", 0, Ear, [1, 2, 3, 4, 5]), isOpen: true);
        var remark = talk.Understand(line, 0, Ear, [1, 2, 3, 4, 5]);
        string[] told = [remark.Question == Question.None ? $"{remark.Topic}" : $"{remark.Question}", .. remark.Also.Prepend(remark).Where(static said => said.Seat >= 0).Select(static said => $"{said.Seat}"), .. remark.Also.Where(static said => said.Topic == Topic.Recants).Select(static said => $"{said.Topic}"), $"{remark.Answer}"];
        Assert.Equal(meaning, string.Join(' ', told).Trim());
    }

    /// <summary>What was said before, by whom and of whom, and what a line means after it: what it asks or says, of whom, and for whom it is. The others vote for Ada.</summary>
    [Theory]
    [InlineData("1 Suspects 2", "Why Ada? Ada, what do you say to that?", "Guilt 2>2 Why 2>1")]
    [InlineData("1 Suspects 2", "Why? Ada, what do you say to that?", "Guilt 2>2 Why 2>1")]
    [InlineData("1 Found 2, 2 Found 1", "does anybody else say they are the Seer?", "WhoHasRole -1>3")]
    [InlineData("0 Suspects 1", "Well played everybody", "Praises -1>2")]
    [InlineData("2 Suspects 1, 2 Trusts 1", "then I vote with you", "SmallTalk -1>2")]
    [InlineData("1 Suspects 0", "Ada, we're friends! Help me!", "Opinion 0>2")]
    [InlineData("1 Claims", "Hello Ada! Whom did you mark?", "Power 2>2")]
    [InlineData("1 Found 2", "I believe Bram. Is there another Seer?", "WhoHasRole -1>2")]
    [InlineData("1 Found 2", "Có tiên tri nào khác không?", "WhoHasRole -1>2")]
    [InlineData("1 Found 2", "มีเซียร์อีกคนไหม", "WhoHasRole -1>2")]
    [InlineData("1 Thanks 0", "Bram, you're welcome", "SmallTalk -1>1")]
    [InlineData("2 Claims", "wait! 3 says she's the Witch. Take your votes back!", "Trusts 2>2")]
    [InlineData("2 Claims", "Bram, change your vote!", "Trusts 2>1")]
    [InlineData("2 Claims", "khoan, rút phiếu lại đi", "Trusts 2>2")]
    [InlineData("2 Claims", "อย่าเพิ่งโหวต", "Trusts 2>2")]
    [InlineData("1 Claims, 2 Claims, 3 Claims", "Three of you say Villager, one lies. Bram is good, so it is Tib! Vote 4", "CallsForVote 3>3")]
    [InlineData("2 Suspects 1", "Bram, please vote too", "Vote 1>1")]
    [InlineData("3 Suspects 1", "Don't believe him. Why did he say nothing yesterday?", "Suspects 3>3")]
    [InlineData("2 Suspects 1", "Bram, bạn cũng vote đi", "Vote 1>1")]
    public void A_line_is_heard_in_the_light_of_what_was_said_before(string before, string line, string meaning)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select(static (name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Vote = seat is 1 or 3 ? 2 : -1 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        foreach (var said in before.Split(", ").Select(static said => said.Split(' ')))
            talk.Note(int.Parse(said[0]), new Remark(Enum.Parse<Topic>(said[1]), said.Length > 2 ? int.Parse(said[2]) : -1, said[1] == "Claims" ? RoleCode.Villager : said[1] == "Found" ? RoleCode.Zazovuda : RoleCode.Unknown) { ByPerson = said[0] == "0" }, isOpen: true);
        var heard = talk.Understand(line, 0, Ear, [1, 2, 3], isVote: true);
        Assert.Equal(meaning, string.Join(' ', new[] { heard, heard.Next }.OfType<Remark>().Select(static said => $"{(said.Question == Question.None ? said.Topic : said.Question)} {said.Seat}>{said.To}")));
    }

    /// <summary>Thai has no blanks between words, and yet a scarf is one.</summary>
    [Theory]
    [InlineData("ถักผ้าพันคอไว้ ใครจะเอาบ้าง คลุมคอได้มิดเลยนะ", "เอาผ้าพันคอด้วย ขอสีแดงนะ Bram", true)]
    [InlineData("เมื่อเช้าเจอไข่แตกหนึ่งฟอง คดีนี้ใหญ่กว่าที่คิด", "ใครทำไข่แตก", true)]
    [InlineData("มีแมวมานอนขวางประตูบ้านเรา เราเลยปีนหน้าต่างออกมา", "แมวสีอะไร", true)]
    [InlineData("ราคาบ้านแถวนี้ถูกมาก เพิ่งเข้าใจวันนี้เองว่าทำไม", "อ้าว ทำไมล่ะ", true)]
    [InlineData("มีใครอยากได้แอปเปิลครึ่งลูกไหม", "เอาด้วย", true)]
    [InlineData("มีใครอยากได้แอปเปิลครึ่งลูกไหม", "ไม่เอา", false)]
    [InlineData("มีใครอยากได้แอปเปิลครึ่งลูกไหม", "ใครเป็นหมาป่า", false)]
    [InlineData("Zazovuda ติดค่าแกะฉันหกตัว ฉันส่งบิลไปทุกเดือน", "เขาจ่ายยัง", true)]
    [InlineData("ก่อนจะถามนะ ฉันไม่เห็นช้อนของใครทั้งนั้น", "ช้อนอะไร", true, "ตะเกียงบ้านที่ดับตอนดึกไม่น่ากลัว บ้านที่ไม่เคยจุดเลยต่างหาก")]
    public void Thai_villagers_go_on_with_what_somebody_takes_up(string tale, string line, bool goesOn, string? another = null)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select(static (name, at) => new Seat(at, $"P{at}", name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, "th");
        var talk = new Conversation(book, seats, new Random(1), new HashSet<string>());
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, tale);
        if (another is not null)
            talk.Note(2, new Remark(Topic.SmallTalk), isOpen: true, another);
        var remark = talk.Understand(line, 0, Ear, [1, 2]);
        Assert.Equal((goesOn, goesOn ? book.SequelTo(tale) : ""), ((remark.Question, remark.To) == (Question.More, 1), remark.Words));
    }

    [Theory]
    [InlineData("Bram, who eats cake with a fish fork?", Question.Opinion, 2)]
    [InlineData("why a fish fork?", Question.Opinion, 2)]
    [InlineData("Bram, why does Ada eat cake with a fish fork?", Question.Opinion, 2)]
    [InlineData("Bram what about the marrow?", Question.More, -1)]
    [InlineData("i agree, Bram", Question.None, 2)]
    [InlineData("Ada, what do you say to Bram?", Question.Guilt, 2, 2)]
    [InlineData("told ya :) and the night before, who?", Question.Seen, -1)]
    [InlineData("แล้วคืนแรกล่ะ", Question.Seen, -1)]
    [InlineData("is there anybody else who says he is the Seer?", Question.WhoHasRole, -1, 2)]
    [InlineData("Bram, bạn vừa nói Ada mà?", Question.Accusers, 2)]
    [InlineData("Bram why", Question.Why, 2)]
    [InlineData("and the first night, Bram?", Question.Seen, 1)]
    [InlineData("Bram, who was it this time?", Question.Seen, 1)]
    [InlineData("Bram, i don't know either", Question.None, -1)]
    public void A_villager_is_taken_at_his_word(string line, object question, int seat, int to = 1)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, "First my marrow goes missing!");
        talk.Note(1, new Remark(Topic.Found, 3, RoleCode.Villager), isOpen: true, "I looked at Tib: innocent.");
        talk.Note(1, new Remark(Topic.Suspects, 2), isOpen: true, "I suspect Ada. Whoever eats cake with a fish fork is capable of anything.");
        Assert.Equal((question, seat, to), (talk.Understand(line, 0, Ear, [1, 2]) is var remark ? remark.Question : default, remark.Seat, remark.To));
    }

    [Theory]
    [InlineData("Bram deal me in! what are we playing", true)]
    [InlineData("Bram, half an apple? What are you so afraid of?", true)]
    [InlineData("Bram really?", true)]
    [InlineData("Bram lol", true)]
    [InlineData("yes please", true)]
    [InlineData("really?", true)]
    [InlineData("no thanks", false)]
    [InlineData("Bram 5555", true)]
    [InlineData("Bram why so quiet", false)]
    [InlineData("Bram we need to be careful", false)]
    [InlineData("Bram, how are you?", false)]
    [InlineData("Bram who do you suspect", false)]
    [InlineData("Ada why", false)]
    public void Whoever_takes_up_a_joke_hears_how_it_goes_on(string line, bool goesOn)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, "en");
        var talk = new Conversation(book, seats, new Random(1), new HashSet<string>());
        const string Joke = "Does anybody want half of my apple?";
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, Joke);
        Assert.Equal(goesOn ? book.SequelTo(Joke) : "", talk.Understand(line, 0, Ear, [1, 2, 3]).Words);
    }

    [Theory]
    [InlineData("who painted it?", true)]
    [InlineData("where is the bench?", true)]
    [InlineData("and then?", true)]
    [InlineData("Bram, who invented football?", false)]
    [InlineData("Bram, is Friday a good day for football?", false)]
    public void A_question_about_something_else_takes_up_no_tale(string line, bool goesOn)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, "The bench by the well has wet paint. It's had wet paint since spring.");
        Assert.Equal(goesOn, talk.Understand(line, 0, Ear, [1, 2]).Question == Question.More);
    }

    /// <summary>Whatever somebody has just said, who takes it up asks him, and not whoever has accused him before.</summary>
    [Theory]
    [InlineData(Occasion.DeathAtNight, "whistle", "So the pack could find him?", Question.More)]
    [InlineData(Occasion.QuietNight, "so sure", "why were you so sure it would be you?", Question.More)]
    [InlineData(Occasion.QuietNight, "Either we're", "Which is it?", Question.Which)]
    [InlineData(Occasion.Suspects, "either a cheat", "Bram, which is it?", Question.Which)]
    [InlineData(Occasion.QuietNight, "noises", "How do you know? Were you outside?", Question.Seen)]
    [InlineData(Occasion.Banter, "My doctor", "which doctor?", Question.More)]
    [InlineData(Occasion.FirstDay, "My horse", "nice armour! where is the horse?", Question.More)]
    [InlineData(Occasion.FirstDay, "same question", "Which question is it, Bram? I'm curious.", Question.More)]
    [InlineData(Occasion.Suspects, "great-aunt", "Bram, what happened to your great-aunt?", Question.More)]
    [InlineData(Occasion.Suspects, "I asked my cat", "your cat hissed at Ada? What did she say?", Question.More)]
    [InlineData(Occasion.Suspects, "left shoe", "Bram, your left shoe talks?", Question.More)]
    [InlineData(Occasion.Suspects, "left shoe", "Bram, why do you suspect Ada?", Question.Why)]
    [InlineData(Occasion.Suspects, "left shoe", "why?", Question.Why)]
    [InlineData(Occasion.Stumbles, "stayed in bed", "Bram, what do you mean? Did you do something wrong?", Question.More)]
    [InlineData(Occasion.Suspects, "I dropped my cup", "Bram, I can lend you a cup", Question.More)]
    [InlineData(Occasion.Accused, "skittles", "Bram, when did you beat me at skittles?", Question.More)]
    [InlineData(Occasion.Accused, "about the fence", "Bram, where were you last night?", Question.Seen)]
    public void Whoever_has_spoken_last_answers_for_his_words(object occasion, string words, string line, object question)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        seats[3].Alive = false;
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        var (said, about) = ("", new Remark((Occasion)occasion == Occasion.Suspects ? Topic.Suspects : Topic.SmallTalk, (Occasion)occasion == Occasion.DeathAtNight ? 3 : (Occasion)occasion == Occasion.Suspects ? 2 : -1));
        while (!said.Contains(words, StringComparison.Ordinal))
            said = talk.Find((Occasion)occasion, new Regular("percy", Mood.Cheeky, new PlayerCard("P1", "Bram", 1, 0, 0, "EN", "", "", "", "Male")), about, must: true) ?? "";
        talk.Note(2, new Remark(Topic.Suspects, 0), isOpen: true, "I suspect Hanna.");
        talk.Note(1, about, isOpen: true, said);
        var remark = talk.Understand(line, 0, Ear, [1, 2]);
        Assert.Equal((question, 1), (remark.Question, remark.To));
        Assert.Equal(question is Question.More, remark.Words.Length > 0);
    }

    /// <summary>Also when he stands accused, and "skittles" doesn't name Kit.</summary>
    [Theory]
    [InlineData("It isn't me! Is this about the fence? It's about the fence, isn't it?", "What about the fence, Bram?")]
    [InlineData("No! You're only saying that because I beat you at skittles!", "Bram, why skittles?")]
    [InlineData("The guidebook praises our church, our well and our exit.", "Bram, who wrote that guidebook?")]
    [InlineData("We have time until dusk. Let's use it better than last week.", "What happened last week, Bram?")]
    [InlineData("Once I was the Fool. Nobody noticed the difference.", "Bram, you told us that you were once the Fool. How did it go?")]
    [InlineData("The best thing about living here is the rent.", "Bram, are you sure?")]
    [InlineData("The best thing about living here is the rent.", "bram really?")]
    public void Whoever_is_asked_about_his_own_words_takes_it_for_no_accusation(string said, string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Kit" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(0, talk.Understand("Bram, you are a wolf!", 0, Ear, [1, 2, 3]), isOpen: true);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, said);
        talk.Note(2, new Remark(Topic.SmallTalk), isOpen: true, "I'd give a lot for one boring day.");
        Assert.Equal((Question.More, 1), talk.Understand(line, 0, Ear, [1, 2, 3]) is var remark ? (remark.Question, remark.To) : default);
    }

    [Theory]
    [InlineData("en", "Today's soup is stone soup. Bring your own everything.", "Does anybody want half of my apple?", "Stone soup? Bram, that is funny. What else goes in?")]
    [InlineData("vi", "Cả làng nhìn nhau như nhìn miếng chả cuối cùng.", "Có ai ăn nửa trái táo không?", "miếng chả đâu")]
    [InlineData("vi", "Cả làng nhìn nhau như nhìn miếng chả cuối cùng.", "Có ai ăn nửa trái táo không?", "chả gì vậy Bram")]
    public void Whoever_comes_back_to_an_earlier_tale_hears_how_that_one_goes_on(string language, string tale, string latest, string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var book = new Phrasebook(Options.DataFolder, language);
        var talk = new Conversation(book, seats, new Random(1), new HashSet<string>());
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, tale);
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, latest);
        Assert.NotNull(book.SequelTo(tale));
        Assert.Equal(book.SequelTo(tale), talk.Understand(line, 0, Ear, [1, 2, 3]).Words);
    }

    [Theory]
    [InlineData("Bram is", "the wolf", Topic.Suspects, 1)]
    [InlineData("vote", "Ada", Topic.CallsForVote, 2)]
    [InlineData("i'm", "the Seer", Topic.Claims, -1)]
    public void What_comes_in_pieces_is_heard_as_a_whole(string piece, string rest, object topic, int seat)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        var begun = talk.Understand(piece, 0, Ear, [1, 2, 3]);
        Assert.Equal(-1, begun.To);
        talk.Note(0, begun, isOpen: true);
        Assert.Equal((topic, seat), (talk.Understand(rest, 0, Ear, [1, 2, 3]) is var remark ? remark.Topic : default, remark.Seat));
    }

    [Theory]
    [InlineData("Bram and Ada both voted for Tib", 2)]
    [InlineData("Bram and Ada both voted for Tib. Ada is the last wolf!", 2)]
    [InlineData("Bram voted for Tib", 3)]
    [InlineData("Bram said Tib is a wolf", 3)]
    [InlineData("Bram and Ada voted for Tib yesterday. And now Bram is dead!", 3)]
    [InlineData("Bram accused Ada and now Bram is dead", 2)]
    [InlineData("Ada voted for Bram and now Bram is dead", 2)]
    [InlineData("Bram với Ada vote Tib hôm qua. Giờ Bram chết rồi!", 3)]
    [InlineData("Bramกับ Ada โหวตTib เมื่อวาน ตอนนี้Bramตายแล้ว", 3)]
    [InlineData("it can be Tib as well, Ada. he blamed Bram", 3)]
    [InlineData("Ada ơi, cũng có thể là Tib mà", 3)]
    public void Blame_falls_on_the_living(string line, int blamed)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        seats[1].Alive = false;
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.Suspects, blamed), (talk.Understand(line, 0, Ear, [1, 2, 3]) is var remark ? remark.Topic : default, remark.Seat));
    }

    [Theory]
    [InlineData("Bram, what is your role? Old Odo, what is yours?", Question.OwnRole, Question.OwnRole)]
    [InlineData("Bram, what do you say? And Odo, whom do you suspect?", Question.Suspect, Question.Suspect)]
    [InlineData("bram who are you? and you, odo?", Question.OwnRole, Question.OwnRole)]
    [InlineData("Bram who do you suspect, and Odo what is your role", Question.Suspect, Question.OwnRole)]
    [InlineData("What did you see, Bram? And who are you, Old Odo?", Question.Seen, Question.OwnRole)]
    [InlineData("Bram, vai của bạn là gì? Còn Odo, bạn nghi ai?", Question.OwnRole, Question.Suspect)]
    [InlineData("Bram เธอสงสัยใคร แล้ว Old Odo เธอเป็นใคร", Question.Suspect, Question.OwnRole)]
    [InlineData("what's your role Bram? and yours Odo?", Question.OwnRole, Question.OwnRole)]
    [InlineData("Bram, did you sleep well? And Odo?", Question.Health, Question.Health)]
    [InlineData("2, who are you? 3, and you?", Question.OwnRole, Question.OwnRole)]
    [InlineData("2, what do you think about 4? and 3, what's your role?", Question.Opinion, Question.OwnRole)]
    [InlineData("thank you, Bram! Odo, what about you?", Question.None, Question.Suspect)]
    [InlineData("Bram, who is it, Odo or Tib?", Question.WhichToDoubt, null)]
    [InlineData("Bram, do you trust Odo?", Question.Opinion, null)]
    public void Each_of_two_is_asked_his_own_question(string line, object first, object? second)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Old Odo", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var heard = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>()).Understand(line, 0, Ear, [1, 2, 3]);
        Assert.Equal((1, first, second is null ? -1 : 2, second), (heard.To, heard.Question, heard.Next?.To ?? -1, heard.Next?.Question));
    }

    [Theory]
    [InlineData("Bram, Ada, Tib: Mira is a wolf. Let's all vote him.", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram, Ada: Mira is a wolf. Let's all vote him.", Topic.CallsForVote, 4, "1 2")]
    [InlineData("Bram, Ada, Tib: shall we vote Mira?", Topic.Asks, 4, "1 2 3")]
    [InlineData("Bram, Ada, Tib, vote Mira with me!", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("hey Bram, Ada and Tib! Mira lies", Topic.Suspects, 4, "1 2 3")]
    [InlineData("2, 3 and 4: vote 5", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("If I am wrong, you can vote me out tomorrow. Bram, Ada, Tib: number 5, please!", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram, Ada: any thoughts on number 5, please?", Topic.Asks, 4, "1 2")]
    [InlineData("2 3 4 6 vote 5 with me", Topic.CallsForVote, 4, "1 2 3 5")]
    [InlineData("Bram, Ada, Tib, Mira is a wolf", Topic.Suspects, 4, "1 2 3")]
    [InlineData("Mira howled! Bram, Ada, Tib: let's vote Mira", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram, Ada, Tib, Odo: who do you suspect?", Topic.Asks, 1, "1 2 3 5")]
    [InlineData("Bram, Ada and Tib, do you trust Mira?", Topic.Asks, 4, "1 2 3")]
    [InlineData("who do you suspect, Bram, Ada and Tib?", Topic.Asks, 1, "1 2 3")]
    [InlineData("Mira is a wolf, Bram, Ada, Tib!", Topic.Suspects, 4, "1 2 3")]
    [InlineData("shall we vote for Mira, Bram, Ada, Tib?", Topic.Asks, 4, "1 2 3")]
    [InlineData("Bram, Ada, Tib ơi, Mira là sói, vote Mira đi", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram, Ada và Tib: bạn có tin Mira không?", Topic.Asks, 4, "1 2 3")]
    [InlineData("vote Mira với mình đi, Bram, Ada, Tib!", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram Ada Tib โหวต Mira กัน", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram, Ada และ Tib: Mira เป็นหมาป่า", Topic.Suspects, 4, "1 2 3")]
    [InlineData("Bram, Ada, Tib, are you all villagers?", Topic.Asks, 1, "1 2 3")]
    [InlineData("Bram, Ada, Tib, one of you is the Witch. Who is it?", Topic.Asks, 1, "1 2 3")]
    [InlineData("let's all take number 5 today, Bram, Ada and Tib wanted her yesterday", Topic.CallsForVote, 4, "1 2 3")]
    [InlineData("Bram or Ada is the last wolf, the other is the Seer. Speak now!", Topic.Asks, 1, "1 2")]
    [InlineData("Bram, Ada, Tib vote Mira every day", Topic.Suspects, 1, "")]
    [InlineData("Bram, Ada, Tib are wolves", Topic.Suspects, 1, "")]
    [InlineData("Bram, Ada, Tib: all wolves", Topic.Suspects, 1, "")]
    [InlineData("my suspects: Bram, Ada, Tib", Topic.Suspects, 1, "")]
    [InlineData("Bram, Ada, Tib là sói", Topic.Suspects, 1, "")]
    [InlineData("Bram Ada Tib เป็นหมาป่า", Topic.Suspects, 1, "")]
    [InlineData("gg Bram and Ada", Topic.Praises, 1, "1 2")]
    [InlineData("Now we have two Seers, Mira and Odo. One of you lies! I believe Odo.", Topic.Suspects, 4, "")]
    [InlineData("Odo and Mira both claim Seer, and I don't trust Mira", Topic.Suspects, 4, "")]
    public void What_is_said_to_several_is_about_whom_it_names(string line, object topic, int seat, string called)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira", "Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var heard = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>()).Understand(line, 0, Ear, [1, 2, 3, 4, 5]);
        Assert.Equal((topic, seat, called), (heard.Topic, heard.Seat, heard.AlsoTo.Count > 0 ? string.Join(' ', heard.AlsoTo.Prepend(heard.To)) : ""));
        Assert.DoesNotContain(heard.Also, said => called.Length > 0 && said is { IsAccusation: true, Seat: not 4 });
    }

    [Theory]
    [InlineData("who votes 5 with me and Bram?")]
    [InlineData("who agrees with me that we should vote Mira?")]
    [InlineData("I vote Mira, who is in?")]
    [InlineData("ai theo mình vote Mira?")]
    [InlineData("ใครโหวต Mira กับเราบ้าง")]
    public void Who_looks_for_votes_against_somebody_asks_those_who_have_wanted_it_before(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Mira", "Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(3, new Remark(Topic.Suspects, 4), isOpen: true);
        var heard = talk.Understand(line, 0, Ear, [1, 2, 3, 4, 5]);
        Assert.Equal((Topic.CallsForVote, 4, 3), (heard.Topic, heard.Seat, heard.To));
        Assert.DoesNotContain(4, heard.AlsoTo);
    }

    [Theory]
    [InlineData("Bram, you got me killed!", Question.Why)]
    [InlineData("it was your fault Bram", Question.Why)]
    [InlineData("Bram, you were the wolf all along", Question.Guilt)]
    [InlineData("go Ada! She has got it", Question.Side)]
    [InlineData("Ada is the last one, right?", Question.Opinion)]
    public void The_dead_ask_why_of_whoever_has_brought_it_about_and_cheer_for_the_living(string line, object question)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Alive = seat > 1 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        var remark = talk.Understand(line, 0, Ear, [1]);
        Assert.Equal((question, question is Question.Why, 1), (remark.Question, remark.IsAboutAsker, remark.To));
    }

    [Theory]
    [InlineData("Bram, you sneaky wolf! I protected you twice!")]
    [InlineData("Bram, đồ sói gian xảo! Mình đã bảo vệ bạn hai lần!")]
    [InlineData("Bram เจ้าหมาป่าตัวแสบ! เราเชื่อเธอมาตลอด")]
    public void A_dead_killer_takes_it_as_praise_that_he_has_fooled_somebody(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, seat == 1 ? RoleCode.Zazovuda : RoleCode.Villager) { Alive = seat > 1 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.Praises, 1), talk.Understand(line, 0, Ear, [1]) is var remark ? (remark.Topic, remark.To) : default);
    }

    [Theory]
    [InlineData("Bram, did you choose me last night?", DeathCause.VillagersHang, Question.Power)]
    [InlineData("Bram, did you poison me?", DeathCause.WitchKill, Question.Power)]
    [InlineData("Bram, did you poison me?", DeathCause.VillagersHang, Question.Killers)]
    [InlineData("Bram, why did you choose me?", DeathCause.VillagersHang, Question.Why)]
    [InlineData("hello Bram, who bit you? It was me, sorry!", DeathCause.VillagersHang, Topic.Apologises)]
    public void The_dead_ask_each_other_for_their_choices(string line, object cause, object question)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Alive = seat > 1, Cause = seat == 0 ? (DeathCause)cause : DeathCause.Unknown })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((question, 1), talk.Understand(line, 0, Ear, [1]) is var remark ? (remark.Topic == Topic.Asks ? remark.Question : (object)remark.Topic, remark.To) : default);
    }

    /// <summary>Ada was voted out.</summary>
    [Theory]
    [InlineData("amazing detective work, guys", RoleCode.Villager, Topic.Insults)]
    [InlineData("wow, so helpful", RoleCode.Villager, Topic.Insults)]
    [InlineData("great job everyone!", RoleCode.Villager, Topic.Insults)]
    [InlineData("great job everyone!", RoleCode.Zazovuda, Topic.Praises)]
    [InlineData("Bram, great job!", RoleCode.Villager, Topic.Praises)]
    public void A_village_that_has_voted_out_its_own_is_only_praised_in_mockery(string line, object card, object topic)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, seat == 2 ? (RoleCode)card : RoleCode.Villager))];
        (seats[2].Alive, seats[2].Cause) = (false, DeathCause.VillagersHang);
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.HearOfDeath(2);
        Assert.Equal(topic, talk.Understand(line, 0, Ear, [1, 3]).Topic);
    }

    [Theory]
    [InlineData("do you trust him?", 3)]
    [InlineData("he is a wolf", 3)]
    [InlineData("was he the Seer?", 1)]
    public void He_is_nobody_dead_in_what_only_fits_the_living(string line, int seat)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Gender = seat % 2 == 0 ? "Female" : "Male", Alive = seat != 1 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(0, talk.Understand("poor Bram", 0, Ear, [2, 3]), isOpen: true, "poor Bram");
        talk.Note(2, new Remark(Topic.Suspects, 3), isOpen: true, "It's Tib.");
        Assert.Equal(seat, talk.Understand(line, 0, Ear, [2, 3]).Seat);
    }

    [Fact]
    public void He_is_whoever_has_just_accused_the_speaker()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Gender = seat % 2 == 0 ? "Female" : "Male", Alive = seat < 3 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.HearOfDeath(3);
        talk.Note(2, new Remark(Topic.SmallTalk, 3), isOpen: true, "Poor Tib.");
        talk.Note(1, new Remark(Topic.Found, 0, RoleCode.Zazovuda), isOpen: true, "I looked at Hanna.");
        Assert.Equal(1, talk.Understand("why would he say that", 0, Ear, [1, 2]).Seat);
    }

    [Fact]
    public void He_may_be_somebody_who_is_called_without_his_title()
    {
        Seat[] seats = [.. new[] { "Hanna", "Kit", "Nell", "Old Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Gender = seat % 2 == 0 ? "Female" : "Male", Alive = seat < 3 })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(2, new Remark(Topic.Suspects, 1), isOpen: true, "It's Kit.");
        talk.Note(1, new Remark(Topic.Suspects, 2), isOpen: true, "It's Nell.");
        Assert.Equal(3, talk.Understand("Poor Odo! He only wanted to dig his potatoes.", 0, Ear, [1, 2]).Seat);
    }

    [Theory]
    [InlineData("I vote with Ada", Topic.CallsForVote, 3)]
    [InlineData("ok, i go with 3 today", Topic.CallsForVote, 3)]
    [InlineData("Ada, I'm voting with you", Topic.CallsForVote, 3)]
    [InlineData("same vote as Ada", Topic.CallsForVote, 3)]
    [InlineData("mình vote theo Ada", Topic.CallsForVote, 3)]
    [InlineData("โหวตเหมือน Ada เลย", Topic.CallsForVote, 3)]
    [InlineData("I vote with Bram", Topic.Trusts, 1)]
    [InlineData("I go with Tib", Topic.CallsForVote, 3)]
    [InlineData("Bram says it's Odo, Ada says it's Tib. I'm with Bram", Topic.CallsForVote, 4)]
    [InlineData("one of them lies. i go with the one who spoke first", Topic.CallsForVote, 3)]
    [InlineData("I trust the one who claimed last", Topic.Trusts, 3)]
    [InlineData("the last one who spoke is suspicious", Topic.Suspects, 4)]
    [InlineData("I looked at 3, he's good", Topic.Found, 2)]
    public void Who_votes_along_with_somebody_is_against_the_same_one(string line, object topic, int seat)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib", "Odo" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Gender = seat is 0 or 2 ? "Female" : "Male" })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(2, new Remark(Topic.Claims, Role: RoleCode.Seer), isOpen: true, "I'm the Seer!");
        talk.Note(3, new Remark(Topic.Claims, Role: RoleCode.Seer), isOpen: true, "No, I am!");
        talk.Note(2, new Remark(Topic.Suspects, 3), isOpen: true, "It's Tib.");
        talk.Note(4, new Remark(Topic.Suspects, 3), isOpen: true, "He's lying!");
        Assert.Equal((topic, seat), (talk.Understand(line, 0, Ear, [1, 2, 3, 4]) is var remark ? remark.Topic : default, remark.Seat));
    }

    [Fact]
    public void Who_asks_for_support_means_the_one_with_whom_he_talks()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(2, new Remark(Topic.Suspects, 1), isOpen: true, "It's Bram.");
        talk.Note(0, talk.Understand("hello Bram", 0, Ear, [1, 2, 3]), isOpen: true, "hello Bram");
        talk.Note(1, new Remark(Topic.SmallTalk), isOpen: true, "Hi!");
        Assert.Equal((Question.Opinion, 0, 1), (talk.Understand("are you with me", 0, Ear, [1, 2, 3]) is var remark ? remark.Question : default, remark.Seat, remark.To));
    }

    [Fact]
    public void A_countdown_accuses_nobody()
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.CallsForVote, 3), Say("4", 0));
        Assert.Equal((Topic.SmallTalk, -1), Say("3", 1));
        Assert.Equal(-1, talk.LastAccused(0));
        Assert.Equal((Topic.SmallTalk, -1), Say("2", 6));

        // but who thinks again takes his time
        Assert.Equal((Topic.CallsForVote, 3), Say("4", 20));
        Assert.Equal((Topic.CallsForVote, 2), Say("3", 26));

        (Topic, int) Say(string line, int second)
        {
            var remark = talk.Understand(line, 0, Ear, [1, 2, 3], isVote: true, time: TimeSpan.FromSeconds(second));
            talk.Note(0, remark, isOpen: true, line);
            return (remark.Topic, remark.Seat);
        }
    }

    [Theory]
    [InlineData("I don't believe you")]
    [InlineData("không tin")]
    [InlineData("ไม่เชื่อ")]
    public void A_jailer_who_doubts_his_prisoner_speaks_to_him(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        talk.Note(3, new Remark(Topic.SmallTalk), isOpen: true, "Good night!");
        Assert.Equal((Topic.Suspects, 1, 1), (talk.Understand(line, 0, Ear, [1], isOpen: false) is var remark ? remark.Topic : default, remark.Seat, remark.To));
    }

    [Theory]
    [InlineData("Bram, do you know why they wanted to bite you?")]
    [InlineData("Bram, why did the wolves attack you?")]
    [InlineData("Bram, sao sói muốn cắn bạn?")]
    [InlineData("Bram ทำไมหมาป่าอยากกัดเธอ")]
    public void Whoever_is_alive_is_neither_dead_nor_accused_when_he_is_asked_why_the_pack_wanted_him(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.Asks, Question.None, 1), (talk.Understand(line, 0, Ear, [1, 2, 3]) is var remark ? remark.Topic : default, remark.Question, remark.To));
    }

    [Theory]
    [InlineData("who's my partner?", Question.Card)]
    [InlineData("ai là sói thứ hai?", Question.Card)]
    [InlineData("ใครเป็นหมาป่าอีกตัว", Question.Card)]
    [InlineData("who joins me?", Question.Vote)]
    [InlineData("ai theo mình?", Question.Vote)]
    [InlineData("I can't bite?", Question.Help)]
    [InlineData("we are two, right?", Question.Card)]
    [InlineData("is Ada the Seer?", Question.WhoHasRole)]
    [InlineData("and if Ada is protected?", Question.Plan)]
    public void Among_the_pack_questions_are_about_the_hunt(string line, object question)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, seat is 0 or 3 ? RoleCode.Zazovuda : RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal(((Question)question, -1), (talk.Understand(line, 0, Ear, [3], isOpen: false) is var remark ? remark.Question : default, remark.Seat));
    }

    [Theory]
    [InlineData("where am I?", true)]
    [InlineData("whom did you lock up?", true)]
    [InlineData("whom did you lock up yesterday?", false)]
    [InlineData("sao lại nhốt mình?", true)]
    [InlineData("ทำไมขังเรา", true)]
    public void Only_a_prisoner_who_wonders_at_his_cell_is_told_of_it(string line, bool wonders)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.NotEqual(Question.Cell, talk.Understand(line, 0, Ear, [1], isOpen: false).Question);
        seats[0].JailedBy = 1;
        Assert.Equal((wonders, 1), (talk.Understand(line, 0, Ear, [1], isOpen: false) is { Question: Question.Cell }, talk.Understand(line, 0, Ear, [1], isOpen: false).To));
    }

    [Theory]
    [InlineData("yes! Bram! do it", 1)]
    [InlineData("Bram knows too much. ready?", 1)]
    [InlineData("Bram or Ada? i prefer Ada", 2)]
    [InlineData("leave Bram for later, he is easy. Ada now", 2)]
    [InlineData("tomorrow i'll defend you. tonight Ada", 2)]
    [InlineData("wait, is Bram the bodyguard? then Ada", 2)]
    [InlineData("let's take Ada. and tomorrow i'll say i was home", 2)]
    [InlineData("Ada tonight. and tomorrow we all vote for Bram, ok?", 2)]
    [InlineData("ok, Ada then. What will you say by day?", 2)]
    [InlineData("if we get Ada, we win!", 2)]
    public void The_pack_hears_whom_a_line_is_after(string line, int prey)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, seat is 0 or 3 ? RoleCode.Zazovuda : RoleCode.Villager))];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Question.None, prey, 3, false), (talk.Understand(line, 0, Ear, [3], isOpen: false) is var remark ? remark.Question : default, remark.Seat, remark.To, remark.IsAboutDay));
    }

    [Theory]
    [InlineData("Ada, why did you bite Bram?", Question.Guilt, 2)]
    [InlineData("Ada ơi, mình với bạn là bạn bè mà, sao lại cắn Bram?", Question.Guilt, 2)]
    [InlineData("Ada, why did they bite Bram?", Question.Why, 1)]
    [InlineData("Ada, why did you bite Bram?", Question.Why, 1, true)]
    public void Who_is_asked_why_he_bit_somebody_is_accused_until_the_match_is_over(string line, object question, int seat, bool isOver = false)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager) { Alive = seat != 1, Result = isOver ? WinningStatus.Winner : WinningStatus.Unknown })];
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((question, seat, 2), (talk.Understand(line, 0, Ear, [2, 3]) is var remark ? remark.Question : default, remark.Seat, remark.To));
    }

    [Theory]
    [InlineData("Bram, last words?")]
    [InlineData("Bram?")]
    [InlineData("how are you Bram")]
    [InlineData("Bram who do you suspect")]
    [InlineData("Bram, why did you vote for me?")]
    public void Nobody_answers_in_place_of_the_dead(string line)
    {
        Seat[] seats = [.. new[] { "Hanna", "Bram the Baker", "Ada", "Tib" }.Select((name, seat) => new Seat(seat, "P" + seat, name, RoleCode.Villager))];
        seats[1].Alive = false;
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), seats, new Random(1), new HashSet<string>());
        Assert.Equal((Topic.Asks, Question.None, 1), (talk.Understand(line, 0, Ear, [2, 3]) is var remark ? remark.Topic : default, remark.Question, remark.Seat));
        Assert.Contains(remark.To, new[] { 2, 3 });
    }

    [Fact]
    public void Nobody_waits_for_words_that_were_never_said()
    {
        var talk = new Conversation(new Phrasebook(Options.DataFolder, "en"), [], new Random(1), new HashSet<string>());
        var turns = Enumerable.Range(0, 9).Select(_ => talk.TakeTurn(TimeSpan.Zero, 3, atOnce: false, (Stage.Night, 1)).TotalSeconds).ToArray();
        Assert.Equal([0, 3, 6, 9, 12, 15, 18, 21, 24], turns);
        var dawn = TimeSpan.FromSeconds(10);
        Assert.Equal(dawn, talk.TakeTurn(dawn, 3, atOnce: false, (Stage.Day, 1)));

        // what the dead say among themselves lets nobody cut in among the living
        talk.TakeTurn(dawn, 3, atOnce: false, (Stage.Waiting, 0));
        Assert.Equal(dawn + TimeSpan.FromSeconds(3), talk.TakeTurn(dawn, 3, atOnce: false, (Stage.Day, 1)));
    }

    [Fact]
    public void Words_stay_in_the_room_where_they_are_spoken()
    {
        RoleCode[] cards = [RoleCode.Zazovuda, RoleCode.Jailer, RoleCode.Medium, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Hunter];
        var people = Enumerable.Range(0, cards.Length).Select(seat => new Participant(new PlayerCard("P" + seat, "P" + seat, 1, 0, 0, "EN", "", "", "", "Male"))).ToArray();
        var match = new Match(new MatchPlan("m", "TextMatch", people, cards, new Tempo(Quick: false, Text: true), new Phrasebook(Options.DataFolder, "en"), Ear), new Random(1));
        var heard = new List<(int Seat, InGameChatMessageData Line)>();
        foreach (var seat in match.Seats)
        {
            match.StreamOf(seat).Sent += packet =>
            {
                if (packet.Packet is InGameChatMessageData line)
                    heard.Add((seat.Index, line));
            };
        }

        match.Open();
        match.Seats.ToList().ForEach(match.Ready);
        Until(Stage.Night);
        Assert.Equal("0 5", Hears(0));
        Assert.Equal("", Hears(3));
        Assert.Equal("", Hears(2));
        match.PackVote(match.Seats[0], 4);

        // the spirits greet whoever has just come to them
        Until(Stage.EndNight);
        Assert.Equal("2 4", Hears(2));
        Assert.Equal("0 5", Hears(0));

        Until(Stage.Day);
        Assert.Equal("0 1 2 3 4 5 6 7 8", Hears(3));
        Assert.Equal("4", Hears(4));

        // what was written at the last moment of the night is still for the dead, but no longer for the pack
        Assert.Null(SayTo(4, VoiceChannel.Hell));
        Assert.Equal([4], heard.Select(ear => ear.Seat));
        Assert.NotNull(SayTo(0, VoiceChannel.Zazovudas));
        match.Cast(match.Seats[1], new Cast(AbilityCode.JailerJail, 5));

        Until(Stage.Night);
        Assert.Equal("1 5", Hears(1));
        Assert.Equal([1, -1], heard.Select(ear => ear.Line.SeatIdx));
        Assert.NotNull(match.ShowEmoji(match.Seats[1], "EmojiCool"));
        Assert.Equal("1 5", Hears(5));
        Assert.Equal([5, 5], heard.Select(ear => ear.Line.SeatIdx));
        Assert.Equal("0", Hears(0));
        Assert.Equal("2 4", Hears(2));
        Assert.Equal("2 4", Hears(4));

        // whom the last shot of the dead will hit still talks with the village until it falls
        match.Cast(match.Seats[8], new Cast(AbilityCode.HunterChooseTarget, 7));
        Until(Stage.Voting);
        match.Seats.Where(seat => seat.Alive && seat.Index != 8).ToList().ForEach(seat => match.Vote(seat, 8));
        Until(Stage.EndVoting);
        Assert.Equal("0 1 2 3 4 5 6 7 8", Hears(7));
        Assert.Equal("4 8", Hears(8));
        match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(match.Tempo.Wave));
        Assert.Equal("4 7 8", Hears(7));

        string? SayTo(int seat, VoiceChannel channel)
        {
            heard.Clear();
            return Requests.Run(match, match.Seats[seat], ClientOpCode.ActionSendMessage, new Dictionary<string, object?> { ["message"] = "hush", ["chanel"] = (int)channel });
        }

        void Until(Stage stage)
        {
            do
            {
                foreach (var seat in match.Seats)
                    match.Ping(seat);
                match.Agenda.RunUntil(match.Agenda.Next!.Value);
            }
            while (match.Referee.Stage != stage);
        }

        string Hears(int speaker)
        {
            heard.Clear();
            match.Say(match.Seats[speaker], "psst");
            return string.Join(' ', heard.Select(ear => ear.Seat));
        }
    }
}

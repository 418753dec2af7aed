/*
 * Ties the name of each match channel to the type that its packets hold. The constants are the
 * keys of one private table, and both the list of channels and the lookup of a type read from it.
 * A new channel therefore needs a constant and a row: without the row it is missing from All, and
 * GetEventDataType answers object instead of failing.
 */
namespace Duskhollow;

public sealed partial class RealtimeServerPortal
{
    /// <summary>The channels of a match, and what their packets hold.</summary>
    public static class EventName
    {
        /// <summary>
        /// The text is what counts, not the constant's name, and the two often differ, as with
        /// THROW_ITEM and "ActionThrowStuff". It is compared letter by letter, so
        /// "updatePublicData" wouldn't be found.
        /// </summary>
        public const string UPDATE_PUBLIC_DATA = "UpdatePublicData";
        public const string UPDATE_PRIVATE_DATA = "UpdatePrivateData";
        public const string UPDATE_ZAZOVUDA_DATA = "UpdateZazovudaData";
        public const string UPDATE_HELL_DATA = "UpdateHellData";
        public const string UPDATE_JAIL_DATA = "UpdateJailData";
        public const string UPDATE_BED_DATA = "UpdateBedData";
        public const string UPDATE_CUPID_DATA = "UpdateCupidData";
        public const string UPDATE_VAMPIRE_DATA = "UpdateVampireData";
        public const string PONG = "Pong";
        public const string SEER_TRUE_SIGN_RESULT = "SeerTrueSignResult";
        public const string SEER_TRUE_SENSE_RESULT = "SeerTrueSenseResult";
        public const string DETECTIVE_INVESTIGATION_RESULT = "DetectiveInvestigateResult";
        public const string BEAST_TAMER_CAST_RESULT = "BeastTamerCastResult";
        /// <summary>
        /// Its packet is a bare number, not an object with fields.
        /// </summary>
        public const string ZAZOVUDA_SHAMAN_TARGET = "VillagerInvestigateZazovudaShamanTarget";
        public const string SANTA_CLAUS_DATA = "SantaClausSendGift";
        public const string SHOW_EMOJI = "ActionShowEmoji";
        public const string SHOW_MESSAGE = "ActionSendMessage";
        public const string THROW_ITEM = "ActionThrowStuff";
        public const string MATCH_REWARD_DATA = "MatchRewardMessage";
        /// <summary>
        /// Its packet is a whole list of PacketSentToPlayer, not a single one.
        /// </summary>
        public const string FETCH_PACKETS_DATA = "FetchPacketSentToMeResponse";
        public const string SERVER_SEND_MESSAGE = "ServerSendMessage";
        public const string UPDATED_LITTLE_GIRL_DATA = "UpdateLittleGirlData";
        public const string UPDATE_BOMBER_DATA = "UpdateBomberData";
        public const string UPDATE_REAPER_DATA = "UpdateReaperData";
        public const string HERO_JOINING = "HeroJoining";
        /// <summary>
        /// Has the same data type as DETECTIVE_INVESTIGATION_RESULT, so the type alone doesn't tell
        /// the two apart; the channel's name must be kept with the packet.
        /// </summary>
        public const string INSPECTOR_INVESTIGATION_RESULT = "InspectorInvestigateResult";

        /// <summary>
        /// Filled once, before its first use, and not changed afterwards. A key written twice here
        /// wouldn't throw: the later row would silently replace the earlier one.
        /// </summary>
        private static readonly Dictionary<string, Type> types = new()
        {
            [UPDATE_PUBLIC_DATA] = typeof(PublicData),
            [UPDATE_PRIVATE_DATA] = typeof(PrivateData),
            [UPDATE_ZAZOVUDA_DATA] = typeof(ZazovudaData),
            [UPDATE_HELL_DATA] = typeof(HellData),
            [UPDATE_JAIL_DATA] = typeof(InJailData),
            [UPDATE_BED_DATA] = typeof(InBedData),
            [UPDATE_CUPID_DATA] = typeof(CupidData),
            [UPDATE_VAMPIRE_DATA] = typeof(VampireData),
            [PONG] = typeof(PongInfo),
            [SEER_TRUE_SIGN_RESULT] = typeof(SeerTrueSignData),
            [SEER_TRUE_SENSE_RESULT] = typeof(SeerTrueSenseData),
            [DETECTIVE_INVESTIGATION_RESULT] = typeof(DetectiveInvestigateData),
            [BEAST_TAMER_CAST_RESULT] = typeof(BeastTamerCastData),
            [ZAZOVUDA_SHAMAN_TARGET] = typeof(int),
            [SANTA_CLAUS_DATA] = typeof(SantaClausData),
            [SHOW_EMOJI] = typeof(EmojiData),
            [SHOW_MESSAGE] = typeof(InGameChatMessageData),
            [THROW_ITEM] = typeof(ThrowItemData),
            [MATCH_REWARD_DATA] = typeof(PlayerMatchReward),
            [FETCH_PACKETS_DATA] = typeof(List<PacketSentToPlayer>),
            [SERVER_SEND_MESSAGE] = typeof(StageEvent),
            [UPDATED_LITTLE_GIRL_DATA] = typeof(LittleGirlData),
            [UPDATE_BOMBER_DATA] = typeof(BomberData),
            [UPDATE_REAPER_DATA] = typeof(ReaperData),
            [HERO_JOINING] = typeof(HeroJoiningData),
            [INSPECTOR_INVESTIGATION_RESULT] = typeof(DetectiveInvestigateData),
        };

        /// <summary>
        /// A view of the table's keys, not a copy. Their order isn't promised, so nothing should
        /// depend on it.
        /// </summary>
        public static IEnumerable<string> All => types.Keys;

        /// <summary>What the packets of a channel hold; anything at all for one that isn't known.</summary>
        public static Type GetEventDataType(string channel) => types.GetValueOrDefault(channel, typeof(object));
    }
}

/*
 * Turns a packet envelope into MessagePack, choosing the form of each value by its runtime type.
 * Serialize hands the envelope to Write, which writes scalars, maps and lists itself and leaves
 * other objects to WriteRecord; that calls Write again for each member, so the two recurse down to
 * the scalars. They share a cache of record members, filled on first use. PlayerStream asks
 * ChannelOf when it numbers a packet, so the channel is settled before any writing starts.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using MessagePack;
using MessagePack.Formatters;

namespace Duskhollow.LocalService;

/// <summary>
/// Writes packets as the clients read them: a record is a map of its members' names, what isn't set is left out,
/// and codes travel as numbers.
/// </summary>
internal sealed class PacketWriter : IMessagePackFormatter<PacketSentToPlayer?>
{
    /// <summary>
    /// The lookup goes by exact runtime type, so a new kind of packet needs a row here or ChannelOf
    /// throws. The array row serves pages: a List of the same packets wouldn't be found.
    /// </summary>
    private static readonly Dictionary<Type, string> Channels = new()
    {
        [typeof(PublicData)] = "UpdatePublicData",
        [typeof(PrivateData)] = "UpdatePrivateData",
        [typeof(ZazovudaData)] = "UpdateZazovudaData",
        [typeof(HellData)] = "UpdateHellData",
        [typeof(InJailData)] = "UpdateJailData",
        [typeof(InBedData)] = "UpdateBedData",
        [typeof(CupidData)] = "UpdateCupidData",
        [typeof(VampireData)] = "UpdateVampireData",
        [typeof(ReaperData)] = "UpdateReaperData",
        [typeof(LittleGirlData)] = "UpdateLittleGirlData",
        [typeof(BomberData)] = "UpdateBomberData",
        [typeof(SeerTrueSignData)] = "SeerTrueSignResult",
        [typeof(SeerTrueSenseData)] = "SeerTrueSenseResult",
        [typeof(DetectiveInvestigateData)] = "DetectiveInvestigateResult",
        [typeof(InspectorInvestigateData)] = "InspectorInvestigateResult",
        [typeof(BeastTamerCastData)] = "BeastTamerCastResult",
        [typeof(ShamanTarget)] = "VillagerInvestigateZazovudaShamanTarget",
        [typeof(SantaClausData)] = "SantaClausSendGift",
        [typeof(EmojiData)] = "ActionShowEmoji",
        [typeof(InGameChatMessageData)] = "ActionSendMessage",
        [typeof(ThrowItemData)] = "ActionThrowStuff",
        [typeof(StageEvent)] = "ServerSendMessage",
        [typeof(PongInfo)] = "Pong",
        [typeof(PlayerMatchReward)] = "MatchRewardMessage",
        [typeof(HeroJoiningData)] = "HeroJoining",
        [typeof(MatchDropped)] = MatchDropped.Channel,
        [typeof(PacketSentToPlayer[])] = "FetchPacketSentToMeResponse",
    };

    private static readonly ConcurrentDictionary<Type, (string Name, PropertyInfo Property)[]> Members = new();

    /// <summary>The channel on which a packet of this kind travels.</summary>
    public static string ChannelOf(object packet) => Channels[packet.GetType()];

    /// <summary>
    /// The options go no further, so a formatter registered for a nested type has no effect here.
    /// </summary>
    public void Serialize(ref MessagePackWriter writer, PacketSentToPlayer? value, MessagePackSerializerOptions options) => Write(ref writer, value);

    public PacketSentToPlayer Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
        throw new MessagePackSerializationException("Clients don't send packets of this kind.");

    private static void Write(ref MessagePackWriter writer, object? value)
    {
        switch (value)
        {
            case null:
                writer.WriteNil();
                break;
            case string text:
                writer.Write(text);
                break;
            case bool flag:
                writer.Write(flag);
                break;
            case int or Enum:
                writer.Write(Convert.ToInt32(value, null));
                break;
            case long number:
                writer.Write(number);
                break;
            case float number:
                writer.Write(number);
                break;
            case ShamanTarget target:
                writer.Write(target.SeatIndex);
                break;
            // Dictionaries are collections too, so this case must stand before the one for lists.
            // A Row of 1 = 4 and 2 = 7 keeps its integer keys, and a null value in a map is
            // written as nil, not left out.
            case IDictionary map:
                writer.WriteMapHeader(map.Count);
                foreach (DictionaryEntry entry in map)
                {
                    Write(ref writer, entry.Key);
                    Write(ref writer, entry.Value);
                }

                break;
            case ICollection list:
                writer.WriteArrayHeader(list.Count);
                foreach (var item in list)
                    Write(ref writer, item);
                break;
            // A scalar type without a case above, such as double, would end up here and be written
            // as a map.
            default:
                WriteRecord(ref writer, value);
                break;
        }
    }

    private static void WriteRecord(ref MessagePackWriter writer, object record)
    {
        // An explicit JSON name wins over camel case: RankPoint becomes rank_point, LsPlayerData
        // becomes lsPlayerData, and Meaning is skipped.
        var members = Members.GetOrAdd(record.GetType(), type =>
        [
            .. type.GetProperties()
                .Where(property => property.GetCustomAttribute<JsonIgnoreAttribute>() is null)
                .Select(property => (
                    property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? JsonNamingPolicy.CamelCase.ConvertName(property.Name),
                    property)),
        ]);
        // Nulls go before the header is written, because it must state the exact number of pairs.
        // Zero, false and empty lists stay: PublicData with only VotingData set becomes a map of
        // one.
        var values = members.Select(member => (member.Name, Value: member.Property.GetValue(record))).Where(member => member.Value is not null).ToArray();
        writer.WriteMapHeader(values.Length);
        foreach (var (name, value) in values)
        {
            writer.Write(name);
            Write(ref writer, value);
        }
    }
}

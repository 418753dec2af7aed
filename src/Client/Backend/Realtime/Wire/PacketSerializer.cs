/*
 * Reads and writes the envelope as a map with three names, where the channel decides as which type
 * the payload is read. Deserialize turns the channel into a type and takes the matching Kind from
 * a cache shared by all instances, and Serialize goes by the payload's runtime type. Options puts
 * this formatter first, then enumerations, then the contractless resolver, which takes what the
 * others leave.
 */
using System.Collections.Concurrent;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

namespace Duskhollow;

/// <summary>Reads and writes packets: the channel says what a packet holds, so it comes first.</summary>
public sealed class PacketSerializer : IMessagePackFormatter<PacketSentToPlayer?>
{
    /// <summary>How everything on the hub is written: records as maps by name, enumerations by name, read by name or number.</summary>
    public static MessagePackSerializerOptions Options { get; } = MessagePackSerializerOptions.Standard
        .WithSecurity(MessagePackSecurity.UntrustedData)
        .WithResolver(CompositeResolver.Create([new PacketSerializer()], [new EnumResolver(), ContractlessStandardResolver.Instance]));

    /// <summary>
    /// Keyed by payload type, so the reflection in Kind.Of isn't repeated for each packet.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Kind> kinds = [];

    public PacketSentToPlayer? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        // Nil leaves before DepthStep, so the depth taken there and given back at the end stays
        // balanced.
        if (reader.TryReadNil())
            return null;
        var envelope = new PacketSentToPlayer();
        options.Security.DepthStep(ref reader);
        // The header counts pairs. Each pass has to consume one name and its value, which is why
        // unknown names are skipped rather than ignored.
        for (var left = reader.ReadMapHeader(); left > 0; left--)
            switch (reader.ReadString())
            {
                case "packetId":
                    envelope.packetId = reader.ReadInt32();
                    break;
                case "targetChannel":
                    envelope.targetChannel = reader.ReadString() ?? "";
                    break;
                case "packet":
                    // Needs targetChannel to be read already; with the payload first, the type
                    // would be looked up for an empty channel. Serialize keeps that order.
                    envelope.packet = kinds.GetOrAdd(RealtimeServerPortal.EventName.GetEventDataType(envelope.targetChannel), Kind.Of).Read(ref reader, options);
                    break;
                default:
                    reader.Skip();
                    break;
            }

        reader.Depth--;
        return envelope;
    }

    public void Serialize(ref MessagePackWriter writer, PacketSentToPlayer? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }

        writer.WriteMapHeader(3);
        writer.Write("packetId");
        writer.Write(value.packetId);
        writer.Write("targetChannel");
        writer.Write(value.targetChannel);
        writer.Write("packet");
        MessagePackSerializer.Serialize(value.packet?.GetType() ?? typeof(object), ref writer, value.packet, options);
    }

    /// <summary>What packets of one kind hold. The library could read it by its type, too, but would compile a dozen methods for each.</summary>
    private abstract class Kind
    {
        public static Kind Of(Type type) => (Kind)Activator.CreateInstance(typeof(Kind<>).MakeGenericType(type))!;

        public abstract object? Read(ref MessagePackReader reader, MessagePackSerializerOptions options);
    }

    private sealed class Kind<T> : Kind
    {
        public override object? Read(ref MessagePackReader reader, MessagePackSerializerOptions options) => MessagePackSerializer.Deserialize<T>(ref reader, options);
    }

    private sealed class EnumResolver : IFormatterResolver
    {
        private readonly ConcurrentDictionary<Type, object?> formatters = [];

        /// <summary>
        /// Null for a type that is no enumeration is cached as well, and makes the composite
        /// resolver ask the next one.
        /// </summary>
        public IMessagePackFormatter<T>? GetFormatter<T>() => (IMessagePackFormatter<T>?)formatters.GetOrAdd(
            typeof(T), static type => type.IsEnum ? Activator.CreateInstance(typeof(EnumFormatter<>).MakeGenericType(type)) : null);
    }

    private sealed class EnumFormatter<T> : IMessagePackFormatter<T>
        where T : struct, Enum
    {
        /// <summary>
        /// For PlayerPublic, the number 6 and the text "isalive" both give IsAlive. An unknown name
        /// becomes the zero value instead of an error, and a number is taken over even when no
        /// member has it.
        /// </summary>
        public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
            reader.NextMessagePackType == MessagePackType.String
                ? Enum.TryParse<T>(reader.ReadString(), true, out var named) ? named : default
                : (T)Enum.ToObject(typeof(T), reader.ReadInt32());

        /// <summary>
        /// A value without a name is written as its digits in text, which TryParse reads back.
        /// </summary>
        public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options) => writer.Write(value.ToString());
    }
}

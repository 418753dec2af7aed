/*
 * Reads the client's compiled assembly and its debug symbols, and fails when code uses a higher
 * floor or when two features hold fields of each other's types. CompiledCode.Read first maps
 * methods and types to source files, then walks fields, base types, signatures and method bodies
 * and collects what it finds in Uses and Fields. Named reduces a signature to the client's own
 * types in it. Both tests query the same static result and judge by the first folders of a path,
 * so moving a file can change the outcome.
 */
using System.Collections.Immutable;
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Duskhollow.Client.Tests;

/// <summary>Keeps the order of the client's code: five floors, each of which uses only those below it. Constants and <c>nameof</c> leave no trace in compiled code, so they aren't seen.</summary>
public sealed class FloorTests
{
    /// <summary>
    /// The index in this array is the height of a floor. The field must stand above client: static
    /// fields are set in textual order, and reading the client already calls Floor, which searches
    /// this array.
    /// </summary>
    private static readonly string[] floors = ["Core", "Presentation", "Backend", "Features", "Start"];
    private static readonly CompiledCode client = CompiledCode.Read(typeof(Platform).Assembly.Location, "src/Client/");

    [Fact]
    public void A_floor_uses_only_those_below_it()
    {
        // A use is wrong when the using file has the smaller index: Core (0) using Features (3) is
        // listed, Features using Core or Features isn't.
        var wrong = client.Uses
            .Where(use => Floor(use.File) < Floor(use.UsedFile))
            .Select(use => $"{use.File}:{use.Line} uses {use.What} of {use.UsedFile}")
            .Distinct().Order().ToList();

        // Without any uses the next check would pass, so this one first proves that there was
        // something to judge.
        Assert.True(client.Uses.Count > 10_000, "The compiled client was not read.");
        Assert.True(wrong.Count == 0, $"A floor may only use those below it ({string.Join(" < ", floors)}):\n{string.Join('\n', wrong)}");
    }

    [Fact]
    public void Of_two_features_only_one_holds_parts_of_the_other()
    {
        // managers are there to be reached by others
        var managers = client.Uses.Where(static use => use.File == "Start/FirstScene.cs").Select(static use => use.What).ToHashSet();
        // Groups the fields by the pair of holding and held feature. Managers are matched by
        // simple type name; fields within one feature, or with an end outside the features, drop
        // out.
        var holds = client.Fields
            .Where(field => !managers.Contains(field.Held))
            .Select(field => (Holder: Feature(field.File), Held: Feature(field.HeldFile), Field: $"{field.Name} in {field.File}"))
            .Where(field => field.Holder is not null && field.Held is not null && field.Holder != field.Held)
            .ToLookup(field => (field.Holder, field.Held), field => field.Field);
        // A mutual pair is in the lookup under both orders. The ordinal comparison keeps one of
        // them, so Chat and Shop would be reported once, with the fields of both directions.
        var mutual = holds
            .Where(pair => string.CompareOrdinal(pair.Key.Holder, pair.Key.Held) < 0 && holds.Contains((pair.Key.Held, pair.Key.Holder)))
            .Select(pair => $"{pair.Key.Holder} and {pair.Key.Held}:\n  {string.Join("\n  ", pair.Concat(holds[(pair.Key.Held, pair.Key.Holder)]).Distinct())}")
            .ToList();

        Assert.True(mutual.Count == 0, $"Features that are built into each other. Let one of them use a manager, a signal or a popup:\n{string.Join('\n', mutual)}");
    }

    /// <summary>
    /// A file whose first folder isn't listed gets -1 and so lies below Core: every floor may use
    /// it, but it may use none of them.
    /// </summary>
    private static int Floor(string file) => Array.IndexOf(floors, file.Split('/')[0]);

    /// <summary>
    /// The pattern needs a folder below Features: "Features/Shop/Cart.cs" gives "Shop", while
    /// "Features/Common.cs" has only two segments and gives null.
    /// </summary>
    private static string? Feature(string file) => file.Split('/') is ["Features", var feature, _, ..] ? feature : null;

    /// <summary>One place in the code, and the own type or member that it names.</summary>
    private sealed record Use(string File, int Line, string What, string UsedFile);

    /// <summary>A field, the file of its class, and the own type that it holds.</summary>
    private sealed record Part(string File, string Name, string Held, string HeldFile);

    /// <summary>What the compiled code and its debug symbols tell: which file uses what of which other file.</summary>
    private sealed class CompiledCode
    {
        // lists the documents of types that have no code, such as enums and interfaces
        private static readonly Guid typeDocuments = new("932E74BC-DBA9-4478-8D46-0F32A7BAB3D3");
        /// <summary>
        /// The value of a two-byte instruction is a negative short, so it is cast to ushort: ceq is
        /// -511 and gets the key 0xFE01, which is how ReadMethod puts its two bytes together.
        /// </summary>
        private static readonly Dictionary<int, OpCode> opCodes = typeof(OpCodes).GetFields()
            .Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => (int)(ushort)code.Value);

        private readonly PEReader program;
        private readonly MetadataReader types;
        private readonly MetadataReader symbols;
        private readonly string folder;
        /// <summary>
        /// Holds only methods with a visible line in a client source file; those without one are
        /// neither read nor counted as members.
        /// </summary>
        private readonly Dictionary<MethodDefinitionHandle, (string File, int Line)> methods = [];
        /// <summary>
        /// Also decides which types are the client's own: a type that is missing here yields no use
        /// and no part.
        /// </summary>
        private readonly Dictionary<TypeDefinitionHandle, string> files = [];

        private CompiledCode(PEReader program, MetadataReader symbols, string folder)
        {
            this.program = program;
            this.symbols = symbols;
            this.folder = folder;
            types = program.GetMetadataReader();
        }

        public List<Use> Uses { get; } = [];

        public List<Part> Fields { get; } = [];

        /// <summary>
        /// FindFiles must run before any ReadType, since uses are only noted for types that already
        /// have a file. Both readers are closed on return; Uses and Fields stay usable because they
        /// hold just strings and line numbers.
        /// </summary>
        public static CompiledCode Read(string assembly, string folder)
        {
            using var program = new PEReader(File.OpenRead(assembly));
            using var symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(Path.ChangeExtension(assembly, "pdb")));
            var code = new CompiledCode(program, symbols.GetMetadataReader(), folder);
            code.FindFiles();
            foreach (var type in code.types.TypeDefinitions)
                code.ReadType(type);
            return code;
        }

        private void FindFiles()
        {
            foreach (var handle in types.MethodDefinitions)
            {
                var points = symbols.GetMethodDebugInformation(handle.ToDebugInformationHandle()).GetSequencePoints();
                // Sequence points are structs, so a method without a visible one gives a default
                // whose Document is nil, which the next line sorts out.
                var first = points.FirstOrDefault(static point => !point.IsHidden);
                if (!first.Document.IsNil && FileOf(first.Document) is { } file)
                    methods[handle] = (file, first.StartLine);
            }

            foreach (var handle in types.TypeDefinitions)
            {
                // A type with parts in several files belongs to the lowest floor among them: with
                // parts in Core and Features it counts as Core. If there are no candidates, MinBy
                // gives null and the type is left out.
                var candidates = types.GetTypeDefinition(handle).GetMethods().Where(methods.ContainsKey).Select(method => methods[method].File).Concat(Documents(handle));
                if (candidates.MinBy(Floor) is { } lowest)
                    files[handle] = lowest;
            }
        }

        private IEnumerable<string> Documents(TypeDefinitionHandle type)
        {
            foreach (var handle in symbols.GetCustomDebugInformation(type))
            {
                var information = symbols.GetCustomDebugInformation(handle);
                if (symbols.GetGuid(information.Kind) != typeDocuments)
                    continue;
                // The blob is a row of document numbers in compressed form, which vary in width,
                // so the loop goes by the bytes that remain.
                var list = symbols.GetBlobReader(information.Value);
                while (list.RemainingBytes > 0)
                    if (FileOf(MetadataTokens.DocumentHandle(list.ReadCompressedInteger())) is { } file)
                        yield return file;
            }
        }

        /// <summary>
        /// Cuts a path down to the part below the client's folder, so
        /// "C:\work\src\Client\Core\A.cs" becomes "Core/A.cs". Files outside that folder or under
        /// obj give null and count for nothing.
        /// </summary>
        private string? FileOf(DocumentHandle document)
        {
            var path = symbols.GetString(symbols.GetDocument(document).Name).Replace('\\', '/');
            var start = path.LastIndexOf(folder, StringComparison.Ordinal);
            return start < 0 || path.Contains("/obj/", StringComparison.Ordinal) ? null : path[(start + folder.Length)..];
        }

        private void ReadType(TypeDefinitionHandle handle)
        {
            var type = types.GetTypeDefinition(handle);

            // what the compiler makes of a method isn't a part of anything
            if (files.TryGetValue(handle, out var home) && !Name(handle).StartsWith('<'))
            {
                // One field can give several parts: a Dictionary<Foo, Bar> holds both Foo and Bar.
                foreach (var field in type.GetFields().Select(types.GetFieldDefinition))
                    foreach (var part in field.DecodeSignature(new Named(types), null))
                        if (files.TryGetValue(part, out var used))
                            Fields.Add(new Part(home, $"{Name(handle)}.{types.GetString(field.Name)}", Name(part), used));
                foreach (var above in type.GetInterfaceImplementations().Select(one => types.GetInterfaceImplementation(one).Interface).Append(type.BaseType))
                    Note((home, 1), above);
            }

            // Abstract methods have no code and hence no place, so ReadMethod only gets methods
            // with a body.
            foreach (var method in type.GetMethods())
                if (methods.TryGetValue(method, out var place))
                    ReadMethod(method, place);
        }

        private void ReadMethod(MethodDefinitionHandle handle, (string, int) place)
        {
            var method = types.GetMethodDefinition(handle);
            Note(place, method.DecodeSignature(new Named(types), null));
            var body = program.GetMethodBody(method.RelativeVirtualAddress);
            // The points come in order of offset. The loop below takes each one that the reader
            // has reached, so an instruction belongs to the last visible line at or before it.
            var points = new Queue<SequencePoint>(symbols.GetMethodDebugInformation(handle.ToDebugInformationHandle()).GetSequencePoints().Where(static point => !point.IsHidden));
            if (!body.LocalSignature.IsNil)
                foreach (var local in types.GetStandaloneSignature(body.LocalSignature).DecodeLocalSignature(new Named(types), null))
                    Note(place, local);
            var code = body.GetILReader();
            while (code.RemainingBytes > 0)
            {
                // what a constructor sets may stand in several files
                while (points.TryPeek(out var next) && next.Offset <= code.Offset)
                    if (FileOf(points.Dequeue().Document) is { } file)
                        place = (file, next.StartLine);
                // 0xFE announces a two-byte instruction: 0xFE followed by 0x01 becomes 0xFE01.
                var value = (int)code.ReadByte();
                if (value == 0xFE)
                    value = 0xFE00 | code.ReadByte();
                // Each operand must be passed over with its exact size, or the next byte read as
                // an instruction would be the middle of an operand.
                switch (opCodes[value].OperandType)
                {
                    case OperandType.InlineNone:
                        break;
                    case OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar:
                        code.Offset++;
                        break;
                    case OperandType.InlineVar:
                        code.Offset += 2;
                        break;
                    case OperandType.InlineI8 or OperandType.InlineR:
                        code.Offset += 8;
                        break;
                    case OperandType.InlineSwitch:
                        // The number of targets comes first, then four bytes for each: three
                        // targets take 4 + 12 bytes.
                        var targets = code.ReadInt32();
                        code.Offset += 4 * targets;
                        break;
                    case OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType:
                        // These four-byte operands are metadata tokens, the only ones in a body
                        // that can name a type or member of the client.
                        Note(place, MetadataTokens.EntityHandle(code.ReadInt32()));
                        break;
                    default:
                        // What is left, such as long branches, 32-bit numbers and strings, takes
                        // four bytes.
                        code.Offset += 4;
                        break;
                }
            }
        }

        private void Note((string, int) place, MethodSignature<ImmutableArray<TypeDefinitionHandle>> signature)
        {
            Note(place, signature.ReturnType);
            foreach (var parameter in signature.ParameterTypes)
                Note(place, parameter);
        }

        private void Note((string, int) place, IEnumerable<TypeDefinitionHandle> used)
        {
            foreach (var type in used)
                Note(place, type);
        }

        /// <summary>
        /// The other overloads end here, and this one calls itself until it reaches a type or
        /// method with a known file. References to types of other assemblies match no case and are
        /// dropped.
        /// </summary>
        private void Note((string File, int Line) place, EntityHandle used)
        {
            if (used.IsNil)
                return;
            switch (used.Kind)
            {
                case HandleKind.TypeDefinition when files.TryGetValue((TypeDefinitionHandle)used, out var file):
                    Uses.Add(new Use(place.File, place.Line, Name((TypeDefinitionHandle)used), file));
                    break;
                case HandleKind.TypeSpecification:
                    Note(place, types.GetTypeSpecification((TypeSpecificationHandle)used).DecodeSignature(new Named(types), null));
                    break;

                // a member counts where it stands: a class may have parts on several floors
                case HandleKind.MethodDefinition:
                    var method = types.GetMethodDefinition((MethodDefinitionHandle)used);
                    // Only constructors carry both flags, so they count as a use of their type, in
                    // its lowest file; property accessors carry just SpecialName and count as
                    // members. Methods without a place, such as those of interfaces, fall back to
                    // their type too.
                    if (!method.Attributes.HasFlag(MethodAttributes.SpecialName | MethodAttributes.RTSpecialName) && methods.TryGetValue((MethodDefinitionHandle)used, out var there))
                        Uses.Add(new Use(place.File, place.Line, $"{Name(method.GetDeclaringType())}.{types.GetString(method.Name)}", there.File));
                    else
                        Note(place, method.GetDeclaringType());
                    break;
                case HandleKind.MethodSpecification:
                    // A generic call counts for the method and for each type argument, so a type
                    // named only between the angle brackets is seen as well.
                    var made = types.GetMethodSpecification((MethodSpecificationHandle)used);
                    Note(place, made.Method);
                    foreach (var argument in made.DecodeSignature(new Named(types), null))
                        Note(place, argument);
                    break;
                case HandleKind.FieldDefinition:
                    // Fields have no place of their own in the symbols, so the file of the
                    // declaring type stands for them.
                    Note(place, types.GetFieldDefinition((FieldDefinitionHandle)used).GetDeclaringType());
                    break;
                case HandleKind.MemberReference:
                    // The parent of a member of a constructed generic type is a type
                    // specification, so the call leads on to the generic type and its arguments.
                    Note(place, types.GetMemberReference((MemberReferenceHandle)used).Parent);
                    break;
            }
        }

        private string Name(TypeDefinitionHandle type) => types.GetString(types.GetTypeDefinition(type).Name);
    }

    /// <summary>The own types that a signature names.</summary>
    private sealed class Named(MetadataReader types) : ISignatureTypeProvider<ImmutableArray<TypeDefinitionHandle>, object?>
    {
        public ImmutableArray<TypeDefinitionHandle> GetTypeFromDefinition(MetadataReader reader, TypeDefinitionHandle handle, byte rawTypeKind) => [handle];

        /// <summary>
        /// Types of other assemblies give nothing, which is what limits every result to the
        /// client's own.
        /// </summary>
        public ImmutableArray<TypeDefinitionHandle> GetTypeFromReference(MetadataReader reader, TypeReferenceHandle handle, byte rawTypeKind) => [];

        public ImmutableArray<TypeDefinitionHandle> GetTypeFromSpecification(MetadataReader reader, object? context, TypeSpecificationHandle handle, byte rawTypeKind) =>
            types.GetTypeSpecification(handle).DecodeSignature(this, context);

        /// <summary>
        /// Joins the generic type with its arguments at any depth: List&lt;Dictionary&lt;string,
        /// Foo&gt;&gt; leaves only Foo.
        /// </summary>
        public ImmutableArray<TypeDefinitionHandle> GetGenericInstantiation(ImmutableArray<TypeDefinitionHandle> type, ImmutableArray<ImmutableArray<TypeDefinitionHandle>> arguments) =>
            [.. type, .. arguments.SelectMany(static argument => argument)];

        public ImmutableArray<TypeDefinitionHandle> GetFunctionPointerType(MethodSignature<ImmutableArray<TypeDefinitionHandle>> signature) =>
            [.. signature.ReturnType, .. signature.ParameterTypes.SelectMany(static type => type)];

        public ImmutableArray<TypeDefinitionHandle> GetArrayType(ImmutableArray<TypeDefinitionHandle> type, ArrayShape shape) => type;

        public ImmutableArray<TypeDefinitionHandle> GetByReferenceType(ImmutableArray<TypeDefinitionHandle> type) => type;

        /// <summary>
        /// Only the type itself counts; the modifier is dropped.
        /// </summary>
        public ImmutableArray<TypeDefinitionHandle> GetModifiedType(ImmutableArray<TypeDefinitionHandle> modifier, ImmutableArray<TypeDefinitionHandle> type, bool isRequired) => type;

        public ImmutableArray<TypeDefinitionHandle> GetPinnedType(ImmutableArray<TypeDefinitionHandle> type) => type;

        public ImmutableArray<TypeDefinitionHandle> GetPointerType(ImmutableArray<TypeDefinitionHandle> type) => type;

        public ImmutableArray<TypeDefinitionHandle> GetSZArrayType(ImmutableArray<TypeDefinitionHandle> type) => type;

        /// <summary>
        /// A type parameter names no type yet; the actual argument is seen where the generic method
        /// or type is used.
        /// </summary>
        public ImmutableArray<TypeDefinitionHandle> GetGenericMethodParameter(object? context, int index) => [];

        public ImmutableArray<TypeDefinitionHandle> GetGenericTypeParameter(object? context, int index) => [];

        public ImmutableArray<TypeDefinitionHandle> GetPrimitiveType(PrimitiveTypeCode code) => [];
    }
}

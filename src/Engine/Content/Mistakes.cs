using System.Xml;
using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>Something wrong in a content file, and where.</summary>
public sealed record Mistake(string File, int Line, int Column, string Reason)
{
    public override string ToString() => $"{File}({Line},{Column}): {Reason}";
}

/// <summary>Gathers everything that is wrong, so that it can be told at once.</summary>
public sealed class Mistakes
{
    private readonly HashSet<Mistake> known = [];
    private readonly List<Mistake> all = [];

    public IReadOnlyList<Mistake> All
    {
        get
        {
            lock (known)
                return [.. all];
        }
    }

    public void Add(XObject? at, string reason)
    {
        var line = (IXmlLineInfo?)at;
        Add(new Mistake(at?.Document?.Annotation<SourceFile>()?.Name ?? "?", line?.LineNumber ?? 0, line?.LinePosition ?? 0, reason));
    }

    /// <summary>Any thread may tell one.</summary>
    public void Add(Mistake mistake)
    {
        lock (known)
            if (known.Add(mistake))
                all.Add(mistake);
    }

    /// <summary>Forgets what was wrong in a file, because it is read again.</summary>
    public void Forget(string file)
    {
        lock (known)
        {
            known.RemoveWhere(mistake => mistake.File == file);
            all.RemoveAll(mistake => mistake.File == file);
        }
    }

    /// <summary>Reads an XML file and remembers where everything stands; null when it isn't XML.</summary>
    public XDocument? Load(string file)
    {
        try
        {
            // an editor may be writing it right now
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            var document = XDocument.Load(stream, LoadOptions.SetLineInfo);
            document.AddAnnotation(new SourceFile(Path.GetFileName(file)));
            return document;
        }
        catch (XmlException error)
        {
            Add(new Mistake(Path.GetFileName(file), error.LineNumber, error.LinePosition, error.Message));
            return null;
        }
        catch (IOException error)
        {
            Add(new Mistake(Path.GetFileName(file), 0, 0, error.Message));
            return null;
        }
    }

    internal sealed record SourceFile(string Name);
}

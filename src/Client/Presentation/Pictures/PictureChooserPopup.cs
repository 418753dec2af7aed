using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets the player look through the folders of this machine for a picture.</summary>
public sealed class PictureChooserPopup : BasePopup
{
    private const int PerRow = 3;
    private const int Side = 1024;

    [FromTemplate] private Text txtFolder = null!;
    [FromTemplate] private Button btnUp = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<PictureRow> row = null!;
    [FromTemplate] private SceneObject goLoading = null!;

    private readonly TaskCompletionSource<SKImage?> choice = new();
    private string folder = "";

    private static PictureFiles Files => Platform.Current.Pictures;

    /// <summary>The picture, once there is one; null when the popup was closed.</summary>
    public Task<SKImage?> Choose() => choice.Task;

    protected override void OnCreate()
    {
        base.OnCreate();
        CallbackClosePopup += () => choice.TrySetResult(null);
        btnUp.Clicked += () => Open(Path.GetDirectoryName(folder)!);
        Open(Files.Start);
    }

    // it may also go without being closed, with its screen
    protected override void OnDestroyed() => choice.TrySetResult(null);

    private void Open(string path)
    {
        // the next time it begins where the player was
        folder = Files.Start = path;
        txtFolder.Value = PlayerText.AsWritten(Path.GetFileName(path) is { Length: > 0 } name ? name : path);
        btnUp.Object.SetActive(Path.GetDirectoryName(path) is not null);
        scroller.Show([.. Files.List(path).Chunk(PerRow)], (row, entries) => row.SetData(entries, Take), row);
        scroller.ReloadData();
    }

    private async void Take(FileSystemInfo entry)
    {
        if (entry is DirectoryInfo)
        {
            Open(entry.FullName);
            // many open a folder by a double click, and mean none of those in it
            Game.Current.Pointer.Answer();
            return;
        }

        goLoading.SetActive(true);
        var picture = await this.Still(Task.Run(() => Files.Read(entry.FullName) is { } file ? Pictures.ReadSmall(file, Side) : null));
        goLoading.SetActive(false);
        if (picture is null)
        {
            Notices.Show("PICTURE_UNREADABLE");
            return;
        }

        choice.TrySetResult(picture);
        Hide();
    }
}

/// <summary>Three folders or pictures side by side.</summary>
public sealed class PictureRow : Component
{
    [FromTemplate] private PictureEntry[] entries = null!;

    public void SetData(IReadOnlyList<FileSystemInfo> files, Action<FileSystemInfo> chosen)
    {
        for (var i = 0; i < entries.Length; i++)
            entries[i].SetData(files.ElementAtOrDefault(i), chosen);
    }
}

/// <summary>A folder, or a picture in small.</summary>
public sealed class PictureEntry : Component
{
    private const int Side = 256;

    [FromTemplate] private Image imgPicture = null!;
    [FromTemplate] private Text txtName = null!;

    private FileSystemInfo? file;
    private Action<FileSystemInfo>? chosen;

    public async void SetData(FileSystemInfo? file, Action<FileSystemInfo> chosen)
    {
        // the row may only come back into sight
        var isSame = this.file is not null && this.file.FullName == file?.FullName;
        (this.file, this.chosen) = (file, chosen);
        Box.Alpha = file is null ? 0 : 1;
        Box.BlocksPointer = file is not null;
        if (file is null || isSame)
            return;
        txtName.Value = PlayerText.AsWritten(file.Name);
        imgPicture.Show(new Sprite(file is DirectoryInfo ? "folder" : "camera"));
        if (file is DirectoryInfo)
            return;
        var small = await Task.Run(() => Platform.Current.Pictures.Read(file.FullName) is { } content && Pictures.ReadSmall(content, Side) is { } picture ? Shrink(picture) : null);
        if (this.Exists() && this.file == file && small is not null)
            imgPicture.Show(new Sprite("", small));
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () =>
    {
        if (file is not null)
            chosen?.Invoke(file);
    };

    private static SKImage Shrink(SKImage picture)
    {
        var scale = Math.Min(1, (float)Side / Math.Max(1, Math.Min(picture.Width, picture.Height)));
        return Pictures.Resize(picture, Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
    }
}

namespace Duskhollow;

/// <summary>The portraits of two partners, which come from the web one after the other.</summary>
internal sealed class CouplePictures(Image adam, Image eva) : IDisposable
{
    private readonly AvatarView adamView = new(adam);
    private readonly AvatarView evaView = new(eva);

    public void Show(string adamId, string adamPicture, string evaId, string evaPicture)
    {
        adamView.Show(adamId, adamPicture);
        evaView.Show(evaId, evaPicture);
    }

    public void Dispose()
    {
        adamView.Dispose();
        evaView.Dispose();
    }
}

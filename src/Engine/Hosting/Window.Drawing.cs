/*
 * Brings the game's picture into the window, through a GL context or through the memory that SDL
 * shows. Draw lets the repainter paint into kept, or straight into screen when the CPU draws at
 * full resolution, and then presents the result. Photograph and Capture read that same surface, so
 * they see what was painted last. The constructor chooses the way once, with Gpu: a null context
 * means CPU everywhere here.
 */
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Duskhollow.Engine;

// how the picture gets into the window
public sealed unsafe partial class Window
{
    private const uint RendererName = 0x1F01;

    // what calls itself a GPU there is the CPU, and slower than when asked directly
    private static readonly string[] pretenders = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Software", "GDI Generic"];

    private readonly Repainter repainter = new();
    private SKSurface? screen;
    /// <summary>
    /// Null while the CPU draws at full resolution; the repainter then paints into screen itself.
    /// </summary>
    private SKSurface? kept;
    private SKSurface? photograph;
    private SKSizeI pixels;
    private bool uncovered;
    /// <summary>
    /// Address of the pixels that screen wraps on the CPU. When SDL hands out others, screen has to
    /// be made anew before anything is drawn.
    /// </summary>
    private nint memory;

    // other windows may cover all of it; some systems tell that
    private bool Hidden => minimised || (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_OCCLUDED) != 0;

    /// <summary>The picture that the window shows.</summary>
    public SKImage Capture(Game game)
    {
        Draw(game);
        using var image = (kept ?? screen!).Snapshot();
        // ToRasterImage may hand back the same image, which the using is about to dispose; then
        // the pixels are copied, so that the caller gets an image that outlives this call.
        return image.ToRasterImage(true) is var copy && copy != image ? copy : SKImage.FromPixelCopy(image.PeekPixels());
    }

    public override void Photograph(SKBitmap into)
    {
        // a match is recorded on while nobody looks
        if (Hidden)
            Draw(Game.Current);
        if ((kept ?? screen) is not { } shown)
            return;
        // AspectFit keeps the proportions and centres: 1080 x 1920 into 540 x 540 becomes about
        // 304 wide, and the sides aren't painted.
        var all = new SKRect(0, 0, into.Width, into.Height);
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        if (gpu is null)
        {
            using var seen = shown.PeekPixels();
            using var whole = SKImage.FromPixels(seen);
            using var canvas = new SKCanvas(into);
            canvas.DrawImage(whole, all.AspectFit(whole.Info.Size), smooth);
            return;
        }

        // the GPU makes it small, so that little has to leave it
        if (photograph?.Canvas.DeviceClipBounds.Size != into.Info.Size)
        {
            photograph?.Dispose();
            photograph = NewSurface(into.Width, into.Height);
        }

        using var picture = shown.Snapshot();
        photograph!.Canvas.DrawImage(picture, all.AspectFit(picture.Info.Size), smooth);
        photograph.ReadPixels(into.Info, into.GetPixels(), into.RowBytes, 0, 0);
    }

    /// <summary>A surface beside the screen, drawn by whatever draws the window.</summary>
    public SKSurface NewSurface(int width, int height)
    {
        var info = new SKImageInfo(width, height);
        return gpu is null ? SKSurface.Create(info) : SKSurface.Create(gpu, true, info);
    }

    private void Draw(Game game)
    {
        int wide, high;
        SDL_GetWindowSizeInPixels(window, &wide, &high);
        if (wide <= 0 || high <= 0)
            return;
        // Memory is compared only on the CPU, and before painting, since screen writes right into
        // SDL's pixels.
        if (screen is null || pixels.Width != wide || pixels.Height != high || (gpu is null && Memory() != memory))
        {
            pixels = new SKSizeI(wide, high);
            screen?.Dispose();
            screen = gpu is null ? CpuScreen() : GpuScreen(wide, high);
            repainter.Forget();
            uncovered = true;
        }

        if (screen is null)
            return;
        // a window of the GPU forgets each picture that it has shown
        var size = new SKSizeI((int)(wide * Resolution), (int)(high * Resolution));
        // At a Resolution of 0.5, a window of 1080 x 1920 gets a kept of 540 x 960.
        if (kept is not null && kept.Canvas.DeviceClipBounds.Size != size)
        {
            kept.Dispose();
            kept = null;
        }

        if (kept is null && (gpu is not null || Resolution < 1))
        {
            kept = NewSurface(size.Width, size.Height);
            repainter.Forget();
        }

        var changed = repainter.Draw(kept ?? screen, game);
        // Returns before this point leave uncovered set, so the window is still filled as soon as
        // that is possible.
        if (changed.Count == 0 && !uncovered)
            return;
        if (kept is not null)
        {
            using var picture = kept.Snapshot();
            screen.Canvas.DrawImage(picture, new SKRect(0, 0, wide, high), new SKSamplingOptions(Resolution < 1 ? SKFilterMode.Linear : SKFilterMode.Nearest));
            screen.Flush();
        }

        // The changed rectangles count in pixels of the surface that was painted. They fit the
        // window only if that was screen; with kept at half size, x = 100 lies at 200 in the
        // window, so everything is updated.
        if (gpu is not null)
            SDL_GL_SwapWindow(window);
        else if (uncovered || kept is not null)
            SDL_UpdateWindowSurface(window);
        else
            Update(changed);
        uncovered = false;
    }

    private void Update(IReadOnlyList<SKRectI> changed)
    {
        // Never empty here: Draw has returned already if nothing changed and nothing was
        // uncovered.
        Span<SDL_Rect> parts = stackalloc SDL_Rect[changed.Count];
        for (var i = 0; i < parts.Length; i++)
            parts[i] = new SDL_Rect { x = changed[i].Left, y = changed[i].Top, w = changed[i].Width, h = changed[i].Height };
        fixed (SDL_Rect* first = parts)
            SDL_UpdateWindowSurfaceRects(window, first, parts.Length);
    }

    private SKSurface? GpuScreen(int wide, int high)
    {
        // Framebuffer 0 is the window's own, and the 8 stencil bits match what the constructor
        // asked for. GL counts rows from the bottom, hence BottomLeft below.
        var target = new GRBackendRenderTarget(wide, high, 0, 8, new GRGlFramebufferInfo(0, SKColorType.Rgba8888.ToGlSizedFormat()));
        return SKSurface.Create(gpu, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    private SKSurface? CpuScreen()
    {
        var surface = SDL_GetWindowSurface(window);
        memory = Memory();
        // Wraps SDL's pixels without a copy, with SDL's row length. After a null, Draw tries again
        // at its next call.
        return surface is null ? null : SKSurface.Create(new SKImageInfo(surface->w, surface->h, SKColorType.Bgra8888, SKAlphaType.Opaque), surface->pixels, surface->pitch);
    }

    private nint Memory() => SDL_GetWindowSurface(window) is var surface && surface is not null ? surface->pixels : 0;

    private static GRContext? Gpu(bool pretended)
    {
        SDL_GL_SetSwapInterval(0);
        // asked for EGL's functions, a GLX context crashes
        using var glInterface = GRGlInterface.Create(static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        // Needs the context that the constructor has just created. After a null, the constructor
        // opens a plain window for the CPU.
        return glInterface is null || (!pretended && !HasGpu()) ? null : GRContext.CreateGl(glInterface);
    }

    private static bool HasGpu()
    {
        var ask = (delegate* unmanaged<uint, nint>)SDL_GL_GetProcAddress("glGetString");
        var name = ask is null ? null : Marshal.PtrToStringUTF8(ask(RendererName));
        // A part of the name is enough, in any case of letters: "llvmpipe (LLVM)" counts as no
        // GPU, and so does a missing name.
        return name is null || !Array.Exists(pretenders, pretender => name.Contains(pretender, StringComparison.OrdinalIgnoreCase));
    }
}

using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// All that drawing needs from a graphics card. The window has one on OpenGL; tests record the calls instead. Names of values and
/// keywords are name ids.
/// </summary>
public interface IGraphicsDevice
{
    /// <summary>No card does the work, so every pixel counts.</summary>
    bool IsSoftware { get; }

    /// <summary>The card sorts out hidden surfaces by itself, so nearest-first order and depth pre-passes gain nothing.</summary>
    bool RemovesHiddenSurfaces { get; }

    /// <summary>Depth runs from 0 to 1 and pictures start at the top, as in Direct3D, Vulkan and Metal.</summary>
    bool IsTopDown { get; }

    /// <summary>The picture that cameras without a texture of their own draw into.</summary>
    RenderTarget Screen { get; }

    bool CanDrawTo(TargetFormat format);

    /// <summary>The target behind a camera's own texture.</summary>
    RenderTarget TargetOf(RenderTexture texture);

    /// <summary>A target for a while; give it back with <see cref="ReturnTarget"/>.</summary>
    RenderTarget TakeTarget(in TargetPlan plan);

    void ReturnTarget(RenderTarget target);

    void SetTarget(RenderTarget target);

    void SetViewport(Viewport viewport);

    void Clear(bool color, bool depth, Color value);

    /// <summary>A projection with depth from 0 to 1, as this device wants it for drawing into a texture.</summary>
    Matrix4x4 ToDevice(in Matrix4x4 projection);

    void SetGlobal(int id, Vector4 value);

    void SetGlobal(int id, in Matrix4x4 value);

    void SetGlobal(int id, ReadOnlySpan<Vector4> values);

    /// <summary>Null for no texture.</summary>
    void SetGlobalTexture(int id, Texture? texture);

    void SetGlobalTexture(int id, RenderTarget target);

    void SetKeyword(int id, bool isOn);

    void SetInvertedCulling(bool isInverted);

    /// <summary>Pushes drawn surfaces away from the eye, against shadows of a surface on itself.</summary>
    void SetDepthBias(float slope, float units);

    void SetDepthTest(bool isOn);

    /// <summary>Leaves pixels outside a rectangle (left, bottom, right, top) as they are; null for the whole target.</summary>
    void SetClip(Vector4? clip);

    /// <summary>Takes over a few rows of a texture whose pixels changed, without loading all of it again.</summary>
    void UpdateRows(Texture texture, int first, int end);

    void Draw(in DrawCall call);

    /// <summary>Triangles made for this frame: four corners for each quad.</summary>
    void DrawQuads(ReadOnlySpan<StreamVertex> corners, Material material, ShaderPass pass, PropertySet? block = null);

    /// <summary>Covers the current viewport with the "Screen" pass of a material.</summary>
    void DrawScreen(Material material);

    /// <summary>The same, reading a drawn picture as "_MainTex".</summary>
    void DrawScreen(Material material, RenderTarget source);

    /// <summary>
    /// A software device starts to paint only when told so; then it paints while the next triangles are prepared. A card takes work by
    /// itself, and would only be interrupted.
    /// </summary>
    void Flush();
}

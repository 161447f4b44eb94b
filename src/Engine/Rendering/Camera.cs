using System.Numerics;

namespace Engine;

public enum CameraClear
{
    Sky,
    Color,
    Depth,
    Nothing,
}

/// <summary>Looks at the world along its object's forward axis. Several cameras draw in the order of <see cref="Depth"/>.</summary>
[Tracked]
public sealed class Camera : Component
{
    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView = 60;

    public float Near = 0.3f;

    public float Far = 1000;

    /// <summary>
    /// Metres around it that it keeps free of whatever <see cref="Renderer.GivesWay"/>, such as up to the creature it follows.
    /// </summary>
    public float Clearing;

    /// <summary>
    /// How far around the middle of its picture it keeps free of whom it follows, as a share of the height: there lies what he aims at.
    /// </summary>
    public float FreeSight;

    /// <summary>Land shows its inner side too, for whoever looks for places from which players would see it.</summary>
    public bool ShowsInside;

    /// <summary>
    /// The middle and radius of somebody whom smoke and fire must not hide, such as the creature that it follows: what is large and lies
    /// before him thins out. Radius 0 for nobody.
    /// </summary>
    public Vector4 Followed;

    /// <summary>The same for whom the player aims at.</summary>
    public Vector4 Aimed;

    public bool IsOrthographic;

    /// <summary>Half the seen height of an orthographic camera.</summary>
    public float OrthographicSize = 5;

    public float Depth;

    /// <summary>One bit for each layer that it shows.</summary>
    public int CullingMask = -1;

    public CameraClear Clear = CameraClear.Sky;

    public Color Background = Color.Black;

    /// <summary>Shares of the target: left, bottom, width, height.</summary>
    public Vector4 Viewport = new(0, 0, 1, 1);

    /// <summary>Draws into this picture and not onto the screen.</summary>
    public RenderTexture? Target;

    /// <summary>Left, bottom, width and height in pixels.</summary>
    public Vector4 PixelRect
    {
        get
        {
            var size = Target is null ? Runtime.Screen.Size : new Vector2(Target.Width, Target.Height);
            return Viewport * new Vector4(size, size.X, size.Y);
        }
    }

    public float Aspect
    {
        get
        {
            var rect = PixelRect;
            return rect.W > 0 ? rect.Z / rect.W : 1;
        }
    }

    /// <summary>World to camera space: x right, y up, z forward.</summary>
    public Matrix4x4 View
    {
        get
        {
            Matrix4x4.Invert(
                Matrix4x4.CreateFromQuaternion(Transform.Rotation) * Matrix4x4.CreateTranslation(Transform.Position), out var view);
            return view;
        }
    }

    /// <summary>Left-handed, depth from 0 (near) to 1 (far).</summary>
    public Matrix4x4 Projection => IsOrthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2 * OrthographicSize * Aspect, 2 * OrthographicSize, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(
            Math.Clamp(FieldOfView, 0.01f, 179.9f) * Vectors.RadiansPerDegree, MathF.Max(Aspect, 0.0001f), Near, Far);

    /// <summary>Draws its picture now, also while it is switched off, as for photos. Without a window nothing happens.</summary>
    public void Render() => Runtime.Graphics.DrawNow?.Invoke(this);

    /// <summary>
    /// Shares of the picture from its lower left corner; z is the distance along the view and negative behind the camera.
    /// </summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), Projection);
        // Behind the camera the division turns the picture over, as callers expect who look at the sign of z.
        var w = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3((clip.X / w * 0.5f) + 0.5f, (clip.Y / w * 0.5f) + 0.5f, seen.Z);
    }

    /// <summary>Pixels from the lower left corner of the screen; z as in <see cref="WorldToViewport"/>.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var share = WorldToViewport(point);
        var rect = PixelRect;
        return new Vector3(rect.X + (share.X * rect.Z), rect.Y + (share.Y * rect.W), share.Z);
    }

    /// <summary>Left, right, bottom, top, near, far; the normals point inwards.</summary>
    public void GetFrustumPlanes(Span<Plane> planes)
    {
        var m = View * Projection;
        var (x, y, z, w) = (new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42),
            new Vector4(m.M13, m.M23, m.M33, m.M43), new Vector4(m.M14, m.M24, m.M34, m.M44));
        planes[0] = Plane.Normalize(new Plane(w + x));
        planes[1] = Plane.Normalize(new Plane(w - x));
        planes[2] = Plane.Normalize(new Plane(w + y));
        planes[3] = Plane.Normalize(new Plane(w - y));
        planes[4] = Plane.Normalize(new Plane(z));
        planes[5] = Plane.Normalize(new Plane(w - z));
    }
}

/// <summary>
/// A picture that a camera draws. Its pixels live where it was drawn; <see cref="Texture.Pixels"/> stay empty until read back.
/// </summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height) => Resize(width, height);

    /// <summary>Fetches what was drawn into <see cref="Texture.Pixels"/>. That takes a while; without a window it stays empty.</summary>
    public void ReadBack()
    {
        if (Runtime.Current.Graphics.ReadPixels?.Invoke(this) is { } pixels) SetPixels(Width, Height, pixels);
    }
}

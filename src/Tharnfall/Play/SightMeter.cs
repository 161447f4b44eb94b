using System.Numerics;
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Tharnfall.Play;

/// <summary>What a picture shows of the player's own creature.</summary>
/// <param name="Inside">The share of its joints that lie within the picture.</param>
/// <param name="Free">The share of its outline there that nothing hides.</param>
/// <param name="Height">Of the seen part, as a share of the picture's.</param>
internal readonly record struct Sight(float Inside, float Free, float Height)
{
    /// <summary>The share of the creature that can be seen.</summary>
    public float Seen => Inside * Free;

    /// <summary>Nothing stands before the creature.</summary>
    public bool IsOpen => Free > 0.85f && Inside > 0.6f;
}

/// <summary>
/// Counts how much of the player's creature a picture shows. The moment is drawn with the creature and without it: where the two differ it
/// can be seen, through whatever dissolves, smokes or stands in the way. Drawn alone it tells how much there was to see. What lies outside
/// the picture is counted in joints, since the tail before the lens would outweigh the rest.
/// </summary>
internal sealed class SightMeter(Runtime runtime)
{
    private const int Width = 320;
    private const int Height = 180;

    /// <summary>No camera of the game looks at this layer alone.</summary>
    private const int OwnLayer = 30;

    /// <summary>Of 255 in any colour: less than this nobody sees.</summary>
    private const int LeastDifference = 10;

    private readonly RenderTexture _picture = new(Width, Height);
    private readonly List<(Renderer Renderer, int Layer, bool CastsShadows)> _own = [];

    /// <summary>Null while the creature is not to be seen: through a scope, or when somebody else is followed.</summary>
    public Sight? Measure(Camera camera)
    {
        Collect();
        if (_own.Count == 0) return null;
        var with = Draw(camera, _picture);
        foreach (var (renderer, _, _) in _own) renderer.Enabled = false;
        var without = Draw(camera, _picture);
        foreach (var (renderer, _, _) in _own) (renderer.Enabled, renderer.SceneObject.Layer) = (true, OwnLayer);
        var alone = DrawAlone(camera);
        foreach (var (renderer, layer, casts) in _own) (renderer.SceneObject.Layer, renderer.CastsShadows) = (layer, casts);
        return Compare(with, without, alone, CountJoints(camera));
    }

    private static byte[] Draw(Camera camera, RenderTexture picture)
    {
        camera.Target = picture;
        camera.Render();
        camera.Target = null;
        picture.ReadBack();
        return [.. picture.Pixels];
    }

    private byte[] DrawAlone(Camera camera)
    {
        var (mask, clear, background) = (camera.CullingMask, camera.Clear, camera.Background);
        (camera.CullingMask, camera.Clear, camera.Background) = (1 << OwnLayer, CameraClear.Color, Color.Black);
        var pixels = Draw(camera, _picture);
        (camera.CullingMask, camera.Clear, camera.Background) = (mask, clear, background);
        return pixels;
    }

    private static Sight Compare(byte[] with, byte[] without, byte[] alone, float inside)
    {
        var (seen, whole, highest, lowest) = (0, 0, 0, Height);
        for (var pixel = 0; pixel < Width * Height; pixel++)
        {
            if (!Differs(alone, default, pixel * 4)) continue;
            whole++;
            if (!Differs(with, without, pixel * 4)) continue;
            seen++;
            (highest, lowest) = (Math.Max(highest, pixel / Width), Math.Min(lowest, pixel / Width));
        }

        return whole == 0 ? default : new Sight(inside, (float)seen / whole, MathF.Max(highest - lowest + 1, 0) / Height);
    }

    private float CountJoints(Camera camera)
    {
        var bones = _own.Select(own => (own.Renderer as SkinnedMeshRenderer)?.Bones ?? []).MaxBy(bones => bones.Length)!;
        var inside = bones.Count(bone => bone is not null && IsInPicture(camera.WorldToViewport(bone.Position)));
        return (float)inside / Math.Max(bones.Length, 1);
    }

    private static bool IsInPicture(Vector3 share) => share is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    private static bool Differs(byte[] one, ReadOnlySpan<byte> other, int at)
    {
        for (var channel = at; channel < at + 3; channel++)
        {
            if (Math.Abs(one[channel] - (other.IsEmpty ? 0 : other[channel])) >= (other.IsEmpty ? 2 : LeastDifference)) return true;
        }

        return false;
    }

    private void Collect()
    {
        _own.Clear();
        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if (renderer is not MeshRenderer || renderer.GetComponentInParent<TharnBody>(true) is not { IsPlayer: true }) continue;
            _own.Add((renderer, renderer.SceneObject.Layer, renderer.CastsShadows));
        }

        // Its shadow says nothing about the creature.
        foreach (var (renderer, _, _) in _own) renderer.CastsShadows = false;
    }
}

using System.Numerics;

namespace Engine;

/// <summary>
/// Base of everything that is drawn in the world. Walk <c>Runtime.Tracked&lt;Renderer&gt;()</c> to draw all enabled ones.
/// </summary>
[Tracked]
public abstract class Renderer : Component
{
    private bool _ownsMaterials;

    /// <summary>
    /// One for each part of the mesh. These may serve other renderers too: change only what <see cref="Materials"/> answers.
    /// </summary>
    public Material?[] SharedMaterials = [];

    /// <summary>One that it will be given at some moment of the game: its shaders are built ahead with those of the others.</summary>
    [NotAuthored]
    public Material? LaterMaterial;

    public bool CastsShadows = true;

    public bool ReceivesShadows = true;

    /// <summary>Never moves: its shadow is drawn once, when the scene appears, and not in every frame.</summary>
    public bool IsStatic;

    /// <summary>Dissolves where it reaches into a camera's <see cref="Camera.Clearing"/>; its shadow stays.</summary>
    public bool GivesWay;

    /// <summary>Metres around the camera in which it does that, where those are not the camera's clearing; 0 where they are.</summary>
    [NotAuthored]
    public float GivesWayWithin;

    /// <summary>Ground and cliffs.</summary>
    public bool IsLand;

    /// <summary>Breaks ties in the drawing order of transparent things; higher is later.</summary>
    public int SortingOrder;

    /// <summary>Values that hold for this renderer alone, over those of its materials; null for none.</summary>
    [NotAuthored]
    public PropertySet? PropertyBlock;

    [NotAuthored]
    public LightmapPlace Lightmap;

    /// <summary>The last frame in which a camera saw it; the drawn part writes it.</summary>
    [NotAuthored]
    public int LastSeenFrame;

    /// <summary>A camera saw it in this frame or the last one that was drawn.</summary>
    public bool IsVisible => LastSeenFrame > 0 && LastSeenFrame >= Clock.Frame - Runtime.Graphics.DrawInterval;

    public Material? SharedMaterial
    {
        get => SharedMaterials.Length > 0 ? SharedMaterials[0] : null;
        set
        {
            if (SharedMaterials.Length == 0) SharedMaterials = [value];
            else SharedMaterials[0] = value;
            _ownsMaterials = false;
        }
    }

    /// <summary>This renderer's own copies, made at the first call.</summary>
    public Material?[] Materials
    {
        get
        {
            if (_ownsMaterials) return SharedMaterials;
            SharedMaterials = Array.ConvertAll(SharedMaterials, static shared => shared?.Copy());
            _ownsMaterials = true;
            return SharedMaterials;
        }

        set
        {
            SharedMaterials = value;
            _ownsMaterials = true;
        }
    }

    public Material? Material
    {
        get => SharedMaterials.Length > 0 ? Materials[0] : null;
        set
        {
            SharedMaterial = value;
            _ownsMaterials = true;
        }
    }

    /// <summary>A box in the object's own space that holds all that is drawn.</summary>
    public abstract (Vector3 Min, Vector3 Max) LocalBounds { get; }

    protected override void OnCreated()
    {
        if (Runtime.IsDrawn) Runtime.Graphics.NewRenderers.Add(this);
    }
}

/// <summary>Draws a mesh where its object is.</summary>
public class MeshRenderer : Renderer
{
    public Mesh? Mesh;

    /// <summary>Lighter versions of the mesh for farther away.</summary>
    public Mesh[] FarMeshes = [];

    /// <summary>Where the first far version takes over; each further one does at two and a half times the distance.</summary>
    public float FarDistance = 13;

    /// <summary>It is looked at closely: the lighter versions only serve its shadow.</summary>
    [NotAuthored]
    public bool StaysFine;

    public override (Vector3 Min, Vector3 Max) LocalBounds => Mesh is null ? default : (Mesh.Min, Mesh.Max);

    /// <summary>The version to draw at a distance from the camera.</summary>
    public Mesh? MeshAt(float distance) => StaysFine ? Mesh : VersionAt(distance);

    /// <summary>Outlines are all that a shadow shows, so it never needs the finest version.</summary>
    public Mesh? ShadowMeshAt(float distance) => VersionAt(MathF.Max(distance * 2.5f, FarDistance));

    private Mesh? VersionAt(float distance)
    {
        var (mesh, reach) = (Mesh, FarDistance);
        foreach (var farther in FarMeshes)
        {
            if (distance < reach) break;
            (mesh, reach) = (farther, reach * 2.5f);
        }

        return mesh;
    }
}

/// <summary>Draws a mesh that follows bones. The bones stand in the order of the mesh's bind poses.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    public Transform?[] Bones = [];

    public Transform? RootBone;
}

/// <summary>Draws a ribbon through points, always turned to the camera.</summary>
public class LineRenderer : Renderer
{
    public List<Vector3> Points = [];

    /// <summary>The points are in the world and don't follow the object.</summary>
    public bool UsesWorldSpace = true;

    public bool IsClosed;

    /// <summary>Width over the share of the length.</summary>
    public Curve Width = Curve.Constant(0.1f);

    public float WidthFactor = 1;

    /// <summary>Colour over the share of the length.</summary>
    public Gradient Colors = Gradient.Constant(Color.White);

    public override (Vector3 Min, Vector3 Max) LocalBounds
    {
        get
        {
            if (Points.Count == 0) return default;
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var point in Points)
            {
                var local = UsesWorldSpace ? Transform.InverseTransformPoint(point) : point;
                (min, max) = (Vector3.Min(min, local), Vector3.Max(max, local));
            }

            return (min, max);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Points.EnsureCapacity(2);
    }
}

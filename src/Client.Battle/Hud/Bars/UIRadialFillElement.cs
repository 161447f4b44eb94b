using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// An arc that fills up: a band between two angles, of which the "arc" shader colours a part. Angles are in degrees, 0 is up, and they
/// grow clockwise. A new value changes only the material.
/// </summary>
public sealed class UIRadialFillElement : MeshGraphic, IMaterialModifier
{
    private static readonly int FillStart = NameId.Of("_FillStart");
    private static readonly int FillEnd = NameId.Of("_FillEnd");
    private static readonly int FillProgress = NameId.Of("_FillProgress");
    private static readonly int InnerCutId = NameId.Of("_InnerCut");
    private static readonly int OuterCutId = NameId.Of("_OuterCut");
    private static readonly int AliasingId = NameId.Of("_Aliasing");
    private static readonly int PartsId = NameId.Of("_Parts");
    private static readonly int BaseColor = NameId.Of("_BaseColor");
    private static readonly int BackgroundColor = NameId.Of("_BackgroundColor");

    private readonly Material _ownMaterial = new("arc");

    /// <summary>It empties where it would fill.</summary>
    public bool Clockwise;

    /// <summary>From 0 to 1.</summary>
    public float Value = 0.2f;

    public float StartAngle = 15;
    public float EndAngle = 30;

    /// <summary>Softness of the edges, in pixels.</summary>
    public float Aliasing = 1;

    /// <summary>Of the band, as a share of the radius.</summary>
    public float Width = 0.25f;

    /// <summary>Nothing nearer to the middle is drawn: a smooth edge on the mesh's corners. As a share of the radius.</summary>
    public float InnerCut;

    /// <summary>Nothing further out.</summary>
    public float OuterCut = 1;

    /// <summary>How finely the curve is drawn.</summary>
    public int Sections = 10;

    /// <summary>Into so many pieces, with gaps between them.</summary>
    public int Parts = 1;

    public Color FilledColor = Color.White;
    public Color EmptyColor = new(0, 0, 0, 0.5f);

    public Material GetMaterial(Material? material) => _ownMaterial;

    public void SetValue(float value)
    {
        Value = Math.Clamp(Clockwise ? 1 - value : value, 0, 1);
        UpdateConstants();
    }

    public void SetBaseColor(Color color) => _ownMaterial.Properties.SetColor(BaseColor, color);

    public void SetBGColor(Color color) => _ownMaterial.Properties.SetColor(BackgroundColor, color);

    public void UpdateConstants()
    {
        var properties = _ownMaterial.Properties;
        properties.SetFloat(FillStart, StartAngle / 360);
        properties.SetFloat(FillEnd, EndAngle / 360);
        properties.SetFloat(FillProgress, (StartAngle + ((EndAngle - StartAngle) * Value)) / 360);
        properties.SetFloat(InnerCutId, InnerCut);
        properties.SetFloat(OuterCutId, OuterCut);
        properties.SetFloat(AliasingId, Aliasing);
        properties.SetFloat(PartsId, Parts);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        SetBaseColor(FilledColor);
        SetBGColor(EmptyColor);
        UpdateConstants();
        // One build gives its lists their room, since it may first be seen in the middle of a fight.
        Refresh();
        MarkForBuild();
    }

    protected override void Build(List<UiVertex> vertices, List<int> triangles)
    {
        if (Rect is not { } rect || Sections < 1) return;
        UpdateConstants();
        var (size, outer) = (rect.Size, rect.Size / 2);
        var inner = outer * (1 - Width);
        var step = (EndAngle - StartAngle) / Sections;
        for (var section = 0; section < Sections; section++)
        {
            var first = vertices.Count;
            var (from, to) = (StartAngle + (section * step), StartAngle + ((section + 1) * step));
            Add(from, outer);
            Add(to, outer);
            Add(from, inner);
            Add(to, inner);
            triangles.AddRange((ReadOnlySpan<int>)[first, first + 1, first + 2, first + 1, first + 3, first + 2]);
        }

        void Add(float angle, Vector2 radii)
        {
            var (sine, cosine) = MathF.SinCos(angle * Vectors.RadiansPerDegree);
            var place = new Vector2(sine, cosine) * radii;
            vertices.Add(new UiVertex(new Vector3(place - rect.Pivot, 0), Color, new Vector4(place / size, 0, 0)));
        }
    }
}

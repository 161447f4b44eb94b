using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>A piece of a ring on the ground, drawn by three renderers. A scene's animations and events set it.</summary>
public sealed class SectorProgressView : Component
{
    private static readonly int AngleId = NameId.Of("_SectorAngle");
    private static readonly int ColorId = NameId.Of("_SectorProjectionColor");
    private static readonly int MinRadiusId = NameId.Of("_SectorMinRadius");
    private static readonly int MaxRadiusId = NameId.Of("_SectorMaxRadius");

    private readonly PropertySet _matBlock = new();
    private Color _color;

    /// <summary>Degrees.</summary>
    [Authored]
    private float _rotationOffset = 0;

    public Renderer? SectorRendererFill;
    public Renderer? SectorRendererBack;
    public Renderer? SectorRendererFront;

    public void SetSize(float minRadius, float maxRadius)
    {
        _matBlock.SetFloat(MinRadiusId, minRadius);
        _matBlock.SetFloat(MaxRadiusId, maxRadius);
        ForAll(renderer => renderer.PropertyBlock = _matBlock);
    }

    public void SetRenderQueueOffset(int offset) => ForAll(renderer =>
    {
        if (renderer.Material is { } material) material.Queue += offset;
    });

    public void SetScale(Vector3 scale) => ForAll(renderer => renderer.Transform.LocalScale = scale);

    public void SetColor(Color color)
    {
        _color = color;
        SetAlpha(color.A);
    }

    public void SetAlpha(float alpha)
    {
        _matBlock.SetColor(ColorId, _color.WithAlpha(alpha));
        if (SectorRendererFill is not null) SectorRendererFill.PropertyBlock = _matBlock;
    }

    /// <summary>Degrees.</summary>
    public void SetAngle(float sectorRotation)
    {
        Transform.LocalRotation = Rotations.Yaw((sectorRotation * 0.5f) + _rotationOffset);
        _matBlock.SetFloat(AngleId, sectorRotation);
        ForAll(renderer => renderer.PropertyBlock = _matBlock);
    }

    private void ForAll(Action<Renderer> action)
    {
        foreach (var renderer in (ReadOnlySpan<Renderer?>)[SectorRendererFill, SectorRendererBack, SectorRendererFront])
        {
            if (renderer is not null) action(renderer);
        }
    }
}

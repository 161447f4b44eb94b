namespace Engine;

/// <summary>Marks its object's box as a decal, and fits a projector into it. Only tools that edit a level draw it.</summary>
public sealed class LevelDecalData : Component
{
    private Projector? _projector;

    public Color Color = Color.White;

    public Material? Material => (_projector ?? CreatePreview()).Material;

    public Projector CreatePreview()
    {
        _projector ??= GetComponent<Projector>() ?? AddComponent<Projector>();
        var half = Transform.LocalScale / 2;
        (_projector.IsOrthographic, _projector.Size, _projector.Aspect) = (true, half.Y, half.X / half.Y);
        (_projector.Near, _projector.Far) = (-half.Z, half.Z);
        return _projector;
    }

    protected override void OnEnabled() => CreatePreview();
}

/// <summary>The space along its object's forward axis onto which a material is thrown.</summary>
public sealed class Projector : Component
{
    public Material? Material;
    public bool IsOrthographic;

    /// <summary>Half its height.</summary>
    public float Size = 1;

    public float Aspect = 1;
    public float Near;
    public float Far = 1;
}

using System.Numerics;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>An ability as a thing to look at: its sign on a plate in the colour of its rarity.</summary>
public sealed class Ability3DBehaviour : Component
{
    public Sprite3DComponent AbilityIcon = null!;
    public Color3DStyleComponent Background = null!;

    public void SetView(Sprite? icon, Rarity rarity)
    {
        if (icon is not null) AbilityIcon.ApplySprite(icon);
        Background.ApplyStyle((int)rarity);
    }

    /// <summary>The sign reads the same from both sides.</summary>
    public void FaceSign(bool isBackSeen)
    {
        var sign = AbilityIcon.Transform;
        sign.LocalScale = sign.LocalScale with { X = MathF.CopySign(sign.LocalScale.X, isBackSeen ? -1 : 1) };
    }
}

/// <summary>Draws a picture on a square of one metre.</summary>
public sealed class PictureRenderer : MeshRenderer
{
    private static readonly Mesh Square = new Mesh
    {
        Name = "Square", Positions = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
        Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)], TextureCoordinates = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
        Colors = [.. Enumerable.Repeat(uint.MaxValue, 4)], Triangles = [0, 1, 2, 0, 2, 3],
    }.Touch();

    protected override void OnCreated()
    {
        Mesh = Square;
        CastsShadows = false;
        base.OnCreated();
    }
}

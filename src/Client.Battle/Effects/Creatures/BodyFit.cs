using System.Numerics;
using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Where on a creature a part of an effect belongs.</summary>
public enum BodyPlace
{
    Feet,
    Middle,
    Head,
}

/// <summary>On a part of an effect that creatures wear: lets one template suit bodies of any size and side.</summary>
public sealed class BodyFit : Component
{
    /// <summary>Metres from the ground to the middle of the body for which templates are made.</summary>
    private const float UsualMiddle = 2;

    /// <summary>What burns and floats around the player's own creature is so much smaller: he looks past it at whom he aims at.</summary>
    private const float OwnShare = 0.65f;

    private Vector3 _offset;

    public BodyPlace Place;

    /// <summary>False for what shows how far an ability reaches.</summary>
    public bool Grows = true;

    /// <summary>In the colour of the creature's side.</summary>
    public bool ShowsSide;

    public void Fit(TharnBody body)
    {
        var middle = body.Center?.LocalPosition ?? new Vector3(0, UsualMiddle, 0);
        var size = Grows ? MathF.Sqrt(middle.Y * (body.Controller?.Radius ?? 1) / UsualMiddle) : 1;
        if (Place == BodyPlace.Middle && Grows && !ShowsSide && body.IsPlayer) size *= OwnShare;
        var place = Place switch
        {
            BodyPlace.Feet => Vector3.Zero,
            BodyPlace.Head when body.Root.FindActive("Head") is { } head => body.Root.InverseTransformPoint(head.Position),
            _ => middle,
        };
        (Transform.LocalPosition, Transform.LocalScale) = (place + (_offset * size), new Vector3(size));
        if (ShowsSide) GetComponent<Renderer>()?.Tint(FxTint.Of(body.IsAlly));
    }

    protected override void OnCreated()
    {
        _offset = Transform.LocalPosition;
        if (ShowsSide) GetComponent<Renderer>()?.Tint(Color.White);
    }
}

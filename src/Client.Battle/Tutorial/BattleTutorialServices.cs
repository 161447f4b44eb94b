using System.Numerics;
using Client.Screens;
using Client.Tutorials;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Where the battle's hints are shown, and what they watch besides the match.</summary>
public sealed record BattleTutorialServices
{
    public required ITutorialModel Model { get; init; }

    public required IBattleTutorialWindow Window { get; init; }

    /// <summary>The marks over the towers show their part of a hint.</summary>
    public required IMovingPointsContainerWindow MovingPoints { get; init; }

    public required ISettingsWindow Settings { get; init; }

    public required IPlayerControlsWindow Controls { get; init; }

    public required KeyboardControls Keyboard { get; init; }

    public required IBattleCameraView Camera { get; init; }

    public required IVisibilityResolver Visibility { get; init; }

    public required ITharnWorld Physics { get; init; }

    public required Map Map { get; init; }

    public required FrameClock Clock { get; init; }

    /// <summary>Whether nothing solid stands between the camera and a place, wherever the camera looks.</summary>
    public bool IsUncovered(Vector3 place)
    {
        var eye = Camera.BattleCamera.Transform.Position;
        var way = place - eye;
        return !Physics.Raycast(eye, way, out RayHit _, way.Length(), 1 << LayerIds.Geometry);
    }
}

using System.Numerics;
using Client.View;
using Engine;
using Engine.Physics;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Swings round to the face of the player's creature when the match is over, or else to that of whoever still stands, friends first. When
/// the results come, it looks at the team on its <see cref="ResultStage"/>. It moves in real time, and goes on when the match is gone.
/// Enemies are out of the picture, unless the match is not won and only they still stand.
/// </summary>
/// <param name="results">While they are shown, the creature leaves the right half of the picture to them.</param>
public sealed class ResultCamera(Camera camera, ITharnWorld physics, ITharnBodyView bodies, IExtendedWindow results) : IDisposable
{
    private const float FieldOfView = 40;

    /// <summary>Degrees from its nose: the creature looks past the player, towards the tables.</summary>
    private const float BestAngle = 32;
    private const float AngleStep = 20;
    private const float LowPitch = 3;
    private const float HighPitch = 20;

    /// <summary>Of half the picture's width, once the tables need the other side.</summary>
    private const float AsideShare = 0.52f;
    private const float SwingRate = 2.4f;
    private const float BeyondAnyFriend = 10000;
    private const float BushRadius = 6;

    /// <summary>Costs count in degrees from the best angle. This is that of one hidden part of the creature.</summary>
    private const float HiddenCost = 200;
    private const float ChangeCost = 45;

    private readonly List<TharnBody> _friends = new(6);
    private readonly float _usualFieldOfView = camera.FieldOfView;
    private ResultStage? _stage;
    private bool _hasBegun;
    private TharnBody? _hero;
    private Vector3 _middle;
    private float _height;
    private Shot _wanted;
    private Shot _now;

    /// <summary>The team stands on its stage, away from what is left of the fight.</summary>
    public bool ShowsStage => _stage is not null;

    /// <param name="model">Null once the match is no longer shown.</param>
    /// <param name="seconds">Of real time, since the last frame.</param>
    public void Update(GameStateModel? model, float seconds)
    {
        var isCut = model is not null && _stage is null && Follow(model);
        if (_stage is null && (_hero.IsGone() || IsOwn(_hero))) HideEnemies();
        if (!_hasBegun) return;
        // Nobody wants to watch the way there.
        isCut |= _stage is null && results.IsShown && !_hero.IsGone() && EnterStage(_hero);
        var share = 1 - MathF.Exp(-SwingRate * seconds);
        _now = new Shot(
            _now.Yaw + (MathF.IEEERemainder(_wanted.Yaw - _now.Yaw, 360) * share), float.Lerp(_now.Pitch, _wanted.Pitch, share),
            float.Lerp(_now.Distance, _wanted.Distance, share), float.Lerp(_now.Aside, results.IsShown ? AsideShare : 0, share));
        camera.FieldOfView = isCut ? FieldOfView : float.Lerp(camera.FieldOfView, FieldOfView, share);

        // On its way round it comes closer rather than going through a wall.
        var isBlocked = physics.Raycast(_middle, _now.Direction, out RayHit wall, _now.Distance, 1 << LayerIds.Geometry);
        var view = camera.Transform;
        view.Position = _middle + (_now.Direction * (isBlocked ? MathF.Max(wall.Distance - 0.5f, 1) : _now.Distance));
        // What stands between dissolves, the creature itself must not.
        camera.Clearing = MathF.Max(Vector3.Distance(view.Position, _middle) - (1.3f * _height), 0);
        (camera.Followed, camera.Aimed, camera.FreeSight) = (new Vector4(_middle, _height / 2), default, 0);
        var screen = camera.Runtime.Screen.Size;
        var halfWidth = MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree) * screen.X / MathF.Max(screen.Y, 1);
        var turn = MathF.Atan(_now.Aside * halfWidth) / Vectors.RadiansPerDegree;
        var look = Rotations.FromEuler(_now.Pitch - 2, _now.Yaw + 180 + turn, 0);
        view.Rotation = isCut ? look : Quaternion.Slerp(view.Rotation, look, 1 - MathF.Exp(-8 * SwingRate * seconds));
    }

    /// <summary>The camera serves the next match too, however this one ended.</summary>
    public void Dispose()
    {
        if (!camera.IsDestroyed) camera.FieldOfView = _usualFieldOfView;
    }

    /// <summary>False on a map that has none.</summary>
    private bool EnterStage(TharnBody hero)
    {
        var distance = (_height * 2.6f) + 6;
        _stage = ResultStage.Find(physics, bodies, distance);
        if (_stage is null) return false;
        _stage.Gather(hero, _friends, BestAngle);
        _middle = MiddleOf(hero);
        _now = _wanted = new Shot(_stage.Yaw, LowPitch, distance, AsideShare);
        return true;
    }

    private static bool IsOwn(TharnBody body) => body.IsAlly || body.IsPlayer;

    /// <summary>In each frame: the match puts everybody back where he was.</summary>
    private void HideEnemies()
    {
        foreach (var body in bodies.Seen)
        {
            if (!IsOwn(body)) ResultStage.TakeAway(body);
        }
    }

    private Vector3 MiddleOf(TharnBody hero) => hero.Transform.Position + (Vector3.UnitY * _height * 0.55f);

    /// <returns>It is a cut: the camera was further away than it will stand, and land would pass before it on the way.</returns>
    private bool Follow(GameStateModel model)
    {
        GatherFriends(model);
        var isNew = _hero.IsGone() || !_hero.SceneObject.ActiveInHierarchy;
        if (isNew) _hero = FindHero(model);
        if (_hero is null) return false;
        _height = Math.Clamp(_hero.Height, 3, 7);
        _middle = MiddleOf(_hero);
        var best = FindBestShot(out var cost);
        if (isNew || Cost(_wanted) > cost + ChangeCost) _wanted = best;
        if (!isNew) return false;
        _hasBegun = true;
        // The match may have ended while it looked through its scope.
        _hero.SetZoomed(false);
        var way = camera.Transform.Position - _middle;
        var angles = Rotations.ToEuler(Rotations.Look(way));
        var isFar = way.Length() > best.Distance;
        _now = isFar ? best : new Shot(angles.Y, -MathF.IEEERemainder(angles.X, 360), way.Length());
        return isFar;
    }

    /// <summary>In each frame: the match may be gone when they are asked to line up.</summary>
    private void GatherFriends(GameStateModel model)
    {
        _friends.Clear();
        for (var index = 0; index < Math.Min(model.Players.Count, bodies.Count); index++)
        {
            ref var player = ref model.Players[index];
            if (player.IsAlive && (player.IsAlly || player.IsClient) && bodies[index].Body is { } body) _friends.Add(body);
        }
    }

    private TharnBody? FindHero(GameStateModel model)
    {
        var (hero, nearest) = ((TharnBody?)null, float.MaxValue);
        var world = model.GameState.WorldState;
        var hasWon = world.Match[SingletonUtils.EntityId] is { } match && world.TeamRef[model.ClientId] is { } own
            && MatchResultExtensions.Of(own.TeamId, match.WinnerTeamId) == MatchResult.Victory;
        for (var index = 0; index < Math.Min(model.Players.Count, bodies.Count); index++)
        {
            ref var player = ref model.Players[index];
            var isOwn = player.IsAlly || player.IsClient;
            if (!player.IsAlive || bodies[index].Body is not { } body || (hasWon && !isOwn)) continue;
            var distance = player.IsClient ? 0 : Vector3.Distance(player.Position, camera.Transform.Position);
            if (!isOwn) distance += BeyondAnyFriend;
            if (distance < nearest) (hero, nearest) = (body, distance);
        }

        return hero;
    }

    private Shot FindBestShot(out float least)
    {
        var best = default(Shot);
        least = float.MaxValue;
        for (var turn = 0f; turn < 360; turn += AngleStep)
        {
            foreach (var pitch in (ReadOnlySpan<float>)[LowPitch, HighPitch])
            {
                var shot = new Shot(BestYaw() + turn, pitch, (_height * 2.6f) + 6);
                var cost = Cost(shot);
                if (cost < least) (best, least) = (shot, cost);
            }
        }

        return best;
    }

    private float BestYaw() => Rotations.ToEuler(_hero!.Transform.Rotation).Y + BestAngle;

    private float Cost(Shot shot)
    {
        var eye = _middle + (shot.Direction * shot.Distance);
        var side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, shot.Direction)) * _height * 0.5f;
        var cost = MathF.Abs(MathF.IEEERemainder(shot.Yaw - BestYaw(), 360)) + (3 * shot.Pitch);
        foreach (var offset in (ReadOnlySpan<Vector3>)[Vector3.Zero, side, -side, -0.3f * _height * Vector3.UnitY])
        {
            if (physics.IsTargetObscured(_middle + offset, eye + offset, 1 << LayerIds.Geometry)) cost += HiddenCost;
        }

        for (var index = 0; index < bodies.Count; index++)
        {
            if (bodies[index].Body is not { } other || other == _hero) continue;
            if (IsInTheWay(shot, other.Transform.Position + (Vector3.UnitY * other.Height / 2), other.Height)) cost += HiddenCost;
        }

        var bushes = physics.Map?.Bushes ?? [];
        for (var index = 0; index < bushes.Count; index++)
        {
            if (IsInTheWay(shot, bushes[index].Position, BushRadius)) cost += 2 * HiddenCost;
        }

        return cost;
    }

    private bool IsInTheWay(Shot shot, Vector3 centre, float radius)
    {
        var way = centre - _middle;
        var along = Vector3.Dot(way, shot.Direction);
        return along > 0 && Vector3.Distance(way, shot.Direction * MathF.Min(along, shot.Distance)) < radius;
    }

    /// <summary>Where the camera stands as seen from the creature, in degrees and metres.</summary>
    private readonly record struct Shot(float Yaw, float Pitch, float Distance, float Aside = 0)
    {
        public Vector3 Direction => Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(-Pitch, Yaw, 0));
    }
}

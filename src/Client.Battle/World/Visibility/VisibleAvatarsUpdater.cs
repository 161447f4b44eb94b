using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Finds out twice a second whom the followed player and his friends see. Whoever comes out of cover beside the crosshair is seen at once.
/// </summary>
public sealed class VisibleAvatarsUpdater(
    IBattleCameraView battleCameraView, ITharnDb tharnDb, ITharnWorld tharnWorld, VisibilityManager visibility, ITharnBodyView tharnBodies)
{
    private static readonly int RefreshIntervalTicks = TimeUtils.GetTimeInTicks(0.5f);

    /// <summary>The cosine of the angle around the crosshair in which nobody has to wait for the next look.</summary>
    private const float BesideCrosshair = 0.97f;

    private readonly List<PlayerInfo> _allies = new(6);
    private readonly List<PlayerInfo> _enemies = new(6);
    private PlayerInfo? _self;
    private TickGate _ticks;
    private uint _lastActivePlayerId;

    public void ProcessUpdater(GameStateModel model)
    {
        if (model.Players.Count == 0) return;
        var (state, playerId) = (model.GameState, model.CurrentPlayer.AvatarId);
        if (!_ticks.Pass(state.Time, RefreshIntervalTicks) && playerId == _lastActivePlayerId)
        {
            LookBesideCrosshair(model);
            return;
        }

        _lastActivePlayerId = playerId;
        ResetCaches(model);
        ResolveDirectVisibility(state);
        ResolveIndirectVisibility(state);
    }

    private void LookBesideCrosshair(GameStateModel model)
    {
        if (_self is not { } self) return;
        var camera = battleCameraView.BattleCamera.Transform;
        var (nearest, least) = (default(PlayerInfo), BesideCrosshair);
        for (var index = 0; index < model.Players.Count && index < tharnBodies.Count; index++)
        {
            ref var player = ref model.Players[index];
            if (!player.IsAlive || player.IsAlly || player.IsCurrentPlayer || visibility.IsDirectlyVisible(player.AvatarId)) continue;
            if (tharnBodies[index].Body?.Center is not { } center) continue;
            var share = Vector3.Dot(Vectors.Normalize(center.Position - camera.Position), camera.Forward);
            if (share > least) (nearest, least) = (new PlayerInfo(player.AvatarId, Vector3.Zero, center.Position), share);
        }

        if (nearest.Id == 0 || !IsVisible(model.GameState, self with { RaycastOrigin = camera.Position }, nearest)) return;
        visibility.DirectlyVisible(nearest.Id);
        if (!visibility.IsIndirectlyVisible(nearest.Id)) visibility.IndirectlyVisible(nearest.Id);
    }

    private void ResetCaches(GameStateModel model)
    {
        visibility.Reset();
        _allies.Clear();
        _enemies.Clear();
        _self = null;
        for (var index = 0; index < model.Players.Count && index < tharnBodies.Count; index++)
        {
            ref var player = ref model.Players[index];
            if (!player.IsAlive || tharnBodies[index].Body?.Center is not { } center) continue;
            if (player.IsCurrentPlayer)
            {
                visibility.DirectlyVisible(player.AvatarId);
                visibility.IndirectlyVisible(player.AvatarId);
                _self = new PlayerInfo(player.AvatarId, battleCameraView.BattleCamera.Transform.Position, center.Position);
            }
            else if (player.IsAlly)
            {
                visibility.IndirectlyVisible(player.AvatarId);
                var eyes = player.Position + new Vector3(0, tharnDb.GetCamera(player.TharnDbId).BaseVerticalOffset, 0);
                _allies.Add(new PlayerInfo(player.AvatarId, eyes, center.Position));
            }
            else
            {
                _enemies.Add(new PlayerInfo(player.AvatarId, Vector3.Zero, center.Position));
            }
        }
    }

    private void ResolveDirectVisibility(GameState state)
    {
        if (_self is not { } self) return;
        foreach (var ally in _allies)
        {
            if (IsVisible(state, self, ally)) visibility.DirectlyVisible(ally.Id);
        }

        for (var index = 0; index < _enemies.Count; index++)
        {
            if (!IsVisible(state, self, _enemies[index])) continue;
            visibility.DirectlyVisible(_enemies[index].Id);
            visibility.IndirectlyVisible(_enemies[index].Id);
            _enemies.RemoveAt(index--);
        }
    }

    private void ResolveIndirectVisibility(GameState state)
    {
        foreach (var enemy in _enemies)
        {
            foreach (var ally in _allies)
            {
                if (!IsVisible(state, ally, enemy)) continue;
                visibility.IndirectlyVisible(enemy.Id);
                break;
            }
        }
    }

    private bool IsVisible(GameState state, in PlayerInfo source, in PlayerInfo target)
    {
        if (!AvatarHelpers.IsVisible(state, source.Id, target.Id)) return false;
        var way = target.RaycastTarget - source.RaycastOrigin;
        return !tharnWorld.Raycast(
            source.RaycastOrigin, Vectors.Normalize(way), out HitInfo _, way.Length(), 1 << LayerIds.Geometry, ignoreTriggers: true);
    }

    /// <param name="Id">The avatar.</param>
    /// <param name="RaycastOrigin">Where it looks from.</param>
    /// <param name="RaycastTarget">Where others have to see it.</param>
    private readonly record struct PlayerInfo(uint Id, Vector3 RaycastOrigin, Vector3 RaycastTarget);
}

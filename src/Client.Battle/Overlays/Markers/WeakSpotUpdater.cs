using System.Numerics;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Marks the weak spots of enemies that the player has begun to break, until they have healed.</summary>
public sealed class WeakSpotUpdater(
    IWeakSpotContainerWindow weakSpotContainerWindow, IBattleCameraView battleCameraView, ITargetRegistry targets,
    IVisibilityResolver visibilityResolver,
    ITharnWorld physicsTharnWorld) : IDisposable
{
    private const float OpeningHeat = 0.1f;
    private const float ClosingHeat = 0.001f;

    private readonly List<WeakSpotData> _widgetData = new(16);
    private readonly HashSet<uint> _widgetSet = new(16);

    public void PostUpdate(GameStateModel model)
    {
        CreateNewWidgets(model);
        UpdateWidgets(model);
    }

    public void Dispose()
    {
        foreach (var spot in _widgetData) spot.Widget.Dispose();
        _widgetData.Clear();
        _widgetSet.Clear();
    }

    /// <summary>How much of its health is gone.</summary>
    private static float? GetHeat(GameState state, uint weakSpotId) =>
        state.WorldState.Health[weakSpotId] is { MaxHealth: > 0 } health ? 1 - (health.CurrentHealth / health.MaxHealth) : null;

    private void CreateNewWidgets(GameStateModel model)
    {
        var state = model.GameState;
        foreach (var damage in model.NewOutgoingDamage)
        {
            if (damage.WeakSpotId == 0 || _widgetSet.Contains(damage.WeakSpotId)) continue;
            if (state.WorldState.Avatar[damage.TargetId] is null
                || !AvatarHelpers.AreTeamsDifferent(state, model.ClientId, damage.TargetId))
            {
                continue;
            }

            if (GetHeat(state, damage.WeakSpotId) is not >= OpeningHeat) continue;
            var widget = weakSpotContainerWindow.CreateWeakSpot();
            widget.PlayOpen();
            _widgetSet.Add(damage.WeakSpotId);
            _widgetData.Add(new WeakSpotData(damage.TargetId, damage.WeakSpotId, widget));
        }
    }

    private void UpdateWidgets(GameStateModel model)
    {
        for (var index = _widgetData.Count - 1; index >= 0; index--)
        {
            var spot = _widgetData[index];
            spot.Widget.SetActive(visibilityResolver.IsDirectlyVisible(spot.OwnerId)
                && AvatarHelpers.IsVisible(model.GameState, model.ClientId, spot.OwnerId));
            if (TryUpdate(model.GameState, spot)) continue;
            spot.Widget.PlayClose();
            _widgetData.RemoveAt(index);
            _widgetSet.Remove(spot.WeakSpotId);
        }
    }

    private bool TryUpdate(GameState state, in WeakSpotData spot)
    {
        if (GetHeat(state, spot.WeakSpotId) is not { } heat || heat < ClosingHeat) return false;
        if (targets.FindTarget(state, spot.WeakSpotId, out _) is not { } target) return false;
        spot.Widget.UpdateWidget(target.Center, battleCameraView.BattleCamera, heat, IsTurnedAway(state, spot));
        return true;
    }

    private bool IsTurnedAway(GameState state, in WeakSpotData spot)
    {
        if (state.WorldState.CTransform[spot.OwnerId] is not { } owner || FindWeakSpotBody(state, spot) is not { } body) return false;
        var (view, facing) = (-battleCameraView.BattleCamera.Transform.Forward, Vector3.Transform(body.Orientation, owner.Rotation));
        return Vectors.Angle(view, facing) > MathF.Abs(body.MaxAngle);
    }

    private TharnWeakSpot? FindWeakSpotBody(GameState state, in WeakSpotData spot)
    {
        if (state.WorldState.Avatar[spot.OwnerId] is not { BodyIndex: >= 0 } avatar
            || avatar.BodyIndex >= physicsTharnWorld.Tharns.Count)
        {
            return null;
        }

        var weakSpots = physicsTharnWorld.Tharns[avatar.BodyIndex]!.WeakSpots;
        for (var index = 0; index < weakSpots.Count; index++)
        {
            if (weakSpots[index].EntityId == spot.WeakSpotId) return weakSpots[index] as TharnWeakSpot;
        }

        return null;
    }

    private readonly record struct WeakSpotData(uint OwnerId, uint WeakSpotId, IWeakSpotWidget Widget);
}

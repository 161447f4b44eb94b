using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Turns towards somebody whom the camera does not see.</summary>
public sealed class MovingPointerWidget : Component, IMovingPointerWidget
{
    /// <summary>Stays upright while the pointer turns.</summary>
    public Transform? Icon;

    public float MinAngle = 30;
    public float MaxAngle = 150;

    /// <summary>For what lies at the player's side or behind.</summary>
    public float MinScale = 1;

    /// <summary>For what lies straight ahead.</summary>
    public float MaxScale = 1;
    public Component? ScaledImage;

    public void SetActive(bool active) => SceneObject.Active = active;

    public void UpdatePosition(Vector3 targetPosition, Camera battleCamera)
    {
        CameraUtils.LookAt(Transform, battleCamera, targetPosition, MinAngle, MaxAngle);
        if (Icon is { } icon) icon.Rotation = Quaternion.Identity;
        if (ScaledImage is not { } image) return;
        var camera = battleCamera.Transform;
        var share = Math.Clamp(Vectors.Angle(camera.Forward, targetPosition - camera.Position) / 90, 0, 1);
        image.Transform.LocalScale = new Vector3(float.Lerp(MaxScale, MinScale, share));
    }
}

/// <summary>The templates of the pointers.</summary>
public sealed class MovingPointerContainerWidget : Component
{
    /// <summary>There is only one, for the enemy whom the player has marked.</summary>
    public MovingPointerWidget PlayerMark = null!;
    public MovingPointerWidget EnemyMark = null!;
    public MovingPointerWidget Enemy = null!;
}

public sealed class MovingPointersWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IBattleCameraView battleCamera)
    : BaseWindow<MovingPointerContainerWidget>(prefabsProvider, uiRootProvider, "movingmarkscontainerwidget.prefab", false),
        IMovingPointersWindow
{
    private const int InitialCapacity = 10;

    private ComponentPool<MovingPointerWidget>? _enemyMarkPool;
    private ComponentPool<MovingPointerWidget>? _enemyPool;

    public MovingPointer CreatePointer(MovingPointerType type) => new(
        type switch
        {
            MovingPointerType.PlayerMark => Widget.PlayerMark,
            MovingPointerType.EnemyMark => _enemyMarkPool!.Get(),
            _ => _enemyPool!.Get(),
        },
        type, battleCamera.BattleCamera);

    public void ReturnPointer(MovingPointer pointer)
    {
        if (pointer.Type == MovingPointerType.PlayerMark) Widget.PlayerMark.SetActive(false);
        else (pointer.Type == MovingPointerType.EnemyMark ? _enemyMarkPool! : _enemyPool!).Return((MovingPointerWidget?)pointer.Widget);
    }

    public override void Dispose()
    {
        _enemyMarkPool?.Dispose();
        _enemyPool?.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        _enemyMarkPool = new ComponentPool<MovingPointerWidget>(Widget.EnemyMark, InitialCapacity, false, Widget.Transform).Fill();
        _enemyPool = new ComponentPool<MovingPointerWidget>(Widget.Enemy, InitialCapacity, false, Widget.Transform).Fill();
    }
}

/// <summary>
/// Decides who is worth a pointer: marked enemies, those who marked the player, and everybody while he looks through a scope.
/// </summary>
public sealed class MovingPointersUpdater(IMovingPointersWindow window, IVisibilityResolver vision)
{
    private readonly List<MovingPointer> _tharnPointers = new(12);
    private int _lastTime;

    public void PostUpdate(GameStateModel gsm)
    {
        if (gsm.GameState.ServerTime > _lastTime)
        {
            _lastTime = gsm.GameState.ServerTime;
            RebuildPointers(gsm);
        }

        for (var index = 0; index < Math.Min(_tharnPointers.Count, gsm.Players.Count); index++)
        {
            var pointer = _tharnPointers[index];
            if (pointer.IsEmpty) continue;
            ref var player = ref gsm.Players[index];
            if (player is { IsSpawnFinished: true, Visibility: PlayerVisibility.Visible }
                && vision.IsIndirectlyVisible(player.AvatarId))
            {
                pointer.Show(player.Position);
            }
            else
            {
                pointer.Hide();
            }
        }
    }

    private void RebuildPointers(GameStateModel gsm)
    {
        var world = gsm.GameState.WorldState;
        var isScoped = world.EffectModifiers[gsm.ClientId] is { } effects && (effects.ArtilleryMode || effects.SniperMode);
        var marked = world.MarkOwner[gsm.ClientId] is { IsActive: true } mark ? mark.TargetId : 0;
        while (_tharnPointers.Count < gsm.Players.Count) _tharnPointers.Add(MovingPointer.Empty);
        for (var index = 0; index < gsm.Players.Count; index++)
        {
            ref var player = ref gsm.Players[index];
            var type = player.IsAlly ? MovingPointerType.None
                : player.AvatarId == marked ? MovingPointerType.PlayerMark
                : world.MarkOwner[player.AvatarId] is { IsActive: true } owner && owner.TargetId == gsm.ClientId
                    ? MovingPointerType.EnemyMark
                : isScoped ? MovingPointerType.Enemy : MovingPointerType.None;
            if (type == _tharnPointers[index].Type) continue;
            if (!_tharnPointers[index].IsEmpty) window.ReturnPointer(_tharnPointers[index]);
            _tharnPointers[index] = type == MovingPointerType.None ? MovingPointer.Empty : window.CreatePointer(type);
        }
    }
}

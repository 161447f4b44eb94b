using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Rises where somebody fell, and is gone after a moment.</summary>
public sealed class DeathMarkerWidget : WorldBattleWidget, IDeathMarkerWidget, IPooledMarker<DeathMarkerWidget>
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _glow = null!;

    [Authored]
    private Image _triangle = null!;

    [Authored]
    private RectTransform _iconRect = null!;

    [Authored]
    private Color _enemyColor = Color.Red;

    [Authored]
    private Color _allyColor = Color.Blue;

    /// <summary>Metres above the place.</summary>
    [Authored]
    private float _height = 0.67f;

    private ComponentPool<DeathMarkerWidget>? _pool;
    private Vector3 _position;
    private Camera? _camera;

    public void SetPool(ComponentPool<DeathMarkerWidget> pool) => _pool = pool;

    public void Play(Vector3 position, bool isAlly, Camera currentCam)
    {
        (_position, _camera) = (position, currentCam);
        _iconRect.LocalScale = Vector3.One;
        _iconRect.AnchoredPosition = Vector2.Zero;
        Group.Alpha = 0;
        _glow.Color = _triangle.Color = isAlly ? _allyColor : _enemyColor;
        _sequence.Restart()
            .Scale(_iconRect, 1.5f, 0.2f).Ease(Ease.Flash(2)).With.Alpha(Group, 1, 0.2f)
            .Wait(0.8f)
            .Color(_glow, Color.White, 0.2f).With.Y(_iconRect, 100, 0.2f).With.Alpha(Group, 0, 0.2f)
            .OnUpdate(this, static self => self.SetPosition(self._position, self._camera, self._height));
    }

    public void Dispose()
    {
        _sequence.Kill();
        if (!IsDestroyed) _pool?.Return(this);
    }
}

/// <summary>The root of the screen with these marks.</summary>
public sealed class DeathMarkerContainerWidget : Component;

public sealed class DeathMarkerWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : MarkerWindow<DeathMarkerContainerWidget, DeathMarkerWidget>(
        prefabsProvider, uiRootProvider, "deathmarkercontainer.prefab", "deathmarker.prefab"), IDeathMarkerWindow
{
    public IDeathMarkerWidget Create() => Take();
}

using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Points for a while at somebody who hit the player, from around the crosshair.</summary>
public sealed class DamageEffectWidget : Component, IDamageEffectWidget
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _openSequence = new();

    [Authored]
    private CanvasGroup _image = null!;

    [Authored]
    private float _duration = 0.3f;

    private Camera? _battleCamera;

    public bool IsAlive { get; private set; }

    public IncomingDamageId Id { get; private set; }

    public void Init(Camera battleCamera, IncomingDamageId id)
    {
        (_battleCamera, Id, IsAlive) = (battleCamera, id, true);
        _image.Alpha = 0;
        Open();
    }

    public void Open()
    {
        Transform.LocalScale = new Vector3(3);
        _openSequence.Restart().Scale(Transform, 1, 0.5f);
    }

    /// <summary>Every new hit starts it anew.</summary>
    public void Play()
    {
        IsAlive = true;
        _sequence.Restart()
            .Alpha(_image, 1, _duration).Ease(EaseKind.OutQuart).Wait(0.5f)
            .Alpha(_image, 0, _duration).Ease(EaseKind.OutQuart).Wait(8)
            .OnComplete(this, static self => self.IsAlive = false);
    }

    public void UpdatePosition(Vector3 sourcePosition) => CameraUtils.PointAsOnMap(Transform, _battleCamera, sourcePosition);

    protected override void OnDisabled()
    {
        _sequence.Kill();
        _openSequence.Kill();
        IsAlive = false;
    }
}

/// <summary>The templates of these pointers, and the warning that the player is about to die.</summary>
public sealed class IncomeDamageContainerWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    public DamageEffectWidget SmallDamagePrefab = null!;
    public DamageEffectWidget RegularDamagePrefab = null!;
    public DamageEffectWidget BigDamagePrefab = null!;
    public CanvasGroup CritDamageVignette = null!;

    private bool _inDanger;

    public void SetDanger(bool inDanger)
    {
        if (inDanger == _inDanger) return;
        _inDanger = inDanger;
        _sequence.Restart().Alpha(CritDamageVignette, inDanger ? 1 : 0, 0.5f);
    }

    protected override void OnDisabled()
    {
        _sequence.Kill();
        _inDanger = false;
        CritDamageVignette.Alpha = 0;
    }
}

using System.Numerics;
using Engine;
using Tharn.Common;

namespace Client.Battle;

/// <summary>Marks the moment in which an ability strikes. One mark shows at a time.</summary>
public sealed class HitmarkersWidget : Component
{
    /// <summary>How far the roar's mark floats up, in canvas units.</summary>
    private const float RoarRise = 60;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _kus = null!;

    [Authored]
    private CanvasGroup _aoe = null!;

    [Authored]
    private CanvasGroup _carnoAbility = null!;

    [Authored]
    private CanvasGroup _trexAbility = null!;

    private Vector2 _trexAbilityStartPosition;

    /// <summary>Remembers where the roar's mark starts.</summary>
    public void Init() => _trexAbilityStartPosition = _trexAbility.Rect!.AnchoredPosition;

    /// <summary>Abilities without a mark show nothing.</summary>
    public void Play(AbilityType abilityType)
    {
        if (abilityType == AbilityType.Bite) KusPlay();
        else if (abilityType == AbilityType.TailSweep) AoePlay();
        else if (abilityType == AbilityType.Charge) CarnoAbilityPlay();
        else if (abilityType == AbilityType.Roar) TrexAbilityPlay();
    }

    public void KusPlay()
    {
        var mark = _kus.Transform;
        Start(_kus, new Vector3(0.95f, 0.9f, 1))
            .Alpha(_kus, 0.7f, 0.1f).With.ScaleX(mark, 1, 0.1f).With.ScaleY(mark, 1.1f, 0.1f)
            .ScaleY(mark, 0.95f, 0.1f)
            .Wait(1)
            .Scale(mark, 2, 0.2f).With.Alpha(_kus, 0, 0.2f);
    }

    public void AoePlay() =>
        Start(_aoe, new Vector3(0.9f, 0.9f, 1)).Alpha(_aoe, 0.7f, 0.1f).With.Scale(_aoe.Transform, 1, 0.1f).Wait(0.4f)
            .Alpha(_aoe, 0, 0.75f);

    public void CarnoAbilityPlay() => Start(_carnoAbility, Vector3.One)
        .Alpha(_carnoAbility, 1, 0.1f).With.Scale(_carnoAbility.Transform, 3, 1).At(0.1f).Alpha(_carnoAbility, 0, 1);

    public void TrexAbilityPlay()
    {
        var rect = _trexAbility.Rect!;
        rect.AnchoredPosition = _trexAbilityStartPosition;
        Start(_trexAbility, Vector3.One)
            .Alpha(_trexAbility, 1, 0.1f).With.Y(rect, _trexAbilityStartPosition.Y + RoarRise, 1).With.Scale(rect, 3, 1)
            .At(0.1f).Alpha(_trexAbility, 0, 1);
    }

    private Sequence Start(CanvasGroup mark, Vector3 scale)
    {
        foreach (var each in (ReadOnlySpan<CanvasGroup>)[_kus, _aoe, _carnoAbility, _trexAbility]) each.SceneObject.Active = each == mark;
        mark.Transform.LocalScale = scale;
        mark.Alpha = 0;
        return _sequence.Restart().OnComplete(mark.SceneObject, static shown => shown.Active = false);
    }
}

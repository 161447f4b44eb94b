using System.Numerics;
using Client.Texts;
using Engine;
using Tharn.Common.WorldState;

namespace Client.Battle;

/// <summary>The numbers over one target, and their sum. It ends by itself when the player leaves the target alone.</summary>
public sealed class DamageNumberGroupWidget : WorldBattleWidget, IDamageNumberGroup
{
    private const DamageFlags Boosts = (DamageFlags)3;

    /// <summary>The share of the screen's height that it keeps below: a tower's middle is high up, where the score stands.</summary>
    private const float Ceiling = 0.62f;

    /// <summary>The room of a sum, in canvas units.</summary>
    private static readonly Vector2 SumSize = new(56, 20);

    private readonly SequenceSlot _sequence = new();
    private readonly Vector2 _defaultPos = new(-170, 0);

    [Authored]
    private RectTransform _sum = null!;

    private DamageNumberPool<DamageNumberWidget> _damagePool = null!;
    private DamageNumberPool<SpecialDamageNumberWidget> _specialDamagePool = null!;
    private double _lastDamageTime;
    private float _totalDamage;
    private int _hits;
    private int _specialHits;
    private bool _hiding;
    private float _sumHeight;

    /// <summary>Seconds without damage.</summary>
    public float LifeTime = 2;
    public Text TotalDamageText = null!;
    public DamageNumberWidget RegularNumberPrefab = null!;
    public SpecialDamageNumberWidget SpecialNumberPrefab = null!;

    public uint TargetId { get; private set; }

    public bool HasAccuratePosition { get; set; }

    public Vector3 Center { get; set; }

    public bool IsAlive { get; private set; }

    /// <summary>Begins anew for a target.</summary>
    public void Init(uint targetId)
    {
        (TargetId, HasAccuratePosition, IsAlive) = (targetId, false, true);
        (_totalDamage, _hits, _specialHits) = (0, 0, 0);
        _lastDamageTime = Clock.UnscaledTime;
        Transform.SetAsLastSibling();
        PlayShow();
    }

    public void SetPosition(Vector3 worldPosition, Camera battleCamera)
    {
        SetPosition(worldPosition, battleCamera, 0);
        Place.Position = Place.Position with { Y = MathF.Min(Place.Position.Y, Runtime.Screen.Height * Ceiling) };
    }

    public void AddDamage(Damage damage, Tharn.Common.RuleBook.DamageType damageType, bool isShield)
    {
        var flags = damage.Flags;
        if (isShield) AddDamageNumber(damage.Amount, DamageNumberColor.Shield);
        else if ((flags & Boosts) == DamageFlags.Critical) AddSpecialDamageNumber(damage.Amount, SpecialDamageColor.Crit);
        else if (damageType.UseLargeDamageNumbers) AddSpecialDamageNumber(damage.Amount, SpecialDamageColor.Ability);
        else AddDamageNumber(damage.Amount, GetColor(flags));
    }

    public void AddDamageNumber(float damage, DamageNumberColor color)
    {
        _damagePool.Get().PlayDamage(damage, color, _hits++);
        AddDamage(damage);
    }

    public void AddSpecialDamageNumber(float damage, SpecialDamageColor color)
    {
        _specialDamagePool.Get().PlayDamage(damage, color, _specialHits++);
        AddDamage(damage);
    }

    public void AddDamage(float damage)
    {
        _lastDamageTime = Clock.UnscaledTime;
        if (_hiding) PlayShow();
        _totalDamage += damage;
        TotalDamageText.WriteAmount((int)_totalDamage);
    }

    public void Update()
    {
        if (LifeTime < Clock.UnscaledTime - _lastDamageTime && IsAlive && !_hiding) PlayHide();
        _damagePool.ReturnPlayedNumbers();
        _specialDamagePool.ReturnPlayedNumbers();
    }

    /// <summary>Puts the sum below those of newer groups that it would cover: their targets stand, or fell, in one place.</summary>
    internal void StackSum(List<DamageNumberGroupWidget> groups)
    {
        var height = _sumHeight;
        for (var index = groups.Count - 1; groups[index] != this; index--)
        {
            if (!groups[index].Group.SceneObject.Active) continue;
            var apart = (Place.Position - groups[index].Place.Position) / Place.WorldScale.X;
            var gap = apart.Y + height - groups[index]._sum.AnchoredPosition.Y;
            // Touching is allowed, else a rounding error would push for ever.
            if (!(MathF.Abs(apart.X) < SumSize.X && MathF.Abs(gap) < SumSize.Y - 1)) continue;
            height -= SumSize.Y + gap;
            index = groups.Count;
        }

        _sum.AnchoredPosition = _sum.AnchoredPosition with { Y = height };
    }

    protected override void OnCreated()
    {
        _sumHeight = _sum.AnchoredPosition.Y;
        _damagePool = new DamageNumberPool<DamageNumberWidget>(RegularNumberPrefab);
        _specialDamagePool = new DamageNumberPool<SpecialDamageNumberWidget>(SpecialNumberPrefab);
    }

    /// <summary>It does not come back with its screen: by then the fight has gone on, or it is another life.</summary>
    protected override void OnDisabled()
    {
        IsAlive = false;
        Group.Alpha = 0;
        _sequence.Kill();
        _damagePool.ReturnAllNumbers();
        _specialDamagePool.ReturnAllNumbers();
    }

    private static DamageNumberColor GetColor(DamageFlags flags) => flags switch
    {
        DamageFlags.None => DamageNumberColor.Default,
        DamageFlags.Armor or DamageFlags.Carapace or DamageFlags.ForceProtection => DamageNumberColor.Weak,
        DamageFlags.WeakMark or DamageFlags.WeakRage => DamageNumberColor.VeryWeak,
        DamageFlags.StrongRage or DamageFlags.StrongMark => DamageNumberColor.VeryStrong,
        _ => DamageNumberColor.Strong,
    };

    /// <summary>Also of one that is just fading.</summary>
    private void PlayShow()
    {
        _hiding = false;
        TotalDamageText.Rect!.AnchoredPosition = _defaultPos;
        _sequence.Restart().Alpha(Group, 1, 0.1f);
    }

    private void PlayHide()
    {
        _hiding = true;
        _sequence.Restart()
            .Alpha(Group, 0, 0.2f).With.Y(TotalDamageText.Rect!, 54, 0.2f)
            .Call(this, static self => (self.IsAlive, self._hiding) = (false, false));
    }
}

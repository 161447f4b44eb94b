using System.Numerics;
using Tharn.Common;
using Tharn.Common.WorldState;

namespace Tharn.Tests.Systems;

public sealed class EffectTests : IDisposable
{
    private static readonly Vector3 Place = new(0, 0, -40);
    private readonly RulesMatch _match = new();

    public void Dispose() => _match.Dispose();

    /// <param name="values">Of several effects of the type, in this order.</param>
    [Theory]
    [InlineData(EffectType.Slow, new[] { -0.3f, -0.5f }, nameof(EffectModifiers.SlowMultiplier), 0.5f)]
    [InlineData(EffectType.Haste, new[] { 0.2f, 0.5f }, nameof(EffectModifiers.HasteMultiplier), 1.5f)]
    [InlineData(EffectType.Slow, new[] { -0.4f, 0.2f }, nameof(EffectModifiers.SlowMultiplier), 1.2f)]
    [InlineData(EffectType.Slow, new[] { 0.2f, -0.4f }, nameof(EffectModifiers.SlowMultiplier), 0.6f)]
    [InlineData(EffectType.DispersionMultiplierV, new[] { 0.5f, -0.5f }, nameof(EffectModifiers.DispersionIncreaseMultiplierV), 1.5f)]
    [InlineData(EffectType.DispersionMultiplierV, new[] { 0.5f, -0.5f }, nameof(EffectModifiers.DispersionDecreaseMultiplierV), 0.5f)]
    [InlineData(EffectType.LifeSteal, new[] { 0.4f, 0.3f }, nameof(EffectModifiers.AbilityLifeStealRatio), 0.4f)]
    [InlineData(EffectType.ProjectileSpeedMultiplier, new[] { 2f, 3f }, nameof(EffectModifiers.ProjectileSpeedMultiplier), 6f)]
    [InlineData(EffectType.AdditionalBulletsPerShot, new[] { 2f, 3f }, nameof(EffectModifiers.AdditionalBulletsPerShot), 3f)]
    [InlineData(EffectType.WeaponRangeModify, new[] { 2f, 3f }, nameof(EffectModifiers.WeaponRangeMultiplier), 2f)]
    public void EffectsOfOneTypeAddUpByItsRule(EffectType type, float[] values, string field, float expected)
    {
        var id = _match.Add(0, Place);
        foreach (var value in values) _match.Give(id, _match.AddEffect(type, value));
        _match.Tick();
        Assert.Equal(expected, (float)typeof(EffectModifiers).GetField(field)!.GetValue(_match.Rows.EffectModifiers[id])!, 3);
    }

    /// <param name="duration">In ticks; less than none never ends.</param>
    /// <param name="delay">Of the caller; the rules have two more where it is not zero.</param>
    /// <param name="acts">The ticks after the call in which it counts.</param>
    [Theory]
    [InlineData(0, 0, new[] { 1 })]
    [InlineData(2, 0, new[] { 1, 2, 3 })]
    [InlineData(-1, 0, new[] { 1, 2, 3, 4, 5, 6, 7, 8 })]
    [InlineData(1, 3, new[] { 5, 6, 7 })]
    public void AnEffectActsForItsTime(int duration, int delay, int[] acts)
    {
        var id = _match.Add(0, Place);
        var effect = _match.AddEffect(EffectType.Root, 0, duration);
        if (delay > 0) _match.Rules.EffectRules[effect]!.DelayTicks = 2;
        _match.Give(id, effect, delay);
        var seen = new List<int>();
        for (var tick = 1; tick <= 8; tick++)
        {
            _match.Tick();
            if (_match.Rows.EffectModifiers[id]!.Root) seen.Add(tick);
        }

        Assert.Equal(acts, seen);
    }

    [Fact]
    public void BurnsBleedsHealsAndPushesComeFromTheirAuthor()
    {
        var author = _match.Add(0, Place);
        var victim = _match.Add(1, Place + new Vector3(0, 0, 10));
        var burn = _match.AddEffect(EffectType.BurnPercentage, 0.05f, 1, author);
        _match.Rules[burn]!.AddEffectDamageType().DamageTypeIndex = RulesMatch.Blast;
        _match.Give(victim, burn);
        _match.Tick();

        // A second burn of the same kind is ignored and does not go on for longer.
        _match.Give(victim, burn);
        _match.Tick(4);
        Assert.Equal(100, _match.Lost(victim));
        Assert.Equal(author, _match.Rows.Combat[victim]!.LastDamageSourceId);

        _match.Give(victim, _match.AddEffect(EffectType.HealByPercentageOfAbsentHealth, 0.5f, 0, author));
        _match.Tick(2);
        Assert.Equal(50, _match.Lost(victim));

        _match.Give(victim, _match.AddEffect(EffectType.KnockBack, 2, 1, author));
        _match.Tick(4);
        Assert.Equal(-30 + 4, _match.Rows.CTransform[victim]!.Position.Z, 2);
        Assert.Null(_match.Rows.KnockBackEffect[victim]);
    }

    [Fact]
    public void WhoSuffersTogetherSharesTheWorstAndSomeEffectsSpread()
    {
        var ids = Enumerable.Range(0, 3).Select(i => _match.Add(0, Place + new Vector3(i * 10, 0, 0))).ToArray();
        var empathy = _match.AddEffect(EffectType.SlowEmpathy, 0.5f);
        foreach (var id in ids[..2]) _match.Give(id, empathy);
        _match.Give(ids[0], _match.AddEffect(EffectType.Slow, -0.6f));
        _match.Tick();
        Assert.Equal([0.4f, 0.7f, 1f], ids.Select(id => MathF.Round(_match.Rows.EffectModifiers[id]!.SlowMultiplier, 3)));

        var spread = _match.AddEffect(EffectType.EffectSpread, 15, 3);
        _match.Rules[spread]!.AddEffectRulesRef().EffectRulesId = _match.AddEffect(EffectType.Root, 0);
        _match.Give(ids[0], spread);
        _match.Tick(2);
        Assert.Equal([false, true, false], ids.Select(id => _match.Rows.EffectModifiers[id]!.Root));
    }

    /// <summary>Changes by steps, or comes in pulses.</summary>
    [Fact]
    public void ValuesFollowTheTime()
    {
        var id = _match.Add(0, Place);
        var (linear, pulse) = (_match.AddEffect(EffectType.Haste, 0, 10), _match.AddEffect(EffectType.DamageBoost, 0, 10));
        _match.Rules.EffectRules[linear]!.ValueType = EffectValueType.DynamicValue;
        var change = _match.Rules[linear]!.AddLinearEffectRules();
        (change.InitialValue, change.FinalValue, change.ValueChangePerTick) = (1, 0.5f, -0.2f);
        _match.Rules.EffectRules[pulse]!.ValueType = EffectValueType.PeriodicValue;
        (_match.Rules[pulse]!.AddPeriodicEffectRules().Value, _match.Rules.PeriodicEffectRules[pulse]!.PeriodTicks) = (1, 2);
        _match.Give(id, linear);
        _match.Give(id, pulse);
        var seen = new List<(float, float)>();
        for (var i = 0; i < 4; i++)
        {
            _match.Tick();
            var mods = _match.Rows.EffectModifiers[id]!;
            seen.Add((MathF.Round(mods.HasteMultiplier, 2), mods.DamageBoostMultiplier));
        }

        Assert.Equal([(2, 2), (1.8f, 1), (1.6f, 2), (1.5f, 1)], seen);
    }
}

using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;
using Tharn.Settings.FactionMechanic;
using Tharn.Settings.Weapons;
using Tharn.Sim.Rules;

namespace Tharn.Tests.RuleBooks;

/// <summary>Designers' mistakes cost a log line and a default, never a match.</summary>
public sealed class SettingsTests
{
    private const string Missing = "Non-optional attribute 'x' was not found in catalog. Falling back to default value...";
    private const string IsText = "Parameter 'x' is a string, but it is used as a number. Attempting to parse...";

    private readonly TableSet _ruleBook = new(new TableSet.Pools());

    public static TheoryData<object?, bool, float, string> Numbers => new()
    {
        { 2.5, false, 2.5f, "" },
        { 7, false, 7, "" },
        { "2.5", false, 2.5f, IsText },
        { "abc", false, 9, IsText },
        { 3_000_000_000L, false, 9, "" },
        { true, false, 9, "" },
        { null, false, 9, Missing },
        { null, true, 9, "" },
    };

    [Theory]
    [MemberData(nameof(Numbers))]
    public void ANumberIsReadOrTheDefaultCounts(object? value, bool isOptional, float expected, string error)
    {
        using var log = EngineLog.Record();
        Assert.Equal(expected, BundleReader.ExtractNumber(Bundle(value), "x", 9, isOptional));
        Assert.Equal(error, string.Join('\n', log.Errors));
    }

    [Theory]
    [InlineData("1, 2,, 3", "1 2 3", 0)]
    [InlineData("", "", 0)]
    [InlineData("5", "5", 0)]
    [InlineData("1, -2", "8 9", 2)]
    public void ListsAreTextsWithCommas(string text, string expected, int errors)
    {
        using var log = EngineLog.Record();
        Assert.Equal(expected, string.Join(' ', BundleReader.ExtractUintArray(Bundle(text), "x", [8, 9])));
        Assert.Equal(errors, log.Errors.Count());
    }

    [Fact]
    public void EachModeReadsItsOwnScores()
    {
        var settings = Bundles.Of(("Conquest_score_TeamScorePerKill", 1), ("Elimination_score_TeamScorePerKill", 2));
        var score = new Score();
        new GamePlaySettings().CopyTo(score, MatchMode.Elimination, settings);
        Assert.Equal(2, score.TeamScorePerKill);
    }

    public static TheoryData<object, string> Parameters => new()
    {
        { new TimeParameter("x", 0.29), "5" },
        { new TimeParameter("x", double.PositiveInfinity), "-2147483648" },
        { new MultiplierParameter("x", -0.5), "0.5" },
        { new SpeedParameter("x", 10), "0.5" },
        { new AccelerationParameter("x", 20), "0.050000004" },
        { new WeaponDispersionSettings.DispersionParameter("x", 2), "0.017453292" },
    };

    [Theory]
    [MemberData(nameof(Parameters))]
    public void ADefaultIsConvertedLikeAValue(object parameter, string expected) => Assert.Equal(expected, Resolve(parameter, null));

    public static TheoryData<object, object?, string, int> Values => new()
    {
        { new FloatParameter("x", 1), "12.5", "12.5", 0 },
        { new FloatParameter("x", 1), "12,5", "1", 1 },
        { new BoolParameter("x", false), " TRUE ", "True", 0 },
        { new BoolParameter("x", false), "yes", "False", 1 },
        { new IntParameter("x", 9), "3.0", "3", 0 },
        { new IntParameter("x", 9), 3.0, "9", 1 },
        { new EnumParameter<EffectType>("x", EffectType.Slow), "root", "Root", 0 },
        { new EnumParameter<EffectType>("x", EffectType.Slow), 99, "99", 0 },
        { new EnumParameter<EffectType>("x", EffectType.Slow), true, "Slow", 1 },
        { new FloatParameter("/X/", 1), 4, "4", 0 },
        { new FloatParameter("x", 1), null, "1", 1 },
        { new FloatParameter("x", 1, isOptional: true), null, "1", 0 },
        { new FloatParameter("x", 1) { IsEnabled = false }, 4, "0", 0 },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void AParameterForgivesWhatItCan(object parameter, object? value, string expected, int errors)
    {
        using var log = EngineLog.Record();
        Assert.Equal(expected, Resolve(parameter, Bundle(value)));
        Assert.Equal(errors, log.Errors.Count());
    }

    /// <summary>A blade that charges faster than it discharges must still discharge.</summary>
    [Theory]
    [InlineData(3, 1, 3)]
    [InlineData(1, 3, 1)]
    [InlineData(1, 0, 1)]
    public void ASawBladeAlwaysDischarges(int chargeS, int dischargeS, int speed)
    {
        _ruleBook.DamageType.Insert(1).Id = "saw_blade_dmg";
        var member = _ruleBook.CreateEntity();
        var blade = new WeaponSawBladeSettings();
        (blade.FullChargeTime.DefaultValue, blade.FullDisChargeTime.DefaultValue) = (chargeS, dischargeS);
        blade.Fill(_ruleBook, member, 1, null);
        Assert.Equal(speed, member.DropTeamSawBlade!.DischargeSpeedPerTick);
    }

    [Theory]
    [InlineData(1000, 0.001f, 0.1f)]
    [InlineData(0, 0, 0)]
    public void RageIsCountedInSharesOfItsBar(int points, float perPoint, float removed)
    {
        var member = _ruleBook.CreateEntity();
        new FactionMechanicRageSettings { RageDamageCount = new FloatParameter("x", points) }.Fill(_ruleBook, member, 1, null);
        Assert.Equal((perPoint, removed), (member.DropTeamRage!.ActivationDamageCoefficient, member.DropTeamRage.RemovePerInterval));
    }

    [Fact]
    public void AWeaponEffectIsAnEntityOfItsOwn()
    {
        var member = _ruleBook.CreateEntity();
        var debuff = new WeaponDebuffSettings { Effect = new PeriodicEffectSettings() };
        debuff.Fill(_ruleBook, member, 7, null);
        Assert.Null(member.DropTeamWeaponStacks);

        debuff.Fill(_ruleBook, member, 7, Bundles.Of(
            ("parameters/isStacking", true), ("parameters/StacksHitMultiplier", 1), ("parameters/StacksTimeoutT", 1),
            ("parameters/StacksToTriggerEffect", 5),
            ("parameters/EffectDurationS", 2), ("parameters/EffectValue", 30), ("parameters/EffectPeriodS", 0.5)));
        var effect = _ruleBook[member.DropTeamWeaponEffect!.EffectRulesId]!;
        var rules = effect.EffectRules!;
        Assert.Equal((7u, member.Id, 40), (rules.AvatarId, rules.SourceRulesId, rules.DurationTicks));
        Assert.Equal((30, 10), (effect.PeriodicEffectRules!.Value, effect.PeriodicEffectRules.PeriodTicks));
    }

    [Fact]
    public void AnEffectHasOneKindOfValue()
    {
        var effect = new EffectBuilder(EffectType.Slow, _ruleBook, null).SetDurationS(2.99f).Constant.SetValue(1);
        effect.Constant.SetValue(2).ValidateValueType();
        Assert.Equal((59, 2), (effect.Entity.EffectRules!.DurationTicks, effect.Entity.ConstantEffectRules!.Value));
        Assert.Throws<NotSupportedException>(() => effect.Periodic.SetValue(1).ValidateValueType());
    }

    private static ReadonlyBundle Bundle(object? value) => value switch
    {
        null => ReadonlyBundle.Empty,
        int number => Bundles.Of(("x", number)),
        long number => Bundles.Of(("x", number)),
        double number => Bundles.Of(("x", number)),
        bool flag => Bundles.Of(("x", flag)),
        _ => Bundles.Of(("x", (string)value)),
    };

    private string Resolve(object parameter, IReadonlyBundle? bundle) => parameter switch
    {
        CatalogParameter<double, float> number => Resolve(number, bundle),
        CatalogParameter<double, int> time => Resolve(time, bundle),
        CatalogParameter<long, int> whole => Resolve(whole, bundle),
        CatalogParameter<bool, bool> flag => Resolve(flag, bundle),
        _ => Resolve((CatalogParameter<EffectType, EffectType>)parameter, bundle),
    };

    private string Resolve<TDesign, TValue>(CatalogParameter<TDesign, TValue> parameter, IReadonlyBundle? bundle)
    {
        var result = default(TValue)!;
        parameter.ResolveValue(_ruleBook, bundle, ref result);
        return FormattableString.Invariant($"{result}");
    }
}

namespace Tharn.Meta;

/// <summary>How strong a creature is for matchmaking.</summary>
public readonly record struct GearScore(double Value)
{
    public static implicit operator GearScore(double value) => new(value);
}

/// <summary>Works out the gear score of a creature, be it owned or only described.</summary>
public sealed class TharnGearScore
{
    private readonly List<AbilityDescription> _abilities = [];
    private int _tharnLevel;
    private double _kTharn;

    /// <summary>Whatever its slots hold counts, even behind a lock.</summary>
    public static TharnGearScore From(Tharn tharn)
    {
        var score = new TharnGearScore { _kTharn = tharn.Balance.GearScoreK, _tharnLevel = tharn.Level };
        score._abilities.AddRange(tharn.AbilitySlots.SelectMany(slot => slot.Ability).Select(ability => ability.Description));
        return score;
    }

    public TharnGearScore SetTharn(TharnBlueprint blueprint)
    {
        _kTharn = blueprint.InitialBalance.GearScoreK;
        return this;
    }

    public TharnGearScore SetTharnLevel(int level)
    {
        _tharnLevel = level;
        return this;
    }

    public TharnGearScore AddAbility(AbilityDescription ability)
    {
        _abilities.Add(ability);
        return this;
    }

    public double Calculate() => (_abilities.Sum(ability => ability.GearScoreK(_tharnLevel)) + _kTharn + 1) * _tharnLevel;
}

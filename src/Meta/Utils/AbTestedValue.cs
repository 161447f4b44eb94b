/*
 * Holds a default beside optional values for experiment groups. CreateOptional reads the groups'
 * attributes from under the property's path, then the property itself, and turns the framework's
 * exceptions into failures; Resolve later picks the value for one player's group.
 */
namespace Tharn.Meta;

/// <summary>
/// A value of the catalog that an experiment gives some groups of players differently: "hide_in_shop" and "hide_in_shop/b".
/// </summary>
public sealed class AbTestedValue<TValue>(TValue defaultValue, IReadOnlyDictionary<ExperimentGroup, TValue>? testValues)
{
    public static Validated<Option<AbTestedValue<TValue>>> CreateOptional(
        ItemBlueprint blueprint, BundlePath property, Func<BundleValue, TValue> propertyMapper)
    {
        // Follows the attribute being read, so that the catch below names the group's path when it
        // was the group's value that couldn't be mapped.
        var path = property;
        try
        {
            Dictionary<ExperimentGroup, TValue>? testValues = null;
            foreach (var group in Enum.GetValues<ExperimentGroup>())
            {
                path = property + group.ToString();
                if (blueprint.Attributes.GetOptional(path).TryGetValue(out var testValue))
                    (testValues ??= [])[group] = propertyMapper(testValue);
            }

            path = property;
            if (blueprint.Attributes.GetOptional(property).TryGetValue(out var value))
            {
                return Validated<Option<AbTestedValue<TValue>>>.Success(
                    Option.Some(new AbTestedValue<TValue>(propertyMapper(value), testValues)));
            }

            // Group values without a default fail, as players of the other groups would get
            // nothing; no attribute at all is a success with an empty option.
            return testValues is null
                ? Validated<Option<AbTestedValue<TValue>>>.Success(default)
                : Validated<Option<AbTestedValue<TValue>>>.Fail(property.Value, "Attribute required", blueprint);
        }
        catch (NexarchException error)
        {
            return Validated<Option<AbTestedValue<TValue>>>.Fail(path.Value, error.Message, blueprint);
        }
    }

    /// <summary>
    /// The default serves both a player without a group and a group without a value of its own.
    /// </summary>
    public TValue Resolve(Option<ExperimentGroup> abGroup) =>
        abGroup.TryGetValue(out var group) && testValues is not null && testValues.TryGetValue(group, out var value) ? value : defaultValue;
}

public static class AbTestedValueExtensions
{
    public static Validated<Option<AbTestedValue<bool>>> ShouldHasOptAbTestedBoolAttr(this ItemBlueprint blueprint, BundlePath property) =>
        AbTestedValue<bool>.CreateOptional(blueprint, property, value => value.AsBool());
}

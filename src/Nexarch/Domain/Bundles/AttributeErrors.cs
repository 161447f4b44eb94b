using Nexarch.Common;
using Nexarch.Common.Validation;

namespace Nexarch.Domain.Model.Bundles;

/// <summary>An exception of <see cref="BundleAttributeProviderCompanion"/> remembers which attribute has the wrong type.</summary>
public static class AttributeErrors
{
    private const string Key = "attribute";

    /// <summary>What the author of the attribute is told; null for an exception that knows of none.</summary>
    public static ValidationError? Describe(Exception error, IErrorLocation? location) =>
        Find(error) is { } place ? new ValidationError(place.Path.Value, error.Message, location) : null;

    /// <summary>Whose attribute it is.</summary>
    public static IBundleAttributeProvider? FindOwner(Exception error) => Find(error)?.Owner;

    internal static Option<T> Read<T>(this IBundleAttributeProvider bundle, BundlePath attr, Func<BundleValue, T> convert)
    {
        if (!bundle.GetOptional(attr).TryGetValue(out var value)) return default;
        try
        {
            return Option.Some(convert(value));
        }
        catch (Exception error)
        {
            error.Data[Key] = new Place(bundle, attr);
            throw;
        }
    }

    private static Place? Find(Exception error) => error.Data[Key] as Place;

    private sealed record Place(IBundleAttributeProvider Owner, BundlePath Path);
}

/*
 * Gives screen code typed access to the properties of a view model by name. The getters pair a
 * property type with the interface to expect and pass both to the generic lookup, which builds the
 * key, asks the view model and casts. A required property that is missing ends in an exception
 * carrying the key.
 */
namespace ReactiveBindings;

/// <summary>A template's view model lacks what the code of its screen needs.</summary>
public sealed class BindingNotFoundException(PropertyKey key) : Exception($"Property '{key.Name}' of type {key.Type} not found")
{
    public PropertyKey Key => key;
}

/// <summary>Finds properties by name. Unless told otherwise, a missing one is an error.</summary>
public static class ViewModelExtensions
{
    public static T? LookupProperty<T>(this IViewModel viewModel, PropertyType type, string name, bool required) where T : class
    {
        var key = new PropertyKey(name, type);
        // A property that exists but lacks the interface T counts as missing too. GetBoolean on a
        // ConstantBooleans finds its entry, but that is only an IProperty, not an
        // IMutableProperty, so the call throws, or gives null when not required.
        return viewModel.LookupProperty(key) as T ?? (required ? throw new BindingNotFoundException(key) : null);
    }

    /// <summary>
    /// With required false the result can be null despite its type, so such callers have to test
    /// it.
    /// </summary>
    public static IEvent GetEvent(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IEvent>(PropertyType.Event, name, required)!;

    public static IMutableCollection GetMutableCollection(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IMutableCollection>(PropertyType.Collection, name, required)!;

    public static IMutableProperty<bool> GetBoolean(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IMutableProperty<bool>>(PropertyType.Boolean, name, required)!;

    public static IMutableProperty<int> GetInteger(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IMutableProperty<int>>(PropertyType.Integer, name, required)!;

    public static IMutableProperty<float> GetFloat(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IMutableProperty<float>>(PropertyType.Float, name, required)!;

    public static IMutableProperty<string> GetString(this IViewModel viewModel, string name, bool required = true) =>
        viewModel.LookupProperty<IMutableProperty<string>>(PropertyType.String, name, required)!;
}

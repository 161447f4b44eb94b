using System.Collections;
using Engine;

namespace ReactiveBindings;

/// <summary>
/// Put on a component with bindings to have them checked when its template is read, wherever its authored fields hold them.
/// </summary>
public interface IHoldsBindings : IChecksContent
{
    /// <summary>What the items have that its <see cref="ItemProperty"/> fields are about.</summary>
    ISchema? ItemSchema => null;

    /// <summary>What it copies for each item. Templates in files of their own meet the properties of the items only here.</summary>
    IEnumerable<SubViewModelFactoryBase?> ItemTemplates => [];

    void IChecksContent.Check(ContentReader reader)
    {
        foreach (var (field, binding) in PartSearch<Binding>.In(this)) binding.Check(field, reader);
        foreach (var (field, property) in PartSearch<ItemProperty>.In(this)) property.Check(ItemSchema, field, reader);
        if (ItemSchema is not { } schema) return;
        foreach (var template in ItemTemplates)
        {
            if (template is null || template.CollectionApplicator is not null) continue;
            foreach (var (field, binding) in template.SceneObject.GetComponentsInChildren<IHoldsBindings>(true)
                .SelectMany(PartSearch<Binding>.In))
            {
                if (binding.IsOf(template)) binding.Check(schema, $"{template.Name}: {field}", reader);
            }
        }
    }
}

/// <summary>Finds records of one kind in the authored fields of a component, with their places.</summary>
internal static class PartSearch<T> where T : class
{
    public static IEnumerable<(string Field, T Part)> In(object holder) =>
        AuthoredType.Of(holder.GetType()).Members.SelectMany(member => Search(member.Name, member.Get(holder)));

    private static IEnumerable<(string, T)> Search(string field, object? value) => value switch
    {
        T part => [(field, part)],
        null or string or EngineObject => [],
        IEnumerable list => list.Cast<object?>().SelectMany((item, index) => Search($"{field}[{index}]", item)),
        _ when value.GetType().Assembly == typeof(Binding).Assembly => In(value).Select(found => ($"{field}.{found.Field}", found.Part)),
        _ => [],
    };
}

using System.Collections;
using Engine;

namespace ReactiveBindings;

/// <summary>Put on a component with bindings to have them checked, wherever its fields hold them, when its template is read.</summary>
public interface IHoldsBindings : IChecksContent
{
    void IChecksContent.Check(ContentReader reader)
    {
        foreach (var (field, binding) in BindingSearch.In(this)) binding.Check(field, reader);
    }
}

internal static class BindingSearch
{
    /// <summary>All bindings in the authored fields of a component or record, with their places.</summary>
    public static IEnumerable<(string Field, Binding Binding)> In(object holder) =>
        AuthoredType.Of(holder.GetType()).Members.SelectMany(member => Search(member.Name, member.Get(holder)));

    private static IEnumerable<(string, Binding)> Search(string field, object? value) => value switch
    {
        Binding binding => [(field, binding)],
        null or string or EngineObject => [],
        IEnumerable list => list.Cast<object?>().SelectMany((item, index) => Search($"{field}[{index}]", item)),
        _ when value.GetType().Assembly == typeof(Binding).Assembly => In(value).Select(found => ($"{field}.{found.Field}", found.Binding)),
        _ => [],
    };
}

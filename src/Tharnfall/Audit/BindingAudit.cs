using System.Reflection;
using Engine;
using ReactiveBindings;

namespace Tharnfall.Audit;

/// <summary>Finds view models that lack what the code of their screen needs.</summary>
internal static class BindingAudit
{
    public static IEnumerable<ContentProblem> Run(ContentLibrary library) =>
        from type in library.Types.All
        let needs = type.GetCustomAttribute<PropertiesOfAttribute>()
        where needs is not null
        let lack = FindLack(library, type, needs)
        where lack is not null
        select new ContentProblem(needs.Template, 0, needs.Collection ?? "", "", $"{lack}, which {type.Name} needs");

    private static string? FindLack(ContentLibrary library, Type type, PropertiesOfAttribute needs)
    {
        if (!library.Has(needs.Template)) return "there is no such file";
        if (library.Load<SceneObject>(needs.Template).GetComponent<ViewModel>() is not { } root) return "its root has no ViewModel";
        try
        {
            Activator.CreateInstance(
                type, BindingFlags.DoNotWrapExceptions | BindingFlags.CreateInstance, null, [Find(root, needs.Collection)], null);
            return null;
        }
        catch (BindingNotFoundException mistake)
        {
            return mistake.Message;
        }
    }

    private static IViewModel Find(ViewModel root, string? collection)
    {
        if (collection is null) return root;
        var items = root.GetMutableCollection(collection);
        items.Insert(0, 1);
        return items.GetItem(0)!;
    }
}

namespace Tharn.Meta;

/// <summary>Base of one level of something whose levels the catalog lists, such as an ability. Its fields read the blueprints.</summary>
public abstract class ProgressionEntryBase
{
    /// <summary>"ram" of "ram_base".</summary>
    public static string GetProgressionPrefix(string balanceName) =>
        balanceName.LastIndexOf('_') is >= 0 and var end ? balanceName[..end] : balanceName;

    protected static string GetProgressionPrefix() =>
        Attributes.CustomFromBase(@base => GetProgressionPrefix(@base.Id.Value));

    protected static IUnlockStrategy<T>[] GetUnlockStrategies<T>()
        where T : Entity<T> =>
        new Custom<IUnlockStrategy<T>[]>((ICatalog catalog, ItemBlueprint @base, ItemBlueprint _) =>
            UnlockStrategies.Collect<T>(catalog, @base));
}

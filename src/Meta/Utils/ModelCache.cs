using System.Diagnostics.CodeAnalysis;

namespace Tharn.Meta;

/// <summary>Keeps the model of an item with the item, so that it is made once for as long as the item's object lives.</summary>
public sealed class ModelCache<T>(string cacheKey)
    where T : class
{
    public bool TryGet(ItemUnion item, [NotNullWhen(true)] out T? model)
    {
        model = item.TempData.TryGetValue(cacheKey, out var held) ? (T?)held : null;
        return model is not null;
    }

    /// <summary>Without a model the item forgets the one that it has.</summary>
    public void Set(ItemUnion item, T? model) => item.TempData[cacheKey] = model!;
}

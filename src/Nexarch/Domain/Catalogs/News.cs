using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.News;

/// <summary>A news entry of the catalog; a locale's attributes override the default ones path by path.</summary>
public sealed record NewsItemDescription(
    NewsItemId Id, IReadOnlyDictionary<Locale, IReadonlyBundle> LocalizedAttributes, IReadonlyBundle DefaultAttributes);

/// <summary>A news entry as one player sees it.</summary>
public sealed record NewsItem(NewsItemId Id, IReadonlyBundle Attributes);

namespace Nexarch.Domain.Model.News;

/// <summary>A news entry.</summary>
public sealed class NewsItemId(string id) : StringId<NewsItemId>(id);

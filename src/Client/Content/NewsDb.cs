using Engine;

namespace Client.Content;

/// <summary>Looks up how a news item is presented; null where nothing is authored for it.</summary>
public interface INewsDb
{
    NewsSettings? GetNewsSettings(string id);
}

public sealed class ScriptableNewsDb(NewsDb db) : INewsDb
{
    public NewsSettings? GetNewsSettings(string id) => Array.Find(db.News, news => news.DbId == id);
}

public sealed class NewsDb : Asset
{
    public NewsSettings[] News = [];
}

public sealed class NewsSettings
{
    public string DbId = "";

    /// <summary>The template of the popup's picture, as <see cref="ButtonPrefab"/> is the one of a button of its own.</summary>
    public string NewsPopUpPrefab = "";
    public string ButtonPrefab = "";
}

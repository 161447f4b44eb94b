using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Sandbox;

/// <summary>Keeps the catalog on the device between two runs of a client.</summary>
public interface ICatalogPartsStorage
{
    /// <summary>Empty when nothing is stored.</summary>
    IReadOnlyCollection<ICatalogPart> LoadAll();

    /// <summary>Replaces all that was stored.</summary>
    void StoreAll(IReadOnlyCollection<ICatalogPart> parts);
}

/// <summary>For clients that ask for the whole catalog each time, such as bots.</summary>
public sealed class NullCatalogPartsStorage : ICatalogPartsStorage
{
    public static readonly NullCatalogPartsStorage Instance = new();

    private NullCatalogPartsStorage()
    {
    }

    public IReadOnlyCollection<ICatalogPart> LoadAll() => [];

    public void StoreAll(IReadOnlyCollection<ICatalogPart> parts)
    {
    }
}

/// <summary>Fetches the parts of the catalog that lie elsewhere. It blocks, and is called by several threads at once.</summary>
public interface IHttpDownloader
{
    /// <summary>Null, or an exception, when there is nothing to be had.</summary>
    byte[]? Get(string url);
}

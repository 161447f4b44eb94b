using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;
using Nexarch.Tests.Domain;

namespace Nexarch.Tests.Persistence;

/// <summary>Several backends publish their catalogs, each when it starts.</summary>
public sealed class PublicationTests : IDisposable
{
    private readonly TestDatabase _database = new();
    private readonly SqlCatalogRepository _catalog;
    private readonly SqlStorage _storage;

    public PublicationTests() => _catalog = (_storage = SqlStorage.Open(_database.Address)).Catalog;

    public void Dispose()
    {
        _storage.Dispose();
        _database.Dispose();
    }

    [Fact]
    public void ACatalogThatMadeRoomForAnotherIsOlder()
    {
        var (first, second) = (Create("sword"), Create("sword", "shield"));
        Assert.True(_catalog.Prepare(first).OutdatedSince.IsEmpty);
        _catalog.Publish(first);
        Assert.Empty(_catalog.Prepare(first).Changes);
        Assert.True(_catalog.Prepare(second).OutdatedSince.IsEmpty);
        _catalog.Publish(second);
        Assert.True(_catalog.Prepare(first).OutdatedSince.IsExists);

        // Whoever takes it back makes it the newest.
        _catalog.Publish(first);
        Assert.Empty(_catalog.Prepare(first).Changes);
        Assert.True(_catalog.Prepare(second).OutdatedSince.IsExists);
    }

    [Fact]
    public void ADraftChangesNothingUntilItIsPublishedAndNeverWhatItHasNotSeen()
    {
        var before = _catalog.GetLatest();
        var (mine, others) = (_catalog.Prepare(Create("sword")), _catalog.Prepare(Create("shield")));
        Assert.Equal((before, 1), (_catalog.GetLatest(), mine.Catalog.ItemBlueprints.Count()));
        Assert.True(_catalog.Publish(others));
        Assert.False(_catalog.Publish(mine));
        Assert.Equal((others.Catalog, "shield"), (_catalog.GetLatest(), _catalog.GetLatest().ItemBlueprints.Single().Id.Value));
        using var another = SqlStorage.Open(_database.Address);
        Assert.Equal(others.Catalog.Version, another.Catalog.GetLatest().Version);
    }

    /// <summary>
    /// Of two catalogs that follow on the same copy of a database, one was regretted, and some still have it. While the clock was ahead the
    /// versions have run ahead of it.
    /// </summary>
    [Fact]
    public void WhatTakesThePlaceOfARegrettedCatalogHasOtherVersions()
    {
        _catalog.Publish(Create("sword"));
        _storage.Database.Write(session => session.Execute("UPDATE catalog_parts SET version = version + 3600"));
        Assert.NotEqual(Publish("shield"), Publish("bow"));

        CatalogVersion Publish(string item) => _catalog.Prepare(Create(item)).Changes.First(part => !part.Deleted).Version;
    }

    /// <summary>As authors write it: what has no attributes may have an empty list of them, which is not stored.</summary>
    private static Dictionary<CatalogPartId, ICatalogData> Create(params string[] items)
    {
        var nothing = new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(), copyOnWrite: false);
        return items.ToDictionary(CatalogPartId.ValueOf, item => (ICatalogData)TestCatalog.Data(
            blueprints: [TestCatalog.Blueprint(item)],
            messages: [new(new(item), default, default, default, nothing)]));
    }
}

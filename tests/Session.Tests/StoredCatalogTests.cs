using Engine;
using Session.Models;

namespace Session.Tests;

/// <summary>Whatever becomes of the catalog that the device keeps: at worst all of it comes once more.</summary>
public sealed class StoredCatalogTests : IDisposable
{
    private const string Needed = "gdpr_version";

    private readonly TestService _service = new(isRemote: true);
    private readonly CatalogStorage _storage;
    private readonly string _file;

    public StoredCatalogTests()
    {
        _storage = new CatalogStorage(_service.Folder, "test");
        _file = Path.Combine(_service.Folder, "Catalogs");
        SignIn();
    }

    public void Dispose() => _service.Dispose();

    [Fact]
    public void AFileWithOneChangedBitCountsAsNone()
    {
        var whole = File.ReadAllBytes(_file);
        Assert.NotEmpty(_storage.LoadAll());
        using var log = EngineLog.Record();
        for (var place = 0; place < 100; place++)
        {
            byte[] changed = [.. whole];
            changed[(long)place * (whole.Length - 1) / 99] ^= (byte)(1 << (place % 8));
            File.WriteAllBytes(_file, changed);
            Assert.Empty(_storage.LoadAll());
        }
    }

    [Theory]
    [InlineData("damaged")]
    [InlineData("cut short")]
    [InlineData("empty")]
    [InlineData("without a checksum")]
    [InlineData("whole, and nobody can read it")]
    public void EverybodySignsInWhateverTheFileHolds(string state)
    {
        var whole = File.ReadAllBytes(_file);
        switch (state)
        {
            case "damaged": File.WriteAllBytes(_file, [.. whole[..1000], (byte)~whole[1000], .. whole[1001..]]); break;
            case "cut short": File.WriteAllBytes(_file, whole[..(whole.Length / 2)]); break;
            case "empty": File.WriteAllBytes(_file, []); break;
            case "without a checksum": File.WriteAllBytes(_file, whole[32..]); break;
            default: _storage.StoreAll([.. _storage.LoadAll().Select(WithoutNeeded)]); break;
        }

        SignIn();
        Assert.Equal(whole, File.ReadAllBytes(_file));
    }

    /// <summary>What the game lists follows it. A part that is published later comes later, and may lie in the file as it came.</summary>
    [Fact]
    public void ThePartsHaveOneOrderForEverybodyWheneverTheyCame()
    {
        var all = _storage.LoadAll();
        foreach (var kept in new[] { all.Skip(1), all.Reverse() })
        {
            _storage.StoreAll([.. kept]);
            Assert.Equal(all.Select(part => part.Id), SignIn().Parts.Select(part => part.Id));
        }
    }

    private static CatalogPart WithoutNeeded(ICatalogPart part) => new(
        part.Id, part.Version, part.Data.With(new ReadonlyBundle(
            part.Settings.Where(setting => setting.Key != Needed).ToDictionary(), copyOnWrite: false)), deleted: false);

    private ICatalog SignIn()
    {
        using var player = new TestPlayer(_service.Link with { CatalogStorage = _storage });
        player.Until(() => player.State == ApplicationState.Idle);
        var catalog = player.Meta.Catalog.Raw;
        Assert.True(catalog.Settings.GetOptional(Needed).IsExists);
        return catalog;
    }
}

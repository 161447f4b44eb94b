using Nexarch.Common;
using Nexarch.Domain.Immutable;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.PersonalData;
using Nexarch.Infrastructure.Ephemeral;

namespace Nexarch.Tests.Domain;

public class PersonalDataTests
{
    private static readonly PlayerSnapshot Ann = Named("Ann", new DetachedBundle { ["mail"] = "ann@example.org", ["level"] = 7 });

    [Fact]
    public void NameLanguageAndWhatTheGameNamesAreReplaced()
    {
        var safe = PersonalDataGuard.Protect(Ann, new Mail());
        var info = safe.ProtectedPersonalDataInfo.Value;
        Assert.Equal(
            [PersonalDataGuard.HashValue(info.Salt, "ANN@example.org"), PersonalDataGuard.HashValue(info.Salt, "ann")], info.Hashes);
        Assert.Equal((info.Hashes[0], info.Hashes[1]), (safe.Profile.Attributes["mail"].AsString(), safe.Profile.Name));
        Assert.Equal(7, safe.Profile.Attributes["level"].AsInt());
        Assert.NotEqual(Ann.Profile.Locale, safe.Profile.Locale);
        Assert.NotEqual(info.Salt, PersonalDataGuard.Protect(Ann, null).ProtectedPersonalDataInfo.Value.Salt);
    }

    [Fact]
    public void WhereNothingIsPersonalNothingChanges()
    {
        var nobody = Ann with { Profile = Ann.Profile with { Name = " ", Locale = default } };
        var safe = PersonalDataGuard.Protect(nobody, null);
        Assert.Empty(safe.ProtectedPersonalDataInfo.Value.Hashes);
        Assert.Equal(nobody, safe with { ProtectedPersonalDataInfo = default });
    }

    private static PlayerSnapshot Named(string name, IMutableBundle attributes)
    {
        var player = EphemeralPlayer.Create(TestCatalog.Instance, InventorySnapshot.Empty).CreateSnapshot();
        return player with
        {
            Profile = player.Profile with { Name = name, Locale = Option.Some(new Locale("en")), Attributes = attributes.ToReadonly() },
        };
    }

    private sealed class Mail : IPersonalDataProvider
    {
        public IEnumerable<PersonalDataEntry> Enumerate(PlayerSnapshot player) =>
            [new("mail", Player.PlayerProfileAttribute("mail")), new("phone", Player.PlayerProfileAttribute("phone"))];
    }
}

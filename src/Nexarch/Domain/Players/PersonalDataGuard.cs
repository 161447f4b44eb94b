using System.Security.Cryptography;
using System.Text;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Domain.PersonalData;

/// <summary>Names the personal values that a game keeps beyond a player's name and language.</summary>
public interface IPersonalDataProvider
{
    IEnumerable<PersonalDataEntry> Enumerate(PlayerSnapshot player);
}

/// <summary>One personal value: how to read it, and how to replace it.</summary>
public sealed class PersonalDataEntry(string name, Lens<PlayerSnapshot, Option<BundleValue>> property)
{
    public readonly string Name = name;
    public readonly Lens<PlayerSnapshot, Option<BundleValue>> Property = property;
}

/// <summary>Replaces a player's personal values by salted hashes, by which a value can be recognised but not read.</summary>
public static class PersonalDataGuard
{
    public static PlayerSnapshot Protect(PlayerSnapshot player, IPersonalDataProvider? personalData)
    {
        var salt = Guid.NewGuid().ToString("N");
        var hashes = new List<string>();
        foreach (var entry in personalData?.Enumerate(player) ?? [])
        {
            if (entry.Property.Get(player).TryGetValue(out var value))
            {
                var hash = HashValue(salt, value);
                hashes.Add(hash.AsString());
                player = entry.Property.Set(player, Option.Some(hash));
            }
        }

        var profile = player.Profile;
        if (profile.Locale.IsExists || !string.IsNullOrWhiteSpace(profile.Name))
        {
            var name = HashValue(salt, profile.Name);
            hashes.Add(name);
            profile = profile with { Name = name, Locale = profile.Locale.Map(locale => new Locale(HashValue(salt, locale.Value))) };
        }

        return player with
        {
            Profile = profile,
            ProtectedPersonalDataInfo = Option.Some(new PlayerProtectedPersonalDataInfo(DateTimeOffset.UtcNow, salt, [.. hashes])),
        };
    }

    /// <summary>The digest read as a text, as stored players have it: most of its bytes become the replacement character.</summary>
    public static string HashValue(string salt, string value) =>
        Encoding.UTF8.GetString(MD5.HashData(Encoding.UTF8.GetBytes(salt + value.ToLowerInvariant())));

    public static BundleValue HashValue(string salt, BundleValue value) => HashValue(salt, value.ToString()!);
}

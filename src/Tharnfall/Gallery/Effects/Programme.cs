using System.Text.Json;
using Client.Battle;
using Engine;
using Tharn.Content;

namespace Tharnfall.Gallery;

/// <summary>The acts of the effects tour, made from the enumerations and databases so that nothing can be forgotten.</summary>
internal sealed partial class Programme(MatchTheatre theatre)
{
    private readonly ITharnDb _db = theatre.Content.Game.TharnDb;

    private IEnumerable<int> Creatures => Enumerable.Range(0, _db.EntryCount).Select(_db.GetTharnIdByIndex);

    public IEnumerable<Act> Acts() => [.. Weapons(), .. Abilities(), .. Statuses(), .. Factions(), .. Bodies(), .. Arena()];

    private static string NameOf(Enum value) => JsonNamingPolicy.KebabCaseLower.ConvertName(value.ToString());

    /// <summary>Where no creature has the thing, its act can only tell so.</summary>
    private Act Unplayable(string name) => new(name, Creatures.First(), static _ => { }, new Sight("creature", null, 0));

    private Sight See(string name, string? file, double seconds) =>
        new(name, string.IsNullOrEmpty(file) ? null : theatre.Library.Load<SceneObject>(file), seconds);

    private Sight See(string name, int fx, double seconds) =>
        new(name, fx < 0 ? null : theatre.Library.Load<SceneObject>(FxEngine.FileName).GetComponent<FxEngine>()![fx].SceneObject, seconds);
}

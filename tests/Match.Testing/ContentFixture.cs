using Engine;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;
using Workshop;

namespace Match.Testing;

/// <summary>The game's own content files, read once for all tests.</summary>
public sealed class ContentFixture : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PhysicsPrefabProvider _templates;

    public ContentFixture()
    {
        var library = ContentBuilder.FindAbove(MapNavigation.Agents)
            .Open(new TypeCatalog(typeof(GameContent).Assembly), ContentHalf.Physics);
        Content = new GameContent(library);
        var prefabs = new PrefabsProvider(new DirectResourceProvider(library, _runtime));
        _templates = new PhysicsPrefabProvider(Content.TharnDb, Content.MapDb, prefabs);
        _templates.InitResources();
    }

    public GameContent Content { get; }

    public ITharnPrefabProvider Templates => _templates;

    public TharnCatalog Catalog => Content.Catalog;

    public void Dispose() => _runtime.Dispose();

    public TableSet CreateRuleBook(MatchMode mode, int mapId = 1)
    {
        using var world = new TharnWorld(_templates, "RuleBookTest");
        world.InitMap(mapId);
        return new RuleBookFactory(Content.GamePlaySettings)
            .Create("test", new TableSet.Pools(), mapId, world, Catalog.DamageTypes, mode, Catalog.Raw.Settings);
    }

    public DropTeamBuilder CreateDropTeamBuilder(IDropTeamBuilderStrategy strategy) =>
        new(strategy, Content.TharnDb, _templates, Catalog.Tharns);

    /// <summary>One creature with everything that its blueprint gives it first.</summary>
    public DropTeamTharn CreateTharn(string name)
    {
        var blueprint = Catalog.Tharns.First(tharn => tharn.Name == name);
        var balance = blueprint.InitialBalance;
        return new DropTeamTharn
        {
            Stats = new DropTeamTharnStats
            {
                TharnDbId = blueprint.TharnDbId,
                Size = balance.Size,
                Level = balance.Level,
                Grade = balance.Grade,
                Bundle = balance.Attributes,
            },
            Abilities =
            [
                .. blueprint.Abilities.Select(ability => new DropTeamTharnAbility
                {
                    AbilityDbId = ability.AbilityDbId, Bundle = ability[1].Attributes, Name = ability[1].Name, Rarity = ability[1].Rarity,
                }),
            ],
            WeaponDetails = [.. blueprint.WeaponSlots.Select(slot => Install(slot.Details.First()))],
            ArmorDetails = [.. blueprint.ArmorSlots.Select(slot => Install(slot.Details.First()))],
        };

        static DropTeamTharnDetail Install(IDetailBlueprint detail) => new(true, detail.DbId, detail.Slot, detail.Attributes);
    }

    /// <summary>The given creatures for whoever asks.</summary>
    public sealed class Team(params DropTeamTharn[] tharns) : IDropTeamBuilderStrategy
    {
        public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId) => dropTeam.AddRange(tharns);

        public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) => default;
    }
}

using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Content;

namespace Tharn.Sim.Rules;

/// <summary>
/// What a perk, or a gem that sits in a perk, writes into the rule book for the creature that carries it. <see cref="PerkRecipes"/> has the
/// recipes. No match applies perks yet: whoever does activates a perk's own settings before those of its gem.
/// </summary>
public sealed class GemSettings : Asset
{
    public PerkRecipe Recipe = new();

    /// <summary>Names of the numbers that the interface shows for the perk.</summary>
    public List<string> Stats = [];

    /// <summary>By catalog key: what counts where the catalog says nothing, in place of the recipe's own numbers.</summary>
    public AuthoredAttributes Defaults = new();

    /// <summary>The effect lasts as long as the creature.</summary>
    public bool InfiniteDuration;

    /// <param name="rulebook">The rule book that a joining player extends.</param>
    /// <param name="avatarId">The player's entity in the world state.</param>
    /// <param name="member">The creature's entity, with its weapon and abilities already written.</param>
    /// <param name="perkMeta">The perk's attributes in the catalog.</param>
    /// <param name="gemMeta">The gem's attributes in the catalog.</param>
    public void Activate(TableSet rulebook, uint avatarId, Entity member, IReadonlyBundle? perkMeta, IReadonlyBundle? gemMeta) =>
        Recipe.Write(new PerkWriter(rulebook, avatarId, member, perkMeta, gemMeta, Defaults.ToBundle(), InfiniteDuration));
}

/// <summary>A recipe as content files name it.</summary>
public sealed class PerkRecipe : IReadsContent
{
    public string Name { get; set; } = "";

    internal void Write(PerkWriter perk) => PerkRecipes.All[Name](perk);

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        Name = node.Text;
        if (!PerkRecipes.All.ContainsKey(Name))
            reader.Report(node, $"there is no recipe {node}" + Spelling.Suggest(Name, PerkRecipes.All.Keys));
    }
}

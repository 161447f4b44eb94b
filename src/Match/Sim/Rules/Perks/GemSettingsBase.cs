using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;

namespace Tharn.Sim.Rules;

/// <summary>What a perk, or a gem that sits in a perk, writes into the rule book for the creature that carries it.</summary>
public abstract class GemSettingsBase : Asset
{
    /// <summary>Names of the numbers that the interface shows for the perk.</summary>
    public List<string> Stats = [];

    /// <param name="rulebook">The rule book that a joining player extends.</param>
    /// <param name="avatarId">The player's entity in the world state.</param>
    /// <param name="member">The creature's entity, with its weapon and abilities already written.</param>
    /// <param name="perkMeta">The perk's attributes in the catalog.</param>
    /// <param name="gemMeta">The gem's attributes in the catalog.</param>
    public abstract void Activate(TableSet rulebook, uint avatarId, Entity member, IReadonlyBundle? perkMeta, IReadonlyBundle? gemMeta);
}

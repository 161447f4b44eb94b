using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;

namespace Tharn.Settings.Common;

/// <summary>
/// One aspect of a creature's weapon or of its faction's mechanic: it knows the keys that it reads from the creature's attributes and the
/// rows that it writes. Derive from it where a new aspect needs rows of its own.
/// </summary>
public abstract class RulebookSettingsBase
{
    /// <param name="ruleBook">The rule book that a joining player extends.</param>
    /// <param name="entity">The creature's entity.</param>
    /// <param name="avatarId">The player's entity in the world state.</param>
    /// <param name="bundle">The creature's attributes; without them every value is its default.</param>
    public abstract void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle);
}

using Client.Kit;
using Engine;

namespace Client.Battle;

/// <summary>The row of a card that shows what its creature can do.</summary>
public sealed class TharnCardAbilitiesWidget : Component
{
    public AbilityItemWidget[] Abilities = [];
}

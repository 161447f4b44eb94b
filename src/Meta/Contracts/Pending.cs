// Shapes that are about to land. Delete each one whose real type is there.
#pragma warning disable IDE0060
namespace Tharn.Meta;

public sealed class WellKnownLootBoxContent
{
    public LootBoxId Id => throw Open.Shape;

    public static Validated<WellKnownLootBoxContent> From(LootBox lootBox) => throw Open.Shape;
}

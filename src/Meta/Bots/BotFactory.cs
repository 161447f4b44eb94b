using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>Makes a bot of a definition, by drawing from all that the definition leaves open.</summary>
public static class BotFactory
{
    public static PlayerSnapshot Create(ITharnCatalog catalog, BotDefinition definition, string name)
    {
        var bot = BotBuilder.With(catalog);
        foreach (var slot in definition.Preset.DropTeam)
            slot.Tharn.Get().Just(tharn => bot.InstallTharn(tharn.Tharn.Id, slot.Number, builder => Equip(builder, tharn)));

        InitDetailsSlotsHook.FillSlots(bot.Create().Inventory);
        return bot.CreateSnapshot(name);
    }

    private static void Equip(BotTharnBuilder builder, BotTharn tharn)
    {
        builder.UpgradeToLevel(tharn.Level);
        foreach (var slot in tharn.WeaponSlots) slot?.Choice.Get().Just(detail => builder.InstallDetail(detail));
        foreach (var slot in tharn.ArmorSlots) slot?.Choice.Get().Just(detail => builder.InstallDetail(detail));
        foreach (var slot in tharn.AbilitySlots) slot.Choice.Get().Just(ability => builder.InstallAbility(ability.Type, slot.Number));
        tharn.Behaviour.Get().Just(behaviour => builder.BehaveAs(behaviour));
    }
}

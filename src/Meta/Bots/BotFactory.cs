using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>Makes a bot of a definition, by drawing from all that the definition leaves open.</summary>
public static class BotFactory
{
    /// <param name="catalog">What there is.</param>
    /// <param name="definition">What the bot may be.</param>
    /// <param name="name">How others see it.</param>
    /// <param name="chooseBehaviour">Has the last word on how a creature is played; null leaves it to the definition.</param>
    /// <param name="standing">By default that of somebody new.</param>
    public static PlayerSnapshot Create(
        ITharnCatalog catalog, BotDefinition definition, string name, Func<string, string>? chooseBehaviour = null,
        BotStanding? standing = null)
    {
        var bot = BotBuilder.With(catalog);
        if (standing is { } reached) bot.Reach(reached);
        foreach (var slot in definition.Preset.DropTeam)
        {
            slot.Tharn.Get().Just(tharn =>
                bot.InstallTharn(tharn.Tharn.Id, slot.Number, builder => Equip(builder, tharn, chooseBehaviour)));
        }

        InitDetailsSlotsHook.FillSlots(bot.Create().Inventory);
        return bot.CreateSnapshot(name);
    }

    private static void Equip(BotTharnBuilder builder, BotTharn tharn, Func<string, string>? chooseBehaviour)
    {
        builder.UpgradeToLevel(tharn.Level);
        foreach (var slot in tharn.WeaponSlots) slot?.Choice.Get().Just(detail => builder.InstallDetail(detail));
        foreach (var slot in tharn.ArmorSlots) slot?.Choice.Get().Just(detail => builder.InstallDetail(detail));
        var coming = tharn.Tharn.AbilitySlots.Where(slot => slot.ComingSoon).Select(slot => slot.Number).ToHashSet();
        foreach (var slot in tharn.AbilitySlots.Where(slot => !coming.Contains(slot.Number)))
            slot.Choice.Get().Just(ability => builder.InstallAbility(ability.Type, slot.Number));
        tharn.Behaviour.Get().Just(behaviour => builder.BehaveAs(chooseBehaviour?.Invoke(behaviour) ?? behaviour));
    }
}

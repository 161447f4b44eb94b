namespace Tharn.Meta;

/// <summary>The account level that something needs; the shop's experiments give their groups others.</summary>
public sealed class RequiredPlayerLevel
{
    public static readonly BundlePath RequiredPlayerLevelAttr = "required_player_level";
    public static readonly BundlePath RequiredPlayerLevelAGroupAttr = "required_player_level/a";
    public static readonly BundlePath RequiredPlayerLevelBGroupAttr = "required_player_level/b";
    public static readonly BundlePath RequiredPlayerLevelCGroupAttr = "required_player_level/c";

    private static readonly ExperimentId[] ShopExperiments = [TharnExperiments.VivuzuviviShopVisibility, TharnExperiments.PriceProgression];

    private readonly Option<int> _level, _levelAGroup, _levelBGroup, _levelCGroup;

    private RequiredPlayerLevel(Func<BundlePath, Option<int>> read) => (_level, _levelAGroup, _levelBGroup, _levelCGroup) = (
        read(RequiredPlayerLevelAttr),
        read(RequiredPlayerLevelAGroupAttr),
        read(RequiredPlayerLevelBGroupAttr),
        read(RequiredPlayerLevelCGroupAttr));

    public bool IsEmpty => _level.IsEmpty && _levelAGroup.IsEmpty && _levelBGroup.IsEmpty && _levelCGroup.IsEmpty;

    public static RequiredPlayerLevel From(IBundleAttributeProvider attributes, BundlePath? attributePrefix = null) =>
        new(path => attributes.GetIntOptional(attributePrefix is null ? path : attributePrefix + path));

    public Option<int> Resolve(ExperimentsSnapshot experiments)
    {
        foreach (var group in ShopExperiments.Select(experiments.GetExperimentGroup).Flat())
        {
            return group switch
            {
                ExperimentGroup.A => _levelAGroup,
                ExperimentGroup.B => _levelBGroup,
                ExperimentGroup.C => _levelCGroup,
                _ => throw new TharnException($"Unexpected experiment group {group}"),
            };
        }

        return _level;
    }
}

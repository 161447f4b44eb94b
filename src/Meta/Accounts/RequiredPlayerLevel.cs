namespace Tharn.Meta;

/// <summary>The account level that something needs; the shop's experiments give their groups others.</summary>
public sealed class RequiredPlayerLevel
{
    public static readonly BundlePath RequiredPlayerLevelAttr = "required_player_level";
    public static readonly BundlePath RequiredPlayerLevelAGroupAttr = "required_player_level/a";
    public static readonly BundlePath RequiredPlayerLevelBGroupAttr = "required_player_level/b";
    public static readonly BundlePath RequiredPlayerLevelCGroupAttr = "required_player_level/c";

    private readonly Option<int> _level, _levelAGroup, _levelBGroup, _levelCGroup;

    private RequiredPlayerLevel(Func<BundlePath, Option<int>> read) => (_level, _levelAGroup, _levelBGroup, _levelCGroup) = (
        read(RequiredPlayerLevelAttr),
        read(RequiredPlayerLevelAGroupAttr),
        read(RequiredPlayerLevelBGroupAttr),
        read(RequiredPlayerLevelCGroupAttr));

    public bool IsEmpty => _level.IsEmpty && _levelAGroup.IsEmpty && _levelBGroup.IsEmpty && _levelCGroup.IsEmpty;

    public static RequiredPlayerLevel From(IBundleAttributeProvider attributes, BundlePath? attributePrefix = null) =>
        new(path => attributes.GetIntOptional(attributePrefix is null ? path : attributePrefix + path));

    /// <summary>The groups A to C have levels of their own, which may be none; everybody else needs the common one.</summary>
    public Option<int> Resolve(ExperimentsSnapshot experiments) =>
        ShopExperiments.FindGroup(experiments.GetExperimentGroup).GetOrElse(ExperimentGroup.None) switch
        {
            ExperimentGroup.A => _levelAGroup,
            ExperimentGroup.B => _levelBGroup,
            ExperimentGroup.C => _levelCGroup,
            _ => _level,
        };
}

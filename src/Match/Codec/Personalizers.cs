namespace Tharn.Common.WorldState.Personalization;

/// <summary>The row belongs to the avatar whose entity it sits on.</summary>
public sealed class AvatarPersonalizer : IPersonalizer<TableSet>
{
    public bool DontPack(TableSet tableSet, uint componentId, object component, uint clientId) => componentId != clientId;
}

/// <summary>The row belongs to the avatar that has the ability.</summary>
public sealed class AbilityPersonalizer : IPersonalizer<TableSet>
{
    public bool DontPack(TableSet tableSet, uint componentId, object component, uint clientId) =>
        tableSet.Ability[componentId]?.AvatarId != clientId;
}

/// <summary>A mark is known to its owner, and to its target while it is active.</summary>
public sealed class MarkPersonalizer : IPersonalizer<TableSet>
{
    public bool DontPack(TableSet tableSet, uint componentId, object component, uint clientId) =>
        componentId != clientId && !(component is MarkOwner { IsActive: true } mark && mark.TargetId == clientId);
}

/// <summary>A charge belongs to the avatar that it names, whether it sits on the avatar or on one of its weapons.</summary>
public sealed class WeaponChargePersonalizer : IPersonalizer<TableSet>
{
    public bool DontPack(TableSet tableSet, uint componentId, object component, uint clientId) =>
        tableSet.WeaponCharge[componentId]?.AvatarId != clientId;
}

/// <summary>A row of the rule book belongs to the player of the drop-team member that it describes.</summary>
public sealed class DropTeamPersonalizer : IPersonalizer<RuleBook.TableSet>
{
    public bool DontPack(RuleBook.TableSet tableSet, uint componentId, object component, uint clientId) =>
        tableSet.DropTeamMember[componentId]?.AvatarId != clientId;
}

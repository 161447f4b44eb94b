namespace Tharn.Common.WorldState.Personalization;

public sealed partial class AvatarPersonalizer;

public sealed partial class AbilityPersonalizer;

public sealed partial class MarkPersonalizer;

public sealed partial class WeaponChargePersonalizer;

public sealed partial class DropTeamPersonalizer;

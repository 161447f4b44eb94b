using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

public enum PlayerVisibility
{
    Visible = 0,
    HiddenInBush = 1,
    HiddenByAbility = 2,
}

/// <summary>
/// One player of the match for the views: who it is, which creature it plays and where that is. <see cref="DropTeamId"/> and
/// <see cref="IsAlive"/> tell when its creature has to be built or taken away.
/// </summary>
public struct PlayerModel
{
    private const int NoContent = -1;

    private StructGroupList<AbilityModel> _abilities;
    private StructGroupList<WeaponModel> _weapons;

    public bool IsAlive;

    /// <summary>The player at this machine.</summary>
    public bool IsClient;

    /// <summary>The one whom the camera follows.</summary>
    public bool IsCurrentPlayer;
    public bool IsAlly;

    /// <summary>False while the creature appears and takes no input yet.</summary>
    public bool IsSpawnFinished;
    public PlayerVisibility Visibility;

    /// <summary>Nobody hides from whom he killed while that one watches him: the camera would follow an empty place.</summary>
    public readonly bool IsShown => Visibility == PlayerVisibility.Visible || (IsCurrentPlayer && !IsClient && !IsAlly);

    public int AvatarIndex;
    public uint AvatarId;

    /// <summary>The drop-team member that the creature is, 0 while dead.</summary>
    public uint DropTeamId;
    public string PlayerName;
    public int PlayerLevel;
    public int PlayerMaxLevel;
    public string LeagueId;
    public int TharnLevel;
    public int TharnPower;
    public int TharnGrade;
    public int SpawnTick;

    /// <summary>From 0 to 1 while the creature appears.</summary>
    public float SpawnProgress;
    public int SpawnDurationTicks;
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>Units a tick.</summary>
    public Vector3 Velocity;
    public int TharnDbId;
    public int ArmorDbId;
    public int ImplantDbId;
    public int ReactorDbId;
    public int ScopeDbId;
    public int AmmoDbId;
    public int BarrelDbId;

    public readonly StructGroup<AbilityModel> Abilities => _abilities[AvatarIndex];

    public readonly StructGroup<WeaponModel> Weapons => _weapons[AvatarIndex];

    public void Init(
        GameState gs, StructGroupList<AbilityModel> abilities, StructGroupList<WeaponModel> weapons, int avatarIndex, uint clientId,
        uint avatarId)
    {
        _abilities = abilities;
        _weapons = weapons;
        AvatarIndex = avatarIndex;
        if (AvatarId == avatarId) return;
        AvatarId = avatarId;
        IsClient = clientId == avatarId;
        IsAlly = gs.WorldState.TeamRef[clientId]?.TeamId == gs.WorldState.TeamRef[avatarId]?.TeamId;
        var client = gs.WorldState.Client[avatarId];
        PlayerName = client?.Name ?? "";
        LeagueId = client?.LeagueGroupId ?? "";
        PlayerLevel = client?.AccountLevel ?? 0;
        PlayerMaxLevel = client?.AccountMaxLevel ?? 0;
        OnDeath(gs.WorldState.Avatar[avatarId]!);
    }

    public void OnDeath(Avatar avatar)
    {
        TharnDbId = ArmorDbId = ImplantDbId = ReactorDbId = ScopeDbId = AmmoDbId = BarrelDbId = NoContent;
        DropTeamId = 0;
        TharnGrade = TharnLevel = TharnPower = 0;
        IsAlive = IsSpawnFinished = false;
        Abilities.Clear();
        Weapons.Clear();
        SpawnTick = avatar.LastSpawnTick;
    }

    public void OnPreSpawn(GameState gs, Avatar avatar)
    {
        DropTeamId = avatar.SelectedDropTeamMemberId;
        SpawnTick = avatar.LastSpawnTick;
        if (gs.RuleBook.DropTeamMember[DropTeamId] is { } member)
        {
            TharnDbId = member.TharnDbId;
            SpawnDurationTicks = member.SpawnBlockInputDuration;
            (TharnLevel, TharnPower, TharnGrade) = (member.Level, member.Power, member.TharnGrade);
        }

        if (gs.RuleBook.DropTeamMemberDetails[DropTeamId] is { } details)
        {
            (ArmorDbId, ImplantDbId, ReactorDbId) = (details.ArmorId, details.ImplantId, details.ReactorId);
            (ScopeDbId, AmmoDbId, BarrelDbId) = (details.ScopeId, details.AmmoId, details.BarrelId);
        }

        IsAlive = true;
        IsSpawnFinished = false;
        Abilities.Clear();
        var weapons = Weapons;
        weapons.Clear();
        foreach (var (id, weapon) in gs.WorldState.Weapon)
        {
            if (weapon.OwnerId == AvatarId && !weapons.IsFull) weapons.Add().OnPreSpawn(id, weapon);
        }
    }

    public void OnPostSpawn(GameState gs)
    {
        var abilities = Abilities;
        abilities.Clear();
        foreach (var (id, ability) in gs.WorldState.Ability)
        {
            if (ability.AvatarId == AvatarId && !abilities.IsFull) abilities.Add().OnPostSpawn(id, ability);
        }

        IsSpawnFinished = true;
        SpawnProgress = 1;
    }

    /// <summary>The prediction had let the creature go too early.</summary>
    public void OnRollbackPostSpawn()
    {
        Abilities.Clear();
        IsSpawnFinished = false;
    }

    public void Update(GameState gs, uint currentPlayerId, CTransform transform)
    {
        Position = transform.Position;
        Rotation = transform.Rotation;
        if (IsSpawnFinished)
        {
            Velocity = gs.WorldState.Movement[AvatarId]?.VelocityPerTick ?? Vector3.Zero;
        }
        else
        {
            Velocity = Vector3.Zero;
            SpawnProgress = SpawnDurationTicks == 0 ? 1 : (float)(gs.Time - SpawnTick) / SpawnDurationTicks;
        }

        IsCurrentPlayer = currentPlayerId == AvatarId;
        Visibility = ResolveVisibility(gs, gs.WorldState.EffectModifiers[AvatarId], currentPlayerId);
    }

    public readonly PlayerVisibility ResolveVisibility(GameState gs, EffectModifiers? modifiers, uint currentPlayerId)
    {
        // Nobody hides behind the results.
        if (modifiers is null || !modifiers.Invisible || SingletonUtils.MatchEnded(gs)) return PlayerVisibility.Visible;
        if (modifiers.InvisibleByAbility) return PlayerVisibility.HiddenByAbility;
        if (gs.WorldState.InBush[AvatarId] is not { } bush) return PlayerVisibility.Visible;
        if (AvatarId == currentPlayerId) return PlayerVisibility.HiddenInBush;
        var isInSameBush = gs.WorldState.InBush[currentPlayerId]?.BushIndex == bush.BushIndex;
        return isInSameBush ? PlayerVisibility.Visible : PlayerVisibility.HiddenInBush;
    }
}

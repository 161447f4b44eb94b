/*
 * Walks a fixed array of slots on each Update and compares the weapon now in each place with the
 * life stored there. When they differ, the old record is destroyed and TryCreate may fill a new
 * one; a slot with data is then updated in the same pass. Subclasses supply only the three hooks,
 * and Dispose ends whatever is still held.
 */
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Keeps one record for each shown weapon, from its creature's arrival to its fall.</summary>
public abstract class WeaponFxView<TData>(IFxProvider fxProvider, ITharnBodyView bodies) : IDisposable
    where TData : struct
{
    private const int MostWeapons = 3;

    /// <summary>
    /// Three neighbouring slots belong to one body: index 7 is body 2, mount 1. The size is fixed
    /// here, from the count of bodies at construction.
    /// </summary>
    private readonly Slot[] _slots = new Slot[bodies.Count * MostWeapons];

    protected IFxProvider FxProvider => fxProvider;

    public void Update(GameState gs)
    {
        for (var index = 0; index < _slots.Length; index++)
        {
            ref var slot = ref _slots[index];
            var (body, mount) = (bodies[index / MostWeapons], index % MostWeapons);
            var weapon = body.IsAlive && mount < body.Weapons.Count ? body.Weapons[mount] : null;
            // Who comes back as the same creature while the line is lost keeps his body, but his shots count anew.
            var spawnTick = weapon is null ? 0 : gs.WorldState.Avatar[body.Body!.EntityId]?.LastSpawnTick ?? 0;
            var life = weapon is null ? default : new Life(weapon.WeaponId, body.DropTeamId, spawnTick);
            if (slot.Life != life)
            {
                Clear(ref slot);
                // Stored even if TryCreate then declines, so a weapon without an effect is not
                // tried again on each pass.
                slot.Life = life;
                if (weapon is not null) slot.HasData = TryCreate(gs, body, weapon, out slot.Data);
            }

            if (slot.HasData) Update(gs, life.WeaponId, ref slot.Data);
        }
    }

    public void Dispose()
    {
        foreach (ref var slot in _slots.AsSpan()) Clear(ref slot);
    }

    /// <summary>False for a weapon that this view leaves alone.</summary>
    protected abstract bool TryCreate(GameState gs, in TharnBodyData body, WeaponBehaviour weapon, out TData data);

    protected abstract void Update(GameState gs, uint weaponId, ref TData data);

    protected abstract void Destroy(ref TData data);

    protected WeaponFxSettings? SettingsOf(GameState gs, in TharnBodyData body) =>
        fxProvider.GetWeaponFx(gs.RuleBook.DropTeamMember[body.DropTeamId]?.TharnDbId ?? 0);

    private void Clear(ref Slot slot)
    {
        if (slot.HasData) Destroy(ref slot.Data);
        // Forgetting the life and the data together keeps a second Clear from destroying the same
        // record twice.
        slot = default;
    }

    private readonly record struct Life(uint WeaponId, uint DropTeamId, int SpawnTick);

    private struct Slot
    {
        public Life Life;
        public bool HasData;
        public TData Data;
    }
}

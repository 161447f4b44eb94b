using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Places for what a creature carries, with the power of each kind.</summary>
public sealed class TharnInventoryWidget : Component
{
    public Transform[] WeaponDetails = [];
    public Transform[] ArmorDetails = [];
    public Transform[] Abilities = [];

    [Authored]
    private Text _weaponName = null!;

    [Authored]
    private Text _weaponPower = null!;

    [Authored]
    private Text _armorPower = null!;

    [Authored]
    private Text _abilityPower = null!;

    // 1 for what gets stronger.

    [Authored]
    private BaseStyleComponent _weaponPowerColor = null!;

    [Authored]
    private BaseStyleComponent _armorPowerColor = null!;

    [Authored]
    private BaseStyleComponent _abilityPowerColor = null!;

    public void SetWeaponName(string key) => _weaponName.Localize(key);

    public void SetWeaponPower(int power, bool isUp) => Write(_weaponPower, _weaponPowerColor, power, isUp);

    public void SetArmorPower(int power, bool isUp) => Write(_armorPower, _armorPowerColor, power, isUp);

    public void SetAbilityPower(int power, bool isUp) => Write(_abilityPower, _abilityPowerColor, power, isUp);

    private static void Write(Text text, BaseStyleComponent color, int power, bool isUp)
    {
        // Simple modules trade one thing for another. A zero would say that they are worth nothing.
        text.Enabled = power > 0;
        text.Write(power);
        color.ApplyStyle(isUp ? 1 : 0);
    }
}

/*
 * Writes how far a weapon's shots may stray, separately for the horizontal and the vertical
 * direction. Fill adds one row and resolves two flags and two angles into it. The angles pass
 * through DispersionParameter, so that settings can name the full opening in degrees while the row
 * has what a deviation to either side of the aim needs.
 */
using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>How far shots stray from the aim.</summary>
public sealed class WeaponDispersionSettings : WeaponSettingsBase
{
    /// <summary>Spread evenly over the angle instead of by chance.</summary>
    public BoolParameter IsUniformH = new("parameters/dispersion_h_even", false, isOptional: true);
    public BoolParameter IsUniformV = new("parameters/dispersion_v_even", false, isOptional: true);
    public DispersionParameter DispersionV = new("parameters/dispersion_v", 2);
    public DispersionParameter DispersionH = new("parameters/dispersion_h", 2);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var dispersion = entity.AddDropTeamProjectileDispersion();
        IsUniformH.ResolveValue(ruleBook, bundle, ref dispersion.HorizontalDispersionIsEven);
        IsUniformV.ResolveValue(ruleBook, bundle, ref dispersion.VerticalDispersionIsEven);
        DispersionH.ResolveValue(ruleBook, bundle, ref dispersion.HalfHorizontalDispersionRad);
        DispersionV.ResolveValue(ruleBook, bundle, ref dispersion.HalfVerticalDispersionRad);
    }

    /// <summary>The whole angle in degrees; the row holds half of it in radians.</summary>
    public sealed class DispersionParameter(string key, double value, bool isOptional = false)
        : NumberParameter<float>(key, value, isOptional)
    {
        private DispersionParameter() : this("", 0)
        {
        }

        /// <summary>
        /// The default of 2 degrees becomes 2 * 0.01745 * 0.5, about 0.01745 radians, or 1 degree
        /// to either side. Readers of the row must not halve it again.
        /// </summary>
        protected override float Convert(double designValue, TableSet ruleBook) => (float)(designValue * Vectors.RadiansPerDegree * 0.5);
    }
}

namespace Tharn.Common;

/// <summary>The body that a summoned thing has in the arena during one tick; the physics of a match fills it.</summary>
public partial interface ISummonBody;

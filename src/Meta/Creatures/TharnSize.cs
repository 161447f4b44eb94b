namespace Tharn.Meta;

/// <summary>How big a creature is; the slots of the drop team take only some sizes.</summary>
public enum TharnSize { S, M, L, XL }

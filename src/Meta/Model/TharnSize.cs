namespace Tharn.Common;

/// <summary>The size class of a creature, and of what it can hide in or break. Catalog and match data share it.</summary>
public enum TharnSize
{
    S = 0,
    M = 1,
    L = 2,
    XL = 3,
}

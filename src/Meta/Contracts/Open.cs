namespace Tharn.Meta;

/// <summary>What the bodies of these shapes throw until the real type takes their place; the folder is empty when the meta model is whole.</summary>
internal static class Open
{
    public static Exception Shape => new NotImplementedException("This part of the meta model is still a shape.");
}

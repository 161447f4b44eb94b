/*
 * Turns loaded bytes into objects behind one interface, with ready creators for raw bytes and
 * UTF-8 text.
 */
using System.Text;

namespace VX.ResourceSystem;

/// <summary>Makes an object from a file's bytes.</summary>
public interface IResourceCreator
{
    /// <summary>
    /// ExternalResourceProvider treats a null result as a failure.
    /// </summary>
    object? Create(byte[] data);
}

public sealed class ByteArrayResourceCreator : IResourceCreator
{
    /// <summary>
    /// Hands back the array itself, not a copy.
    /// </summary>
    public object Create(byte[] data) => data;
}

public sealed class StringResourceCreator : IResourceCreator
{
    public object Create(byte[] data) => Encoding.UTF8.GetString(data);
}

namespace Velockets.Pools;

/// <summary>
/// Where network buffers come from and go back to; one pool serves all threads of a process.
/// A buffer may be longer than asked for, so its user keeps the used part beside it.
/// </summary>
public abstract class BufferPoolBase
{
    public abstract byte[] Get(int minLen);

    public abstract void Put(byte[] buffer);
}

/// <summary>Makes a new buffer every time: for finding a buffer that is used after it was returned.</summary>
public sealed class FakePool : BufferPoolBase
{
    public override byte[] Get(int minLen) => new byte[minLen];

    public override void Put(byte[] buffer)
    {
    }
}

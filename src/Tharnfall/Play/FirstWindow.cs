namespace Tharnfall.Play;

/// <summary>
/// Tells the first of a user's windows from those beside it. A server gives a seat to whoever comes last with its player's id, so only
/// one of them may use the stored one.
/// </summary>
public static class FirstWindow
{
    /// <summary>Null while another holds the claim. It ends when it is disposed, or with the process however that ends.</summary>
    public static IDisposable? TryClaim(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return File.OpenHandle(Path.Combine(folder, "player.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}

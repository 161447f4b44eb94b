using Tharn.Common.Logger;

namespace Client.Startup;

/// <summary>Chooses the share of players from whom something is collected. Each player is always chosen, or never.</summary>
public static class PlayerSample
{
    /// <summary>The forms of window that collected touches can be laid over.</summary>
    private static readonly float[] Aspects = [16f / 9, 1.6f, 2, 4f / 3, 13f / 6];

    /// <param name="playerId">Decides the draw.</param>
    /// <param name="noiseFactor">Tells draws for different things apart.</param>
    /// <param name="catalogFactor">The share, from 0 to 1.</param>
    /// <param name="factorName">For the log.</param>
    public static bool IsRandomFactorReqMet(string playerId, int noiseFactor, double catalogFactor, string factorName)
    {
        var seed = 0;
        for (var index = 0; index < playerId.Length; index++) seed = unchecked(seed + playerId[index] + index * noiseFactor);
        var ownFactor = new Random(seed).NextSingle();
        Log.Debug($"{factorName}seed = {seed}");
        Log.Debug($"{factorName}ownFactor = {ownFactor:F5}");
        Log.Debug($"{factorName}catalogFactor = {catalogFactor}");
        return catalogFactor > ownFactor;
    }

    public static bool IsAspectReqMet(float width, float height)
    {
        var aspect = width / height;
        var exists = Array.Exists(Aspects, known => MathF.Abs(known - aspect) < 0.01f);
        Log.Debug($"device aspect {aspect}");
        Log.Debug($"aspectExists = {exists}");
        return exists;
    }
}

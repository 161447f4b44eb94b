namespace Tharn.Net;

/// <summary>
/// Tells a peer that can't be understood from one under whose address somebody else sends. Who tries all session ids gets one message in
/// 65,535 through, and that must not harm the session.
/// </summary>
internal struct BrokenMessages
{
    /// <summary>Seconds until one is forgotten.</summary>
    private const double ForgetS = 0.1;

    /// <summary>So much is forgiven at once.</summary>
    private const double MaxS = 2;

    private double _forgottenAtS;

    /// <summary>Call for each one. False when they come so often that the peer itself must send them.</summary>
    public bool TryForgive(double nowS)
    {
        _forgottenAtS = Math.Max(_forgottenAtS, nowS) + ForgetS;
        return _forgottenAtS <= nowS + MaxS;
    }
}

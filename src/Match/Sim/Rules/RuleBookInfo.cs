namespace Tharn.Sim.Rules;

/// <summary>Which versions of the rule book a client was sent and has confirmed. Each connected client has one.</summary>
public sealed class RuleBookInfo
{
    /// <summary>0: none yet, so that the next one must go out whole.</summary>
    public uint AckedVersion;
    public uint SentVersion;

    /// <summary>What a returning client must have confirmed before it may join.</summary>
    public uint MinRulebookVersion;

    /// <summary>Unscaled seconds.</summary>
    public double SendTimeS;

    public override string ToString() => $"Versions: Min {MinRulebookVersion} Sent {SentVersion} Ack {AckedVersion}";
}

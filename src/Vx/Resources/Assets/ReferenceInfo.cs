namespace VX.ResourceSystem;

/// <summary>Somebody who keeps assets in memory for as long as he lives.</summary>
public interface IReferrer
{
    bool IsDisposed();
}

/// <summary>One reason to keep an asset: who needs it, and what he asked for.</summary>
public sealed class ReferenceInfo(IReferrer? referrer, string? requestKey)
{
    public IReferrer? Referrer => referrer;

    public string? RequestKey => requestKey;

    public override bool Equals(object? other) =>
        other is ReferenceInfo info && info.RequestKey == requestKey && ReferenceEquals(info.Referrer, referrer);

    public override int GetHashCode() =>
        HashCode.Combine(referrer is null ? 0 : System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(referrer), requestKey);
}

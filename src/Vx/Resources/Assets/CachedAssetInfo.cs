using Engine;

namespace VX.ResourceSystem;

/// <summary>An asset in memory, and all who need it. Without an asset it only says that its bundle is needed.</summary>
public sealed class CachedAssetInfo(string key, EngineObject? asset, ReferenceInfo referenceInfo)
{
    public string Key => key;

    public EngineObject? Asset { get; set; } = asset;

    public List<ReferenceInfo> ReferenceInfos { get; } = [referenceInfo];

    public void AddReference(ReferenceInfo referenceInfo)
    {
        ForgetGone();
        if (!ContainsReference(referenceInfo)) ReferenceInfos.Add(referenceInfo);
    }

    public bool ContainsReference(ReferenceInfo referenceInfo)
    {
        foreach (var mine in ReferenceInfos)
        {
            if (IsSameReferenceInfos(referenceInfo, mine)) return true;
        }

        return false;
    }

    public void RemoveReference(ReferenceInfo referenceInfo) => ReferenceInfos.RemoveAll(mine => IsSameReferenceInfos(referenceInfo, mine));

    /// <summary>Whatever he asked for. True when he was there.</summary>
    public bool RemoveReferenceInfos(IReferrer referrer) => ReferenceInfos.RemoveAll(mine => ReferenceEquals(mine.Referrer, referrer)) > 0;

    /// <summary>Nobody alive needs it.</summary>
    public bool IsFree()
    {
        ForgetGone();
        return ReferenceInfos.Count == 0;
    }

    /// <summary>Each would keep all that it was part of: a closed window its whole screen.</summary>
    private void ForgetGone() => ReferenceInfos.RemoveAll(static mine => mine.Referrer?.IsDisposed() != false);

    /// <summary>A reference without a key was taken for the asset itself.</summary>
    private bool IsSameReferenceInfos(ReferenceInfo referenceInfo, ReferenceInfo myReferenceInfo) =>
        ReferenceEquals(referenceInfo.Referrer, myReferenceInfo.Referrer)
        && (myReferenceInfo.RequestKey == referenceInfo.RequestKey
            || (myReferenceInfo.RequestKey is null && referenceInfo.RequestKey == key));
}

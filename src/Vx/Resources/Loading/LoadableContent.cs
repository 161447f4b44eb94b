using VX.Common.Extensions;

namespace VX.ResourceSystem;

/// <summary>
/// A file that can be fetched and kept. Contents with the same address, version and key count as the same, whatever else is known of them.
/// </summary>
public abstract class LoadableContent
{
    /// <summary>The query parameter of an address that holds the version.</summary>
    public const string HashCodeParam = "hashCode";

    protected LoadableContent(string downloadUrl, string? hashCode)
    {
        DownloadUrl = downloadUrl;
        // Those who override it keep a plain field, which is there already.
        HashCode = hashCode;
    }

    protected LoadableContent(string downloadUrlWithHashCode) : this(
        downloadUrlWithHashCode, new Uri(downloadUrlWithHashCode).GetUrlParam(HashCodeParam))
    {
    }

    public string? DownloadUrl { get; set; }

    /// <summary>The version; the cache keeps files apart by it.</summary>
    public virtual string? HashCode { get; set; }

    /// <summary>What the bytes must hash to, by the loader's method. Empty: not checked.</summary>
    public virtual string? Hash { get; set; }

    /// <summary>Where it is set it is checked in place of <see cref="Hash"/>.</summary>
    public string? MD5 { get; set; }

    /// <summary>In bytes; 0 where unknown.</summary>
    public long Size { get; set; }

    public Dictionary<string, string>? CustomInfo { get; set; }

    public void SetCustomInfo(string key, string value) => (CustomInfo ??= [])[key] = value;

    public abstract string? GetKey();

    public override bool Equals(object? other) => ReferenceEquals(this, other)
        || (other is LoadableContent content && content.GetType() == GetType()
         && content.DownloadUrl == DownloadUrl && content.HashCode == HashCode && content.GetKey() == GetKey());

    public override int GetHashCode() => HashCodeOf(DownloadUrl, HashCode, GetKey());

    private static int HashCodeOf(params ReadOnlySpan<string?> texts)
    {
        var hash = 0;
        foreach (var text in texts) hash = unchecked((hash * 397) ^ (text?.GetHashCode() ?? 0));
        return hash;
    }
}

/// <summary>Content that a manifest lists.</summary>
public abstract class ManageableContent : LoadableContent
{
    private string? _hashCode;

    protected ManageableContent(string downloadUrl, string? hashCode) : base(downloadUrl, hashCode)
    {
    }

    protected ManageableContent(string downloadUrlWithHashCode) : base(downloadUrlWithHashCode)
    {
    }

    public override string? HashCode { get => _hashCode; set => _hashCode = value; }
}

/// <summary>Content that goes by a key of its own.</summary>
public class CustomLoadableContent : LoadableContent
{
    public CustomLoadableContent(string contentKey, string downloadUrl, string? hashCode) : base(downloadUrl, hashCode) =>
        ContentKey = contentKey;

    public CustomLoadableContent(string contentKey, string downloadUrlWithHashCode) : base(downloadUrlWithHashCode) =>
        ContentKey = contentKey;

    public string ContentKey { get; }

    public override string GetKey() => ContentKey;
}

using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.PushNotification;

namespace Nexarch.Protocol;

/// <summary>What a background job may be started with: attributes, or a push message.</summary>
public abstract class JobParameter
{
    private protected JobParameter()
    {
    }

    public static JobParameter Bundle(IReadonlyBundle value) => new BundleJobParameter(value);

    public static JobParameter PushNotification(PushNotificationDescription value) => new PushNotificationJobParameter(value);

    public abstract T Accept<T>(IJobParameterVisitor<T> visitor);
}

/// <summary>Handles either kind of parameter.</summary>
public interface IJobParameterVisitor<out T>
{
    T Visit(BundleJobParameter parameter);

    T Visit(PushNotificationJobParameter parameter);
}

/// <summary>Attributes that a job is started with.</summary>
public sealed class BundleJobParameter : JobParameter
{
    internal BundleJobParameter(IReadonlyBundle value) => Value = value;

    public IReadonlyBundle Value { get; }

    public override T Accept<T>(IJobParameterVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The message that a job sends to many players.</summary>
public sealed class PushNotificationJobParameter : JobParameter
{
    internal PushNotificationJobParameter(PushNotificationDescription value) => Value = value;

    public PushNotificationDescription Value { get; }

    public override T Accept<T>(IJobParameterVisitor<T> visitor) => visitor.Visit(this);
}

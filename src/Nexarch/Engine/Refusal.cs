using Nexarch.Common;
using Nexarch.Domain.Model.Purchases;

namespace Nexarch.Sandbox;

/// <summary>Tells what the rules forbid, which is everyday business, from what went wrong.</summary>
public static class Refusal
{
    public static bool Is(Exception error) =>
        error is NexarchException or PurchaseVerificationException or ArgumentException or UnmetConditionException;
}

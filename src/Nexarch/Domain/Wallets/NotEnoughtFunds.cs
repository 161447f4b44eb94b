/*
 * Wallet.Withdraw throws this before it passes any event; a caller that catches it can work out
 * the missing sum.
 */
using Nexarch.Common;

namespace Nexarch.Domain.Model;

/// <summary>A player cannot pay.</summary>
public class NotEnoughtFunds(int requiredAmount, int actualAmount, Currency currency)
    : NexarchException($"Not enought funds: {requiredAmount} {currency} require but {actualAmount} was found.")
{
    public int RequiredAmount { get; } = requiredAmount;

    public int ActualAmount { get; } = actualAmount;

    public Currency Currency { get; } = currency;
}

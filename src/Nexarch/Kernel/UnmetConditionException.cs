namespace Nexarch.Common;

/// <summary>
/// What a guard throws when something was asked for that can't be done now. It tells a rule that says no from an operation that broke.
/// </summary>
public sealed class UnmetConditionException(string message) : InvalidOperationException(message);

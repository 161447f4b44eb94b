using Nexarch.Domain.Model;

namespace Nexarch.Sandbox;

/// <summary>A kind of job; letter case counts.</summary>
public sealed class JobHandlerId(string id) : StringId<JobHandlerId>(id, lowerCase: false);

/// <summary>One run of a job over many players; for each of them it happens once.</summary>
public sealed class JobId(string id) : StringId<JobId>(id, lowerCase: false);

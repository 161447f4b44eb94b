namespace Engine;

public enum AnimatorParameterKind
{
    Float,
    Int,
    Bool,
    Trigger,
}

public sealed class AnimatorParameter
{
    public string Name = "";
    public AnimatorParameterKind Kind;
    public float Default;

    private int _id;

    public int Id => _id != 0 ? _id : _id = NameId.Of(Name);
}

public enum ConditionKind
{
    /// <summary>A truth value or trigger is on.</summary>
    If,
    IfNot,
    Greater,
    Less,
    Equals,
}

public sealed class AnimatorCondition
{
    public string Parameter = "";
    public ConditionKind Kind;
    public float Value;
}

/// <summary>Leads from one state to another when all its conditions hold.</summary>
public sealed class AnimatorTransition
{
    /// <summary>Empty for any state.</summary>
    public string From = "";

    public string To = "";

    /// <summary>Seconds in which both states blend.</summary>
    public float Duration = 0.15f;

    /// <summary>How often the state must have run through before; 0 for at once.</summary>
    public float ExitTime;

    public List<AnimatorCondition> Conditions = [];
}

public sealed class AnimatorState
{
    public string Name = "";
    public AnimationClip? Clip;
    public float Speed = 1;

    private int _id;

    public int Id => _id != 0 ? _id : _id = NameId.Of(Name);
}

/// <summary>The states of an animator and the ways between them; the first state is where it starts.</summary>
public sealed class AnimatorController : Asset
{
    public List<AnimatorParameter> Parameters = [];
    public List<AnimatorState> States = [];
    public List<AnimatorTransition> Transitions = [];
}

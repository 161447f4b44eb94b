# What ./play and ./test need on a machine that has never seen the project. Sourced, not run.

need_dotnet() {
  command -v dotnet >/dev/null || { echo "Install the .NET 10 SDK first: https://dot.net" >&2; exit 1; }
  export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
}

# What all rooms are compiled with, beside their own sources.
shared_sources=(content/texts/texts.csv Directory.Build.props Directory.Packages.props .editorconfig)

# Asking the compiler takes seconds even when there is nothing to do. So it is asked only when a source was changed, added or deleted.
# is_built PROGRAM MARK SOURCE...: the mark is as old as the beginning of the last build.
is_built() { [[ -f "$1" && -f "$2" && -z "$(find "${@:3}" "${shared_sources[@]}" -newer "$2" -print -quit)" ]]; }

# build PROJECT "SOURCE..." OPTION...: the project with all that it needs.
build() {
  local name=${1##*/} sources=($2)
  local program="artifacts/bin/$name/release/$name.dll" mark="artifacts/built-$name"
  is_built "$program" "$mark" "${sources[@]}" && return
  if ! mkdir -p artifacts 2>/dev/null || [[ ! -w artifacts ]]; then
    # What somebody else has built starts all the same.
    [[ -f "$program" ]] || { echo "Nothing can be written into $PWD/artifacts. Build as its owner, or in a copy of your own." >&2; exit 1; }
    [[ -z "$(find "${sources[@]}" -newer "$program" -print -quit)" ]] || echo "The program is older than its sources: nothing can be written into $PWD/artifacts." >&2
    return
  fi
  [[ ! -t 2 ]] || echo "Compiling what has changed…" >&2
  alone compile "$1" "${@:3}"
}

# Of two builds at once the second waits. The compiler leaves processes behind, which must not keep the lock. Where the system knows none,
# nobody waits.
alone() { mkdir -p artifacts; { flock 9 2>/dev/null || true; "$@" 9>&-; } 9<artifacts; }

# For build, whose names it knows.
compile() {
  local begun home=~
  # Another start may have done it meanwhile.
  is_built "$program" "$mark" "${sources[@]}" && return
  # What is saved while the compiler runs belongs to the next build.
  begun=$(mktemp -p artifacts)
  # What comes from a clock that is ahead would be compiled at every start until its hour has come.
  find "${sources[@]}" "${shared_sources[@]}" -newer "$begun" -exec touch -r "$begun" {} + 2>/dev/null || true
  # The SDK keeps things in the home folder, and in a container there may be none.
  [[ -w "$home" ]] || home="$PWD/artifacts"
  # A compiler that lives for seconds has no time to make its own code faster.
  if ! HOME="$home" DOTNET_TieredCompilation=0 dotnet build "$@" -c Release -graph -v quiet -nologo -clp:NoSummary >"$begun.log" 2>&1; then
    # An older SDK has the same complaint about each of the rooms.
    if dotnet --list-sdks | grep -q '^[1-9][0-9]\.'; then cat "$begun.log"; else echo "Install the .NET 10 SDK: https://dot.net. This one is $(dotnet --version)."; fi >&2
    rm -f "$begun" "$begun.log"
    exit 1
  fi
  # Whoever tries something out hears of it, and goes on.
  grep ' warning ' "$begun.log" | sort -u >&2 || true
  rm -f "$begun.log"
  mv "$begun" "$mark"
}

build_program() {
  # Most rooms wait for each other: further build processes take longer to start than they save.
  local options=(-m:1) isFirst=
  # At a first start somebody waits to play: the rules of the house are left to later ones, and so is what guards compiled code in memory.
  if [[ ! -f artifacts/built-Tharnfall ]]; then
    isFirst=yes
    options=(-m:4 -nodeReuse:false -p:RunAnalyzers=false -p:Features=run-nullable-analysis=never)
    export DOTNET_EnableWriteXorExecute=0
  fi
  # He needs all that grows, too: the workshop is compiled long before the rest, and begins at once.
  [[ -d cache/content ]] || ! opens_window "$@" || options+=(-p:GrowsContent=true)
  build src/Tharnfall src "${options[@]}"
  # The compiler notes which rooms it did not hold to the rules, and at the first change would compile them all again.
  [[ -z "$isFirst" ]] || rm -f artifacts/obj/*/release/*.BuildWithSkipAnalyzers
  # For ten minutes the compiler would wait for more to do, with as much memory as the game beside it. Whatever else it compiles just now,
  # it finishes first.
  [[ -z "$isFirst" ]] || (dotnet build-server shutdown --vbcscompiler >/dev/null 2>&1 &)
}

opens_window() {
  case "${1:-}" in match | balance | server | bots | backend | operator | content | --help | -h | help) return 1 ;; esac
  [[ " $* " != *" --headless "* && " $* " != *" --help "* ]]
}

# The window needs OpenGL and X11, which containers lack. There they come by themselves; elsewhere this only tells where they are to be had,
# since the game itself knows best what it can do without.
bring_window_libraries() {
  local known library packages=()
  opens_window "$@" && command -v apt-get >/dev/null && known=$(PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2>/dev/null) || return 0
  for library in libGL.so.1=libgl1 libX11.so.6=libx11-6 libXrandr.so.2=libxrandr2 libXinerama.so.1=libxinerama1 libXcursor.so.1=libxcursor1 libXi.so.6=libxi6; do
    [[ "$known" == *"${library%=*}"* ]] || packages+=("${library#*=}")
  done
  ((${#packages[@]})) || return 0
  if [[ $EUID == 0 ]]; then
    { apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${packages[@]}"; } >/dev/null 2>&1 && return
  fi
  echo "The window may need more than this machine has: apt-get install ${packages[*]}" >&2
}

# What ./play and ./test need on a machine that has never seen the project. Sourced, not run.

need_dotnet() {
  command -v dotnet >/dev/null || { echo "Install the .NET 10 SDK first: https://dot.net" >&2; exit 1; }
  export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
}

# Asking the compiler takes seconds even when there is nothing to do. So it is asked only when a source was changed, added or deleted.
# is_built PROGRAM MARK SOURCE...: the mark is as old as the beginning of the last build.
is_built() { [[ -f "$1" && -f "$2" && -z "$(find "${@:3}" content/texts/texts.csv Directory.Build.props Directory.Packages.props .editorconfig -newer "$2" -print -quit)" ]]; }

# may_build PROGRAM SOURCE...: where another user has built, what he built starts all the same.
may_build() {
  mkdir -p artifacts 2>/dev/null && [[ -w artifacts ]] && return
  local owner
  owner=$({ ls -ld artifacts 2>/dev/null || ls -ld .; } | awk '{ print $3 }')
  [[ -f "$1" ]] || { echo "Only $owner may build in $PWD. Build as $owner, or in a copy of your own." >&2; exit 1; }
  [[ -z "$(find "${@:2}" -newer "$1" -print -quit)" ]] || echo "The program is older than its sources, and only $owner may build it anew." >&2
  return 1
}

build_program() {
  local program=artifacts/bin/Tharnfall/release/Tharnfall.dll built=artifacts/built begun options=()
  is_built "$program" "$built" src && return
  may_build "$program" src || return 0
  # Packages change with the projects only.
  [[ -f "$built" && -z "$(find src Directory.*.props \( -name '*.csproj' -o -name '*.props' \) -newer "$built" -print -quit)" ]] && options=(--no-restore)
  # For a change in one or two rooms, further build processes would take longer to start than they save.
  [[ -f "$built" && $(find src -name '*.cs' -newer "$built" | cut -d/ -f2 | sort -u | wc -l) -lt 3 ]] && options+=(-m:1)
  # Whoever plays for the first time needs all that grows: the workshop is compiled long before the rest, and begins at once.
  [[ ! -d cache/content ]] && opens_window "$@" && options+=(-p:GrowsContent=true)
  # What is saved while the compiler runs belongs to the next build: the mark is as old as the beginning of this one.
  begun=$(mktemp -p artifacts)
  # At a first start somebody waits to play: the rules of the house are left to ./test, and what guards compiled code from being changed
  # in memory, which takes seconds, to later starts.
  if [[ ! -f "$built" ]]; then
    options+=(-m:4 -p:RunAnalyzers=false -p:Features=run-nullable-analysis=never)
    export DOTNET_EnableWriteXorExecute=0
  fi
  [[ ! -t 2 ]] || echo "Compiling what has changed…" >&2
  # A compiler that lives for seconds has no time to make its own code faster.
  if ! DOTNET_TieredCompilation=0 dotnet build src/Tharnfall/Tharnfall.csproj -c Release -graph "${options[@]}" -v quiet -nologo -clp:NoSummary >"$begun.log" 2>&1; then
    # An older SDK has the same complaint about each of the rooms.
    if dotnet --list-sdks | grep -q '^[1-9][0-9]\.'; then cat "$begun.log"; else echo "Install the .NET 10 SDK: https://dot.net. This one is $(dotnet --version)."; fi >&2
    rm -f "$begun" "$begun.log"
    exit 1
  fi
  # Whoever tries something out hears of it, and goes on.
  grep ' warning ' "$begun.log" | sort -u >&2 || true
  rm -f "$begun.log"
  mv "$begun" "$built"
}

# One room's tests with all that they need.
build_tests() {
  local program="artifacts/bin/$1/release/$1.dll" built="artifacts/built-$1" begun
  is_built "$program" "$built" src tests && return
  may_build "$program" src tests || return 0
  begun=$(mktemp -p artifacts)
  # For one room, further build processes would take longer to start than they save.
  dotnet build "tests/$1" -graph -m:2 -c Release -nologo -v quiet -clp:NoSummary || { rm -f "$begun"; exit 1; }
  mv "$begun" "$built"
}

opens_window() {
  case "${1:-}" in match | balance | server | bots | backend | operator | content | --help | -h | help) return 1 ;; esac
  [[ " $* " != *" --headless "* && " $* " != *" --help "* ]]
}

# The window needs OpenGL and X11. Headless commands do not, so they never ask for it.
need_window_libraries() {
  opens_window "$@" || return 0
  [[ "$(uname)" == Linux ]] || return 0
  command -v dpkg-query >/dev/null || return 0
  local packages=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6) installed package missing=()
  installed=$(dpkg-query -W -f='${binary:Package} ${Status}\n' "${packages[@]}" 2>/dev/null | grep 'ok installed' || true)
  for package in "${packages[@]}"; do grep -q "^$package[: ]" <<<"$installed" || missing+=("$package"); done
  ((${#missing[@]})) || return 0
  if [[ $EUID == 0 ]]; then
    { apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 && return
  fi
  echo "The window needs these packages: apt-get install ${missing[*]}" >&2
  exit 1
}

# What ./play and ./test need on a machine that has never seen the project. Sourced, not run.

need_dotnet() {
  command -v dotnet >/dev/null || { echo "Install the .NET 10 SDK first: https://dot.net" >&2; exit 1; }
  export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
}

# The window needs OpenGL and X11. Headless commands do not, so they never ask for it.
need_window_libraries() {
  case "${1:-}" in match | server | bots | content | --help | -h | help) return ;; esac
  [[ " $* " == *" --headless "* ]] && return
  [[ "$(uname)" == Linux ]] || return 0
  local packages=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6) missing=()
  command -v dpkg-query >/dev/null || return 0
  for package in "${packages[@]}"; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  if [[ $EUID == 0 ]]; then
    { apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 && return
  fi
  echo "The window needs these packages: apt-get install ${missing[*]}" >&2
  exit 1
}

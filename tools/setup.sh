# Brings what the game needs of a Debian or Ubuntu machine; other systems bring it along. Sourced by play and test.

# library or file that shows it is there, and the package that brings it
wanted=(
  libGL.so.1:libgl1
  libEGL.so.1:libegl1
  libfontconfig.so.1:libfontconfig1
  libX11.so.6:libx11-6
  libXext.so.6:libxext6
  libXcursor.so.1:libxcursor1
  libXi.so.6:libxi6
  libXrandr.so.2:libxrandr2
  libXss.so.1:libxss1
  libxkbcommon.so.0:libxkbcommon0
  /usr/lib/*/dri/swrast_dri.so,/usr/lib/*/libgallium*.so:libgl1-mesa-dri
  /usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf:fonts-noto-core
  /usr/share/fonts/truetype/noto/NotoColorEmoji.ttf:fonts-noto-color-emoji
)

has_display() { [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; }

is_there() {
  local one
  IFS=, read -ra one <<<"$1"
  for one in "${one[@]}"; do
    case $one in
      /*) compgen -G "$one" >/dev/null && return 0 ;;
      *) [[ $libraries == *$one* ]] && return 0 ;;
    esac
  done
  return 1
}

# set_up [xvfb]: installs what is missing, or names the one command that does it
set_up() {
  command -v dotnet >/dev/null || { echo "Duskhollow needs the .NET 10 SDK: https://dotnet.microsoft.com/download" >&2; exit 1; }
  [ "$(uname -s)" = Linux ] && command -v apt-get >/dev/null || return 0
  PATH=$PATH:/sbin:/usr/sbin
  local entry missing=() libraries
  libraries=$(ldconfig -p 2>/dev/null)
  for entry in "${wanted[@]}"; do
    is_there "${entry%:*}" || missing+=("${entry##*:}")
  done
  [ "${1:-}" != xvfb ] || command -v Xvfb >/dev/null || missing+=(xvfb xauth)
  [ ${#missing[@]} -gt 0 ] || return 0
  local as=
  if [ "$(id -u)" != 0 ]; then
    if sudo -n true 2>/dev/null; then as=sudo; else
      echo "Duskhollow needs a few system packages. Please run this, then start again:" >&2
      echo "  sudo apt-get update && sudo apt-get install -y ${missing[*]}" >&2
      exit 1
    fi
  fi
  echo "Installing ${missing[*]} ..." >&2
  # with a list that is fresh enough the update can be left out
  if ! $as env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y --no-install-recommends "${missing[@]}" >/dev/null 2>&1; then
    $as apt-get update >/dev/null
    $as env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y --no-install-recommends "${missing[@]}" >/dev/null
  fi
}

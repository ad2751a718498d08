# Sourced by ./play and ./test: brings the machine to where the project builds.

# install_packages [LIST]: installs only the Debian packages that are missing, waiting for the package lock.
install_packages() {
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p')
  missing=$(printf '%s\n' "$installed" | grep -vxFf - "${1:-cmake/packages.txt}" || true)
  [ -n "$missing" ] || return 0
  echo "Installing:" $missing
  sudo=; [ "$(id -u)" = 0 ] || sudo=sudo
  apt="$sudo env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=900"
  log=$(mktemp)
  # The list lock has no time-out of its own: another update may be running, so try again for a while.
  for attempt in 1 2 3 4 5 6; do
    if $apt update >"$log" 2>&1 && $apt install -y --no-install-recommends $missing >"$log" 2>&1; then
      rm -f "$log"; return 0
    fi
    sleep 10
  done
  cat "$log" >&2; rm -f "$log"; return 1
}

configure() {
  [ -f "build/$1/build.ninja" ] || cmake --preset "$1" >/dev/null
}

# build PRESET TARGET...: configures once, then lets Ninja decide what is out of date.
build() {
  build_with_counter "$@" -- --quiet
}

build_with_counter() {
  preset=$1; shift
  configure "$preset"
  cmake --build "build/$preset" -j "${JOBS:-$(nproc)}" --target "$@"
}

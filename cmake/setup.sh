# Sourced by ./play and ./test: brings the machine to where the project builds.

# Installs only the Debian packages that are missing, waiting for the package lock.
install_packages() {
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p')
  missing=$(printf '%s\n' "$installed" | grep -vxFf - cmake/packages.txt || true)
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

# build PRESET TARGET...: configures once, then lets Ninja decide what is out of date.
build() {
  preset=$1; shift
  [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
  targets=; for t; do targets="$targets --target $t"; done
  cmake --build "build/$preset" -j "${JOBS:-$(nproc)}" $targets -- --quiet
}

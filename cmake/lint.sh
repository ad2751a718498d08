#!/bin/sh
# ./test --lint [COMMIT | --all]: runs clang-format and clang-tidy on the files that differ from COMMIT (by default,
# from where this branch left main).
set -eu
cd "$(dirname "$0")/.."
. cmake/setup.sh
install_packages
install_packages cmake/lint-packages.txt

if [ "${1:-}" = --all ]; then
  changed=$(git ls-files)
else
  changed=$(git diff --name-only --diff-filter=d "$(git merge-base HEAD "${1:-main}")")
fi
files=$({ echo "$changed"; git ls-files --others --exclude-standard; } | grep -E '\.(h|cpp)$' || true)
[ -n "$files" ] || { echo "Nothing has changed."; exit; }

failed=0
clang-format-19 --dry-run -Werror $files || { echo "clang-format-19 -i FILE mends the format."; failed=1; }

# clang-tidy sees a header through one source: its own, or else the first that includes it.
sources=$(for file in $files; do
  if [ -f "${file%.*}.cpp" ]; then
    echo "${file%.*}.cpp"
  else
    git grep -lF --untracked "#include \"$file\"" -- '*.cpp' | head -n 1
  fi
done | sort -u)

# Sources rely on the precompiled headers, which come with the build.
build dev all_tests
ninja -C build/dev -t compdb | sed 's|"command": "[^ ]*/cxx.sh [^ ]* [^ ]* [^ ]* |"command": "|' >build/dev/compile_commands.json
echo "$sources" | xargs -r -P "${JOBS:-$(nproc)}" -n 1 clang-tidy-19 -p build/dev --quiet --warnings-as-errors='*' \
  2>/dev/null || failed=1

[ $failed = 1 ] || echo "$(echo "$files" | wc -l) files are clean."
exit $failed

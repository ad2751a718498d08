#!/bin/sh
# Compiler launcher: cxx.sh SOURCE_DIR BUILD_DIR UP compiler args...
# Gives ccache and clang the same command line, free of the clone's path, in every clone,
# so that a second clone or worktree builds from the cache.
s=$1 b=$2 up=$3; shift 3
for a; do
  shift
  case $a in
    "$b"/*)   a=${a#"$b"/} ;;
    "$s"/*)   a=$up/${a#"$s"/} ;;
    -I"$b")   a=-I. ;;
    -I"$b"/*) a=-I${a#-I"$b"/} ;;
    -I"$s")   a=-I$up ;;
    -I"$s"/*) a=-I$up/${a#-I"$s"/} ;;
  esac
  set -- "$@" "$a"
done
export PWD=/proc/self/cwd GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864
export CCACHE_DEPEND=1 CCACHE_INODECACHE=1 CCACHE_MAXSIZE=20G
export CCACHE_SLOPPINESS=pch_defines,time_macros
exec ccache "$@"

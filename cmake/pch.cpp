// The precompiled header is built with this file; see CMakeLists.txt for what is in it.

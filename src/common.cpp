// Only carries the headers that all rooms share; see CMakeLists.txt.

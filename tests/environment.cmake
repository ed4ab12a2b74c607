# ctest reads this before it starts the first test, and all of them inherit what it sets.
file(STRINGS "${CMAKE_CURRENT_LIST_DIR}/environment" lines REGEX "^[A-Z_]+=")
foreach(line IN LISTS lines)
    string(REGEX MATCH "^([A-Z_]+)=(.*)$" line "${line}")
    if(NOT CMAKE_MATCH_1 STREQUAL "TALMO_TODAY" OR "$ENV{TALMO_TODAY}" STREQUAL "")
        set(ENV{${CMAKE_MATCH_1}} "${CMAKE_MATCH_2}")
    endif()
endforeach()

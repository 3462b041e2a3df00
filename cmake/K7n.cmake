# k7n_library(NAME [PUBLIC libs...] [PRIVATE libs...]): a static library of all .cpp files of this folder.
# Its classes register themselves by name, so programs link it whole: see k7n_link.
function(k7n_library name)
    cmake_parse_arguments(ARG "" "" "PUBLIC;PRIVATE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC ${ARG_PUBLIC} PRIVATE ${ARG_PRIVATE})
endfunction()

# k7n_link(TARGET libs...): links libraries with all their objects, so that self-registering classes stay.
function(k7n_link target)
    foreach(lib ${ARGN})
        target_link_libraries(${target} PRIVATE $<LINK_LIBRARY:WHOLE_ARCHIVE,${lib}>)
    endforeach()
endfunction()

# k7n_test(NAME [LIBS libs...]): a test program of all .cpp files of the folder tests/NAME.
function(k7n_test name)
    cmake_parse_arguments(ARG "" "" "LIBS" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
    add_executable(test_${name} ${sources})
    target_link_libraries(test_${name} PRIVATE GTest::gtest GTest::gtest_main)
    k7n_link(test_${name} ${ARG_LIBS})
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_TIMEOUT 60
                         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES TIMEOUT 300)
endfunction()

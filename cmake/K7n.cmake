# k7n_precompiled(TARGET): spares it reading client/Precompiled.h. The path is relative, for the compiler's cache's sake.
function(k7n_precompiled target)
    target_compile_options(${target} PRIVATE "SHELL:-include-pch CMakeFiles/precompiled.dir/cmake_pch.hxx.pch")
    get_target_property(sources ${target} SOURCES)
    set_property(SOURCE ${sources} PROPERTY OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.pch)
    add_dependencies(${target} precompiled_header) # For sources that are added later.
endfunction()

# k7n_library(NAME [PUBLIC libs...] [PRIVATE libs...]): the compiled .cpp files of this folder, without those of a
# program in its folder main/ and without folders that have a CMakeLists.txt of their own. Its classes register
# themselves by name, so programs take all its objects: see k7n_link.
function(k7n_library name)
    cmake_parse_arguments(ARG "" "" "PUBLIC;PRIVATE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
    list(FILTER sources EXCLUDE REGEX "^main/")
    file(GLOB_RECURSE inner RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CMakeLists.txt)
    foreach(part ${inner})
        get_filename_component(folder ${part} DIRECTORY)
        list(FILTER sources EXCLUDE REGEX "^${folder}/")
    endforeach()
    add_library(${name} OBJECT ${sources})
    target_link_libraries(${name} PUBLIC ${ARG_PUBLIC} PRIVATE ${ARG_PRIVATE})
    if(name MATCHES "^(client|game)_")
        k7n_precompiled(${name})
    endif()
    set_property(GLOBAL PROPERTY K7N_NEEDS_${name} ${name} ${ARG_PUBLIC} ${ARG_PRIVATE})
    set_property(GLOBAL APPEND PROPERTY K7N_LIBRARIES ${name})
endfunction()

# k7n_link(TARGET libs...): links libraries and all of ours that they need.
function(k7n_link target)
    set(open ${ARGN})
    set(all "")
    while(open)
        list(POP_FRONT open lib)
        if(NOT lib IN_LIST all)
            list(APPEND all ${lib})
            get_property(needs GLOBAL PROPERTY K7N_NEEDS_${lib})
            foreach(need ${needs})
                # Other people's libraries follow by themselves.
                get_property(isOurs GLOBAL PROPERTY K7N_NEEDS_${need} SET)
                if(isOurs)
                    list(APPEND open ${need})
                endif()
            endforeach()
        endif()
    endwhile()
    target_link_libraries(${target} PRIVATE ${all})
endfunction()

# k7n_link_all(TARGET): links everything that belongs to the game, also the folders that are read later.
function(k7n_link_all target)
    # A deferred call looks up its variables when it runs, so the name is written into it.
    cmake_language(EVAL CODE
                   "cmake_language(DEFER DIRECTORY [[${CMAKE_SOURCE_DIR}]] CALL k7n_link_known [[${target}]])")
endfunction()
function(k7n_link_known target)
    get_property(libraries GLOBAL PROPERTY K7N_LIBRARIES)
    list(FILTER libraries INCLUDE REGEX "^(engine|schema|client|game)")
    k7n_link(${target} ${libraries})
endfunction()

# k7n_test(NAME [LIBS libs...] [SECONDS n] [FIRST]): a test program of all .cpp files of the folder tests/NAME. A test
# that takes more real time than that, 300 seconds if not told, counts as hanging; the sanitizers have twice as long.
# Programs with long tests come FIRST, so that the others fill the time beside them.
function(k7n_test name)
    cmake_parse_arguments(ARG "FIRST" "SECONDS" "LIBS" ${ARGN})
    if(NOT ARG_SECONDS)
        set(ARG_SECONDS 300)
    endif()
    if(K7N_SANITIZE)
        math(EXPR ARG_SECONDS "2 * ${ARG_SECONDS}")
    endif()
    set(properties TIMEOUT ${ARG_SECONDS})
    if(ARG_FIRST)
        list(APPEND properties COST 100)
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
    if(K7N_SANITIZE)
        list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/Sanitizers.cpp)
    endif()
    add_executable(test_${name} ${sources})
    target_link_libraries(test_${name} PRIVATE GTest::gmock GTest::gtest GTest::gtest_main)
    k7n_link(test_${name} ${ARG_LIBS})
    if("test_harness" IN_LIST ARG_LIBS)
        k7n_precompiled(test_${name})
    endif()
    add_dependencies(test_${name} content)
    add_dependencies(tests test_${name})
    # Disabled tests are what others start as processes of their own.
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." TEST_FILTER "-*.DISABLED_*" NO_PRETTY_VALUES DISCOVERY_TIMEOUT 60
                         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES ${properties})
endfunction()

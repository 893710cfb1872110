# One rule for every folder: whatever .cpp file stands in it belongs to it, so adding a file needs no edit here.

# An OBJECT library, because a static one would drop the classes that only templates name.
function(quorvel_code name)
  list(TRANSFORM ARGN APPEND "/*.cpp" OUTPUT_VARIABLE patterns)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns})
  add_library(${name} OBJECT ${sources})
  target_link_libraries(${name} PRIVATE precompiled)
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
endfunction()

# A program of the files directly in tests/<folder>; none for a folder that has no tests yet.
function(quorvel_test_program folder)
  file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(NOT sources)
    return()
  endif()
  string(REPLACE "/" "-" name ${folder})
  add_executable(test-${name} ${sources} data_folder.cpp)
  target_link_libraries(test-${name} PRIVATE ${ARGN} precompiled GTest::gtest GTest::gmock GTest::gtest_main)
  target_include_directories(test-${name} PRIVATE ${PROJECT_SOURCE_DIR}/tests)
endfunction()

# One ctest entry for all tests of a folder.
function(quorvel_tests folder)
  quorvel_test_program(${folder} ${ARGN})
  string(REPLACE "/" "-" name ${folder})
  if(TARGET test-${name})
    add_test(NAME ${name} COMMAND test-${name} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 300)
  endif()
endfunction()

# One ctest entry for each test, so that long ones run side by side.
function(quorvel_long_tests folder)
  quorvel_test_program(${folder} ${ARGN})
  gtest_discover_tests(test-${folder} TEST_PREFIX ${folder}/ WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
    DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 300)
endfunction()

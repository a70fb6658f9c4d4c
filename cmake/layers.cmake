# The sources of a room (engine, library/app, game/town; elsewhere each folder) are compiled together, so that their
# headers are read once. What matches MIYAKO_APART is compiled file by file, which is quicker for whoever is changing it.
set(MIYAKO_APART "" CACHE STRING "Sources that are compiled one by one, as a regular expression: game/town")
set(MIYAKO_UNIT_SIZE 200000 CACHE STRING "Bytes after which the sources of a room go on in another unit")

# The tests hardly wait for these rooms, so under the sanitizers they are not optimised, in half the compile time.
set(unhurried "^(library_(language|native|online)|framework_service|game_(forms|online))_")

# Replaces the sources in the variable `list` by their units. The includes are relative, so that clones share objects.
function(miyako_join target list)
    set(result)
    set(units)
    foreach(source IN LISTS ${list})
        file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
        if(MIYAKO_APART AND path MATCHES "${MIYAKO_APART}")
            list(APPEND result ${source})
            continue()
        endif()
        string(REGEX MATCH "^(engine|(library|framework|game)/[^/]+|.*)/" room ${path})
        string(REPLACE / _ room "${room}")
        file(SIZE ${source} size)
        math(EXPR size_${room} "0${size_${room}} + ${size}")
        math(EXPR part "${size_${room}} / ${MIYAKO_UNIT_SIZE}")
        set(unit ${room}${part})
        list(APPEND units ${unit})
        string(APPEND text_${unit} "#include \"${path}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES units)
    set(last)  # of two copies of a template the linker takes the first
    foreach(unit IN LISTS units)
        set(file ${CMAKE_BINARY_DIR}/units/${target}/${unit}.cpp)
        file(CONFIGURE OUTPUT ${file} CONTENT "${text_${unit}}" @ONLY)
        if(MIYAKO_SANITIZE AND unit MATCHES "${unhurried}")
            set_source_files_properties(${file} PROPERTIES COMPILE_OPTIONS -O0)
            list(APPEND last ${file})
        else()
            list(APPEND result ${file})
        endif()
    endforeach()
    set(${list} ${result} ${last} PARENT_SCOPE)
endfunction()

# One library per layer, made of all sources below its folder. Each may use only the layer given here
# and what lies below that.
function(miyako_layer name below)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${name}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")  # those are programs
    miyako_join(${name} sources)
    add_library(${name} ${sources})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${below})
endfunction()

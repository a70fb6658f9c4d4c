# The sources of a folder are compiled together, so that their headers are read once. What matches MIYAKO_APART
# is compiled file by file, which is quicker for whoever is changing it.
set(MIYAKO_APART "" CACHE STRING "Sources that are compiled one by one, as a regular expression: game/town")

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
        get_filename_component(folder ${path} DIRECTORY)
        string(REPLACE / _ unit ${folder})
        list(APPEND units ${unit})
        string(APPEND text_${unit} "#include \"${path}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES units)
    foreach(unit IN LISTS units)
        set(file ${CMAKE_BINARY_DIR}/units/${target}/${unit}.cpp)
        file(CONFIGURE OUTPUT ${file} CONTENT "${text_${unit}}" @ONLY)
        list(APPEND result ${file})
    endforeach()
    set(${list} ${result} PARENT_SCOPE)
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

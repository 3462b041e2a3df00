# Writes into HEADER a text NAME that changes with the content of the files SOURCES.
set(hashes "")
foreach(source ${SOURCES})
    file(SHA256 ${source} hash)
    string(APPEND hashes ${hash})
endforeach()
string(SHA256 fingerprint "${hashes}")
# An unchanged header keeps its time, and nothing is compiled again.
file(CONFIGURE OUTPUT ${HEADER} CONTENT "#pragma once\n\nconstexpr const char* ${NAME} = \"${fingerprint}\";\n")

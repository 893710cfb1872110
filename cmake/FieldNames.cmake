# Makes the part of a table of values that a header needs, type and name. It stays as it is while only a value, a key
# or a comment changes, so that tuning builds one file anew and not half the game.
#   cmake -D table=… -D fields=… -P FieldNames.cmake
file(READ ${table} text)
string(REGEX MATCHALL "\n(VALUE|SPARE)\\(\"[^\"]*\", *[A-Za-z0-9]+, *[A-Za-z0-9_]+" rows "${text}")
string(REGEX REPLACE ";?\n(VALUE|SPARE)\\(\"[^\"]*\", *([A-Za-z0-9]+), *([A-Za-z0-9_]+)" "\\2 \\3{};\n" text "${rows}")
file(CONFIGURE OUTPUT ${fields} CONTENT "${text}" @ONLY)

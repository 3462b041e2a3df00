/*
 * Reads every schema in the folder first, then writes a header, a source and a fields file for
 * each schema file, followed by the shared outputs. Any exception ends the run with exit code 1,
 * and files written before it stay on disk.
 */
#include "schema/compiler/Emit.h"

#include <fstream>
#include <iostream>
#include <sstream>

namespace {

/// Leaves a file alone that says the same already, so that only what changed is compiled again.
void WriteIfChanged(const std::filesystem::path& path, const std::string& text)
{
    // A file that doesn't exist yet reads as empty text, so it differs from any text that isn't
    // empty and gets written.
    std::stringstream old;
    old << std::ifstream(path).rdbuf();
    if (old.str() == text)
        return;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream out(path);
    out << text;
    // Flushed by hand because the stream's destructor would swallow a failed write.
    if (!out.flush())
        throw std::runtime_error("can't write " + path.string());
}

} // namespace

/// Turns schema files into C++: schema-compiler SCHEMA_FOLDER OUTPUT_FOLDER
int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "usage: schema-compiler SCHEMA_FOLDER OUTPUT_FOLDER\n";
        return 2;
    }
    try {
        const schema::Schema schema = schema::ReadSchema(arguments[1]);
        const std::filesystem::path out = arguments[2];
        for (const schema::File& file : schema.files) {
            WriteIfChanged(out / (file.path + ".h"), schema::EmitHeader(schema, file));
            WriteIfChanged(out / (file.path + ".cpp"), schema::EmitSource(schema, file));
            WriteIfChanged(out / (file.path + "Fields.h"), schema::EmitFields(schema, file));
        }
        WriteIfChanged(out / "Forward.h", schema::EmitForward(schema));
        // The registry lists the master tables in the database's order, so schemas that declare no
        // database get none.
        if (schema.database) {
            WriteIfChanged(out / "ITable.h", schema::EmitRegistryHeader(*schema.database));
            WriteIfChanged(out / "ITable.cpp", schema::EmitRegistrySource(schema, *schema.database));
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    return 0;
}

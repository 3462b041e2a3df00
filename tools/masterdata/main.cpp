/*
 * Reads and checks the master data, prints how many records and filled tables it has, and writes
 * the binary file only if a second argument names one. The exit code is 2 for a wrong call and 1
 * for a failure.
 */
#include "engine/io/Files.h"
#include "schema/master/Database.h"
#include "tools/masterdata/MasterText.h"

#include <iostream>

/// Builds "master_data.k7n" from a folder of text files; without a file to write it only checks them.
int main(int count, char** arguments)
{
    if (count != 2 && count != 3) {
        std::cerr << "usage: k7n-master FOLDER [master_data.k7n]\n";
        return 2;
    }
    try {
        const auto database = k7n::ReadMasterText(arguments[1]);
        std::size_t records = 0;
        std::size_t tables = 0;
        for (const auto& table : database->All()) {
            records += static_cast<std::size_t>(table->Count());
            // The comparison adds 1 for a table with records and 0 for an empty one.
            tables += table->Count() > 0;
        }
        std::cout << records << " records in " << tables << " tables\n";
        if (count == 3)
            engine::WriteFile(arguments[2], database->ToDatabaseBuilder().Build());
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    return 0;
}

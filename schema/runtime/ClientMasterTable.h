#pragma once

#include <memory>
#include <stdexcept>
#include <vector>

namespace k7n {

/// One entry of the table registry: the table of the latest load. The tables before it last as long as the
/// app, and so does every record that somebody keeps.
template <class T>
class ClientMasterTable
{
public:
    /// Null until the first load.
    const T* Data() const { return data.get(); }
    const T* operator->() const
    {
        if (!data)
            throw std::logic_error("the master data is not loaded yet");
        return data.get();
    }
    void SetData(std::shared_ptr<const T> dataToSet)
    {
        if (data == dataToSet)
            return;
        // Screens and their arguments may hold records of any load.
        if (data)
            former.push_back(std::move(data));
        data = std::move(dataToSet);
    }

private:
    std::shared_ptr<const T> data;
    std::vector<std::shared_ptr<const T>> former;
};

} // namespace k7n

#pragma once

#include <memory>
#include <stdexcept>

namespace k7n {

/// One entry of the table registry: the table of the latest load.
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
        // A screen that is still open may hold records of the load before: they last until the next one.
        before = std::move(data);
        data = std::move(dataToSet);
    }

private:
    std::shared_ptr<const T> data;
    std::shared_ptr<const T> before;
};

} // namespace k7n

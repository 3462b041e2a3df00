#pragma once

#include "client/frame/Mvp.h"

namespace k7n {

class IGlobalMenuUtil : public engine::Object
{
public:
    // Muffles the music behind the menus. Each that asked for it has to end it: the last one counts.
    virtual void SetEnableLowPassFilter() = 0;
    virtual void SetDisableLowPassFilter() = 0;
};

} // namespace k7n

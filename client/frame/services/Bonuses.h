#pragma once

#include "client/frame/Mvp.h"

namespace k7n {

/// Keeps the login bonuses that must outlive a restart.
class ILoginUtil : public engine::Object
{
public:
    /// Keeps the birthday results of the login that was just recorded.
    virtual void SaveLoginBonusProgress() {}
    /// Whether a login bonus waits to be shown.
    virtual bool IsExistLoginBonus() { return false; }
};

} // namespace k7n

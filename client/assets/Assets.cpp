#include "client/assets/Assets.h"

#include "client/assets/CompressionManager.h"
#include "client/assets/DownLoadUtil.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceInitializer.h"
#include "client/assets/ResourceUtil.h"
#include "client/assets/TableDataManager.h"

namespace k7n {

void RegisterAssets(engine::Container& /*container*/) {}

} // namespace k7n

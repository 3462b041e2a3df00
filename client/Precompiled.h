// What nearly every feature and test includes: read once for all of them, which takes three quarters off
// their building time. They still name what they use.
#pragma once

#include "client/assets/ResourceManager.h"
#include "client/frame/Mvp.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/ApiManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#pragma once

// The headers that most screens need.

#include "data/Notifiers.h"
#include "data/badges/CounterManager.h"
#include "data/bags/BagData.h"
#include "data/user/UserData.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/control/TabBar.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/module/PopUpPanel.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/TextUtil.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

#include <optional>
#include <string>
#include <vector>

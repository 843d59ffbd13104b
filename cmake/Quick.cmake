# For work on screens or the server: no optimisation, no warnings, and the most used headers precompiled, so that a
# changed screen is built in seconds. To check warnings or speed, use the other presets.
set(models runtime/Frames.h runtime/base/Log.h runtime/base/Scope.h runtime/motion/Tweens.h runtime/text/TextField.h
    protocol/Net.h data/Markup.h data/Notifiers.h data/UsageNotifier.h data/bags/BagData.h data/squad/FormationData.h
    data/tables/SmallTables.h data/tables/squad/PlayerConfig.h data/user/UserData.h data/user/UserInfo.h)
set(views ui/Screens.h ui/cells/ItemCell.h ui/control/HButton.h ui/guide/GuideTrigger.h ui/image/PictureSlot.h
    ui/list/ScrollList.h ui/module/ModuleManager.h ui/module/PopUpPanel.h ui/msgbox/MsgBox.h ui/tips/ItemTips.h
    ui/tips/SimpleTips.h ui/util/DateUtil.h ui/view/BaseView.h)
list(TRANSFORM models PREPEND ${CMAKE_SOURCE_DIR}/src/)
list(TRANSFORM views PREPEND ${CMAKE_SOURCE_DIR}/src/)

target_precompile_headers(data PRIVATE ${models})
foreach(target ui screens ui-tests module-tests)
  target_precompile_headers(${target} PRIVATE ${models} ${views})
endforeach()
foreach(target server server-tests)
  target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/server/world/Game.h)
endforeach()
foreach(target runtime protocol tarnbones render3d match pictures packer)  # time-critical code
  target_compile_options(${target} PRIVATE -O1)
endforeach()
# Debuggers then know the types of the protobuf library, whose package has no debug information.
target_compile_options(messages PRIVATE -fstandalone-debug)

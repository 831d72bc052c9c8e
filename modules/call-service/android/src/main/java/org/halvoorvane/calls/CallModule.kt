package org.halvoorvane.calls

import android.content.Context
import android.content.Intent
import android.os.Build
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.ReactContext
import com.facebook.react.bridge.UiThreadUtil
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/**
 * `start` when a call begins, while the app is in front, and `stop` when it is over. The scripts then end the task "call",
 * which keeps their timers going while the app is away: a call needs them to find back after a change of the network.
 */
class CallModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("CallService")

    Function("start") {
      start(appContext.reactContext)
    }

    Function("stop") {
      CallService.stop()
    }
  }

  private fun start(context: Context?) {
    // Earlier phones leave an app its sound anyway.
    if (context == null || Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    CallService.isWanted = true
    context.startForegroundService(Intent(context, CallService::class.java))
    UiThreadUtil.runOnUiThread {
      HeadlessJsTaskContext.getInstance(context as ReactContext)
        .startTask(HeadlessJsTaskConfig("call", Arguments.createMap(), 0L, true))
    }
  }
}

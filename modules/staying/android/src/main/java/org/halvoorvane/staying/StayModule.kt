package org.halvoorvane.staying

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
 * `start` while the app is in front: from then on it works on behind others and on a dark phone, until `stop`. The scripts
 * then end the task "staying", which keeps their timers going.
 */
class StayModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("Staying")

    Function("start") { isCall: Boolean ->
      start(appContext.reactContext, isCall)
    }

    Function("stop") {
      StayService.stop()
    }
  }

  private fun start(context: Context?, isCall: Boolean) {
    if (context == null) return
    // Earlier phones let an app go on anyway, but for its timers.
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O) {
      StayService.isWanted = true
      context.startForegroundService(Intent(context, StayService::class.java).putExtra(StayService.CALL, isCall))
    }
    UiThreadUtil.runOnUiThread {
      HeadlessJsTaskContext.getInstance(context as ReactContext)
        .startTask(HeadlessJsTaskConfig("staying", Arguments.createMap(), 0L, true))
    }
  }
}

package org.halvoorvane.staying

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
      val context = appContext.reactContext as ReactContext
      UiThreadUtil.runOnUiThread {
        HeadlessJsTaskContext.getInstance(context)
          .startTask(HeadlessJsTaskConfig("staying", Arguments.createMap(), 0L, true))
      }
      StayService.start(context, isCall)
    }

    Function("stop") {
      StayService.stop()
    }

    // Scripts that start anew know nothing of the last ones' stay.
    OnDestroy {
      StayService.stop()
    }
  }
}

package org.halvoorvane.calls

import android.annotation.TargetApi
import android.app.Notification
import android.app.NotificationChannel
import android.app.NotificationManager
import android.app.PendingIntent
import android.app.Service
import android.content.Intent
import android.content.pm.ServiceInfo
import android.os.Build
import android.os.IBinder

private const val CHANNEL = "ongoing_call"
private const val NOTICE = 4101

/**
 * Stands for as long as a call does. Without it Android takes the microphone from the app a minute after the screen went
 * dark or another app came in front, and then puts the whole app to sleep.
 */
@TargetApi(Build.VERSION_CODES.O)
class CallService : Service() {
  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    show(notice())
    running = this
    // The call may have ended before this began.
    if (!isWanted) stopSelf()
    return START_NOT_STICKY
  }

  override fun onDestroy() {
    running = null
    super.onDestroy()
  }

  private fun show(notice: Notification) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) return startForeground(NOTICE, notice)
    val heard = ServiceInfo.FOREGROUND_SERVICE_TYPE_MEDIA_PLAYBACK
    try {
      startForeground(NOTICE, notice, heard or ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE)
    } catch (refused: SecurityException) {
      // Whoever hasn't allowed the microphone listens.
      startForeground(NOTICE, notice, heard)
    }
  }

  private fun notice(): Notification {
    val channel = NotificationChannel(CHANNEL, "Calls that go on", NotificationManager.IMPORTANCE_LOW)
    (getSystemService(NOTIFICATION_SERVICE) as NotificationManager).createNotificationChannel(channel)
    val app = packageManager.getLaunchIntentForPackage(packageName)!!
    return Notification.Builder(this, CHANNEL)
      .setSmallIcon(android.R.drawable.stat_sys_phone_call)
      .setContentTitle("You are still connected")
      .setContentText("Tap to return")
      .setContentIntent(PendingIntent.getActivity(this, 0, app, PendingIntent.FLAG_IMMUTABLE))
      .setOngoing(true)
      .build()
  }

  companion object {
    @Volatile var isWanted = false
    @Volatile private var running: CallService? = null

    fun stop() {
      isWanted = false
      running?.stopSelf()
    }
  }
}

package org.halvoorvane.staying

import android.app.Notification
import android.app.PendingIntent
import android.app.Service
import android.content.Context
import android.content.Intent
import android.content.pm.ServiceInfo
import android.os.IBinder
import android.os.PowerManager
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import androidx.core.app.ServiceCompat
import androidx.core.content.ContextCompat

private const val CALL = "call"
private const val CHANNEL = "staying"
private const val NOTICE = 4101
/** Milliseconds that Android 15 gives an upload. */
private const val LONGEST = 21_600_000L

/**
 * Stands for as long as a call or a large upload does. Without it Android takes the microphone from the app a minute after
 * the screen went dark or another app came in front, and puts the whole app to sleep.
 */
class StayService : Service() {
  /** The processor of a dark phone rests, also in the middle of an upload. */
  private val awake by lazy {
    val power = getSystemService(POWER_SERVICE) as PowerManager
    power.newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "halvoorvane:staying").apply { setReferenceCounted(false) }
  }

  /** Which start came last. Android ends an app that stops its service while the next start is on the way. */
  @Volatile private var latest = 0

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    try {
      show(intent?.getBooleanExtra(CALL, false) == true)
    } catch (refused: RuntimeException) {
      // The app has left the front. What stood before, as for a call that ends before an upload, goes on.
    }
    awake.acquire(LONGEST)
    latest = startId
    running = this
    // All may be over before this began.
    if (!isWanted) stopSelf(startId)
    return START_NOT_STICKY
  }

  /** The time for uploads is up. Android ends an app whose service goes on. */
  override fun onTimeout(startId: Int, fgsType: Int) = stopSelf(startId)

  override fun onDestroy() {
    running = null
    awake.release()
    super.onDestroy()
  }

  private fun show(isCall: Boolean) {
    val notice = notice(if (isCall) "You are still connected" else "Your file is on its way")
    fun showAs(type: Int) = ServiceCompat.startForeground(this, NOTICE, notice, type)

    if (!isCall) return showAs(ServiceInfo.FOREGROUND_SERVICE_TYPE_DATA_SYNC)
    val heard = ServiceInfo.FOREGROUND_SERVICE_TYPE_MEDIA_PLAYBACK
    try {
      showAs(heard or ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE)
    } catch (refused: SecurityException) {
      // Whoever hasn't allowed the microphone listens.
      showAs(heard)
    }
  }

  private fun notice(title: String): Notification {
    val channel = NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW)
      .setName("Calls and uploads that go on")
      .build()
    NotificationManagerCompat.from(this).createNotificationChannel(channel)
    val app = packageManager.getLaunchIntentForPackage(packageName)!!
    return NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(android.R.drawable.stat_notify_sync_noanim)
      .setContentTitle(title)
      .setContentText("Tap to return")
      .setContentIntent(PendingIntent.getActivity(this, 0, app, PendingIntent.FLAG_IMMUTABLE))
      .setOngoing(true)
      .build()
  }

  companion object {
    @Volatile private var isWanted = false
    @Volatile private var running: StayService? = null

    fun start(context: Context, isCall: Boolean) {
      isWanted = true
      ContextCompat.startForegroundService(context, Intent(context, StayService::class.java).putExtra(CALL, isCall))
    }

    fun stop() {
      isWanted = false
      running?.run { stopSelf(latest) }
    }
  }
}

package org.halvoorvane.pictures

import android.graphics.Bitmap
import android.graphics.Canvas
import android.graphics.Color
import android.graphics.PorterDuff
import android.net.Uri
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.kotlin.sharedobjects.SharedRef
import java.io.File

class PicturesModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("Pictures")

    // Answers the address of a JPEG. Android itself packs what is see-through as black.
    AsyncFunction("saveOnWhite") { picture: SharedRef<Bitmap>, quality: Double ->
      val flat = picture.ref.copy(Bitmap.Config.ARGB_8888, true)
      Canvas(flat).drawColor(Color.WHITE, PorterDuff.Mode.DST_OVER)
      // Beside the others that were made smaller, as the app clears them away together.
      val folder = File(appContext.cacheDirectory, "ImageManipulator").apply { mkdirs() }
      val file = File.createTempFile("white", ".jpg", folder)
      file.outputStream().use { flat.compress(Bitmap.CompressFormat.JPEG, (quality * 100).toInt(), it) }
      flat.recycle()
      Uri.fromFile(file).toString()
    }
  }
}

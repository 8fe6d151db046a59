package app.korvane.start

import android.app.UiModeManager
import android.content.Intent
import android.os.Build
import android.os.Handler
import android.os.Looper
import android.os.Process
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class AppStartModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("AppStart")

    Function("restartProcess") {
      restartProcess()
    }

    Function("setNightMode") { scheme: String ->
      setNightMode(scheme)
    }
  }

  /** Restarts the process: the layout direction is only read at the start. */
  private fun restartProcess(): Boolean {
    val context = appContext.reactContext ?: return false
    val start = context.packageManager.getLaunchIntentForPackage(context.packageName)?.component ?: return false
    // On the main thread, both steps are done before the new activity can start there.
    return Handler(Looper.getMainLooper()).post {
      context.startActivity(Intent.makeRestartActivityTask(start))
      Process.killProcess(Process.myPid())
    }
  }

  /** Android draws the splash screen itself, and remembers the colour scheme for that. */
  private fun setNightMode(scheme: String) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.S) return
    val mode = when (scheme) {
      "dark" -> UiModeManager.MODE_NIGHT_YES
      "light" -> UiModeManager.MODE_NIGHT_NO
      else -> UiModeManager.MODE_NIGHT_AUTO
    }
    appContext.reactContext?.getSystemService(UiModeManager::class.java)?.setApplicationNightMode(mode)
  }
}

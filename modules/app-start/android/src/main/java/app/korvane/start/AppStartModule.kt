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

  /** Ends the process and starts the app afresh: the direction of reading is only read when it starts. */
  private fun restartProcess(): Boolean {
    val context = appContext.reactContext ?: return false
    val start = context.packageManager.getLaunchIntentForPackage(context.packageName)?.component ?: return false
    // The new page would start on the main thread, too: there both steps are done before it can.
    return Handler(Looper.getMainLooper()).post {
      context.startActivity(Intent.makeRestartActivityTask(start))
      Process.killProcess(Process.myPid())
    }
  }

  /** Android draws the app's first picture by itself. It remembers the scheme for that. */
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

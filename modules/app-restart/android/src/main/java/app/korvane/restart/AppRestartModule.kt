package app.korvane.restart

import android.content.Intent
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

class AppRestartModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("AppRestart")

    Function("restartProcess") {
      restartProcess()
    }
  }

  /** Ends the process and starts the app afresh: the direction of reading is only read when it starts. */
  private fun restartProcess(): Boolean {
    val context = appContext.reactContext ?: return false
    val start = context.packageManager.getLaunchIntentForPackage(context.packageName)?.component ?: return false
    context.startActivity(Intent.makeRestartActivityTask(start))
    Runtime.getRuntime().exit(0)
    return true
  }
}

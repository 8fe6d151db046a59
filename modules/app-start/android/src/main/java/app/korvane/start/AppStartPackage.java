package app.korvane.start;

import android.app.Application;
import android.content.Context;
import android.os.Handler;
import android.os.LocaleList;
import android.os.Looper;
import com.facebook.react.modules.network.OkHttpClientProvider;
import expo.modules.core.interfaces.ApplicationLifecycleListener;
import expo.modules.core.interfaces.Package;
import expo.modules.core.interfaces.ReactNativeHostHandler;
import java.util.Collections;
import java.util.List;

/** Sets up what has to be there before React starts. */
public class AppStartPackage implements Package {
  @Override
  public List<? extends ApplicationLifecycleListener> createApplicationLifecycleListeners(Context context) {
    return Collections.singletonList(new ApplicationLifecycleListener() {
      @Override
      public void onCreate(Application application) {
        followPhonesLanguage(application);
        // Without an HTTP cache: the responses are personal data, and the app stores what it needs by itself.
        OkHttpClientProvider.setOkHttpClientFactory(() ->
          OkHttpClientProvider.createClientBuilder().addInterceptor(new NoPostRetryInterceptor()).build());
      }
    });
  }

  /**
   * Ends the app after an uncaught error, which would otherwise leave a blank page. Delayed, so that expo-updates can
   * store first that an update fails, and rolls it back at the next start.
   */
  @Override
  public List<? extends ReactNativeHostHandler> createReactNativeHostHandlers(Context context) {
    return Collections.singletonList(new ReactNativeHostHandler() {
      @Override
      public void onReactInstanceException(boolean useDeveloperSupport, Exception exception) {
        new Handler(Looper.getMainLooper()).postDelayed(() -> {
          throw new RuntimeException(exception);
        }, 1000);
      }
    });
  }

  /**
   * Uses the right-to-left layout for this run on an Arabic phone, as long as no language was chosen in the app. A
   * choice is stored by React Native's I18nUtil, which also reads this property; it ends with the process.
   */
  private static void followPhonesLanguage(Application application) {
    boolean isChosen = application
      .getSharedPreferences("com.facebook.react.modules.i18nmanager.I18nUtil", Context.MODE_PRIVATE)
      .contains("RCTI18nUtil_forceRTL");
    if (!isChosen && LocaleList.getDefault().get(0).getLanguage().equals("ar"))
      System.setProperty("FORCE_RTL_FOR_TESTING", "true");
  }
}

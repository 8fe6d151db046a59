package app.korvane.start;

import android.app.Application;
import android.content.Context;
import android.os.LocaleList;
import com.facebook.react.modules.network.OkHttpClientProvider;
import expo.modules.core.interfaces.ApplicationLifecycleListener;
import expo.modules.core.interfaces.Package;
import expo.modules.core.interfaces.ReactNativeHostHandler;
import java.util.Collections;
import java.util.List;

/** What has to stand before React starts. */
public class AppStartPackage implements Package {
  @Override
  public List<? extends ApplicationLifecycleListener> createApplicationLifecycleListeners(Context context) {
    return Collections.singletonList(new ApplicationLifecycleListener() {
      @Override
      public void onCreate(Application application) {
        followPhonesLanguage(application);
        // Without a cache: the answers are people's own data, and the app keeps what it needs by itself.
        OkHttpClientProvider.setOkHttpClientFactory(() ->
          OkHttpClientProvider.createClientBuilder().addInterceptor(new PostsGoOutOnce()).build());
      }
    });
  }

  /** Ends the app after an error that nobody caught. Else its page would stay blank for good. */
  @Override
  public List<? extends ReactNativeHostHandler> createReactNativeHostHandlers(Context context) {
    return Collections.singletonList(new ReactNativeHostHandler() {
      @Override
      public void onReactInstanceException(boolean useDeveloperSupport, Exception exception) {
        throw new RuntimeException(exception);
      }
    });
  }

  /**
   * Lays this run out from right to left on an Arabic phone, as long as no language was chosen in the app. A choice is
   * stored by I18nUtil of React Native, which also heeds this property; it ends with the process.
   */
  private static void followPhonesLanguage(Application application) {
    boolean isChosen = application
      .getSharedPreferences("com.facebook.react.modules.i18nmanager.I18nUtil", Context.MODE_PRIVATE)
      .contains("RCTI18nUtil_forceRTL");
    if (!isChosen && LocaleList.getDefault().get(0).getLanguage().equals("ar"))
      System.setProperty("FORCE_RTL_FOR_TESTING", "true");
  }
}

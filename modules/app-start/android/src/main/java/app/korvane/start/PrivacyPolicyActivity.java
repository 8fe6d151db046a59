package app.korvane.start;

import android.app.Activity;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.os.Bundle;

/** Health Connect opens this for the privacy policy, which is on the web. */
public class PrivacyPolicyActivity extends Activity {
  @Override
  protected void onCreate(Bundle savedInstanceState) {
    super.onCreate(savedInstanceState);
    try {
      startActivity(new Intent(Intent.ACTION_VIEW, Uri.parse(getString(R.string.privacy_policy_address))));
    } catch (ActivityNotFoundException noBrowser) {
      // Nothing can show it.
    }
    finish();
  }
}

// The Android side, as far as a machine without an Android SDK gets: the bundle and the native project.
import { readdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import { rootCertificates } from "node:tls";
import { readNativeSide } from "../../test/phone/native-side.mjs";
import { copyOfApp } from "./app-copy.mjs";
import { exportedApp } from "./exported-app.mjs";
import { bin, ROOT, run, toolEnv } from "./run.mjs";

/** Hermes only checks the bundle: the simulated phone runs its JavaScript, and needs a list of the native side. */
async function finishBundle(folder) {
  const require = createRequire(import.meta.url);
  const { buildHermesBundleAsync } = require("@expo/metro-config/build/serializer/exportHermes");
  const scripts = join(folder, "_expo/static/js/android");
  const script = join(
    scripts,
    readdirSync(scripts).find((name) => name.endsWith(".js")),
  );
  await buildHermesBundleAsync({ projectRoot: ROOT, code: readFileSync(script, "utf8"), filename: script });
  renameSync(script, join(folder, "app.js"));
  renameSync(`${script}.map`, join(folder, "app.js.map"));
  writeFileSync(join(folder, "native-side.json"), JSON.stringify(readNativeSide()));
}

/** The folder with the release bundle for Android, but neither minified nor compiled to bytecode. */
export const androidBundle = () =>
  exportedApp("android", {
    options: ["--no-bytecode", "--no-minify", "--source-maps"],
    also: ["test/phone/native-side.mjs"],
    finish: finishBundle,
  });

export const androidExport = {
  name: "Android export",
  run: async () => ({ code: 0, output: await androidBundle() }),
};

const MADE_UP_FIREBASE = {
  project_info: { project_number: "1", project_id: "korvane" },
  client: [
    {
      client_info: {
        mobilesdk_app_id: "1:1:android:1",
        android_client_info: { package_name: "app.korvane" },
      },
      api_key: [{ current_key: "none" }],
    },
  ],
};

/** The permissions that the app itself declares; the build adds those of its packages. */
const RIGHTS = `
  CAMERA INTERNET READ_EXTERNAL_STORAGE RECORD_AUDIO VIBRATE WRITE_EXTERNAL_STORAGE
  health.READ_ACTIVE_CALORIES_BURNED health.READ_BODY_FAT health.READ_DISTANCE health.READ_EXERCISE
  health.READ_FLOORS_CLIMBED health.READ_HEART_RATE health.READ_HYDRATION health.READ_OXYGEN_SATURATION
  health.READ_RESPIRATORY_RATE health.READ_RESTING_HEART_RATE health.READ_SLEEP health.READ_STEPS
  health.READ_VO2_MAX health.READ_WEIGHT`;

const POLICY = "app.korvane.start.PrivacyPolicyActivity";
const UPDATES = "https://updates.example.com";

const NOTHING = ["root", "file", "database", "sharedpref", "external"].map(
  (domain) => `<exclude domain="${domain}" path="."/>`,
);

/** What else the generated files have to contain. Some comes from packages, and new versions may omit it. */
const WRITTEN = [
  [
    "app/src/main/AndroidManifest.xml",
    'android:supportsRtl="true"',
    'android:fullBackupContent="@xml/backup_rules"',
    'android:dataExtractionRules="@xml/data_extraction_rules"',
    'android:configChanges="keyboard|keyboardHidden|orientation|screenSize|screenLayout|uiMode|smallestScreenSize|assetsPaths|fontScale|fontWeightAdjustment|navigation|locale|layoutDirection"',
    'android:name="expo.modules.notifications.default_notification_icon" android:resource="@drawable/notification_icon"',
    'android:name="com.google.firebase.messaging.default_notification_icon" android:resource="@drawable/notification_icon"',
    'android:name="com.google.firebase.messaging.default_notification_channel_id" android:value="default"',
    'android:name="expo.modules.updates.ENABLED" android:value="true"',
    `android:name="expo.modules.updates.EXPO_UPDATE_URL" android:value="${UPDATES}"`,
    'android:name="expo.modules.updates.EXPO_RUNTIME_VERSION"',
    'android:name="expo.modules.updates.CODE_SIGNING_CERTIFICATE" android:value="-----BEGIN CERTIFICATE-----&#xA;',
    'android:name="expo.modules.updates.CODE_SIGNING_METADATA" android:value="{&quot;keyid&quot;:&quot;main&quot;}"',
    `<activity android:name="${POLICY}" android:exported="true"`,
    '<action android:name="androidx.health.ACTION_SHOW_PERMISSIONS_RATIONALE"/>',
    `android:targetActivity="${POLICY}" android:permission="android.permission.START_VIEW_PERMISSION_USAGE"`,
    '<category android:name="android.intent.category.HEALTH_PERMISSIONS"/>',
    ...["READ_CALENDAR", "WRITE_CALENDAR", "SYSTEM_ALERT_WINDOW"].map(
      (right) => `android:name="android.permission.${right}" tools:node="remove"`,
    ),
  ],
  ["app/src/main/res/xml/backup_rules.xml", ...NOTHING],
  [
    "app/src/main/res/xml-v28/backup_rules.xml",
    '<include domain="file" path="SQLite/" requireFlags="deviceToDeviceTransfer"/>',
    '<include domain="sharedpref" path="." requireFlags="deviceToDeviceTransfer"/>',
    '<exclude domain="sharedpref" path="SecureStore"/>',
  ],
  [
    "app/src/main/res/xml/data_extraction_rules.xml",
    '<include domain="file" path="SQLite/"/>',
    '<exclude domain="sharedpref" path="SecureStore"/>',
    ...NOTHING,
  ],
  ["app/src/main/res/values/styles.xml", '<item name="android:useBoundsForWidth">false</item>'],
  ["app/src/main/res/values/strings.xml", '"privacy_policy_address" translatable="false">https://'],
  ["gradle.properties", "org.gradle.jvmargs=-Xmx4096m -XX:MaxMetaspaceSize=1536m"],
  ["app/build.gradle", "com.google.gms.google-services", "signingConfigs.release", "KORVANE_VERSION_CODE"],
];

/** Android 8 can't read a backup rule with a third attribute, and then backs up everything to the cloud. */
function rulesTooNewIn(project) {
  const rules = "app/src/main/res/xml";
  return readdirSync(join(project, rules)).flatMap((file) =>
    (
      readFileSync(join(project, rules, file), "utf8").match(/<(?:in|ex)clude( [\w:]+="[^"]*"){3,}\/>/g) ?? []
    ).map((rule) => `${rules}/${file} has a rule that Android 8 doesn't know: ${rule}`),
  );
}

function mistakesIn(project) {
  const read = (file) => readFileSync(join(project, file), "utf8");
  const asked = [
    ...read(WRITTEN[0][0]).matchAll(/<uses-permission android:name="android\.permission\.([\w.]+)"(.*)\/>/g),
  ]
    .filter(([, , rest]) => !rest.includes('"remove"'))
    .map(([, right]) => right);
  const wanted = RIGHTS.trim().split(/\s+/);
  return [
    ...asked
      .filter((right) => !wanted.includes(right))
      .map((right) => `The app asks for a new right: ${right}`),
    ...wanted.filter((right) => !asked.includes(right)).map((right) => `The app no longer asks for ${right}`),
    ...WRITTEN.flatMap(([file, ...texts]) => {
      const text = read(file);
      return texts.filter((part) => !text.includes(part)).map((part) => `${file} lacks ${part}`);
    }),
    ...rulesTooNewIn(project),
  ];
}

/** Autolinking silently skips a module whose native half it doesn't find. */
async function mistakesInLinks(folder) {
  const question = ["resolve", "--platform", "android", "--json"];
  const { output } = await run(bin("expo-modules-autolinking"), question, { cwd: folder, quiet: true });
  return [
    ...readdirSync(join(folder, "modules")).map((name) => `"${name}"`),
    "app.korvane.start.AppStartPackage",
  ]
    .filter((name) => !output.includes(name))
    .map((name) => `Not linked: ${name}`);
}

/** Generated outside of the project, so that parallel runs don't conflict. */
export const nativeProject = {
  name: "native project",
  run: async () => {
    const folder = copyOfApp("native");
    writeFileSync(join(folder, "google-services.json"), JSON.stringify(MADE_UP_FIREBASE));
    writeFileSync(join(folder, "certificate.pem"), rootCertificates[0]);
    const result = await run(bin("expo"), ["prebuild", "--platform", "android", "--no-install"], {
      cwd: folder,
      quiet: true,
      env: toolEnv({ KORVANE_UPDATES_URL: UPDATES, KORVANE_UPDATES_CERTIFICATE: "certificate.pem" }),
    });
    if (result.code !== 0) return result;
    const mistakes = [...mistakesIn(join(folder, "android")), ...(await mistakesInLinks(folder))];
    return { code: mistakes.length, output: mistakes.join("\n") };
  },
};

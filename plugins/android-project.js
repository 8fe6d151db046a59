// What the generated Android project needs beyond what the packages' own plugins write into it.
const { X509Certificate } = require("node:crypto");
const { existsSync, mkdirSync, readFileSync, writeFileSync } = require("node:fs");
const { dirname, join } = require("node:path");
const {
  AndroidConfig: { Manifest, Strings, Styles },
  withAndroidManifest,
  withAndroidStyles,
  withAppBuildGradle,
  withDangerousMod,
  withGradleProperties,
  withStringsXml,
} = require("expo/config-plugins");

const FIREBASE = "google-services.json";

/** Without the project's Firebase file the app is built all the same, and gets no push messages. */
function withFirebase(config) {
  if (existsSync(join(config._internal.projectRoot, FIREBASE)))
    config.android.googleServicesFile = `./${FIREBASE}`;
  return config;
}

const named = (name, others) => ({ $: { "android:name": name, ...others } });
const filter = (action, ...categories) => ({
  action: [named(action)],
  ...(categories.length > 0 && { category: categories.map((category) => named(category)) }),
});

const PRIVACY_POLICY = "app.korvane.start.PrivacyPolicyActivity";

const withManifest = (config) =>
  withAndroidManifest(config, (manifest) => {
    const application = Manifest.getMainApplicationOrThrow(manifest.modResults);
    const { $: page } = Manifest.getMainActivityOrThrow(manifest.modResults);
    // Otherwise Android recreates the activity at these changes, and what is open or typed there is lost. The second
    // one is "Bold text", the third comes with many keyboards when they are attached or taken off.
    for (const change of ["fontScale", "fontWeightAdjustment", "navigation"])
      if (!page["android:configChanges"].split("|").includes(change))
        page["android:configChanges"] += `|${change}`;

    // Not in `updates` of app.json, which is part of the fingerprint: these mustn't change the runtime version.
    const { KORVANE_UPDATES_URL, KORVANE_UPDATES_CERTIFICATE } = process.env;
    const updates = {
      ...(KORVANE_UPDATES_URL && { ENABLED: "true", EXPO_UPDATE_URL: KORVANE_UPDATES_URL }),
      ...(KORVANE_UPDATES_CERTIFICATE && {
        // The certificate alone: the file may contain its private key, too.
        CODE_SIGNING_CERTIFICATE: new X509Certificate(readFileSync(KORVANE_UPDATES_CERTIFICATE)).toString(),
        CODE_SIGNING_METADATA: JSON.stringify({ keyid: "main" }),
      }),
    };
    for (const [name, value] of Object.entries(updates))
      Manifest.addMetaDataItemToMainApplication(application, `expo.modules.updates.${name}`, value);

    application.$["android:fullBackupContent"] = "@xml/backup_rules";
    application.$["android:dataExtractionRules"] = "@xml/data_extraction_rules";

    // Health Connect opens the privacy policy by the activity up to Android 13, and then by the alias.
    application.activity.push({
      ...named(PRIVACY_POLICY, {
        "android:exported": "true",
        "android:theme": "@android:style/Theme.NoDisplay",
      }),
      "intent-filter": [filter("androidx.health.ACTION_SHOW_PERMISSIONS_RATIONALE")],
    });
    application["activity-alias"] = [
      {
        ...named("ViewPermissionUsageActivity", {
          "android:exported": "true",
          "android:targetActivity": PRIVACY_POLICY,
          "android:permission": "android.permission.START_VIEW_PERMISSION_USAGE",
        }),
        "intent-filter": [
          filter("android.intent.action.VIEW_PERMISSION_USAGE", "android.intent.category.HEALTH_PERMISSIONS"),
        ],
      },
    ];
    return manifest;
  });

/**
 * React Native measures a text by the advance widths of its letters. But from Android 15 on, lines break by the visible
 * bounds: in a box as wide as its text, the last letter would move to a line that is never seen.
 */
const withLinesAsMeasured = (config) =>
  withAndroidStyles(config, (styles) => {
    styles.modResults = Styles.assignStylesValue(styles.modResults, {
      add: true,
      parent: Styles.getAppThemeGroup(),
      name: "android:useBoundsForWidth",
      value: "false",
    });
    return styles;
  });

const withPrivacyPolicy = (config) =>
  withStringsXml(config, (strings) => {
    const server = (process.env.EXPO_PUBLIC_API_ORIGIN || "https://app.korvane.example").replace(/\/$/, "");
    const item = {
      $: { name: "privacy_policy_address", translatable: "false" },
      _: `${server}/privacy?source=app`,
    };
    strings.modResults = Strings.setStringItem([item], strings.modResults);
    return strings;
  });

// What a client keeps only on the phone is transferred to a new phone, but to no cloud. The secure store is left out,
// as its key stays on the old phone.
const MOVES = [
  ["include", "file", "SQLite/"],
  ["include", "sharedpref", "."],
  ["exclude", "sharedpref", "SecureStore"],
];
const DOMAINS = ["root", "file", "database", "sharedpref"];
const EVERYWHERE = [...DOMAINS, ...DOMAINS.map((domain) => `device_${domain}`), "external"];
const rule = ([kind, domain, path], others = "") => `<${kind} domain="${domain}" path="${path}"${others}/>`;
const onlyToPhones = (entry) =>
  rule(entry, entry[0] === "include" ? ' requireFlags="deviceToDeviceTransfer"' : "");

const NOTHING = EVERYWHERE.map((domain) => rule(["exclude", domain, "."]));

/** Without rules, a cloud backup would include everything. */
const BACKUP_RULES = {
  // Up to Android 11 one list serves the cloud and a new phone.
  "xml-v28/backup_rules": `<full-backup-content>
  ${MOVES.map(onlyToPhones).join("\n  ")}
</full-backup-content>`,
  // Android 8 can't tell the two apart: `requireFlags` makes a backup fail, and the next one ignores all rules.
  "xml/backup_rules": `<full-backup-content>
  ${NOTHING.join("\n  ")}
</full-backup-content>`,
  "xml/data_extraction_rules": `<data-extraction-rules>
  <cloud-backup>
    ${NOTHING.join("\n    ")}
  </cloud-backup>
  <device-transfer>
    ${MOVES.map((entry) => rule(entry)).join("\n    ")}
  </device-transfer>
</data-extraction-rules>`,
};

const withBackupRules = (config) =>
  withDangerousMod(config, [
    "android",
    (project) => {
      const resources = join(project.modRequest.platformProjectRoot, "app/src/main/res");
      for (const [name, rules] of Object.entries(BACKUP_RULES)) {
        const file = join(resources, `${name}.xml`);
        mkdirSync(dirname(file), { recursive: true });
        writeFileSync(file, `<?xml version="1.0" encoding="utf-8"?>\n${rules}\n`);
      }
      return project;
    },
  ]);

const withMemory = (config) =>
  withGradleProperties(config, (properties) => {
    const memory = properties.modResults.find(({ key }) => key === "org.gradle.jvmargs");
    memory.value = "-Xmx4096m -XX:MaxMetaspaceSize=1536m";
    return properties;
  });

// The signing key and its passwords are read from the environment during the build, and are in no file.
const SIGNING = [
  ["versionCode 1\n", 'versionCode((System.getenv("KORVANE_VERSION_CODE") ?: "1").toInteger())\n'],
  [
    "    signingConfigs {\n",
    `    signingConfigs {
        release {
            if (System.getenv("KORVANE_KEY_STORE")) {
                storeFile file(System.getenv("KORVANE_KEY_STORE"))
                storePassword System.getenv("KORVANE_KEY_STORE_PASSWORD")
                keyAlias System.getenv("KORVANE_KEY_ALIAS")
                keyPassword System.getenv("KORVANE_KEY_PASSWORD")
            }
        }
`,
  ],
  [
    /(release \{\s+(?:\/\/.*\s+)*)signingConfig signingConfigs\.debug/,
    '$1signingConfig System.getenv("KORVANE_KEY_STORE") ? signingConfigs.release : signingConfigs.debug',
  ],
];

const withSigning = (config) =>
  withAppBuildGradle(config, (gradle) => {
    for (const [before, after] of SIGNING) {
      const changed = gradle.modResults.contents.replace(before, after);
      if (changed === gradle.modResults.contents) throw new Error(`app/build.gradle has changed: ${before}`);
      gradle.modResults.contents = changed;
    }
    return gradle;
  });

module.exports = (config) =>
  [
    withFirebase,
    withManifest,
    withLinesAsMeasured,
    withPrivacyPolicy,
    withBackupRules,
    withMemory,
    withSigning,
  ].reduce((changed, plugin) => plugin(changed), config);

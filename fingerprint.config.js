// The fingerprint is the runtime version of updates. These parts don't change the native side, and would keep an update
// from releases that could run it.
module.exports = {
  sourceSkips: ["ExpoConfigVersions", "PackageJsonScriptsAll", "GitIgnore"],
  ignorePaths: [
    // Kotlin's session files: a build leaves them there, under random names.
    "node_modules/**/.kotlin/**/*",
    // This package's build.gradle rewrites its own manifest.
    "node_modules/@react-native-masked-view/masked-view/android/src/main/AndroidManifest.xml",
  ],
};

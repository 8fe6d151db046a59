// The fingerprint is the runtime version of updates. These parts don't change the native side, and would keep an update
// from releases that could run it.
module.exports = { sourceSkips: ["ExpoConfigVersions", "PackageJsonScriptsAll", "GitIgnore"] };

const path = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");
const { FileStore } = require("metro-cache");
const { withUniwindConfig } = require("uniwind/metro");

const config = getDefaultConfig(__dirname);

// expo-sqlite runs as WebAssembly in the browser.
config.resolver.assetExts.push("wasm");

// A file runs when something of it is first used, not when a file that names it is read: a start runs only its own.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...build) => {
  const options = await getTransformOptions?.(...build);
  return { ...options, transform: { ...options?.transform, inlineRequires: true } };
};

// Runs beside each other (and clones of the project) share what was transformed once.
if (process.env.KORVANE_METRO_CACHE) {
  config.cacheStores = [new FileStore({ root: path.resolve(process.env.KORVANE_METRO_CACHE) })];
}

// These values are written into the transformed files: a build with others must not take them from the cache.
const builtIn = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify(builtIn.sort());

module.exports = withUniwindConfig(config, {
  cssEntryFile: "./src/ui/global.css",
  dtsFile: "./uniwind-types.d.ts",
});

const path = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");
const { FileStore } = require("metro-cache");
const { withUniwindConfig } = require("uniwind/metro");

const config = getDefaultConfig(__dirname);

// expo-sqlite runs as WebAssembly in the browser.
config.resolver.assetExts.push("wasm");
// Replaces the file system of its worker by the app's own, which falls back to memory.
const DATABASE_FILES = path.resolve(__dirname, "src/platform/storage/database-files.ts");
config.resolver.resolveRequest = (context, name, platform) =>
  name === "./wa-sqlite/AccessHandlePoolVFS"
    ? { type: "sourceFile", filePath: DATABASE_FILES }
    : context.resolveRequest(context, name, platform);

// Modules are evaluated at their first use instead of at their import, so that a start runs only what it needs. With
// `npm start -- --live` they aren't: the styles of the error page would be missing.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...build) => {
  const options = await getTransformOptions?.(...build);
  const [, { dev, platform }] = build;
  const inlineRequires = !(dev && platform === "web");
  return { ...options, transform: { ...options?.transform, inlineRequires } };
};

// Parallel runs, and clones of the project, share the cache of transformed files.
if (process.env.KORVANE_METRO_CACHE) {
  config.cacheStores = [new FileStore({ root: path.resolve(process.env.KORVANE_METRO_CACHE) })];
}

// These variables are inlined into the transformed files, so the cache depends on them.
const builtIn = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify(builtIn.sort());

module.exports = withUniwindConfig(config, {
  cssEntryFile: "./src/ui/global.css",
  dtsFile: "./uniwind-types.d.ts",
});

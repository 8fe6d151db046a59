module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === "web");
  if (!isBrowser) return { presets: ["babel-preset-expo"] };
  // A browser runs animations where it runs the rest: the copies of their code that a phone needs would only be loaded.
  return {
    presets: [["babel-preset-expo", { worklets: false, reanimated: false }]],
    plugins: [["react-native-worklets/plugin", { omitNativeOnlyData: true }]],
  };
};

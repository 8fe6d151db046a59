module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === "web");
  if (!isBrowser) return { presets: ["babel-preset-expo"] };
  // Browsers run animations on the page's own thread. The copies of their code that a phone needs would only enlarge
  // the bundle.
  return {
    presets: [["babel-preset-expo", { worklets: false, reanimated: false }]],
    plugins: [["react-native-worklets/plugin", { omitNativeOnlyData: true }]],
  };
};

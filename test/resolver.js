// Two packages bring a resolver of their own for jest; this one applies both.
const reactNative = require("@react-native/jest-preset/jest/resolver.js");
const worklets = require("react-native-worklets/jest/resolver.js");

module.exports = (request, options) =>
  reactNative(request, {
    ...options,
    defaultResolver: (path, inner) => worklets(path, { ...inner, defaultResolver: options.defaultResolver }),
  });

// Use Node's `fetch`: the phone's own is only a stub here.
process.env.EXPO_PUBLIC_USE_RN_FETCH = "1";

const { noon } = require("./test/test-day");

// Packages that ship modern syntax and have to go through babel like the app's own code.
const transformed = [
  "(jest-)?react-native[^/]*",
  "@react-native[^/]*",
  "expo[^/]*",
  "@expo[^/]*",
  "react-navigation",
  "@react-navigation",
  "uniwind",
  "culori",
  "better-auth",
  "@better-auth",
  "@better-fetch",
  "better-call",
  "nanostores",
  "@nanostores",
  "@noble",
  "jose",
  "zod",
  "sonner-native",
  "@gorhom",
  "standard-navigation",
  "whatwg-url-minimum",
  "rou3",
  "defu",
  "kysely",
];

module.exports = {
  preset: "jest-expo/android",
  // Enough for a busy machine; only a failing test waits for so long.
  testTimeout: 120_000,
  roots: ["<rootDir>/src", "<rootDir>/dev-platform", "<rootDir>/test"],
  moduleNameMapper: { "^@/(.*)$": "<rootDir>/src/$1", "^@assets/(.*)$": "<rootDir>/assets/$1" },
  moduleFileExtensions: [
    "android.ts",
    "android.tsx",
    "native.ts",
    "native.tsx",
    "ts",
    "tsx",
    "mjs",
    "js",
    "jsx",
    "json",
  ],
  // With the React Compiler, as in the app: it decides which objects stay identical between renders.
  transform: {
    "\\.(m?[jt]sx?)$": [
      "babel-jest",
      {
        caller: { name: "metro", bundler: "metro", platform: "android", supportsReactCompiler: true },
        plugins: [require.resolve("./test/dynamic-imports")],
      },
    ],
  },
  transformIgnorePatterns: [`/node_modules/(?!(${transformed.join("|")})(/|$))`],
  resolver: "<rootDir>/test/resolver.js",
  // Fake timers start on the same day as the tests' clock.
  fakeTimers: { now: noon },
  globalSetup: "<rootDir>/test/temporary-files.mjs",
  setupFiles: ["<rootDir>/test/on-test-day.js", "<rootDir>/test/setup.ts"],
  setupFilesAfterEnv: ["<rootDir>/test/after-each.ts"],
};

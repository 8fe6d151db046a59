// Fakes of the native modules of React Native and its community. A function that isn't listed here does nothing.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { performance } from "node:perf_hooks";
import { ROOT } from "../../scripts/lib/run.mjs";
import { cryptoObjects } from "./crypto.mjs";
import { FRAME, INSETS } from "./views.mjs";

const nothing = () => {};
const never = () => new Promise(nothing);
const versionOf = (name) =>
  JSON.parse(readFileSync(join(ROOT, "node_modules", name, "package.json"), "utf8")).version;

// The app only checks whether these exist, and works without them.
const OPTIONAL =
  /^(DevLoadingView|LogBox|RedBox|UIManager|Timing|SampleTurboModule|NativeUnimoduleProxy|EXDevLauncher|ExpoGo|ExpoObserve|RNEdgeToEdge|ReactDevTools.*|NativeReactNativeFeatureFlags.*|NativePerformance.*)$/;

export function connectReactNativeModules(app) {
  const { phone, global } = app;
  const { turboModules } = phone.nativeSide;
  const answers = { ...answersOf(app), ...worklets(app) };
  const connected = {};

  const connect = (name) => {
    const isOnlyOnIphones = turboModules[name]?.installed === false;
    if (!answers[name] && (isOnlyOnIphones || OPTIONAL.test(name))) return null;
    if (!turboModules[name]?.installed) {
      app.fault(`The app asks for a native module that its Android side doesn't have: ${name}`);
      return null;
    }
    const { functions } = turboModules[name];
    const module = new global.Object();
    for (const [key, { count, promised }] of Object.entries(functions)) {
      const answer = answers[name]?.[key];
      if (!answer && OPTIONAL.test(name)) continue;
      module[key] = (...args) => {
        const id = `${name}.${key}`;
        // Android rejects such a call, too; modules in C++ accept any number of arguments.
        if (args.length !== count && !name.endsWith("Cxx")) {
          app.fault(`${id} takes ${count} arguments and got ${args.length}`);
          throw app.error(new Error(`TurboModule method "${key}" called with ${args.length} arguments`));
        }
        return app.call(id, promised, () => answer?.(...args));
      };
    }
    return module;
  };
  global.nativeModuleProxy = new Proxy(connected, {
    get(_, name) {
      if (typeof name !== "string" || name === "__esModule") return undefined;
      connected[name] ??= connect(name);
      return connected[name];
    },
  });
}

function answersOf(app) {
  const { phone, global } = app;
  const soon = (callback, ...values) =>
    setImmediate(() => app.safely(() => callback(...values.map((value) => app.give(value)))));
  const screen = { width: 1080, height: 2400, scale: 2.75, fontScale: 1, densityDpi: 440 };
  const off = (callback) => soon(callback, false);
  const dialog = { open: never, dismiss: () => true };
  const [major, minor, patch] = versionOf("react-native").split(".").map(Number);
  let healthPermissions = [];
  let isGoogleConfigured = false;
  return {
    PlatformConstants: {
      getConstants: () => ({
        isTesting: false,
        isDisableAnimations: false,
        reactNativeVersion: { major, minor, patch, prerelease: null },
        Version: 34,
        Release: "14",
        Serial: "unknown",
        Fingerprint: "phone",
        Model: "Phone",
        Manufacturer: "Maker",
        Brand: "maker",
        uiMode: "normal",
      }),
      getAndroidID: () => "phone",
    },
    DeviceInfo: {
      getConstants: () => ({
        Dimensions: { windowPhysicalPixels: screen, screenPhysicalPixels: screen },
        isEdgeToEdge: true,
      }),
    },
    SourceCode: { getConstants: () => ({ scriptURL: "assets://index.android.bundle" }) },
    I18nManager: {
      getConstants: () => ({
        isRTL: phone.isRightToLeft,
        doLeftAndRightSwapInRTL: true,
        localeIdentifier: phone.language.replace("-", "_"),
      }),
      allowRTL: (allowed) => phone.settings.set("allowRTL", allowed),
      forceRTL: (forced) => phone.settings.set("forceRTL", forced),
    },
    Appearance: { getColorScheme: () => "light" },
    AppState: {
      getConstants: () => ({ initialAppState: "active" }),
      getCurrentAppState: (answer) => soon(answer, { app_state: app.isPaused ? "background" : "active" }),
    },
    StatusBarManager: {
      getConstants: () => ({ HEIGHT: INSETS.top, DEFAULT_BACKGROUND_COLOR: 0 }),
    },
    ExceptionsManager: {
      reportFatalException: (message) => phone.crash(message),
      reportSoftException: (message) => phone.note(`reported: ${message}`),
      reportException: ({ isFatal, message, stack }) => {
        const trace = (stack ?? [])
          .slice(0, 8)
          .map(({ methodName, lineNumber }) => `${methodName}:${lineNumber}`);
        if (isFatal) phone.crash(`${message} (${trace.join(" < ")})`);
        else phone.note(`reported: ${message}`);
      },
    },
    NativeMicrotasksCxx: {
      queueMicrotask: (callback) => void global.Promise.resolve().then(() => callback()),
    },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (callback) =>
        global.setTimeout(() => callback({ didTimeout: false, timeRemaining: () => 20 }), 30),
      cancelIdleCallback: (id) => global.clearTimeout(id),
    },
    NativeDOMCxx: {
      linkRootNode: () => ({}),
      getParentNode: () => null,
      getChildNodes: () => [],
      isConnected: () => true,
      compareDocumentPosition: () => 0,
      getTextContent: () => "",
      getBoundingClientRect: () => [0, 0, 392, 100],
      getOffset: () => [null, 0, 0],
      getScrollPosition: () => [0, 0],
      getScrollSize: () => [0, 0],
      getInnerSize: () => [0, 0],
      getBorderWidth: () => [0, 0, 0, 0],
      getTagName: () => "RN:View",
      hasPointerCapture: () => false,
      measure: (_view, callback) => soon(callback, 0, 0, 392, 100, 0, 0),
      measureInWindow: (_view, callback) => soon(callback, 0, 0, 392, 100),
      measureLayout: (_view, _relative, _failed, callback) => soon(callback, 0, 0, 392, 100),
    },
    NativePerformanceCxx: { now: () => performance.now(), timeOrigin: () => 0 },
    NativeReactNativeFeatureFlagsCxx: {},
    AccessibilityInfo: {
      isReduceMotionEnabled: off,
      isInvertColorsEnabled: off,
      isHighTextContrastEnabled: off,
      isTouchExplorationEnabled: off,
      isAccessibilityServiceEnabled: off,
      isGrayscaleEnabled: off,
      getRecommendedTimeoutMillis: (wanted, answer) => soon(answer, wanted),
    },
    IntentAndroid: {
      getInitialURL: () => app.opening.link ?? null,
      canOpenURL: () => true,
      openURL: (url) => {
        phone.note(`opens ${url}`);
        return true;
      },
      openSettings: () => {
        phone.hasOpenedSettings = true;
        return true;
      },
    },
    DeviceEventManager: { invokeDefaultBackPressHandler: () => phone.background() },
    BlobModule: {
      getConstants: () => ({ BLOB_URI_SCHEME: "content", BLOB_URI_HOST: "app.blobs" }),
    },
    FileReaderModule: { readAsDataURL: () => "", readAsText: () => "" },
    Networking: { clearCookies: (answer) => soon(answer, true) },
    ImageLoader: {
      getConstants: () => ({}),
      getSize: () => [10, 10],
      getSizeWithHeaders: () => ({ width: 10, height: 10 }),
      prefetchImage: () => true,
      queryCache: () => ({}),
    },
    PermissionsAndroid: {
      checkPermission: () => false,
      requestPermission: () => "granted",
      requestMultiplePermissions: (names) =>
        Object.fromEntries(Array.from(names, (name) => [name, "granted"])),
      shouldShowRequestPermissionRationale: () => false,
    },
    DialogManagerAndroid: {
      getConstants: () => ({
        buttonClicked: "buttonClicked",
        dismissed: "dismissed",
        buttonPositive: -1,
        buttonNegative: -2,
        buttonNeutral: -3,
      }),
      showAlert: ({ title, message }) => phone.note(`alert: ${title} ${message}`),
    },
    ShareModule: { share: () => ({ action: "sharedAction" }) },
    Clipboard: { getString: () => "" },
    ToastAndroid: {
      getConstants: () => ({ SHORT: 0, LONG: 1, TOP: 1, BOTTOM: 2, CENTER: 3 }),
    },
    HeadlessJsTaskSupport: { notifyTaskRetry: () => true },
    RNCSafeAreaContext: { getConstants: () => ({ initialWindowMetrics: { insets: INSETS, frame: FRAME } }) },
    RNCNetInfo: {
      getCurrentState: () => phone.connection,
      addListener: () => soon(() => app.emit("netInfo.networkStatusDidChange", phone.connection)),
    },
    RNGestureHandlerModule: new Proxy(
      {},
      { get: (_, name) => () => (name.startsWith("install") ? true : undefined) },
    ),
    KeyboardController: {
      getConstants: () => ({ keyboardBorderRadius: 0 }),
      viewPositionInWindow: () => ({ x: 0, y: 0, width: 10, height: 10 }),
    },
    HealthConnect: {
      getSdkStatus: () => 3,
      initialize: () => true,
      getGrantedPermissions: () => healthPermissions,
      requestPermission: (wanted) => (healthPermissions = JSON.parse(JSON.stringify(wanted))),
      readRecords: () => ({ records: [] }),
      aggregateRecord: () => ({}),
      aggregateGroupByPeriod: () => [],
      aggregateGroupByDuration: () => [],
    },
    RNGoogleSignin: {
      getConstants: () => ({
        SIGN_IN_CANCELLED: "12501",
        SIGN_IN_REQUIRED: "4",
        IN_PROGRESS: "ASYNC_OP_IN_PROGRESS",
        PLAY_SERVICES_NOT_AVAILABLE: "PLAY_SERVICES_NOT_AVAILABLE",
      }),
      configure: () => {
        isGoogleConfigured = true;
        return null;
      },
      // The phone remembers the chosen account, also when the app starts anew.
      signIn: () => {
        if (!phone.settings.get("googleToken")) {
          phone.googleQuestions++;
          phone.settings.set("googleToken", phone.googleToken);
        }
        return { idToken: phone.settings.get("googleToken"), scopes: [], user: {}, serverAuthCode: null };
      },
      signOut: () => {
        if (!isGoogleConfigured) throw new Error("apiClient is null - call configure() first");
        phone.settings.delete("googleToken");
        return null;
      },
      playServicesAvailable: () => true,
    },
    RNViewShot: {
      captureRef: () => "file:///view.png",
      captureScreen: () => "file:///screen.png",
    },
    RNSVGRenderableModule: { getBBox: () => ({ x: 0, y: 0, width: 1, height: 1 }), getTotalLength: () => 1 },
    RNCDatePicker: dialog,
    RNCTimePicker: dialog,
    RNCMaterialDatePicker: dialog,
    RNCMaterialTimePicker: dialog,
    NitroModules: {
      install: () => {
        const objects = cryptoObjects(app);
        const object = (name) =>
          new Proxy(objects[name] ?? {}, { get: (known, key) => known[key] ?? nothing });
        global.NitroModulesProxy = { createHybridObject: object, hasHybridObject: () => true };
      },
    },
  };
}

/** Worklets and Reanimated without their second runtime: values are handed on as they are. */
function worklets(app) {
  const { global } = app;
  const handOver = (value) => ({ value });
  const known = {
    createSerializableNull: () => handOver(null),
    createSerializableUndefined: () => handOver(undefined),
    getStaticFeatureFlag: () => false,
    synchronizableGetDirty: ({ value }) => value,
    synchronizableGetBlocking: ({ value }) => value,
    synchronizableSetBlocking: (holder, value) => Object.assign(holder, { value }),
    getUIRuntimeHolder: () => ({}),
    getUISchedulerHolder: () => ({}),
  };
  const workletsProxy = new Proxy(known, {
    get: (_, name) => known[name] ?? (String(name).startsWith("create") ? handOver : nothing),
  });
  const reanimatedProxy = new Proxy(
    {},
    {
      get: (_, name) =>
        ({ getSettledUpdates: () => app.give([]), getStaticFeatureFlag: () => false })[name] ?? (() => 1),
    },
  );
  Object.assign(global, {
    _WORKLETS_VERSION_CPP: versionOf("react-native-worklets"),
    _REANIMATED_VERSION_CPP: versionOf("react-native-reanimated"),
    __RUNTIME_KIND: 1,
    __nativeRequestAnimationFrame: global.requestAnimationFrame,
    _getAnimationTimestamp: () => performance.now(),
    _measure: () => ({ x: 0, y: 0, width: 392, height: 700, pageX: 0, pageY: 0 }),
  });
  const unused =
    "_updateProps _maybeFlushUIUpdatesQueue __flushAnimationFrame __callMicrotasks _notifyAboutProgress _notifyAboutEnd _setGestureState _scrollTo _dispatchCommand";
  for (const name of unused.split(" ")) global[name] = nothing;
  const install = (name, proxy) => ({
    installTurboModule: () => {
      global[name] = proxy;
      return true;
    },
  });
  return {
    WorkletsModule: install("__workletsModuleProxy", workletsProxy),
    ReanimatedModule: install("__reanimatedModuleProxy", reanimatedProxy),
  };
}

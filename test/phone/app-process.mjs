// One life of the app's process: a JavaScript engine with what Hermes and Android give it, until it is killed.
import { readFileSync } from "node:fs";
import { SourceMap } from "node:module";
import { join } from "node:path";
import { performance } from "node:perf_hooks";
import vm from "node:vm";
import { clockAhead, putClockForward } from "../test-day.js";
import { connectExpoModules } from "./expo-modules.mjs";
import { connectReactNativeModules } from "./react-native-modules.mjs";
import { Views } from "./views.mjs";

/** Node has no second runtime for Reanimated's own thread, so its work is done on the JavaScript thread. */
const WITHOUT_SECOND_THREAD = [
  ["var SHOULD_BE_USE_WEB = IS_JEST || IS_WEB || IS_WINDOWS;", "var SHOULD_BE_USE_WEB = true;"],
  [
    "function enqueueUI(worklet, args, resolve, reject) {",
    "function enqueueUI(worklet, args, resolve, reject) { setTimeout(() => { copyToOtherThread([worklet, args]); const result = worklet(...args); resolve?.(result); }, 0); return;",
  ],
  // A phone copies what a worklet uses to that thread.
  [
    "function createSerializable(value, shouldPersistRemote = false, depth = 0) {",
    "globalThis.copyToOtherThread = createSerializable; function createSerializable(value, shouldPersistRemote = false, depth = 0) { if (value?._isReanimatedSharedValue) return value;",
  ],
  // What can't be copied, such as a `Date`, arrives there as undefined.
  [
    "\n    return cloneUndefined();",
    "\n    throw new Error('On a phone, a worklet gets undefined instead of ' + value);",
  ],
  [
    "function runOnUISync(worklet, ...args) {",
    "function runOnUISync(worklet, ...args) { return worklet(...args);",
  ],
  // Asks the native side for finished animations.
  ["FORCE_REACT_RENDER_FOR_SETTLED_ANIMATIONS: true", "FORCE_REACT_RENDER_FOR_SETTLED_ANIMATIONS: false"],
];

const ASKS_FOR_NATIVE_PART =
  /require(Optional)?NativeModule\)?\(|requireNativeView|TurboModuleRegistry\.get|codegenNativeComponent\)?\(/;

// Kept across restarts of the app.
let script;
let sourceMap;

function readScript(bundle) {
  let text = readFileSync(join(bundle, "app.js"), "utf8");
  for (const [before, after] of WITHOUT_SECOND_THREAD) {
    if (!text.includes(before)) throw new Error(`Reanimated has changed; this is no longer there: ${before}`);
    text = text.replace(before, () => after);
  }
  return new vm.Script(text, { filename: "app.js" });
}

export class AppProcess {
  #timers = new Map();
  #held = [];
  #lastTimer = 0;
  #callableModules = {};
  #context = vm.createContext(Object.create(null));
  hasEnded = false;
  isPaused = false;

  /** `opening`: the link or the notification that Android opens the app with. */
  constructor(phone, opening = {}) {
    this.phone = phone;
    this.opening = opening;
    this.global = this.run("globalThis");
    this.#likeHermes();
    this.#clock();
    this.#reactNative();
    this.views = new Views(this);
    connectReactNativeModules(this);
    connectExpoModules(this);
    script ??= readScript(phone.bundle);
    this.safely(() => {
      script.runInContext(this.#context);
      const registry = this.global.RN$AppRegistry ?? this.#callableModules.AppRegistry();
      registry.runApplication(
        "main",
        { rootTag: 11, initialProps: { concurrentRoot: true }, fabric: true },
        0,
      );
    });
  }

  run = (code) => vm.runInContext(code, this.#context);

  /** Runs code of the app; an uncaught error is a crash. */
  safely(action) {
    if (this.hasEnded) return;
    try {
      return action();
    } catch (error) {
      this.phone.crash(error?.stack ?? error);
    }
  }

  emit(name, body) {
    this.safely(() => this.global.__rctDeviceEventEmitter?.emit(name, this.give(body)));
  }

  emitFrom(module, name, body) {
    this.safely(() => this.global.expo.modules[module].emit(name, this.give(body)));
  }

  /** Loads each module that asks for a part of the native side: most otherwise load when their page opens. */
  readNativeParts() {
    let line = 0;
    for (const part of readFileSync(join(this.phone.bundle, "app.js"), "utf8").split(/^(?=__d\()/m)) {
      const asks = ASKS_FOR_NATIVE_PART.exec(part);
      const lineOf = (index) => line + part.slice(0, index).split("\n").length;
      // React Native's own modules include those for iPhones.
      if (asks && !this.#place(lineOf(asks.index), 1).startsWith("node_modules/react-native/"))
        this.safely(() => this.global.__r(Number(part.match(/^\},(\d+),\[/m)[1])));
      line = lineOf(part.length) - 1;
    }
  }

  /** The position in the sources that belongs to a position in the bundle. */
  #place(line, column) {
    sourceMap ??= new SourceMap(JSON.parse(readFileSync(join(this.phone.bundle, "app.js.map"), "utf8")));
    const { originalSource, originalLine } = sourceMap.findEntry(line - 1, column - 1);
    return `${originalSource?.slice(1)}:${originalLine + 1}`;
  }

  /** Reports a fault, with the position in the sources that called the phone. */
  fault(text) {
    const { stackTraceLimit } = Error;
    Error.stackTraceLimit = 100;
    const { stack } = new Error();
    Error.stackTraceLimit = stackTraceLimit;
    const places = [...stack.matchAll(/\bapp\.js:(\d+):(\d+)/g)].map(([, ...at]) => this.#place(...at));
    const own = places.find((place) => place.startsWith("src/"));
    this.phone.fault(
      `${text}\n    asked for by ${[...new Set([places[0], own])].filter(Boolean).join(", for ")}`,
    );
  }

  pause() {
    this.isPaused = true;
  }

  resume() {
    this.isPaused = false;
    for (const due of this.#held.splice(0)) due();
  }

  end() {
    this.hasEnded = true;
    for (const timer of this.#timers.values()) clearTimeout(timer);
    this.#timers.clear();
  }

  /** Calls a native function for the app, unless the walk makes it fail or hang. */
  call(name, promised, action) {
    const { failing, silent, note } = this.phone;
    if (this.hasEnded || silent.has(name)) return this.promise(new Promise(() => {}));
    try {
      if (failing.has(name)) throw new Error(`Call to function '${name}' has been rejected.`);
      const answer = action();
      return promised || typeof answer?.then === "function" ? this.promise(answer) : this.give(answer);
    } catch (error) {
      note(`${name} failed: ${error.message}`);
      if (promised) return this.promise(Promise.reject(error));
      throw this.error(error);
    }
  }

  promise(answer) {
    return new this.global.Promise((resolve, reject) => {
      Promise.resolve(answer).then(
        (value) => this.hasEnded || resolve(this.give(value)),
        (error) => this.hasEnded || reject(this.error(error)),
      );
    });
  }

  /** Copies plain values into the app's JavaScript realm, since libraries compare prototypes. */
  give(value) {
    if (Array.isArray(value)) return this.global.Array.from(value, (item) => this.give(item));
    if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value;
    const copy = new this.global.Object();
    for (const [key, item] of Object.entries(value)) copy[key] = this.give(item);
    return copy;
  }

  error(error) {
    return Object.assign(new this.global.Error(error?.message ?? String(error)), { code: error?.code });
  }

  #likeHermes() {
    const { global } = this;
    for (const name of ["WebAssembly", "SharedArrayBuffer", "Atomics", "console"]) delete global[name];
    const intl = ["Collator", "DateTimeFormat", "NumberFormat", "getCanonicalLocales"];
    for (const name of Object.getOwnPropertyNames(global.Intl))
      if (!intl.includes(name)) delete global.Intl[name];
    for (const { prototype } of [global.Intl.DateTimeFormat, global.Intl.NumberFormat]) {
      delete prototype.formatRange;
      delete prototype.formatRangeToParts;
    }
    global.global = global;
    const encode = (text) => global.Uint8Array.from(Buffer.from(String(text), "utf8"));
    global.TextEncoder = class {
      encoding = "utf-8";
      encode = (text = "") => encode(text);
      encodeInto(text, target) {
        const bytes = encode(text);
        target.set(bytes);
        return { read: text.length, written: bytes.length };
      }
    };
    global.HermesInternal = {
      hasPromise: () => true,
      hasES6Class: () => true,
      useEngineQueue: () => true,
      enablePromiseRejectionTracker() {},
      getRuntimeProperties: () => ({ Build: "Release" }),
      getInstrumentedStats: () => ({}),
      concat: String.prototype.concat,
    };
    // Keeps the first console that is set: React Native's own, which writes to `nativeLoggingHook`.
    let console;
    Object.defineProperty(global, "console", {
      configurable: true,
      get: () => console,
      set: (value) => (console ??= value),
    });
    global.nativeLoggingHook = (message, level) =>
      this.phone.note(`console ${level}: ${message.slice(0, 1500)}`);
  }

  /** Android holds an app's timers back while the app is in the background. */
  #clock() {
    const { global } = this;
    this.run(`(${putClockForward})(${clockAhead()})`);
    const start = (callback, delay, repeat) => {
      const id = ++this.#lastTimer;
      const due = () => {
        if (!this.#timers.has(id)) return;
        if (this.isPaused) return this.#held.push(due);
        if (repeat) this.#timers.set(id, setTimeout(due, delay));
        else this.#timers.delete(id);
        this.safely(callback);
      };
      if (delay <= this.phone.longestWait) this.#timers.set(id, setTimeout(due, delay));
      return id;
    };
    const stop = (id) => {
      clearTimeout(this.#timers.get(id));
      this.#timers.delete(id);
    };
    global.setTimeout = (callback, delay = 0, ...rest) => start(() => callback(...rest), delay ?? 0);
    global.setInterval = (callback, delay = 0, ...rest) =>
      start(() => callback(...rest), Math.max(1, delay ?? 0), true);
    global.requestAnimationFrame = (callback) => start(() => callback(performance.now()), 16);
    global.clearTimeout = global.clearInterval = global.cancelAnimationFrame = stop;
    global.nativePerformanceNow = () => performance.now();
    global.nativeRuntimeScheduler = {
      unstable_ImmediatePriority: 1,
      unstable_UserBlockingPriority: 2,
      unstable_NormalPriority: 3,
      unstable_LowPriority: 4,
      unstable_IdlePriority: 5,
      unstable_scheduleCallback: (_priority, callback) => {
        const task = { cancelled: false };
        const next = (work) =>
          setImmediate(() => {
            const more = task.cancelled ? undefined : this.safely(() => work(false));
            if (typeof more === "function") next(more);
          });
        next(callback);
        return task;
      },
      unstable_cancelCallback: (task) => {
        if (task) task.cancelled = true;
      },
      unstable_shouldYield: () => false,
      unstable_requestPaint() {},
      unstable_now: () => performance.now(),
      unstable_getCurrentPriorityLevel: () => 3,
    };
  }

  #reactNative() {
    Object.assign(this.global, {
      RN$Bridgeless: true,
      RN$isRuntimeReady: () => true,
      RN$hasHandledFatalException: () => false,
      RN$notifyOfFatalException() {},
      RN$inExceptionHandler: () => false,
      RN$handleException: () => false,
      RN$registerExceptionListener() {},
      RN$registerCallableModule: (name, module) => (this.#callableModules[name] = module),
      // What older libraries ask about native views (ReactInstance.kt); without them each start logs an error.
      RN$LegacyInterop_UIManager_getConstants: () => ({}),
      RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    });
  }
}

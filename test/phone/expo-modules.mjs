// Fakes of Expo's native modules. A function that isn't listed here does nothing.
import { createHash, randomBytes, randomFillSync, randomUUID } from "node:crypto";
import { closeSync, openSync, readFileSync, readSync } from "node:fs";
import { basename, join } from "node:path";
import { ROOT } from "../../scripts/lib/run.mjs";
import { Files, Store, sqliteClasses } from "./storage.mjs";

const nothing = () => {};

// The app only checks whether these exist, or they exist on iOS alone.
const OPTIONAL_MODULES = ["ExpoGo", "NativeModulesProxy", "EXDevLauncher", "DevLauncher", "ExpoObserve"];
const OPTIONAL_MEMBERS =
  /^([A-Z_]+|startObserving|stopObserving|isAvailableAsync|name|Image|ViewPrototypes|Type|FlashMode|then|toJSON|\$\$typeof|__.*)$/;

const BASE_CLASSES = `(() => {
  class EventEmitter {
    __listeners = new Map();
    of(name) { if (!this.__listeners.has(name)) this.__listeners.set(name, new Set()); return this.__listeners.get(name); }
    addListener(name, listener) { this.of(name).add(listener); return { remove: () => this.removeListener(name, listener) }; }
    removeListener(name, listener) { this.of(name).delete(listener); }
    removeAllListeners(name) { this.of(name).clear(); }
    emit(name, ...values) { for (const listener of [...this.of(name)]) listener.apply(this, values); }
    listenerCount(name) { return this.of(name).size; }
  }
  class NativeModule extends EventEmitter {}
  class SharedObject extends EventEmitter { release() {} }
  class SharedRef extends SharedObject {}
  return { EventEmitter, NativeModule, SharedObject, SharedRef };
})()`;

export function connectExpoModules(app) {
  const { phone, global } = app;
  const { expoModules } = phone.nativeSide;
  const classes = app.run(BASE_CLASSES);
  const answers = answersOf(app, classes);
  const connected = {};

  const connect = (name) => {
    const declared = expoModules[name];
    if (!declared) {
      if (!OPTIONAL_MODULES.includes(name))
        app.fault(`The app asks for a native module that its Android side doesn't have: ${name}`);
      return undefined;
    }
    const module = new classes.NativeModule();
    module.__expo_module_name__ = name;
    if (declared.hasConstants)
      for (const [key, value] of Object.entries(answers[name] ?? {}))
        if (typeof value !== "function") module[key] = app.give(value);
    for (const [key, { kind, parameters }] of Object.entries(declared.members)) {
      const answer = answers[name]?.[key];
      const id = `${name}.${key}`;
      if (!/Function$/.test(kind)) {
        if (kind === "Class")
          module[key] = guarded(app, name, answer ?? class extends classes.SharedObject {});
        else if (answer !== undefined) module[key] = app.give(answer);
        continue;
      }
      module[key] = (...args) => {
        const wrong = wrongArguments(parameters, args);
        if (wrong) app.fault(`${id} ${wrong}`);
        return app.call(id, kind === "AsyncFunction", () => answer?.(...args));
      };
    }
    return new Proxy(module, {
      get(target, key) {
        const known = typeof key !== "string" || key in target || key in declared.members;
        if (!known && !OPTIONAL_MEMBERS.test(key) && (!declared.hasConstants || key.endsWith("Async")))
          app.fault(`The app asks for ${name}.${key}, which its Android side doesn't have`);
        return target[key];
      },
    });
  };

  global.expo = {
    ...classes,
    modules: new Proxy(connected, {
      get(_, name) {
        if (typeof name !== "string") return undefined;
        connected[name] ??= connect(name);
        return connected[name];
      },
      has: (_, name) => name in expoModules,
    }),
    uuidv4: randomUUID,
    uuidv5: randomUUID,
    getViewConfig(name) {
      const { hasView, properties = [], events = [] } = expoModules[name] ?? {};
      if (!hasView) app.fault(`The app shows a view that its Android side doesn't have: ${name}`);
      const direct = events.map((event) => [event.replace(/^on/, "top"), { registrationName: event }]);
      return app.give({
        validAttributes: Object.fromEntries([...properties, ...events].map((property) => [property, true])),
        directEventTypes: Object.fromEntries(direct),
      });
    },
    reloadAppAsync: () => app.promise(phone.restart()),
    cacheDir: "file:///cache/",
    documentsDir: "file:///documents/",
  };
}

/** Lets the functions of a native class fail, hang and end with the app, as a module's do. */
function guarded(app, module, Native) {
  for (let { prototype } = Native; prototype && Object.hasOwn(prototype, "constructor"); prototype = null)
    for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(prototype)))
      if (typeof value === "function" && name !== "constructor" && !value.guarded) {
        const promised = name.endsWith("Async") || value.constructor.name === "AsyncFunction";
        prototype[name] = function (...args) {
          return app.call(`${module}.${name}`, promised, () => value.apply(this, args));
        };
        prototype[name].guarded = true;
      }
  return Native;
}

const PLAIN_TYPES = {
  String: "string",
  Int: "number",
  Long: "number",
  Double: "number",
  Float: "number",
  Boolean: "boolean",
};

function wrongArguments(parameters, args) {
  if (!parameters) return;
  if (args.length > parameters.length) return `takes ${parameters.length} arguments and got ${args.length}`;
  for (const [index, { name, type }] of parameters.entries()) {
    const given = args[index];
    if (given === undefined || given === null) {
      if (!type.endsWith("?")) return `got nothing for ${name}: ${type}`;
    } else {
      const wanted = PLAIN_TYPES[type.replace("?", "")];
      if (wanted && typeof given !== wanted) return `got a ${typeof given} for ${name}: ${type}`;
    }
  }
}

function answersOf(app, classes) {
  const { phone, global } = app;
  const { SharedObject, SharedRef } = classes;
  const { expo: config } = JSON.parse(readFileSync(join(ROOT, "app.json"), "utf8"));
  const keys = new Store(phone.folder, "key-store");
  const permissions = new Store(phone.folder, "permissions");
  const files = new Files(phone.folder);
  const picture = join(ROOT, config.icon);
  const permission = (name) => {
    const isRefused = phone.refused.has(name);
    const granted = !isRefused && Boolean(permissions.get(name));
    const status = isRefused ? "denied" : granted ? "granted" : "undetermined";
    // Only the response to a request tells that Android won't ask again; from then on it is known (PermissionsService.kt).
    return { status, granted, canAskAgain: !permissions.get(`blocked:${name}`), expires: "never" };
  };
  const grant = (name) => {
    permissions.set(`blocked:${name}`, phone.refused.has(name));
    permissions.set(name, true);
    return permission(name);
  };
  const bytes = (buffer) => new global.Uint8Array(buffer);
  const digest = (algorithm, data) => createHash(algorithm.toLowerCase().replace("-", "")).update(data);
  const digestText = (algorithm, text, { encoding }) =>
    digest(algorithm, text).digest(encoding === "base64" ? "base64" : "hex");
  const setKey = (value, key) => {
    keys.set(key, value);
    return true;
  };
  const camera = {
    getCameraPermissionsAsync: () => permission("camera"),
    requestCameraPermissionsAsync: () => grant("camera"),
  };

  class FileSystemFile extends SharedObject {
    constructor(uri) {
      super();
      this.uri = uri;
    }
    get exists() {
      return files.exists(this.uri);
    }
    get size() {
      return files.size(this.uri);
    }
    validatePath() {}
    validatePermission() {}
    create() {
      files.write(this.uri, "");
    }
    write(content, options) {
      files.write(this.uri, content, options ?? undefined);
    }
    open() {
      return new FileSystemFileHandle(this);
    }
    async copy({ uri }) {
      // Documents are streams here, as from the app of a cloud: they have no size, and just as much is copied.
      if (this.uri.startsWith("content:")) files.write(uri, "");
      else files.copyIn(files.path(this.uri), uri);
    }
    moveSync(target) {
      files.move(this.uri, target.uri);
      this.uri = target.uri;
    }
    textSync() {
      return files.read(this.uri).toString("utf8");
    }
    async text() {
      return files.read(this.uri).toString("utf8");
    }
    base64Sync() {
      return files.read(this.uri).toString("base64");
    }
    async base64() {
      return files.read(this.uri).toString("base64");
    }
    async bytes() {
      return bytes(files.read(this.uri));
    }
    delete() {
      files.delete(this.uri);
    }
    info() {
      return { exists: files.exists(this.uri) };
    }
  }
  class FileSystemFileHandle extends SharedObject {
    constructor({ uri }) {
      super();
      this.file = openSync(files.path(uri));
    }
    readBytes(length) {
      const piece = Buffer.alloc(length);
      return bytes(piece.subarray(0, readSync(this.file, piece)));
    }
    close() {
      closeSync(this.file);
    }
  }
  class FileSystemDownloadTask extends SharedObject {
    async start(url, { uri }, { headers }) {
      const answer = await request(phone, url, { headers });
      if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
      files.write(uri, "");
      for await (const piece of answer.body) files.write(uri, piece, { append: true });
      return uri;
    }
    cancel() {}
  }
  class FileSystemUploadTask extends SharedObject {
    async start(url, { uri }, { httpMethod, headers }) {
      const answer = await request(phone, url, { method: httpMethod, headers, body: files.read(uri) });
      return app.give({ status: answer.status, body: await answer.text(), headers: {} });
    }
    cancel() {}
  }
  class FileSystemDirectory extends SharedObject {
    constructor(uri) {
      super();
      this.uri = uri;
    }
    get exists() {
      return files.exists(this.uri);
    }
    validatePath() {}
    validatePermission() {}
    create() {
      files.makeFolder(this.uri);
    }
    delete() {
      files.delete(this.uri);
    }
    listAsRecords() {
      const folder = this.uri.replace(/\/?$/, "/");
      return files
        .names(folder)
        .map((name) => ({ isDirectory: files.isFolder(folder + name), uri: folder + name }));
    }
  }
  class ManipulatedImage extends SharedObject {
    resize() {
      return this;
    }
    crop() {
      return this;
    }
    rotate() {
      return this;
    }
    async renderAsync() {
      const saveAsync = async ({ base64 } = {}) => {
        const uri = files.copyIn(picture, `file:///cache/ImageManipulator/${randomUUID()}.jpg`);
        return app.give({
          uri,
          width: 640,
          height: 480,
          base64: base64 ? files.read(uri).toString("base64") : undefined,
        });
      };
      return Object.assign(new SharedRef(), {
        width: 640,
        height: 480,
        saveAsync: (options) => app.promise(saveAsync(options)),
      });
    }
  }
  class Silent extends SharedObject {
    play() {}
    pause() {}
    remove() {}
    async seekTo() {}
  }

  return {
    ExponentConstants: {
      appOwnership: null,
      debugMode: false,
      deviceName: "Phone",
      executionEnvironment: "bare",
      isHeadless: false,
      manifest: JSON.stringify(config),
      platform: { android: { versionCode: 1 } },
      sessionId: "session",
      statusBarHeight: 40,
      systemFonts: [],
      systemVersion: 34,
      getWebViewUserAgentAsync: () => "Phone",
    },
    ExpoSQLite: {
      defaultDatabaseDirectory: "/databases",
      bundledExtensions: {},
      ...sqliteClasses(classes, phone),
    },
    ExpoSecureStore: {
      getValueWithKeyAsync: keys.get,
      getValueWithKeySync: keys.get,
      setValueWithKeyAsync: setKey,
      setValueWithKeySync: setKey,
      deleteValueWithKeyAsync: keys.delete,
      canUseBiometricAuthentication: () => false,
    },
    ExpoFetchModule: fetchClasses(app, SharedObject, bytes),
    ExpoSplashScreen: {
      preventAutoHideAsync: () => true,
      internalPreventAutoHideAsync: () => true,
      internalMaybeHideAsync: () => true,
      hideAsync: () => true,
    },
    ExpoLocalization: {
      getLocales: () => [
        {
          languageTag: phone.language,
          languageCode: phone.language.slice(0, 2),
          languageRegionCode: phone.language.slice(3),
          regionCode: phone.language.slice(3),
          languageScriptCode: null,
          currencyCode: "EUR",
          currencySymbol: "€",
          languageCurrencyCode: "EUR",
          languageCurrencySymbol: "€",
          decimalSeparator: ".",
          digitGroupingSeparator: ",",
          textDirection: phone.language.startsWith("ar") ? "rtl" : "ltr",
          measurementSystem: "metric",
          temperatureUnit: "celsius",
        },
      ],
      getCalendars: () => [
        {
          calendar: "gregory",
          uses24hourClock: true,
          firstWeekday: 2,
          timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
        },
      ],
    },
    ExpoCrypto: {
      getRandomBytes: (count) => bytes(randomBytes(count)),
      getRandomBytesAsync: (count) => bytes(randomBytes(count)),
      getRandomBase64String: (count) => randomBytes(count).toString("base64"),
      getRandomValues: (array) =>
        void randomFillSync(Buffer.from(array.buffer, array.byteOffset, array.byteLength)),
      randomUUID,
      digestString: digestText,
      digestStringAsync: digestText,
      digest: (algorithm, output, data) =>
        void new Uint8Array(output.buffer ?? output).set(
          digest(algorithm, Buffer.from(data.buffer ?? data)).digest(),
        ),
    },
    ExpoUpdates: {
      isEnabled: false,
      isEmbeddedLaunch: false,
      isEmergencyLaunch: false,
      isUsingEmbeddedAssets: true,
      runtimeVersion: "",
      checkAutomatically: "ALWAYS",
      channel: "",
      shouldDeferToNativeForAPIMethodAvailabilityInDevelopment: false,
      initialContext: { isRestarting: false, restartCount: 0, sequenceNumber: 0 },
      localAssets: {},
    },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: () => ({ ...permission("notifications"), android: { importance: 3 } }),
      requestPermissionsAsync: () => grant("notifications"),
    },
    ExpoPushTokenManager: {
      getDevicePushTokenAsync: () => "push-token",
      unregisterForNotificationsAsync: () => null,
    },
    ExpoBadgeModule: {
      getBadgeCountAsync: () => 0,
      // BadgeHelper.kt: a badge of 0 removes all of the app's notifications from the shade.
      setBadgeCountAsync: (count) => {
        if (count === 0) phone.shade = 0;
        return true;
      },
    },
    ExpoNotificationChannelManager: {
      setNotificationChannelAsync: (_id, channel) => channel,
      getNotificationChannelsAsync: () => [],
      getNotificationChannelAsync: () => null,
    },
    ExpoNotificationScheduler: {
      getAllScheduledNotificationsAsync: () => [],
      scheduleNotificationAsync: (id) => id,
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => app.opening.notification ?? null,
      getLastNotificationResponseAsync: () => app.opening.notification ?? null,
      clearLastNotificationResponse: () => void delete app.opening.notification,
      clearLastNotificationResponseAsync: () => void delete app.opening.notification,
    },
    ExpoNotificationPresenter: {
      getPresentedNotificationsAsync: () => [],
    },
    ExpoNotificationCategoriesModule: {
      setNotificationCategoryAsync: (identifier, actions, options) => ({ identifier, actions, options }),
      getNotificationCategoriesAsync: () => [],
      deleteNotificationCategoryAsync: () => true,
    },
    NotificationsServerRegistrationModule: {
      getInstallationIdAsync: () => "installation",
      getRegistrationInfoAsync: () => null,
    },
    ExpoApplication: {
      applicationName: config.name,
      applicationId: config.android.package,
      nativeApplicationVersion: config.version,
      nativeBuildVersion: "1",
      androidId: "phone",
    },
    FileSystem: {
      FileSystemFile,
      FileSystemDirectory,
      FileSystemFileHandle,
      FileSystemDownloadTask,
      FileSystemUploadTask,
      documentDirectory: "file:///documents/",
      cacheDirectory: "file:///cache/",
      bundleDirectory: "asset:///",
      totalDiskSpace: 1e11,
      availableDiskSpace: 5e10,
      info: (uri) => ({ exists: files.exists(uri), isDirectory: files.isFolder(uri) }),
      downloadFileAsync: async (url, { uri }) => {
        const answer = await request(phone, url);
        if (!answer.ok) throw new Error(`Unable to download a file: ${answer.status}`);
        const target = files.isFolder(uri)
          ? `${uri.replace(/\/$/, "")}/${basename(new URL(url).pathname)}`
          : uri;
        files.write(target, Buffer.from(await answer.arrayBuffer()));
        return target;
      },
    },
    ExponentFileSystem: {
      copyAsync: async ({ from, to }) => void files.copyIn(files.path(from), to),
    },
    ExpoDocumentPicker: {
      getDocumentAsync: () => ({
        canceled: !phone.document,
        assets: phone.document && [{ uri: phone.document }],
      }),
    },
    ExpoFontLoader: { getLoadedFonts: () => [] },
    ExpoKeepAwake: { activate: () => true, deactivate: () => true, isActivated: () => true },
    ExpoLinking: { getLinkingURL: () => app.opening.link ?? null },
    ExpoAsset: { downloadAsync: (uri) => uri },
    ExpoNetwork: {
      getNetworkStateAsync: () => ({
        type: phone.connection.type.toUpperCase(),
        isConnected: phone.connection.isConnected,
        isInternetReachable: phone.connection.isConnected,
      }),
    },
    AppStart: {
      restartProcess: () => {
        phone.restart();
        return true;
      },
    },
    ExpoCamera: camera,
    ExponentImagePicker: {
      ...camera,
      getMediaLibraryPermissionsAsync: () => grant("pictures"),
      requestMediaLibraryPermissionsAsync: () => grant("pictures"),
      getPendingResultAsync: () => null,
      launchCameraAsync: () => ({ canceled: true, assets: null }),
      launchImageLibraryAsync: () => {
        const uri = files.copyIn(picture, `file:///cache/ImagePicker/${randomUUID()}.png`);
        const asset = {
          uri,
          width: 640,
          height: 480,
          fileName: "picture.png",
          mimeType: "image/png",
          type: "image",
          fileSize: files.size(uri),
        };
        return { canceled: false, assets: [asset] };
      },
    },
    ExpoAudio: {
      AudioPlayer: Silent,
      AudioRecorder: class extends SharedObject {},
      AudioPlaylist: class extends SharedObject {},
      AudioStream: class extends SharedObject {},
    },
    ExpoImageManipulator: { manipulate: () => guardedImage(app, new ManipulatedImage()) },
    ExpoSpeechRecognition: {
      isRecognitionAvailable: () => true,
      getPermissionsAsync: () => permission("microphone"),
      requestPermissionsAsync: () => grant("microphone"),
      start: () => {
        const said = {
          results: [{ transcript: "two eggs and toast", confidence: 1, segments: [] }],
          isFinal: true,
        };
        const { ExpoSpeechRecognition: module } = global.expo.modules;
        for (const [event, body] of [
          ["start", null],
          ["result", said],
          ["end", null],
        ])
          setTimeout(() => app.safely(() => module.emit(event, app.give(body))), 300);
      },
      abort: () => global.expo.modules.ExpoSpeechRecognition.emit("end", null),
    },
    ExpoStoreReview: { isAvailableAsync: () => true },
  };
}

const guardedImage = (app, image) => {
  guarded(app, "ExpoImageManipulator", image.constructor);
  return image;
};

/** Sends the app's requests to the development platform. */
function request({ network, server }, url, options) {
  if (network === "silent") return new Promise(nothing);
  if (network === "none") throw new Error("Unable to resolve host");
  return fetch(url.replace(/^https:\/\/\w+\.korvane\.example/, server), options);
}

function fetchClasses(app, SharedObject, bytes) {
  const { phone } = app;
  class NativeResponse extends SharedObject {
    bodyUsed = false;
    redirected = false;
    status = -1;
    statusText = "";
    url = "";
    _rawHeaders = [];
    #body() {
      this.bodyUsed = true;
      return this.received;
    }
    async startStreaming() {
      return bytes(this.#body());
    }
    cancelStreaming() {}
    async arrayBuffer() {
      return bytes(this.#body()).buffer;
    }
    async text() {
      return this.#body().toString("utf8");
    }
  }
  class NativeRequest extends SharedObject {
    constructor(response) {
      super();
      this.response = response;
    }
    async start(url, { method = "GET", headers = [], redirect }, body) {
      const answer = await request(phone, url, {
        method,
        headers: Array.from(headers, ([name, value]) => [name, value]),
        body: body && method !== "GET" ? Buffer.from(body) : undefined,
        redirect: redirect === "manual" ? "manual" : "follow",
      });
      const received = Buffer.from(await answer.arrayBuffer());
      phone.note(
        `${method} ${url} ${answer.status}${answer.ok ? "" : ` ${received.toString().slice(0, 200)}`}`,
      );
      Object.assign(this.response, {
        status: answer.status,
        statusText: answer.statusText,
        url: answer.url,
        received,
        _rawHeaders: app.give([...answer.headers]),
      });
      return this.response;
    }
    cancel() {}
  }
  return { NativeRequest, NativeResponse };
}

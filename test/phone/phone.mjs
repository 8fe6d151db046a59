// The phone: what a person does with it, what Android does to the app, and what can go wrong on it.
import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { AppProcess } from "./app-process.mjs";
import { Files, Store } from "./storage.mjs";

// A timeout for busy machines; only a failing walk waits that long.
const PATIENCE = 45_000;

/** Folders in the app's cache where the pickers, the compression and the component for pictures leave copies. */
const PICTURES = ["ImagePicker", "ImageManipulator", "image_manager_disk_cache"];

export class Phone {
  /** "there", "none", or "silent": connected, but nothing ever answers. */
  network = "there";
  /** The phone's language; "ar-EG" makes an Arabic phone. */
  language = "en-GB";
  /** The app's timers with a longer delay never fire; in milliseconds. */
  longestWait = Number.POSITIVE_INFINITY;
  /** Permissions that the person has refused for good, such as "camera". */
  refused = new Set();
  /** The address of the document that the person chooses when an app asks for one. */
  document = null;
  /** How many notifications of the app stand in the shade. */
  shade = 0;
  /** How often the camera's picture has started; in between it is dark. */
  cameraStarts = 0;
  /** The token of the account that the person chooses when Google asks, and how often it has asked. */
  googleToken = "";
  googleQuestions = 0;
  hasOpenedSettings = false;
  /** Native functions that fail, such as "ExpoSecureStore.getValueWithKeyAsync". */
  failing = new Set();
  /** Native functions that never answer. */
  silent = new Set();
  #faults = [];
  #notes = [];
  #typed = 0;
  #mayCrash = false;

  constructor({ folder, bundle, server }) {
    Object.assign(this, { folder, bundle, server });
    this.nativeSide = JSON.parse(readFileSync(join(bundle, "native-side.json"), "utf8"));
    this.settings = new Store(folder, "settings");
  }

  note = (text) => void this.#notes.push(text);

  /** Reports what would go wrong on a real phone. The walk fails with it, even if the app handles the error. */
  fault(text) {
    const [what] = text.split("\n");
    if (!this.#faults.some((known) => known.startsWith(what))) this.#faults.push(text);
  }

  failOnFaults() {
    if (this.#faults.length > 0) throw new Error(this.#faults.join("\n"));
  }

  /** What happened, and what is on the screen. */
  describe = () => [...this.#notes, "", "On the screen:", this.app?.views.describe()].join("\n");

  get isRightToLeft() {
    // React Native looks at the first language that Android supports, not the phone's (I18nUtil.kt): never Arabic.
    const isPhoneArabic = this.nativeSide.followsPhonesLanguage && this.language.startsWith("ar");
    return this.settings.get("forceRTL") ?? isPhoneArabic;
  }

  get connection() {
    const isConnected = this.network !== "none";
    return {
      type: isConnected ? "wifi" : "none",
      isConnected,
      isInternetReachable: isConnected,
      isWifiEnabled: true,
      details: isConnected ? { isConnectionExpensive: false } : null,
    };
  }

  setNetwork(network) {
    this.network = network;
    this.app?.emit("netInfo.networkStatusDidChange", this.connection);
  }

  // What Android does to the app.

  /** Opens the app by its icon, or by what is given: `{ link }` or `{ notification }`. */
  open(opening) {
    if (this.app) this.foreground();
    else this.app = new AppProcess(this, opening);
  }

  background() {
    this.app.emit("appStateDidChange", { app_state: "background" });
    this.app.pause();
  }

  foreground() {
    this.app.resume();
    this.app.emit("appStateDidChange", { app_state: "active" });
  }

  kill() {
    this.app?.end();
    this.app = undefined;
  }

  async restart() {
    await wait(100);
    this.kill();
    this.open();
  }

  /**
   * An uncaught error of the app. React Native removes all views, and Android ends the process only if a handler
   * rethrows the error (ReactHostImpl.kt, ExpoReactHostFactory.kt). Meanwhile expo-updates stores on other threads that
   * an update has failed (ErrorRecoveryHandler.kt, StartupProcedure.kt): without that it would crash every start.
   */
  crash(message) {
    if (!this.#mayCrash) return this.fault(`The app crashed: ${message}`);
    this.note(`The app crashed: ${message}`);
    const { endsAfterErrors, crashDelay } = this.nativeSide;
    if (!endsAfterErrors || this.app?.hasEnded) return;
    if (crashDelay === 0) this.fault("The app ends before expo-updates can store the failure");
    this.app?.end();
    setTimeout(() => this.kill(), crashDelay);
  }

  /** Runs an action that crashes the app, and waits until Android has ended the process. */
  async crashes(action) {
    this.#mayCrash = true;
    await action();
    await this.#until(() => !this.app, "The app is still open, with a blank page");
    this.#mayCrash = false;
  }

  tapNotification(data, { title = "Korvane", body = "" } = {}) {
    const trigger = { type: "push", remoteMessage: { data: {} } };
    const request = { identifier: `push-${Date.now()}`, content: { title, body, data }, trigger };
    const notification = {
      actionIdentifier: "expo.modules.notifications.actions.DEFAULT",
      notification: { date: Date.now(), request },
    };
    if (!this.app) return this.open({ notification });
    this.foreground();
    this.app.emitFrom("ExpoNotificationsEmitter", "onDidReceiveNotificationResponse", notification);
  }

  /** Glide caches a picture of this device on the disk, too, in the size in which it is shown. */
  cachePicture({ source, cachePolicy = "disk" }) {
    const address = source?.[0]?.uri ?? "";
    if (!/^(data|file):/.test(address) || !cachePolicy.includes("disk")) return;
    const name = createHash("sha256").update(address).digest("hex");
    new Files(this.folder).write(`file:///cache/image_manager_disk_cache/${name}.0`, address);
  }

  /** The pictures of which the app's cache has copies. */
  cachedPictures() {
    const files = new Files(this.folder);
    return PICTURES.flatMap((name) => files.names(`file:///cache/${name}`).map((file) => `${name}/${file}`));
  }

  // What a person does. `what` is a label, a text, a test id or a pattern.

  async tap(what) {
    const isButton = ({ props }) => props.accessible || props.accessibilityRole || props.onClick;
    const view = await this.#shown(what, isButton);
    this.note(`taps ${what}`);
    this.app.views.touch(view);
    await this.#calm();
  }

  async type(field, text) {
    const view = await this.#shown(field, ({ name }) => name.includes("TextInput"));
    this.note(`types into ${field}`);
    this.app.views.startTyping(view);
    this.app.views.send(view, "topFocus");
    this.app.views.send(view, "topChange", { text, eventCount: ++this.#typed });
    await this.#calm();
  }

  /** Moves a dial one step up, as a screen reader does. */
  async turnUp(dial) {
    const view = await this.#shown(dial, ({ props }) => props.accessibilityRole === "adjustable");
    this.app.views.send(view, "topAccessibilityAction", { actionName: "increment" });
    await this.#calm();
  }

  /** Holds the camera over the code of a product. */
  async showCode(data) {
    const camera = await this.#until(() => this.app.views.camera(), "No camera is open");
    this.app.views.send(camera, "topBarcodeScanned", { data, raw: data, type: "ean13", target: camera.tag });
    await this.#calm();
  }

  async back() {
    const modal = this.app.views.modal();
    // A modal is a window of its own, which gets the key instead of the app (ReactModalHostView.kt).
    if (modal) this.app.views.send(modal, "topRequestClose");
    else this.app.emit("hardwareBackPress", { timeStamp: performance.now() });
    await this.#calm();
  }

  /** Waits until the text or element is on the screen; covered pages count, too. */
  async sees(what) {
    await this.#shown(what, () => true);
  }

  /** Whether the keyboard is open for this field. */
  async canTypeInto(field) {
    await this.#calm();
    const typed = this.app.views.typedInto();
    return typed !== undefined && this.app.views.label(typed) === field;
  }

  async seesNo(what) {
    await this.#until(() => !this.has(what), `${what} is still on the screen`);
  }

  has = (what) => Boolean(this.#find(what));

  #find(what, suits = () => true) {
    const isMeant = (view) =>
      [view.props.testID, view.props.placeholder, this.app.views.label(view)].some(
        (text) => text && (what instanceof RegExp ? what.test(text) : text === what),
      );
    return [...(this.app?.views.all() ?? [])].filter((view) => suits(view) && isMeant(view)).at(-1);
  }

  async #shown(what, suits) {
    const view = await this.#until(() => this.#find(what, suits), `${what} is not on the screen`);
    await this.#calm();
    return this.#find(what, suits) ?? view;
  }

  async #until(condition, complaint) {
    for (const end = Date.now() + PATIENCE; Date.now() < end; await wait(50)) {
      this.failOnFaults();
      const result = condition();
      if (result) return result;
    }
    throw new Error(complaint);
  }

  /** Waits until the screen has stopped changing, as a person does before a tap. */
  async #calm() {
    const end = Date.now() + 2000;
    for (let seen = -1; this.app && seen !== this.app.views.changes && Date.now() < end; await wait(250))
      seen = this.app.views.changes;
  }
}

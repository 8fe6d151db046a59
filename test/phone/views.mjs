// The views that the app has on the screen, and the events that they send. Nothing is laid out or drawn.
import { performance } from "node:perf_hooks";

/** The whole screen, and what the phone's own bars take of it. */
export const FRAME = { x: 0, y: 0, width: 392, height: 872 };
export const INSETS = { top: 40, bottom: 24, left: 0, right: 0 };
const RECTANGLE = [0, 0, 392, 100];

const isField = ({ name }) => name.includes("TextInput");

/**
 * Whether Android keeps a view's children in it (`formsStackingContext` in ViewShadowNode.cpp). Otherwise they move to
 * the view around it, even if the view itself is drawn for its colour or border.
 */
const holdsContent = ({ name, props }) =>
  name !== "RCTView" ||
  props.collapsable === false ||
  ["none", "box-only"].includes(props.pointerEvents) ||
  [
    "accessible",
    "accessibilityElementsHidden",
    "accessibilityViewIsModal",
    "elevation",
    "nativeID",
    "removeClippedSubviews",
    "transform",
  ].some((prop) => props[prop]) ||
  (props.opacity ?? 1) !== 1 ||
  (props.zIndex ?? null) !== null ||
  props.overflow === "hidden" ||
  (props.importantForAccessibility ?? "auto") !== "auto";

export class Views {
  #roots = {};
  #shown = new Set();
  /** The field that has the keyboard, and the view that it lies in. */
  #typing;
  #cameraReadsCodes;
  #sendEvent;
  #priority = 32;
  #changes = 0;

  constructor(app) {
    this.app = app;
    const { nativeSide } = app.phone;
    const installed = (name) =>
      nativeSide.views.includes(name) ||
      nativeSide.expoModules[name.match(/^ViewManagerAdapter_([A-Za-z]+)/)?.[1]]?.hasView === true;
    const view = (tag, name, root, props, instance, children = []) => ({
      tag,
      name,
      root,
      props,
      instance,
      children,
    });
    const copy = (old, props, children) =>
      view(old.tag, old.name, old.root, { ...old.props, ...props }, old.instance, [...(children ?? [])]);
    const later = (callback, ...values) => setImmediate(() => app.safely(() => callback(...values)));
    app.global.__nativeComponentRegistry__hasComponent = installed;
    app.global.nativeFabricUIManager = {
      createNode: (tag, name, root, props, instance) => {
        if (!installed(name)) app.fault(`The app shows a view that its Android side doesn't have: ${name}`);
        return view(tag, name, root, { ...props }, instance);
      },
      cloneNode: (old) => copy(old, {}, old.children),
      cloneNodeWithNewChildren: (old, children) => copy(old, {}, children),
      cloneNodeWithNewProps: (old, props) => copy(old, props, old.children),
      // Called with the children before the props, or with the props alone.
      cloneNodeWithNewChildrenAndProps: (old, ...rest) =>
        copy(old, rest.at(-1), rest.length > 1 ? rest[0] : []),
      createChildSet: () => [],
      appendChild: (parent, child) => {
        parent.children.push(child);
        return parent;
      },
      appendChildToSet: (set, child) => void set.push(child),
      completeRoot: (root, set) => {
        this.#roots[root] = set;
        this.#changes++;
        setImmediate(() => app.hasEnded || this.#mounted());
      },
      registerEventHandler: (handler) => (this.#sendEvent = handler),
      unstable_DefaultEventPriority: 32,
      unstable_DiscreteEventPriority: 2,
      unstable_ContinuousEventPriority: 8,
      unstable_IdleEventPriority: 268435456,
      unstable_getCurrentEventPriority: () => this.#priority,
      measure: (_view, callback) => later(callback, ...RECTANGLE, 0, 0),
      measureInWindow: (_view, callback) => later(callback, ...RECTANGLE),
      measureLayout: (_view, _relative, _failed, callback) => later(callback, ...RECTANGLE),
      getBoundingClientRect: () => app.give(RECTANGLE),
      getRelativeLayoutMetrics: () => ({ left: 0, top: 0, width: 392, height: 100 }),
      findShadowNodeByTag_DEPRECATED: (tag) => this.find((found) => found.tag === tag),
      dispatchCommand: (view, command) => {
        if (command === "focus" && isField(view)) this.startTyping(view);
        if (command === "blur" && view.tag === this.#typing?.field) this.#typing = undefined;
      },
      setNativeProps() {},
      sendAccessibilityEvent() {},
      configureNextLayoutAnimation() {},
      findNodeAtPoint() {},
      setIsJSResponder() {},
      compareDocumentPosition: () => 0,
    };
  }

  /** Counts the changes of the screen. */
  get changes() {
    return this.#changes;
  }

  *all(views = Object.values(this.#roots).flat()) {
    for (const view of views) {
      yield view;
      yield* this.all(view.children);
    }
  }

  find(condition) {
    for (const view of this.all()) if (condition(view)) return view;
  }

  startTyping(view) {
    this.#typing = { field: view.tag, place: this.#placeOf(view.tag) };
  }

  /** The field that has the keyboard. */
  typedInto = () => this.#typing && this.find(({ tag }) => tag === this.#typing.field);

  /** The tag of the view that contains this one on the screen. */
  #placeOf(tag, views = Object.values(this.#roots).flat(), place = 0) {
    for (const view of views) {
      if (view.tag === tag) return place;
      const found = this.#placeOf(tag, view.children, holdsContent(view) ? view.tag : place);
      if (found !== undefined) return found;
    }
  }

  /** The native modal on top, if there is one. */
  modal = () => [...this.all()].filter(({ name }) => name.includes("Modal")).at(-1);

  camera = () => this.find(({ name }) => name.startsWith("ViewManagerAdapter_ExpoCamera"));

  text(view) {
    return view.name === "RCTRawText"
      ? (view.props.text ?? "")
      : view.children.map((child) => this.text(child)).join("");
  }

  label = (view) => view.props.accessibilityLabel || this.text(view);

  /** The texts and labels on the screen, a line each. */
  describe() {
    const lines = [];
    const visit = (view) => {
      const { accessibilityLabel, accessibilityRole, placeholder } = view.props;
      if (["RCTText", "RCTVirtualText"].includes(view.name)) return lines.push(`“${this.text(view)}”`);
      if (accessibilityLabel || placeholder)
        lines.push(`[${accessibilityRole ?? view.name}] ${accessibilityLabel ?? placeholder}`);
      view.children.forEach(visit);
    };
    Object.values(this.#roots).flat().forEach(visit);
    return lines.join("\n");
  }

  send(view, event, body = {}) {
    this.#priority = 2;
    const now = performance.now();
    const payload = this.app.give({ target: view.tag, timestamp: now, timeStamp: now, ...body });
    this.app.safely(() => this.#sendEvent(view.instance, event, payload));
    this.#priority = 32;
  }

  touch(view) {
    // There is no layout, but each view gets a position of its own: the app may ignore a second tap at the same one.
    const place = { pageX: 10, pageY: 50 * view.tag, locationX: 5, locationY: 5 };
    const touch = { target: view.tag, identifier: 0, timestamp: performance.now(), force: 1, ...place };
    this.send(view, "topTouchStart", { touches: [touch], changedTouches: [touch], targetTouches: [touch] });
    this.send(view, "topTouchEnd", { touches: [], changedTouches: [touch], targetTouches: [] });
  }

  /** Sends what Android tells a view once it is on the screen. */
  #mounted() {
    const readsCodes = this.camera()?.props.barcodeScannerEnabled;
    // ExpoCameraView.kt rebuilds the camera whenever it is told whether to read codes.
    if (readsCodes !== undefined && readsCodes !== this.#cameraReadsCodes) this.app.phone.cameraStarts++;
    this.#cameraReadsCodes = readsCodes;

    // A field that moves into another view is removed first, which closes the keyboard.
    if (this.#typing && this.#placeOf(this.#typing.field) !== this.#typing.place) this.#typing = undefined;

    const present = new Set();
    for (const view of [...this.all()]) {
      present.add(view.tag);
      if (this.#shown.has(view.tag)) continue;
      this.#shown.add(view.tag);
      if (view.name === "RNCSafeAreaProvider")
        this.send(view, "topInsetsChange", { insets: INSETS, frame: FRAME });
      if (view.props.onLayout) this.send(view, "topLayout", { layout: guessedSize(view.props) });
      if (view.name === "RNSScreen")
        for (const event of ["topWillAppear", "topAppear"]) this.send(view, event);
      if (view.name.includes("Modal")) this.send(view, "topShow");
      if (view.name.startsWith("ViewManagerAdapter_ExpoImage")) this.app.phone.cachePicture(view.props);
    }
    for (const tag of this.#shown) if (!present.has(tag)) this.#shown.delete(tag);
  }
}

function guessedSize({ width, height, flex, flexGrow }) {
  const guessedHeight = flex || flexGrow ? 700 : 60;
  return {
    x: 0,
    y: 0,
    width: typeof width === "number" ? width : FRAME.width,
    height: typeof height === "number" ? height : guessedHeight,
  };
}

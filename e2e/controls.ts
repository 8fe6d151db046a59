// What every journey sees to on its way: each control says all that it shows and what it is about, a thumb finds it,
// and no neighbour takes its taps.
import type { BrowserContext } from "playwright-core";
import ar from "../src/i18n/ar.json";
import de from "../src/i18n/de.json";
import en from "../src/i18n/en.json";

/** A touch area is 44 high, with 2 to spare. */
const LEAST_HEIGHT = 42;

/** Controls that are lower, by the texts that name them. */
const LOWER = [
  // Two arrows stand one above the other in a row of "Edit today".
  "app.dayMetrics.edit.moveUp",
  "app.dayMetrics.edit.moveDown",
  // Beside a ring of macros it stands between the other two.
  "coach.nutrition.fat",
] as const;

/** What stands in many rows, by its texts: each has to say which row it means. */
const IN_ROWS = [
  "delete",
  "edit",
  "common.more",
  "app.progress.editMeasurement",
  "app.progress.deleteMeasurement",
  "notifications.inbox.delete",
  "app.library.exercise.menu.superset",
  "app.library.exercise.menu.removeSuperset",
  "coach.roster.message",
  "coach.clientList.viewDetails",
  "staffDashboard.sendReminder",
] as const;

const namesOf = (keys: readonly (typeof LOWER | typeof IN_ROWS)[number][]) =>
  [en, de, ar].flatMap((texts) => keys.map((key) => texts[key].replace(/\{\w+\}/g, ".+"))).join("|");

declare global {
  interface Window {
    tellOfControl(fault: string): void;
    /** Settles when the page has come to rest and its controls were looked at twice, however long that takes. */
    controlsSeen(): Promise<void>;
  }
}

/** Runs in the page: whenever that has changed and come to rest, it looks at all controls. */
function watchControls(leastHeight: number, lowerNames: string, namesInRows: string): void {
  // The picture of a report is drawn from a copy of the page, in a frame where nobody presses anything.
  if (window !== window.top) return;
  const REST = 100;
  // A page on which something always moves is looked at all the same.
  const NO_REST = 5000;
  const ROLES = ["button", "link", "tab", "switch", "checkbox", "radio", "menuitem", "option", "combobox"];
  // The system's own switch has the height that it has.
  const CONTROLS = ROLES.map((role) => `[role="${role}"]:not(input)`).join();
  const mayBeLower = new RegExp(`^(${lowerNames})$`);
  const standsInRows = new RegExp(`^(${namesInRows})$`);
  // A journey may put other timers in their place.
  const { setTimeout, clearTimeout, setInterval } = window;

  /** What can be seen in a control, but for what has a label or role of its own. */
  const textIn = (element: Element): string => {
    let text = "";
    for (const node of element.childNodes) {
      if (node instanceof Text) text += node.data;
      else if (
        node instanceof HTMLElement &&
        !node.matches("[role], [aria-label]") &&
        node.checkVisibility({ opacityProperty: true })
      )
        text += node.localName === "span" ? textIn(node) : ` ${textIn(node)} `;
    }
    return text;
  };

  const nameOf = (control: HTMLElement): string =>
    control.getAttribute("aria-label") ?? textIn(control).replace(/\s+/g, " ").trim();

  /** Figures, without what separates their digits, and words of three letters or more. */
  const wordsIn = (text: string): string[] =>
    text
      .toLowerCase()
      .replace(/(?<=\p{Nd})[.,:'’٫٬\u00a0\u202f](?=\p{Nd})/gu, "")
      .match(/\p{Nd}+|\p{L}[\p{L}\p{M}]{2,}/gu) ?? [];

  const unsaidIn = (control: HTMLElement, label: string): string[] => {
    const said = wordsIn(`${label} ${control.getAttribute("aria-valuetext") ?? ""}`);
    // "Mon" is said with "Monday", but 5 isn't with 15.
    const isSaid = (word: string) =>
      said.includes(word) || (/\p{L}/u.test(word) && said.join(" ").includes(word));
    return wordsIn(textIn(control)).filter((word) => !isSaid(word));
  };

  /** The unseen piece of a control that reaches beyond it. */
  const reachOf = ({ firstElementChild: piece, offsetHeight, offsetWidth }: HTMLElement) =>
    piece instanceof HTMLElement &&
    piece.childElementCount === 0 &&
    (piece.offsetHeight > offsetHeight || piece.offsetWidth > offsetWidth)
      ? piece
      : undefined;

  interface Box {
    top: number;
    bottom: number;
    left: number;
    right: number;
  }
  const common = (one: Box, other: Box): Box => ({
    top: Math.max(one.top, other.top),
    bottom: Math.min(one.bottom, other.bottom),
    left: Math.max(one.left, other.left),
    right: Math.min(one.right, other.right),
  });
  /** Edges that meet between two pixels share nothing yet. */
  const meet = (one: Box, other: Box): boolean => {
    const { top, bottom, left, right } = common(one, other);
    return bottom - top > 1 && right - left > 1;
  };

  interface Place {
    /** The page, list or sheet that something stands in. */
    layer: Element | null;
    /** What can be touched there: below the fold too, but not what a card or a row that scrolls sideways cuts off. */
    seen: Box;
  }
  const EVERYWHERE = { top: -Infinity, bottom: Infinity, left: -Infinity, right: Infinity };
  const placeIn = (element: Element | null, known: Map<Element, Place>): Place => {
    if (!element) return { layer: null, seen: EVERYWHERE };
    let place = known.get(element);
    if (place) return place;
    const { overflowX, overflowY } = getComputedStyle(element);
    if (overflowY === "auto" || overflowY === "scroll") place = { layer: element, seen: EVERYWHERE };
    else {
      place = placeIn(element.parentElement, known);
      if (overflowX !== "visible" || overflowY !== "visible")
        place = { ...place, seen: common(place.seen, element.getBoundingClientRect()) };
    }
    known.set(element, place);
    return place;
  };

  /** Tells what a sheet or a dialog covers: no finger gets there, and no screen reader. */
  const coveredBy = (): ((control: HTMLElement) => boolean) => {
    const dialogs = [...document.querySelectorAll('[aria-modal="true"]')];
    const front = dialogs.filter((dialog) => dialog.checkVisibility()).at(-1);
    return (control) =>
      control.closest('[aria-hidden="true"]') !== null || (front !== undefined && !front.contains(control));
  };

  /**
   * Of two controls side by side the later one lies above: its touch area must not reach over what one sees of the
   * earlier one. Reckoned from the boxes, since a page can't be asked what lies below the fold.
   */
  const coveredNow = (): string[] => {
    const faults: string[] = [];
    const isCovered = coveredBy();
    const places = new Map<Element, Place>();
    const before: { control: HTMLElement; layer: Element | null; box: Box }[] = [];
    for (const control of document.querySelectorAll<HTMLElement>(`${CONTROLS}, input, textarea`)) {
      if (!control.checkVisibility() || isCovered(control)) continue;
      const { layer, seen } = placeIn(control.parentElement, places);
      const box = common(control.getBoundingClientRect(), seen);
      const reach = reachOf(control);
      if (reach) {
        const area = common(reach.getBoundingClientRect(), seen);
        for (const earlier of before)
          if (
            earlier.layer === layer &&
            meet(area, earlier.box) &&
            // One that lies upon the other, or in it, is no neighbour.
            !meet(box, earlier.box)
          )
            faults.push(`"${nameOf(control)}" takes the taps at the edge of "${nameOf(earlier.control)}"`);
      }
      before.push({ control, layer, box });
    }
    return faults;
  };

  /** A control with the unseen piece of it that reaches beyond it. A row that scrolls sideways cuts that off. */
  const touchHeightOf = (control: HTMLElement): number => {
    const beyond = reachOf(control);
    const height = control.offsetHeight;
    if (height >= leastHeight || !beyond) return height;
    let { top, bottom } = beyond.getBoundingClientRect();
    for (let around = control.parentElement; around; around = around.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(around);
      if (overflowX === overflowY || overflowY !== "hidden") continue;
      const edge = around.getBoundingClientRect();
      top = Math.max(top, edge.top);
      bottom = Math.min(bottom, edge.bottom);
    }
    // A control that is pressed is drawn smaller.
    return Math.round(((bottom - top) * height) / control.getBoundingClientRect().height);
  };

  const faultsNow = (): string[] => {
    const faults = coveredNow();
    const isCovered = coveredBy();
    const unclear = new Set<string>();
    for (const control of document.querySelectorAll<HTMLElement>(CONTROLS)) {
      if (!control.checkVisibility()) continue;
      const label = control.getAttribute("aria-label");
      const unsaid = label ? unsaidIn(control, label) : [];
      if (unsaid.length > 0) faults.push(`"${label}" shows, but doesn't say: ${unsaid.join(" ")}`);
      const name = nameOf(control);
      if (standsInRows.test(name) && !control.getAttribute("aria-valuetext") && !isCovered(control)) {
        if (unclear.has(name)) faults.push(`"${name}" stands there twice, and doesn't say what it is about`);
        unclear.add(name);
      }
      const height = touchHeightOf(control);
      // A link within a text is as high as its line.
      const isFree = mayBeLower.test(name) || getComputedStyle(control).display === "inline";
      if (height > 0 && height < leastHeight && !isFree)
        faults.push(`"${name}" can be touched over a height of ${height} only`);
    }
    return faults;
  };

  const told = new Set<string>();
  let seenBefore: readonly string[] = [];
  /** Tells of what is still wrong at a second look: a busy page may be on its way. Answers whether that one is due. */
  const look = (): boolean => {
    const faults = faultsNow().filter((fault) => !told.has(fault));
    const lasting = faults.filter((fault) => seenBefore.includes(fault));
    for (const fault of lasting) {
      told.add(fault);
      window.tellOfControl(fault);
    }
    seenBefore = faults;
    return faults.length > lasting.length;
  };

  let rest = 0;
  let looksLeft = 0;
  let seen: (() => void) | undefined;
  const lookAgain = () => {
    rest = 0;
    looksLeft--;
    if (look() || looksLeft > 0) changed();
    else seen?.();
  };
  const changed = () => {
    clearTimeout(rest);
    rest = setTimeout(lookAgain, REST);
  };
  new MutationObserver(changed).observe(document, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ["aria-label", "aria-valuetext"],
  });
  window.controlsSeen = () =>
    new Promise((done) => {
      seen = done;
      looksLeft = 2;
      changed();
      setInterval(() => {
        clearTimeout(rest);
        lookAgain();
      }, NO_REST);
    });
}

/** Watches the controls of all pages. What it gives says at the end what was wrong with them. */
export async function watchOver(context: BrowserContext): Promise<() => Promise<readonly string[]>> {
  const faults = new Set<string>();
  await context.exposeFunction("tellOfControl", (fault: string) => void faults.add(fault));
  // The compiler wraps functions in a helper of its own, which pages don't know.
  const terms = JSON.stringify([LEAST_HEIGHT, namesOf(LOWER), namesOf(IN_ROWS)]);
  await context.addInitScript(`{ const __name = (one) => one; (${watchControls})(...${terms}); }`);
  return async () => {
    // A page may have gone elsewhere meanwhile.
    await Promise.allSettled(context.pages().map((page) => page.evaluate(() => window.controlsSeen())));
    return [...faults];
  };
}

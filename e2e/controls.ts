// Accessibility checks during every journey: the label of each control says all that it shows and what it is about, its
// touch area is large enough, and no neighbour covers that.
import type { BrowserContext } from "playwright-core";
import ar from "../src/i18n/ar.json";
import de from "../src/i18n/de.json";
import en from "../src/i18n/en.json";

/** Touch areas are 44 high, with a tolerance of 2. */
const LEAST_HEIGHT = 42;

/** Exceptions that may be lower, by the keys of their texts. */
const LOWER = [
  // Two arrows stand one above the other in a row of "Edit today".
  "app.dayMetrics.edit.moveUp",
  "app.dayMetrics.edit.moveDown",
  // Beside a ring of macros it stands between the other two.
  "coach.nutrition.fat",
] as const;

/** Controls that repeat in many rows, by the keys of their texts: each label has to name its row. */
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
    reportControlFault(fault: string): void;
    /** Resolves when the page is at rest and its controls have been checked twice, however long that takes. */
    controlsSeen(): Promise<void>;
  }
}

/** Runs in the page, and checks all controls whenever it has changed and come to rest. */
function watchControls(leastHeight: number, lowerNames: string, namesInRows: string): void {
  // Frames are skipped: the picture of a report is drawn from a copy of the page in one.
  if (window !== window.top) return;
  const REST = 100;
  // The longest wait for a page on which something always moves.
  const NO_REST = 5000;
  const ROLES = ["button", "link", "tab", "switch", "checkbox", "radio", "menuitem", "option", "combobox"];
  // Leaves out the system's own switch (`input`), whose height is given.
  const CONTROLS = ROLES.map((role) => `[role="${role}"]:not(input)`).join();
  const mayBeLower = new RegExp(`^(${lowerNames})$`);
  const standsInRows = new RegExp(`^(${namesInRows})$`);
  // Journeys may replace these timers.
  const { setTimeout, clearTimeout, setInterval } = window;

  /** The visible text of a control, without parts that have a label or role of their own. */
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

  /** Numbers without their separators, and words of three letters or more. */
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

  /** The invisible child that extends a control's touch area beyond its edges. */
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
  /** Edges that meet between two pixels don't count as an overlap. */
  const meet = (one: Box, other: Box): boolean => {
    const { top, bottom, left, right } = common(one, other);
    return bottom - top > 1 && right - left > 1;
  };

  interface Place {
    /** The page, list or sheet that contains an element. */
    layer: Element | null;
    /** Where it can be touched: also below the fold, but not where a card or a row that scrolls sideways clips it. */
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

  /** Returns a check for controls that a sheet or dialog covers: neither fingers nor screen readers reach them. */
  const coveredBy = (): ((control: HTMLElement) => boolean) => {
    const dialogs = [...document.querySelectorAll('[aria-modal="true"]')];
    const front = dialogs.filter((dialog) => dialog.checkVisibility()).at(-1);
    return (control) =>
      control.closest('[aria-hidden="true"]') !== null || (front !== undefined && !front.contains(control));
  };

  /**
   * Finds controls whose touch area covers a visible part of an earlier neighbour, since the later one is on top.
   * Calculated from their boxes, because hit tests don't work below the fold.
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
            // Controls that lie on top of each other, or in each other, are no neighbours.
            !meet(box, earlier.box)
          )
            faults.push(`"${nameOf(control)}" takes the taps at the edge of "${nameOf(earlier.control)}"`);
      }
      before.push({ control, layer, box });
    }
    return faults;
  };

  /** The height of a touch area, including the invisible child; a row that scrolls sideways clips it. */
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
    // Undoes the scale of a pressed control, which is drawn smaller.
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
  /** Reports faults that persist at a second check: a busy page may still change. Returns whether that is due. */
  const look = (): boolean => {
    const faults = faultsNow().filter((fault) => !told.has(fault));
    const lasting = faults.filter((fault) => seenBefore.includes(fault));
    for (const fault of lasting) {
      told.add(fault);
      window.reportControlFault(fault);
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

/** Checks the controls of all pages. Returns a function that resolves with the faults found. */
export async function watchOver(context: BrowserContext): Promise<() => Promise<readonly string[]>> {
  const faults = new Set<string>();
  await context.exposeFunction("reportControlFault", (fault: string) => void faults.add(fault));
  // The compiler makes functions call its helper `__name`, which pages don't have.
  const terms = JSON.stringify([LEAST_HEIGHT, namesOf(LOWER), namesOf(IN_ROWS)]);
  await context.addInitScript(`{ const __name = (one) => one; (${watchControls})(...${terms}); }`);
  return async () => {
    // A page may have navigated away meanwhile.
    await Promise.allSettled(context.pages().map((page) => page.evaluate(() => window.controlsSeen())));
    return [...faults];
  };
}

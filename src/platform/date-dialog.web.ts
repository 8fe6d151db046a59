import type { DateDialog } from "./date-dialog";
import { dayKeyOf } from "./today";

const timeOf = (moment: Date) => moment.toTimeString().slice(0, 5);

let shown: HTMLInputElement | undefined;

function close(): void {
  const input = shown;
  shown = undefined;
  input?.remove();
}

/**
 * Browsers only open a picker for an input, so an invisible one is placed over the pressed control. Desktop Firefox and
 * Safari have no time picker: there the input is visible until it loses the focus, and the time is typed.
 */
export function openDateDialog({ mode, value, minimumDate, maximumDate, onChoose }: DateDialog): void {
  close();
  const write = mode === "date" ? dayKeyOf : timeOf;
  const input = document.createElement("input");
  input.type = mode;
  input.tabIndex = -1;
  input.value = write(value);
  if (minimumDate) input.min = write(minimumDate);
  if (maximumDate) input.max = write(maximumDate);

  const opener = document.activeElement instanceof HTMLElement ? document.activeElement : document.body;
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = opener;
  const isTyped = mode === "time" && opener !== document.body;
  const look = isTyped
    ? "min-width: max-content; padding: 0 12px; font: inherit; background: none; outline: none"
    : "opacity: 0; pointer-events: none";
  input.style.cssText = `position: absolute; ${look}; left: ${offsetLeft}px; top: ${offsetTop}px;
    width: ${offsetWidth}px; height: ${offsetHeight}px`;

  input.addEventListener("change", () => {
    if (!input.value || !input.validity.valid) return;
    onChoose(
      mode === "date" ? new Date(`${input.value}T12:00`) : new Date(`${dayKeyOf(value)}T${input.value}`),
    );
  });
  // A `Modal` traps the focus, so the input has to be inside it, beside its opener.
  (opener.parentElement ?? document.body).append(input);
  shown = input;
  if (isTyped) {
    const text = opener.lastElementChild as HTMLElement | null;
    text?.style.setProperty("visibility", "hidden");
    input.addEventListener("blur", () => {
      text?.style.removeProperty("visibility");
      close();
    });
    input.focus();
  }
  // Chromium opens the picker in the window's corner if the input has no layout yet.
  input.getBoundingClientRect();
  input.showPicker();
}

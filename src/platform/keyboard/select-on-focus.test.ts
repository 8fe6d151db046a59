/** @jest-environment jsdom */
import { selectOnFocus } from "./select-on-focus.web";

jest.useFakeTimers();

function fieldWith(text: string) {
  const field = document.createElement("input");
  document.body.append(field);
  field.value = text;
  selectOnFocus(field);
  field.focus();
  field.setSelectionRange(text.length, text.length);
  return field;
}

/** As in a browser: `keydown` comes before the letter replaces the selection. */
function type(field: HTMLInputElement, text: string) {
  for (const letter of text) {
    field.dispatchEvent(new KeyboardEvent("keydown", { key: letter }));
    field.setRangeText(letter, field.selectionStart ?? 0, field.selectionEnd ?? 0, "end");
    field.dispatchEvent(new InputEvent("input"));
  }
}

test.each([
  ["at once", 0],
  ["a moment later", 1],
])("text typed %s replaces the field's text and is never selected itself", (_, pause) => {
  const field = fieldWith("62.5");
  jest.advanceTimersByTime(pause);
  type(field, "1");
  jest.runAllTimers();
  type(field, "00");
  expect(field.value).toBe("100");
});

test("a half-typed text isn't selected when the browser's window gets the focus back", () => {
  const field = fieldWith("62.5");
  jest.runAllTimers();
  type(field, "1");
  // The field stays the document's active one meanwhile.
  for (const event of ["blur", "focus"]) field.dispatchEvent(new FocusEvent(event));
  jest.runAllTimers();
  type(field, "00");
  expect(field.value).toBe("100");
  field.blur();
  field.focus();
  type(field, "7");
  expect(field.value).toBe("7");
});

test("a text that the field was given while the window was left is replaced by typing", () => {
  const field = fieldWith("");
  field.dispatchEvent(new FocusEvent("blur"));
  field.value = "28.1";
  field.dispatchEvent(new FocusEvent("focus"));
  type(field, "21");
  expect(field.value).toBe("21");
});

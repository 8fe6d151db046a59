/** @jest-environment jsdom */
import { TextInput } from "react-native";
import { focusOnceSeen } from "./focus-once-seen.web";
import { hasFocusedField } from "./screen-reader";
import { moveScreenReaderTo } from "./screen-reader.web";

const add = (name: string) => document.body.appendChild(document.createElement(name));

test("a browser reads on at a text without a frame around it, and takes nobody from their field", () => {
  const heading = add("h1");
  const field = add("input");
  moveScreenReaderTo(heading);
  expect([document.activeElement, heading.tabIndex, heading.style.outline]).toEqual([heading, -1, "none"]);
  field.focus();
  moveScreenReaderTo(heading);
  expect(document.activeElement).toBe(field);
});

test("a field that slides in gets its letters, though its page's heading was seen first", async () => {
  const field = add("input");
  // Hidden until the next frame.
  jest.spyOn(field, "focus").mockImplementationOnce(() => undefined);
  (document.activeElement as HTMLElement).blur();
  focusOnceSeen(field);
  const heading = add("h1");
  moveScreenReaderTo(heading);
  expect(document.activeElement).toBe(heading);
  await new Promise((resolve) => requestAnimationFrame(resolve));
  expect(document.activeElement).toBe(field);
});

test("a button that the focus comes back to takes nobody from the heading of what has opened meanwhile", async () => {
  const button = add("button");
  // Hidden until the next frame.
  jest.spyOn(button, "focus").mockImplementationOnce(() => undefined);
  (document.activeElement as HTMLElement).blur();
  moveScreenReaderTo(button);
  const heading = add("h1");
  moveScreenReaderTo(heading);
  await new Promise((resolve) => requestAnimationFrame(resolve));
  expect(document.activeElement).toBe(heading);
});

test("a phone's field keeps the screen reader in the new step, and not on the page behind", () => {
  const behind = add("input");
  const heading = add("h1");
  const within = add("input");
  const isKeptBy = (field: HTMLElement | null) => {
    jest.spyOn(TextInput.State, "currentlyFocusedInput").mockReturnValue(field as never);
    return hasFocusedField(heading as never);
  };
  expect([null, behind, within].map(isKeptBy)).toEqual([false, false, true]);
});

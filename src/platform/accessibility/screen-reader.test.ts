/** @jest-environment jsdom */
import { TextInput } from "react-native";
import { focusOnceSeen } from "../keyboard/focus-once-seen.web";
import { hasFocusedField } from "./screen-reader";
import { moveScreenReaderTo } from "./screen-reader.web";

const add = (name: string) => document.body.appendChild(document.createElement(name));

test("in a browser, a heading gets the focus without an outline, unless a field has it", () => {
  const heading = add("h1");
  const field = add("input");
  moveScreenReaderTo(heading);
  expect([document.activeElement, heading.tabIndex, heading.style.outline]).toEqual([heading, -1, "none"]);
  field.focus();
  moveScreenReaderTo(heading);
  expect(document.activeElement).toBe(field);
});

test("a field that slides in gets the focus, even if the heading has got it before", async () => {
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

test("a button to which the focus should return doesn't take it from the heading of a page opened meanwhile", async () => {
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

test("on a phone, only a focused field within the new step keeps the screen reader", () => {
  const behind = add("input");
  const heading = add("h1");
  const within = add("input");
  const isKeptBy = (field: HTMLElement | null) => {
    jest.spyOn(TextInput.State, "currentlyFocusedInput").mockReturnValue(field as never);
    return hasFocusedField(heading as never);
  };
  expect([null, behind, within].map(isKeptBy)).toEqual([false, false, true]);
});

/** @jest-environment jsdom */
import { blockTyping, setInert } from "./inert.web";

test("locked fields get no keys, but Escape still reaches the window", () => {
  const form = document.body.appendChild(document.createElement("form"));
  const field = form.appendChild(document.createElement("input"));
  const heard: string[] = [];
  window.addEventListener("keyup", ({ key }) => heard.push(key));
  const press = (key: string) => {
    for (const name of ["keydown", "keyup"])
      field.dispatchEvent(new KeyboardEvent(name, { key, bubbles: true, cancelable: true }));
  };
  blockTyping(form, true);
  for (const key of ["7", "Tab", "Escape"]) press(key);
  expect(heard).toEqual(["Escape"]);
  blockTyping(form, false);
  press("7");
  expect(heard).toEqual(["Escape", "7"]);
});

test("covered content is inert until it is uncovered, and a tap on it doesn't take the focus", () => {
  const ground = document.body.appendChild(document.createElement("div"));
  const page = ground.appendChild(document.createElement("div"));
  const tap = () => ground.dispatchEvent(new MouseEvent("mousedown", { cancelable: true }));
  setInert(page, true);
  expect([page.inert, tap()]).toEqual([true, false]);
  setInert(page, false);
  expect([page.inert, tap()]).toEqual([false, true]);
});

import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet } from "react-native";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import { closeKeyboard, openKeyboard } from "../../../test/fake-keyboard";
import { InApp } from "../../../test/InApp";
import { MessageComposer } from "./MessageComposer";

const BUTTONS_OF_THE_SYSTEM = 48;

function roomBelow(): number | undefined {
  let box = screen.getByLabelText("Write").parent;
  while (box && StyleSheet.flatten(box.props.style)?.paddingBottom === undefined) box = box.parent;
  return StyleSheet.flatten(box?.props.style)?.paddingBottom;
}

test("the field keeps clear of the system's buttons whenever no keyboard covers them", () => {
  const onFocus = jest.fn();
  render(
    <InApp>
      <SafeAreaInsetsContext value={{ top: 0, left: 0, right: 0, bottom: BUTTONS_OF_THE_SYSTEM }}>
        <MessageComposer
          draft=""
          onDraftChange={() => undefined}
          onSubmit={() => undefined}
          placeholder="Write"
          onFocus={onFocus}
        />
      </SafeAreaInsetsContext>
    </InApp>,
  );
  const free = Number(roomBelow());
  fireEvent(screen.getByLabelText("Write"), "focus");
  expect(onFocus).toHaveBeenCalledTimes(1);
  act(() => openKeyboard());
  expect(roomBelow()).toBe(free - BUTTONS_OF_THE_SYSTEM);
  // The back key closed the keyboard: the field still has the focus.
  act(() => closeKeyboard());
  expect(roomBelow()).toBe(free);
});

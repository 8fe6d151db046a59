import { render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import {
  type ShellActions,
  ShellActionsContext,
  type ShellFacts,
  ShellFactsContext,
  ShellStateContext,
} from "@/frame/shell-context";
import { SHELL_START } from "@/frame/shell-state";
import { withCache } from "../../../test/with-cache";
import { PageLayer } from "./PageLayer";

let mockIsFocused = true;
jest.mock("expo-router", () => ({ useIsFocused: () => mockIsFocused }));

const page = (fabOpen: boolean) => (
  <ShellFactsContext value={{} as ShellFacts}>
    <ShellActionsContext value={{} as ShellActions}>
      <ShellStateContext value={{ ...SHELL_START, fabOpen }}>
        <PageLayer>
          <Text>Today</Text>
        </PageLayer>
      </ShellStateContext>
    </ShellActionsContext>
  </ShellFactsContext>
);

test("a page is hidden from screen readers only while a menu or another tab covers it", () => {
  const isHeard = () => screen.queryByText("Today", { includeHiddenElements: false }) !== null;
  render(page(true), withCache());
  expect(isHeard()).toBe(false);
  screen.rerender(page(false));
  expect(isHeard()).toBe(true);
  for (const isShown of [false, true]) {
    mockIsFocused = isShown;
    screen.rerender(page(false));
    expect(isHeard()).toBe(isShown);
  }
});

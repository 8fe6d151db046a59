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
import { BehindMenu } from "./BehindMenu";

const page = (fabOpen: boolean) => (
  <ShellFactsContext value={{} as ShellFacts}>
    <ShellActionsContext value={{} as ShellActions}>
      <ShellStateContext value={{ ...SHELL_START, fabOpen }}>
        <BehindMenu>
          <Text>Today</Text>
        </BehindMenu>
      </ShellStateContext>
    </ShellActionsContext>
  </ShellFactsContext>
);

test("a page can be read again as soon as the menu over it has closed", () => {
  const isHeard = () => screen.queryByText("Today", { includeHiddenElements: false }) !== null;
  render(page(true));
  expect(isHeard()).toBe(false);
  screen.rerender(page(false));
  expect(isHeard()).toBe(true);
});

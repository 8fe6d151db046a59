import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { ShellActionsContext, ShellFactsContext } from "@/frame/shell-context";
import { createBackStack } from "@/platform/back-stack";
import { BackKeyContext } from "@/ui/back-key";
import { MoreTabScreen } from "./MoreTabScreen";

const mockRoute = { params: {} as Record<string, string | undefined> };
jest.mock("expo-router", () => ({
  useLocalSearchParams: () => mockRoute.params,
  useIsFocused: () => true,
  router: { setParams: (changes: object) => Object.assign(mockRoute.params, changes) },
}));
const MockText = Text;
jest.mock("@/frame/page/AthleteTabScroll", () => ({
  AthleteTabScroll: ({ children }: { children: unknown }) => children,
}));
jest.mock("@/frame/page/FocusEntrance", () => ({
  FocusEntrance: ({ children }: { children: unknown }) => children,
}));
jest.mock("./settings/SettingsView", () => ({
  SettingsView: () => <MockText accessibilityLabel="Settings" />,
}));
jest.mock("./OwnProgress", () => ({
  OwnProgress: ({ clientId }: { clientId: string }) => (
    <MockText accessibilityLabel={`Progress of ${clientId}`} />
  ),
}));
jest.mock("./bills/MyBillsSheet", () => ({ MyBillsSheet: () => null }));
jest.mock("@/messages/leave/LeaveCoachSheet", () => ({ LeaveCoachSheet: () => null }));

const back = createBackStack();
const tab = (activeTab: string, me: object | null = { id: "mia" }) => (
  <BackKeyContext value={back.listen}>
    <ShellActionsContext value={{} as never}>
      <ShellFactsContext value={{ activeTab, me } as never}>
        <MoreTabScreen />
      </ShellFactsContext>
    </ShellActionsContext>
  </BackKeyContext>
);

test.each([undefined, "other"])("with the view %s in the address, the tab shows the progress", (view) => {
  mockRoute.params = { view };
  const { rerender } = render(tab("more"));
  expect(screen.getByLabelText("Progress of mia")).toBeTruthy();
  expect(back.press()).toBe(false);
  rerender(tab("more", null));
  expect(screen.queryByLabelText(/Progress/)).toBeNull();
});

test("the back key leads from the settings to the progress, but only while this tab is in front", () => {
  mockRoute.params = { view: "settings" };
  const { rerender } = render(tab("day"));
  expect(screen.getByLabelText("Settings")).toBeTruthy();
  expect(back.press()).toBe(false);
  rerender(tab("more"));
  act(() => expect(back.press()).toBe(true));
  rerender(tab("more"));
  expect(screen.getByLabelText("Progress of mia")).toBeTruthy();
});

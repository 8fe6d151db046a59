import { fireEvent, render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Text } from "react-native";
import { createBackStack } from "@/platform/back-stack";
import { BackKeyContext } from "@/ui/back-key";
import { AdminHeaderProvider } from "./AdminHeaderProvider";
import {
  useAdminFabState,
  useAdminHeaderState,
  useAdminImmersiveState,
  useAdminSubpageState,
} from "./header-slots";
import { useAdminFab, useAdminHeader, useAdminImmersive, useAdminSubpage } from "./screen-header";

let mockIsInFront = true;
jest.mock("expo-router", () => ({ useIsFocused: () => mockIsInFront }));

const back = createBackStack();
/** How often the frame and the open screen were drawn. */
let drawings = 0;
let screenDrawings = 0;

function Frame() {
  const { title = "-" } = useAdminHeaderState() ?? {};
  const subpage = useAdminSubpageState();
  const fab = useAdminFabState();
  const isImmersive = useAdminImmersiveState();
  drawings++;
  return (
    <>
      <Text>{[title, subpage?.title ?? "-", fab?.label ?? "-", isImmersive].join(" ")}</Text>
      <Text onPress={fab?.onPress}>press</Text>
    </>
  );
}

const within = (children?: ReactNode) => (
  <BackKeyContext value={back.listen}>
    <AdminHeaderProvider>
      <Frame />
      {children}
    </AdminHeaderProvider>
  </BackKeyContext>
);

interface Saying {
  title?: string;
  onPress?: () => void;
  hidden?: boolean;
}

function Screen({ title, onPress, hidden }: Saying) {
  useAdminHeader({ title });
  useAdminFab({ label: "Add", onPress, hidden });
  useAdminImmersive(title === "Chat");
  screenDrawings++;
  return null;
}

function Subpage({ title, onBack }: { title?: string; onBack?: () => void }) {
  useAdminSubpage({ title, onBack });
  return null;
}

test("the frame shows what the open screen has set, and nothing of the one before", () => {
  const { rerender } = render(within(<Screen key="a" title="Chat" />));
  screen.getByText("Chat - Add true");
  expect(screenDrawings).toBe(1);
  rerender(within(<Screen key="b" title="Clients" hidden />));
  screen.getByText("Clients - - false");
  rerender(within(<Screen key="b" />));
  screen.getByText("- - Add false");
  rerender(within());
  screen.getByText("- - - false");
});

test("a new handler is used at the next press, without a re-render of the frame", () => {
  const [first, second] = [jest.fn(), jest.fn()];
  const { rerender } = render(within(<Screen title="Clients" onPress={first} />));
  const before = drawings;
  rerender(within(<Screen title="Clients" onPress={second} />));
  // The test's own `rerender` is the only one.
  expect(drawings - before).toBeLessThanOrEqual(1);
  fireEvent.press(screen.getByText("press"));
  expect(first).not.toHaveBeenCalled();
  expect(second).toHaveBeenCalledTimes(1);
});

test("the back key leads back from the page opened last, as long as its workspace is in front", () => {
  const [outer, inner] = [jest.fn(), jest.fn()];
  const pages = () =>
    within(
      <>
        <Subpage title="Outer" onBack={outer} />
        <Subpage title="Inner" onBack={inner} />
      </>,
    );
  const { rerender } = render(pages());
  screen.getByText("- Inner - false");
  expect(back.press()).toBe(true);
  expect([outer, inner].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);

  mockIsInFront = false;
  rerender(pages());
  expect(back.press()).toBe(false);
  mockIsInFront = true;
  rerender(within(<Subpage />));
  expect(back.press()).toBe(true);
});

test("outside the frame the hooks say what is missing", () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  expect(() => render(<Screen />)).toThrow("Admin header hooks require AdminHeaderProvider");
});

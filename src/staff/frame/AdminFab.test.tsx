import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { AdminFab } from "./AdminFab";
import { AdminHeaderProvider } from "./AdminHeaderProvider";
import { useAdminFab } from "./screen-header";

jest.useFakeTimers();

function Screen({ onPress, onInvite }: { onPress: () => void; onInvite?: () => void }) {
  const menu = onInvite && [{ label: "Invite", onPress: onInvite }];
  useAdminFab({ label: "Add", onPress, menu });
  return null;
}

const inFrame = (props: Parameters<typeof Screen>[0]) => (
  <ThemeProvider>
    <AdminHeaderProvider>
      <Screen {...props} />
      <AdminFab />
    </AdminHeaderProvider>
  </ThemeProvider>
);

test("the round button does what its screen says, or opens a menu in its place", () => {
  const [onPress, onInvite] = [jest.fn(), jest.fn()];
  const { rerender } = render(inFrame({ onPress }));
  fireEvent.press(screen.getByLabelText("Add"));
  expect(onPress).toHaveBeenCalledTimes(1);

  rerender(inFrame({ onPress, onInvite }));
  fireEvent.press(screen.getByLabelText("Add"));
  fireEvent.press(screen.getByText("Invite"));
  expect(onInvite).not.toHaveBeenCalled();
  act(() => jest.runOnlyPendingTimers());
  expect(onInvite).toHaveBeenCalledTimes(1);
  expect(onPress).toHaveBeenCalledTimes(1);
});

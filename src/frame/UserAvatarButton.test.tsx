import { act, render, screen } from "@testing-library/react-native";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { withCache } from "../../test/with-cache";
import { UserAvatarButton } from "./UserAvatarButton";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

const report = (online: boolean) =>
  act(() => {
    mockOnline = online;
    emitAppEvent(online ? "online" : "offline");
  });

test("the button says whether there is a connection", () => {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { data: { id: "u1", name: "Coached Client" } });
  client.setDefaultOptions({ queries: { staleTime: Number.POSITIVE_INFINITY } });
  render(
    <Cache>
      <I18nProvider>
        <UserAvatarButton />
      </I18nProvider>
    </Cache>,
  );
  expect(screen.getByText("CC")).toBeOnTheScreen();
  expect(screen.getByRole("button")).toHaveAccessibleName("Profile & settings — Online");
  report(false);
  expect(screen.getByRole("button")).toHaveAccessibleName("Profile & settings — Offline");
  report(true);
  expect(screen.getByRole("button")).toHaveAccessibleName("Profile & settings — Online");
});

import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { View } from "react-native";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import { AvatarDropMenu } from "./AvatarDropMenu";
import { HeaderDropSheet } from "./HeaderDropSheet";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));
jest.mock("./HeaderDropSheet", () => ({ HeaderDropSheet: jest.fn(() => null) }));
jest.mock("../notifications/NotificationsInboxSheet", () => ({ NotificationsInboxSheet: () => null }));

test("the menu opens at the avatar", async () => {
  const [x, y, width, height] = [350, 51, 42, 42];
  jest.spyOn(View.prototype, "measure").mockImplementation((tell) => tell(0, 0, width, height, x, y));
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { data: { id: "u1", name: "Mia" } });
  client.setDefaultOptions({ queries: { staleTime: Number.POSITIVE_INFINITY } });
  render(
    <Cache>
      <I18nProvider>
        <AvatarDropMenu items={[]} hasNews={false} />
      </I18nProvider>
    </Cache>,
  );
  fireEvent.press(screen.getByRole("button"));
  await waitFor(() =>
    expect(jest.mocked(HeaderDropSheet).mock.lastCall?.[0]).toMatchObject({
      open: true,
      anchor: { x, y, width, height },
    }),
  );
});

import { render, screen } from "@testing-library/react-native";
import type { CurrentUser } from "@/domain/records";
import { InApp } from "../../test/InApp";
import { withCache } from "../../test/with-cache";
import { AppServices } from "./AppServices";

const mockUser: { current: CurrentUser | null } = { current: null };

jest.mock("./use-session-user", () => ({
  useSessionUser: () => ({ user: mockUser.current, meQuery: { dataUpdatedAt: 0 } }),
}));
jest.mock("@/frame/SessionClaim", () => mockService("SessionClaim"));
jest.mock("./services/AppAutoUpdate", () => mockService("AppAutoUpdate"));
jest.mock("./services/OutboxFlush", () => mockService("OutboxFlush"));
jest.mock("./services/LeftMessages", () => mockService("LeftMessages"));
jest.mock("./services/DamagedData", () => mockService("DamagedData"));
jest.mock("./services/push-services", () =>
  Object.assign(
    {},
    ...["AppIconBadgeSync", "LanguageSync", "NativePushTapHandler", "NotificationTaps", "PushBootstrap"].map(
      (name) => ({ [name]: () => null }),
    ),
  ),
);

function mockService(name: string) {
  const { Text } = jest.requireActual("react-native");
  return { [name]: () => <Text>{name}</Text> };
}

test.each<[string, CurrentUser | null, string[]]>([
  ["nobody knows yet who is here", {}, ["AppAutoUpdate"]],
  ["nobody is signed in", null, []],
  [
    "somebody is signed in",
    { id: "sara", role: "coach" },
    ["AppAutoUpdate", "SessionClaim", "OutboxFlush", "LeftMessages", "DamagedData"],
  ],
])("while %s, nothing runs that isn't theirs", (_when, user, running) => {
  mockUser.current = user;
  const { wrapper: Cache } = withCache();
  render(
    <InApp>
      <AppServices />
    </InApp>,
    { wrapper: Cache },
  );
  expect(screen.queryAllByText(/./).map(({ props }) => props.children)).toEqual(running);
});

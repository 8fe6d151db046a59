import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { router } from "expo-router";
import { api } from "@/data/server/api";
import { queryKeys } from "@/data/server/query-keys";
import { RequestError } from "@/data/server/request-error";
import { withWorkspace } from "../../../test/with-workspace";
import { CoachClients } from "../coach/clients/CoachClients";

jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => true,
  useLocalSearchParams: () => ({ client: "mia" }),
}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
jest.mock("./CoachClientDetail", () => {
  const { Text } = jest.requireActual("react-native");
  return { CoachClientDetail: () => <Text>The page of Mia</Text> };
});
afterEach(() => jest.restoreAllMocks());

const NOT_HERS = "This person isn't among your clients.";

/**
 * Opens Mia's page with a stale list in the cache, which lacks her. The returned function answers each fetch of the
 * list.
 */
function open() {
  const answers: ((answer: object[] | Error) => void)[] = [];
  jest.spyOn(api, "get").mockImplementation(
    (path) =>
      new Promise<never>((resolve, reject) => {
        if (path === "/coach/clients-overview")
          answers.push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer as never)));
      }),
  );
  const { client, wrapper } = withWorkspace();
  client.setQueryData(queryKeys.coachClientsOverview, { data: [] }, { updatedAt: Date.now() - 60_000 });
  render(<CoachClients />, { wrapper });
  return async (answer: object[] | Error) => {
    await waitFor(() => expect(answers).not.toHaveLength(0));
    answers.pop()?.(answer);
  };
}

test("a client who isn't in the stale list is shown once it is refetched", async () => {
  const answer = open();
  expect(screen.queryByText(NOT_HERS)).toBeNull();
  await answer([{ id: "mia", name: "Mia" }]);
  expect(await screen.findByText("The page of Mia")).toBeTruthy();
});

test("a client with another coach isn't shown, and a button leads back to the list", async () => {
  const setParams = jest.spyOn(router, "setParams").mockReturnValue();
  const answer = open();
  // A refusal isn't retried automatically, but there is a button for it.
  await answer(new RequestError("Refused", { status: 403 }));
  const again = await screen.findByRole("button", { name: "Try again" });
  expect(screen.queryByText(NOT_HERS)).toBeNull();
  fireEvent.press(again);
  await answer([{ id: "ben", name: "Ben" }]);
  expect(await screen.findByText(NOT_HERS)).toBeTruthy();
  expect(screen.queryByText("The page of Mia")).toBeNull();
  fireEvent.press(screen.getByRole("button", { name: "Back to clients" }));
  expect(setParams).toHaveBeenCalledWith(expect.objectContaining({ client: undefined }));
});

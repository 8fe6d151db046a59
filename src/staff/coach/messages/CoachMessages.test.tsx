import { render, waitFor } from "@testing-library/react-native";
import { router } from "expo-router";
import { api } from "@/data/server/api";
import { withWorkspace } from "../../../../test/with-workspace";
import { NotifiedChat } from "../../company/clients/NotifiedChat";
import { CoachMessages } from "./CoachMessages";

let mockIsInFront = true;
let mockConversation = "gym";
jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => mockIsInFront,
  useLocalSearchParams: () => ({ conversation: mockConversation }),
}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
afterEach(() => jest.restoreAllMocks());

const asked = (conversation: string) => {
  mockConversation = conversation;
  const ways = {
    replace: jest.spyOn(router, "replace").mockImplementation(),
    setParams: jest.spyOn(router, "setParams").mockImplementation(),
  };
  const chats = [
    { id: "gym", companyId: "northlight", otherUser: { id: "clara", name: "Clara" } },
    { id: "own", otherUser: { id: "tom", name: "Tom" } },
  ];
  jest
    .spyOn(api, "get")
    .mockImplementation(
      async (path) =>
        (path.startsWith("/messages") ? { data: chats } : [{ id: "tom", name: "Tom" }]) as never,
    );
  return ways;
};

test("a notification about a message to the gym leads its owner to the company's chat", async () => {
  const { replace } = asked("gym");
  render(<CoachMessages />, withWorkspace());
  await waitFor(() => expect(replace).toHaveBeenCalledWith("/company/messages?conversation=gym"));
});

test.each([
  ["gym", CoachMessages],
  ["own", CoachMessages],
  ["gym", () => <NotifiedChat conversation="gym" />],
])("the URL isn't changed for the chat %s while another page is in front", async (conversation, Page) => {
  const { replace, setParams } = asked(conversation);
  mockIsInFront = false;
  const { client, wrapper } = withWorkspace();
  const view = render(<Page />, { wrapper });
  await waitFor(() =>
    expect([client.getQueryCache().getAll().length > 0, client.isFetching()]).toEqual([true, 0]),
  );
  expect([...replace.mock.calls, ...setParams.mock.calls]).toEqual([]);
  // Once the page is in front again, it changes the URL.
  mockIsInFront = true;
  view.rerender(<Page />);
  await waitFor(() => expect([...replace.mock.calls, ...setParams.mock.calls]).toHaveLength(1));
});

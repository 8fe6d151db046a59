import { render, waitFor } from "@testing-library/react-native";
import { router } from "expo-router";
import { api } from "@/data/server/api";
import { withWorkspace } from "../../../../test/with-workspace";
import { CoachMessages } from "./CoachMessages";

jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => true,
  useLocalSearchParams: () => ({ conversation: "gym" }),
}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
afterEach(() => jest.restoreAllMocks());

test("news of what a member has written to the gym leads its owner to the company's chat", async () => {
  const replace = jest.spyOn(router, "replace").mockImplementation();
  const chats = [{ id: "gym", companyId: "northlight", otherUser: { id: "clara", name: "Clara" } }];
  jest
    .spyOn(api, "get")
    .mockImplementation(async (path) => (path.startsWith("/messages") ? { data: chats } : []) as never);
  render(<CoachMessages />, withWorkspace());
  await waitFor(() => expect(replace).toHaveBeenCalledWith("/company/messages?conversation=gym"));
});

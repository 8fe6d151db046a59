import { fireEvent, render, screen } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { IconButton } from "@/ui/IconButton";
import { withWorkspace } from "../../../../test/with-workspace";
import { CoachClients } from "./CoachClients";

jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => true,
  useLocalSearchParams: () => ({}),
}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
jest.mock("./CoachRosterSummary", () => ({ CoachRosterSummary: () => null }));
jest.mock("@/ui/IconButton", () => ({ IconButton: jest.fn(() => null) }));
afterEach(() => jest.restoreAllMocks());

test("typing in the search doesn't re-render the clients that stay in the list", async () => {
  const clients = ["Mia", "Mara"].map((name) => ({ id: name, name, assignmentStatus: "active" }));
  jest
    .spyOn(api, "get")
    .mockImplementation(async (path) => (path.includes("clients") ? clients : []) as never);
  render(<CoachClients />, withWorkspace());
  await screen.findByText("Mara");
  const search = (text: string) =>
    fireEvent.changeText(screen.getByPlaceholderText("Search name or email"), text);
  search("m");
  const drawn = jest.mocked(IconButton).mock.calls.length;
  expect(drawn).toBeGreaterThan(0);
  search("ma");
  expect(screen.queryByText("Mia")).toBeNull();
  expect(jest.mocked(IconButton)).toHaveBeenCalledTimes(drawn);
});

import { act, fireEvent } from "@testing-library/react-native";
import { router, useLocalSearchParams } from "expo-router";
import { renderRouter, screen } from "expo-router/testing-library";
import { useEffect } from "react";
import { Text } from "react-native";
import NotFoundRoute from "@/app/+not-found";
import { relativeFetch } from "@/data/server/relative-fetch";
import { RootLayout } from "./RootLayout";

jest.mock("./fonts", () => ({ useAppFonts: () => mockHasFonts }));
jest.mock("@/data/server/relative-fetch", () => ({
  ...jest.requireActual("@/data/server/relative-fetch"),
  relativeFetch: jest.fn(async () => ({ ok: true })),
}));

let mockHasFonts = true;
let broken = false;
function Home() {
  if (broken) throw new Error("This screen broke");
  return <Text>Home</Text>;
}

let workspaces = 0;
function Workspace() {
  const { page, conversation = "" } = useLocalSearchParams<{ page: string; conversation?: string }>();
  useEffect(() => {
    workspaces++;
  }, []);
  return <Text>{`${page} ${conversation}`}</Text>;
}

const routes = {
  _layout: RootLayout,
  index: Home,
  "coach/[page]": Workspace,
  "company/[page]": Workspace,
  "superadmin/[page]": Workspace,
  "+not-found": NotFoundRoute,
};

test("renders nothing before the fonts are loaded", async () => {
  mockHasFonts = false;
  const { unmount } = renderRouter(routes);
  expect(screen.queryByText("Home")).toBeNull();
  unmount();
  mockHasFonts = true;
  renderRouter(routes, { initialUrl: "/no/such/page" });
  expect(await screen.findByText("Home")).toBeTruthy();
});

test("a screen that throws shows the error, reports it once, and can be retried", async () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  broken = true;
  renderRouter(routes);
  expect(await screen.findByText("This screen broke")).toBeTruthy();
  broken = false;
  fireEvent.press(screen.getByText("Try again"));
  expect(await screen.findByText("Home")).toBeTruthy();
  const reports = jest.mocked(relativeFetch).mock.calls.filter(([path]) => path.includes("/observability/"));
  expect(reports).toHaveLength(1);
});

test("tapped notifications show their screens in the one workspace that is open", async () => {
  const app = renderRouter(routes);
  await screen.findByText("Home");
  for (const path of ["messages?conversation=a", "clients", "messages?conversation=b"])
    act(() => router.push(`/coach/${path}` as never));
  expect(await screen.findByText("messages b")).toBeTruthy();
  expect(app.getPathnameWithParams()).toBe("/coach/messages?conversation=b");
  expect(workspaces).toBe(1);
  act(() => router.back());
  expect(app.getPathname()).toBe("/");
});

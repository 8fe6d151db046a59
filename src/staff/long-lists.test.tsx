import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ComponentType } from "react";
import { api } from "@/data/server/api";
import { withWorkspace } from "../../test/with-workspace";
import { CompanyClients } from "./company/clients/CompanyClients";
import { CompanyCoaches } from "./company/coaches/CompanyCoaches";
import { CompanyClientSubscriptionsSection } from "./company/settings/CompanyClientSubscriptionsSection";
import { SaRecipes } from "./superadmin/library/recipes/SaRecipes";
import { SaCoaches } from "./superadmin/people/SaCoaches";
import { SaCompanies } from "./superadmin/people/SaCompanies";
import { SaUsers } from "./superadmin/people/SaUsers";

jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => true,
  useLocalSearchParams: () => ({}),
}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));
afterEach(() => jest.restoreAllMocks());

const NO_MATCH = "No results for your search.";
const TOTAL = 203;

const listed = Array.from({ length: TOTAL }, (_, index) => ({
  id: `${index}`,
  name: `No. ${index}`,
  title: `No. ${index}`,
  calories: 100,
}));

/** Fakes a server that returns as many records as requested. Requests beyond the first page wait for `beyond`. */
function serve(beyond: (limit: number) => Promise<number>) {
  const limits: number[] = [];
  jest.spyOn(api, "get").mockImplementation(async (path) => {
    const limit = Number(/limit=(\d+)/.exec(path)?.[1]);
    if (path.endsWith("/company/billing")) return { id: "gym" } as never;
    if (!limit) return new Promise<never>(() => undefined);
    limits.push(limit);
    const rows = listed.slice(0, limit > 200 ? await beyond(limit) : limit);
    return (
      path.startsWith("/recipes") ? { data: { recipes: rows, total: TOTAL } } : { data: rows, total: TOTAL }
    ) as never;
  });
  return limits;
}

function open(Screen: ComponentType) {
  render(<Screen />, withWorkspace());
  return screen.findByText("No. 0");
}

const search = (text: string) => fireEvent.changeText(screen.getByPlaceholderText(/^Search/), text);

test.each<[string, ComponentType]>([
  ["accounts", SaUsers],
  ["coaches", SaCoaches],
  ["companies", SaCompanies],
  ["recipes", SaRecipes],
  ["a company's clients", CompanyClients],
  ["a company's coaches", CompanyCoaches],
  ["a company's members", CompanyClientSubscriptionsSection],
])("the search finds rows beyond the first page among %s", async (_name, Screen) => {
  let answer: (count: number) => void = () => undefined;
  const limits = serve(() => new Promise((resolve) => (answer = resolve)));
  await open(Screen);
  expect(limits).toEqual([200]);

  search("no. 202");
  // Meanwhile the loaded rows are searched.
  expect(await screen.findByText("Loading")).toBeTruthy();
  expect(screen.queryByText(NO_MATCH)).toBeNull();
  search("no. 19");
  expect(await screen.findByText("No. 199")).toBeTruthy();
  search("no. 202");
  await waitFor(() => expect(limits).toEqual([200, TOTAL]));
  answer(TOTAL);
  expect(await screen.findByText("No. 202")).toBeTruthy();
  search("nobody");
  expect(await screen.findByText(NO_MATCH)).toBeTruthy();
});

test("if the rest of a list can't be loaded, it can be retried, and “no results” isn't shown before", async () => {
  let isDown = true;
  serve(async (limit) => {
    if (isDown) throw new Error("Refused");
    return limit;
  });
  await open(SaUsers);
  search("no. 202");
  const again = await screen.findByRole("button", { name: "Try again" });
  expect(screen.queryByText(NO_MATCH)).toBeNull();
  isDown = false;
  fireEvent.press(again);
  expect(await screen.findByText("No. 202")).toBeTruthy();
});

test("if the server returns no more rows, the list says how many it searches", async () => {
  serve(async () => 200);
  await open(SaUsers);
  const partly = `This list shows and searches 200 of ${TOTAL}.`;
  expect(screen.queryByText(partly)).toBeNull();
  search("no. 202");
  expect(await screen.findByText(NO_MATCH)).toBeTruthy();
  expect(screen.getByText(partly)).toBeTruthy();
});

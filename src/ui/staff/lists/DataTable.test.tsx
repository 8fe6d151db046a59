import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { Fragment, type ReactNode } from "react";
import { FlatList, ScrollView, View } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { useScrollEnd } from "../../scroll-end";
import { Text } from "../../Text";
import { ThemeProvider } from "../../theme/ThemeProvider";
import { AdminEmptyState } from "../AdminEmptyState";
import { AdminIconButton } from "../AdminIconButton";
import { DataTable, type DataTableProps } from "./DataTable";
import { actionsOf, lineColumns, renderLineCell } from "./row-cells";
import { type AdminScrollMode, AdminScrollModeContext } from "./scroll-mode";
import { columnId, type DataTableColumn } from "./table-column";

jest.mock("../AdminEmptyState", () => ({
  AdminEmptyState: jest.fn(jest.requireActual("../AdminEmptyState").AdminEmptyState),
}));
afterEach(() => void jest.mocked(AdminEmptyState).mockClear());

interface Person {
  id: string;
  name: string | Record<string, string>;
  city?: string;
  clients?: number | null;
  sports?: string[];
}

const COLUMNS: DataTableColumn<Person>[] = [
  { id: "select", accessorFn: () => "x" },
  { accessorKey: "city", header: "City" },
  {
    accessorKey: "name",
    meta: { mobilePrimary: true },
    cell: ({ row }) => <Text>{typeof row.name === "string" ? row.name : row.name.en}</Text>,
  },
  { accessorKey: "sports", header: "Sports", cell: () => "none yet" },
  { accessorKey: "clients", header: "Clients" },
  { accessorKey: "id", header: "Id", meta: { mobileHidden: true } },
];
const PEOPLE: Person[] = [
  { id: "a", name: "Amira", city: "Vienna", clients: 0 },
  { id: "b", name: { en: "Sam", de: "Samuel Bérger" } },
  { id: "c", name: "Jonas", city: "Graz" },
];

const within =
  (mode: AdminScrollMode) =>
  ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <ThemeProvider>
        <AdminScrollModeContext value={mode}>{children}</AdminScrollModeContext>
      </ThemeProvider>
    </I18nProvider>
  );
const show = (props: Partial<DataTableProps<Person>>, mode: AdminScrollMode = "shell") =>
  render(<DataTable columns={COLUMNS} data={PEOPLE} {...props} />, { wrapper: within(mode) });
const search = (text: string) => fireEvent.changeText(screen.getByPlaceholderText("Search…"), text);

test.each<[string, Partial<Person>, (string | undefined)[]]>([
  ["all that have a value", { city: "Vienna", sports: ["Yoga"], clients: 3 }, ["city", "sports", "clients"]],
  ["a zero, which says something", { clients: 0, sports: [] }, ["clients"]],
  ["a single one, below the title", { city: "Vienna", clients: null }, ["city"]],
  ["none but the title", { city: "—", sports: [] }, []],
])("a row shows %s, whatever an empty column would draw", (_name, fields, shown) => {
  const { primary, subtitle, middle, trailing } = lineColumns(COLUMNS, { id: "a", name: "", ...fields });
  expect(primary && columnId(primary)).toBe("name");
  expect([subtitle, ...middle, trailing].flatMap((column) => (column ? [columnId(column)] : []))).toEqual(
    shown,
  );
});

test("a styled name becomes the row's plain title", () => {
  const name = COLUMNS[2] as DataTableColumn<Person>;
  expect(renderLineCell(name, { id: "a", name: "Amira" })).toBe("Amira");
});

test("icon buttons become swipe actions, however deeply nested; anything else stays in the row", () => {
  const [edit, remove] = [jest.fn(), jest.fn()];
  const cell = (
    <View>
      {null}
      <AdminIconButton icon="ph-pencil-simple" label="Edit" onClick={edit} />
      <Fragment key="more">
        <AdminIconButton icon="ph-trash" label="Delete" tone="danger" onPress={remove} />
        <AdminIconButton icon="ph-copy" label="Copy" disabled />
        <Text>Approve</Text>
      </Fragment>
    </View>
  );
  const { swipes, extras } = actionsOf([{ id: "actions", cell }], { id: "a" });
  expect(swipes.map(({ label, tone }) => [label, tone])).toEqual([
    ["Edit", undefined],
    ["Delete", "danger"],
  ]);
  expect(extras).toHaveLength(1);
  swipes[0]?.onPress?.();
  expect(edit).toHaveBeenCalledTimes(1);
  expect(remove).not.toHaveBeenCalled();
});

test("a tap on a row runs its edit button, even if the row has swipe actions of its own", () => {
  const edit = jest.fn();
  const cell = <AdminIconButton icon="ph-pencil-simple" label="Edit" onPress={edit} />;
  show({ columns: [...COLUMNS, { id: "actions", cell }], getRowSwipeActions: () => [] });
  fireEvent.press(screen.getByText("Amira"));
  expect(edit).toHaveBeenCalledTimes(1);
});

test.each<AdminScrollMode>(["shell", "list"])(
  "finds a record by its name in another language, with a blank behind it (%s)",
  async (mode) => {
    show({ filterKeys: ["name"] }, mode);
    search("berger ");
    await waitFor(() => expect(screen.queryByText("Amira")).toBeNull());
    expect(screen.getByText("Sam")).toBeTruthy();
    search("nobody");
    expect(await screen.findByText("No results for your search.")).toBeTruthy();
  },
);

test.each<AdminScrollMode>(["shell", "list"])("a failed load never looks like an empty list (%s)", (mode) => {
  const onRetry = jest.fn();
  show({ data: [], loadError: "People could not be read", onRetry }, mode);
  expect(screen.queryByText("Nothing here yet")).toBeNull();
  fireEvent.press(screen.getByRole("button"));
  expect(onRetry).toHaveBeenCalledTimes(1);
});

test("a page shows a hundred rows, the next on a tap, and starts over with another search", async () => {
  const data = Array.from({ length: 245 }, (_, index) => ({ id: `${index}`, name: `Person ${index}` }));
  show({ data, filterKeys: ["name"] });
  fireEvent.press(screen.getByText("100 / 245"));
  expect(screen.getByText("200 / 245")).toBeTruthy();
  search("person");
  expect(await screen.findByText("100 / 245")).toBeTruthy();
});

test("a typed letter searches all records only once, and is shown before that", () => {
  const read = jest.fn(({ id }: Person) => id);
  const columns = [...COLUMNS, { id: "code", accessorFn: read, meta: { mobileHidden: true } }];
  show({ columns, searchKey: "code" }, "list");
  search("b");
  expect(screen.queryByText("Amira")).toBeNull();
  read.mockClear();
  search("bc");
  expect(read).toHaveBeenCalledTimes(PEOPLE.length);
});

test("clearing a search without results never shows the empty state", () => {
  show({ filterKeys: ["name"] });
  search("nobody");
  search("");
  const titles = jest.mocked(AdminEmptyState).mock.calls.map(([{ title }]) => title);
  expect(new Set(titles)).toEqual(new Set(["No results for your search."]));
});

test("reaching the end of a scrolling list loads the rest, and shows it", () => {
  const all = Array.from({ length: 130 }, (_, index) => ({ id: `${index}`, name: `Person ${index}` }));
  const read = jest.fn();
  const rest = { loaded: 100, total: 130, read };
  show({ data: all.slice(0, 100), rest }, "list");
  expect(read).not.toHaveBeenCalled();
  const list = () => screen.UNSAFE_getByType(FlatList).props;
  act(() => list().onEndReached());
  expect(read).toHaveBeenCalledTimes(1);
  screen.rerender(
    <DataTable columns={COLUMNS} data={all} rest={{ loaded: 130, total: 130 }} filterKeys={["name"]} />,
  );
  expect(list().data).toHaveLength(130);
});

test("a search typed before the list has loaded also loads the rest, but a blank one doesn't", () => {
  const read = jest.fn();
  const table = (data: Person[], rest?: DataTableProps<Person>["rest"]) => (
    <DataTable columns={COLUMNS} data={data} loading={!rest} rest={rest} filterKeys={["name"]} />
  );
  render(table([]), { wrapper: within("shell") });
  search("Zoe");
  const rest = { loaded: 3, total: 300, read };
  screen.rerender(table(PEOPLE, rest));
  expect(read).toHaveBeenCalledTimes(1);
  expect(screen.queryByText("No results for your search.")).toBeNull();
  search(" ");
  screen.rerender(table(PEOPLE, { ...rest }));
  expect(read).toHaveBeenCalledTimes(1);
});

const ScrolledPage = ({ children }: { children: ReactNode }) => (
  <ScrollView testID="page" {...useScrollEnd({ children })} />
);

test("on a scrolling page the rest is loaded when the last row comes near and is rendered", async () => {
  const data = Array.from({ length: 30 }, (_, index) => ({ id: `${index}`, name: `Person ${index}` }));
  const read = jest.fn();
  render(
    <ScrolledPage>
      <DataTable columns={COLUMNS} data={data} rest={{ loaded: 30, total: 40, read }} />
    </ScrolledPage>,
    { wrapper: within("shell") },
  );
  const scroll = (y: number) =>
    fireEvent.scroll(screen.getByTestId("page"), {
      nativeEvent: {
        contentOffset: { x: 0, y },
        layoutMeasurement: { width: 400, height: 800 },
        contentSize: { width: 400, height: 3000 },
      },
    });
  scroll(2100);
  // Some of the loaded rows are still being drawn.
  expect(read).not.toHaveBeenCalled();
  await screen.findByText("Person 29");
  scroll(100);
  expect(read).not.toHaveBeenCalled();
  scroll(2100);
  expect(read).toHaveBeenCalled();
});

test("deletes the selected rows that match the search, and asks again after a failure", async () => {
  const onBulkDelete = jest.fn().mockRejectedValueOnce(new Error("refused")).mockResolvedValue(undefined);
  show({
    enableSelection: true,
    onBulkDelete,
    filterKeys: ["city"],
    isRowSelectable: ({ id }) => id !== "b",
  });
  const boxes = screen.getAllByRole("checkbox");
  for (const box of boxes) fireEvent.press(box);
  expect(screen.getByText("2 of 3 row(s) selected.")).toBeTruthy();
  search("graz");
  expect(await screen.findByText("1 of 1 row(s) selected.")).toBeTruthy();

  fireEvent.press(screen.getByText("Delete selected"));
  fireEvent.press(screen.getByText("Delete selected"));
  await waitFor(() => expect(onBulkDelete).toHaveBeenCalledWith([PEOPLE[2]]));
  fireEvent.press(await screen.findByText("Delete selected"));
  expect(await screen.findByText("0 of 1 row(s) selected.")).toBeTruthy();
  expect(onBulkDelete).toHaveBeenCalledTimes(2);
});

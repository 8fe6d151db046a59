import { fireEvent, render, renderHook, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { View } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import type { SelectOption } from "../forms/select-option";
import { ThemeProvider } from "../theme/ThemeProvider";
import { AdminButton, type AdminButtonProps } from "./AdminButton";
import { DashboardTable } from "./board/DashboardTable";
import { arrangeFooter } from "./footer-buttons";
import { Input, type InputProps } from "./Input";
import { PageHeader } from "./PageHeader";
import { Segmented } from "./Segmented";
import { SimpleTable } from "./SimpleTable";
import { StatCard } from "./stats/StatCard";
import { useSearch } from "./use-search";

const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>{children}</ThemeProvider>
  </I18nProvider>
);
const show = (...content: ReactNode[]) => render(<View>{content}</View>, { wrapper });
/** The visible texts, without direction marks. */
const texts = () =>
  screen.queryAllByText(/./).map(({ props }) =>
    [props.children]
      .flat(9)
      .filter((part) => typeof part !== "object")
      .join(""),
  );

const button = (name: string, props?: AdminButtonProps) => (
  <AdminButton key={name} {...props}>
    {name}
  </AdminButton>
);
const rowOf = (...buttons: ReactNode[]) => <View className="flex-row">{buttons}</View>;
const looks = () =>
  screen.UNSAFE_getAllByType(AdminButton).map(({ props }) => [props.children, props.variant, props.color]);

test("two buttons of a footer keep their order, more are stacked with the last one on top", () => {
  const save = button("Save", { variant: "primary" });
  show(arrangeFooter(rowOf(button("Cancel"), null, save)));
  expect(looks()).toEqual([
    ["Cancel", undefined, undefined],
    ["Save", "primary", undefined],
  ]);
  show(arrangeFooter(rowOf(button("Delete", { variant: "destructive" }), button("Cancel"), save)));
  expect(looks()).toEqual([
    ["Save", "primary", undefined],
    ["Cancel", "ghost", "inherit"],
    ["Delete", "destructive", undefined],
  ]);
});

test.each<[string, ReactNode]>([
  ["something else beside the buttons", rowOf(button("Cancel"), <View key="gap" />, button("Save"))],
  ["a single button", rowOf(button("Save"))],
  ["a column", <View key="column">{[button("Cancel"), button("Save")]}</View>],
  ["nothing", undefined],
])("a footer of %s stays as it is", (_name, footer) => {
  expect(arrangeFooter(footer)).toBe(footer);
});

test.each<[InputProps, object]>([
  [
    { inputMode: "numeric", value: 0 },
    { value: "0", keyboardType: "number-pad" },
  ],
  [
    { type: "number", value: null },
    { value: "", keyboardType: "decimal-pad" },
  ],
  [
    { type: "password", autoCapitalize: "words" },
    { secureTextEntry: true, autoCapitalize: "words" },
  ],
  [{ type: "email" }, { keyboardType: "email-address", autoCapitalize: "none" }],
])("an input with %p", (props, expected) => {
  show(<Input testID="input" {...props} />);
  expect(screen.getByTestId("input").props).toMatchObject(expected);
});

test("an edit reaches both handlers, the one for the text first", () => {
  const calls: string[] = [];
  show(
    <Input
      testID="input"
      inputMode="decimal"
      onChange={({ target }) => calls.push(`event ${target.value}`)}
      onChangeText={(text) => calls.push(`text ${text}`)}
    />,
  );
  fireEvent.changeText(screen.getByTestId("input"), "٧,٥");
  expect(calls).toEqual(["text 7.5", "event 7.5"]);
});

test("a table shows the first, the second and the last column, and says when it is empty", () => {
  const columns = [{ key: "a" }, { key: "b" }, { key: "c" }, { key: "d", render: () => "last" }];
  const onRowPress = jest.fn();
  const row = { id: 0, a: 0, b: null, c: "hidden" };
  show(<SimpleTable columns={columns} rows={[row]} onRowPress={onRowPress} />);
  expect(texts()).toEqual(["0", "last"]);
  // On phones an empty text would take up a line.
  expect(screen.queryByText("")).toBeNull();
  fireEvent.press(screen.getByText("last"));
  expect(onRowPress).toHaveBeenCalledWith(row);
  show(<SimpleTable columns={columns} rows={[]} />);
  expect(texts()[0]).toBe("Nothing here yet");
});

test("a search looks into the named fields, and a blank one leaves the list as it is", () => {
  const items = [{ name: "Plänner" }, { name: "Sam", note: "Anna" }, { name: null }];
  const search = (query: string) => renderHook(() => useSearch(items, ["name"], query)).result.current;
  expect(search("  ")).toBe(items);
  expect(search(" ANN")).toEqual([items[0]]);
});

test("a header with nothing but a way back isn't drawn", () => {
  show(<PageHeader onBack={() => undefined} />);
  expect(screen.queryByLabelText("Back")).toBeNull();
  show(<PageHeader subtitle="Clients" onBack={() => undefined} />);
  expect(screen.getByLabelText("Back")).toBeTruthy();
});

test("a choice without a value can't be chosen", () => {
  const onValueChange = jest.fn();
  const options: SelectOption<string | null>[] = [
    { value: "a", label: "A" },
    { value: null, label: "None" },
  ];
  show(<Segmented<string | null> value="a" options={options} onValueChange={onValueChange} />);
  fireEvent.press(screen.getByText("None"));
  expect(onValueChange).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText("A"));
  expect(onValueChange).toHaveBeenCalledWith("a");
});

test("numbers on cards are grouped the English way, texts stay", () => {
  show(<StatCard key="1" label="L" value={1234.5} />, <StatCard key="2" label="L" value="1.234" />);
  expect(texts()).toEqual(["L", "1,234.5", "L", "1.234"]);
});

test("a card says how its figure has changed before its hint", () => {
  show(
    <StatCard key="1" label="L" value="1" trend={0} hint="since May" />,
    <StatCard key="2" label="L" value="2" trend={-3} />,
    <StatCard key="3" label="L" value="3" hint="since May" />,
  );
  expect([screen.getByText(/\+0%/), screen.getByText(/-3%/)]).toHaveLength(2);
  expect(screen.getAllByText(/since May/)).toHaveLength(2);
});

test("a dashboard's table shows a 0, leaves out what is missing, and hands on the pressed row", () => {
  const onRowClick = jest.fn();
  const rows = [{ name: "Sara", clients: 0, town: null }];
  const table = {
    columns: [
      { key: "name", label: "Name", render: (row: (typeof rows)[number]) => row.name },
      { key: "clients", label: "Clients", render: (row: (typeof rows)[number]) => row.clients },
      { key: "town", label: "Town", render: (row: (typeof rows)[number]) => row.town },
    ],
    getRowKey: (row: (typeof rows)[number]) => row.name,
    emptyMessage: "No coaches yet",
  };
  show(
    <DashboardTable key="1" {...table} rows={rows} onRowClick={onRowClick} />,
    <DashboardTable key="2" {...table} rows={[]} />,
  );
  expect(texts()).toEqual(["Sara", "Clients", "0", "Town", "No coaches yet"]);
  fireEvent.press(screen.getByText("Sara"));
  expect(onRowClick).toHaveBeenCalledWith(rows[0]);
});

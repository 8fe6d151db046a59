import { visibleRows } from "./library-column";

const rows = [
  { title: "Beta", price: 5 },
  { title: "alpha", price: 5 },
  { title: "Gamma", price: 1 },
];
const columns = [{ key: "price", label: "Price", sortValue: (row: { price: number }) => row.price }];
const titles = (query: string, key: string, descending = false) =>
  visibleRows(rows, {
    query,
    sort: { key, descending },
    columns,
    getTitle: ({ title }) => title,
  }).map(({ title }) => title);

test("finds a part of a title whatever its case, and blanks find everything", () => {
  expect(titles(" AMM ", "title")).toEqual(["Gamma"]);
  expect(titles("  ", "title")).toEqual(["alpha", "Beta", "Gamma"]);
});

test("equal values keep their order, ascending and descending", () => {
  expect(titles("", "price")).toEqual(["Gamma", "Beta", "alpha"]);
  expect(titles("", "price", true)).toEqual(["Beta", "alpha", "Gamma"]);
});

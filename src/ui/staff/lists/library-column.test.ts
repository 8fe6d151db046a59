import { visibleRows } from "./library-column";

const rows = [
  { title: "Beta", price: 5 },
  { title: "alpha", price: 5 },
  { title: "Gamma", price: 1 },
  { title: "Öl", price: 9 },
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
  expect(titles("ol", "title")).toEqual(["Öl"]);
  expect(titles("  ", "title")).toEqual(["alpha", "Beta", "Gamma", "Öl"]);
});

test("equal values keep their order, ascending and descending", () => {
  expect(titles("", "price")).toEqual(["Gamma", "Beta", "alpha", "Öl"]);
  expect(titles("", "price", true)).toEqual(["Öl", "Beta", "alpha", "Gamma"]);
});

import { kpiText } from "./KpiCard";

test.each([
  [12345, "12,345"],
  ["12345", "12,345"],
  [1234.5678, "1,234.568"],
  ["1,234", "1,234"],
  ["€1,200", "€1,200"],
  ["12.5", "12.5"],
  ["", ""],
  [null, ""],
])("the key figure %j shows as %j", (value, text) => expect(kpiText(value)).toBe(text));

import { type ClassInput, cn, defaultRadius } from "./cn";

test.each<[ClassInput[], string]>([
  [["px-8", false, "p-12"], "p-12"],
  [["p-12", "px-8"], "p-12 px-8"],
  [["font-medium", "font-bold"], "font-bold"],
  [["font-sans", "font-normal"], "font-normal"],
  [["text-ink", "text-14"], "text-ink text-14"],
  [["text-14", "text-16", "text-ink/80"], "text-16 text-ink/80"],
  [["text-ink", "text-m-text"], "text-m-text"],
  [["text-center", "text-14", "text-ink"], "text-center text-14 text-ink"],
  [["bg-surface", "bg-m-paper/50"], "bg-m-paper/50"],
  [["border border-border", "border-m-divider"], "border border-m-divider"],
  [["bg-surface", "active:bg-m-action"], "bg-surface active:bg-m-action"],
  [["opacity-50", "opacity-85"], "opacity-85"],
  [["border-1.5", "border-6"], "border-6"],
  [["rounded-14", "rounded-card"], "rounded-14 rounded-card"],
  [["mine", ["mine", null, 0, ["p-4"]], { "m-2": 1, "m-4": "" }], "mine mine p-4 m-2"],
])("%j becomes %j", (inputs, classes) => {
  expect(cn(...inputs)).toBe(classes);
});

test("a caller's corners replace a component's own", () => {
  expect(defaultRadius("rounded-card", "p-4 rounded-8")).toBe("");
  expect(defaultRadius("rounded-card", "p-4 surrounded-x")).toBe("rounded-card");
});

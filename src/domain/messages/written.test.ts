import { withAdoptedDraft, withRequested, withSent } from "./written";

test.each([
  ["an empty field", undefined, "Can we swap lunch?"],
  ["what is being written, below it", "Hi Sara", "Hi Sara\nCan we swap lunch?"],
  ["a field that has it already", "Can we swap lunch? Or dinner?", "Can we swap lunch? Or dinner?"],
])("a requested text joins %s", (_name, draft, text) => {
  expect(withRequested(draft, "Can we swap lunch?")).toBe(text);
});

test("a text that came back to a conversation moves into the field of whoever reads there", () => {
  const written = { drafts: { c1: "failed reply", sara: "typed" }, sent: [] };
  expect(withAdoptedDraft(written, "c1", "sara").drafts).toEqual({ sara: "typed\nfailed reply" });
  expect(withAdoptedDraft(written, "c2", "sara")).toBe(written);
});

test("a message on its way shows until it is in the thread, the second of the same text for longer", () => {
  const sent = { conversationId: "c1", reader: "sara", content: "ok", createdAt: "", knownIds: ["a"] };
  const [first, second] = [
    { ...sent, id: "optimistic:1" },
    { ...sent, id: "optimistic:2" },
  ];
  const ok = (id: string) => ({ id, senderId: "mia", content: "ok" });
  const shown = (ids: string[]) => withSent(ids.map(ok), [first, second], "mia").map(({ id }) => id);
  expect(shown(["a"])).toEqual(["a", "optimistic:1", "optimistic:2"]);
  expect(shown(["a", "b"])).toEqual(["a", "b", "optimistic:2"]);
  expect(shown(["a", "b", "c"])).toEqual(["a", "b", "c"]);
});

import { afterFailure, withAdoptedDraft, withoutLines, withRequestedText, withSent } from "./pending";

test.each([
  ["an empty field", undefined, "Can we swap lunch?"],
  ["what is being written, below it", "Hi Sara", "Hi Sara\nCan we swap lunch?"],
  ["a field that has it already", "Can we swap lunch? Or dinner?", "Can we swap lunch? Or dinner?"],
])("a requested text joins %s", (_name, draft, text) => {
  expect(withRequestedText(draft, "Can we swap lunch?")).toBe(text);
});

test("a text returned to a conversation moves to the recipient's field once that is known", () => {
  const written = { drafts: { c1: "failed reply", sara: "typed" }, sent: [] };
  expect(withAdoptedDraft(written, "c1", "sara").drafts).toEqual({ sara: "typed\nfailed reply" });
  expect(withAdoptedDraft(written, "c2", "sara")).toBe(written);
  const short = { drafts: { c1: "ok", sara: "Look here" }, sent: [] };
  expect(withAdoptedDraft(short, "c1", "sara").drafts).toEqual({ sara: "Look here\nok" });
  const next = { id: "a", conversationId: "c1", reader: "c1", content: "next", createdAt: "" };
  const moved = withAdoptedDraft({ ...short, sent: [next] }, "c1", "sara");
  expect(afterFailure(moved, next, true).drafts).toEqual({ sara: "next\nLook here\nok" });
});

test.each([
  ["ok", ""],
  ["ok \n", ""],
  ["ok\ntyped", "typed"],
  ["typed\nok", "typed"],
  ["typed\nok\nsince", "typed\nsince"],
  ["look\nok, then", "look\nok, then"],
])('of %j without the message "ok" this is left: %j', (text, rest) =>
  expect(withoutLines(text, "ok")).toBe(rest),
);

test("a pending message shows until it is in the thread, also the second of two with the same text", () => {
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

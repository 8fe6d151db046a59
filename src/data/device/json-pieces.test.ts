import { jsonPieces, parsePieces } from "./json-pieces";

const backup = {
  version: 1,
  collections: {
    dailyLog: [
      { note: 'a "quoted" \\ and [open {', meals: [{ foods: [{ id: 1 }, { id: 2 }] }, {}] },
      null,
      7,
      "{",
    ],
    program: [],
    nested: [[{ ä: "€😀\\" }], [{}]],
  },
  photos: [{ dataUrl: "data:," }, { at: 0 }],
  ownerId: "[{",
};

async function* cut(text: string, length: number) {
  for (let from = 0; from < text.length; from += length) yield text.slice(from, from + length);
}
const parse = (text: string, length: number) => parsePieces(cut(text, length), ({ item }) => item);

test.each(["", "  "])(
  "a backup is written like any JSON, and parsed wherever it is cut (indented by %j)",
  async (indent) => {
    let text = "";
    for await (const piece of jsonPieces(backup, indent)) text += piece;
    expect(text).toBe(JSON.stringify(backup, null, indent));
    for (let length = 1; length <= 60; length++) expect(await parse(text, length)).toEqual(backup);
    const lists: string[] = [];
    await parsePieces(cut(text, 9), ({ list }) => lists.push(list));
    expect(lists).toEqual(["dailyLog", "", "", "photos", "photos"]);
  },
);

test("a text that was cut off or changed is refused", async () => {
  const text = JSON.stringify(backup);
  for (let end = 0; end < text.length; end++)
    await expect(parse(text.slice(0, end), 50)).rejects.toThrow(SyntaxError);
  for (const wrong of [text.replace("[", "{"), text.replace("{}", "{]"), `${text}}`, "<html>"])
    await expect(parse(wrong, 50)).rejects.toThrow(SyntaxError);
});

test("the time that another app's file takes grows with its length, not with the square of it", async () => {
  const points = Array.from({ length: 50_000 }, (_, at) => [at, at]);
  const track = { points, laps: [{ points: points.map(([at]) => ({ at })) }] };
  const start = performance.now();
  expect(await parse(JSON.stringify(track), 10_000)).toEqual(track);
  expect(performance.now() - start).toBeLessThan(8000);
});

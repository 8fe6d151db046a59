import { File, Paths } from "expo-file-system";
import { File as FakeFile } from "../../../test/fake-file-system";
import { deleteLeftFiles } from "./left-files";
import { TextFile } from "./text-file";

async function textIn(file: TextFile): Promise<string> {
  let text = "";
  for await (const piece of file.pieces()) text += piece;
  return text;
}

it.each([false, true])("copies what another app provides, also as a stream: %s", async (isStreamed) => {
  const provided = new File(Paths.cache, "provided.json");
  provided.write("{}");
  FakeFile.isStreamed = isStreamed;
  const copy = await TextFile.copyOf(provided.uri);
  FakeFile.isStreamed = false;
  expect(await textIn(copy)).toBe("{}");
  copy.discard();
});

it("stays when the screens are built anew after an error, and not when the app is closed", async () => {
  const left = await TextFile.pack(["left"]);
  deleteLeftFiles();
  await expect(textIn(left)).rejects.toThrow("no such file");
  const inUse = await TextFile.pack(["in use"]);
  deleteLeftFiles();
  expect(await textIn(inUse)).toBe("in use");
});

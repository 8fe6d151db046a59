import { File, Paths } from "expo-file-system";
import { File as FakeFile } from "../../../test/fake-file-system";
import { TextFile } from "./text-file";

it.each([false, true])("copies what another app provides, also as a stream: %s", async (isStreamed) => {
  const provided = new File(Paths.cache, "provided.json");
  provided.write("{}");
  FakeFile.isStreamed = isStreamed;
  const copy = await TextFile.copyOf(provided.uri);
  FakeFile.isStreamed = false;
  let text = "";
  for await (const piece of copy.pieces()) text += piece;
  expect(text).toBe("{}");
  copy.discard();
});

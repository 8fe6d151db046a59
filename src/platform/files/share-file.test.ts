import { File } from "expo-file-system";
import { deleteSharedFiles, shareTextFile } from "./share-file";

jest.mock("expo-sharing", () => ({ isAvailableAsync: async () => false }));

it("gives each file its own folder, and keeps only the newest", async () => {
  const share = (text: string) => shareTextFile("backup.json", text, "application/json");
  const [first, second] = [await share("1"), await share("2")];
  expect([first === second, new File(first).exists]).toEqual([false, false]);
  expect(await new File(second).text()).toBe("2");
  deleteSharedFiles();
  expect(new File(second).exists).toBe(false);
});

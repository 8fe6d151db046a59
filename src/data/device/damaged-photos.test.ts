import { closeSync, openSync, readFileSync, writeSync } from "node:fs";
import { join } from "node:path";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { Paths } from "../../../test/fake-file-system";
import { keepDatabasesIn } from "../../../test/fake-sqlite";
import { runningPlatform } from "../../../test/running-platform";
import { authClient } from "../server/auth-client";
import { switchServerDataToDevice } from "./move-to-phone";
import { switchDeviceDataToServer } from "./move-to-server";
import { setLocalDataOwner } from "./records";
import { rememberStorageMode } from "./storage-mode";

keepDatabasesIn(Paths.document.path);
const platform = runningPlatform();

const PAGE = 4096;
/** The offset of the file's change counter, by which SQLite notices that it has to read the pages again. */
const CHANGES = 24;

function spoilPictures(): void {
  const path = join(Paths.document.path, "SQLite", "idb-korvane-pending-photos-v1.db");
  const pages = readFileSync(path);
  const middle = Math.floor(pages.length / PAGE / 2) * PAGE;
  pages.fill(0x5a, middle, middle + 4 * PAGE);
  pages.writeUInt32BE(pages.readUInt32BE(CHANGES) + 1, CHANGES);
  const file = openSync(path, "r+");
  writeSync(file, pages);
  closeSync(file);
}

test("if this phone has lost photos without noticing yet, a move doesn't delete those on the server", async () => {
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner((await authClient.getSession()).data?.user.id);
  rememberStorageMode("server");
  const photos = async () => (await platform.control.records("photos")).length;
  const before = await photos();
  await switchServerDataToDevice();
  spoilPictures();
  await switchDeviceDataToServer();
  expect(await photos()).toBe(before);
});

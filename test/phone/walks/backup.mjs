import assert from "node:assert/strict";
import { join } from "node:path";
import { Phone } from "../phone.mjs";
import { Files } from "../storage.mjs";
import { signIn, walk } from "../walk.mjs";

const DOCUMENT = "content://app.documents/document/backup%3A1";

async function openDataStorage(phone) {
  await phone.tap(/^Profile & settings/);
  await phone.tap("Profile & settings");
  await phone.tap(/^Data storage/);
}

async function givePassphrase(phone, action) {
  await phone.tap(action);
  await phone.type("Passphrase", "correct horse");
  await phone.tap("Confirm");
}

const filesIn = (folder, files) =>
  files
    .names(folder)
    .flatMap((name) =>
      files.isFolder(`${folder}/${name}`) ? filesIn(`${folder}/${name}`, files) : [`${folder}/${name}`],
    );

walk("photos come to an empty phone from the server's backup, and from a file", async ({ phone }) => {
  phone.open();
  await signIn(phone, "mia@example.com");
  await openDataStorage(phone);
  await phone.tap(/^This device only/);
  await phone.tap("Download and switch");
  await phone.sees("Your data is on this device now.");
  await givePassphrase(phone, "Back up to server");
  await phone.sees("Encrypted backup saved to the server.");
  await phone.tap("Export");
  await phone.sees("Backup file saved.");
  const [exported, ...others] = filesIn("file:///cache/shared", new Files(phone.folder));
  assert.deepEqual(others, []);

  const { bundle, server } = phone;
  for (const [place, restore] of [
    ["server", (empty) => givePassphrase(empty, "Restore from server")],
    ["file", (empty) => empty.tap("Import")],
  ]) {
    const empty = new Phone({ folder: join(phone.folder, place), bundle, server });
    const files = new Files(empty.folder);
    files.copyIn(new Files(phone.folder).path(exported), DOCUMENT);
    empty.document = DOCUMENT;
    empty.open();
    await signIn(empty, "mia@example.com");
    await openDataStorage(empty);
    await restore(empty);
    await empty.sees(/^Restored \d+ programs, [1-9]\d* days/);
    assert.deepEqual(filesIn("file:///cache/parcels", files), []);
    empty.failOnFaults();
    empty.kill();
  }
});

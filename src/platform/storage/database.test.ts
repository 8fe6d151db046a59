import { readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { Paths } from "../../../test/fake-file-system";
import { keepDatabasesIn } from "../../../test/fake-sqlite";
import { openDatabase } from "./database";

keepDatabasesIn(Paths.document.path);

test("the phone gets the room of deleted photos back", async () => {
  const { exec, run, all } = await openDatabase("photos.db");
  const size = () => statSync(join(Paths.document.path, "SQLite", "photos.db")).size;
  await exec("CREATE TABLE photos (id INTEGER PRIMARY KEY, value TEXT)");
  for (let id = 0; id < 5; id++) await run("INSERT INTO photos VALUES (?, ?)", [id, "x".repeat(2 ** 20)]);
  const before = size();
  await run("DELETE FROM photos WHERE id < 4");
  expect(size()).toBeLessThan(before / 4);
  expect(await all("SELECT id FROM photos")).toEqual([{ id: 4 }]);
});

test("opening a file writes nothing to it, so that a full phone still shows its data", async () => {
  const content = () => readFileSync(join(Paths.document.path, "SQLite", "days.db"), "latin1");
  const { exec, close } = await openDatabase("days.db");
  await exec("CREATE TABLE days (id INTEGER PRIMARY KEY)");
  await close();
  const before = content();
  await openDatabase("days.db");
  expect(content() === before).toBe(true);
});

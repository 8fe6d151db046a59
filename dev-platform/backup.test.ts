/** @jest-environment node */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

/** In MB: a string of Node ends at 512. */
const PARTS = 520;

const folder = mkdtempSync(join(tmpdir(), "korvane-"));
let running: RunningPlatform;
afterEach(async () => {
  await running.close();
  rmSync(folder, { recursive: true });
});

it("takes and returns a backup that is longer than a string can be, also after a restart", async () => {
  const file = join(folder, "data.json");
  running = await startPlatform({ quiet: true, file });
  const visitor = createVisitor(running);
  await visitor.signIn("mia");
  const headers = { Cookie: [...visitor.cookies].map((pair) => pair.join("=")).join("; ") };

  const part = Buffer.alloc(2 ** 20, "korvane+");
  async function* envelope() {
    yield Buffer.from('{"iv":"aXY=","salt":"c2FsdA==","ciphertext":"');
    for (let sent = 0; sent < PARTS; sent += 1) yield part;
    yield Buffer.from('","sizeBytes":1}');
  }
  const sent = await fetch(`${running.origin}/api/backup`, {
    method: "POST",
    headers,
    body: envelope() as unknown as BodyInit,
    duplex: "half",
  } as RequestInit);
  expect([sent.status, await sent.json()]).toMatchObject([200, { success: true }]);
  expect(await running.control.records("backups")).toMatchObject([{ id: "user-mia", salt: "c2FsdA==" }]);

  await running.close();
  running = await startPlatform({ quiet: true, file });
  const response = await fetch(`${running.origin}/api/backup`, { headers });
  let size = 0;
  let [start, end] = ["", ""];
  for await (const piece of response.body as unknown as AsyncIterable<Uint8Array>) {
    size += piece.length;
    if (start.length < 80) start += Buffer.from(piece.subarray(0, 80)).toString();
    end = (end + Buffer.from(piece.subarray(-40)).toString()).slice(-40);
  }
  expect(size).toBeGreaterThan(PARTS * part.length);
  expect([start, end]).toEqual([
    expect.stringContaining('"data":{"iv":"aXY=","salt":"c2FsdA==","ciphertext":"korvane+'),
    expect.stringMatching(/korvane\+","sizeBytes":1\}\}$/),
  ]);
  for (const method of ["DELETE", "GET"])
    expect(await (await fetch(`${running.origin}/api/backup`, { method, headers })).json()).toMatchObject({
      data: null,
    });
}, 60_000);

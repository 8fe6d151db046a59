/** @jest-environment node */
import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";

it("kills a command with its children when interrupted", async () => {
  const script = `
    import { run } from "./scripts/lib/run.mjs";
    run("sh", ["-c", "trap '' INT; echo started; sleep 200; echo"], { killed: true });
  `;
  const node = spawn("node", ["--input-type=module", "--eval", script], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  await once(node.stdout, "data");
  node.kill("SIGINT");
  // `close` is emitted once no process has the pipe open any more.
  await once(node, "close");
});

it("builds no update without the address of its server", () => {
  const env = { ...process.env, EXPO_PUBLIC_API_ORIGIN: "" };
  const { stderr } = spawnSync("node", ["scripts/android.mjs", "--update"], { env, timeout: 20_000 });
  expect(String(stderr)).toContain("Name the app's server in EXPO_PUBLIC_API_ORIGIN");
});

it("refuses a misspelt option in one sentence", () => {
  const { stderr } = spawnSync("node", ["scripts/start.mjs", "--fil=korvane.json"], { timeout: 20_000 });
  expect(String(stderr).trim()).toBe("Unknown option '--fil'");
});

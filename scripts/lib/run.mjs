// Shared by all commands: paths, running a process, and readable failures.
import { spawn } from "node:child_process";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statfsSync, writeFileSync } from "node:fs";
import { createServer } from "node:net";
import { constants, homedir, tmpdir } from "node:os";
import { delimiter, join, resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { isBuilt, isInstalled } from "./installed.mjs";

export const ROOT = resolve(fileURLToPath(import.meta.url), "../../..");
export const bin = (name) => join(ROOT, "node_modules", ".bin", name);
/** Node's options for starting on the day of the tests. */
export const ON_TEST_DAY = ["--require", "./test/on-test-day.js"];

/** Ends the command with one plain sentence instead of a stack trace. */
export class Plain extends Error {}

export async function main(job) {
  try {
    await job();
  } catch (error) {
    const isPlain = error instanceof Plain || error.code?.startsWith("ERR_PARSE_ARGS");
    console.error(isPlain ? `\n${error.message}` : error);
    process.exitCode = 1;
  }
}

/** One cache of transformed sources for all runs and clones on this machine. */
const BUILD_CACHE =
  process.env.KORVANE_METRO_CACHE ??
  join(process.env.XDG_CACHE_HOME ?? join(homedir(), ".cache"), "korvane-metro");

export const toolEnv = (extra = {}) => ({
  ...process.env,
  KORVANE_METRO_CACHE: BUILD_CACHE,
  EXPO_NO_TELEMETRY: "1",
  EXPO_OFFLINE: "1",
  EXPO_NO_GIT_STATUS: "1",
  CI: "1",
  ...extra,
});

/** Signals that end a command: the terminal was closed, Ctrl+C, `kill`. */
export const ENDING = ["SIGHUP", "SIGINT", "SIGTERM"];

/**
 * Runs a command; resolves with its exit code and output. With `quiet` the output is kept, not shown; one that
 * `asks` can be answered; with `killed`, a signal that ends this process kills the command and its children at once.
 * @param {string} command
 * @param {string[]} args
 * @param {{ env?: NodeJS.ProcessEnv, cwd?: string, quiet?: boolean, asks?: boolean, killed?: boolean }} [options]
 * @returns {Promise<{ code: number, output: string }>}
 */
export function run(command, args, { env, cwd = ROOT, quiet = false, asks = false, killed = false } = {}) {
  return new Promise((done, fail) => {
    const kill = (signal) => {
      try {
        process.kill(-child.pid, "SIGKILL");
      } finally {
        // Also if it has just ended by itself, and there is nothing to kill.
        process.exit(128 + constants.signals[signal]);
      }
    };
    // Before the command starts, or a signal at that moment would end this process alone.
    if (killed) for (const signal of ENDING) process.on(signal, kill);
    const child = spawn(command, args, {
      cwd,
      env: env ?? toolEnv(),
      // A process group of its own.
      detached: killed,
      stdio: quiet ? ["ignore", "pipe", "pipe"] : [asks ? "inherit" : "ignore", "inherit", "inherit"],
    });
    let output = "";
    child.stdout?.on("data", (chunk) => (output += chunk));
    child.stderr?.on("data", (chunk) => (output += chunk));
    child.on("error", fail);
    child.on("close", (code) => {
      for (const signal of ENDING) process.off(signal, kill);
      done({ code: code ?? 1, output });
    });
  });
}

/** Resolves with the address that a server prints when it has started. */
export const addressOf = (server, name) =>
  new Promise((done, fail) => {
    let said = "";
    for (const stream of [server.stdout, server.stderr])
      stream.on("data", (text) => {
        said += text;
        const [address] = said.match(/http:\/\/[\w.:]+/) ?? [];
        if (address) done(address);
      });
    server.on("close", () => fail(new Plain(`${name} did not start:\n${said}`)));
  });

/** A folder of this run's own, removed when the process ends. */
export function scratchFolder(name) {
  const folder = mkdtempSync(join(tmpdir(), `korvane-${name}-`));
  process.on("exit", () => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** Resolves with a free port, or rejects if the wanted one is in use. */
export const freePort = (wanted = 0) =>
  new Promise((done, fail) => {
    const probe = createServer().once("error", fail);
    probe.listen(wanted, "127.0.0.1", () => {
      const { port } = probe.address();
      probe.close(() => done(port));
    });
  });

export function requireSpace(megabytes) {
  const { bavail, bsize } = statfsSync(ROOT);
  const free = Math.floor((bavail * bsize) / 1_000_000);
  if (free < megabytes)
    throw new Plain(`Only ${free} MB are free on this disk; this needs about ${megabytes} MB.`);
}

/**
 * Installs the packages if the lock file or Node has changed since that was done last, here or by hand. Only tests need
 * the native one.
 */
export async function installPackages({ forTests = false } = {}) {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major < 20 || (major === 20 && minor < 19))
    throw new Plain(`Node ${process.versions.node} is too old: version 20.19 or newer is needed.`);
  const mark = join(ROOT, "node_modules", ".korvane-installed");
  // Native packages are built for one version of Node's binary interface.
  const wanted = `${process.versions.modules}\n${readFileSync(join(ROOT, "package-lock.json"), "utf8")}`;
  if (existsSync(mark) && readFileSync(mark, "utf8") === wanted) return;
  const isComplete = isInstalled(ROOT);
  if (isComplete && isBuilt(ROOT)) return writeFileSync(mark, wanted);
  if (!isComplete) requireSpace(2500);
  console.log("Installing packages …");
  // An interrupted rebuild leaves packages that the former Node can't load either.
  rmSync(mark, { force: true });
  const command = isComplete ? ["rebuild", "better-sqlite3"] : ["ci", "--no-audit", "--no-fund"];
  const { code, output } = await run("npm", command, {
    env: process.env,
    quiet: true,
    // Interrupted, npm would roll back for a minute, and delete what the next start installs meanwhile.
    killed: true,
  });
  if (code !== 0 && isComplete && !forTests)
    return console.warn("better-sqlite3 can't be rebuilt for this version of Node. Only the tests need it.");
  if (code !== 0) throw new Plain(`The packages could not be installed:\n${output.slice(-3000)}`);
  mkdirSync(join(ROOT, "node_modules"), { recursive: true });
  writeFileSync(mark, wanted);
}

/** On a Mac, browsers aren't on the PATH. */
const ON_MAC = ["Chromium", "Google Chrome"].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

/** Chromium without a user interface: a journey takes a quarter less processor time. */
const SHELL = "chromium-headless-shell";

/** The path of a chromium, or null. `KORVANE_CHROMIUM` names one that is somewhere else. */
export function findChromium() {
  if (process.env.KORVANE_CHROMIUM) return process.env.KORVANE_CHROMIUM;
  const names = [SHELL, "chromium", "chromium-browser", "google-chrome-stable", "google-chrome"];
  for (const folder of (process.env.PATH ?? "").split(delimiter))
    for (const name of names) if (existsSync(join(folder, name))) return join(folder, name);
  return ON_MAC.find((path) => existsSync(path)) ?? null;
}

/** Finds chromium or, where that is allowed, installs it from the system's packages. */
export async function requireChromium() {
  const found = findChromium();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync("/usr/bin/apt-get")) {
    console.log("Installing chromium …");
    const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
    await run("apt-get", ["update", "-qq"], { env, quiet: true });
    const { code, output } = await run("apt-get", ["install", "-y", "-qq", SHELL], { env, quiet: true });
    if (code !== 0) throw new Plain(`Chromium could not be installed:\n${output.slice(-1500)}`);
    const installed = findChromium();
    if (installed) return installed;
  }
  throw new Plain(
    "No chromium was found. Install it (on Debian: apt-get install chromium), or name one in KORVANE_CHROMIUM.",
  );
}

// Tries the rules of docs/server.md on a server, and lists the routes that it lacks:
// `npm run check-server -- https://example.com`.
import { bin, installPackages, main, Plain, run } from "./lib/run.mjs";

const HOW = `KORVANE_CLIENT=ann@example.com KORVANE_COACH=sam@example.com KORVANE_PASSWORD=… \\
  npm run check-server -- https://example.com

The two are test accounts on that server, a client and their coach, with one password. The check writes into both.`;

main(async () => {
  const [address] = process.argv.slice(2);
  const { KORVANE_CLIENT, KORVANE_COACH, KORVANE_PASSWORD } = process.env;
  const isAddress = /^https?:/.test(address) && URL.canParse(address);
  if (!isAddress || !KORVANE_CLIENT || !KORVANE_COACH || !KORVANE_PASSWORD) throw new Plain(HOW);
  await installPackages({ forTests: true });
  const { origin } = new URL(address);
  console.log(`Trying the rules on ${origin} …\n`);
  // A slow server breaks no rule.
  const args = ["--verbose", "--noStackTrace", "--testTimeout=900000", "src/data/server/server-rules"];
  const env = { ...process.env, KORVANE_SERVER: origin };
  const { code, output } = await run(bin("jest"), args, { env, quiet: true });
  // Whatever is wrong with the address or an account fails every rule: once is enough.
  const [, reason] = /^Tests: +(\d+) failed, \1 total/m.test(output) ? output.split(/^ +● .*\n/m) : [];
  if (reason) throw new Plain(reason.trim());
  console.log(output);
  process.exitCode = code;
  await run(bin("tsx"), ["dev-platform/routes.ts", origin]);
});

// Tries the rules of docs/server.md on a server: `npm run check-server -- https://example.com`.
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
  const env = { ...process.env, KORVANE_SERVER: new URL(address).origin };
  const args = ["--verbose", "--noStackTrace", "src/data/server/server-rules"];
  const { code } = await run(bin("jest"), args, { env });
  process.exitCode = code;
});

import { spawn } from "node:child_process";
import { bin, Plain, ROOT, toolEnv } from "./run.mjs";

/** The development platform with a browser build, on a free port. */
export async function demoPlatform(folder) {
  const platform = spawn(bin("tsx"), ["dev-platform/main.ts", "--web", folder], {
    cwd: ROOT,
    env: toolEnv(),
  });
  let said = "";
  const address = await new Promise((done, fail) => {
    for (const stream of [platform.stdout, platform.stderr])
      stream.on("data", (text) => {
        said += text;
        const [origin] = said.match(/http:\/\/\S+/) ?? [];
        if (origin) done(origin);
      });
    platform.on("close", () => fail(new Plain(`The development platform did not start:\n${said}`)));
  });
  return { address, close: () => platform.kill("SIGTERM") };
}

/** Signs a demo account in for the pages of this one's context. */
export async function signInOn(page, address, username) {
  const reply = await page.request.post(`${address}/api/auth/sign-in/username`, {
    headers: { origin: address },
    data: { username, password: "korvane-demo" },
  });
  if (!reply.ok()) throw new Plain(`"${username}" could not be signed in: ${await reply.text()}`);
}

import { parseArgs } from "node:util";
import { DEMO_ACCOUNTS, DEMO_PASSWORD } from "./demo/accounts";
import { startPlatform } from "./server";

const { values } = parseArgs({
  options: {
    port: { type: "string" },
    host: { type: "string" },
    web: { type: "string" },
    expo: { type: "string" },
    file: { type: "string" },
    control: { type: "boolean" },
    desk: { type: "boolean" },
  },
});

startPlatform({ ...values, port: Number(values.port ?? 0), webDir: values.web }).then(
  async ({ origin, close, control }) => {
    // Long enough to see the app's loading state while a photo is analysed.
    await control.fault({ path: "/ai/food-scan", delay: 3000 });
    console.log(`\nKorvane is at ${origin}\n`);
    const width = Math.max(...DEMO_ACCOUNTS.map(({ email }) => email.length));
    for (const { email, title } of DEMO_ACCOUNTS) console.log(`  ${email.padEnd(width)}  ${title}`);
    console.log(`\nThe password of each is "${DEMO_PASSWORD}".\n`);
    for (const { email } of DEMO_ACCOUNTS.filter(({ twoFactor }) => twoFactor)) {
      console.log(
        `Codes for ${email} are printed here when they are asked for, or come from an authenticator app`,
      );
      console.log(`with the secret ${await control.twoFactorSecret(email)}.\n`);
    }
    const end = () => close().then(() => process.exit(0));
    process.on("SIGINT", end);
    process.on("SIGTERM", end);
  },
  (error: NodeJS.ErrnoException) => {
    const taken = error.code === "EADDRINUSE";
    console.error(taken ? `Port ${values.port} is taken; choose another with --port.` : error);
    process.exit(1);
  },
);

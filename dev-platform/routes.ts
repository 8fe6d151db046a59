// Lists the routes that a server needs, each with the file that checks its rights and its input:
// `npx tsx dev-platform/routes.ts`. `npm run check-server` adds the address of a server, to list what is missing there.
import { createAccounts } from "./accounts";
import { createApi } from "./app";
import { RESOURCES } from "./resources/all";
import { createStore } from "./store";
import { createVisitor, patiently } from "./visitor";

const store = createStore();
const accounts = createAccounts({ store, origin: "http://localhost", trusted: [], tell: () => undefined });
const api = createApi();
const registered = RESOURCES.flatMap((register) => {
  const before = api.routes.length;
  register({ api, store, accounts });
  const words = register.name.match(/[A-Z][a-z]+/g) ?? [];
  const file = `dev-platform/resources/${words.join("-").toLowerCase()}.ts`;
  return api.routes.slice(before).map(({ method, path }) => ({ method, path, file }));
});
// Without middleware, and without the pages that stand in for those of the payment provider.
const routes = registered.filter(({ method, path }) => method !== "ALL" && !path.includes("/connect/pages/"));

/** The GET routes that another server lacks. Requests to the others could change data. */
async function missingOn(server: string) {
  const { KORVANE_COACH = "", KORVANE_PASSWORD } = process.env;
  const coach = createVisitor({ origin: server });
  const signIn = await patiently(() => coach.signIn(KORVANE_COACH, KORVANE_PASSWORD));
  if (signIn.status !== 200) throw new Error(`${KORVANE_COACH} can't sign in: ${signIn.status}`);
  const tried = routes.filter(({ method }) => method === "GET");
  const missing: typeof routes = [];
  for (const route of tried) {
    const { status, body } = await coach.get(route.path.replace("/api", "").replace(/:\w+/g, "none"));
    if (status === 404 && !body?.code) missing.push(route);
  }
  console.log(`Missing GET routes (404 without a \`code\`): ${missing.length} of ${tried.length}\n`);
  return missing;
}

const [origin] = process.argv.slice(2);
for (const { method, path, file } of origin ? await missingOn(origin) : routes)
  console.log(`${method.padEnd(6)} ${path.padEnd(48)} ${file}`);

// The platform's server for one machine: development, demos and tests. What the app expects of any server, this one and
// the real one, is in `docs/server.md`.
//
// To add a resource: write `resources/<name>.ts` with a function that registers its routes, and name it
// in `resources/all.ts`. A route takes its user with `signedIn(c)`, its input with `bodyOf(c, schema)` or
// `queryOf(c, schema)`, its records from `store.table<T>("<name>")`, and ends with `c.json(…)` or `refuse(…)`.
// What the app should find there at the first start stands in `demo/`.
import { createServer } from "node:http";
import { networkInterfaces } from "node:os";
import type { Duplex } from "node:stream";
import { getRequestListener, type HttpBindings } from "@hono/node-server";
import { createAccounts } from "./accounts";
import { createApi } from "./app";
import { answerControl, createControl, type PlatformControl } from "./control";
import { answerExercisePicture } from "./demo/exercise-picture";
import { fillWithDemoData } from "./demo/fill";
import { deskPage, isForDesk } from "./desk";
import { answerGuide, isGuide } from "./learn";
import { createMedia } from "./media";
import { answerPicture, isForPicture } from "./pictures";
import { privacyPage } from "./privacy";
import { RESOURCES } from "./resources/all";
import { createStore } from "./store";
import { createTraffic } from "./traffic";
import { answerLivePage, answerPage, passSocket } from "./web";

export type PlatformOptions = {
  /** By default, or if 0, a free port. */
  port?: number;
  host?: string;
  /** The exported browser app, served on the same origin. */
  webDir?: string;
  /** Shows the app in a phone-sized frame. */
  desk?: boolean;
  /** Instead of `webDir`: the address of Expo's dev server, for fast refresh. */
  expo?: string;
  /** Also offers the control calls over HTTP, to callers on this machine. */
  control?: boolean;
  /** Persists the data in this file; without it they are lost when the process ends. */
  file?: string;
  /** Demo accounts and their data; on unless told otherwise. */
  demo?: boolean;
  quiet?: boolean;
};

export type RunningPlatform = {
  origin: string;
  port: number;
  control: PlatformControl;
  close: () => Promise<void>;
};

const EXERCISE_PICTURES = /^\/exercises\/(images|videos)\//;

export async function startPlatform(options: PlatformOptions = {}): Promise<RunningPlatform> {
  const host = options.host ?? "127.0.0.1";
  let answer = async (_request: Request, _env: HttpBindings): Promise<Response> =>
    new Response(null, { status: 503 });
  const server = createServer(
    getRequestListener((request, env) => answer(request, env as HttpBindings), {
      overrideGlobalObjects: false,
    }),
  );
  const { expo } = options;
  const webSockets = new Set<Duplex>();
  if (expo)
    server.on("upgrade", (request, page) => {
      webSockets.add(page.on("close", () => webSockets.delete(page)));
      passSocket(expo, request, page);
    });
  // No timeout for idle connections, to avoid a race: a busy client could send on one just as the server closes it.
  server.keepAliveTimeout = 0;
  const port = await listen(server, options.port ?? 0, host);
  const origin = `http://${host === "0.0.0.0" ? "127.0.0.1" : host}:${port}`;

  const store = createStore(options.file);
  const accounts = createAccounts({
    store,
    origin,
    trusted: addressesOf(host).map((address) => `http://${address}:${port}`),
    tell: (line) => options.quiet || console.log(line),
  });
  if (!store.filled && options.demo !== false) await fillWithDemoData({ store, accounts });

  const api = createApi();
  api.use(async (c, next) => {
    c.set("userId", await accounts.userOf(c.req.raw.headers));
    await next();
  });
  for (const register of RESOURCES) register({ api, store, accounts });

  const media = createMedia(store);
  const traffic = createTraffic(accounts.userOf);
  const control = createControl({ store, accounts, traffic });

  answer = async (request, env) => {
    const response = await route(request, env);
    if (request.method !== "GET") store.saveSoon();
    return response;
  };

  async function route(request: Request, env: HttpBindings): Promise<Response> {
    const { pathname } = new URL(request.url);
    if (pathname.startsWith("/api/")) return traffic.pass(request, env, async (sent) => api.fetch(sent));
    if (pathname.startsWith("/__control/") && options.control) return answerControl(control, request, env);
    // Pictures pass through `traffic` too, so that tests can make them fail and see which ones the app has requested.
    const isPicture =
      /^\/(media|pictures)\//.test(pathname) || EXERCISE_PICTURES.test(pathname) || isForPicture(request);
    return isPicture ? traffic.pass(request, env, answerFile) : answerFile(request);
  }

  async function answerFile(request: Request): Promise<Response> {
    const { pathname } = new URL(request.url);
    if (pathname.startsWith("/pictures/")) return answerPicture(pathname);
    if (pathname.startsWith("/media/")) return media.answer(pathname);
    if (EXERCISE_PICTURES.test(pathname)) return answerExercisePicture(store, pathname);
    if (isGuide(pathname)) return answerGuide(pathname);
    if (pathname === "/privacy") return privacyPage();
    if (options.desk && isForDesk(request)) return deskPage();
    if (expo) return answerLivePage(expo, request);
    return options.webDir ? answerPage(options.webDir, request) : new Response("Not found", { status: 404 });
  }

  return {
    origin,
    port,
    control,
    close: async () => {
      traffic.clearFaults();
      server.closeAllConnections();
      // `closeAllConnections` leaves out web sockets, and `close` would wait for them.
      for (const socket of webSockets) socket.destroy();
      await new Promise((closed) => server.close(closed));
      store.save();
    },
  };
}

const listen = (server: ReturnType<typeof createServer>, port: number, host: string): Promise<number> =>
  new Promise((listening, failed) => {
    server.once("error", failed);
    server.listen(port, host, () => {
      const address = server.address();
      listening(typeof address === "object" && address ? address.port : port);
    });
  });

/** The host names and addresses by which browsers may reach this server. */
function addressesOf(host: string): string[] {
  const all = Object.values(networkInterfaces()).flatMap((found) => found ?? []);
  return [
    "localhost",
    ...(host === "0.0.0.0"
      ? all.filter(({ family }) => family === "IPv4").map(({ address }) => address)
      : [host]),
  ];
}

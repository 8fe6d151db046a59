import { readFile, stat } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import { connect } from "node:net";
import { extname, join, resolve, sep } from "node:path";
import { type Duplex, pipeline } from "node:stream";
import { proxy } from "hono/proxy";

const TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".map": "application/json",
  ".wasm": "application/wasm",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".svg": "image/svg+xml",
  ".webp": "image/webp",
  ".ico": "image/x-icon",
  ".ttf": "font/ttf",
  ".woff2": "font/woff2",
  ".mp3": "audio/mpeg",
  ".wav": "audio/wav",
  ".m4a": "audio/mp4",
};

/** Serves the browser build. The app is a single page, so all of its routes get `index.html`. */
export async function answerPage(folder: string, request: Request): Promise<Response> {
  const root = resolve(folder);
  const path = readablePath(new URL(request.url).pathname);
  const file = path === null ? null : join(root, path);
  const isInside = file?.startsWith(root + sep) && (await stat(file).catch(() => null))?.isFile();
  if (!isInside && path && extname(path)) return new Response("Not found", { status: 404 });
  const served = isInside && file ? file : join(root, "index.html");
  const content = await readFile(served).catch(() => null);
  if (!content) return new Response("The browser build is not there", { status: 404 });
  // Expo writes a hash into these names, so their content never changes. The page isn't cached: at its address there is
  // the phone's frame, too, and after Back Firefox would show the one for the other.
  const cache = served.startsWith(join(root, "_expo") + sep)
    ? "public, max-age=31536000, immutable"
    : "no-store";
  return new Response(new Uint8Array(content), {
    headers: { "Content-Type": TYPES[extname(served)] ?? "application/octet-stream", "Cache-Control": cache },
  });
}

// Fast refresh would run much of the app anew after a change to a module that many depend on, such as the theme, and
// lose contexts and open databases. The page reloads instead.
const RELOAD_SCRIPT = `<script type="module">
  const { __accept: accept, __loadBundleAsync: load } = globalThis;
  globalThis.__accept = (id, ...update) =>
    /^src.(data|domain|i18n.*ts|platform|ui.theme)\\b/.test(__r.getModules().get(id)?.verboseName)
      ? location.reload()
      : accept(id, ...update);

  // Fast refresh doesn't recover from a failed first build, of the app or of a lazily loaded part, or from a restart of
  // the platform. The page reloads once it can fetch what was missing.
  let isWaiting = false;
  const reloadWith = async (file) => {
    // Only one request: browsers have few connections, and the reload needs one, too.
    if (isWaiting) return;
    isWaiting = true;
    while (!(await fetch(file).catch(() => null))?.ok) await new Promise((next) => setTimeout(next, 2000));
    location.reload();
  };
  if (!accept) {
    const message = "<h3 style='background: white'>The app can't be built. The terminal says why.</h3>";
    document.body.insertAdjacentHTML("afterbegin", message);
    reloadWith(document.querySelector("script[src]").src);
  }
  globalThis.__loadBundleAsync = (part) =>
    load(part).catch((error) => {
      reloadWith(part);
      throw error;
    });
  const socket = new WebSocket("/hot");
  socket.onopen = () => (socket.onclose = () => setTimeout(reloadWith, 1000, "/"));
</script>`;

/** Proxies a page or file from Expo's dev server. */
export async function answerLivePage(expo: string, request: Request): Promise<Response> {
  const { pathname, search } = new URL(request.url);
  const response = await proxy(expo + pathname + search, request);
  const type = response.headers.get("content-type") ?? "";
  if (!type.startsWith("text/html")) return response;
  return new Response((await response.text()) + RELOAD_SCRIPT, {
    headers: { "Content-Type": type, "Cache-Control": "no-store" },
  });
}

/** Proxies the dev server's web socket, which fast refresh uses. */
export function passSocket(expo: string, { url, rawHeaders }: IncomingMessage, page: Duplex): void {
  const headers = rawHeaders.map((part, index) => part + (index % 2 === 0 ? ": " : "\r\n")).join("");
  const { hostname, port } = new URL(expo);
  const socket = connect(Number(port), hostname);
  socket.write(`GET ${url} HTTP/1.1\r\n${headers}\r\n`);
  pipeline(page, socket, page, () => undefined);
}

function readablePath(path: string): string | null {
  try {
    return decodeURIComponent(path);
  } catch {
    return null;
  }
}

import { TextFile } from "@/platform/files/text-file";
import { API_ORIGIN } from "@/platform/server-origin";
import { timeZoneName } from "@/platform/time-zone";
import { reportError } from "./error-reports";
import {
  type Answered,
  fetchWithTimeout,
  isHtml,
  NO_CONNECTION,
  parseReply,
  sendTextFile,
  withIdleTimeout,
} from "./exchange";
import { RequestError } from "./request-error";
import { isSignedIn } from "./session-user";
import { sessionRequest } from "./transport";
import { handleUnauthorizedResponse } from "./unauthorized";

export const REQUEST_TIMEOUT_MS = 20_000;
export const FORM_REQUEST_TIMEOUT_MS = 90_000;

/** Expected server errors, which aren't reported: payments are switched off on the platform. */
const UNREPORTED_ERROR_CODES = ["PAYMENTS_NOT_LIVE", "STRIPE_NOT_CONFIGURED"];

/** Status codes with which the captive portal of a hotel or a gateway asks for its own sign-in. */
const GUARDED = [401, 403, 511];

export interface RequestOptions {
  signal?: AbortSignal;
  /** The account for which the request is made. Unless it is signed in, nothing is sent, and this fails like a 401. */
  owner?: string;
  /** Reads a successful response in pieces, for one that doesn't fit into memory as a whole. */
  read?: (pieces: AsyncIterable<string>) => Promise<unknown>;
}

interface CallOptions extends RequestOptions {
  /** Uses the longer timeout of uploads. Set only in the endpoint tables. */
  long?: boolean;
}

type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";

/**
 * The HTTP client for the platform's server. Paths begin with "/" and include their query; responses are returned
 * unchanged.
 */
export const api = {
  get: <Answer = unknown>(path: string, options?: CallOptions) =>
    call<Answer>("GET", path, undefined, options),
  post: <Answer = unknown>(path: string, body?: unknown, options?: CallOptions) =>
    call<Answer>("POST", path, body, options),
  put: <Answer = unknown>(path: string, body?: unknown, options?: CallOptions) =>
    call<Answer>("PUT", path, body, options),
  patch: <Answer = unknown>(path: string, body?: unknown, options?: CallOptions) =>
    call<Answer>("PATCH", path, body, options),
  del: <Answer = unknown>(path: string, { body, ...options }: CallOptions & { body?: unknown } = {}) =>
    call<Answer>("DELETE", path, body, options),
  postForm: <Answer = unknown>(path: string, form: FormData, options?: RequestOptions) =>
    call<Answer>("POST", path, form, { ...options, long: true }),
  /** For a response that may be too long for memory. Only another request tells why it has failed. */
  download: async (path: string, { owner }: Pick<RequestOptions, "owner"> = {}): Promise<TextFile> => {
    const { address, headers } = await addressed(path, owner);
    const abort = new AbortController();
    return withIdleTimeout(TextFile.idleTimeoutMs, abort, (onMoved) =>
      TextFile.download(address, { headers, signal: abort.signal, onMoved }),
    );
  },
};

/** The address and session of a request. */
async function addressed(path: string, owner?: string) {
  const session = await sessionRequest();
  if (owner !== undefined && !isSignedIn(owner))
    throw new RequestError("This request belongs to another account", { status: 401, code: "OTHER_ACCOUNT" });
  return { address: `${API_ORIGIN}/api${path}`, ...session };
}

async function call<Answer>(
  method: Method,
  path: string,
  body: unknown,
  { signal, owner, long, read }: CallOptions = {},
): Promise<Answer> {
  const isForm = body instanceof FormData;
  const { address, headers, credentials } = await addressed(path, owner);
  const timeZone = timeZoneName();
  const init = {
    method,
    headers: {
      Accept: "application/json",
      ...headers,
      ...(timeZone && { "X-Timezone": timeZone }),
      ...(body !== undefined && !isForm && { "Content-Type": "application/json" }),
    },
    credentials,
    signal,
  };
  const timeoutMs = long ? FORM_REQUEST_TIMEOUT_MS : REQUEST_TIMEOUT_MS;
  const { response, text, pieces }: Answered =
    body instanceof TextFile
      ? await sendTextFile(address, init, body)
      : await fetchWithTimeout(address, { ...init, body: isForm ? body : JSON.stringify(body) }, timeoutMs);
  const { ok, status } = response;
  if (ok && read && pieces) return (await read(pieces())) as Answer;
  if (ok) return parseReply(status === 204 ? "null" : await text());
  const said = await text().catch(() => "");
  if (GUARDED.includes(status) && isHtml(said)) throw new Error(NO_CONNECTION);
  throw await refusal(method, path, status, said);
}

function refusal(method: Method, path: string, status: number, body: string): RequestError {
  if (status === 401) handleUnauthorizedResponse(path);
  const { error, code = null, details = null } = errorBody(body);
  const message = error
    ? String(error)
    : `API ${method} ${path} failed (${status})${body ? `: ${body}` : ""}`;
  const failure = new RequestError(message, { status, code, details });
  if (status >= 500 && !(code && UNREPORTED_ERROR_CODES.includes(code)))
    reportError(failure, { source: "request", method, route: `/api${path}`, statusCode: status });
  return failure;
}

function errorBody(text: string): { error?: unknown; code?: string | null; details?: unknown } {
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
}

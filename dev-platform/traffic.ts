import { setTimeout as wait } from "node:timers/promises";
import type { HttpBindings } from "@hono/node-server";
import { RESPONSE_ALREADY_SENT } from "@hono/node-server/utils/response";
import { parseBody } from "hono/utils/body";
import { z } from "zod";
import { bytesOf, LONGEST_TEXT } from "./long-json";

/** A fault to inject. The path is relative to "/api"; ":id" matches one segment, "*" anything. Pictures: "/media/*". */
export const faultSchema = z.strictObject({
  method: z.string().toUpperCase().optional(),
  path: z.string().startsWith("/"),
  /** The number of requests it applies to; by default all until `clearFaults`. */
  times: z.number().int().positive().optional(),
  /** Delay of the response in milliseconds. */
  delay: z.number().nonnegative().optional(),
  /** Holds the response back until `clearFaults`. */
  hold: z.boolean().optional(),
  /** Responds with this status and body instead of handling the request. */
  status: z.number().int().min(200).max(599).optional(),
  body: z.unknown().optional(),
  /** Drops the connection: before the request is handled, or afterwards in place of the response. */
  drop: z.enum(["request", "response"]).optional(),
});
export type Fault = z.input<typeof faultSchema>;

export type JournalEntry = {
  id: number;
  method: string;
  /** Below "/api", without the query; a picture's whole path. */
  path: string;
  query: string;
  headers: Record<string, string>;
  body: unknown;
  userId: string | null;
  /** Null while the request is in flight, and if its connection was dropped. */
  status: number | null;
};

export type RequestFilter = { method?: string; path?: string; userId?: string };

type SetFault = z.output<typeof faultSchema> & { id: string; matches: RegExp; taken: AbortController };
type Answer = (request: Request) => Promise<Response>;

const KEPT_REQUESTS = 2000;
const LONGEST_BODY = 2 ** 26;
const SECRET_HEADERS = ["cookie", "authorization"];
const SECRET_FIELDS = /^(password|newPassword|currentPassword)$/;

export type Traffic = ReturnType<typeof createTraffic>;

/** Middleware before the routes: records each request, and injects the faults that tests have set. */
export function createTraffic(userOf: (headers: Headers) => Promise<string | null>) {
  let journal: JournalEntry[] = [];
  let faults: SetFault[] = [];
  let lastId = 0;

  const takeFault = (method: string, path: string): SetFault | undefined => {
    const fault = faults.find((one) => (!one.method || one.method === method) && one.matches.test(path));
    if (fault?.times !== undefined) {
      fault.times -= 1;
      if (fault.times === 0) faults = faults.filter((one) => one !== fault);
    }
    return fault;
  };

  return {
    addFault: (given: Fault): string => {
      const fault = faultSchema.parse(given);
      lastId += 1;
      faults.push({
        ...fault,
        id: String(lastId),
        matches: asPattern(fault.path),
        taken: new AbortController(),
      });
      return String(lastId);
    },

    /** Removes one fault, or all, and releases the responses they held back. */
    clearFaults: (id?: string): void => {
      for (const fault of faults) if (!id || fault.id === id) fault.taken.abort();
      faults = faults.filter((fault) => !fault.taken.signal.aborted);
    },

    /** The requests so far, oldest first; a path may be a pattern as in a fault. */
    requests: ({ method, path, userId }: RequestFilter = {}): JournalEntry[] => {
      const matches = path ? asPattern(path) : /^/;
      return journal.filter(
        (entry) =>
          (!method || entry.method === method) &&
          (!userId || entry.userId === userId) &&
          matches.test(entry.path),
      );
    },
    clearJournal: (): void => {
      journal = [];
    },

    pass: async (request: Request, { outgoing }: HttpBindings, answer: Answer): Promise<Response> => {
      const { pathname, search } = new URL(request.url);
      const path = pathname.replace(/^\/api/, "");
      lastId += 1;
      const entry: JournalEntry = {
        id: lastId,
        method: request.method,
        path,
        query: search.slice(1),
        headers: withoutSecrets(request.headers),
        body: null,
        userId: null,
        status: null,
      };
      journal = [...journal.slice(1 - KEPT_REQUESTS), entry];
      const fault = takeFault(request.method, path);
      [entry.body, entry.userId] = await Promise.all([bodyForJournal(request), userOf(request.headers)]);

      const cut = () => {
        outgoing.destroy();
        return RESPONSE_ALREADY_SENT;
      };
      if (fault?.drop === "request") return cut();
      const response = fault?.status ? refusal(fault.status, fault.body) : await answer(request);
      if (fault?.delay) await wait(fault.delay, undefined, { ref: false });
      if (fault?.hold && !fault.taken.signal.aborted) {
        await new Promise((released) =>
          fault.taken.signal.addEventListener("abort", released, { once: true }),
        );
      }
      if (fault?.drop === "response") return cut();
      entry.status = response.status;
      return response;
    },
  };
}

function refusal(status: number, body: unknown): Response {
  if (status === 204) return new Response(null, { status });
  if (typeof body === "string") return new Response(body, { status });
  return Response.json(body ?? { error: "Refused by the test", code: null, details: null }, { status });
}

function asPattern(path: string): RegExp {
  const parts = path.split("/").map((part) => {
    if (part === "*") return ".*";
    return part.startsWith(":") ? "[^/]+" : part.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
  });
  return new RegExp(`^${parts.join("/")}$`);
}

const withoutSecrets = (headers: Headers): Record<string, string> =>
  Object.fromEntries(
    [...headers].map(([name, value]) => [name, SECRET_HEADERS.includes(name) ? "(hidden)" : value]),
  );

async function bodyForJournal(request: Request): Promise<unknown> {
  if (request.method === "GET" || request.method === "HEAD") return null;
  const copy = request.clone();
  if (copy.headers.get("content-type")?.startsWith("multipart/")) {
    const fields = Object.entries(await parseBody(copy).catch(() => ({})));
    return Object.fromEntries(
      fields.map(([name, value]) => [name, value instanceof Blob ? `(file, ${value.size} bytes)` : value]),
    );
  }
  const bytes = await bytesOf(copy.body, LONGEST_BODY);
  if (!bytes) return `(more than ${LONGEST_BODY} bytes)`;
  const text = bytes.toString();
  if (text === "") return null;
  try {
    return JSON.parse(text, (field, value) => {
      if (SECRET_FIELDS.test(field)) return "(hidden)";
      return typeof value === "string" && value.length > LONGEST_TEXT
        ? `${value.slice(0, 40)}… (${value.length} characters)`
        : value;
    });
  } catch {
    return text;
  }
}

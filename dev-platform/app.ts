import { type Context, Hono } from "hono";
import { HTTPException } from "hono/http-exception";
import type { ContentfulStatusCode } from "hono/utils/http-status";
import type { output, ZodType } from "zod";
import type { Accounts } from "./accounts";
import type { Store } from "./store";

export type Env = { Variables: { userId: string | null } };
export type Request = Context<Env>;

/** What a resource is given to register its routes with. Paths are those below "/api". */
export type Platform = { api: Hono<Env>; store: Store; accounts: Accounts };

class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    message: string,
    readonly code: string | null,
    readonly details: unknown,
  ) {
    super(message);
  }
}

/** Ends the request with an error that the app can read. */
export function refuse(
  status: ContentfulStatusCode,
  error: string,
  code: string | null = null,
  details: unknown = null,
): never {
  throw new Refusal(status, error, code, details);
}

/** An address signs one account in: nobody else gets it. */
export function refuseTaken(accounts: Accounts, email: string, id?: string): void {
  const owner = accounts.find(email);
  if (owner && owner.id !== id) refuse(409, `${email} belongs to an account already`, "EMAIL_TAKEN");
}

/** The envelope in which some of the routes answer; others answer bare, so that the app meets both. */
export const wrapped = <T>(data: T) => ({
  success: true,
  data,
  message: "OK",
  timestamp: new Date().toISOString(),
});

/** The record, or a 404 that says what is missing. */
export function found<T>(record: T | undefined | null, what: string): T {
  return record ?? refuse(404, `${what} not found`, "NOT_FOUND");
}

/** The id of the signed-in user; nobody gets past this without a session. */
export const signedIn = (c: Request): string =>
  c.get("userId") ?? refuse(401, "Not signed in", "UNAUTHORIZED");

/** The request's JSON, in the shape that the route takes. */
export async function bodyOf<Schema extends ZodType>(c: Request, schema: Schema): Promise<output<Schema>> {
  const text = await c.req.text();
  let json: unknown;
  try {
    json = text === "" ? undefined : JSON.parse(text);
  } catch {
    refuse(400, "The request's body is not JSON", "INVALID_BODY");
  }
  return checked(schema, json, "INVALID_BODY");
}

/** The query's parameters; one that is repeated is a list. */
export function queryOf<Schema extends ZodType>(c: Request, schema: Schema): output<Schema> {
  const given = Object.entries(c.req.queries()).map(([name, values]) => [
    name,
    values.length > 1 ? values : values[0],
  ]);
  return checked(schema, Object.fromEntries(given), "INVALID_QUERY");
}

function checked<Schema extends ZodType>(schema: Schema, value: unknown, code: string): output<Schema> {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  const issues = result.error.issues.map(({ path, message }) => ({ path: path.join("."), message }));
  return refuse(
    400,
    issues.map(({ path, message }) => (path ? `${path}: ${message}` : message)).join("; "),
    code,
    issues,
  );
}

export function createApi(): Hono<Env> {
  const api = new Hono<Env>().basePath("/api");
  // No code here: the app takes a 404 without one for a route that this server doesn't know yet.
  api.notFound((c) =>
    c.json({ error: `No such route: ${c.req.method} ${c.req.path}`, code: null, details: null }, 404),
  );
  api.onError((error, c) => {
    if (error instanceof Refusal)
      return c.json({ error: error.message, code: error.code, details: error.details }, error.status);
    if (error instanceof HTTPException) return error.getResponse();
    console.error(`[platform] ${c.req.method} ${c.req.path}`, error);
    return c.json({ error: "The server failed", code: "INTERNAL", details: null }, 500);
  });
  return api;
}

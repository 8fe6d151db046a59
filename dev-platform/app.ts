import { type Context, Hono } from "hono";
import { HTTPException } from "hono/http-exception";
import type { ContentfulStatusCode } from "hono/utils/http-status";
import type { output, ZodType } from "zod";
import type { Accounts } from "./accounts";
import type { Store } from "./store";

export type Env = { Variables: { userId: string | null } };
export type Request = Context<Env>;

/** Passed to each resource, to register its routes. Paths are relative to "/api". */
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

/** Aborts the request with this status and an error body that the app can parse. */
export function refuse(
  status: ContentfulStatusCode,
  error: string,
  code: string | null = null,
  details: unknown = null,
): never {
  throw new Refusal(status, error, code, details);
}

/** Refuses an e-mail address that another account has: it identifies the account at sign-in. */
export function refuseTaken(accounts: Accounts, email: string, id?: string): void {
  const owner = accounts.find(email);
  if (owner && owner.id !== id) refuse(409, `${email} belongs to an account already`, "EMAIL_TAKEN");
}

/** The envelope of some responses; others have none, so that the app has to handle both. */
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

/** The id of the signed-in user; without a session the request fails with a 401. */
export const signedIn = (c: Request): string =>
  c.get("userId") ?? refuse(401, "Not signed in", "UNAUTHORIZED");

/** The request's JSON body, validated by the schema. */
export async function bodyOf<Schema extends ZodType>(c: Request, schema: Schema): Promise<output<Schema>> {
  return parsed(schema, await c.req.text());
}

/** The same for a body that has been read already. */
export function parsed<Schema extends ZodType>(schema: Schema, text: string): output<Schema> {
  let json: unknown;
  try {
    json = text === "" ? undefined : JSON.parse(text);
  } catch {
    refuse(400, "The request's body is not JSON", "INVALID_BODY");
  }
  return checked(schema, json, "INVALID_BODY");
}

/** The query parameters, validated by the schema; a repeated one is an array. */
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
  // No `code`: the app takes a 404 without one for a route that this server doesn't have yet.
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

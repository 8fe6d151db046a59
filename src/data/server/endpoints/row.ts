import { api, type RequestOptions } from "../api";
import { qs } from "./qs";

// The functions that make up the endpoint tables. A row names its route; the ids in it (":mealId") are the first
// arguments of the operation. The function after the path, if any, turns the next arguments into the body (for a GET:
// the query). The last argument is always the request options. The response is returned unchanged; its type is given
// only in the row, and missing if nobody reads it.
//
//   active: get("/plans/active", query).answers<Reply<NutritionPlan[]>>(),
//   createMeal: post("/plans/meals", body),
//   renameMeal: patch("/plans/meals/:mealId", fields<{ name: string }>()),
//   deleteMeal: del("/plans/meals/:mealId"),           a 404 counts as deleted
//
//   plans.renameMeal(mealId, { name: "Lunch" }, { owner })

type Ids<Path extends string> = Path extends `${string}:${infer Id}`
  ? Id extends `${string}/${infer Rest}`
    ? [id: string, ...Ids<Rest>]
    : [id: string]
  : [];

type Operation<Path extends string, Args extends unknown[], Answer> = (
  ...args: [...Ids<Path>, ...Args, options?: RequestOptions]
) => Promise<Answer>;

interface Row<Path extends string, Args extends unknown[]> extends Operation<Path, Args, unknown> {
  /** Sets the type of the response. Any field may still be missing, as in every record. */
  answers: <Answer>() => Operation<Path, Args, Answer>;
}

interface Settings {
  /** For pictures and whole backups: the longer timeout of uploads. */
  long?: boolean;
}

/** The caller's parameters as the query of a GET. */
export const query = (params?: object | null) => params;

/** The caller's object as the body. */
export const body = (content: object) => content;

/** The caller's object as the body, where the table knows its fields. */
export const fields =
  <Fields extends object>() =>
  (content: Fields) =>
    content;

const nothing = () => undefined;

const row =
  (method: "get" | "post" | "put" | "patch" | "del", { missingIsFine = false } = {}) =>
  <const Path extends string, Args extends unknown[] = []>(
    path: Path,
    content: (...args: Args) => object | null | undefined = nothing,
    settings?: Settings,
  ): Row<Path, Args> => {
    const ids = path.split(/[/=]:/).length - 1;
    // `content.length` is the number of its arguments. They may be optional, but can't have default values.
    const end = ids + content.length;
    const operation: Operation<Path, Args, never> = async (...args) => {
      const to = withIds(path, args.slice(0, ids));
      const sent = content(...(args.slice(ids, end) as Args));
      const options = { ...(args[end] as RequestOptions | undefined), ...settings };
      if (method === "get") return api.get(to + qs(sent), options);
      if (method === "del") {
        const deleting = api.del<never>(to, { ...options, body: sent });
        return missingIsFine ? deleting.catch(ignoreNotFound) : deleting;
      }
      return api[method](to, sent, options);
    };
    return Object.assign(operation, { answers: () => operation });
  };

/** Inserts the ids into a path. */
export function withIds(path: string, ids: unknown[]): string {
  let next = 0;
  return path.replace(/([/=]):\w+/g, (_, before: string) => {
    const id = String(ids[next++] ?? "");
    // These would lead to another route: the list's own, or one further up.
    if (before === "/" && ["", ".", ".."].includes(id)) throw new Error(`No id for ${path}`);
    return before + encodeURIComponent(id);
  });
}

/** Makes a deletion idempotent: a 404 means that an earlier try or somebody else has deleted the record. */
export function ignoreNotFound(error: { status?: unknown }): never {
  if (error.status === 404) return null as never;
  throw error;
}

export const get = row("get");
export const post = row("post");
export const put = row("put");
export const patch = row("patch");
export const del = row("del", { missingIsFine: true });
/** A deletion whose caller has to know whether the record existed: a 404 is an error. */
export const delExisting = row("del");

import { api, type RequestOptions } from "../api";
import { qs } from "./qs";

// The words in which the endpoint tables are written. A row names its route; the ids stand in it as ":mealId" and
// are the first arguments of the operation. What follows the path, if anything, makes the body out of the next
// arguments (for a GET: the query). Every operation takes the request options last and yields the answer as the
// server sent it. What that is stands in the row too, and nowhere else: a row without it has an answer that nobody
// reads.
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
  /** Names what the server answers. Any field may be missing all the same, as in every record. */
  answers: <Answer>() => Operation<Path, Args, Answer>;
}

interface Settings {
  /** Pictures and whole backups have the deadline of uploads. */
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
    // How many arguments the content takes; so it may have optional ones, but none with a default value.
    const end = ids + content.length;
    const operation: Operation<Path, Args, never> = async (...args) => {
      const to = withIds(path, args.slice(0, ids));
      const sent = content(...(args.slice(ids, end) as Args));
      const options = { ...(args[end] as RequestOptions | undefined), ...settings };
      if (method === "get") return api.get(to + qs(sent), options);
      if (method === "del") {
        const deleting = api.del<never>(to, { ...options, body: sent });
        return missingIsFine ? deleting.catch(unlessMissing) : deleting;
      }
      return api[method](to, sent, options);
    };
    return Object.assign(operation, { answers: () => operation });
  };

/** Writes ids into the places that a path keeps for them. */
export function withIds(path: string, ids: unknown[]): string {
  let next = 0;
  return path.replace(/([/=]):\w+/g, (_, before: string) => {
    const id = String(ids[next++] ?? "");
    // These would lead to another route: the list's own, or one further up.
    if (before === "/" && ["", ".", ".."].includes(id)) throw new Error(`No id for ${path}`);
    return before + encodeURIComponent(id);
  });
}

/** For the failure of a deletion. What is missing is deleted, perhaps by an earlier try whose answer got lost. */
export function unlessMissing(error: { status?: unknown }): never {
  if (error.status === 404) return null as never;
  throw error;
}

export const get = row("get");
export const post = row("post");
export const put = row("put");
export const patch = row("patch");
export const del = row("del", { missingIsFine: true });
/** A deletion whose caller has to know that there was nothing to delete: its 404 is a failure like any other. */
export const delExisting = row("del");

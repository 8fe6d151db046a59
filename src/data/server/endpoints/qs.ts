import { hasValue } from "@/domain/values";

/** The query string of a request: "?" and the given parameters, or nothing. A list repeats its name. */
export function qs(params?: object | null): string {
  const pairs = new URLSearchParams();
  for (const [name, value] of Object.entries(params ?? {}))
    for (const each of [value].flat()) if (hasValue(each)) pairs.append(name, String(each));
  const query = pairs.toString();
  return query && `?${query}`;
}

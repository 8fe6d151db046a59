import { asRecord } from "@/domain/values";

const TEXT_FIELDS = ["message", "error", "errorMessage", "statusText"];

/** Any error of signing in as one readable line, with its code and status where the text doesn't name them. */
export function describeAuthError(error: unknown): string {
  const { code, status, error: nested } = asRecord(error);
  const said = readable(error);
  const extras = [
    readable(code) || readable(asRecord(nested).code),
    typeof status === "number" && status !== 0 ? `HTTP ${status}` : "",
  ].filter((extra) => extra && !said.includes(extra));
  return [said, extras.length > 0 && `(${extras.join(", ")})`].filter(Boolean).join(" ");
}

function readable(value: unknown): string {
  if (typeof value === "string") return value.trim();
  if (typeof value === "number" || typeof value === "boolean") return String(value);
  if (value instanceof Error) return readable(value.message);
  if (typeof value !== "object" || value === null) return "";
  for (const field of TEXT_FIELDS) {
    const text = readable(asRecord(value)[field]);
    if (text) return text;
  }
  try {
    const json = JSON.stringify(value);
    return json === "{}" ? "" : json;
  } catch {
    return "";
  }
}

import { useEffect, useState } from "react";
import { API_ORIGIN } from "@/platform/server-origin";

type Finding = "idle" | "found" | "missing";

const MIN_LENGTH = 3;
const PAUSE_MS = 600;

/** Asks past the usual road to the server: this is a courtesy, whose failure is nobody's business. */
async function findAccount(identifier: string, signal: AbortSignal): Promise<Finding> {
  try {
    const response = await fetch(`${API_ORIGIN}/api/auth/check-email`, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ identifier }),
      signal,
    });
    const { exists } = response.ok ? await response.json() : { exists: undefined };
    return exists === true ? "found" : exists === false ? "missing" : "idle";
  } catch {
    return "idle";
  }
}

/** Whether there is an account of this name, found out while it is typed. */
export function useAccountCheck(typed: string): Finding | "checking" {
  const identifier = typed.trim();
  const isLongEnough = identifier.length >= MIN_LENGTH;
  const [answer, setAnswer] = useState<{ identifier: string; finding: Finding }>({
    identifier: "",
    finding: "idle",
  });

  useEffect(() => {
    if (!isLongEnough) return;
    const abort = new AbortController();
    const pause = setTimeout(async () => {
      const finding = await findAccount(identifier, abort.signal);
      if (!abort.signal.aborted) setAnswer({ identifier, finding });
    }, PAUSE_MS);
    return () => {
      clearTimeout(pause);
      abort.abort();
    };
  }, [identifier, isLongEnough]);

  if (!isLongEnough) return "idle";
  return answer.identifier === identifier ? answer.finding : "checking";
}

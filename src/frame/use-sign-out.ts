import { useQueryClient } from "@tanstack/react-query";
import { endSession } from "@/hooks/session";
import { resetToRoute } from "./navigation";

/** Signs out, with or without a network, and leads to the entry. */
export function useSignOut(): () => Promise<void> {
  const client = useQueryClient();
  return async () => {
    await endSession(client);
    resetToRoute("/");
  };
}

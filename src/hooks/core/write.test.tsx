import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { inList } from "@/sync/cache/in-reply";
import { useOptimisticWrite, useWrite } from "./write";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

const client = new QueryClient();
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
);
afterEach(() => client.clear());

test("an optimistic update is rolled back after a refusal, whose message reaches the screen", async () => {
  client.setQueryData(["foods"], { data: ["rice"], total: 1 });
  let refuse = (_error: Error) => {};
  const { result } = renderHook(
    () =>
      useOptimisticWrite({
        patch: (cache, food: string) =>
          cache.update(
            ["foods"],
            inList((foods: string[]) => [...foods, food]),
          ),
        write: () => new Promise((_, fail) => (refuse = fail)),
      }),
    { wrapper },
  );
  act(() => result.current.mutate("soup"));
  await waitFor(() => expect(client.getQueryData(["foods"])).toEqual({ data: ["rice", "soup"], total: 1 }));
  act(() => refuse(new Error("No soup")));
  await waitFor(() => expect(result.current.error?.message).toBe("No soup"));
  expect(client.getQueryData(["foods"])).toEqual({ data: ["rice"], total: 1 });
  expect(result.current.isPending).toBe(false);
});

test("offline a write fails at once, with a message for users", async () => {
  const { result } = renderHook(
    () => useWrite({ write: async () => Promise.reject(new TypeError("Network request failed")) }),
    { wrapper },
  );
  act(() => result.current.mutate());
  await waitFor(() =>
    expect(result.current.error?.message).toBe("You're offline. Try again when you're connected."),
  );
});

test("an error of this device keeps its own message, offline, too", async () => {
  mockOnline = false;
  const { result } = renderHook(
    () => useWrite({ write: async () => Promise.reject(new Error("Routine not found on this device")) }),
    { wrapper },
  );
  act(() => result.current.mutate());
  await waitFor(() => expect(result.current.error?.message).toBe("Routine not found on this device"));
  mockOnline = true;
});

test("a copy doesn't wait for a backup, which may take minutes", async () => {
  const { result } = renderHook(
    () => ({
      backUp: useWrite({ write: () => new Promise(() => undefined) }),
      copy: useWrite({ write: async () => "copied", copies: true }),
    }),
    { wrapper },
  );
  act(() => result.current.backUp.mutate());
  act(() => result.current.copy.mutate());
  await waitFor(() => expect(result.current.copy.data).toBe("copied"));
});

import { persistQueryClientSave } from "@tanstack/react-query-persist-client";
import { render, screen, waitFor } from "@testing-library/react-native";
import { Text } from "react-native";
import { readOfflineSession } from "@/data/device/offline-session";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { queryKeys } from "@/data/server/query-keys";
import { saveQueryCache } from "@/data/server/query-persister";
import { persistOptionsFor } from "@/hooks/saved-queries";
import { resumeStorageMove } from "@/hooks/storage/storage-switch";
import { InApp } from "../../test/InApp";
import { withQueue } from "../../test/with-queue";
import { AppQueryProvider } from "./AppQueryProvider";
import { AppServices } from "./AppServices";
import { AthleteGate } from "./AthleteGate";

// Somebody is, but the server can't be reached.
jest.mock("@/data/server/auth-client", () => ({
  ...jest.requireActual("@/data/server/auth-client"),
  isNobodySignedIn: async () => false,
}));
jest.mock("@/hooks/storage/storage-switch", () => ({
  ...jest.requireActual("@/hooks/storage/storage-switch"),
  resumeStorageMove: jest.fn(async () => undefined),
}));

const phone = withQueue();

test("closed right after a move to the server, the app doesn't take its saved copy for the server's word", async () => {
  phone.setOnline(false);
  const user = { id: phone.owner, role: "client", onboardingCompleted: true, language: "en" };
  phone.client.setQueryData(queryKeys.me, { data: { ...user, dataStorageMode: "local" } });
  await persistQueryClientSave({ queryClient: phone.client, ...persistOptionsFor(phone.client) });
  await saveQueryCache();
  rememberStorageMode("server");
  const app = (
    <AppQueryProvider>
      <InApp>
        <AppServices />
        <AthleteGate>{() => <Text>Tabs</Text>}</AthleteGate>
      </InApp>
    </AppQueryProvider>
  );
  render(app);
  await screen.findByText("Tabs");
  // The phone is theirs by then.
  await waitFor(() => expect(resumeStorageMove).toHaveBeenCalled());
  expect([isLocalStorageMode(), readOfflineSession()]).toEqual([false, null]);
});

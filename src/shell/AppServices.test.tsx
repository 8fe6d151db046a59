import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { persistQueryClientSave } from "@tanstack/react-query-persist-client";
import { act, render, screen, waitFor } from "@testing-library/react-native";
import { File } from "expo-file-system";
import { Text } from "react-native";
import { finishLogin } from "@/auth/finish-login";
import { noteDataHolder } from "@/data/device/data-origin";
import { readOfflineSession } from "@/data/device/offline-session";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { saveQueryCache } from "@/data/server/query-persister";
import { persistOptionsFor } from "@/hooks/persisted-queries";
import { resumeStorageMove } from "@/hooks/storage/storage-switch";
import { shareTextFile } from "@/platform/files/share-file";
import { InApp } from "../../test/InApp";
import { withQueue } from "../../test/with-queue";
import { AppQueryProvider } from "./AppQueryProvider";
import { AppServices } from "./AppServices";
import { AthleteGate } from "./AthleteGate";

// Somebody is signed in, but the server can't be reached.
jest.mock("@/data/server/auth-client", () => ({
  ...jest.requireActual("@/data/server/auth-client"),
  isNobodySignedIn: async () => false,
}));
jest.mock("@/hooks/storage/storage-switch", () => ({
  ...jest.requireActual("@/hooks/storage/storage-switch"),
  resumeStorageMove: jest.fn(async () => undefined),
}));

jest.mock("expo-sharing", () => ({ isAvailableAsync: async () => false }));

const phone = withQueue();
const user = { id: phone.owner, role: "client", onboardingCompleted: true, language: "en" } as const;

let client: QueryClient;
function Tabs() {
  client = useQueryClient();
  return <Text>Tabs</Text>;
}

/** Starts the app with the persisted cache of its last run, in which the user was fetched several times. */
async function startAgain(dataStorageMode: string) {
  for (const _ of ["once", "twice", "again"])
    phone.client.setQueryData(queryKeys.me, { data: { ...user, dataStorageMode } });
  await persistQueryClientSave({ queryClient: phone.client, ...persistOptionsFor(phone.client) });
  await saveQueryCache();
  render(
    <AppQueryProvider>
      <InApp>
        <AppServices />
        <AthleteGate>{() => <Tabs />}</AthleteGate>
      </InApp>
    </AppQueryProvider>,
  );
  await screen.findByText("Tabs");
}

test("offline after a move to the server, the old storage mode in the persisted cache is ignored", async () => {
  phone.setOnline(false);
  rememberStorageMode("server");
  await startAgain("local");
  // By then the phone's data belong to the user.
  await waitFor(() => expect(resumeStorageMove).toHaveBeenCalled());
  expect([isLocalStorageMode(), readOfflineSession()]).toEqual([false, null]);
});

test("an exported file stays when the services are mounted again after an error", async () => {
  await startAgain("server");
  screen.unmount();
  const exported = await shareTextFile("backup.json", "{}", "application/json");
  await startAgain("server");
  expect(new File(exported).exists).toBe(true);
});

test("after a new sign-in, the gate asks about a photo that a move to the server has left on the phone", async () => {
  jest.spyOn(users, "me").mockResolvedValue({ data: { ...user, dataStorageMode: "server" } });
  await startAgain("server");
  await savePendingPhotoBlob("data:image/jpeg;base64,AAAA", { localOnly: true });
  noteDataHolder(phone.owner, true);
  await act(() => finishLogin(client));
  await waitFor(() => expect(screen.queryByText("Tabs")).toBeNull());
});

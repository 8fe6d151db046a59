import { ConnectionGroup } from "@/ui/ConnectionGroup";
import { ConnectionRow } from "@/ui/ConnectionRow";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ConnectedAppsSection } from "./ConnectedAppsSection";
import { HealthConnectHeart } from "./HealthConnectHeart";

const LONG =
  "Install or update the store from your phone's app shop to bring in your steps, sleep and weight.";

export default function ConnectionsBench() {
  const calls = useCalls();
  const row = { icon: <HealthConnectHeart />, name: "Health store", onAction: calls("onAction") };
  return (
    <>
      <Case name="in this browser">
        <ConnectedAppsSection />
      </Case>
      <Case name="states">
        <ConnectionGroup title="Health data">
          <ConnectionRow {...row} statusLabel="Synced 4 May, 09:05" isConnected />
          <ConnectionRow {...row} statusLabel="Not connected" actionLabel="Connect" />
          <ConnectionRow {...row} statusLabel="Not connected" actionLabel="Connect" isBusy />
          <ConnectionRow {...row} statusLabel="Connected" isConnected actionLabel="Manage" />
          <ConnectionRow {...row} statusLabel={LONG} actionLabel="Install" isDisabled />
        </ConnectionGroup>
      </Case>
    </>
  );
}

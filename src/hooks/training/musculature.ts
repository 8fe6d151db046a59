import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { localAware } from "@/sync/on-device/local-aware";
import * as deviceWorkouts from "@/sync/on-device/workout-logs";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";

const own = localAware(() => platform.musculatureStatus(), deviceWorkouts.musculatureStatus);

/** When each muscle was last trained. With a `clientId`, for coaches, the server is asked in every storage mode. */
export const useMusculature = (clientId?: string | null, options?: ReadOptions) =>
  useRead(
    queryKeys.musculature(clientId),
    clientId ? () => platform.musculatureStatus(clientId) : own,
    options,
  );

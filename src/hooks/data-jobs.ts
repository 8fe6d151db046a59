import { useSyncExternalStore } from "react";
import { readStorageMove, type StorageMove } from "@/data/device/storage-move";
import { holdInUse } from "@/platform/in-use";
import { serially } from "@/platform/serially";
import { createValueStore } from "@/platform/value-store";

/** What is done with all of a client's data at once. */
export type DataJob = "move" | "export" | "import" | "backup" | "restore";

const running = createValueStore<DataJob | null>(null);

/** The job that is under way, whoever began it; meanwhile no screen offers another. */
export const useRunningDataJob = (): DataJob | null => running.useValue();

/** One job at a time. An update of the app waits for its end. */
export const runDataJob = <Result>(job: DataJob, work: () => Promise<Result>): Promise<Result> =>
  serially("data-job", async () => {
    const release = holdInUse();
    running.set(job);
    try {
      return await work();
    } finally {
      running.set(null);
      release();
    }
  });

/** What the device knows of a move, read again whenever a job begins or ends. */
export const useAfterDataJobs = <Value extends string | boolean>(read: () => Value): Value =>
  useSyncExternalStore(running.subscribe, read);

/** The move that was begun and hasn't ended, be it under way or broken off. */
export const useStorageMove = (): StorageMove | null =>
  JSON.parse(useAfterDataJobs(() => JSON.stringify(readStorageMove())));

import type { QueryClient } from "@tanstack/react-query";
import { downloadExport, type ImportCounts } from "@/data/device/export-file";
import type { TextKey } from "@/i18n/translate";
import type { TextFile } from "@/platform/files/text-file";
import { refresh } from "@/sync/cache/refresh";
import { CLIENT_DATA } from "@/sync/sending/moved-data";
import { useWrite } from "../core/write";
import {
  type DataJob,
  dataJobErrorText,
  runDataJob,
  tellOutcome,
  translateNow,
  whileSignedIn,
} from "./data-jobs";
import {
  backUpToServer,
  exportEverything,
  importFrom,
  type MayReplace,
  restoreFromServer,
} from "./server-backup";

/** Runs a job and reports its outcome, unless the client has cancelled it or another account has signed in. */
async function asJob(job: DataJob, work: () => Promise<string | null>, otherwise: TextKey): Promise<void> {
  const isTheirs = whileSignedIn();
  try {
    const text = await runDataJob(job, work);
    if (text && isTheirs()) tellOutcome({ job, severity: "success", text });
  } catch (error) {
    if (isTheirs()) tellOutcome({ job, severity: "error", text: dataJobErrorText(error, otherwise) });
  }
}

/** Refetches all client data after an import, since any screen may show them. */
async function importAndRefetch(
  client: QueryClient,
  importing: Promise<ImportCounts | null>,
  done: TextKey,
): Promise<string | null> {
  const counts = await importing.catch((error) => {
    // Some of the data may have been imported.
    void refresh(client, CLIENT_DATA);
    throw error;
  });
  if (!counts) return null;
  await refresh(client, CLIENT_DATA);
  const {
    program: programs,
    dailyLog: days,
    workoutLog: workouts,
    measurement: measurements,
    photos,
  } = counts;
  return translateNow(done, { programs, days, workouts, measurements, photos });
}

/** Writes a backup file, named by the day of the export in UTC, and offers it to other apps. */
export const useExportData = () =>
  useWrite({
    write: () =>
      asJob(
        "export",
        async () => {
          const file = await exportEverything();
          await downloadExport(file, `korvane-backup-${file.exportedAt.slice(0, 10)}.json`);
          return translateNow("app.more.dataStorage.exportDone");
        },
        "app.more.dataStorage.exportFailed",
      ),
  });

interface Import {
  /** Opens the file that the client has picked. */
  open: () => Promise<TextFile>;
  mayReplace: MayReplace;
}

export const useImportData = () =>
  useWrite<Import, void>({
    write: ({ open, mayReplace }, client) =>
      asJob(
        "import",
        async () => importAndRefetch(client, importFrom(open, mayReplace), "app.more.dataStorage.importDone"),
        "app.more.dataStorage.importFailed",
      ),
  });

interface Sealed {
  passphrase: string;
  mayReplace: MayReplace;
}

export const useBackUpToServer = () =>
  useWrite<Sealed, void>({
    write: ({ passphrase, mayReplace }) =>
      asJob(
        "backup",
        async () =>
          (await backUpToServer(passphrase, mayReplace))
            ? translateNow("app.more.dataStorage.backupDone")
            : null,
        "app.more.dataStorage.backupFailed",
      ),
  });

export const useRestoreFromServer = () =>
  useWrite<Sealed, void>({
    write: ({ passphrase, mayReplace }, client) =>
      asJob(
        "restore",
        async () =>
          importAndRefetch(
            client,
            restoreFromServer(passphrase, mayReplace),
            "app.more.dataStorage.restoreDone",
          ),
        "app.more.dataStorage.restoreFailed",
      ),
  });

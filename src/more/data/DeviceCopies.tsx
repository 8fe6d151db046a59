import { useState } from "react";
import { View } from "react-native";
import {
  useBackUpToServer,
  useExportData,
  useImportData,
  useRestoreFromServer,
} from "@/hooks/storage/data-copies";
import { type DataJob, useRunningDataJob, useStorageMove } from "@/hooks/storage/data-jobs";
import type { MayReplace } from "@/hooks/storage/server-backup";
import { useI18n } from "@/i18n/provider";
import { pickTextFile } from "@/platform/text-file-picker";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import type { IconName } from "@/ui/icon-names";
import { useOpened } from "@/ui/use-opened";
import { PassphraseDialog } from "./PassphraseDialog";
import { useQuestion } from "./use-question";

/** For JSON alone Android greys out many a file that holds it. What a file is worth shows when it is read. */
const BACKUP_TYPES = ["application/json", "application/octet-stream", "text/plain"];

type Purpose = "backup" | "restore";

interface DeviceCopiesProps {
  isOpen: boolean;
  /** What was said of the last copy no longer counts. */
  onBegin: () => void;
}

/** Copies of what is on this phone alone: as a file, and sealed on the server. */
export function DeviceCopies({ isOpen, onBegin }: DeviceCopiesProps) {
  const { t } = useI18n();
  const running = useRunningDataJob();
  const isMoving = useStorageMove() !== null;
  const [purpose, setPurpose] = useState<Purpose | null>(null);
  const { question, ask: mayReplace, answer } = useQuestion<Parameters<MayReplace>[0]>(isOpen);
  const { mutate: writeFile } = useExportData();
  const { mutate: readFile } = useImportData();
  const { mutate: backUp } = useBackUpToServer();
  const { mutate: restore } = useRestoreFromServer();

  const importFile = async () => {
    onBegin();
    const file = await pickTextFile(BACKUP_TYPES).catch((error) => ({ read: () => Promise.reject(error) }));
    if (file) readFile({ read: file.read, mayReplace });
  };
  const submit = (passphrase: string) => {
    onBegin();
    setPurpose(null);
    (purpose === "restore" ? restore : backUp)({ passphrase, mayReplace });
  };
  // On their way out the dialogs still say what they have said.
  const asked = useOpened(question).shown ?? "newerEntries";
  const isRestore = useOpened(purpose).shown === "restore";
  const button = (job: DataJob, label: string, icon: IconName, onPress: () => void) => (
    <Button
      variant="outlined"
      size="small"
      startIcon={icon}
      loading={running === job}
      // Half of the data may have left: a file of what is here does no harm, all else would.
      disabled={running !== null || (isMoving && job !== "export")}
      onPress={onPress}
    >
      {label}
    </Button>
  );

  return (
    <View className="gap-12">
      <Alert severity="warning">{t("app.more.dataStorage.backupWarning")}</Alert>
      <View className="flex-row flex-wrap gap-8">
        {button("export", t("app.more.dataStorage.export"), "ph-download-simple", () => {
          onBegin();
          writeFile();
        })}
        {button("import", t("app.more.dataStorage.import"), "ph-upload-simple", importFile)}
        {button("backup", t("app.more.dataStorage.backupToServer"), "ph-cloud-arrow-up", () =>
          setPurpose("backup"),
        )}
        {button("restore", t("app.more.dataStorage.restoreFromServer"), "ph-cloud-arrow-down", () =>
          setPurpose("restore"),
        )}
      </View>
      <PassphraseDialog
        open={purpose !== null}
        title={t(
          isRestore ? "app.more.dataStorage.restoreFromServer" : "app.more.dataStorage.backupToServer",
        )}
        prompt={t(
          isRestore
            ? "app.more.dataStorage.restorePassphrasePrompt"
            : "app.more.dataStorage.backupPassphrasePrompt",
        )}
        onCancel={() => setPurpose(null)}
        onSubmit={submit}
      />
      <ConfirmDialog
        open={question !== null}
        title={t(`app.more.dataStorage.replace.${asked}Title`)}
        body={t(`app.more.dataStorage.replace.${asked}Body`)}
        icon="ph-warning"
        destructive
        confirmLabel={t("app.more.dataStorage.replace.confirm")}
        cancelLabel={t("common.cancel")}
        onConfirm={() => answer(true)}
        onCancel={() => answer(false)}
      />
    </View>
  );
}

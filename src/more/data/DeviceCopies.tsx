import { useState } from "react";
import { View } from "react-native";
import {
  useBackUpToServer,
  useExportData,
  useImportData,
  useRestoreFromServer,
} from "@/hooks/storage/backups";
import { type DataJob, useJobProgress, useRunningDataJob, useStorageMove } from "@/hooks/storage/data-jobs";
import type { MayReplace } from "@/hooks/storage/server-backup";
import { useIsDataElsewhere } from "@/hooks/storage/storage-mode";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { pickTextFile } from "@/platform/files/text-file-picker";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import type { IconName } from "@/ui/icon-names";
import { LinearProgress } from "@/ui/LinearProgress";
import { useRetainedValue } from "@/ui/use-retained-value";
import { PassphraseDialog } from "./PassphraseDialog";
import { useQuestion } from "./use-question";

/** With JSON alone, Android greys out many files that contain it. Whether a file is valid shows when it is read. */
const BACKUP_TYPES = ["application/json", "application/octet-stream", "text/plain"];

type Purpose = "backup" | "restore";

type Question = Parameters<MayReplace>[0];

/** The texts of the question: whose the file is, and what it would replace. */
function textsOf(asked: Question, t: Translate) {
  const confirmLabel = t("app.more.dataStorage.replace.confirm");
  if (asked === "otherBackup") {
    const title = t("app.more.dataStorage.replace.otherBackupTitle");
    return { title, body: t("app.more.dataStorage.replace.otherBackupBody"), confirmLabel };
  }
  const { count, isForeign } = asked;
  const entries = count > 0 ? t("app.more.dataStorage.replace.entriesBody", { count }) : "";
  if (!isForeign)
    return { title: t("app.more.dataStorage.replace.entriesTitle"), body: entries, confirmLabel };
  return {
    title: t("app.more.dataStorage.replace.foreignTitle"),
    body: [t("app.more.dataStorage.replace.foreignBody"), entries].filter(Boolean).join(" "),
    confirmLabel: count > 0 ? confirmLabel : t("app.more.dataStorage.replace.add"),
  };
}

/** On its own, so that only the bar is rendered again with each piece of a backup. */
const JobProgress = () => <LinearProgress value={useJobProgress() * 100} />;

interface DeviceCopiesProps {
  isOpen: boolean;
  /** Called before each job: the status of the last one no longer applies. */
  onBegin: () => void;
}

/** Backups of the data that are only on this phone: as a file, and encrypted on the server. */
export function DeviceCopies({ isOpen, onBegin }: DeviceCopiesProps) {
  const { t } = useI18n();
  const running = useRunningDataJob();
  const isMoving = useStorageMove() !== null;
  const isElsewhere = useIsDataElsewhere();
  const [purpose, setPurpose] = useState<Purpose | null>(null);
  const { question, ask: mayReplace, answer } = useQuestion<Question>(isOpen);
  const { mutate: writeFile } = useExportData();
  const { mutate: readFile } = useImportData();
  const { mutate: backUp } = useBackUpToServer();
  const { mutate: restore } = useRestoreFromServer();

  const importFile = async () => {
    onBegin();
    const file = await pickTextFile(BACKUP_TYPES).catch((error) => ({ open: () => Promise.reject(error) }));
    if (file) readFile({ open: file.open, mayReplace });
  };
  const submit = (passphrase: string) => {
    onBegin();
    setPurpose(null);
    (purpose === "restore" ? restore : backUp)({ passphrase, mayReplace });
  };
  // While closing, the dialogs keep their texts.
  const asked = useRetainedValue(question).shown ?? "otherBackup";
  const isRestore = useRetainedValue(purpose).shown === "restore";
  const button = (job: DataJob, label: string, icon: IconName, onPress: () => void) => (
    <Button
      variant="outlined"
      size="small"
      startIcon={icon}
      loading={running === job}
      // During a move, part of the data may be gone from here: only an export does no harm then.
      disabled={running !== null || (isMoving && job !== "export")}
      onPress={onPress}
    >
      {label}
    </Button>
  );

  return (
    <View className="gap-12">
      <Alert severity="warning">
        {t(isElsewhere ? "app.more.dataStorage.elsewhere" : "app.more.dataStorage.backupWarning")}
      </Alert>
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
      {/* Years of photos take minutes. The place is reserved, so that the buttons don't move. */}
      <View className="h-4">{running && running !== "move" ? <JobProgress /> : null}</View>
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
        {...textsOf(asked, t)}
        icon="ph-warning"
        destructive
        cancelLabel={t("common.cancel")}
        onConfirm={() => answer(true)}
        onCancel={() => answer(false)}
      />
    </View>
  );
}

import { useState } from "react";
import { View } from "react-native";
import type { DataStorageMode } from "@/data/device/storage-mode";
import {
  type DataOutcome,
  useDataOutcomes,
  usePhotosToDownload,
  usePhotosToUpload,
  useRunningDataJob,
  useStorageMove,
} from "@/hooks/storage/data-jobs";
import { useDataStorageMode } from "@/hooks/storage/storage-mode";
import { useResumeStorageMove, useSwitchStorageMode } from "@/hooks/storage/storage-switch";
import { useI18n } from "@/i18n/provider";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useDisclosure } from "@/ui/use-disclosure";
import { Choice } from "../choices/Choice";
import { DeviceCopies } from "./DeviceCopies";
import { StorageSwitchDialog } from "./StorageSwitchDialog";

interface DataStorageSheetProps {
  open: boolean;
  onClose: () => void;
}

const PLACES: readonly DataStorageMode[] = ["server", "local"];

interface Status extends Pick<DataOutcome, "severity" | "text"> {
  /** The status only applies until the last photo has been uploaded. */
  isOfPhotos?: true;
}

/** The status that stays after a job. The result of a move is a notice, and an unfinished one has its own alert. */
function statusAfter({ job, severity, text, detail }: DataOutcome): Status | null {
  if (job !== "move" || severity === "error") return { severity, text };
  return detail ? { severity, text: detail, isOfPhotos: true } : null;
}

/** Where a client's data are stored, how to move them, and how to back up those that are only on the phone. */
export function DataStorageSheet({ open, onClose }: DataStorageSheetProps) {
  const { t } = useI18n();
  const { mode, isLocal, storageChoiceAvailable } = useDataStorageMode();
  const isBusy = useRunningDataJob() !== null;
  const begun = useStorageMove();
  const photos = usePhotosToDownload();
  const { opened: target, open: askToMove, close: closeQuestion } = useDisclosure<DataStorageMode>();
  const [last, setStatus] = useState<Status | null>(null);
  const status = usePhotosToUpload(last?.isOfPhotos === true) === 0 ? null : last;
  const { mutate: move } = useSwitchStorageMode();
  const { mutate: resumeMove } = useResumeStorageMove();

  useDataOutcomes(open, (outcome) => {
    const { job, severity, text } = outcome;
    if (job === "move" && severity !== "warning") toast[severity](text);
    setStatus(statusAfter(outcome));
  });
  const confirm = () => {
    setStatus(null);
    if (target) move(target, { onSettled: closeQuestion });
  };

  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t("app.more.dataStorage.title")} onClose={onClose} />
      <View className="gap-12 pb-16">
        {storageChoiceAvailable || isLocal ? null : (
          <Alert severity="info">{t("app.more.dataStorage.coachedNotice")}</Alert>
        )}
        {status ? <Alert severity={status.severity}>{status.text}</Alert> : null}
        {begun && !target ? (
          <Alert
            severity="warning"
            action={
              <Button size="small" variant="outlined" loading={isBusy} onPress={() => resumeMove()}>
                {t("offline.retry")}
              </Button>
            }
          >
            {isBusy && photos > 0
              ? t("app.more.dataStorage.photosToCome", { count: photos })
              : t("app.more.dataStorage.unfinished")}
          </Alert>
        ) : null}
        <StorageSwitchDialog targetMode={target} busy={isBusy} onCancel={closeQuestion} onConfirm={confirm} />
        <View
          accessibilityRole="radiogroup"
          accessibilityLabel={t("app.more.dataStorage.title")}
          className="gap-4"
        >
          {PLACES.map((place) => (
            <Choice
              key={place}
              option={{
                id: place,
                label: t(`app.onboarding.storage.${place}Title`),
                description: t(`app.onboarding.storage.${place}Body`),
              }}
              selected={place === mode}
              disabled={!storageChoiceAvailable || isBusy || begun !== null || place === mode}
              onPress={() => askToMove(place)}
            />
          ))}
        </View>
        {isLocal ? <DeviceCopies isOpen={open} onBegin={() => setStatus(null)} /> : null}
      </View>
    </Sheet>
  );
}

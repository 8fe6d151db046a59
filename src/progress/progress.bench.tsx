import { useState } from "react";
import { View } from "react-native";
import { compressImageToDataUrl } from "@/data/device/image-compression";
import { savePendingPhotoBlob } from "@/data/device/pending-photos";
import { normalizeProgressSection, type ProgressSection } from "@/domain/day/progress-sections";
import { useCurrentUser } from "@/hooks/me";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ProgressShell } from "./ProgressShell";

function CoachView() {
  const [section, setSection] = useState<ProgressSection>(normalizeProgressSection(null));
  const calls = useCalls();
  return (
    <ProgressShell
      clientId="user-jonas"
      variant="coach"
      section={section}
      onSectionChange={setSection}
      headerAction={
        <Button variant="tonal" size="small" startIcon="ph-plus" onPress={calls("log")}>
          Log Entry
        </Button>
      }
    />
  );
}

function OwnView() {
  const [section, setSection] = useState<ProgressSection>("weight");
  const calls = useCalls();
  return (
    <ProgressShell
      clientId={useCurrentUser()?.id}
      section={section}
      onSectionChange={setSection}
      actions={{
        onLogWeight: calls("onLogWeight"),
        onLogMeasurement: calls("onLogMeasurement"),
        onAddPhoto: calls("onAddPhoto"),
        onStartWorkout: calls("onStartWorkout"),
      }}
    />
  );
}

const ON_PHONE = 150;
const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="1600"><rect width="1200" height="1600" fill="#9cc"/><circle cx="600" cy="600" r="300" fill="#644"/></svg>',
)}`;
/** Bytes after the end of a picture change nothing about it but its size. */
const AS_LARGE_AS_PHOTOS = "A".repeat(400_000);

/** The phone of somebody who has photographed themselves every week for years. */
function PhotosOnPhone() {
  const [count, setCount] = useState(0);
  const fill = async () => {
    const picture = await compressImageToDataUrl(PICTURE);
    // Its last four letters may hold the end of the text.
    const photo = picture.slice(0, -4) + AS_LARGE_AS_PHOTOS;
    for (let index = 1; index <= ON_PHONE; index++) {
      await savePendingPhotoBlob(photo, { angle: "front", localOnly: true });
      setCount(index);
    }
  };
  return <Button onPress={fill}>{`${count} photos on this phone`}</Button>;
}

/** Somebody's own progress, and that of the demo client "jonas" as his coach "sara" sees it when she is signed in. */
export default function ProgressBench() {
  return (
    <View>
      <Case name="coach">
        <CoachView />
      </Case>
      <Case name="photos">
        <PhotosOnPhone />
      </Case>
      <Case name="client">
        <OwnView />
      </Case>
    </View>
  );
}

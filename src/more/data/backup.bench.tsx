import { useState } from "react";
import { decryptPayload, encryptPayload } from "@/hooks/storage/server-backup";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Case } from "@/ui/workbench/Case";

const DAYS = 3000;
const PHOTOS = 40;
const PHOTO_LENGTH = 400_000;

/** Years of days and a photo for each month: 20 MB. */
function wholeExport() {
  const meal = (id: string) => ({ id, mealName: "Frühstück", foods: [{ id, quantity: 100, unit: "g" }] });
  const dailyLog = Array.from({ length: DAYS }, (_, day) => ({
    logDate: `day-${day}`,
    lifestyleMetrics: { waterLiters: 2, notes: "slept well ".repeat(90) },
    mealLogs: [meal(`${day}-1`), meal(`${day}-2`), meal(`${day}-3`)],
  }));
  const dataUrl = `data:image/jpeg;base64,${"aGk0".repeat(PHOTO_LENGTH / 4)}`;
  return {
    version: 1,
    collections: { dailyLog },
    photos: Array.from({ length: PHOTOS }, () => ({ dataUrl })),
  };
}

/** The longest time for which the main thread was blocked, until the returned function is called. */
function watchPauses(): () => number {
  let longest = 0;
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }, 5);
  return () => {
    clearInterval(timer);
    return longest;
  };
}

/** Measures a backup in device-only mode, without the upload. */
export default function BackupBench() {
  const [result, setResult] = useState("");
  const run = async () => {
    setResult("");
    const file = wholeExport();
    await new Promise((resolve) => setTimeout(resolve, 500));
    const longestPause = watchPauses();
    const since = performance.now();
    const sealed = await encryptPayload(file, "correct horse");
    await decryptPayload(sealed, "correct horse");
    const took = performance.now() - since;
    setResult(`${sealed.sizeBytes} bytes took ${took} with a pause of ${longestPause()}`);
  };
  return (
    <Case name="a large backup" className="gap-8">
      <Button onPress={run}>Seal and open</Button>
      <Text>{result}</Text>
    </Case>
  );
}

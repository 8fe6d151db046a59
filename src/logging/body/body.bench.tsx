import { useState } from "react";
import { Case, useBenchValue, useCalls } from "@/ui/workbench/Case";
import { LogBodyFatDialog } from "./LogBodyFatDialog";
import { LogCycleDialog } from "./LogCycleDialog";
import { LogMindfulDialog } from "./LogMindfulDialog";
import { LogSleepDialog } from "./LogSleepDialog";
import { LogWeightDialog } from "./LogWeightDialog";
import { NoMeasurementYet } from "./NoMeasurementYet";
import { PhotoPreview } from "./PhotoPreview";
import { ProgressPhotoDialog } from "./ProgressPhotoDialog";
import { ValueDial } from "./ValueDial";

function Dial({ start }: { start: number }) {
  const [value, setValue] = useBenchValue(start);
  return (
    <ValueDial
      value={value}
      maximum={14}
      step={0.25}
      colors={{ deep: "#7C3AED", bright: "#D2AEFF" }}
      valueLabel={String(value)}
      accessibilityLabel="Hours"
      onChange={setValue}
    />
  );
}

/** The dialogs of the body. They need somebody who is signed in. */
export default function BodyBench() {
  const calls = useCalls();
  const [opening, setOpening] = useState(0);
  const onClose = () => {
    calls("onClose")();
    setOpening(opening + 1);
  };
  return (
    <>
      <Case name="weight">
        <LogWeightDialog key={opening} onClose={onClose} />
      </Case>
      <Case name="sleep">
        <LogSleepDialog key={opening} onClose={onClose} />
      </Case>
      <Case name="body fat">
        <LogBodyFatDialog key={opening} onClose={onClose} />
      </Case>
      <Case name="mindful">
        <LogMindfulDialog key={opening} onClose={onClose} />
      </Case>
      <Case name="cycle">
        <LogCycleDialog key={opening} onClose={onClose} />
      </Case>
      <Case name="photo">
        <ProgressPhotoDialog key={opening} onClose={onClose} onLogMeasurement={calls("onLogMeasurement")} />
      </Case>
      <Case name="no measurement">
        <NoMeasurementYet onClose={onClose} onLogMeasurement={calls("onLogMeasurement")} />
      </Case>
      <Case name="preparing a photo">
        <PhotoPreview past="" photo="" isPreparing />
      </Case>
      <Case name="dial ends" className="gap-12">
        <Dial start={0} />
        <Dial start={14} />
      </Case>
    </>
  );
}

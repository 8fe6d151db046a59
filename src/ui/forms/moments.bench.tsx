import { useState } from "react";
import { View } from "react-native";
import { now } from "@/platform/clock";
import { Button } from "../Button";
import { Sheet } from "../sheet/Sheet";
import { SheetHead } from "../sheet/SheetHead";
import { Case, useBenchValue } from "../workbench/Case";
import { DateTimeField } from "./DateTimeField";

function Fields() {
  const [day, setDay] = useBenchValue("2026-03-05");
  const [none, setNone] = useBenchValue("");
  const [time, setTime] = useBenchValue("21:30");
  return (
    <>
      <DateTimeField accessibilityLabel="Day" value={day} onChange={setDay} />
      <DateTimeField
        accessibilityLabel="Day until today"
        value={none}
        onChange={setNone}
        placeholder="Choose a day"
        maximumDate={new Date(now())}
      />
      <DateTimeField accessibilityLabel="Time" mode="time" value={time} onChange={setTime} />
    </>
  );
}

function InSheet() {
  const [open, setOpen] = useState(false);
  return (
    <Case name="in a sheet">
      <Button onPress={() => setOpen(true)}>Open sheet</Button>
      <Sheet open={open} onClose={() => setOpen(false)}>
        <SheetHead title="When" onClose={() => setOpen(false)} />
        <View className="items-start gap-12">
          <Fields />
        </View>
      </Sheet>
    </Case>
  );
}

export default function MomentsBench() {
  const [day, setDay] = useBenchValue("2026-12-24");
  return (
    <>
      <Case name="day and time" className="items-start gap-12">
        <Fields />
      </Case>
      <Case name="unreadable">
        <DateTimeField accessibilityLabel="Unreadable" value="soon" />
      </Case>
      <Case name="with a box of its own">
        <DateTimeField
          accessibilityLabel="Form field"
          value={day}
          onChange={setDay}
          className="min-h-48 justify-center rounded-8 bg-surface-2 px-16"
          textClassName="font-normal text-16"
        />
      </Case>
      <InSheet />
    </>
  );
}

import { useState } from "react";
import { View } from "react-native";
import { Text } from "../Text";
import { RESTING_MUSCLE_FILL } from "../theme/palettes";
import { Case } from "../workbench/Case";
import { BodyCard } from "./BodyCard";
import { BodyToggle } from "./BodyToggle";
import { type BodyView, MuscleMap } from "./MuscleMap";
import { RecoveryLegend } from "./RecoveryLegend";
import { TRAINED } from "./samples";

function Turning() {
  const [view, setView] = useState<BodyView>("front");
  return (
    <Case name="card" className="items-center gap-12">
      <BodyToggle view={view} setView={setView} />
      <BodyCard
        view={view}
        muscleStates={TRAINED}
        counts={{ fatigued: 2, moderate: 2 }}
        note={<Text variant="caption">A note under the figure</Text>}
      />
    </Case>
  );
}

export default function MusclesBench() {
  return (
    <>
      <Turning />
      <Case name="both sides" className="flex-row justify-center">
        <MuscleMap view="front" height={300} muscleStates={TRAINED} />
        <MuscleMap view="back" height={300} muscleStates={TRAINED} />
      </Case>
      <Case name="without states" className="flex-row justify-center gap-12">
        <MuscleMap height={200} />
        <MuscleMap view="back" height={100} />
        <MuscleMap height={200} muscleStates={TRAINED} restedFill={RESTING_MUSCLE_FILL} />
      </Case>
      <Case name="fluid" className="w-100">
        <MuscleMap fluid muscleStates={TRAINED} />
      </Case>
      <Case name="legend">
        <RecoveryLegend />
        <View className="mt-8 w-200">
          <RecoveryLegend counts={{ fresh: 12 }} />
        </View>
      </Case>
    </>
  );
}

import { type ReactNode, useState } from "react";
import { Button } from "../Button";
import { Case } from "../workbench/Case";
import { LineChart } from "./LineChart";
import { MuscleMap } from "./MuscleMap";
import { averageOf, TRAINED, YEAR } from "./samples";

const DAYS = YEAR.map((_, day) => `${day + 1}`);
const WEIGHT_AND_AVERAGE = [
  { values: YEAR, emphasizeLast: true },
  { values: averageOf(YEAR), dashed: true, showPoints: false },
];

/** Draws at a tap, so that the time it takes can be felt and measured. */
function AtATap({ name, className, draw }: { name: string; className?: string; draw: () => ReactNode }) {
  const [shown, setShown] = useState(false);
  return (
    <Case name={name} className={className}>
      <Button size="small" onPress={() => setShown(!shown)}>
        {name}
      </Button>
      {shown ? draw() : null}
    </Case>
  );
}

const drawYear = () => <LineChart labels={DAYS} series={WEIGHT_AND_AVERAGE} height={220} />;

const drawFigures = () => (
  <>
    <MuscleMap view="front" height={300} muscleStates={TRAINED} />
    <MuscleMap view="back" height={300} muscleStates={TRAINED} />
  </>
);

export default function DrawingBench() {
  return (
    <>
      <AtATap name="a year of weights" draw={drawYear} />
      <AtATap
        name="the figure from both sides"
        className="flex-row flex-wrap justify-center"
        draw={drawFigures}
      />
    </>
  );
}

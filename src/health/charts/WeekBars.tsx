import { Line } from "react-native-svg";
import { AnimatedBar } from "./AnimatedBar";
import { ChartBox } from "./ChartBox";
import { barsOf, type DayValue } from "./geometry";
import { useMutedInk } from "./use-muted-ink";

const OTHER_DAYS = 0.4;

interface WeekBarsProps {
  values: readonly DayValue[];
  color: string;
  goal?: number | null;
  /** Each day is filled or empty, however large its value. */
  binary?: boolean;
  selectedIndex?: number | null;
}

/** One bar for each day. */
export function WeekBars({
  values,
  color,
  goal = null,
  binary = false,
  selectedIndex = null,
}: WeekBarsProps) {
  const ink = useMutedInk();
  const colors = { value: color, belowGoal: color, stub: ink.stub, empty: ink.track };
  return (
    <ChartBox>
      {(width) => {
        const { barWidth, bars, goalY } = barsOf(values, { goal, binary, width });
        return (
          <>
            {bars.map(({ x, height, look }, index) => (
              <AnimatedBar
                key={index}
                index={index}
                x={x}
                width={barWidth}
                height={height}
                color={colors[look]}
                opacity={
                  (look === "belowGoal" ? ink.belowGoalOpacity : 1) *
                  (selectedIndex === null || selectedIndex === index ? 1 : OTHER_DAYS)
                }
              />
            ))}
            {goalY === null ? null : (
              <Line
                x1={0}
                x2={width}
                y1={goalY}
                y2={goalY}
                stroke={ink.goal}
                strokeWidth={1}
                strokeDasharray="3 4"
              />
            )}
          </>
        );
      }}
    </ChartBox>
  );
}

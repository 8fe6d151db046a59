import { Line, Rect } from "react-native-svg";
import { ChartBox } from "./ChartBox";
import { DrawnLine, EmptyLine, PoppingDot, useDrawProgress } from "./drawing";
import { type DayValue, slotCentre, weekPlaces } from "./geometry";
import { useMutedInk } from "./use-muted-ink";

const BAND = { top: 4, bottom: 54, radius: 10 };

interface WeekLineProps {
  values: readonly DayValue[];
  color: string;
  selectedIndex?: number | null;
}

function Drawing({ values, color, selectedIndex = null, width }: WeekLineProps & { width: number }) {
  const { stub, dotFill } = useMutedInk();
  const progress = useDrawProgress(`${width}:${values.join()}`);
  const places = weekPlaces(values, width);
  const highlighted = selectedIndex ?? places.at(-1)?.day;
  const selectedX = selectedIndex === null ? null : slotCentre(selectedIndex, values.length, width);
  return (
    <>
      <Rect
        x={0}
        y={BAND.top}
        width={width}
        height={BAND.bottom - BAND.top}
        rx={BAND.radius}
        fill={color}
        fillOpacity={0.1}
      />
      {selectedX === null ? null : (
        <Line
          x1={selectedX}
          x2={selectedX}
          y1={BAND.top}
          y2={BAND.bottom}
          stroke={color}
          strokeWidth={1}
          strokeDasharray="2 3"
          strokeOpacity={0.6}
        />
      )}
      {places.length > 1 ? (
        <DrawnLine places={places} progress={progress} color={color} strokeWidth={2} />
      ) : null}
      {places.map((place, index) => (
        <PoppingDot
          key={place.day}
          place={place}
          index={index}
          count={places.length}
          progress={progress}
          radius={place.day === highlighted ? 4.5 : 3.5}
          fill={place.day === highlighted ? color : dotFill}
          ring={color}
        />
      ))}
      {places.length === 0 ? <EmptyLine width={width} color={stub} /> : null}
    </>
  );
}

/** One dot for each day with a value, joined by a line. */
export function WeekLine(props: WeekLineProps) {
  return <ChartBox>{(width) => <Drawing {...props} width={width} />}</ChartBox>;
}

import { ChartBox } from "./ChartBox";
import { DrawnLine, EmptyLine, FadingArea, PoppingDot, useDrawProgress } from "./drawing";
import { type TrendPoint, trendPlaces } from "./geometry";
import { useMutedInk } from "./use-muted-ink";

interface TrendLineProps {
  /** Oldest first. */
  points: readonly TrendPoint[];
  color: string;
}

function Drawing({ points, color, width }: TrendLineProps & { width: number }) {
  const { stub, dotFill } = useMutedInk();
  const progress = useDrawProgress(`${width}:${points.map(({ value }) => value).join()}`);
  const places = trendPlaces(points, width);
  const newest = places.at(-1);
  if (!newest) return <EmptyLine width={width} color={stub} />;
  return (
    <>
      {places.length > 1 ? (
        <>
          <FadingArea places={places} progress={progress} color={color} />
          <DrawnLine places={places} progress={progress} color={color} strokeWidth={2.2} />
        </>
      ) : null}
      <PoppingDot
        place={newest}
        index={0}
        count={1}
        progress={progress}
        radius={4.5}
        fill={color}
        ring={dotFill}
      />
    </>
  );
}

/** A value over time, with each point at the position of its date. */
export function TrendLine(props: TrendLineProps) {
  return <ChartBox>{(width) => <Drawing {...props} width={width} />}</ChartBox>;
}

import { Path } from "react-native-svg";
import type { MuscleGroup, MusculatureShape } from "../artwork/musculature-shapes";
import { semanticColor } from "../theme/tokens";
import { type RecoveryBucket, recoveryColor } from "./recovery";

export interface MuscleState {
  bucket: RecoveryBucket;
  /** Trained along with another muscle; the figure shows it like any other. */
  isSecondary?: boolean;
}

export type MuscleStates = Partial<Readonly<Record<MuscleGroup, MuscleState>>>;

interface MuscleShapeProps {
  shape: MusculatureShape;
  muscleStates?: MuscleStates;
  isDark: boolean;
  /** Takes the place of the colour of muscles that are fresh or have no state. */
  restedFill?: string | null;
}

function muscleFill(state: MuscleState | undefined, isDark: boolean, restedFill?: string | null): string {
  if (restedFill && (!state || state.bucket === "fresh")) return restedFill;
  return recoveryColor(state?.bucket ?? "idle", isDark);
}

/** One piece of the figure. */
export function MuscleShape({ shape, muscleStates, isDark, restedFill }: MuscleShapeProps) {
  const fillRule = shape.fillRule ?? undefined;
  if (shape.group)
    return (
      <Path
        d={shape.d}
        fill={muscleFill(muscleStates?.[shape.group], isDark, restedFill)}
        fillRule={fillRule}
        stroke={semanticColor("muscle-outline", isDark)}
        strokeWidth={1.5}
        strokeLinejoin="round"
        vectorEffect="non-scaling-stroke"
      />
    );
  if (shape.fill !== "silhouette") return null;
  const silhouette = semanticColor("muscle-silhouette", isDark);
  return (
    <Path
      d={shape.d}
      fill={silhouette}
      fillRule={fillRule}
      stroke={shape.stroke ? silhouette : undefined}
      strokeWidth={shape.strokeWidth ?? undefined}
      strokeLinejoin="round"
    />
  );
}

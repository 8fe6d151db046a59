import { View, type ViewStyle } from "react-native";
import Svg from "react-native-svg";
import { useI18n } from "@/i18n/provider";
import { MUSCULATURE_SHAPES } from "../artwork/musculature-shapes";
import { useAppTheme } from "../theme/ThemeProvider";
import { MuscleShape, type MuscleStates } from "./MuscleShape";

export type BodyView = "front" | "back";

interface MuscleMapProps {
  view?: BodyView;
  muscleStates?: MuscleStates;
  height?: number;
  /** As wide as the parent, in place of a fixed height. */
  fluid?: boolean;
  restedFill?: string | null;
}

const WIDTH = 402;
const HEIGHT = 729;
const FLUID: ViewStyle = { width: "100%", maxWidth: 340 };

/** A person from the front or the back, each muscle in the colour of its state. */
export function MuscleMap({ view, muscleStates, height = 340, fluid = false, restedFill }: MuscleMapProps) {
  const { t } = useI18n();
  const { isDark } = useAppTheme();
  const shown: BodyView = view === "back" ? "back" : "front";
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t(shown === "back" ? "app.body.backAlt" : "app.body.frontAlt")}
      className="max-w-full self-center"
      style={[{ aspectRatio: WIDTH / HEIGHT }, fluid ? FLUID : { height }]}
    >
      <Svg width="100%" height="100%" viewBox={`0 0 ${WIDTH} ${HEIGHT}`}>
        {MUSCULATURE_SHAPES[shown].map((shape, index) => (
          <MuscleShape
            key={index}
            shape={shape}
            muscleStates={muscleStates}
            isDark={isDark}
            restedFill={restedFill}
          />
        ))}
      </Svg>
    </View>
  );
}

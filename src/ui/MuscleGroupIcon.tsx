import { AppImage } from "./images/AppImage";

const ANY_MUSCLE = "/exercises/filter/chip_chest.svg";

/** The sign of a body part, by its built-in picture. */
export const MuscleGroupIcon = ({ icon, size = 28 }: { icon?: string | null; size?: number }) => (
  <AppImage src={icon || ANY_MUSCLE} width={size} contentFit="contain" />
);

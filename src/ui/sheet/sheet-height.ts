export interface SheetHeightProps {
  /** Points, or a share of the screen ("60%"). Wins over the flags below. */
  height?: number | string;
  full?: boolean;
  tall?: boolean;
  half?: boolean;
  /** Also lets the sheet be lower than that, as low as its content. */
  fit?: boolean;
}

/** The height that a sheet stops at, or undefined for one that is as high as its content. */
export function snapHeightOf({ height, full, tall, half }: SheetHeightProps): number | string | undefined {
  if (height) return height;
  if (full) return "100%";
  if (tall) return "88%";
  return half ? "50%" : undefined;
}

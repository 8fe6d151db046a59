import type { StyleProp, ViewStyle } from "react-native";
import { type NumberProp, SvgAst } from "react-native-svg";
import { withUniwind } from "uniwind";
import { parsedDrawing } from "./artwork/parsed-drawing";
import { SVG_SOURCES } from "./artwork/svg-sources";

interface SvgAssetProps {
  /** A key of the built-in drawings. */
  source: string;
  width?: NumberProp;
  height?: NumberProp;
  color?: string;
  /** Draws everything in `color`. */
  monochrome?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The drawing in one colour. Shapes that are left unfilled stay so; those without a fill inherit the colour. */
const inOneColor = (drawing: string, color: string): string =>
  drawing
    .replace(/\b(fill|stroke)="(?!none)[^"]*"/g, `$1="${color}"`)
    .replace("<svg ", `<svg fill="${color}" `);

function BuiltInDrawing({ source, width, height = width, color, monochrome = false, style }: SvgAssetProps) {
  const drawing = Object.hasOwn(SVG_SOURCES, source) ? SVG_SOURCES[source] : undefined;
  if (!drawing) return null;
  const ast = parsedDrawing(monochrome && color ? inOneColor(drawing, color) : drawing);
  return <SvgAst ast={ast} override={{ width, height, color, style }} />;
}

/** One of the drawings that are part of the app. A text colour class gives `color`. */
export const SvgAsset = withUniwind(BuiltInDrawing, {
  color: { fromClassName: "className", styleProperty: "color" },
});

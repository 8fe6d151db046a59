import { useState } from "react";
import { View } from "react-native";
import { Button } from "../Button";
import { AppImage, type AppImageProps } from "../images/AppImage";
import { ZoomPanImage } from "../images/ZoomPanImage";
import { SvgAsset } from "../SvgAsset";
import { Text } from "../Text";
import { Case } from "./Case";

const BUILT_IN = [
  "/cardIcons/calo.svg",
  " /cardIcons/protein.svg ",
  "/exercises/filter/chip_back.svg",
  "/exercises/filter/dumbel.png",
  "/exercises/filter/ic_barbell_equipment.png",
];
const PHOTO = "/pictures/red.png";
const TINTED = ["/exercises/filter/kettlebell.png", "/exercises/filter/cardio.svg", PHOTO];
const INLINE =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAoAAAAKCAYAAACNMs+9AAAAFUlEQVR42mNk+M9Qz0AEYBxVSF+FABJADveWkH6oAAAAAElFTkSuQmCC";

const STATES: [string, AppImageProps][] = [
  ["server", { src: PHOTO }],
  ["slow", { src: "/pictures/slow.png" }],
  ["gone", { src: "/pictures/gone.png" }],
  ["inline", { src: INLINE }],
  ["cover", { src: PHOTO, width: 160, height: 60 }],
  ["contain", { src: PHOTO, width: 160, height: 60, contentFit: "contain" }],
  ["full width", { src: PHOTO, width: "100%", height: 80 }],
  ["fill", { src: "/cardIcons/day.svg", fill: true, width: 10 }],
  ["class and style", { src: PHOTO, width: 48, className: "rounded-full", style: { opacity: 0.5 } }],
  ["refused", { src: "HTTPS://example.com/a.png" }],
];

/** Different people: the previous picture must not stand in for the next one. */
function Changing() {
  const [index, setIndex] = useState(0);
  const src = [PHOTO, "/pictures/slow.png", "/pictures/gone.png"][index % 3];
  return (
    <Case name="changing" className="flex-row items-center gap-12">
      <AppImage src={src} width={64} className="rounded-full" />
      <Button size="small" onPress={() => setIndex(index + 1)}>
        Next
      </Button>
      <Text variant="caption">{src}</Text>
    </Case>
  );
}

export default function ImagesBench() {
  return (
    <>
      <Case name="built in" className="flex-row flex-wrap gap-8">
        {BUILT_IN.map((src) => (
          <AppImage key={src} src={src} width={56} />
        ))}
      </Case>
      <Case name="tinted" className="flex-row gap-8">
        {TINTED.map((src) => (
          <AppImage key={src} src={src} width={56} tintColor="#378ADD" />
        ))}
        <SvgAsset source="/cardIcons/train.svg" width={56} monochrome className="text-brand-text" />
      </Case>
      {STATES.map(([name, props]) => (
        <Case key={name} name={name}>
          <View className="min-h-24 w-200 bg-surface-2" style={name === "fill" ? { height: 80 } : undefined}>
            <AppImage {...props} />
          </View>
        </Case>
      ))}
      <Changing />
      <Case name="zoom">
        <ZoomPanImage src={PHOTO} accessibilityLabel="Red" className="h-300 bg-surface-2" />
      </Case>
    </>
  );
}

import { router } from "expo-router";
import { useState } from "react";
import { GalleryFrame, GallerySection, ListItemLink } from "./GalleryFrame";

type Path = Parameters<typeof router.push>[0];

const PAGES = [
  { title: "Tokens", subtitle: "Colours, radii, fonts", path: "/gallery/tokens" },
  { title: "Primitives", subtitle: "Text, buttons, inputs, overlays", path: "/gallery/primitives" },
  { title: "Composites", subtitle: "Metric tiles, gauges, steppers", path: "/gallery/composites" },
];

export function GalleryIndexScreen() {
  const [hasWayBack] = useState(() => router.canGoBack());
  return (
    <GalleryFrame title="Gallery" showBack={hasWayBack}>
      <GallerySection title="Pages">
        {PAGES.map(({ path, ...page }) => (
          <ListItemLink key={path} {...page} onPress={() => router.push(path as Path)} />
        ))}
      </GallerySection>
    </GalleryFrame>
  );
}

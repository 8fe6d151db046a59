const Nothing = () => null;

// Only builds for development carry the gallery: without the switch its files are not even required.
export default process.env.EXPO_PUBLIC_WORKBENCH === "1"
  ? require("@/ui/gallery/CompositesScreen").CompositesScreen
  : Nothing;

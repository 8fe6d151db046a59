import { Redirect } from "expo-router";

const Nothing = () => <Redirect href="/" />;

// Only builds for development carry the workbench: without the switch its files are not even required.
export default process.env.EXPO_PUBLIC_WORKBENCH === "1"
  ? require("@/ui/workbench/Workbench").default
  : Nothing;

import { Redirect } from "expo-router";

/** The gallery is closed: its pages are looked at on the workbench. */
export default function GalleryLayout() {
  return <Redirect href="/" />;
}

import { Redirect } from "expo-router";

/** The gallery redirects: its pages are shown on the workbench. */
export default function GalleryLayout() {
  return <Redirect href="/" />;
}

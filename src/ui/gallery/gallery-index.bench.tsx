import { GalleryIndexScreen } from "./GalleryIndexScreen";

export default GalleryIndexScreen;

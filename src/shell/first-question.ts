import { prefetchMe } from "@/hooks/me";
import { loadFonts } from "./fonts";

// The first render waits for both, so they are requested before anything else.
prefetchMe();
loadFonts();

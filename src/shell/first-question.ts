import { askWhoIsSignedIn } from "@/hooks/me";
import { loadFonts } from "./fonts";

// The first drawing waits for both, so they are asked for before anything else is done.
askWhoIsSignedIn();
loadFonts();

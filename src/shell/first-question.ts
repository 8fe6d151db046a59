import { askWhoIsSignedIn } from "@/hooks/me";

// Where a start leads depends on the answer, so the question goes out before anything is drawn.
askWhoIsSignedIn();

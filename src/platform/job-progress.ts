import { createValueStore } from "./value-store";

/** How much of a long text the running job has read, sent or written, from 0 to 1. There is one job at a time. */
export const jobProgress = createValueStore(0);

import type { Platform } from "../app";
import { registerAuth } from "./auth";
import { registerLogs } from "./logs";
import { registerUsers } from "./users";

/** Every resource of the platform. The first route that fits a request answers it. */
export const RESOURCES: ((platform: Platform) => void)[] = [registerAuth, registerLogs, registerUsers];
